/**
 * How shapes are written down. A family is a file of its own, with a table for each class:
 *
 * ```ts
 * export class qzShapeArrowsBlock extends drawnShape({
 *   defaults: { dy: 0.3, dx: 20 },
 *   lengths: ({ dy, dx }, w, h) => ({ d: (h / 2) * clamp(dy, 0, 1), X: clamp(dx, 0, w) }),
 *   paint: [fillAndStroke('(0, d) (w − X, d) (w − X, 0) (w, h/2) (w − X, h) (w − X, h − d) (0, h − d) Z')],
 *   points: '(0, 0.5) (1, 0.5) [w − X, 0] [w − X, h]',
 *   handles: [
 *     { at: '(w − X, d)', set: { dx: ({ x, w }) => clamp(w - x, 0, w), dy: ({ y, h }) => clamp((2 * y) / h, 0, 1) } },
 *   ],
 *   properties: { dy: { dispName: 'Shaft Inset', min: 0, max: 1 }, dx: { dispName: 'Head Length', min: 0 } },
 * }) {}
 *
 * registerFamily('qzgraph.arrows', { block: qzShapeArrowsBlock });
 * ```
 *
 * Everything is measured in units from the upper left corner of the unturned shape. What the tables can't say stands
 * in operations of the class.
 */
export { isOn } from '../../../core/util/isOn';
export type { ShapeHandle } from '../handles/shapeHandles';
export * from './appearance';
export { choices } from './choices';
export { drawnShape, type ShapeTable } from './drawnShape';
export { clamp, share } from './numbers';
export { BOX, COMPASS_POINTS, CORNERS_AND_SIDES, type Lengths, roundBox, SIDE_POINTS } from './outline';
export { registerFamily } from './registerFamily';
export * from './steps';
