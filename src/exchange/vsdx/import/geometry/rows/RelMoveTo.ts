/*
 * Starts a new stretch of an outline through the shared moveTo, with fromFractions to map the
 * row's X and Y.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromFractions } from '../commands';
import { moveTo } from '../steps';
import { Row } from './Row';

export class RelMoveTo extends Row {
  handle(point: qzPoint, shape: Shape): string {
    return moveTo(this, point, shape, fromFractions);
  }
}
