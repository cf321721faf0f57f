import type { qzPoint } from '../../../../core/util/qzPoint';
import type { Shape } from '../sheet/Shape';
import { type Pair, setPen, setPoint, writeCommand } from './commands';
import type { Row } from './rows/Row';

type Mapping = (pair: Pair, shape: Shape) => Pair;

/** Takes the pen to the row's point, or leaves it where it is when the row doesn't say where to. */
function step({ x, y }: Row, point: qzPoint, shape: Shape, map: Mapping): Pair {
  setPoint(point, x === null || y === null ? [point.x, point.y] : map([x, y], shape));
  const end: Pair = [point.x, point.y];
  setPen(shape, end);
  return end;
}

export function moveTo(row: Row, point: qzPoint, shape: Shape, map: Mapping): string {
  const end = step(row, point, shape, map);
  shape.setLastMoveX(end[0]);
  shape.setLastMoveY(end[1]);
  return writeCommand('move', end);
}

export const lineTo = (row: Row, point: qzPoint, shape: Shape, map: Mapping): string =>
  writeCommand('line', step(row, point, shape, map));
