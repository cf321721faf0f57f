/*
 * Builds controls into a container element that the caller supplies and keeps at most one mode
 * switched on. Plain items run their function straight from the click. A mode's function is
 * instead handed to listeners through `fireEvent`, and it is up to them to call it. Clicks, the
 * first mode added and `resetMode` all go through `selectMode`, which restyles the items and
 * announces the change.
 */
import { defaults } from '../compose';
import { qzEvent } from './qzEvent';
import { qzEventObject } from './qzEventObject';
import { qzEventSource } from './qzEventSource';
import { qzUtils } from './qzUtils';

type ItemFunction = (event: any) => void;

/** Icons, lists and modes of which one is on, in an element of the page. */
export class qzToolbar extends qzEventSource {
  container: HTMLElement;
  enabled = true;
  /** After a reset, the mode that was chosen last is on again; otherwise the first one that was added. */
  updateDefaultMode!: boolean;

  private selectedMode: HTMLElement | null = null;
  private defaultMode: HTMLElement | null = null;
  /**
   * Lets `resetMode` announce a mode with the function it was added with, since the fields above
   * hold only elements. Weak keys don't keep discarded items alive.
   */
  private functions = new WeakMap<HTMLElement, ItemFunction | null>();

  constructor(container: HTMLElement) {
    super();
    this.container = container;
  }

  addItem(title: string | null, icon: string | null, funct?: ItemFunction | null): HTMLElement {
    const item = this.createItem(title, icon);
    if (icon) item.className = 'qzToolbarItem';
    if (funct) {
      qzEvent.addListener(item, 'click', event => {
        // Checked at click time, so changing `enabled` also affects items added earlier.
        if (this.enabled) funct(event);
      });
    }
    return item;
  }

  private createItem(title: string | null, icon: string | null): HTMLElement {
    const item = document.createElement(icon ? 'img' : 'button');
    if (item instanceof HTMLImageElement) item.src = icon!;
    else qzUtils.write(item, title ?? '');
    if (title) item.title = title;
    this.container.append(item);
    return item;
  }

  addSeparator(icon: string): HTMLElement {
    return this.addItem(null, icon, null);
  }

  addBreak(): void {
    qzUtils.br(this.container);
  }

  /** Adds a list; `addOption` fills it. */
  addCombo(): HTMLSelectElement {
    const frame = document.createElement('div');
    frame.className = 'qzToolbarComboContainer';
    const select = document.createElement('select');
    select.className = 'qzToolbarCombo';
    frame.append(select);
    this.container.append(frame);
    return select;
  }

  /** Adds an entry with a value or with a function that runs when it is chosen. */
  addOption(combo: HTMLSelectElement, title: string, value: string | ItemFunction): HTMLOptionElement {
    const option = document.createElement('option');
    qzUtils.write(option, title);
    if (typeof value === 'function') {
      // The listener sits on the list, one for each option with a function, so each must check
      // that its own option is the selected one.
      qzEvent.addListener(combo, 'change', event => {
        if (combo.selectedOptions[0] === option) value(event);
      });
    } else {
      option.value = value;
    }
    combo.append(option);
    return option;
  }

  /** Adds an item that stays on until another mode is chosen. */
  addMode(title: string | null, icon: string | null, funct: ItemFunction): HTMLElement {
    const item = this.createItem(title, icon);
    item.className = 'qzToolbarMode';
    this.functions.set(item, funct);
    qzEvent.addListener(item, 'click', () => {
      if (!this.enabled) return;
      this.selectMode(item, funct);
      if (this.updateDefaultMode) this.defaultMode = item;
    });
    // The first mode goes on at once, so its event fires inside this call: listeners added later
    // miss it.
    if (!this.defaultMode) {
      this.defaultMode = item;
      this.selectMode(item, funct);
    }
    return item;
  }

  selectMode(item: HTMLElement, funct?: ItemFunction | null): void {
    if (this.selectedMode === item) return;
    // Replaces the whole class attribute, so classes that others put on a mode item are lost here.
    if (this.selectedMode) this.selectedMode.className = 'qzToolbarMode';
    this.selectedMode = item;
    item.className = 'qzToolbarModeSelected';
    this.fireEvent(new qzEventObject(qzEvent.SELECT, 'function', funct ?? null));
  }

  resetMode(): void {
    const { defaultMode } = this;
    // With modes A and B, a click on B makes B the default if `updateDefaultMode` is set, and a
    // reset then changes nothing. If it isn't set, the reset returns to A and fires the event.
    if (defaultMode) this.selectMode(defaultMode, this.functions.get(defaultMode));
  }

  destroy(): void {
    qzEvent.release(this.container);
    this.container.replaceChildren();
    this.selectedMode = this.defaultMode = null;
  }
}

defaults(qzToolbar, { updateDefaultMode: true });
