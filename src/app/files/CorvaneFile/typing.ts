import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { CorvaneFile } from './CorvaneFile';

/** The value that a cell would get if its text was applied now. */
function getTypedValue({ cellEditor, view }: Graph, cell: qzCell): unknown {
  const state = view.getState(cell);
  const text = state && cellEditor.getTypedValue(state);
  if (text == null) return cell.value;
  if (!qzUtils.isNode(cell.value)) return text;
  const value = cell.value.cloneNode(true) as Element;
  value.setAttribute('label', text);
  return value;
}

/** Long texts take a while: drafts hold them before they are part of the diagram. */
const typing = feature<CorvaneFile>()({
  /** Writes drafts while the user types, and drops them when he takes back all that is unsaved. */
  followTyping(): void {
    const { graph } = this.ui.editor;
    this.typingListener = event => {
      if (!this.isCurrent() || !this.isEditable()) return;
      if (event instanceof Event) {
        if (!this.isTyping()) return;
        this.draftedChange = null;
        this.scheduleDraft();
      } else if (!this.isModified()) this.removeDraft();
    };
    graph.container?.addEventListener('input', this.typingListener);
    graph.addListener(qzEvent.EDITING_STOPPED, this.typingListener);
  },

  stopFollowingTyping(): void {
    const { typingListener } = this;
    this.typingListener = null;
    if (!typingListener || !this.ui.editor) return;
    const { graph } = this.ui.editor;
    graph.container?.removeEventListener('input', typingListener);
    graph.removeListener(typingListener);
  },

  isTyping(): boolean {
    const { editingCell, modified } = this.ui.editor.graph.cellEditor;
    return editingCell !== null && modified;
  },

  /** The document as it is now, with what is being typed. */
  getDraftText(): string {
    const { ui } = this;
    const { graph } = ui.editor;
    const cell = this.isTyping() ? graph.cellEditor.editingCell : null;
    const value = cell?.value;
    if (cell) cell.value = getTypedValue(graph, cell);
    try {
      if (!ui.fileNode) return ui.getFileText({ form: 'xml' });
      // The element of the page must not get a text that may still be given up
      return ui.writeDocument(ui.editor.getGraphXml(), { plain: true });
    } finally {
      if (cell) cell.value = value;
    }
  },
});

type Typing = typeof typing;
declare module './CorvaneFile' {
  interface CorvaneFile extends Typing {
    typingListener: ((event: unknown) => void) | null;
  }
}
extend(CorvaneFile, typing);
CorvaneFile.prototype.typingListener = null;
