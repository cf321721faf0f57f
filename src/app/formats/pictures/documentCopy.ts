import { Editor } from '../../../editor/ui/Editor';
import type { EditorUi } from '../../../editor/ui/EditorUi';

interface CopyOptions {
  /** False for the selected cells only. */
  isWhole: boolean;
  currentPage?: boolean | null;
  /** Remembered in the copy, so that it can be saved as the same picture again. */
  scale?: number | null;
  border?: number | null;
}

/** The text of the document that an editable picture carries. */
export const getDocumentCopy = (ui: EditorUi, { isWhole, currentPage, scale, border }: CopyOptions): string =>
  ui.getFileData(
    true,
    null,
    null,
    null,
    isWhole,
    currentPage,
    null,
    null,
    null,
    !Editor.defaultCompressed,
    null,
    scale,
    border,
  );
