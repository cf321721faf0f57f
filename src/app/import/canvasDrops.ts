/*
 * Inserts what is dragged onto the diagram at the place where it is dropped. The drop listener
 * hands the event to dropOnCanvas, which tries files first, then a diagram in the dragged data,
 * and leaves the rest to dropText. Keys change the result: Shift opens files instead of inserting
 * them, Alt ignores the drop point, and Ctrl is passed on to the methods that insert. The
 * listeners are added once initCanvas has run, and only where the browser supports files.
 */
import { extend, feature, wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { canBeDropped } from './dropFrame';
import { isPictureAddress } from './imageCells';

/** The picture, link or listing that dropped markup consists of; else all of it. */
function findSubject(html: string): { text: string; isPicture: boolean } {
  const { body } = new DOMParser().parseFromString(Graph.sanitizeHtml(html), 'text/html');
  const all = (body.textContent ?? '').trim();
  // An element counts only if it is the single one of its name and holds all the text. A link
  // "Site" alone passes; in "See Site" the link's text differs from the whole, so the markup is
  // kept. An image has no text, so any text beside it rules it out.
  const only = (name: string): Element | null => {
    const found = body.querySelectorAll(name);
    return found.length === 1 && (found[0].textContent ?? '').trim() === all ? found[0] : null;
  };
  const image = only('img');
  if (image) {
    const source = image.getAttribute('src') ?? image.getAttribute('srcset') ?? '';
    return { text: source, isPicture: !isPictureAddress(source) };
  }
  // Browsers also offer text without any format as markup.
  const whole = body.childElementCount > 0 ? html : all;
  // A link without href falls through to the listing, and then to the whole markup.
  return { text: only('a')?.getAttribute('href') ?? only('pre')?.textContent ?? whole, isPicture: false };
}

const canvasDrops = feature<EditorUi>()({
  /** What is dragged onto the diagram is inserted where it is dropped. */
  initCanvasDrops(): void {
    const { graph } = this.editor;
    const { container } = graph;
    if (!container || !Graph.fileSupport) return;
    // Browsers fire drop only where dragover was cancelled. A locked diagram consumes the event
    // too, but isn't highlighted as a target.
    container.addEventListener('dragover', event => {
      if (!canBeDropped(event)) return;
      if (graph.isEnabled()) this.showDropTarget(this.diagramContainer);
      qzEvent.consume(event);
    });
    container.addEventListener('dragleave', event => this.leaveDropTarget(this.diagramContainer, event));
    container.addEventListener('drop', event => {
      this.showDropTarget(null);
      // Consumed before the check for a locked diagram, or else the browser could open the dropped
      // file in place of the editor.
      qzEvent.consume(event);
      if (!graph.isEnabled()) return;
      this.tryAndHandle(() => this.dropOnCanvas(event));
      container.focus({ preventScroll: true });
    });
  },

  getDropPoint(event: DragEvent): qzPoint {
    const { graph } = this.editor;
    const { scale, translate } = graph.view;
    const { x, y } = qzUtils.convertPoint(graph.container!, event.clientX, event.clientY);
    // Turns a place in the container into one in the diagram. With x at 300, a scale of 2 and a
    // translation of 20, the result is 300 / 2 - 20 = 130.
    return new qzPoint(x / scale - translate.x, y / scale - translate.y);
  },

  dropOnCanvas(event: DragEvent): void {
    const data = event.dataTransfer;
    if (!data) return;
    const [isShift, isAlt] = [qzEvent.isShiftDown(event), qzEvent.isAltDown(event)];
    if (data.files.length) {
      if (isShift && urlParams.embed !== '1') {
        // Only a blank file with nothing to undo is given up here, so no work is lost.
        if (this.isBlankFile() && !this.editor.undoManager.canUndo()) this.fileLoaded(null);
        this.openFiles(data.files, true);
        return;
      }
      const point = isAlt ? null : this.getDropPoint(event);
      const isCtrl = qzEvent.isControlDown(event);
      // With Alt, x and y are undefined and insertFiles gets no place. Shift arrives here only in
      // embedded pages, where it can't open files and sets ignoreEmbeddedXml instead.
      this.insertFiles(data.files, {
        x: point?.x,
        y: point?.y,
        askAnew: isCtrl,
        ignoreEmbeddedXml: isShift,
        event,
      });
      return;
    }
    const point = isAlt ? new qzPoint() : this.getDropPoint(event);
    const diagram = this.extractGraphModelFromEvent(event);
    if (diagram) this.insertInContainers(() => this.importXml(diagram, point.x, point.y, true));
    else this.dropText(data, point, qzEvent.isControlDown(event));
  },

  dropText(data: DataTransfer, { x, y }: qzPoint, isCtrl: boolean): void {
    const insert = (text: string, isPicture = false, resize = false): void =>
      this.insertInContainers(() => this.insertTextAt(text, x, y, true, isPicture, false, resize, isCtrl));
    const html = this.readDroppedMarkup(data);
    const address = data.getData('text/uri-list');
    if (html) {
      const { text, isPicture } = findSubject(html);
      // The length is that of the source text, so large pictures contained in the markup lead to
      // the question about resizing.
      if (isPicture && text.length > this.resampleThreshold) {
        this.confirmImageResize(resize => insert(text, true, resize), isCtrl);
      } else insert(text, isPicture, true);
    } else if (isPictureAddress(address)) {
      // The picture is loaded first because placePicture needs its size. If that fails, the
      // address is inserted as text.
      this.loadImage(
        decodeURI(address),
        image => this.placePicture(address, x, y, image.width, image.height),
        () => insert(address),
      );
    } else insert(data.getData('text/plain') || address);
  },
});

type CanvasDrops = typeof canvasDrops;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends CanvasDrops {}
}
extend(EditorUi, canvasDrops);

wrap(
  EditorUi.prototype,
  'initCanvas',
  previous =>
    function () {
      previous.call(this);
      this.initCanvasDrops();
    },
);
