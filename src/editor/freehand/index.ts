import { qzFreehand } from './qzFreehand';

/** Graphs get their tool where it is loaded. */
Object.assign(globalThis, { qzFreehand });

export { qzFreehand };
