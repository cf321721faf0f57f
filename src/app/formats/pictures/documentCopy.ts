import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import type { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import '../writer';
import type { OutputOptions } from './drawOutput';

/** A picture of the page on view as a file. */
export interface FileOptions extends OutputOptions {
  /** The file carries the document, and opens again as the diagram. */
  isEditable?: boolean | null;
  /** The file carries only the page on view, not the whole document. */
  currentPage?: boolean | null;
}

/** The cells of an exported picture; null for all. Unless it is said, a selection is what gets exported. */
export const getExportedCells = (graph: Graph, ignoreSelection?: boolean | null): qzCell[] | null =>
  (ignoreSelection ?? graph.isSelectionEmpty()) ? null : graph.getSelectionCells();

/**
 * The text that an editable picture carries: the document as it is now. It remembers the size, so that it can be saved as the
 * same picture. Null for a picture that carries none.
 */
export function getCopy(ui: EditorUi, options: FileOptions): string | null {
  const { isEditable, cells, currentPage, scale, border } = options;
  if (!isEditable) return null;
  const contents = { currentPage, scale, border, ignoreSelection: !cells };
  return ui.getFileText({ ...contents, form: 'xml', uncompressed: !Editor.defaultCompressed });
}
