import type { qzShape } from '../../../core/shape/qzShape';

/** The text that a shape doesn't write just now, because the user edits it in its place. It may be a list. */
export const hiddenTexts = new WeakMap<qzShape, string>();
