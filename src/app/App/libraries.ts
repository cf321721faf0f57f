import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { StorageFile } from '../files/StorageFile';
import { StorageLibrary } from '../files/StorageLibrary';
import { UrlLibrary } from '../files/UrlLibrary';
import { fetchRemoteLibrary, hasHost, readRemoteId } from '../libraries/remoteLibraries';
import { qzSettings } from '../start/qzSettings';
import { App } from './App';

const SCRATCHPAD = 'L.scratchpad';

/** Why a library did not load, and whether it stays in the user's list for another time. */
class LibraryError extends Error {
  constructor(
    message: string,
    readonly keep = false,
  ) {
    super(message);
  }
}

/** Ids come from settings and addresses, encoded or not. One with a stray "%" isn't. */
function normalizeId(id: string): string {
  try {
    return encodeURIComponent(decodeURIComponent(id));
  } catch {
    return encodeURIComponent(id);
  }
}

const libraries = feature<App>()({
  /** Opens libraries in the sidebar, in the order of the list whatever loads first. */
  async loadLibraries(ids: string[], done?: (() => void) | null): Promise<void> {
    if (!this.sidebar) {
      done?.();
      return;
    }
    const isNew = (id: string): boolean => !!id && !this.loadedLibraries[id] && !this.sidebar?.palettes[id];
    const normalized = ids.map(normalizeId).filter(isNew);
    const loaded = await Promise.all(normalized.map(id => this.loadLibraryById(id)));
    const expanded = normalized[0] === SCRATCHPAD ? 2 : 1;
    const damaged: string[] = [];
    for (let index = loaded.length - 1; index >= 0; index--) {
      const library = loaded[index];
      if (!library) continue;
      try {
        this.loadLibrary(library, index < expanded);
      } catch {
        this.forgetLibrary(normalized[index]);
        damaged.push(library.getTitle());
      }
    }
    if (damaged.length) {
      const message = `${damaged.join(', ')}: ${qzResources.get('notALibraryFile')}`;
      this.handleError({ message }, qzResources.get('errorLoadingFile'));
    }
    done?.();
  },

  /** Leaves a library out from the next start on. Its file stays as it is. */
  forgetLibrary(id: string): void {
    delete this.loadedLibraries[id];
    qzSettings.removeCustomLibrary(id);
    qzSettings.save();
  },

  async loadLibraryById(id: string): Promise<any> {
    this.loadedLibraries[id] = true;
    try {
      return await this.fetchLibrary(id);
    } catch (error) {
      console.warn('Library not loaded:', decodeURIComponent(id), error);
      if ((error as LibraryError).keep) delete this.loadedLibraries[id];
      else this.forgetLibrary(id);
      return null;
    }
  },

  fetchLibrary(id: string): Promise<any> {
    const reference = decodeURIComponent(id.slice(1));
    return new Promise((resolve, reject) => {
      const loaders: Record<string, () => void> = {
        L: () =>
          StorageFile.getFileContent(
            this,
            reference,
            (data: string | null) => {
              const content = data ?? (reference === '.scratchpad' ? this.emptyLibraryXml : null);
              if (content) resolve(new StorageLibrary(this, content, reference));
              else reject(new LibraryError(id));
            },
            () => reject(new LibraryError(id)),
          ),
        U: () => {
          if (this.isOffline()) throw new LibraryError(id, true);
          const use = (data: string): void =>
            data ? resolve(new UrlLibrary(this, data, reference)) : reject(new LibraryError(id));
          // A server that doesn't answer today may do so tomorrow.
          const fail = (error: any): void => reject(new LibraryError(String(error), ![404, 410].includes(error?.code)));
          this.loadTemplate(reference, use, fail, null, true);
        },
        R: () => {
          const record = readRemoteId(id);
          if (!record) throw new LibraryError(id);
          if (!hasHost()) throw new LibraryError(id, true);
          fetchRemoteLibrary(this, record).then(resolve, reject);
        },
      };
      const { loadDesktopLib } = this;
      if (loadDesktopLib) loaders['S'] = () => loadDesktopLib.call(this, reference, resolve, reject);
      const load = loaders[id[0]];
      const client = this.getServiceForName(this.getModeForChar(id[0]) ?? '');
      if (load) load();
      // Libraries never ask the user to sign in: they come once that is done for another reason.
      else if (client?.getUser() || client?.isAuthorized?.()) client.getLibrary(reference, resolve, reject);
      else throw new LibraryError(id, true);
    });
  },

  /** The libraries of the user's settings and of the address. */
  restoreLibraries(): void {
    const ids = [...qzSettings.getCustomLibraries(), ...(urlParams.clibs ?? '').split(';')];
    this.loadLibraries([...new Set(ids.filter(Boolean))]);
  },

  /** Tells where a library comes from. Those that were read from an address lie in none of the storages. */
  getLibraryStorageHint(file: any): string {
    const mode = file instanceof UrlLibrary ? null : file.getMode();
    const place = mode === App.MODE_DEVICE ? '' : `\n${file.getHash()}`;
    return file.getTitle() + place + (mode ? ` (${this.getTitleForService(mode)})` : '');
  },
});

type Libraries = typeof libraries;
declare module './App' {
  interface App extends Libraries {
    /** Ids of libraries that are open or on their way. */
    loadedLibraries: Record<string, boolean>;
    emptyLibraryXml: string;
    /** Loads a library from a path; only the desktop can. */
    loadDesktopLib?: (path: string, success: (library: any) => void, error: (error: unknown) => void) => void;
  }
}
extend(App, libraries);
Object.assign(App.prototype, { loadedLibraries: Object.create(null), emptyLibraryXml: '<qzlibrary>[]</qzlibrary>' });
