import { App } from '../../app/App';
import { isLibrary } from '../../app/import/fileContents';
import { wrap } from '../../core/compose';
import { requestSync } from './bridge';

declare global {
  /** A file that the user has dropped, for the main process: only the browser knows where it lies. */
  var droppedFile: File | null;
}

/** False for what can't be read, such as folders: whoever opens it tells why. */
const holdsLibrary = (file: File): Promise<boolean> =>
  file
    .slice(0, 1000)
    .text()
    .then(isLibrary, () => false);

async function findPath(file: File): Promise<string | null> {
  globalThis.droppedFile = file;
  try {
    return await requestSync<string | null>('getDroppedFilePath');
  } catch {
    return null;
  } finally {
    globalThis.droppedFile = null;
  }
}

/** Documents are opened where they lie, and saved there: the first in this window, each other in one of its own. */
wrap(
  App.prototype,
  'openFiles',
  previous =>
    async function (files, temp) {
      const libraries: File[] = [];
      const documents: File[] = [];
      for (const file of Array.from(files)) ((await holdsLibrary(file)) ? libraries : documents).push(file);
      if (libraries.length) previous.call(this, libraries, temp);
      const [first, ...others] = documents;
      if (!first) return;
      for (const file of others) {
        const path = await findPath(file);
        if (path) desktop.sendMessage('openPath', path);
      }
      const path = await findPath(first);
      if (!path) {
        previous.call(this, [first], temp);
        return;
      }
      this.whenDiscardable(() => this.openPath(path));
    },
);
