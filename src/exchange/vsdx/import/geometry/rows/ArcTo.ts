import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { getPen } from '../commands';
import { drawLines } from '../curves';
import { EllipticalArcTo } from './EllipticalArcTo';
import { Row } from './Row';

/** Part of a circle to (X, Y), whose middle is A away from the line between its ends, on its right. */
export class ArcTo extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a } = this;
    if (x === null || y === null || a === null) return '';
    const [startX, startY] = getPen(shape);
    const [dx, dy] = [x - startX, y - startY];
    const length = Math.hypot(dx, dy);
    if (!length || !a) return drawLines([[x, y]], shape);
    const middle = [startX + dx / 2 + (a * dy) / length, startY + dy / 2 - (a * dx) / length] as const;
    return EllipticalArcTo.draw(shape, [x, y], middle, 0, 1);
  }
}
