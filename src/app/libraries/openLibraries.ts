import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { LocalLibrary } from '../files/LocalLibrary';
import { MODE_BROWSER } from '../files/modes';
import { StorageLibrary } from '../files/StorageLibrary';
import { qzSettings } from '../start/qzSettings';
import { createEntryItem } from './entryItems';
import { LibraryPalette } from './LibraryPalette';
import { nameLibrary, readLibrary, writeLibrary } from './libraryText';
import { nameApart } from './nameApart';

const SCRATCHPAD = 'L.scratchpad';

/** A file that only the user can find again: the next start can't open it. */
const isOutOfReach = (hash: string): boolean => hash.startsWith('F');

/** Shape libraries as palettes of the sidebar. They stay open until the user closes them, also over restarts. */
const openLibraries = feature<App>()({
  /** Shows the library in a file. Throws when there is none in it. */
  loadLibrary(file: any, expand?: boolean): void {
    const { entries, title } = readLibrary(file.getData());
    const hash = file.getHash();
    // The file doesn't have yet what the user has added to it
    const unsaved = isOutOfReach(hash) ? null : this.getUnsavedLibraries().find(open => open.file.getHash() === hash);
    if (unsaved) unsaved.reveal();
    else this.libraryLoaded(file, entries, title, expand);
  },

  /**
   * Shows a library, in place of what was shown of it before. The list of its entries is used from then on. Without
   * `expand`, somebody has just asked for it: a new one opens in view then.
   */
  libraryLoaded(file: any, images: ShapeRecord[], title?: string | null, expand?: boolean): void {
    if (!this.sidebar) return;
    if (file instanceof StorageLibrary) file.share();
    if (isOutOfReach(file.getHash())) nameApart(file, this.openLibraries?.map(library => library.file) ?? []);
    const hash = file.getHash();
    const before = this.openLibraries?.find(library => library.file.getHash() === hash);
    const next = this.sidebar.palettes[hash]?.at(-1)?.nextElementSibling;
    const isExpanded = expand ?? (before ? before.div.style.display !== 'none' : true);
    const libraries = this.openLibraries ?? [];
    const place = before ? libraries.indexOf(before) : libraries.length;
    this.removeLibrarySidebar(hash);

    const library = new LibraryPalette(this, file, images, title ?? before?.title ?? null, isExpanded);
    this.repositionLibrary(next ?? null);
    this.openLibraries = (this.openLibraries ?? []).toSpliced(place, 0, library);
    if (hash === SCRATCHPAD) this.scratchpad = file;
    this.loadedLibraries[hash] = true;
    const isNew = expand === undefined && !before;
    // The next start shows them in the order of the settings
    if (!isOutOfReach(hash)) qzSettings.addCustomLibrary(hash, isNew);
    if (isNew) this.sidebar.scrollToPalette(this.sidebar.palettes[hash]);
  },

  addLibraryEntries(images: ShapeRecord[], content: HTMLElement): void {
    for (const image of images) {
      const item = createEntryItem(this.sidebar!, image);
      if (item) content.append(item);
    }
  },

  createLibraryDataFromImages(images: ShapeRecord[]): string {
    return writeLibrary(images);
  },

  /**
   * Moves the palette that was added last before the given element, or to the libraries of the user: they begin below
   * the scratchpad and the search.
   */
  repositionLibrary(nextChild?: Element | null, append?: boolean): void {
    const { palettes, appendCustomLibraries } = this.sidebar!;
    if (appendCustomLibraries && !nextChild && append) return;
    const entries = this.sidebar!.getEntryContainer();
    const [title, content] = [...entries.children].slice(-2);
    const above = [palettes[SCRATCHPAD], palettes['search']].find(
      elements => elements && !elements.includes(content as HTMLElement),
    );
    const next = nextChild ?? (above ? above.at(-1)!.nextElementSibling : entries.children[2]);
    if (!next || next === title) return;
    next.before(title, content);
  },

  /** Brings the libraries back after the sidebar was built anew. */
  restoreOpenLibraries(): void {
    const libraries = this.openLibraries ?? [];
    this.openLibraries = null;
    for (const { file, images, title, div, expand } of libraries) {
      this.libraryLoaded(file, images, title, div ? div.style.display !== 'none' : expand);
    }
  },

  /** Closes a library for good: the next start leaves it out. */
  closeLibrary(file: any): void {
    const hash = file.getHash();
    this.removeLibrarySidebar(hash);
    qzSettings.removeCustomLibrary(hash);
    qzSettings.save();
  },

  removeLibrarySidebar(hash: string): void {
    for (const element of this.sidebar?.palettes[hash] ?? []) element.remove();
    if (this.sidebar) delete this.sidebar.palettes[hash];
    this.openLibraries = this.openLibraries?.filter(library => library.file.getHash() !== hash) ?? null;
    delete this.loadedLibraries[hash];
    if (hash === SCRATCHPAD) this.scratchpad = null;
  },

  /**
   * Writes a library, after giving it another name if it has got one. Without a file, it is a new one. Files that the user
   * has put somewhere keep their names there: the library has its own one in its text.
   */
  saveLibrary(
    name: string,
    images: ShapeRecord[],
    file: any,
    mode?: string | null,
    noSpin = false,
    noReload = false,
    fn?: (() => void) | null,
  ): void {
    const shownTitle = this.openLibraries?.find(open => open.file === file)?.title ?? null;
    const isRenamed = file && ![file.getTitle(), shownTitle].includes(name);
    const isMoved = isRenamed && !file.hasPlace?.();
    const title = isMoved ? null : isRenamed ? name : shownTitle;
    const data = nameLibrary(this.createLibraryDataFromImages(images), title);
    const service = file ? null : (mode ?? this.mode);
    if (service && this.getServiceForName(service)) {
      this.insertLibrary(service, name, data, images);
      return;
    }
    const isStored = (mode ?? this.mode) === MODE_BROWSER;
    const library = file ?? (isStored ? new StorageLibrary(this, data, name) : new LocalLibrary(this, data, name));
    const finish = (): void => {
      if (!noSpin) this.spinner.stop();
    };
    const fail = (error?: any): void => {
      finish();
      fn?.();
      const cause = error ?? (library.inConflictState ? { message: qzResources.get('libraryChanged') } : null);
      if (cause) this.handleError(cause, qzResources.get('errorSavingFile'));
    };
    const save = (): void =>
      library.save(
        true,
        () => {
          finish();
          // Libraries that are saved from the sidebar have no dialog: another one may be open by now
          if (!noReload) {
            this.hideDialog(true);
            const stored = library.getData();
            this.libraryLoaded(library, stored === data ? images : readLibrary(stored).entries, title);
          }
          fn?.();
        },
        fail,
      );
    if (!noSpin && !this.spinner.spin(document.body, qzResources.get('saving'))) return;
    try {
      library.setData(data);
      if (!file && isStored) library.askToReplace(name, save, fail);
      else if (isMoved) this.renameLibrary(library, name, save, fail);
      else save();
    } catch (error) {
      fail(error);
    }
  },

  /** Makes a new library in an outside storage. */
  insertLibrary(mode: string, name: string, data: string, images: ShapeRecord[]): void {
    const insert = (folderId: string): void => {
      if (!this.spinner.spin(document.body, qzResources.get('saving'))) return;
      const finish = (library: any): void => {
        this.spinner.stop();
        this.hideDialog(true);
        this.libraryLoaded(library, images);
      };
      const fail = (error?: any): void => {
        this.spinner.stop();
        if (error) this.handleError(error, qzResources.get('errorSavingFile'));
      };
      this.insertIntoService(mode, { title: name, data, isLibrary: true, folderId }, finish, fail);
    };
    this.pickFolder(mode, insert);
  },

  /** Saving has given a library another address, or the user another name. */
  libraryMoved(before: string, after: string): void {
    const { palettes } = this.sidebar ?? {};
    if (before === after || !palettes?.[before]) return;
    // It takes the place of another one
    if (palettes[after]) this.removeLibrarySidebar(after);
    palettes[after] = palettes[before];
    delete palettes[before];
    delete this.loadedLibraries[before];
    this.loadedLibraries[after] = true;
    if (!isOutOfReach(after)) qzSettings.replaceCustomLibrary(before, after);
  },

  getUnsavedLibraries(): LibraryPalette[] {
    const isLeft = ({ file }: LibraryPalette): boolean => file.isModified() && (!file.isAutosave() || file.isRefused);
    return this.openLibraries?.filter(isLeft) ?? [];
  },

  /** Saves what the user has added to libraries; `done` is called once nothing is left. */
  saveOpenLibraries(done: () => void): void {
    const [next] = this.getUnsavedLibraries();
    if (!next) {
      done();
      return;
    }
    next.write(true, () => {
      if (!next.file.isModified()) this.saveOpenLibraries(done);
    });
  },

  renameLibrary(library: any, name: string, success: () => void, error: (cause?: unknown) => void): void {
    const before = library.getHash();
    const update = (): void => {
      this.libraryMoved(before, library.getHash());
      success();
    };
    library.rename(name, update, error);
  },
});

type OpenLibraries = typeof openLibraries;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends OpenLibraries {
    openLibraries: LibraryPalette[] | null;
    /** The file of the scratchpad while it is open. */
    scratchpad: any;
  }
}
extend(EditorUi, openLibraries);
Object.assign(EditorUi.prototype, { openLibraries: null, scratchpad: null });
