import type { PerimeterFunction } from '../../core/types';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { readNumber } from '../../core/util/readNumber';
import type { qzCellState } from '../../core/view/qzCellState';
import { polygonPerimeter, qzPerimeter } from '../../core/view/qzPerimeter';
import { qzStyleRegistry } from '../../core/view/qzStyleRegistry';
import { CalloutShape } from './blocks';
import { clamp } from './drawing/numbers';
import { HexagonShape, ParallelogramShape, StepShape, TrapezoidShape } from './flowchart';
import { UmlLifeline } from './uml';

type Corners = [x: number, y: number][];

interface Polygon {
  prototype: { getCorners(w: number, h: number, style: qzCellState['style']): Corners };
}

/** The outline that a shape is painted with. */
const painted = ({ prototype }: Polygon): PerimeterFunction =>
  polygonPerimeter((w, h, vertex) => {
    const { style, view } = vertex!;
    return prototype
      .getCorners(w / view.scale, h / view.scale, style)
      .map(([x, y]) => [x * view.scale, y * view.scale]);
  });

/** The nearer side of a line of some width that halves the box, at the height of the point that the edge comes from. */
const besideLine = (box: qzRectangle, isUpright: boolean, next: qzPoint, width: number): qzPoint => {
  const cx = box.getCenterX();
  const cy = box.getCenterY();
  const isBefore = isUpright ? next.x < cx : next.y < cy;
  const offset = isBefore ? -width / 2 : width / 2 - 1;
  return isUpright
    ? new qzPoint(cx + offset, clamp(next.y, box.y, box.y + box.height))
    : new qzPoint(clamp(next.x, box.x, box.x + box.width), cy + offset);
};

const isTurned = ({ style }: qzCellState): boolean => ['north', 'south'].includes(style['direction']);

/** The box of a vertex without a part on one side, which is given for a shape that points east. */
const without = (
  side: 'top' | 'bottom',
  length: (w: number, h: number) => number,
  bounds: qzRectangle,
  vertex: qzCellState,
): qzRectangle => {
  const { scale } = vertex.view;
  const [w, h] = [bounds.width / scale, bounds.height / scale];
  const margin = (isTurned(vertex) ? length(h, w) : length(w, h)) * scale;
  const margins = side === 'top' ? new qzRectangle(0, margin, 0, 0) : new qzRectangle(0, 0, 0, margin);
  return qzUtils.getDirectedBounds(bounds, margins, vertex.style);
};

const perimeters = {
  /** The line below the participant. */
  LifelinePerimeter(bounds: qzRectangle, vertex: qzCellState, next: qzPoint): qzPoint {
    const { style, view } = vertex;
    const line = without('top', (w, h) => UmlLifeline.prototype.getLengths(w, h, style).size, bounds, vertex);
    return besideLine(line, !isTurned(vertex), next, readNumber(style, 'strokeWidth', 1) * view.scale);
  },

  /** The middle line of shapes that are long and thin. */
  BackbonePerimeter(bounds: qzRectangle, vertex: qzCellState, next: qzPoint): qzPoint {
    const { style, view } = vertex;
    const stroke = readNumber(style, 'strokeWidth', 1) * view.scale;
    const hasBackbone = style['backboneSize'] != null;
    const width = hasBackbone ? stroke + Number(style['backboneSize']) * view.scale - 2 : stroke;
    return besideLine(bounds, isTurned(vertex), next, width);
  },

  /** The box without its pointer. */
  CalloutPerimeter(bounds: qzRectangle, vertex: qzCellState, next: qzPoint, orthogonal?: boolean): qzPoint {
    const { style } = vertex;
    const box = without('bottom', (w, h) => CalloutShape.prototype.getLengths(w, h, style).s, bounds, vertex);
    return qzPerimeter.RectanglePerimeter(box, vertex, next, orthogonal);
  },

  ParallelogramPerimeter: polygonPerimeter((w, h, vertex) => {
    const { style, view } = vertex!;
    const { dx } = ParallelogramShape.prototype.getLengths(w / view.scale, h / view.scale, style);
    // Edges of existing diagrams end where a slant of fixed length takes at most half of the width.
    const isLimited = ParallelogramShape.prototype.getValues(style).fixedSize && !isTurned(vertex!);
    const slant = isLimited ? Math.min(dx * view.scale, w / 2) : dx * view.scale;
    return [
      [slant, 0],
      [w, 0],
      [w - slant, h],
      [0, h],
    ];
  }),
  TrapezoidPerimeter: painted(TrapezoidShape),
  StepPerimeter: painted(StepShape),
  HexagonPerimeter2: painted(HexagonShape),
};

Object.assign(qzPerimeter, perimeters);

const names: Record<keyof typeof perimeters, string> = {
  LifelinePerimeter: 'lifelinePerimeter',
  BackbonePerimeter: 'backbonePerimeter',
  CalloutPerimeter: 'calloutPerimeter',
  ParallelogramPerimeter: 'parallelogramPerimeter',
  TrapezoidPerimeter: 'trapezoidPerimeter',
  StepPerimeter: 'stepPerimeter',
  HexagonPerimeter2: 'hexagonPerimeter2',
};
for (const [perimeter, name] of Object.entries(names)) {
  qzStyleRegistry.putValue(name, perimeters[perimeter as keyof typeof perimeters] as PerimeterFunction);
}
