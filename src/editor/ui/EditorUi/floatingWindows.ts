import { extend, feature, wrap } from '../../../core/compose';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzWindow } from '../../../core/util/qzWindow';
import { findFreePlace, overlaps } from '../findFreePlace';
import { EditorUi } from './EditorUi';

interface WindowOwner {
  window: qzWindow;
  destroy?: () => void;
}

/** The largest position at which something of this size still ends inside. */
const clamp = (position: number, size: number, space: number): number => Math.max(0, Math.min(position, space - size));

const floatingWindows = feature<EditorUi>()({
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
        const space = [window.innerWidth - wnd.getX(), window.innerHeight - wnd.getY()];
        previous.call(wnd, Math.min(width, space[0]), Math.min(height, space[1]));
      });
    }
    wrap(wnd, 'setLocation', previous => (x, y) => {
      const { offsetWidth: width, offsetHeight: height } = wnd.div;
      const left = clamp(x, width, window.innerWidth);
      const top = clamp(y, height, window.innerHeight);
      if (left !== wnd.getX() || top !== wnd.getY()) previous.call(wnd, left, top);
      if (resizable && !wnd.minimized && width > 0) wnd.setSize(width, height);
    });
    let [pageWidth, pageHeight] = [window.innerWidth, window.innerHeight];
    // A window becomes lower before it moves up, over what stands there, and gets its height back.
    let [wantedHeight, fittedHeight] = [0, 0];
    const fitHeight = (): void => {
      const { offsetWidth: width, offsetHeight: height } = wnd.div;
      if (!resizable || wnd.minimized || height === 0) return;
      if (height !== fittedHeight) wantedHeight = height;
      // What ends above the tabs of the pages leaves them free.
      const tabsHeight = this.tabContainer?.offsetHeight ?? 0;
      const isAboveTabs = wnd.getY() + height <= pageHeight - tabsHeight;
      const bottom = window.innerHeight - (isAboveTabs ? tabsHeight : 0);
      // The window may still stand beyond the right side, and keeps its width until it has moved.
      setSizeAnywhere(width, Math.min(wantedHeight, bottom - wnd.getY()));
      fittedHeight = wnd.div.offsetHeight;
    };
    const fit = (): void => {
      fitHeight();
      const left = wnd.getX();
      const right = pageWidth - left - (wnd.div.offsetWidth || Number.parseFloat(wnd.div.style.width) || 0);
      // What stands at the right side of the page stays there
      const move = left > right ? window.innerWidth - pageWidth : 0;
      [pageWidth, pageHeight] = [window.innerWidth, window.innerHeight];
      wnd.setLocation(left + move, wnd.getY());
    };
    window.addEventListener('resize', fit);
    let isDestroyed = false;
    dialog.destroy = () => {
      if (isDestroyed) return;
      isDestroyed = true;
      window.removeEventListener('resize', fit);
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
    const [box, area] = [getBox(wnd.div), getBox(this.diagramContainer)];
    if (box.y >= area.y && !others.some(other => overlaps(box, other))) return;
    const place = findFreePlace(box, area, others) ?? findFreePlace(box, area, []);
    if (place) wnd.setLocation(place.x, place.y);
  },
});

type FloatingWindows = typeof floatingWindows;
declare module './EditorUi' {
  interface EditorUi extends FloatingWindows {}
}
extend(EditorUi, floatingWindows);
