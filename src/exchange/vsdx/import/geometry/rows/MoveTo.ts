/*
 * Hands the row to moveTo with fromInches; as a first row it is also the origin of a connector's
 * route.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromInches } from '../commands';
import { moveTo } from '../steps';
import { Row } from './Row';

export class MoveTo extends Row {
  handle(point: qzPoint, shape: Shape): string {
    return moveTo(this, point, shape, fromInches);
  }
}
