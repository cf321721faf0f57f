import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import type { qzPoint } from '../util/qzPoint';
import type { qzShape } from './qzShape';

export type MarkerPainter = () => void;

/**
 * Prepares a marker at the end of an edge. It moves `pe`, the end point, back to where the line must stop, and
 * returns what paints the marker after the line. The unit vector points along the line towards its end.
 */
export type MarkerFactory = (
  canvas: qzAbstractCanvas2D,
  shape: qzShape,
  type: string,
  pe: qzPoint,
  unitX: number,
  unitY: number,
  size: number,
  source: boolean,
  sw: number,
  filled: boolean,
) => MarkerPainter | null | undefined;

/** The shapes that edges can have at their ends, by the names that styles use. */
export class qzMarker {
  static markers: Record<string, MarkerFactory> = {};
  /** Those that are twice as wide as long. */
  static wideMarkers = new Set<string>();
  /** Those that have no other colours than the line. */
  static plainMarkers = new Set<string>();

  static addMarker(type: string, factory: MarkerFactory): void {
    qzMarker.markers[type] = factory;
  }

  static createMarker(...args: Parameters<MarkerFactory>): MarkerPainter | null {
    const type = args[2];
    return Object.hasOwn(qzMarker.markers, type) ? (qzMarker.markers[type](...args) ?? null) : null;
  }
}
