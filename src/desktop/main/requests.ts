/*
 * Answers what pages ask of the main process by looking up the action of a request in a table and
 * running the function found there. Pages with a window get the full table through serveRequest;
 * pages without one get only the reading part through serveReading, with the hidden browser as
 * their whole context. Operations that save, export or store drafts go through write, which keeps
 * their promises in a shared set that finishWriting waits for. The window, the watcher and the
 * dialogs are passed in with each call.
 */
import fs from 'node:fs/promises';
import path from 'node:path';
import type { BridgeRequest } from '../platform/Bridge';
import * as clipboard from '../platform/clipboard';
import type { FileWatcher } from '../platform/fileWatcher';
import { getDocumentsFolder } from '../platform/folders';
import type { HiddenBrowser } from '../platform/HiddenBrowser';
import { showOpenDialog, showSaveDialog } from '../platform/nativeDialogs';
import { openExternal } from '../platform/openExternal';
import { keepDraft } from './draftOwners';
import { getDraftFileName, getFileDrafts, saveDraft } from './drafts';
import type { EditorWindow } from './EditorWindow';
import { getPluginFile, installPlugin, uninstallPlugin } from './plugins';
import { readStatus } from './replaceFile';
import { deleteFile, readFile, saveFile, whenWritten, writeFile } from './saving';
import { settings } from './settings';
import { showSaveDialogTemplate } from './templates';
import { loadWebFile } from './webFiles';
import { readWindowSettings } from './windowSettings';

/** What the operations need of the running program. */
interface RequestContext {
  window: EditorWindow;
  watcher: FileWatcher;
  hidden: HiddenBrowser;
  /** Runs a native dialog, or shows the one that the window has; no window opens for other files meanwhile. */
  withDialog<T>(dialog: () => Promise<T>): Promise<T | null>;
  closeWindow(): void;
  /** Closes the window without asking about unsaved work. */
  stopAsking(): void;
  quit(): void;
}

/**
 * The result may be a plain value or a promise, since serve awaits it. An operation that needs
 * less than the full context says so in the type parameter, which lets the reading operations
 * stand in both tables.
 */
type Operation<Context = RequestContext> = (request: BridgeRequest, context: Context) => unknown;

/**
 * Asks for the right to write without opening the file. Every error counts as "no", so a missing
 * file is not writable either.
 */
async function isWritable(file: string): Promise<boolean> {
  try {
    await fs.access(file, fs.constants.W_OK);
    return true;
  } catch {
    return false;
  }
}

/**
 * True for folders too. Any failure of stat gives false, also when the path cannot be reached for
 * lack of rights.
 */
const exists = (file: string): Promise<boolean> =>
  fs.stat(file).then(
    () => true,
    () => false,
  );

const isFullscreen = async (window: EditorWindow): Promise<boolean> =>
  (await window.getBounds()).windowState === 'fullscreen';

const windowActions: Record<string, (context: RequestContext) => unknown> = {
  minimize: ({ window }) => window.setBounds({ windowState: 'minimized' }),
  maximize: ({ window }) => window.setBounds({ windowState: 'maximized' }),
  unmaximize: ({ window }) => window.setBounds({ windowState: 'normal' }),
  close: context => context.closeWindow(),
  isMaximized: async ({ window }) => (await window.getBounds()).windowState === 'maximized',
  // The state is asked for first: fullscreen becomes normal, and any other state, maximized
  // included, becomes fullscreen.
  toggleFullscreen: async ({ window }) =>
    window.setBounds({ windowState: (await isFullscreen(window)) ? 'normal' : 'fullscreen' }),
  removeAllListeners: context => context.stopAsking(),
};

const clipboardActions: Record<string, (window: EditorWindow, data: any) => unknown> = {
  writeText: clipboard.writeText,
  readText: clipboard.readText,
  writeImage: clipboard.writeImage,
};

const writes = new Set<Promise<unknown>>();

/** Resolves when no file is being written: the program must not end in the middle of a save. */
export const finishWriting = (): Promise<unknown> => Promise.allSettled(writes);

/**
 * The same function handles success and failure, so an entry leaves the set either way and the
 * promise made by then does not reject unhandled. The caller gets the original promise and still
 * sees the error.
 */
function write<T>(work: Promise<T>): Promise<T> {
  writes.add(work);
  const end = (): unknown => writes.delete(work);
  work.then(end, end);
  return work;
}

/** What pages need that draw documents. */
const readingOperations: Record<string, Operation<Pick<RequestContext, 'hidden'>>> = {
  // Waits its turn behind a save of the same file, so a page does not read a half-written
  // document.
  readFile: ({ filename, encoding }) => readFile(filename, encoding),
  // The reader is large, and most never need it.
  readOldDrawing: async ({ data }) => (await import('./oldDrawings')).readOldDrawing(data),
  loadWebFile: ({ url }, { hidden }) => loadWebFile(hidden, url),
  getPluginFile: ({ plugin }) => getPluginFile(plugin),
  readWindowSettings,
};

/** Everything that a page can ask of the main process, by the "action" of its request. */
const operations: Record<string, Operation> = {
  ...readingOperations,
  dirname: ({ path: file }) => path.dirname(file),
  saveFile: ({ fileObject, data, origStat, overwrite, defEnc }) =>
    write(saveFile(fileObject, data, origStat, overwrite, defEnc)),
  writeFile: ({ path: file, data, enc }) => write(writeFile(file, data, enc)),
  keepDraft: ({ draft }) => keepDraft(draft),
  saveDraft: ({ fileObject, data }) => write(saveDraft(fileObject, data)),
  getDraftFileName: ({ fileObject }) => getDraftFileName(fileObject),
  getFileDrafts: ({ fileObject, withBackup }) => getFileDrafts(fileObject, withBackup),
  deleteFile: ({ file, modified }) => deleteFile(file, modified),
  showSaveDialogTemplate: ({ data, title, dialogTitle }, { window, withDialog }) =>
    withDialog(() => showSaveDialogTemplate(window, data, title, dialogTitle)),
  getDocumentsFolder,
  // The parts are joined first: "plans" and "a.txt" are looked up as one path, "plans/a.txt" or
  // its Windows form.
  checkFileExists: ({ pathParts }) => exists(path.join(...pathParts)),
  // Where withDialog yields null, the page gets an empty list, so it can treat the result as an
  // array in both cases.
  showOpenDialog: async ({ title, defaultPath, filters }, { window, withDialog }) =>
    (await withDialog(() => showOpenDialog(window, { title, defaultPath, filters }))) ?? [],
  showSaveDialog: ({ title, defaultPath, filters, allTypes }, { window, withDialog }) =>
    withDialog(() => showSaveDialog(window, { title, defaultPath, filters, allTypes })),
  installPlugin: ({ filePath, replaces }) => installPlugin(filePath, replaces),
  uninstallPlugin: ({ plugin }) => uninstallPlugin(plugin),
  // Has to stay below the spread of readingOperations, whose entry of the same name it replaces.
  // For a page with a window, serveUserFiles must have finished before the page learns of the
  // file.
  getPluginFile: async ({ plugin }, { window }) => {
    await window.serveUserFiles();
    return getPluginFile(plugin);
  },
  isPluginsEnabled: () => settings.enablePlugins,
  getDroppedFilePath: (_request, { window }) => window.getFilePath('droppedFile'),
  // The status is read after a running save has ended; in the middle of one, size and time would
  // belong to an unfinished file.
  fileStat: ({ file }) => whenWritten(file).then(() => readStatus(file)),
  isFileWritable: ({ file }) => isWritable(file),
  // The method name comes from the page. Without the test for own keys, a name such as "toString"
  // would find a function inherited from Object.prototype.
  clipboardAction: ({ method, data }, { window }) =>
    Object.hasOwn(clipboardActions, method) ? clipboardActions[method](window, data) : null,
  windowAction: ({ method }, context) => (Object.hasOwn(windowActions, method) ? windowActions[method](context) : null),
  openExternal: ({ url }) => openExternal(url),
  watchFile: ({ path: file }, { watcher }) => watcher.watch(file),
  unwatchFile: ({ path: file }, { watcher }) => watcher.unwatch(file),
  exit: (_request, context) => context.quit(),
  isFullscreen: (_request, { window }) => isFullscreen(window),
};

async function serve<Context>(
  known: Record<string, Operation<Context>>,
  request: BridgeRequest,
  context: Context,
): Promise<unknown> {
  if (!Object.hasOwn(known, request.action)) return null;
  // Only undefined and null turn into null here; false, 0 and an empty string reach the page as
  // they are, which checkFileExists relies on.
  return (await known[request.action](request, context)) ?? null;
}

/** An unknown action does nothing and yields null. */
export const serveRequest = (request: BridgeRequest, context: RequestContext): Promise<unknown> =>
  serve(operations, request, context);

/** The same for pages that have no window. */
export const serveReading = (request: BridgeRequest, hidden: HiddenBrowser): Promise<unknown> =>
  serve(readingOperations, request, { hidden });
