import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzConstants } from '../util/qzConstants';
import type { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { readNumber } from '../util/readNumber';
import './markers';
import { type MarkerPainter, qzMarker } from './qzMarker';
import { qzPolyline } from './qzPolyline';

const DEFAULT_MARKER_SIZE = 6;
/** How far the mitred corners of a head stand out to its side, for a stroke width of 1. */
const CORNER = 1.12;

/** A line with a marker, such as an arrow head, at each end; the shape of edges that name no other. */
export class qzConnector extends qzPolyline {
  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const [sourceMarker, targetMarker] = this.createMarkers(c, points);
    super.paintEdgeShape(c, points);

    c.setShadow(false);
    c.setDashed(false);
    if (sourceMarker) {
      c.setFillColor(qzUtils.getValue(this.style, qzConstants.STYLE_STARTFILLCOLOR, this.stroke));
      sourceMarker();
    }
    if (targetMarker) {
      c.setFillColor(qzUtils.getValue(this.style, qzConstants.STYLE_ENDFILLCOLOR, this.stroke));
      targetMarker();
    }
  }

  /** The markers of both ends. They come before the line, since each one shortens it by its own length. */
  createMarkers(c: qzAbstractCanvas2D, points: qzPoint[]): (MarkerPainter | null)[] {
    // A marker longer than the line leads beyond the other end, whose marker must not turn round for that.
    const unshortened = [points[0].clone(), ...points.slice(1)];
    return [this.createMarker(c, points, true), this.createMarker(c, unshortened, false)];
  }

  /** Moves the end of the line to where the marker begins and returns what paints the marker. */
  createMarker(c: qzAbstractCanvas2D, points: qzPoint[], source: boolean): MarkerPainter | null {
    const type = this.getMarkerType(source);
    if (!type) return null;

    // Bends that lie on the end itself give no direction.
    const end = source ? points[0] : points[points.length - 1];
    const isElsewhere = (point: qzPoint) => Math.hypot(end.x - point.x, end.y - point.y) >= 0.01;
    const before = source ? points.find(isElsewhere) : points.findLast(isElsewhere);
    if (!before) return null;
    const length = Math.hypot(end.x - before.x, end.y - before.y);

    const fillKey = source ? qzConstants.STYLE_STARTFILL : qzConstants.STYLE_ENDFILL;
    return qzMarker.createMarker(
      c,
      this,
      type,
      end,
      (end.x - before.x) / length,
      (end.y - before.y) / length,
      this.getMarkerSize(source),
      source,
      this.strokewidth,
      qzUtils.getNumber(this.style, fillKey, 1) !== 0,
    );
  }

  private getMarkerType(source: boolean): string | null {
    const key = source ? qzConstants.STYLE_STARTARROW : qzConstants.STYLE_ENDARROW;
    const type = qzUtils.getValue(this.style, key, null);
    return type && type !== qzConstants.NONE ? type : null;
  }

  private getMarkerSize(source: boolean): number {
    const key = source ? qzConstants.STYLE_STARTSIZE : qzConstants.STYLE_ENDSIZE;
    return readNumber(this.style, key, DEFAULT_MARKER_SIZE);
  }

  /** Markers stand out to the sides of the line, and some beyond its end. */
  override augmentBoundingBox(box: qzRectangle): void {
    super.augmentBoundingBox(box);
    for (const source of [true, false]) {
      const end = source ? this.points?.[0] : this.points?.at(-1);
      const type = this.getMarkerType(source);
      if (!end || !type) continue;
      const size = this.getMarkerSize(source) + this.strokewidth;
      const isWide = qzMarker.wideMarkers.has(type);
      const reach = (isWide ? size + this.strokewidth / 2 : size / 2 + CORNER * this.strokewidth) * this.scale;
      box.add(new qzRectangle(end.x - reach, end.y - reach, 2 * reach, 2 * reach));
    }
  }
}
