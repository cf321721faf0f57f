import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import { allowCalls } from './allowCalls';

/** Plug-ins find the class of each shape that is known by now by its name, such as `qzShapePidValve`, to derive from it. */
export function offerShapeClasses(): void {
  for (const shape of Object.values(qzCellRenderer.defaultShapes)) {
    if (!Object.hasOwn(globalThis, shape.name)) Object.assign(globalThis, { [shape.name]: allowCalls(shape) });
  }
}
