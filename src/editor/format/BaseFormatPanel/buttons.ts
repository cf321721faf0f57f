import { extend, feature } from '../../../core/compose';
import type { MenuFactory } from '../../../core/util/qzPopupMenu';
import { BaseFormatPanel } from './BaseFormatPanel';

/** What stands in a drop-down, and what screen readers say for it. */
export interface PresentChoice {
  symbol: HTMLElement;
  name: string;
}

const buttons = feature<BaseFormatPanel>()({
  /** A button as wide as the panel. Errors of what it does are shown. */
  createButton(label: string, action: (event: MouseEvent) => unknown, shortcut?: string | null): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geFormatButton';
    button.textContent = label;
    button.title = shortcut ? `${label} (${shortcut})` : label;
    button.addEventListener('click', event => {
      try {
        action(event);
      } catch (error) {
        this.editorUi.handleError(error);
      }
    });
    return button;
  },

  /** Adds a button for a command, or nothing when it doesn't exist or isn't available. */
  addAction(div: HTMLElement, name: string): HTMLButtonElement | null {
    const action = this.editorUi.actions.get(name);
    if (!action?.isEnabled()) return null;
    const button = this.createButton(action.label, event => action.funct(event, event), action.shortcut);
    div.append(button);
    return button;
  },

  /** Adds the available ones of the commands, two on a line; tells how many that were. */
  addActions(div: HTMLElement, names: string[]): number {
    const added = names.map(name => this.addAction(div, name)).filter(button => button !== null);
    this.pairButtons(added);
    return added.length;
  },

  /** Puts two buttons on each line; an odd one at the end stays wide. */
  pairButtons(elements: HTMLElement[]): void {
    elements.slice(0, elements.length & ~1).forEach(element => {
      element.classList.add('geHalf');
    });
  },

  /** Gives buttons of the toolbar the small look of those in panels. */
  styleButtons(elements: HTMLElement[]): void {
    for (const element of elements) {
      element.classList.add('geColorBtn', 'geFormatIcon');
      element.style.opacity = '1';
    }
  },

  /** Makes a drop-down of an element with a picture; returns the picture. */
  addArrow(element: HTMLElement): HTMLElement {
    const symbol = element.firstElementChild as HTMLElement;
    element.classList.add('geFormatDropDown');
    this.editorUi.toolbar!.appendDropDownImageHtml(element);
    return symbol;
  },

  /** A button that shows the present choice and opens a menu with the others. */
  createDropDown(
    tooltip: string,
    { symbol, name }: PresentChoice,
    fill: MenuFactory,
    showLabels = false,
  ): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.title = button.ariaLabel = tooltip;
    button.setAttribute('aria-description', name);
    button.ariaHasPopup = 'menu';
    button.append(symbol);
    this.addArrow(button);
    this.editorUi.toolbar!.addMenuHandler(button, showLabels, fill);
    return button;
  },

  /** A picture that takes the colour of the text around it. */
  createSymbol(sprite: string): HTMLElement {
    const symbol = document.createElement('div');
    symbol.className = `geSprite ${sprite}`;
    return symbol;
  },

  createSelect(label: string, choices: { val: unknown; dispName: string }[], value: unknown): HTMLSelectElement {
    const select = document.createElement('select');
    select.title = select.ariaLabel = label;
    select.append(...choices.map(({ val, dispName }) => new Option(dispName, String(val))));
    select.value = String(value);
    return select;
  },
});

type Buttons = typeof buttons;
declare module './BaseFormatPanel' {
  interface BaseFormatPanel extends Buttons {}
}
extend(BaseFormatPanel, buttons);
