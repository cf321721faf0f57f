import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { App } from '../App/App';
import type { FileHandler } from '../import/importFiles';
import { getImageStyle } from './entryItems';
import type { LibraryPalette } from './LibraryPalette';
import { readLibrary } from './libraryText';

/** "my_icon.png" is "my icon". */
export const getTitleOfFile = (name: string): string =>
  name.slice(0, Math.max(0, name.lastIndexOf('.'))).replaceAll('_', ' ');

/** Adds the pages of a diagram, each as one entry. */
function addPages(app: App, palette: LibraryPalette, root: Element): void {
  for (const page of root.getElementsByTagName('diagram')) {
    const node = Editor.parseDiagramNode(page);
    const cells = node ? app.stringToCells(qzUtils.getXml(node)) : [];
    const bounds = app.editor.graph.getBoundingBoxFromGeometry(cells, true);
    if (bounds) palette.addCells(cells, new qzRectangle(0, 0, bounds.width, bounds.height));
  }
}

function addText(app: App, palette: LibraryPalette, data: string, mimeType: string): void {
  try {
    const text = (mimeType === 'application/pdf' && Editor.extractGraphModelFromPdf(data)) || data;
    const root = qzUtils.parseXml(text).documentElement;
    if (root.nodeName === 'qzlibrary') palette.addEntries(readLibrary(text).entries);
    else if (root.nodeName === 'qzfile') addPages(app, palette, root);
    else throw new Error(qzResources.get('notADiagramFile'));
    app.spinner.stop();
  } catch (error) {
    console.warn(error);
    app.spinner.stop();
    app.handleError({ message: qzResources.get('errorLoadingFile') });
  }
}

function addImage(app: App, palette: LibraryPalette, data: string, size: qzRectangle, title: string | null): void {
  const style = `${getImageStyle(app.sidebar!, data, 'fixed')};`;
  const cell = new qzCell('', new qzGeometry(0, 0, size.width, size.height), style);
  cell.vertex = true;
  palette.addCells([cell], size, title);
}

/** Adds images, diagrams and other libraries to a library. */
export function readDroppedFiles(app: App, palette: LibraryPalette, files: FileList, isUntitled: boolean): void {
  const handle: FileHandler = (data, type, _x, _y, width, height, name, _done, file) => {
    const add = (text: string): void => addText(app, palette, text, type);
    if (data && type.startsWith('image/')) {
      addImage(app, palette, data, new qzRectangle(0, 0, width, height), isUntitled ? null : getTitleOfFile(name));
    } else if (EditorUi.isVisioFilename(name)) app.importVisio(file, add);
    else if (app.isRemoteFileFormat(data, name)) app.convertRemotely(file, name, add);
    else add(data);
  };
  const nothing = (): void => {};
  // Pictures that carry a diagram are pictures here
  app.importFiles(files, 0, 0, null, handle, nothing, null, null, false, null, null, true);
}
