import type { StyleMap } from '../types';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzCellState } from '../view/qzCellState';
import type { qzShape } from './qzShape';

const namespace = 'http://www.w3.org/2000/svg';

export const createDrawing = (): SVGGElement => {
  const svg = document.body.appendChild(document.createElementNS(namespace, 'svg'));
  return svg.appendChild(document.createElementNS(namespace, 'g'));
};

/** Shows a shape as the renderer does: a box makes it a vertex, a list of points an edge. */
export const show = <T extends qzShape>(
  shape: T,
  style: StyleMap,
  place: [x: number, y: number, w: number, h: number] | [x: number, y: number][],
  { scale = 1, drawing = createDrawing() } = {},
): T => {
  shape.init(drawing);
  shape.apply(new qzCellState(null, null, style));
  shape.scale = scale;
  // The coordinates that the painters give, not those between the pixels
  shape.getSvgScreenOffset = () => 0;
  if (Array.isArray(place[0])) shape.points = (place as [number, number][]).map(([x, y]) => new qzPoint(x, y));
  else shape.bounds = new qzRectangle(...(place as [number, number, number, number]));
  shape.redraw();
  return shape;
};

/** The elements that can be seen or clicked, without the invisible margins around thin lines. */
export const painted = (shape: qzShape): Element[] =>
  Array.from(shape.node.children).filter(element => element.getAttribute('visibility') !== 'hidden');
