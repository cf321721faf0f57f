import { qzCellRenderer, type ShapeClass } from '../../../core/view/qzCellRenderer';
import { handleFactory } from '../handles/handleFactory';
import { type ShapeHandle, shapeHandles } from '../handles/shapeHandles';
import { toConstant } from './toConstant';

const toHundredths = (value: number | string): number | string =>
  typeof value === 'number' ? Math.round(value * 100) / 100 : value;

/** Users read the values in the format panel, so those from a drag are short. */
const rounded = ({ set, isExact, ...handle }: ShapeHandle<any>): ShapeHandle<any> => ({
  ...handle,
  set: isExact
    ? set
    : Object.fromEntries(
        Object.entries(set).map(([key, getValue]) => [key, (...args) => toHundredths(getValue(...args))]),
      ),
});

/**
 * Registers the shapes of a family under the names that styles use, "qzgraph.dfd.start" for "start", with their
 * handles. The class has the name among its constants.
 */
export function registerFamily(space: string, shapes: Readonly<Record<string, ShapeClass>>): void {
  for (const [shortName, shapeClass] of Object.entries(shapes)) {
    const name = `${space}.${shortName}`;
    const { prototype } = shapeClass;
    prototype.cst = { ...prototype.cst, [toConstant(shortName)]: name };
    qzCellRenderer.registerShape(name, shapeClass);
    const { handles } = shapeClass as { handles?: readonly ShapeHandle<any>[] };
    // Most shapes are never used: what only their handles need is made with these.
    if (handles) handleFactory[name] = state => shapeHandles(shapeClass as any, ...handles.map(rounded))(state);
  }
}
