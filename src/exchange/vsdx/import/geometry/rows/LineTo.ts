/*
 * Hands the row to lineTo with fromInches, as its cells are inches; routes of connectors take
 * their corners from such rows.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromInches } from '../commands';
import { lineTo } from '../steps';
import { Row } from './Row';

export class LineTo extends Row {
  handle(point: qzPoint, shape: Shape): string {
    return lineTo(this, point, shape, fromInches);
  }
}
