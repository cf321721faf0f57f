/** Exports that are being made or written: they are lost when the window closes. */
const unfinished = new Set<object>();

export const hasUnfinishedExports = (): boolean => unfinished.size > 0;

/** Has the user asked before the window closes, until the returned function is called. */
export function beginExport(): () => void {
  const mark = {};
  unfinished.add(mark);
  return () => unfinished.delete(mark);
}

/** The user knows what will be lost, and needs no further question. */
export const abandonExports = (): void => unfinished.clear();
