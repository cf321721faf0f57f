import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzClipboard } from '../../core/util/qzClipboard';
import { Editor } from '../../editor/ui/Editor';
import { getCopiedXml, noteCut } from '../../editor/ui/EditorUi/clipboard';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { unlessGivenUp } from '../../editor/ui/LongWork';
import { runExport, tellMissing } from '../export/exportTask';
import { drawCanvas } from '../formats/pictures/canvasExport';

/** Free space around copied pictures, and how many times more pixels than the diagram they have, so that they stay sharp. */
const pictureBorder = 10;
const pictureScale = 4;

const copying = feature<EditorUi>()({
  /**
   * Puts the selection into an element, as text that survives every program, and selects it there. Returns the diagram
   * that the text stands for.
   */
  copyCells(elt: HTMLElement, isCut = false): string {
    const { graph } = this.editor;
    let xml = '';
    if (graph.isSelectionEmpty()) {
      elt.textContent = '';
    } else {
      const cells = qzClipboard.copy(graph, graph.getCellsForClipboard(isCut));
      xml = getCopiedXml();
      elt.textContent = encodeURIComponent(xml);
      // The next copy lands beside these cells, or where they were.
      this.rememberPaste(isCut ? null : xml);
      if (isCut) {
        const deleted = graph.getDeletableCells(cells);
        noteCut(graph, deleted);
        graph.deleteCells(deleted, false);
      }
    }
    elt.focus({ preventScroll: true });
    document.getSelection()?.selectAllChildren(elt);
    return xml;
  },

  /** Puts the selection on the clipboard of the system and returns its cells; null when there is nothing to copy. */
  copyXml(isCut = false): qzCell[] | null {
    const { graph } = this.editor;
    if (!Editor.enableNativeCipboard || graph.isSelectionEmpty()) return null;
    const cells = qzClipboard.copy(graph, graph.getCellsForClipboard(isCut));
    if (isCut) noteCut(graph, cells);
    const xml = getCopiedXml();
    // Where the browser refuses, the cells can still be pasted in this window.
    this.writeTextToClipboard(xml, () => {});
    this.rememberPaste(isCut ? null : xml);
    return cells;
  },

  /** What was copied or pasted last. Pasting it again lands a step further each time. */
  rememberPaste(xml: string | null): void {
    const { graph } = this.editor;
    graph.lastPasteXml = xml;
    graph.pasteCounter = 0;
  },

  /** Puts a picture of the cells, or of the whole diagram, on the clipboard. It carries the diagram text. */
  copyImage(cells?: qzCell[] | null, xml?: string | null, scale = pictureScale): void {
    if (!navigator.clipboard || typeof ClipboardItem === 'undefined') return;
    // Held keys ask again while the picture is drawn.
    if (this.spinner.active) return;
    const { editor } = this;
    const picture = { scale, border: pictureBorder, cells: cells?.length ? cells : null };
    const copy = async (): Promise<string[]> => {
      const options = { imageCache: this.getImageCache() };
      const { canvas, root, missing } = await unlessGivenUp(drawCanvas(editor, editor.graph, picture, options));
      const uri = this.createImageDataUri(canvas, xml ?? null, 'png');
      // Texts show the picture as large as the diagram is
      const [width, height] = ['width', 'height'].map(name => Math.round(Number(root.getAttribute(name)) / scale));
      // Large pictures take seconds to arrive, and who pastes before would get what was copied earlier.
      await this.writeImageToClipboard(uri, width, height, error => this.handleError(error));
      return missing;
    };
    runExport(this, copy, missing => tellMissing(this, missing, () => {}));
  },
});

type Copying = typeof copying;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Copying {}
}
extend(EditorUi, copying);
