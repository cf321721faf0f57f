import { App } from '../../app/App';
import { DesktopLibrary } from '../../app/files/DesktopLibrary';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { AbsentLibrary } from './AbsentLibrary';
import { explainReadFault } from './fileFaults';
import { readLatest } from './readGraphFile';

/** Libraries that were open at the last exit. */
App.prototype.loadDesktopLib = function (path, success, error) {
  readLatest(this, path).then(
    ({ data, fileObject, stat }) => success(new DesktopLibrary(this, data, fileObject, stat)),
    error,
  );
};

wrap(
  App.prototype,
  'fetchLibrary',
  previous =>
    function (id) {
      const library = previous.call(this, id);
      if (!id.startsWith('S')) return library;
      const path = decodeURIComponent(id.slice(1));
      const explain = (error: unknown): string => explainReadFault(error) ?? qzResources.get('damagedFile');
      return library.catch(error => new AbsentLibrary(this, path, `${explain(error)}: ${path}`));
    },
);

/** A new library has got its place by being saved: from there, the next start opens it again. */
wrap(
  App.prototype,
  'libraryLoaded',
  previous =>
    function (file, images, title, expand) {
      const { fileObject, stat } = file;
      const isNew = fileObject && !(file instanceof DesktopLibrary);
      const library = isNew ? new DesktopLibrary(this, file.getData(), fileObject, stat) : file;
      previous.call(this, library, images, title, expand);
    },
);

/** Shapes that were saved in another window are at hand once the user comes to this one. */
wrap(
  App.prototype,
  'updateSharedLibraries',
  previous =>
    function () {
      previous.call(this);
      for (const { file } of this.openLibraries ?? []) {
        const isAbsent = file instanceof AbsentLibrary;
        if (!isAbsent && !(file instanceof DesktopLibrary)) continue;
        const update = (latest: DesktopLibrary): void => {
          const isShown = this.openLibraries?.some(library => library.file === file);
          const isNew = isAbsent || latest.getData() !== file.getData();
          if (isShown && !file.isModified() && isNew) this.loadLibrary(latest);
        };
        // What can't be read now stays as it was.
        this.loadDesktopLib!(isAbsent ? file.path : file.fileObj.path, update, () => {});
      }
    },
);
