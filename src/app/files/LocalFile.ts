import { defaults } from '../../core/compose';
import { fromBase64 } from '../../core/io/base64';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { qzXmlRequest } from '../../core/util/qzXmlRequest';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { CorvaneFile } from './CorvaneFile';
import { readDocument } from './fileHandles';
import type { Failure, Success } from './fileTypes';
import { MODE_DEVICE } from './modes';
import { createWrittenContent, getMimeType, type WrittenContent } from './writtenContent';

/**
 * A document on the user's device. In a browser it is written through a handle that the user granted, or handed over as
 * a download; the desktop replaces the writer.
 */
export class LocalFile extends CorvaneFile {
  title: string | null;
  isTemporary: boolean;
  fileHandle: FileSystemFileHandle | null;
  /** The state of the file on the disk after it was last read or written. Another state means that somebody changed it. */
  desc: any;
  editable: boolean | null;
  /** On the desktop, the file in another format that the document was made of: it is saved beside that. */
  sourcePath: string | null = null;
  /** The browser has written it to where downloads go: the page doesn't learn more. */
  isDownloaded = false;
  /** The handle could no longer be read. */
  invalidFileHandle = false;

  constructor(
    ui: EditorUi,
    data?: string | null,
    title?: string | null,
    isTemporary = false,
    fileHandle?: FileSystemFileHandle | null,
    desc?: unknown,
    editable?: boolean | null,
  ) {
    super(ui, data);
    this.title = title ?? null;
    this.isTemporary = isTemporary;
    this.fileHandle = fileHandle ?? null;
    this.desc = desc ?? null;
    this.editable = editable ?? null;
  }

  /** The desktop's name for what is known of the file on disk. */
  get stat(): any {
    return this.desc;
  }

  set stat(value: any) {
    this.desc = value;
  }

  getMode(): string | null {
    return this.isTemporary ? null : MODE_DEVICE;
  }

  getTitle(): string | null {
    return this.title || (this.fileObject?.name ?? this.title);
  }

  getDescriptor(): unknown {
    return this.desc;
  }

  setDescriptor(descriptor: unknown): void {
    this.desc = descriptor;
  }

  isEditable(): boolean {
    return this.editable ?? super.isEditable();
  }

  /** Whether the file has a place to which it can be written without asking. */
  hasPlace(): boolean {
    return this.fileHandle !== null || this.fileObject !== null;
  }

  isAutosaveOptional(): boolean {
    return this.hasPlace();
  }

  /** A file that already has a place is renamed in its folder, or saved under another name. */
  isRenamable(): boolean {
    return !this.hasPlace();
  }

  rename(title: string, success?: Success, _error?: Failure): void {
    this.title = title;
    this.descriptorChanged();
    success?.();
  }

  getLatestVersion(success: (file: CorvaneFile | null) => void, error?: Failure): void {
    const { ui, title, fileHandle } = this;
    if (!fileHandle) {
      error?.({ message: qzResources.get('fileNotFound') });
      return;
    }
    readDocument(fileHandle).then(
      ({ file, data }) => success(new LocalFile(ui, data, title, false, fileHandle, file)),
      error,
    );
  }

  save(revision: boolean, success?: Success, error?: Failure, unloading?: boolean, overwrite?: boolean): void {
    const write = (): void =>
      this.saveFile(this.getTitle() ?? this.ui.defaultFilename, revision, success, error, true, unloading, overwrite);
    super.save(revision, write, error, unloading, overwrite);
  }

  saveAs(title: string, success?: Success, error?: Failure): void {
    this.saveFile(title, false, success, error);
  }

  /** `keepData` writes the text as it is, `overwrite` also over what others wrote. */
  saveFile(
    title: string,
    _revision?: boolean,
    success?: Success,
    error?: Failure,
    keepData = false,
    _unloading = false,
    overwrite = false,
  ): void {
    if (!this.beginWriting(error, false)) return;
    const { title: oldTitle, fileHandle, desc, editable } = this;
    const isRenamed = title !== this.getTitle();
    const fail: Failure = cause => {
      if (isRenamed) Object.assign(this, { title: oldTitle, fileHandle, desc, editable });
      this.endWriting(false);
      error?.(cause);
    };
    const finish = (previousDescriptor: unknown, data: string): void => {
      this.endWriting(true);
      const complete = (): void => {
        if (!this.isModified()) this.removeDraft();
        if (isRenamed) this.descriptorChanged();
        this.contentChanged();
        success?.();
      };
      this.fileSaved(data, previousDescriptor, complete, error);
    };
    try {
      // Another name is another file.
      if (isRenamed) Object.assign(this, { title, fileHandle: null, desc: null, editable: null });
      if (!keepData) this.updateFileData();
      const data = this.getData();
      createWrittenContent(this, title)
        .then(content => this.writeContent(title, content, overwrite))
        .then(() => finish(desc, data), fail);
    } catch (cause) {
      fail(cause);
    }
  }

  async writeContent(title: string, content: WrittenContent, overwrite: boolean): Promise<void> {
    if (this.fileHandle) await this.writeToHandle(this.fileHandle, content, overwrite);
    else {
      this.handOver(title, content);
      this.isDownloaded = true;
    }
  }

  async writeToHandle(
    handle: FileSystemFileHandle,
    { data, isPicture }: WrittenContent,
    overwrite: boolean,
  ): Promise<void> {
    this.saveDraft(isPicture ? this.getData() : data);
    let present: File;
    try {
      present = await handle.getFile();
      this.invalidFileHandle = false;
    } catch (cause) {
      this.invalidFileHandle = true;
      const isGone = (cause as Error | null)?.name === 'NotFoundError';
      throw isGone ? new Error(qzResources.get('fileNotFound')) : cause;
    }
    if (!overwrite && this.desc && this.desc.lastModified !== present.lastModified) {
      this.inConflictState = true;
      throw undefined;
    }
    const writable = await handle.createWritable();
    await writable.write(isPicture ? new Blob([fromBase64(data)], { type: 'image/png' }) : data);
    await writable.close();
    this.desc = await handle.getFile();
  }

  /** Gives the content to the user, who decides where it goes. */
  handOver(title: string, { data, isPicture }: WrittenContent): void {
    const { ui } = this;
    if (ui.isOfflineApp?.() || ui.isLocalFileSave?.()) {
      ui.doSaveLocalFile(data, title, getMimeType(title), isPicture);
    } else if (data.length < MAX_REQUEST_SIZE) {
      const dot = title.lastIndexOf('.');
      const format = dot > 0 ? title.slice(dot + 1) : 'xml';
      const fields = `format=${format}&xml=${encodeURIComponent(data)}&filename=${encodeURIComponent(title)}`;
      new qzXmlRequest(SAVE_URL, fields + (isPicture ? '&binary=1' : '')).simulate(document, '_blank');
    } else {
      const message = { message: qzResources.get('drawingTooLarge') };
      ui.handleError(message, qzResources.get('error'), () => qzUtils.popup(data));
      throw undefined;
    }
  }
}

/** Until the user switches it on, local files change only when they are saved. Drafts protect unsaved work. */
defaults(Editor, { autosave: false });
