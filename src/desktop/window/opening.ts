import { App } from '../../app/App';
import type { RecentEntry } from '../../app/App/recentFiles';
import { DesktopLibrary } from '../../app/files/DesktopLibrary';
import { LocalFile } from '../../app/files/LocalFile';
import { LocalLibrary } from '../../app/files/LocalLibrary';
import { getConvertedName } from '../../app/import/documentFormats';
import { isLibrary } from '../../app/import/fileContents';
import { whenFree } from '../../app/import/whenFree';
import { extend, feature, wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { DamagedFileError } from '../../editor/ui/DamagedFileError';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { doLongWork, GivenUp } from '../../editor/ui/LongWork';
import { requestSync } from './bridge';
import { explainReadFault } from './fileFaults';
import { getLastFolder, rememberFolder } from './lastFolders';
import { baseName, findCopiedName } from './readDiagram';
import { type ReadResult, readGraphFile, releaseDraftOf } from './readGraphFile';

/** Open dialogs know these kinds of files. */
const openFilters = {
  kestleDiagrams: ['kestle', 'xml', 'png', 'svg', 'html'],
  vsdxDocuments: ['vsdx'],
  vsdDocuments: ['vsd'],
  allFiles: ['*'],
};

/** What our own web pages hold: a diagram, the script that shows it or the picture that leads to the editor. */
const ownElements = '.qzgraph, script, a:has(> img:only-child)';

/**
 * Whether saving the diagram there would wipe out a web page: one that holds more than one of our diagrams, or has the
 * short ending, under which diagrams are written as plain text.
 */
function isArticle(name: string, text: string): boolean {
  if (/\.htm$/i.test(name)) return true;
  if (!/\.html$/i.test(name)) return false;
  const { body } = new DOMParser().parseFromString(text, 'text/html');
  const others = [...body.childNodes].filter(node =>
    node instanceof Element ? !node.matches(ownElements) : node instanceof Text && node.data.trim() !== '',
  );
  return others.length > 0 || body.querySelectorAll('.qzgraph').length > 1;
}

interface StartArguments {
  args?: string[] | null;
  create?: boolean;
  /** A file that is gone must not come back as an empty one. */
  mustExist?: boolean;
  /** Handed over by another window. */
  handedOver?: { data: string; title: string };
}

const opening = feature<App>()({
  /** Does what the program was started for. */
  loadArgs({ args, create, mustExist, handedOver }: StartArguments): void {
    const path = args?.[0];
    if (path && !path.startsWith('-')) {
      this.hideDialog();
      this.openPath(path, mustExist);
    } else if (handedOver) {
      this.hideDialog();
      this.fileLoaded(new LocalFile(this, handedOver.data, handedOver.title, true));
    } else if (create) {
      this.openCreated(new LocalFile(this, this.emptyDiagramXml, 'Untitled document'));
    } else {
      this.checkDrafts();
    }
  },

  /** Opens a file, or the unsaved work of one that is gone; another path without a file becomes a new one there. */
  async openPath(path: string, mustExist = false): Promise<void> {
    const known = this.getCurrentFile()?.lastChanged;
    try {
      const result = await this.readWhenFree(path);
      this.showUnlessKept(result, known, () => this.showResult(result));
    } catch (error) {
      if (error instanceof GivenUp) this.restoreHash();
      else if ((error as NodeJS.ErrnoException).code === 'ENOENT' && !mustExist) this.createAtPath(path);
      else this.reportUnreadable(error, () => this.restoreHash());
    }
  },

  /**
   * Shows a file that has been chosen and read. The window can be used meanwhile: where the open document has been changed
   * since then, the user may want to keep it.
   */
  showUnlessKept(result: ReadResult, lastChanged: Date | null | undefined, show: () => void): void {
    this.applyTypedText();
    const file = this.getCurrentFile();
    if (!file?.isModified() || file.lastChanged === lastChanged) show();
    else this.confirmDiscarding(show, () => releaseDraftOf(result));
  },

  /** Reads a file, after an export that still runs. */
  async readWhenFree(path: string): Promise<ReadResult> {
    await new Promise<void>(resolve => whenFree(this, resolve));
    return doLongWork(this, 'loading', () => readGraphFile(this, path));
  },

  /** Tells why a file can't be opened. The system's own errors are in English. */
  reportUnreadable(error: unknown, goOn?: () => void): void {
    const title = qzResources.get('cannotOpenFile');
    const message = explainReadFault(error);
    if (message) this.handleError({ message }, title, goOn);
    else if ((error as NodeJS.ErrnoException).code) this.handleError({ message: title }, null, goOn);
    else this.handleError(error, title, goOn);
  },

  /** Shows what a file holds: a document in this window, a shape library in the sidebar. */
  showResult(result: ReadResult): void {
    if (isLibrary(result.data)) {
      this.openDocumentForLibrary(true);
      this.showLibrary(this.createLibrary(result));
      return;
    }
    this.fileLoaded(this.createLocalFile(result), false, () => this.showLoss(result));
  },

  showLoss({ loss }: ReadResult): void {
    if (loss) this.handleError(new DamagedFileError(`${loss.message} ${qzResources.get('restIsOpen')}`));
  },

  createLibrary({ data, fileObject, stat, isConverted, loss }: ReadResult): LocalLibrary {
    const copiedName = findCopiedName(fileObject.path);
    if (!isConverted && !loss && !copiedName) return new DesktopLibrary(this, data, fileObject, stat);
    const library = new LocalLibrary(this, data, getConvertedName(copiedName ?? fileObject.name, 'xml'));
    library.sourcePath = fileObject.path;
    return library;
  },

  createLocalFile(result: ReadResult): LocalFile {
    const { data, fileObject, stat, storedData, draftId, isWritable, isOutdated, isConverted, loss } = result;
    // What was a file of another kind, or held more, is a new document: saving it must not replace that file.
    const copiedName = findCopiedName(fileObject.path);
    const name = copiedName ?? fileObject.name;
    // Drafts hold the diagram only, whatever the form of the file.
    const isForeign = isConverted || loss || (storedData === null && isArticle(name, data));
    if (isForeign || copiedName) {
      const document = new LocalFile(this, data, isForeign ? getConvertedName(name) : name, true);
      document.sourcePath = fileObject.path;
      return document;
    }
    const file = new LocalFile(this, data, '');
    file.fileObject = fileObject;
    file.stat = stat;
    file.draftId = draftId;
    if (!isWritable) file.editable = false;
    if (storedData !== null) {
      file.setShadowData(storedData);
      file.setModified(true);
      file.inConflictState = !!isOutdated;
    }
    return file;
  },

  createAtPath(path: string): void {
    const file = new LocalFile(this, this.emptyDiagramXml, baseName(path));
    file.fileObject = { path, name: baseName(path), type: 'utf-8' };
    // Nothing is there before it has been written.
    file.setModified(true);
    this.openCreated(file, { replace: true, done: () => this.saveFile() });
  },

  /** Lets the user choose a file, and reads it; null when he gives that up. */
  async chooseDocument(title = qzResources.get('open')): Promise<ReadResult | null> {
    const [path] = await requestSync<string[]>({
      action: 'showOpenDialog',
      title,
      defaultPath: `${await getLastFolder('open')}/`,
      filters: Object.entries(openFilters).map(([key, extensions]) => ({ name: qzResources.get(key), extensions })),
      properties: ['openFile'],
    });
    if (!path) return null;
    await rememberFolder('open', path);
    return this.readWhenFree(path).catch(error => {
      if (error instanceof GivenUp) return null;
      throw error;
    });
  },
});

type Opening = typeof opening;
declare module '../../app/App/App' {
  interface App extends Opening {}
}
extend(App, opening);

/** The windows can't reach each other, but the main process can hand a document to a new one. */
App.prototype.openInOwnWindow = function (data, title) {
  desktop.sendMessage('openDocument', { data, title: title ?? this.defaultFilename });
};

App.prototype.pickFile = async function () {
  this.whenDiscardable(async () => {
    const known = this.getCurrentFile()?.lastChanged;
    try {
      const result = await this.chooseDocument();
      if (!result) return;
      this.showUnlessKept(result, known, () => {
        this.hideDialog();
        this.showResult(result);
      });
    } catch (error) {
      this.reportUnreadable(error);
    }
  });
};

App.prototype.pickLibrary = async function () {
  try {
    const result = await this.chooseDocument(qzResources.get('openLibrary'));
    if (!result) return;
    this.showLibrary(this.createLibrary(result));
  } catch (error) {
    this.reportUnreadable(error);
  }
};

App.prototype.openRecentEntry = function (entry: RecentEntry) {
  this.whenDiscardable(() => this.loadArgs({ args: [entry.id], mustExist: true }));
};

wrap(
  App.prototype,
  'load',
  previous =>
    function () {
      previous.call(this);
      desktop.registerMsgListener('args-obj', args => this.loadArgs(args));
      desktop.sendMessage('app-load-finished');
    },
);

const names = feature<EditorUi>()({
  /** A file name that the editor knows how to open again. */
  normalizeFilename(title: string, defaultExtension = 'kestle'): string {
    const isKnown = Editor.diagramFileTypes.some(({ extension }) => title.endsWith(`.${extension}`));
    return isKnown ? title : `${title}.${defaultExtension}`;
  },
});

type Names = typeof names;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Names {}
}
extend(EditorUi, names);
