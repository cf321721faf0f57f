import { App } from '../../app/App';
import { extend, feature } from '../../core/compose';
import { qzDesktopRequest, requestSync } from './bridge';
import { type FileObject, type ReadResult, readGraphFile, readLatest } from './readGraphFile';

/** What plug-ins of the desktop call: the program itself reads files by functions with results. */

type UseFile = (
  fileObject: FileObject,
  data: string,
  stat: ReadResult['stat'],
  /** Empty: the file object has the name. */
  name: string,
  /** The data isn't what the file holds, such as that of a draft. */
  isModified: boolean,
) => void;

const passOn = (result: ReadResult, use: UseFile): void => {
  const { fileObject, data, stat, storedData, isConverted } = result;
  use(fileObject, data, stat, '', storedData !== null || isConverted);
};

const pluginOperations = feature<App>()({
  /** Offers the drafts of the file, unless `isLatest` asks for what is on disk. */
  readGraphFile(success: UseFile, error: (cause: unknown) => void, path: string, isLatest = false): void {
    const read = isLatest ? readLatest : readGraphFile;
    read(this, path).then(result => passOn(result, success), error);
  },

  /** Lets the user choose a file and gives what it holds. */
  chooseFileEntry(success: UseFile): void {
    this.chooseDocument().then(
      result => (result ? passOn(result, success) : this.spinner.stop()),
      error => this.handleError(error),
    );
  },
});

type PluginOperations = typeof pluginOperations;
declare module '../../app/App/App' {
  interface App extends PluginOperations {}
}
extend(App, pluginOperations);
Object.assign(globalThis, { requestSync, qzDesktopRequest });
