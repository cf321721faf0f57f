import { qzConnector } from '../../core/shape/qzConnector';
import type { StyleMap } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import { qzCellState } from '../../core/view/qzCellState';
import '../shapes';

/**
 * A small picture of an edge as it looks in diagrams: the shapes and line ends of edges paint themselves. `points` is
 * a list such as "2,12 22,12". The SVG text is black on nothing.
 */
export function drawEdge(width: number, height: number, style: StyleMap, points: string, lineWidth = 1.5): string {
  const svg = document.createElementNS(qzConstants.NS_SVG, 'svg');
  const attributes = { xmlns: qzConstants.NS_SVG, width, height, viewBox: `0 0 ${width} ${height}` };
  for (const [name, value] of Object.entries(attributes)) svg.setAttribute(name, String(value));
  const drawing = svg.appendChild(document.createElementNS(qzConstants.NS_SVG, 'g'));
  const Shape = qzCellRenderer.defaultShapes[style.shape] ?? qzConnector;
  const shape = new Shape();
  shape.init(drawing);
  shape.apply(new qzCellState(null, null, { strokeColor: '#000000', strokeWidth: lineWidth, ...style }));
  shape.points = points.split(' ').map(point => new qzPoint(...(point.split(',').map(Number) as [number, number])));
  shape.redraw();
  // The wide invisible lines that take clicks
  for (const element of svg.querySelectorAll('[visibility="hidden"]')) element.remove();
  return new XMLSerializer().serializeToString(svg);
}
