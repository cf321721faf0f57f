import { qzResources } from '../../core/util/qzResources';
import type { qzXmlRequest } from '../../core/util/qzXmlRequest';
import type { DiagramPage } from '../../editor/pages';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { CorvaneFile } from '../files/CorvaneFile';
import type { Failure, Success } from '../files/fileTypes';
import { CorvaneFileSync } from '../sync/CorvaneFileSync';

export interface WriteOptions {
  /** Asks for a version of its own. */
  revision: boolean;
  /** The page is about to go. */
  unloading: boolean;
  /** Writes even over versions that others have written since. */
  overwrite: boolean;
  /** Null writes whatever is stored; otherwise only over the version that the open document comes from. */
  etag: string | null;
  /** What the user typed for the version, for repositories. */
  message: unknown;
}

/** What a client knows of a write besides the new descriptor. */
interface WriteDetails {
  /** The text that is stored now, when it isn't that of the file. */
  data?: string;
  pages?: DiagramPage[] | null;
  checksum?: number | null;
  /** Lets the other windows be told. */
  token?: string | null;
}

export type Written<D> = (descriptor: D, details?: WriteDetails) => void;

/** Milliseconds until a write that met another one is tried again; the rest of the time is left to chance. */
const minConflictPause = 100;
const maxExtraPause = 500;

/**
 * A document in an outside storage, which tells it by a descriptor. A kind adds how its client writes, copies and
 * renames, and what it reads out of the descriptor.
 */
export abstract class ServiceFile<D extends Record<string, any> = Record<string, any>> extends CorvaneFile {
  /** The member of the descriptor that holds the title. */
  titleKey!: string;

  constructor(
    ui: EditorUi,
    data: string | null,
    public desc: D,
  ) {
    super(ui, data);
  }

  /** Writes the text over the stored one. `error` gets the request too when the service refused it. */
  abstract write(
    options: WriteOptions,
    success: Written<D>,
    error: (cause?: any, request?: qzXmlRequest) => void,
  ): void;

  /** Stores the text as another file, which `success` gets. */
  abstract insertCopy(title: string, success: (file: CorvaneFile) => void, error: Failure): void;

  abstract renameStored(title: string, success: (descriptor: D) => void, error: Failure): void;

  /** Whether a write failed because others wrote first. */
  isConflict(_cause: any): boolean {
    return false;
  }

  isLibrary(): boolean {
    return false;
  }

  getTitle(): string | null {
    return this.desc[this.titleKey] ?? null;
  }

  createSync(): CorvaneFileSync {
    return new CorvaneFileSync(this);
  }

  isRenamable(): boolean {
    return true;
  }

  isAutosaveOptional(): boolean {
    return true;
  }

  getCurrentRevisionId(): string | null {
    return this.getDescriptorRevisionId(this.desc);
  }

  getDescriptor(): D {
    return this.desc;
  }

  setDescriptor(descriptor: unknown): void {
    this.desc = descriptor as D;
  }

  save(
    revision: boolean,
    success?: Success,
    error?: Failure,
    unloading = false,
    overwrite = false,
    message?: unknown,
  ): void {
    this.doSave(this.getTitle()!, revision, success, error, unloading, overwrite, message);
  }

  saveAs(title: string, success?: Success, error?: Failure): void {
    this.doSave(title, false, success, error);
  }

  /** Takes the text from the open pages in the form that the extension of `title` asks for, and stores it. */
  doSave(
    title: string,
    revision: boolean,
    success?: Success,
    error?: Failure,
    unloading = false,
    overwrite = false,
    message?: unknown,
  ): void {
    const { desc, titleKey } = this;
    const previous = desc[titleKey];
    const restore = (): void => {
      (desc as Record<string, any>)[titleKey] = previous;
    };
    (desc as Record<string, any>)[titleKey] = title;
    const write = (): void => {
      restore();
      this.saveFile(title, revision, success, error, unloading, overwrite, message);
    };
    const fail = (cause: unknown): void => {
      restore();
      if (!error) throw cause;
      error(cause);
    };
    super.save(revision, write, fail, unloading, overwrite, message);
  }

  /** Stores the text as it is; under another title, as another file that the window then shows. */
  saveFile(
    title: string,
    revision: boolean,
    success?: Success,
    error?: Failure,
    unloading = false,
    overwrite = false,
    message?: unknown,
  ): void {
    if (!this.isEditable()) {
      success?.();
      return;
    }
    if (!this.beginWriting(error)) return;
    const fail = (cause?: any): void => {
      this.endWriting(false);
      if (cause === undefined) error?.();
      else error?.(cause);
    };
    try {
      if (title === this.getTitle()) {
        const etag = this.getEtagToReplace(overwrite);
        this.storeVersion({ revision, unloading, overwrite, message, etag }, success ?? null, fail);
      } else {
        const show = (copy: CorvaneFile): void => {
          this.endWriting(true);
          success?.();
          this.ui.fileLoaded(copy);
        };
        this.insertCopy(title, show, fail);
      }
    } catch (cause) {
      fail(cause);
    }
  }

  /** `fail` ends the write. */
  private storeVersion(options: WriteOptions, success: Success, fail: (cause?: any) => void): void {
    const previousDescriptor = this.getDescriptor();
    const text = this.getData();
    this.sync?.fileSaving();
    const finish: Written<D> = (descriptor, { data = text, token, pages, checksum } = {}) => {
      // Without a word about the file, the storage has hardly written it.
      if (!descriptor) {
        fail({ message: qzResources.get('errorSavingFile') });
        return;
      }
      this.endWriting(true);
      this.setDescriptor(descriptor);
      const complete = (): void => {
        this.contentChanged();
        success?.(descriptor);
      };
      this.fileSaved(data, previousDescriptor, complete, fail, token, pages, checksum);
    };
    const handleFailure = (cause?: any, request?: qzXmlRequest): void => {
      if (!this.isConflict(request ?? cause)) {
        fail(cause);
        return;
      }
      // What keeps the merge from its end, such as a network that is gone, is no conflict: the next save merges again.
      if (this.sync && !this.isLibrary()) {
        this.storeAfterOthers(options, success, fail);
        return;
      }
      const { message } = options;
      this.inConflictState = true;
      fail(message === undefined ? undefined : { ...cause, commitMessage: message });
    };
    this.write(options, finish, handleFailure);
  }

  /** Merges what others wrote first, and writes again. */
  private storeAfterOthers(options: WriteOptions, success: Success, fail: (cause?: any) => void): void {
    const writeAgain = (): void => {
      this.ui.tryAndHandle(() => {
        this.updateFileData();
        this.storeVersion({ ...options, etag: this.getEtagToReplace(options.overwrite) }, success, fail);
      }, fail);
    };
    const pause = minConflictPause + Math.random() * maxExtraPause;
    this.sync!.fileConflict(null, () => window.setTimeout(writeAgain, pause), fail);
  }

  /**
   * The version that a write may replace; null for any. Windows that are told of each other's writes need it too: two
   * can write at the same time, and the second would take away what the first has changed.
   */
  getEtagToReplace(overwrite: boolean): string | null {
    return overwrite || this.isLibrary() ? null : this.getCurrentEtag();
  }

  /** The address of a page that shows an earlier version. */
  getRevisionUrl(revisionId: string, page?: number): string {
    const query = `rev=${revisionId}&chrome=0&nav=1&layers=1&edit=_blank${page == null ? '' : `&page=${page}`}`;
    return this.ui.getUrl(`${location.pathname}?${query}`) + location.hash;
  }

  rename(title: string, success?: Success, error?: Failure): void {
    const revisionId = this.getCurrentRevisionId();
    const isSameForm = this.hasSameExtension(title, this.getTitle() ?? '');
    const finish = (descriptor: D): void => {
      this.setDescriptor(descriptor);
      this.descriptorChanged();
      this.sync?.descriptorChanged(revisionId);
      if (isSameForm) success?.(descriptor);
      // Another extension is another form of the text.
      else this.save(true, success, error);
    };
    this.renameStored(title, finish, error ?? null);
  }
}

ServiceFile.prototype.titleKey = 'name';

const libraryKind: ThisType<ServiceFile> & Partial<ServiceFile> = {
  isLibrary: () => true,
  isAutosave: () => true,
  updateFileData() {},
  open() {},
  doSave(title, revision, success, error) {
    this.saveFile(title, revision, success, error);
  },
};

/** Makes a subclass of a kind the one for shape libraries: the sidebar sets their text, whatever is drawn. */
export function makeLibraryKind(Kind: { prototype: ServiceFile }): void {
  Object.assign(Kind.prototype, libraryKind);
}
