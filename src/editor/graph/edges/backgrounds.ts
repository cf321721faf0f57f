import type { qzCell } from '../../../core/model/qzCell';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { type Axis, axes, isAttached } from '../arranging/lanes';
import type { Graph } from '../Graph';
import { getBox } from './makingWay';

const isAround = (outer: qzRectangle, { x, y, width, height }: qzRectangle): boolean =>
  x >= outer.x && y >= outer.y && x + width <= outer.x + outer.width && y + height <= outer.y + outer.height;

/** Whether a shape lies behind another one and around it. */
export function isBackground(graph: Graph, shape: qzCell): boolean {
  const siblings = shape.parent!.children!;
  const above = siblings.slice(siblings.indexOf(shape) + 1);
  return above.some(cell => cell.vertex && cell.geometry && isAround(shape.geometry!, getBox(graph, cell)));
}

/**
 * The shapes behind others, such as the backgrounds of phases, that have to grow when some of the cells move by a distance:
 * these would no longer lie on them, or leave a gap beside them.
 */
export function findBackgrounds(graph: Graph, moving: readonly qzCell[], distance: number, axis: Axis): qzCell[] {
  if (moving.length === 0) return [];
  const { place, size } = axis;
  const across = axes.find(other => other !== axis)!;
  const boxes = new Map(moving.map(cell => [cell, getBox(graph, cell)]));
  const first = Math.min(...[...boxes.values()].map(box => box[place]));
  const siblings = moving[0].parent!.children!;
  return siblings.filter((background, i) => {
    const outer = background.geometry;
    if (!background.vertex || !outer) return false;
    const end = outer[place] + outer[size];
    // What begins behind the first one has moved with it, or is beside it
    if (outer[place] > first || end < first || boxes.has(background)) return false;
    if (isAttached(background) || !graph.isCellMovable(background) || !graph.isCellResizable(background)) return false;

    const isLeft = ([cell, box]: [qzCell, qzRectangle]): boolean =>
      isAround(outer, box) && box[place] + box[size] + distance > end && siblings.indexOf(cell, i) > i;
    const isBeside = (box: qzRectangle): boolean =>
      box[place] === end &&
      box[across.place] < outer[across.place] + outer[across.size] &&
      box[across.place] + box[across.size] > outer[across.place];
    return [...boxes].some(isLeft) || ([...boxes.values()].some(isBeside) && isBackground(graph, background));
  });
}
