import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { goOn } from '../../../editor/ui/LongWork';
import '../writer';
import type { OutputOptions } from './drawOutput';

/** A picture of the page on view as a file. */
export interface FileOptions extends OutputOptions {
  /** The file carries the document, and opens again as the diagram. */
  isEditable?: boolean | null;
  /** The file carries only the page on view, not the whole document. */
  currentPage?: boolean | null;
  /** Other pages that nobody has touched are carried as they were stored. */
  keepsStoredText?: boolean;
}

/** The cells of an exported picture; null for all. Unless it is said, a selection is what gets exported. */
export const getExportedCells = (graph: Graph, ignoreSelection?: boolean | null): qzCell[] | null =>
  (ignoreSelection ?? graph.isSelectionEmpty()) ? null : graph.getSelectionCells();

/** As the program itself writes documents. */
const { getFileData } = EditorUi.prototype;

/**
 * The text that an editable picture carries, for `writeCopy`: the document as it is now. It remembers the size, so that it can
 * be saved as the same picture. Null for a picture that carries none.
 */
export function captureCopy(ui: EditorUi, options: FileOptions): Iterable<string> | null {
  const { isEditable, cells, currentPage, scale, border, keepsStoredText } = options;
  if (!isEditable) return null;
  const contents = { currentPage, scale, border };
  // Plug-ins may write documents in their own way
  if (!cells && ui.getFileData === getFileData) return ui.captureDocument({ ...contents, keepsStoredText });
  return [
    ui.getFileText({ ...contents, form: 'xml', ignoreSelection: !cells, uncompressed: !Editor.defaultCompressed }),
  ];
}

/** Puts the text together in steps of the running work. */
export async function writeCopy(pieces: Iterable<string> | null): Promise<string | null> {
  if (!pieces) return null;
  const written: string[] = [];
  for (const piece of pieces) {
    written.push(piece);
    await goOn(0);
  }
  return written.join('');
}
