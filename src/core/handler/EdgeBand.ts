import { band } from '../util/look';
import { qzConstants } from '../util/qzConstants';
import type { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import type { qzCellState } from '../view/qzCellState';

/**
 * Where a mask applies. By itself that would be the box of the line, and the box of a level line has no height. Browsers
 * take long for large masks.
 */
export const getMaskArea = (box: qzRectangle | null): Record<'x' | 'y' | 'width' | 'height', number> => {
  const { x, y, width, height } = box ?? new qzRectangle();
  const room = 2 * (band.gap + band.width);
  return { x: x - room, y: y - room, width: width + 2 * room, height: height + 2 * room };
};

let count = 0;

export const createSvgElement = (name: string, attributes: Record<string, string | number> = {}): SVGElement => {
  const element = document.createElementNS(qzConstants.NS_SVG, name) as SVGElement;
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, String(value));
  return element;
};

const getParts = (element: Element): Element[] => [element, ...element.querySelectorAll('*')];

const isClosed = (part: Element): boolean =>
  ['rect', 'ellipse'].includes(part.localName) || /z\s*$/i.test(part.getAttribute('d') ?? '');

/** What an edge may have that its band hasn't. Flowing edges have their dashes in their style. */
const OWN_LOOK = ['opacity', 'fill-opacity', 'stroke-opacity', 'stroke-dasharray', 'style'];

/** Paints what the element shows again, broader by a margin on each side. */
const repaint = (element: Element, color: string, margin: number, isFilled: (part: Element) => boolean): void => {
  for (const part of getParts(element)) {
    const isDrawn = part.getAttribute('stroke') !== 'none';
    const width = (isDrawn ? Number.parseFloat(part.getAttribute('stroke-width') ?? '1') : 0) + 2 * margin;
    for (const name of OWN_LOOK) part.removeAttribute(name);
    const look = { stroke: color, 'stroke-width': width, 'stroke-linejoin': 'round' };
    for (const [name, value] of Object.entries(look)) part.setAttribute(name, String(value));
    part.setAttribute('fill', isFilled(part) ? color : 'none');
  }
};

/** True also for what closed lines surround. */
const isArea = (part: Element): boolean => part.getAttribute('fill') !== 'none' || isClosed(part);

/**
 * The translucent band beside a selected edge. It leaves out the edge itself, as if it lay below: colours, dashes and
 * heads can be seen while they are changed, and what covers the edge doesn't hide the band.
 */
export class EdgeBand {
  readonly node = createSvgElement('g', { class: 'qzSelectionBand', 'pointer-events': 'none' });

  constructor(pane: Element) {
    pane.append(this.node);
  }

  draw(state: qzCellState, points: qzPoint[], color: string, opacity: number): void {
    this.node.replaceChildren();
    this.node.setAttribute('opacity', String(opacity));
    const shape = state.view.graph.cellRenderer.createShape(state);
    if (!shape) return;
    shape.apply(state);
    shape.state = state;
    shape.points = points.map(point => point.clone());
    shape.scale = state.view.scale;
    shape.dialect = qzConstants.DIALECT_SVG;
    shape.pointerEvents = false;
    shape.svgStrokeTolerance = 0;
    shape.isShadow = false;
    // Gaps between dashes keep the colour of the page.
    shape.isDashed = false;
    // An edge without a line is selected too.
    shape.stroke = color;
    shape.init(this.node);
    shape.redraw();

    // The line is painted first, then what it has at its ends.
    const line = shape.node.firstElementChild?.cloneNode(true) as SVGElement | undefined;
    if (line) {
      repaint(line, color, band.gap + band.width, () => false);
      const id = `qzBand${++count}`;
      shape.updateBoundingBox();
      const area = getMaskArea(shape.boundingBox);
      const mask = createSvgElement('mask', { id, maskUnits: 'userSpaceOnUse', ...area });
      const edge = createSvgElement('g');
      edge.append(...shape.node.children);
      repaint(edge, '#000', band.gap, isArea);
      mask.append(createSvgElement('rect', { ...area, fill: '#fff' }), edge);
      const masked = createSvgElement('g', { mask: `url(#${id})` });
      masked.append(line);
      this.node.append(mask, masked);
    }
    shape.destroy();
  }

  destroy(): void {
    this.node.remove();
  }
}
