/*
 * Builds the row of tabs above a panel and reports a choice through `choose`. It doesn't switch
 * the marked tab itself: selection is fixed when the row is built, so the caller makes a new row
 * for another tab.
 */
import { qzResources } from '../../core/util/qzResources';
import type { Tab } from './tabs';

/** The arrow keys lead from one tab to the next, which is shown at once. */
function moveByKeys(tabs: HTMLElement, event: KeyboardEvent): void {
  const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
  const buttons = [...tabs.children] as HTMLElement[];
  const current = buttons.indexOf(event.target as HTMLElement);
  // Other keys have no step, and are left to the browser.
  if (!step || current < 0) return;
  event.preventDefault();
  // Adding the length keeps the index from going negative: with three tabs, left from the first
  // gives (0 - 1 + 3) % 3 = 2, the last.
  const next = buttons[(current + step + buttons.length) % buttons.length];
  next.focus();
  next.click();
}

/** The tabs, with a button that closes the panel when `close` is given. */
export function createTabRow(
  offered: Tab[],
  shown: Tab,
  close: (() => void) | null,
  choose: (name: string) => void,
): HTMLElement {
  const row = document.createElement('div');
  row.className = 'geFormatTabs';
  const tabs = document.createElement('div');
  tabs.className = 'geFormatTabList';
  tabs.role = 'tablist';
  tabs.addEventListener('keydown', event => moveByKeys(tabs, event));
  row.append(tabs);
  for (const tab of offered) {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geFormatTab';
    button.role = 'tab';
    button.ariaSelected = String(tab === shown);
    // Only the shown tab is a stop for the Tab key; the arrows reach the others.
    button.tabIndex = tab === shown ? 0 : -1;
    button.textContent = qzResources.get(tab.title);
    button.addEventListener('click', () => choose(tab.name));
    tabs.append(button);
  }
  if (close) {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geFormatClose';
    button.title = button.ariaLabel = qzResources.get('close');
    button.addEventListener('click', close);
    row.append(button);
  }
  return row;
}
