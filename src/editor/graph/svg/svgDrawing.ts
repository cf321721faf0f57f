import type { qzImageExport } from '../../../core/canvas/qzImageExport';
import type { qzSvgCanvas2D } from '../../../core/canvas/qzSvgCanvas2D';
import type { qzCell } from '../../../core/model/qzCell';
import { guid } from '../../../core/util/guid';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzImage } from '../../../core/util/qzImage';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';
import { withIdleShapes } from '../offscreen';
import { measureExtent } from './measureDrawing';

export interface DrawingOptions {
  background: string | null;
  backgroundImage: qzImage | null;
  scale: number;
  /** Room around the drawing, in pixels of the picture. */
  border: number;
  /** The picture keeps the extent of the whole diagram, also when only a part of it is drawn. */
  nocrop: boolean;
  /** The usual lines, one unit wide, lie on whole pixels. */
  crisp: boolean;
  showText: boolean;
  /** The cells that are drawn with what they hold; null for all. */
  cells: qzCell[] | null;
  imageExport: qzImageExport;
}

/** What the drawn cells cover in the diagram. Badges stand out from their cells. */
const getExtent = (graph: Graph, cells: qzCell[] | null): qzRectangle | null => {
  measureExtent(graph);
  const { view } = graph;
  const seen = cells ? graph.getBoundingBox(cells) : view.graphBounds;
  const extent = seen && view.toModelUnits(seen);
  for (const { cell, secondLabel } of view.getNumberedStates()) {
    if (!extent || !secondLabel || (cells && !cells.some(drawn => graph.model.isAncestor(drawn, cell)))) continue;
    secondLabel.updateBoundingBox();
    if (secondLabel.boundingBox) extent.add(secondLabel.boundingBox);
  }
  return extent;
};

/** At other scales than 1, the coordinates of the screen give whole numbers only nearly. */
const getExact = (value: number): number => Math.round(value * 1000) / 1000;

/** What the picture shows, in the coordinates of the diagram. */
export const getDrawnArea = (
  graph: Graph,
  { cells, nocrop, backgroundImage: image }: Pick<DrawingOptions, 'cells' | 'nocrop' | 'backgroundImage'>,
): qzRectangle => {
  const drawn = getExtent(graph, nocrop ? null : cells);
  const hasSize = drawn !== null && (drawn.width > 0 || drawn.height > 0);
  const area = hasSize
    ? new qzRectangle(getExact(drawn.x), getExact(drawn.y), getExact(drawn.width), getExact(drawn.height))
    : null;
  if (!image || !(image.width > 0 && image.height > 0) || (cells && !nocrop)) return area ?? new qzRectangle();
  const behind = new qzRectangle(image.x ?? 0, image.y ?? 0, image.width, image.height);
  area?.add(behind);
  return area ?? behind;
};

/** Runs the dashes of exported edges by keyframes that the picture itself holds. */
class FlowAnimations {
  private id: string | null = null;

  constructor(
    private readonly graph: Graph,
    private readonly canvas: qzSvgCanvas2D,
    private readonly scale: number,
  ) {}

  private getKeyframes(): string {
    if (!this.id) {
      const style = this.canvas.createElement('style');
      this.id = `ge-export-flow-${guid()}`;
      style.setAttribute('type', 'text/css');
      style.textContent = Graph.createFlowAnimationCss(this.id);
      this.canvas.defs!.append(style);
    }
    return this.id;
  }

  /** Draws a cell whose shape would otherwise use the keyframes of the page. */
  draw(state: qzCellState, work: () => void): void {
    const { shape, style } = state;
    if (!shape?.isFlowAnimationEnabled()) {
      work();
      return;
    }
    shape.addFlowAnimationToShape = () =>
      this.graph.addFlowAnimationToNode(shape.getFlowAnimationPath(), style, this.scale, this.getKeyframes());
    try {
      work();
    } finally {
      // The operation of its class again
      Reflect.deleteProperty(shape, 'addFlowAnimationToShape');
    }
  }
}

/** The image export with drawing limited to some cells; the given one stays as it is. */
const limitExport = (
  graph: Graph,
  options: DrawingOptions,
  animations: FlowAnimations,
  half: number,
): qzImageExport => {
  const chosen = options.cells && new Set(options.cells);
  const isDrawn = (cell: qzCell): boolean => {
    for (let next: qzCell | null = cell; next && chosen; next = graph.model.getParent(next)) {
      if (chosen.has(next)) return true;
    }
    return !chosen;
  };
  const { imageExport } = options;
  const limited: qzImageExport = Object.create(imageExport);
  limited.drawCellState = function (state, canvas) {
    if (!isDrawn(state.cell)) return;
    animations.draw(state, () => imageExport.drawCellState.call(this, state, canvas));
  };
  // All is moved by this for the usual lines. What lies on whole pixels in the window, such as pictures, goes back.
  limited.drawShape = function (state, canvas) {
    const isMovedBack = half > 0 && state.shape?.getSvgScreenOffset(options.scale) === 0;
    const distance = isMovedBack ? -half / options.scale : 0;
    canvas.save();
    canvas.translate(distance, distance);
    imageExport.drawShape.call(this, state, canvas);
    canvas.restore();
  };
  return limited;
};

const removeEmptyGroups = (root: Element): void => {
  for (const group of [...root.querySelectorAll('g[data-cell-id]')].reverse()) {
    if (!group.firstChild) group.remove();
  }
};

/** Paints the page's colour and picture behind the drawing. */
const drawBackground = (options: DrawingOptions, root: Element, canvas: qzSvgCanvas2D): void => {
  const { background, backgroundImage: image, cells } = options;
  if (background) {
    // Many viewers ignore the colour that the root's style gives it.
    const page = canvas.createElement('rect');
    const [x, y] = root.getAttribute('viewBox')!.split(' ');
    const attributes = { x, y, width: '100%', height: '100%', fill: background };
    for (const [name, value] of Object.entries(attributes)) page.setAttribute(name, value);
    root.append(page);
  }
  if (!image?.src || cells) return;
  canvas.image(image.x ?? 0, image.y ?? 0, image.width, image.height, image.src, true);
};

/** The corner of the drawn area in pixels of the picture, and how far all is moved so that lines lie on whole ones. */
export const getCorner = (
  { x, y }: qzRectangle,
  scale: number,
  crisp = true,
): { left: number; top: number; half: number } => {
  // Lines reach half their width to either side of whole coordinates: those of an odd width end between two pixels.
  const half = crisp ? (Math.max(1, Math.round(scale)) % 2) / 2 : 0;
  return { left: Math.floor(x * scale + half), top: Math.floor(y * scale + half), half };
};

/** How large a picture of an area becomes, which ends on whole pixels. */
export const getPictureSize = (
  area: qzRectangle,
  scale: number,
  border: number,
  crisp = true,
): { width: number; height: number } => {
  const { left, top, half } = getCorner(area, scale, crisp);
  const measure = (start: number, end: number): number =>
    Math.max(1, Math.ceil(end * scale - start + half)) + 2 * border;
  return { width: measure(left, area.x + area.width), height: measure(top, area.y + area.height) };
};

/** Draws an area of what the graph's view shows into a new SVG document. */
export function drawSvg(
  graph: Graph,
  area: qzRectangle,
  options: DrawingOptions,
): { root: SVGSVGElement; canvas: qzSvgCanvas2D } {
  const { scale, border, background } = options;
  const { left, top, half } = getCorner(area, scale, options.crisp);
  const { width, height } = getPictureSize(area, scale, border, options.crisp);

  const root = Graph.createSvgNode(0 - half, 0 - half, width, height, background);
  root.setAttribute('width', String(width));
  root.setAttribute('height', String(height));
  const canvas = graph.createSvgExportCanvas(root);
  canvas.textEnabled = options.showText;
  canvas.translate((border - left) / scale, (border - top) / scale);
  canvas.scale(scale);
  drawBackground(options, root, canvas);

  canvas.root = root.appendChild(root.ownerDocument.createElementNS(qzConstants.NS_SVG, 'g'));
  const animations = new FlowAnimations(graph, canvas, scale);
  const first = graph.view.getState(graph.view.currentRoot ?? graph.model.getRoot());
  const exporter = limitExport(graph, options, animations, half);
  withIdleShapes(graph, () => exporter.drawState(first, canvas));
  if (options.cells) removeEmptyGroups(root);
  return { root, canvas };
}
