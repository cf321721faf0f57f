import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { qzShape } from '../../core/shape/qzShape';
import { qzConstants } from '../../core/util/qzConstants';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { paintCoveredLines } from './coveredLines';
import { registerShapes } from './drawing/drawnShape';
import { strokeSides } from './strokeSides';

const SIDES = ['top', 'right', 'bottom', 'left'];

/** Fills a rectangle, or only some areas of it, and strokes those of its sides that the style doesn't switch off. */
export const paintPartialRectangle = (
  shape: qzShape,
  c: qzAbstractCanvas2D,
  x: number,
  y: number,
  w: number,
  h: number,
  areas = [new qzRectangle(x, y, w, h)],
): void => {
  const { pointerEvents } = c;
  const isOne = (key: string) => qzUtils.getNumber(shape.style, key, 1) === 1;
  const isFilled = shape.fill != null && shape.fill !== qzConstants.NONE;
  const takesEvents = isOne(qzConstants.STYLE_POINTER_EVENTS);
  const sides = SIDES.map(side => shape.outline || isOne(side));
  // A cell of a table may have neither fill nor sides; the invisible rectangle is what users click.
  if (!isFilled && !takesEvents && !sides.includes(true)) return;

  if (!shape.outline) c.setStrokeColor(null);
  if (!isFilled && !takesEvents) c.pointerEvents = false;
  for (const area of areas) {
    c.rect(area.x, area.y, area.width, area.height);
    c.fill();
  }
  c.pointerEvents = pointerEvents;
  c.setStrokeColor(shape.stroke);

  strokeSides(c, x, y, w, h, sides);
};

/** A rectangle whose sides can be switched off. */
export class PartialRectangleShape extends qzShape {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    paintPartialRectangle(this, c, x, y, w, h);
    if (!this.outline) paintCoveredLines(this.state, c, x, y);
  }
}

const side = (name: string, dispName: string) => ({ name, dispName, type: 'bool', defVal: true });
PartialRectangleShape.prototype.customProperties = [
  side('top', 'Top Line'),
  side('bottom', 'Bottom Line'),
  side('left', 'Left Line'),
  side('right', 'Right Line'),
];

registerShapes({ partialRectangle: PartialRectangleShape });
