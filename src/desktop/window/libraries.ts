import { App } from '../../app/App';
import { DesktopLibrary } from '../../app/files/DesktopLibrary';
import { wrap } from '../../core/compose';
import { readLatest } from './readGraphFile';

/** Libraries that were open at the last exit. */
App.prototype.loadDesktopLib = function (path, success, error) {
  readLatest(this, path).then(
    ({ data, fileObject, stat }) => success(new DesktopLibrary(this, data, fileObject, stat)),
    error,
  );
};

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
        if (!(file instanceof DesktopLibrary)) continue;
        const update = (latest: DesktopLibrary): void => {
          const isShown = this.openLibraries?.some(library => library.file === file);
          if (isShown && !file.isModified() && latest.getData() !== file.getData()) this.loadLibrary(latest);
        };
        // What can't be read now stays as it was.
        this.loadDesktopLib!(file.fileObj.path, update, () => {});
      }
    },
);
