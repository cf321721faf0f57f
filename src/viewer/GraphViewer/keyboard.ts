import { extend, feature } from '../../core/compose';
import { GraphViewer } from './GraphViewer';

const reachable = '[tabindex="0"], a[href], input, button, select';

const getStops = (element: HTMLElement): HTMLElement[] =>
  [...element.querySelectorAll<HTMLElement>(reachable)].filter(stop => stop.checkVisibility());

/** What lies above the page comes last in it: the keyboard reaches it where people see it. */
const keyboard = feature<GraphViewer>()({
  /** Tab goes from the diagram to its toolbar, and on to what follows the diagram in the page. */
  addKeyboard(element: HTMLElement, bar: HTMLElement): void {
    element.tabIndex = 0;
    element.role ||= 'group';
    element.ariaLabel ||= this.graphConfig.title ?? this.graphConfig.filename ?? null;
    const bridge = document.createElement('span');
    bridge.tabIndex = 0;
    element.append(bridge);

    let isPassing = false;
    bridge.addEventListener('focus', ({ relatedTarget }) => {
      if (isPassing) return;
      this.showToolbar();
      const isForward = element.contains(relatedTarget as Node | null);
      getStops(bar)
        .at(isForward ? 0 : -1)
        ?.focus();
    });
    bar.addEventListener('keydown', event => {
      const stops = getStops(bar);
      if (event.key !== 'Tab' || document.activeElement !== stops.at(event.shiftKey ? 0 : -1)) return;
      // The browser goes on from here.
      isPassing = true;
      bridge.focus({ preventScroll: true });
      // Below the last diagram of the page, the next stop would be the toolbar again
      if (!event.shiftKey) this.hideToolbar();
      setTimeout(() => {
        isPassing = false;
      });
    });

    const { signal } = this.listening;
    const greet = ({ target }: FocusEvent): void => {
      if ((target as Element).matches(':focus-visible')) this.showToolbar();
    };
    const leave = ({ relatedTarget }: FocusEvent): void => {
      const next = relatedTarget as Node | null;
      if (next && !element.contains(next) && !bar.contains(next) && !this.getOpenMenu()?.contains(next)) {
        this.hideToolbar();
      }
    };
    element.addEventListener('focusin', greet, { signal });
    for (const part of [element, bar]) part.addEventListener('focusout', leave, { signal });
  },

  getOpenMenu(): HTMLElement | null {
    return [this.layersMenu, this.tagsMenu?.div].find(menu => menu?.isConnected) ?? null;
  },

  /** The list below a button that has been pressed with the keyboard: Escape and Tab lead back. */
  enterMenu(menu: HTMLElement, button: HTMLElement): void {
    if (!button.matches(':focus-visible')) return;
    getStops(menu)[0]?.focus();
    menu.addEventListener('keydown', event => {
      const isLast = event.key === 'Tab' && document.activeElement === getStops(menu).at(event.shiftKey ? 0 : -1);
      if (event.key !== 'Escape' && !isLast) return;
      event.preventDefault();
      event.stopPropagation();
      button.focus();
      this.closeMenus();
    });
  },

  /** Keeps the focus in what covers the page. */
  keepFocus(cover: HTMLElement): void {
    cover.addEventListener('keydown', event => {
      if (event.key !== 'Tab') return;
      const stops = getStops(cover);
      const active = document.activeElement;
      const isEnd = active === stops.at(event.shiftKey ? 0 : -1) || active === cover;
      if (!isEnd) return;
      event.preventDefault();
      stops.at(event.shiftKey ? -1 : 0)?.focus();
    });
  },
});

type Keyboard = typeof keyboard;
declare module './GraphViewer' {
  interface GraphViewer extends Keyboard {}
}
extend(GraphViewer, keyboard);
