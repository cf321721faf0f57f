import { App } from '../../app/App';
import { DesktopLibrary } from '../../app/files/DesktopLibrary';
import { wrap } from '../../core/compose';
import { readGraphFile } from './readGraphFile';

/** Libraries that were open at the last exit. */
App.prototype.loadDesktopLib = function (path, success, error) {
  readGraphFile(this, path, true).then(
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
