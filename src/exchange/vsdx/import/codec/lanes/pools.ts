import type { qzCell } from '../../../../../core/model/qzCell';
import { qzRectangle } from '../../../../../core/util/qzRectangle';
import type { Graph } from '../../../../../editor/graph';
import type { Holder } from './Holder';
import { createLaneStyle, createPoolStyle } from './laneStyle';
import type { TitleBar } from './titleBar';
import { nameAfterTitle } from './titles';

/** A lane, a phase or a pool with the bar that has its name. */
export interface TitledCell extends Holder {
  title: TitleBar;
}

/** How much lanes may overlap or lie apart and still be next to each other. */
const tolerance = 4;

const isNear = (a: number, b: number): boolean => Math.abs(a - b) <= tolerance;

const along = { place: 'x', size: 'width' } as const;
const down = { place: 'y', size: 'height' } as const;

/** Lanes in their order if each begins where the one before ends. */
export function sortLanes(lanes: TitledCell[], isRow: boolean): TitledCell[] | null {
  const [axis, across] = isRow ? [along, down] : [down, along];
  const sorted = lanes.toSorted((a, b) => a.box[axis.place] - b.box[axis.place]);
  const isChain = sorted.slice(1).every(({ box }, i) => {
    const { box: before } = sorted[i];
    const isLevel = isNear(box[across.place], before[across.place]) && isNear(box[across.size], before[across.size]);
    return isLevel && isNear(box[axis.place], before[axis.place] + before[axis.size]);
  });
  return isChain ? sorted : null;
}

/** Draws a lane as one cell. */
export function makeLane(graph: Graph, { cell, title }: TitledCell): void {
  nameAfterTitle(graph, cell, title);
  cell.setStyle(createLaneStyle(title));
}

/** Makes a pool of lanes that lie next to each other, and gives these in their order; null when they don't. */
export function fillPool(graph: Graph, pool: qzCell, title: TitleBar | null, lanes: TitledCell[]): Holder[] | null {
  const isRow = lanes[0].title.isAbove;
  const axis = isRow ? along : down;
  const sorted = sortLanes(lanes, isRow);
  if (!sorted) return null;
  nameAfterTitle(graph, pool, title);
  pool.setStyle(createPoolStyle(title, isRow));
  const first = sorted[0].box;
  const outer = qzRectangle.fromRectangle(first);
  const side = title?.isAbove ? down : along;
  outer[side.place] -= title?.depth ?? 0;
  outer[side.size] += title?.depth ?? 0;
  let end = first[axis.place];
  for (const lane of sorted) {
    makeLane(graph, lane);
    const length = lane.box[axis.size];
    Object.assign(lane.box, first, { [axis.place]: end, [axis.size]: length });
    end += length;
    const { x, y, width, height } = lane.box;
    lane.cell.getGeometry()!.setRect(x - outer.x, y - outer.y, width, height);
    graph.model.add(pool, lane.cell);
  }
  outer[axis.size] = end - outer[axis.place];
  pool.getGeometry()!.setRect(outer.x, outer.y, outer.width, outer.height);
  return sorted;
}

/** Older drawings have no pools: lanes that lie next to each other get one. Gives the lanes that have a pool now. */
export function gatherLanes(graph: Graph, layer: qzCell, lanes: TitledCell[]): Holder[] {
  const rows: TitledCell[][] = [];
  for (const lane of lanes.toSorted((a, b) => a.box.x + a.box.y - b.box.x - b.box.y)) {
    const { isAbove } = lane.title;
    const row = rows.find(([first, ...others]) => {
      return first.title.isAbove === isAbove && sortLanes([first, ...others, lane], isAbove);
    });
    if (row) row.push(lane);
    else rows.push([lane]);
  }
  return rows
    .filter(row => row.length > 1)
    .flatMap(row => {
      const pool = graph.insertVertex(layer, null, '', 0, 0, 0, 0);
      graph.model.add(layer, pool, layer.getIndex(row[0].cell));
      return fillPool(graph, pool, null, row) ?? [];
    });
}
