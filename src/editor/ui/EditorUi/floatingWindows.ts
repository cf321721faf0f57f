import { extend, feature, wrap } from '../../../core/compose';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzWindow } from '../../../core/util/qzWindow';
import { findFreePlace, overlaps } from '../findFreePlace';
import { EditorUi } from './EditorUi';

interface WindowOwner {
  window: qzWindow;
  destroy?: () => void;
}

/** The nearest position at which something of this size is inside, or at least begins there. */
const clamp = (position: number, size: number, start: number, space: number): number =>
  Math.max(start, Math.min(position, start + space - size));

const floatingWindows = feature<EditorUi>()({
  /** The part of the page that the user sees, where windows and dialogs stay. The host of the editor may tell it. */
  getVisibleArea(): qzRectangle {
    const { embedViewport } = this;
    if (!embedViewport) return new qzRectangle(0, 0, window.innerWidth, window.innerHeight);
    return qzRectangle.fromRectangle(embedViewport);
  },

  /** Calls the listener whenever that may be another one, until the returned function is called. */
  listenToVisibleArea(listener: () => void): () => void {
    window.addEventListener('resize', listener);
    this.addListener('resize', listener);
    return () => {
      window.removeEventListener('resize', listener);
      this.removeListener(listener);
    };
  },

  /** Keeps a floating window inside the browser's, also when that shrinks, and gives its owner a `destroy`. */
  installResizeHandler(dialog: WindowOwner, resizable?: boolean, destroy?: (() => void) | null): void {
    const wnd = dialog.window;
    const setSizeAnywhere = wnd.setSize.bind(wnd);
    if (resizable) {
      wrap(wnd, 'setSize', previous => (width, height) => {
        if (wnd.minimized) {
          previous.call(wnd, width, height);
          return;
        }
        const area = this.getVisibleArea();
        const space = [area.x + area.width - wnd.getX(), area.y + area.height - wnd.getY()];
        previous.call(wnd, Math.min(width, space[0]), Math.min(height, space[1]));
      });
    }
    wrap(wnd, 'setLocation', previous => (x, y) => {
      const { offsetWidth: width, offsetHeight: height } = wnd.div;
      const area = this.getVisibleArea();
      const left = clamp(x, width, area.x, area.width);
      const top = clamp(y, height, area.y, area.height);
      if (left !== wnd.getX() || top !== wnd.getY()) previous.call(wnd, left, top);
      if (resizable && !wnd.minimized && width > 0) wnd.setSize(width, height);
    });
    wnd.fit = () => wnd.setLocation(wnd.getX(), wnd.getY());
    // The title alone may have stood at the bottom.
    wrap(wnd, 'toggleMinimized', previous => event => {
      previous.call(wnd, event);
      if (!wnd.minimized) wnd.fit();
    });
    // Where the user has left the window and in which area. It comes back there once there is room again.
    let home = { x: 0, y: 0, area: this.getVisibleArea() };
    let [fittedX, fittedY] = [Number.NaN, Number.NaN];
    // A window becomes lower before it moves up, over what stands there, and gets its height back.
    let [wantedHeight, fittedHeight] = [0, 0];
    const fitHeight = (area: qzRectangle): void => {
      const { offsetWidth: width, offsetHeight: height } = wnd.div;
      if (!resizable || wnd.minimized || height === 0) return;
      if (height !== fittedHeight) wantedHeight = height;
      // What ends above the tabs of the pages leaves them free.
      const tabsHeight = this.tabContainer?.offsetHeight ?? 0;
      const isAboveTabs = home.y + wantedHeight <= home.area.y + home.area.height - tabsHeight;
      const bottom = area.y + area.height - (isAboveTabs ? tabsHeight : 0);
      // The window may still stand beyond the right side, and keeps its width until it has moved.
      setSizeAnywhere(width, Math.min(wantedHeight, bottom - home.y));
      fittedHeight = wnd.div.offsetHeight;
    };
    let former = home.area;
    const fit = (): void => {
      const area = this.getVisibleArea();
      if (wnd.getX() !== fittedX || wnd.getY() !== fittedY) home = { x: wnd.getX(), y: wnd.getY(), area: former };
      former = area;
      fitHeight(area);
      const width = wnd.div.offsetWidth || Number.parseFloat(wnd.div.style.width) || 0;
      const left = home.x - home.area.x;
      const right = home.area.width - left - width;
      // What stands at the right side of the page stays there.
      const move = left > right ? area.x + area.width - home.area.x - home.area.width : 0;
      wnd.setLocation(home.x + move, home.y);
      [fittedX, fittedY] = [wnd.getX(), wnd.getY()];
    };
    const stopListening = this.listenToVisibleArea(fit);
    // Other themes may have menus and tools where it begins. It still ends where it did, above its neighbours.
    const leaveBars = (): void => {
      const hidden = this.diagramContainer.getBoundingClientRect().top - wnd.getY();
      if (hidden <= 0) return;
      const { offsetWidth: width, offsetHeight: height } = wnd.div;
      wnd.setLocation(wnd.getX(), wnd.getY() + hidden);
      if (resizable && !wnd.minimized && height > 0) wnd.setSize(width, height - hidden);
    };
    this.addListener('currentThemeChanged', leaveBars);
    let isDestroyed = false;
    dialog.destroy = () => {
      if (isDestroyed) return;
      isDestroyed = true;
      stopListening();
      this.removeListener(leaveBars);
      wnd.destroy();
      destroy?.();
    };
    this.destroyFunctions?.push(() => dialog.destroy!());
  },

  /** Moves a window that opens over others, over menus or the toolbar to the nearest free place on the canvas. */
  keepClearOfOthers(wnd: qzWindow): void {
    const getBox = (element: HTMLElement): qzRectangle => qzRectangle.fromRectangle(element.getBoundingClientRect());
    const others = [...document.querySelectorAll<HTMLElement>('.qzWindow, .geFloatingBox')]
      .filter(element => element !== wnd.div && element.offsetWidth > 0)
      .map(getBox);
    const box = getBox(wnd.div);
    const area = this.embedViewport ? this.getVisibleArea() : getBox(this.diagramContainer);
    if (box.y >= area.y && !others.some(other => overlaps(box, other))) return;
    const place = findFreePlace(box, area, others);
    if (place) wnd.setLocation(place.x, place.y);
  },
});

type FloatingWindows = typeof floatingWindows;
declare module './EditorUi' {
  interface EditorUi extends FloatingWindows {}
}
extend(EditorUi, floatingWindows);
