import { App } from '../../app/App';
import { DesktopLibrary } from '../../app/files/DesktopLibrary';
import { claimDraft, getClaimedDrafts, releaseDraft } from '../../app/files/draftClaims';
import { LibraryPalette } from '../../app/libraries/LibraryPalette';
import { mergeLibraries } from '../../app/libraries/mergeLibraries';
import { wrap } from '../../core/compose';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

/** Shapes that were added to a library on disk stay in the database until the library is saved or closed. */

interface StoredShapes {
  path: string;
  entries: ShapeRecord[];
}

interface Unsaved {
  key: string;
  entries: ShapeRecord[];
}

const prefix = '.shapes_';
const unsaved = new WeakMap<DesktopLibrary, Unsaved>();

function keep(ui: App, file: DesktopLibrary, added: ShapeRecord[]): void {
  const { key, entries } = unsaved.get(file) ?? { key: prefix + Editor.guid(), entries: [] };
  entries.push(...added);
  unsaved.set(file, { key, entries });
  claimDraft(key);
  const stored: StoredShapes = { path: file.fileObj.path, entries };
  ui.setDatabaseItem(key, JSON.stringify(stored));
}

function forget(ui: App, file: DesktopLibrary, done = (): void => {}): void {
  const shapes = unsaved.get(file);
  if (!shapes) {
    done();
    return;
  }
  unsaved.delete(file);
  const finish = (): void => {
    releaseDraft(shapes.key);
    done();
  };
  ui.removeDatabaseItem(shapes.key, finish, finish);
}

/** For a user who discards what isn't saved. */
export const forgetUnsavedShapes = (ui: App): Promise<unknown> =>
  Promise.all(ui.getUnsavedLibraries().map(({ file }) => new Promise<void>(resolve => forget(ui, file, resolve))));

async function findLeftKeys(ui: App): Promise<string[]> {
  const keys = await new Promise<IDBValidKey[]>(resolve => ui.getDatabaseItemKeys(resolve, () => resolve([])));
  const claimed = await getClaimedDrafts();
  return keys.map(String).filter(key => key.startsWith(prefix) && !claimed.has(key));
}

/** Adds what the palette doesn't have yet, as if the user had just done it. */
function addAgain(palette: LibraryPalette, entries: ShapeRecord[]): void {
  const present = new Set(palette.images.map(entry => JSON.stringify(entry)));
  palette.addEntries(entries.filter(entry => !present.has(JSON.stringify(entry))));
}

/** Adds what a crash has kept from being saved. */
async function restore(ui: App, palette: LibraryPalette): Promise<void> {
  const file: DesktopLibrary = palette.file;
  for (const key of await findLeftKeys(ui)) {
    ui.getDatabaseItem(key, record => {
      const { path, entries }: StoredShapes = JSON.parse(record?.data ?? '{}');
      if (path !== file.fileObj.path) return;
      addAgain(palette, entries);
      ui.removeDatabaseItem(key);
    });
  }
}

wrap(
  LibraryPalette.prototype,
  'append',
  previous =>
    function (this: LibraryPalette, entries, items) {
      previous.call(this, entries, items);
      if (EditorUi.enableDrafts && this.file instanceof DesktopLibrary) keep(this.app, this.file, entries);
    },
);

const findPalette = (ui: App, file: unknown): LibraryPalette | undefined =>
  ui.openLibraries?.find(library => library.file === file);

/** Other windows save the same library: what they have changed since stays. */
wrap(
  DesktopLibrary.prototype,
  'save',
  previous =>
    function (this: DesktopLibrary, revision, success, error) {
      const ui = this.ui as unknown as App;
      const write = (): void => {
        const data = this.getData();
        const finish = (...results: unknown[]): void => {
          this.storedText = data;
          // Something may have been added during the save.
          if (!this.isModified()) forget(ui, this);
          success?.(...results);
        };
        previous.call(this, revision, finish, error);
      };
      const writeWith = (latest: DesktopLibrary): void => {
        this.setData(mergeLibraries(this.storedText, this.getData(), latest.getData()));
        this.stat = latest.stat;
        write();
      };
      ui.loadDesktopLib!(this.fileObj.path, writeWith, write);
    },
);

wrap(
  App.prototype,
  'closeLibrary',
  previous =>
    function (file) {
      previous.call(this, file);
      forget(this, file);
    },
);

/** The libraries of this window whose shapes have been looked for. */
const restored = new WeakSet<DesktopLibrary>();

wrap(
  App.prototype,
  'libraryLoaded',
  previous =>
    function (file, ...content) {
      const before = this.openLibraries?.find(library => library.file.getHash() === file.getHash())?.file;
      previous.call(this, file, ...content);
      const palette = findPalette(this, file);
      if (!palette || !(file instanceof DesktopLibrary) || restored.has(file)) return;
      restored.add(file);
      // A library that is opened once more keeps what was added to it.
      const added = unsaved.get(before)?.entries;
      if (added) {
        before.setModified(false);
        forget(this, before);
        addAgain(palette, added);
      }
      restore(this, palette).catch(error => EditorUi.debug('restore', error));
    },
);
