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

/**
 * Where something of this size goes that has no place of its own: into the middle of what is visible, or beside what is
 * there already.
 */
export function findFreePlace(graph: Graph, size: qzRectangle): qzPoint {
  const { view, model } = graph;
  const { scale, translate } = view;
  const middle = graph.getCenterInsertPoint(size);
  const { width, height } = size;
  const getStates = ({ x, y }: qzPoint): qzCellState[] =>
    view.stateIndex.getStatesIn(
      new qzRectangle((x + translate.x) * scale, (y + translate.y) * scale, width * scale, height * scale),
    );
  if (!getStates(middle).length) return middle;

  const places = getPlaces(graph, middle, width, height);
  // Edges reach far, and containers are there to hold something
  const isInTheWay = ({ cell }: qzCellState): boolean => model.isVertex(cell) && !graph.isContainer(cell);
  const free =
    places.find(place => !getStates(place).length) ?? places.find(place => !getStates(place).some(isInTheWay));
  if (free) return free;

  // Nothing is free: at least no shape hides another one
  const place = middle;
  const isHidden = (): boolean =>
    getStates(place).some(
      ({ x, y }) =>
        Math.abs(x / scale - translate.x - place.x) < graph.gridSize &&
        Math.abs(y / scale - translate.y - place.y) < graph.gridSize,
    );
  while (isHidden()) {
    place.x += graph.gridSize;
    place.y += graph.gridSize;
  }
  return place;
}
