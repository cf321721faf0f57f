import type { EditorUi } from '../../editor/ui/EditorUi';

/** What went wrong, in the forms in which storages and the program itself tell it. */
export interface FileError {
  message?: string;
  /** ERROR_TIMEOUT, ERROR_BUSY or the status of an HTTP answer. */
  code?: string | number;
  name?: string;
  /** Repeats what failed. */
  retry?: () => void;
  error?: { message?: string };
  /** What the user typed for a version of a repository, for the next attempt. */
  commitMessage?: string;
}

export type Success = ((...results: any[]) => void) | null;
export type Failure = ((error?: any) => void) | null;

/** What files ask of the application around the editor. Viewers and tests have only parts of it. */
interface Application {
  /** The storage of new files; null while none is chosen. */
  mode: string | null;
  /** The client of Google Drive, where it is used. */
  drive: unknown;
  fileLoadedError: FileError | null;
  useCanvasForExport: boolean;

  /** Warns the user some time later when changes still wait for being saved. */
  scheduleSanityCheck(): void;
  stopSanityCheck(): void;
  /** Shows the name, the state and the address of the current file anew. */
  descriptorChanged(): void;
  createFile(
    title: string,
    data: string,
    libs: string | null,
    mode: string | null,
    done: (() => void) | null,
    replace: boolean | null,
    folderId?: string | null,
  ): void;
  pickFolder(mode: string, fn: (folderId: string) => void): void;
  loadFile(hash: string, sameWindow: boolean, file: unknown, success: () => void, force?: boolean): void;
  /** The open document belongs to another file from now on. */
  continueAs(file: unknown): void;
  saveFile(): void;
  getSearch(exclude?: string[] | null): string;
  confirm(
    message: string,
    ok?: (() => void) | null,
    cancel?: (() => void) | null,
    okLabel?: string | null,
    cancelLabel?: string | null,
    closable?: boolean,
  ): void;
  isOfflineApp(): boolean;
  isLocalFileSave(): boolean;
  doSaveLocalFile(data: string, filename: string, mimeType: string, base64Encoded?: boolean): void;
  getEmbeddedPng(
    success: (base64: string) => void,
    error: Failure,
    data?: string | null,
    scale?: number,
    border?: number,
  ): void;
  getPngFileProperties(node: Element | null): { scale: number; border: number };
  completeSvg(text: string, timeout?: number | null): Promise<string>;
}

export type FileWindow = EditorUi & Partial<Application>;
