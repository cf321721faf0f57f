import { qzPoint } from '../qzPoint';
import { qzRectangle } from '../qzRectangle';
import { qzUtils } from '../qzUtils';

/** Positions and sizes of elements on the page. */
export const pageGeometry = {
  /** The visible size of the page, as a rectangle at 0, 0. */
  getDocumentSize(): qzRectangle {
    const { body, documentElement: root } = document;
    if (!body) return new qzRectangle();
    return new qzRectangle(0, 0, body.clientWidth || root.clientWidth, Math.max(body.clientHeight, root.clientHeight));
  },

  getDocumentScrollOrigin(doc: Document): qzPoint {
    const view = doc.defaultView;
    return new qzPoint(view?.scrollX, view?.scrollY);
  },

  /** How far the page and, if given, an element (with `includeAncestors` everything around it too) are scrolled. */
  getScrollOrigin(element?: Element | null, includeAncestors = false): qzPoint {
    const result = qzUtils.getDocumentScrollOrigin(element?.ownerDocument ?? document);
    const root = element?.ownerDocument.documentElement;
    for (let node = element ?? null; node !== null && node !== root; node = node.parentElement) {
      result.x += node.scrollLeft;
      result.y += node.scrollTop;
      if (!includeAncestors) break;
    }
    return result;
  },

  /** Position on the page, or with `inWindow` in the window: enough to compare two elements. */
  getOffset(element: Element | null | undefined, inWindow = false): qzPoint {
    if (element == null) return new qzPoint();
    const { left, top } = element.getBoundingClientRect();
    const scroll = inWindow ? new qzPoint() : qzUtils.getDocumentScrollOrigin(element.ownerDocument);
    return new qzPoint(left + scroll.x, top + scroll.y);
  },

  /** A client position in the coordinates of the container's scrolled content. */
  convertPoint(container: Element, x: number, y: number): qzPoint {
    const scroll = qzUtils.getScrollOrigin(container, false);
    const offset = qzUtils.getOffset(container);
    return new qzPoint(x - offset.x + scroll.x, y - offset.y + scroll.y);
  },

  /** True when the element may show scroll bars. */
  hasScrollbars(element: Element | null | undefined): boolean {
    const style = qzUtils.getCurrentStyle(element);
    return style !== null && /auto|scroll/.test(style.overflow + style.overflowX + style.overflowY);
  },

  /** Moves an absolutely positioned element left and up until it fits into the visible page. */
  fit(element: HTMLElement, margin = 0): void {
    const page = qzUtils.getDocumentSize();
    const scroll = qzUtils.getDocumentScrollOrigin(element.ownerDocument);
    const place = (start: number, size: number, origin: number, available: number): number | null => {
      const end = origin + available - margin;
      return start + size > end ? Math.max(origin + margin, end - size) : null;
    };
    const left = place(element.offsetLeft, element.offsetWidth, scroll.x, page.width);
    const top = place(element.offsetTop, element.offsetHeight, scroll.y, page.height);
    if (left !== null) element.style.left = `${left}px`;
    if (top !== null) element.style.top = `${top}px`;
  },
};
