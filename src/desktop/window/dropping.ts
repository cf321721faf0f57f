import { App } from '../../app/App';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { requestSync } from './bridge';

/** Documents that are opened where they lie, and saved there. */
const documents = /\.(kestle|xml|png|svg|html)$/i;

declare global {
  /** A file that the user has dropped, for the main process: only the browser knows where it lies. */
  var droppedFile: File | null;
}

async function findPath(file: File): Promise<string | null> {
  const isLibrary = (await file.slice(0, 10).text()) === '<qzlibrary';
  if (isLibrary || !documents.test(file.name)) return null;
  globalThis.droppedFile = file;
  try {
    return await requestSync<string | null>('getDroppedFilePath');
  } finally {
    globalThis.droppedFile = null;
  }
}

wrap(
  App.prototype,
  'openFiles',
  previous =>
    async function (files, temp) {
      // The window shows one document: the last of them.
      const file = Array.from(files).at(-1);
      const path = file && (await findPath(file).catch(() => null));
      if (!path) {
        previous.call(this, file ? [file] : [], temp);
        return;
      }
      const open = (): void => {
        if (this.spinner.spin(document.body, qzResources.get('loading'))) this.openPath(path);
      };
      if (this.getCurrentFile()?.isModified()) this.confirmDiscarding(open);
      else open();
    },
);
