import { extend, feature, wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { fitSize, isPictureAddress } from './imageCells';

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
      textarea.addEventListener('dragleave', () => this.showDropTarget(null));
      textarea.addEventListener('drop', event => {
        this.showDropTarget(null);
        event.stopPropagation();
        if (this.isDraggingLabel) return;
        event.preventDefault();
        if (!event.dataTransfer) return;
        this.dropOnLabel(event.dataTransfer, qzEvent.isControlDown(event));
        // A label can't hold documents: they come onto the page.
        const documents = [...event.dataTransfer.files].filter(file => !file.type.startsWith('image/'));
        const { x, y } = this.getDropPoint(event);
        if (documents.length) this.insertFiles(documents, { x, y });
      });
    };
    wrap(cellEditor, 'installListeners', previous => element => {
      previous.call(cellEditor, element);
      install(element);
    });
  },

  dropOnLabel(data: DataTransfer, isCtrl: boolean): void {
    const { graph } = this.editor;
    const address = data.getData('text/uri-list');
    if (data.files.length) this.importIntoLabel(data.files, isCtrl);
    else if (isPictureAddress(address)) {
      const source = decodeURI(address);
      this.loadImage(source, image => {
        const { width, height } = fitSize(image.width, image.height, this.maxImageSize);
        graph.insertImage(source, width, height);
      });
    } else graph.pasteHtmlAtCaret((!address && data.getData('text/html')) || data.getData('text/plain'));
  },

  /** Adds pictures to the label that is being edited. */
  importIntoLabel(files: ArrayLike<File>, askAnew = false): void {
    this.insertFiles(files, {
      x: 0,
      y: 0,
      handle: (data, _type, _x, _y, width, height) => this.editor.graph.insertImage(data, width, height),
      finish: () => {},
      accepts: file => file.type.startsWith('image/'),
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
