import { qzResources } from '../../core/util/qzResources';
import type { Tab } from './tabs';

/** The tabs, with a button that closes the panel when `close` is given. */
export function createTabRow(
  offered: Tab[],
  shown: Tab,
  close: (() => void) | null,
  choose: (name: string) => void,
): HTMLElement {
  const row = document.createElement('div');
  row.className = 'geFormatTabs';
  row.role = 'tablist';
  for (const tab of offered) {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geFormatTab';
    button.role = 'tab';
    button.ariaSelected = String(tab === shown);
    button.textContent = qzResources.get(tab.title);
    button.addEventListener('click', () => choose(tab.name));
    row.append(button);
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
