/*
 * Reads and writes geometries through the inherited field handling, limiting the point and
 * rectangle fields to their classes.
 */
import { qzGeometry } from '../model/qzGeometry';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

export class qzGeometryCodec extends qzObjectCodec {
  constructor() {
    super(new qzGeometry(), [], [], {}, 'qzGeometry');
    // These are written first, in this order; other own fields such as alternateBounds follow.
    this.order = ['x', 'y', 'width', 'height', 'relative', 'sourcePoint', 'targetPoint', 'points', 'offset'];
    this.fieldClasses = {
      points: Array,
      sourcePoint: qzPoint,
      targetPoint: qzPoint,
      offset: qzPoint,
      alternateBounds: qzRectangle,
    };
  }

  /**
   * The class check covers only the list itself, so its entries are checked here.
   */
  override afterDecode(_dec: qzCodec, _node: Element, obj: any): any {
    // Routing takes every entry for a point
    if (obj.points) obj.points = obj.points.filter((point: unknown) => point instanceof qzPoint);
    return obj;
  }
}
