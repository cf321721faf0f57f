import { extend, feature, wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { fitSize, isPictureAddress } from './imageCells';
import type { InsertionOptions } from './insertContents';
import { toLabel } from './textCells';

/** Puts the caret where something is dropped: the selected text, which is all of it at first, isn't meant. */
function moveCaretTo({ clientX, clientY }: DragEvent, label: HTMLElement): void {
  const place = document.caretRangeFromPoint(clientX, clientY);
  const selection = window.getSelection()!;
  if (place && label.contains(place.startContainer)) selection.setPosition(place.startContainer, place.startOffset);
  else selection.collapseToEnd();
}

const labelDrops = feature<EditorUi>()({
  /** While a label is edited, what is dropped on it becomes part of it. */
  initLabelDrops(): void {
    const { cellEditor } = this.editor.graph;
    const install = (textarea: HTMLElement): void => {
      textarea.addEventListener('dragover', event => {
        // Text of the label itself is moved by the browser.
        if (!this.isDraggingLabel) this.showDropTarget(textarea);
        event.stopPropagation();
        if (!this.isDraggingLabel) event.preventDefault();
      });
      textarea.addEventListener('dragstart', () => (this.isDraggingLabel = true));
      textarea.addEventListener('dragend', () => (this.isDraggingLabel = false));
      textarea.addEventListener('dragleave', event => this.leaveDropTarget(textarea, event));
      textarea.addEventListener('drop', event => {
        this.showDropTarget(null);
        event.stopPropagation();
        if (this.isDraggingLabel) return;
        event.preventDefault();
        if (!event.dataTransfer) return;
        const { files } = event.dataTransfer;
        const { x, y } = this.getDropPoint(event);
        moveCaretTo(event, textarea);
        if (files.length) this.insertWhileEditing(files, { x, y, askAnew: qzEvent.isControlDown(event) });
        else this.dropOnLabel(event.dataTransfer);
      });
    };
    wrap(cellEditor, 'installListeners', previous => element => {
      previous.call(cellEditor, element);
      install(element);
    });
  },

  dropOnLabel(data: DataTransfer): void {
    const { graph } = this.editor;
    const address = data.getData('text/uri-list');
    if (isPictureAddress(address)) {
      const source = decodeURI(address);
      const insert = (image: HTMLImageElement): void => {
        const { width, height } = fitSize(image.width, image.height, this.maxImageSize);
        graph.insertImage(source, width, height);
      };
      this.loadImage(source, insert, () => graph.pasteHtmlAtCaret(address));
    } else {
      const markup = this.readDroppedMarkup(data, true);
      // Links come as their addresses. Firefox gives such an address with pictures of pages, too, instead of a file.
      const isMeant = !address || (graph.cellEditor.isContentEditing() && /<img\s/.test(markup));
      graph.pasteHtmlAtCaret((isMeant && markup) || toLabel(data.getData('text/plain'), true));
    }
  },

  /**
   * Adds pictures to the label that is being edited. What it can't hold comes onto the page, where `place` says: documents,
   * and pictures beside a plain text or the markup of a label.
   */
  insertWhileEditing(files: ArrayLike<File>, place: InsertionOptions = {}): void {
    const { cellEditor } = this.editor.graph;
    const holdsPictures = cellEditor.isContentEditing() && !cellEditor.codeViewMode;
    const isForLabel = (file: File): boolean => holdsPictures && file.type.startsWith('image/');
    const all = Array.from(files);
    const [pictures, others] = [all.filter(isForLabel), all.filter(file => !isForLabel(file))];
    if (pictures.length) this.importIntoLabel(pictures, place.askAnew);
    if (others.length) this.insertFiles(others, place);
  },

  importIntoLabel(files: File[], askAnew = false): void {
    this.insertFiles(files, {
      x: 0,
      y: 0,
      handle: (data, _type, _x, _y, width, height) => this.editor.graph.insertImage(data, width, height),
      finish: () => {},
      askAnew,
      ignoreEmbeddedXml: true,
    });
  },
});

type LabelDrops = typeof labelDrops;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends LabelDrops {
    /** The user drags text out of the label that is being edited. */
    isDraggingLabel: boolean;
  }
}
extend(EditorUi, labelDrops);
EditorUi.prototype.isDraggingLabel = false;

wrap(
  EditorUi.prototype,
  'initCanvasDrops',
  previous =>
    function () {
      previous.call(this);
      this.initLabelDrops();
    },
);
