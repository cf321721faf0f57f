import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../../graph';

/** The visible part of the diagram, in its own coordinates. */
function getVisibleArea(graph: Graph): qzRectangle {
  const { scale, translate } = graph.view;
  const container = graph.container!;
  const isScrolled = qzUtils.hasScrollbars(container);
  return new qzRectangle(
    (isScrolled ? container.scrollLeft : 0) / scale - translate.x,
    (isScrolled ? container.scrollTop : 0) / scale - translate.y,
    container.clientWidth / scale,
    container.clientHeight / scale,
  );
}

/** Places in columns and rows around the middle one, as far as they are visible, nearest first. */
function getPlaces(graph: Graph, middle: qzPoint, width: number, height: number): qzPoint[] {
  const area = getVisibleArea(graph);
  // The handles around the new shape have to be seen too
  area.grow(-graph.gridSize);
  const gap = 2 * graph.gridSize;
  const [dx, dy] = [width + gap, height + gap].map(size => graph.gridSize * Math.ceil(size / graph.gridSize));
  const columns = Math.ceil(area.width / dx / 2);
  const rows = Math.ceil(area.height / dy / 2);
  const places: qzPoint[] = [];
  for (let row = -rows; row <= rows; row++) {
    for (let column = -columns; column <= columns; column++) {
      const x = middle.x + column * dx;
      const y = middle.y + row * dy;
      const isVisible =
        x >= area.x && y >= area.y && x + width <= area.x + area.width && y + height <= area.y + area.height;
      if (isVisible) places.push(new qzPoint(x, y));
    }
  }
  // If places are equally near, the right and the lower one come first.
  const distance = ({ x, y }: qzPoint): number => Math.hypot(x - middle.x, y - middle.y);
  return places.sort((a, b) => distance(a) - distance(b) || b.x - a.x || b.y - a.y);
}

/** Whether something at this place would reach over the pages that are there. */
function needsNewPage(graph: Graph, { x, y }: qzPoint, { width, height }: qzRectangle): boolean {
  const layout = graph.getPageLayout();
  const page = graph.getPageSize();
  const [right, bottom] = [(layout.x + layout.width) * page.width, (layout.y + layout.height) * page.height];
  return graph.pageVisible && (x + width > right || y + height > bottom);
}

/** Whether something at this place would lie on a vertex: one in which it fits is seen around it, unless it is a picture. */
function isCovered(graph: Graph, { cell, style, x, y, width, height }: qzCellState, place: qzRectangle): boolean {
  const isInside =
    !style['image'] &&
    place.x >= x &&
    place.y >= y &&
    place.x + place.width <= x + width &&
    place.y + place.height <= y + height &&
    (place.width < width || place.height < height);
  return graph.model.isVertex(cell) && !isInside;
}

/** Whether something at this place would hide a line, or a text such as the title of the frame around it. */
function isHiding({ absolutePoints, labelBox }: qzCellState, place: qzRectangle): boolean {
  return qzUtils.intersectsPoints(place, absolutePoints ?? []) || (!!labelBox && qzUtils.intersects(place, labelBox));
}

/**
 * Where something of this size goes that has no place of its own: into the middle of what is visible, or beside what is
 * there already. A shape may lie on a line rather than out of sight; a whole drawing may not.
 */
export function findFreePlace(graph: Graph, size: qzRectangle, isDrawing = false): qzPoint {
  const { view } = graph;
  const { scale, translate } = view;
  const middle = graph.getCenterInsertPoint(size);
  const { width, height } = size;
  const getStates = ({ x, y }: qzPoint, isInTheWay = (_state: qzCellState, _place: qzRectangle) => true) => {
    const place = new qzRectangle((x + translate.x) * scale, (y + translate.y) * scale, width * scale, height * scale);
    return view.stateIndex.getStatesIn(place).filter(state => isInTheWay(state, place));
  };
  const getCovered = (place: qzPoint): qzCellState[] =>
    getStates(place, (state, area) => isCovered(graph, state, area));
  if (!getStates(middle).length) return middle;

  // Edges reach far, and what is larger may be there to hold something
  const places = getPlaces(graph, middle, width, height);
  const empty = places.find(place => !getStates(place).length);
  if (empty) return empty;
  const uncovered = places.filter(place => !getCovered(place).length);
  const clear = uncovered.find(place => !getStates(place, isHiding).length);
  if (clear || (uncovered.length > 0 && !isDrawing)) return clear ?? uncovered[0];

  // Nothing is free in sight: the next place beside or below all that is in the way there
  const moveOut = (axis: 'x' | 'y', side: 'width' | 'height'): qzPoint => {
    const place = middle.clone();
    const getObstacles = (): qzCellState[] =>
      getStates(place, (state, area) => isCovered(graph, state, area) || (isDrawing && isHiding(state, area)));
    for (let found = getObstacles(); found.length > 0; found = getObstacles()) {
      const end = Math.max(...found.map(state => state[axis] + state[side])) / scale - translate[axis];
      // Labels may reach out of what they belong to.
      place[axis] = graph.gridSize * (Math.floor(Math.max(end, place[axis]) / graph.gridSize) + 2);
    }
    return place;
  };
  const [beside, below] = [moveOut('x', 'width'), moveOut('y', 'height')];
  const onPages = [beside, below].filter(place => !needsNewPage(graph, place, size));
  if (onPages.length === 1) return onPages[0];
  return beside.x - middle.x < below.y - middle.y ? beside : below;
}

/**
 * Shapes that were dropped in the middle of a page lie beside the grid. Another one of their width comes exactly above or
 * below them, so that lines between them are straight and meet their middles.
 */
export function joinColumn(graph: Graph, place: qzPoint, { width }: qzRectangle): qzPoint {
  const distances = graph
    .getChildVertices(graph.getDefaultParent())
    .filter(({ geometry }) => geometry?.width === width && !geometry.relative)
    .map(({ geometry }) => geometry!.x - place.x)
    .sort((a, b) => Math.abs(a) - Math.abs(b));
  const isNear = distances.length > 0 && Math.abs(distances[0]) < graph.gridSize / 2;
  return isNear ? new qzPoint(place.x + distances[0], place.y) : place;
}
