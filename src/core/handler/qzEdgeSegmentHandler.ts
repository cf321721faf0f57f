import type { qzShape } from '../shape/qzShape';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import { readNumber } from '../util/readNumber';
import type { qzCellState } from '../view/qzCellState';
import { qzEdgeHandler } from './qzEdgeHandler';

/** Segments must be this much longer than a handle to have one. */
const FREE_LENGTH = 6;
/** Size of heads whose edge doesn't name it. */
const DEFAULT_HEAD = 6;
/** An edge runs at least this far straight on from a terminal before it turns to a moved segment. */
const STUB = 20;

const isUpright = (from: qzPoint, to: qzPoint): boolean => Math.abs(to.x - from.x) < Math.abs(to.y - from.y);

const lengthOf = (from: qzPoint, to: qzPoint): number => Math.hypot(to.x - from.x, to.y - from.y);

/**
 * For edges that run across and down: each segment has a handle that moves it sideways.
 *
 * The bends are the source end, the segments in order and the target end.
 */
export class qzEdgeSegmentHandler extends qzEdgeHandler {
  override isVirtualBendsEnabled(): boolean {
    return false;
  }

  override createBends(): (qzShape | null)[] {
    const segments = this.abspoints.slice(1).map(() => {
      if (!this.hasInnerHandles()) return null;
      const handle = this.createHandleShape(null, false, false);
      this.initBend(handle);
      return handle;
    });
    return [this.createTerminalBend(0, false), ...segments, this.createTerminalBend(segments.length + 1, true)];
  }

  override redrawInnerBends(_p0: qzPoint, _pe: qzPoint): void {
    // A gesture changes the corners: then only the dragged handle means something.
    const corners = this.getSelectionPoints(this.state);
    this.bends?.slice(1, -1).forEach((handle, i) => {
      if (!handle || !corners[i + 1]) return;
      const [from, to] = this.getLine(corners, i);
      const room = handle.bounds!.width + FREE_LENGTH;
      handle.visible = this.active ? this.index === i + 1 : lengthOf(from, to) > room;
      const upright = isUpright(from, to);
      const place = this.getHandlePlace(from, to);
      if (this.active && this.currentPoint) place[upright ? 'x' : 'y'] = this.currentPoint[upright ? 'x' : 'y'];
      handle.setCursor(upright ? 'ew-resize' : 'ns-resize');
      this.centerHandle(handle, place);
      if (handle.visible) this.checkLabelHandle(handle.bounds!);
    });
  }

  /** The ends of a segment without the heads of the edge, which a handle would cover. */
  private getLine(corners: qzPoint[], segment: number): qzPoint[] {
    const [from, to] = [corners[segment], corners[segment + 1]];
    const length = lengthOf(from, to);
    if (length === 0) return [from, to];
    const start = segment === 0 ? Math.min(1, this.getHeadLength(true) / length) : 0;
    const end = segment === corners.length - 2 ? Math.max(start, 1 - this.getHeadLength(false) / length) : 1;
    const along = (share: number): qzPoint =>
      new qzPoint(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share);
    return [along(start), along(end)];
  }

  /** About how much of the line the head at an end takes up on the screen. */
  private getHeadLength(isSource: boolean): number {
    const { state, graph } = this;
    const [arrow, size] = isSource
      ? [qzConstants.STYLE_STARTARROW, qzConstants.STYLE_STARTSIZE]
      : [qzConstants.STYLE_ENDARROW, qzConstants.STYLE_ENDSIZE];
    if ((state.style[arrow] ?? qzConstants.NONE) === qzConstants.NONE) return 0;
    const width = readNumber(state.style, qzConstants.STYLE_STROKEWIDTH, 1);
    return (readNumber(state.style, size, DEFAULT_HEAD) + 2 * width) * graph.view.scale;
  }

  override getControlPoints(index: number, point: qzPoint): qzPoint[] {
    return this.moveSegment(this.getSelectionPoints(this.state), index - 1, point);
  }

  /** The control points after a segment was moved sideways to a point of the screen. All other corners stay. */
  private moveSegment(corners: qzPoint[], segment: number, { x, y }: qzPoint): qzPoint[] {
    const from = corners[segment];
    const to = corners[segment + 1];
    const length = lengthOf(from, to);
    const stub = length === 0 ? 0 : Math.min(STUB * this.graph.view.scale, length / 2) / length;
    const along = (share: number): qzPoint => {
      const place = new qzPoint(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share);
      return isUpright(from, to) ? new qzPoint(x, place.y) : new qzPoint(place.x, y);
    };
    const isFirst = segment === 0;
    const isLast = segment === corners.length - 2;
    return [
      ...corners.slice(1, Math.max(1, segment)),
      along(isFirst ? stub : 0),
      along(isLast ? 1 - stub : 1),
      ...corners.slice(segment + 2, -1),
    ].map(corner => this.toModel(corner));
  }

  /** Puts a small step into the line, since a waypoint on a straight line couldn't be seen. */
  override addPointAt(state: qzCellState, x: number, y: number): void {
    const { graph } = this;
    const corners = this.getSelectionPoints(state);
    const point = graph.view.transformControlPoint(state, new qzPoint(x, y));
    const distances = corners
      .slice(1)
      .map((to, i) => qzUtils.ptSegDistSq(corners[i].x, corners[i].y, to.x, to.y, point.x, point.y));
    const segment = distances.indexOf(Math.min(...distances));
    const from = corners[segment];
    const to = corners[segment + 1];
    if (!from || !to) return;
    const upright = isUpright(from, to);
    const step = graph.getGridSize() * graph.view.scale;
    const corner = upright ? new qzPoint(from.x, point.y) : new qzPoint(point.x, from.y);
    const beside = upright ? new qzPoint(from.x + step, point.y) : new qzPoint(point.x, from.y + step);
    const parted = [...corners.slice(0, segment + 1), corner, corner, ...corners.slice(segment + 1)];
    this.changePoints(state.cell, this.moveSegment(parted, segment + 2, beside));
  }

  /** Straightens the edge where a segment was. */
  override removePoint(state: qzCellState, index: number): void {
    const corners = this.getSelectionPoints(state);
    if (index < 1 || index > corners.length - 1) return;
    const rest = corners.filter((_, i) => i !== index - 1 && i !== index && i > 0 && i < corners.length - 1);
    this.changePoints(
      state.cell,
      rest.map(corner => this.toModel(corner)),
    );
  }
}
