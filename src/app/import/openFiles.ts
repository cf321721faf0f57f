import { extend, feature } from '../../core/compose';
import { transaction } from '../../core/model/transaction';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { doLongWork, GivenUp, runLongWork } from '../../editor/ui/LongWork';
import type { App } from '../App/App';
import { LocalFile } from '../files/LocalFile';
import { findForeignFormat, getConvertedName } from './documentFormats';
import { explainFailure } from './explainFailure';
import { isLibrary, readContent, toPlainContent } from './fileContents';
import { whenFree } from './whenFree';

const openFiles = feature<EditorUi>()({
  /** Opens files of the machine, each as a document of its own. */
  openFiles(files: ArrayLike<File>, temp = false): void {
    const given = Array.from(files);
    const read = (): Promise<PromiseSettledResult<string>[]> => Promise.allSettled(given.map(readContent));
    const open = (contents: PromiseSettledResult<string>[]): void => {
      for (const [i, file] of given.entries()) {
        const content = contents[i];
        if (content.status === 'rejected') this.showFailure(file.name, '', content.reason);
        else {
          const fail = (error: unknown): void => this.showFailure(file.name, content.value, error);
          this.tryAndHandle(() => this.openFileHandle(content.value, file.name, file, temp), fail);
        }
      }
    };
    whenFree(this, () => runLongWork(this, 'loading', read, open));
  },

  /** Opens the content of a file: a data URI of pictures and PDF documents, else the text. */
  openFileHandle(
    data: string,
    name: string,
    file: File,
    temp = false,
    fileHandle?: FileSystemFileHandle | null,
    editable?: boolean | null,
  ): void {
    if (!name) return;
    const openLibrary = (text: string): void => {
      this.spinner.stop();
      this.openDocumentForLibrary(temp);
      this.openLibrary(text, name);
    };
    const format = findForeignFormat(this, { name, data });
    if (!format) {
      if (isLibrary(data)) openLibrary(data);
      else this.openDocument(data, this.getDocumentName(name), file, temp, fileHandle, editable);
      return;
    }
    const use = (text: string): void => {
      if (isLibrary(text)) openLibrary(text);
      else this.openLocalFile(text, getConvertedName(name), temp);
    };
    const convert = (): Promise<string> => format.convert(this, { name, data, getFile: async () => file });
    whenFree(this, () => {
      doLongWork(this, 'loading', convert)
        .then(use)
        .catch(error => this.showFailure(name, data, error));
    });
  },

  /** Tells why a file couldn't be opened. Without an error, or having given up, the user knows that already. */
  showFailure(name: string, data: string, error: unknown): void {
    if (!error || error instanceof GivenUp) return;
    this.handleError(explainFailure(name, toPlainContent(data), error), qzResources.get('errorLoadingFile'));
  },

  /** Documents inside of pictures that can't be written again get the name of a plain one. */
  getDocumentName(name: string): string {
    const isReplaced = /\.pdf$/i.test(name) || (!this.useCanvasForExport && /\.png$/i.test(name));
    const base = isReplaced ? name.slice(0, -4) : name;
    return !isReplaced || /\.kestle$/i.test(base) ? base : `${base}.kestle`;
  },

  openDocument(
    data: string,
    title: string,
    file: File,
    temp: boolean,
    fileHandle?: FileSystemFileHandle | null,
    editable?: boolean | null,
  ): void {
    this.spinner.stop();
    if (file.type.startsWith('image/png')) {
      const diagram = Editor.extractGraphModelFromPng(data) ?? '';
      this.openLocalFile(diagram, title, temp, fileHandle, fileHandle && file, editable);
    } else if (file.type === 'application/pdf') {
      // The diagram doesn't get the file's handle: the PDF itself is never written.
      this.openLocalFile(Editor.extractGraphModelFromPdf(data) ?? '', title, true, null, null, editable);
    } else {
      this.openLocalFile(data, title, temp, fileHandle, fileHandle && file, editable);
    }
  },

  /** Opens a text as a document: here, or in a window of its own where this one has a document already. */
  openLocalFile(
    data: string | null,
    name?: string | null,
    temp = false,
    fileHandle?: FileSystemFileHandle | null,
    desc?: unknown,
    editable?: boolean | null,
  ): void {
    if (!data) throw new Error(qzResources.get('notADiagramFile'));
    const app = this as unknown as App;
    const current = this.getCurrentFile();
    const open = (): void => {
      if (!name && current && this.isDiagramEmpty()) {
        this.fillDiagram(data);
        return;
      }
      this.fileLoaded(new LocalFile(this, data, name || this.defaultFilename, temp, fileHandle, desc, editable));
    };
    const openHere = (): void => app.whenDiscardable(open);
    const isHere = !current || this.isBlankFile() || !!fileHandle || this.isStandaloneApp();
    if (isHere) openHere();
    else app.openInOwnWindow(data, name ?? null, temp, openHere);
  },

  /** Shows a diagram in the place of the empty one, in one step of the history. */
  fillDiagram(data: string): void {
    const { editor } = this;
    const { graph } = editor;
    const node = qzUtils.parseXml(data).documentElement;
    transaction(graph.model, () => {
      if (node.nodeName === 'qzGraphModel') editor.setGraphXml(node);
      else this.importXml(data, 0, 0, false, true);
    });
    graph.selectAll();
  },
});

type OpenFiles = typeof openFiles;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends OpenFiles {}
}
extend(EditorUi, openFiles);
