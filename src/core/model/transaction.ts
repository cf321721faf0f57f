import type { qzGraphModel } from './qzGraphModel';

/** Runs the work as one undoable step, which also ends when the work throws. */
export function transaction<T>(model: qzGraphModel, work: () => T): T {
  model.beginUpdate();
  try {
    return work();
  } finally {
    model.endUpdate();
  }
}
