/*
 * Turns the content of one file into cells of the diagram. Data with an image type becomes a
 * picture cell, or the diagram that a PNG carries. Anything else is first matched against the
 * foreign formats, whose converters answer later, and is otherwise taken as a library, a diagram
 * or plain text. Diagram text goes through `importXml`, and libraries are opened without giving
 * cells.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { findForeignFormat } from './documentFormats';
import { explainFailure, explainFileFailure } from './explainFailure';
import { isBinary, isLibrary } from './fileContents';
import { insertImageCell } from './imageCells';

type Done = ((cells?: qzCell[] | null) => void) | null;

const importFile = feature<EditorUi>()({
  /** Inserts the content of one file. Cells that come at once are returned; `done` gets them in any case. */
  importFile(
    data: string,
    mimeType: string,
    x: number,
    y: number,
    width: number,
    height: number,
    filename: string,
    done?: Done,
    file?: File | null,
    crop?: boolean | null,
    ignoreEmbeddedXml = false,
    evt?: Event | null,
  ): qzCell[] | null {
    // A default value would catch only undefined, and callers may pass null as well. Besides
    // cropping, the flag decides whether pictures snap to the grid below.
    crop ??= true;
    const { graph } = this.editor;
    const addAsPages = !!evt && qzEvent.isControlDown(evt);
    const insert = (xml: string): qzCell[] => {
      // `importXml` is told to rethrow, so that the message can name the file. The empty array
      // lets `done` be called after a failure, too.
      try {
        return this.importXml(xml, x, y, crop, true, addAsPages);
      } catch (error) {
        this.handleError(explainFileFailure(filename, data, error));
        return [];
      }
    };
    const finish = (cells: qzCell[] | null): qzCell[] | null => {
      done?.(cells);
      return cells;
    };
    const use = (text: string): qzCell[] | null => {
      if (!isLibrary(text)) return finish(insert(text));
      this.openLibrary(text, filename);
      return finish(null);
    };
    if (mimeType.startsWith('image')) {
      const isPng = mimeType.startsWith('image/png') && !ignoreEmbeddedXml;
      const diagram = isPng ? Editor.extractGraphModelFromPng(data) : null;
      if (diagram) return finish(insert(diagram));
      const isSnapped = crop && graph.isGridEnabled();
      const place = isSnapped ? { x: graph.snap(x), y: graph.snap(y) } : { x, y };
      return finish([insertImageCell(graph, data, { ...place, width, height })]);
    }
    const insertAsText = (isPage: boolean): qzCell[] | null => {
      // Diagram text is tried first, and only what is neither that nor binary ends as a text cell.
      if (this.isCompatibleString(data)) return finish(insert(data));
      // Checked before control characters are taken out.
      if (!isBinary(data)) {
        return finish(this.insertTextAt(this.validateFileData(data), x, y, true, false, crop, false, isPage));
      }
      this.handleError({ message: `${filename}: ${qzResources.get('formatNotSupported')}` });
      return finish(null);
    };
    const format = findForeignFormat(this, { name: filename, data });
    if (!format) return isLibrary(data) ? use(data) : insertAsText(addAsPages);
    format.convert(this, { name: filename, data, getFile: async () => file ?? new Blob([data]) }).then(use, error => {
      if (error) this.handleError(explainFailure(filename, data, error));
      else finish(null);
    });
    // The conversion hasn't settled yet, so its cells can reach the caller only through `done`.
    return null;
  },
});

type ImportFile = typeof importFile;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ImportFile {}
}
extend(EditorUi, importFile);
