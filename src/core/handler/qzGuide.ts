import type { qzCell } from '../model/qzCell';
import { qzRectangleShape } from '../shape/qzRectangleShape';
import type { StyleMap } from '../types';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from '../view/qzGraph';

/** What a moved box can be aligned with: the state of a cell, or a rectangle that stands for something else. */
export type GuideState = qzRectangle & { cell?: qzCell | null; style?: StyleMap | null };

/** Where a cell is seen: quarter turns leave it sides to align with, but others than those of its state. */
export function getSeenBox(state: GuideState): GuideState {
  const rotation = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
  if (Math.abs(rotation % 180) !== 90) return state;
  const box = qzRectangle.fromRectangle(state);
  box.rotate90();
  return Object.assign(box, { cell: state.cell });
}

interface GuideLine {
  position: number;
  state: GuideState;
}

/** A line that the moving box is aligned with: `delta` brings the box there. */
interface Alignment extends GuideLine {
  delta: number;
  isMiddle: boolean;
}

/** Sorted by position. Sides are aligned with sides and middles with middles. */
interface GuideLines {
  sides: GuideLine[];
  middles: GuideLine[];
}

type Axis = 'x' | 'y';

const extent = (axis: Axis): 'width' | 'height' => (axis === 'x' ? 'width' : 'height');

/** The first line at or after a position. */
const findLine = (lines: GuideLine[], position: number): number => {
  let low = 0;
  let high = lines.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (lines[middle].position < position) low = middle + 1;
    else high = middle;
  }
  return low;
};

/** Aligns a moving box with what is around it, and shows lines where it is aligned. */
export class qzGuide {
  graph: qzGraph;
  states: GuideState[];
  /** Every position is rounded to whole units, not only those that are aligned with a rectangle without a cell. */
  rounded = false;
  /** Whether the box may be aligned by its horizontal place, and by its vertical one. */
  horizontal = true;
  vertical = true;

  /** The lines that are shown: an upright one for the horizontal place, and one across. */
  guideX: qzRectangleShape | null = null;
  guideY: qzRectangleShape | null = null;

  private lines: Record<Axis, GuideLines> | null = null;
  /** The part of the view for which the lines were collected. */
  private view = '';

  constructor(graph: qzGraph, states: GuideState[]) {
    this.graph = graph;
    this.states = states;
  }

  isStateIgnored(_state: GuideState): boolean {
    return false;
  }

  /** How near a box must come to a line to be aligned with it, in screen pixels. */
  getGuideTolerance(): number {
    return this.graph.getTolerance();
  }

  /**
   * Gives the displacement for a box that the pointer has moved by `delta`: aligned with a line where one is near,
   * else on the grid if that is enabled. All of it is on the screen.
   */
  move(bounds: qzRectangle, delta: qzPoint, gridEnabled: boolean): qzPoint {
    const x = this.align('x', bounds, delta.x, gridEnabled, this.horizontal);
    const y = this.align('y', bounds, delta.y, gridEnabled, this.vertical);
    const result = this.getDelta(bounds, x.state, x.delta, y.state, y.delta);

    const moved = new qzRectangle(bounds.x + result.x, bounds.y + result.y, bounds.width, bounds.height);
    this.guideX = this.showLine(this.guideX, 'x', x, moved);
    this.guideY = this.showLine(this.guideY, 'y', y, moved);
    return result;
  }

  private align(
    axis: Axis,
    bounds: qzRectangle,
    delta: number,
    gridEnabled: boolean,
    enabled: boolean,
  ): Alignment | { delta: number; state: null } {
    const onGrid = gridEnabled ? this.snapToGrid(axis, bounds, delta) : delta;
    const line = enabled
      ? (this.findNearest(axis, bounds, delta, this.getGuideTolerance()) ??
        // The grid may bring the box to a line that the pointer is not near to
        this.findNearest(axis, bounds, onGrid, 0.5))
      : null;
    return line ?? { delta: onGrid, state: null };
  }

  /** A box whose middle lies on the grid, but not its corner, such as the junction of wires, keeps it there. */
  private snapToGrid(axis: Axis, bounds: qzRectangle, delta: number): number {
    const { scale, translate } = this.graph.view;
    const toGrid = (place: number): number =>
      (this.graph.snap(place / scale - translate[axis]) + translate[axis]) * scale;
    const isOnGrid = (place: number): boolean => Math.abs(toGrid(place) - place) < 0.1;
    const corner = bounds[axis];
    const middle = corner + bounds[extent(axis)] / 2;
    const start = isOnGrid(middle) && !isOnGrid(corner) ? middle : corner;
    return toGrid(start + delta) - start;
  }

  /**
   * Cells come before pages: a shape under others belongs in line with them, and not beside it in the page's middle. Nor
   * does a page draw a box aside that is moved the other way.
   */
  private findNearest(axis: Axis, bounds: qzRectangle, delta: number, tolerance: number): Alignment | null {
    const cell = this.findNearestOf('cells', axis, bounds, delta, tolerance);
    if (cell) return cell;
    const page = this.findNearestOf('pages', axis, bounds, delta, tolerance);
    const isStaying = Math.abs(delta) <= this.getGuideTolerance();
    return page && isStaying && Math.abs(page.delta) > this.graph.view.scale / 2 ? null : page;
  }

  private findNearestOf(
    kind: 'cells' | 'pages',
    axis: Axis,
    bounds: qzRectangle,
    delta: number,
    tolerance: number,
  ): Alignment | null {
    const { sides, middles } = this.getLines()[axis];
    const size = bounds[extent(axis)];
    const start = bounds[axis];
    let nearest: Alignment | null = null;
    let reach = tolerance;

    const search = (lines: GuideLine[], own: number, isMiddle = false): void => {
      const wanted = own + delta;
      const first = findLine(lines, wanted);
      const walk = (from: number, step: number): void => {
        for (let i = from; lines[i]; i += step) {
          const { position, state } = lines[i];
          const distance = Math.abs(position - wanted);
          if (distance > reach || (nearest && distance === reach)) return;
          if (!!state.cell !== (kind === 'cells') || this.isStateIgnored(state)) continue;
          reach = distance;
          nearest = { delta: position - own, state, position, isMiddle };
          return;
        }
      };
      walk(first, 1);
      walk(first - 1, -1);
    };
    search(middles, start + size / 2, true);
    search(sides, start);
    search(sides, start + size);
    return nearest;
  }

  /** Sorted once for a move, and again only when the view shows another part of the diagram meanwhile. */
  private getLines(): Record<Axis, GuideLines> {
    const { scale, translate } = this.graph.view;
    const view = `${scale} ${translate.x} ${translate.y}`;
    if (this.lines && this.view === view) return this.lines;
    this.view = view;

    const boxes = this.states.map(getSeenBox);
    const collect = (axis: Axis): GuideLines => {
      const size = extent(axis);
      const byPosition = (a: GuideLine, b: GuideLine): number => a.position - b.position;
      return {
        sides: boxes
          .flatMap(state => [
            { position: state[axis], state },
            { position: state[axis] + state[size], state },
          ])
          .sort(byPosition),
        middles: boxes.map(state => ({ position: state[axis] + state[size] / 2, state })).sort(byPosition),
      };
    };
    this.lines = { x: collect('x'), y: collect('y') };
    return this.lines;
  }

  /** Rectangles without a cell, such as pages, may lie between the units: a box aligned with them is rounded. */
  getDelta(bounds: qzRectangle, stateX: GuideState | null, dx: number, stateY: GuideState | null, dy: number): qzPoint {
    const { scale } = this.graph.view;
    const isRounded = (state: GuideState | null): boolean => this.rounded || (state !== null && !state.cell);
    const round = (start: number, delta: number): number => Math.round((start + delta) / scale) * scale - start;
    return new qzPoint(isRounded(stateX) ? round(bounds.x, dx) : dx, isRounded(stateY) ? round(bounds.y, dy) : dy);
  }

  getGuideColor(_state: GuideState | null, _horizontal: boolean): string {
    return qzConstants.GUIDE_COLOR;
  }

  /**
   * Draws the line that the moved box and another one are aligned with: along both for their sides, but only between
   * them for their middles, where their texts are.
   */
  private showLine(
    shape: qzRectangleShape | null,
    axis: Axis,
    alignment: Alignment | { state: null },
    moved: qzRectangle,
  ): qzRectangleShape | null {
    if (!alignment.state) {
      if (shape) shape.node.style.visibility = 'hidden';
      return shape;
    }
    const across: Axis = axis === 'x' ? 'y' : 'x';
    const size = extent(across);
    const { state, position, isMiddle } = alignment;
    const starts = [moved[across], state[across]];
    const ends = [moved[across] + moved[size], state[across] + state[size]];
    const hasGap = Math.max(...starts) > Math.min(...ends);
    const [from, to] =
      isMiddle && hasGap ? [Math.min(...ends), Math.max(...starts)] : [Math.min(...starts), Math.max(...ends)];
    const length = to - from;
    const line = shape ?? this.createLine();
    line.fill = this.getGuideColor(state, axis === 'y');
    line.bounds =
      axis === 'x'
        ? new qzRectangle(Math.round(position - 0.5), from, 1, length)
        : new qzRectangle(from, Math.round(position - 0.5), length, 1);
    line.redraw();
    line.node.style.visibility = 'visible';
    return line;
  }

  private createLine(): qzRectangleShape {
    const { view, dialect } = this.graph;
    const line = new qzRectangleShape(new qzRectangle(), qzConstants.GUIDE_COLOR, null, 0);
    line.dialect = dialect === qzConstants.DIALECT_SVG ? dialect : qzConstants.DIALECT_STRICTHTML;
    line.pointerEvents = false;
    line.init(view.getOverlayPane());
    line.node.style.pointerEvents = 'none';
    return line;
  }

  setVisible(visible: boolean): void {
    for (const line of [this.guideX, this.guideY])
      if (line) line.node.style.visibility = visible ? 'visible' : 'hidden';
  }

  hide(): void {
    this.setVisible(false);
  }

  destroy(): void {
    this.guideX?.destroy();
    this.guideY?.destroy();
    this.guideX = null;
    this.guideY = null;
  }
}
