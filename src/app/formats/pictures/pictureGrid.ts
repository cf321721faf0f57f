/*
 * Lays the grid over the background of an exported picture as a rectangle filled with a repeating
 * pattern. The tile comes from the view, is moved to where the pages begin in the picture, and is
 * stored among the definitions of the root, to which the rectangle refers by id.
 */
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { getGridColor } from '../../../editor/graph/styles/looks';
import type { PictureOptions } from '../../../editor/graph/svg/drawPicture';
import { getCorner, getDrawnArea } from '../../../editor/graph/svg/svgDrawing';

/** Draws the grid into a picture, between its background and the cells, where the canvas shows it. */
export function addGrid(graph: Graph, root: Element, options: PictureOptions): void {
  const { view, backgroundImage } = graph;
  const scale = options.scale || 1;
  const border = options.border ?? 0;
  const color = getGridColor(graph, options.theme === 'dark');
  const tile = qzUtils.parseXml(view.createSvgGrid(color, scale / view.scale)).documentElement;
  // The tile was parsed into a document of its own, so a deep copy is made for that of the
  // picture.
  const pattern = root.ownerDocument.importNode(tile.getElementsByTagName('pattern')[0], true);
  const area = getDrawnArea(graph, { cells: options.cells ?? null, nocrop: !!options.noCrop, backgroundImage });
  const { left, top } = getCorner(area, scale);
  const page = graph.getPageSize();
  const layout = graph.pageVisible ? graph.getPageLayout() : { x: 0, y: 0 };
  // With a layout x of -1, a page width of 800, scale 2, border 10 and left 0, the pattern moves
  // by -1590.
  const place = [layout.x * page.width * scale + border - left, layout.y * page.height * scale + border - top];
  pattern.id = 'ge-export-grid';
  pattern.setAttribute('patternTransform', `translate(${place.join(' ')})`);
  qzUtils.getSvgDefs(root).append(pattern);

  const lines = root.ownerDocument.createElementNS(qzConstants.NS_SVG, 'rect');
  // The root must have a viewBox. It may start elsewhere than at 0, and the rectangle has to start
  // there too.
  const [x, y] = root.getAttribute('viewBox')!.split(' ');
  const attributes = { x, y, width: '100%', height: '100%', fill: `url(#${pattern.id})` };
  for (const [name, value] of Object.entries(attributes)) lines.setAttribute(name, value);
  const background = [...root.children].find(child => child.localName === 'rect');
  // Later elements cover earlier ones, so the lines go right behind the background, or the
  // definitions if there is none.
  (background ?? qzUtils.getSvgDefs(root)).after(lines);
}
