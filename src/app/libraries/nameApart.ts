import { findFreeTitle } from '../dialogs/freeTitle';
import type { CorvaneFile } from '../files/CorvaneFile';
import type { LocalLibrary } from '../files/LocalLibrary';

/**
 * Gives a library whose place the window doesn't know a name of its own among those that are open: nothing else tells
 * them apart. The same file once more keeps its name, and so takes the place of what is shown of it.
 */
export function nameApart(library: LocalLibrary, open: readonly CorvaneFile[]): void {
  const others = open.filter(other => other !== library);
  const namesake = others.find(other => other.getHash() === library.getHash());
  if (!namesake || (!namesake.isModified() && namesake.getData() === library.getData())) return;
  library.title = findFreeTitle(library.getTitle() ?? '', new Set(others.map(other => other.getTitle())));
}
