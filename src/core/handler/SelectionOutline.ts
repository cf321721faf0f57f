import { encloses } from '../util/encloses';
import { band } from '../util/look';
import { qzConstants } from '../util/qzConstants';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { createSvgElement, getMaskArea } from './EdgeBand';
import { getOutlineWidth } from './SelectionFrame';

/** This much is left free in the middle of the bands of edges. */
const LINE = 1 + 2 * band.gap;

const getRoute = ({ absolutePoints }: qzCellState): string => {
  const points = absolutePoints?.filter(point => point != null) ?? [];
  return points.length > 1 ? 'M' + points.map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`).join('L') : '';
};

/** So many cells have a path in common: the browser draws all of it for each part of the screen that it reaches into. */
const PATH_LENGTH = 50;

const joinPaths = (paths: string[]): string[] => {
  const joined: string[] = [];
  for (let i = 0; i < paths.length; i += PATH_LENGTH) joined.push(paths.slice(i, i + PATH_LENGTH).join(''));
  return joined;
};

/** As much again on each side. */
const getSurroundings = (sight: qzRectangle | null): qzRectangle | null =>
  sight && new qzRectangle(sight.x - sight.width, sight.y - sight.height, 3 * sight.width, 3 * sight.height);

/** The turned frame beside the outline of the vertex. */
const getFrame = (state: qzCellState): string => {
  const outset = (getOutlineWidth(state) + band.width) / 2 + band.gap;
  const [x, y] = [Math.round(state.x) - outset, Math.round(state.y) - outset];
  const [width, height] = [Math.round(state.width) + 2 * outset, Math.round(state.height) + 2 * outset];
  const degrees = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
  if (degrees === 0) return `M${x} ${y}h${width}v${height}h${-width}z`;
  const angle = qzUtils.toRadians(degrees);
  const centre = { x: state.getCenterX(), y: state.getCenterY() };
  const corners = [
    { x, y },
    { x: x + width, y },
    { x: x + width, y: y + height },
    { x, y: y + height },
  ].map(corner => qzUtils.getRotatedPoint(corner, Math.cos(angle), Math.sin(angle), centre));
  return 'M' + corners.map(corner => `${Math.round(corner.x)} ${Math.round(corner.y)}`).join('L') + 'z';
};

/**
 * One drawing for any number of selected cells: thousands of bands of their own would make the editor slow. In a large diagram
 * it follows the scrollbars, as edges out of sight may have no way yet.
 */
export class SelectionOutline implements EventListenerObject {
  private node: SVGElement | null = null;
  /** What it shows. */
  private content = '';
  /** All cells that it outlines as soon as they are near. */
  private states: qzCellState[] = [];
  /** It is complete in here, or everywhere. */
  private area: qzRectangle | null = null;

  constructor(private graph: qzGraph) {}

  show(states: qzCellState[]): void {
    const { view, container } = this.graph;
    if (states.length === 0 || this.graph.dialect !== qzConstants.DIALECT_SVG || !view.getOverlayPane()) {
      this.destroy();
      return;
    }
    this.states = states;
    this.area = getSurroundings(view.getSight());
    container?.addEventListener('scroll', this);
    this.draw();
  }

  /** The container was scrolled. */
  handleEvent(): void {
    const sight = this.graph.view.getSight();
    if (!this.area || !sight || encloses(this.area, sight)) return;
    this.area = getSurroundings(sight);
    this.draw();
  }

  private draw(): void {
    const { view } = this.graph;
    const { area } = this;
    const isNear = (state: qzCellState): boolean => !area || qzUtils.intersects(area, view.getKnownBounds(state), true);
    const states = this.states.filter(isNear);
    const isEdge = (state: qzCellState): boolean => state.absolutePoints != null;
    const routes = joinPaths(states.filter(isEdge).map(getRoute).filter(Boolean));
    const frames = joinPaths(states.filter(state => !isEdge(state)).map(getFrame));
    const maskArea = getMaskArea(area ?? view.getGraphBounds());
    const content = [...frames, ...routes, ...Object.values(maskArea)].join();
    const pane = view.getOverlayPane();
    if (this.node?.parentNode === pane && content === this.content) return;
    this.node?.remove();
    this.content = content;

    const createPaths = (paths: string[], stroke: string, width: number): SVGElement => {
      const group = createSvgElement('g', { fill: 'none', stroke, 'stroke-width': width });
      group.append(...paths.map(d => createSvgElement('path', { d })));
      return group;
    };
    // In a layer of its own, it isn't drawn again with each step of what is dragged above it.
    this.node = createSvgElement('g', {
      class: 'qzSelectionBand',
      'pointer-events': 'none',
      opacity: band.opacityAlone,
      style: 'will-change:transform',
    });
    const bands = createSvgElement('g', { transform: 'translate(0.5,0.5)' });
    this.node.append(bands);
    const { VERTEX_SELECTION_COLOR, EDGE_SELECTION_COLOR } = qzConstants;
    if (frames.length) bands.append(createPaths(frames, VERTEX_SELECTION_COLOR, band.width));
    if (routes.length) {
      const mask = createSvgElement('mask', { id: 'qzSelectedLines', maskUnits: 'userSpaceOnUse', ...maskArea });
      mask.append(createSvgElement('rect', { ...maskArea, fill: '#fff' }), createPaths(routes, '#000', LINE));
      const line = createPaths(routes, EDGE_SELECTION_COLOR, LINE + 2 * band.width);
      line.setAttribute('mask', 'url(#qzSelectedLines)');
      bands.append(mask, line);
    }
    pane.prepend(this.node);
  }

  destroy(): void {
    this.node?.remove();
    this.node = null;
    this.content = '';
    this.states = [];
    this.graph.container?.removeEventListener('scroll', this);
  }
}
