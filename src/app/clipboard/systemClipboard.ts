import { extend, feature, wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { readClipboard } from '../../editor/ui/readClipboard';
import { decodeDiagram } from './pasting';

/**
 * Goes to the clipboard beside the text of copied cells and tells which copy it is. As long as it is there, the window
 * that has copied them needn't fetch and decode the text, which takes long for thousands of cells.
 */
const copyMark = 'application/x-kestle-copy';

/** Browsers put the address of a copied picture beside it, which may be one that only their page can read. */
function isPictureOfPage(html: string): boolean {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  const [picture, ...others] = body.querySelectorAll('img');
  return !!picture && !others.length && !body.textContent?.trim() && !picture.src.startsWith('data:');
}

/** Whether something else than the picture is to be pasted. Programs that also offer text mean the text. */
function hasText(data: DataTransfer, graph: Graph): boolean {
  // Plain labels take nothing else: a picture that only comes with markup would vanish.
  if (graph.isEditing() && !graph.cellEditor.isContentEditing()) return data.getData('text/plain') !== '';
  const isOffered = data.types.some(type => type.startsWith('text/'));
  return isOffered && (graph.isEditing() || !isPictureOfPage(data.getData('text/html')));
}

/** A picture that comes as a file. */
function findPicture(data: DataTransfer | null, graph: Graph): File | null {
  const item = data && [...data.items].find(({ kind }) => kind === 'file');
  return item && !hasText(data, graph) ? item.getAsFile() : null;
}

/** Keys for the clipboard: the browser brings and takes the data with its events, without asking the user. */
const systemClipboard = feature<EditorUi>()({
  installNativeClipboardHandler(): void {
    // Not in the page, where the browser would lay out the text of a large diagram
    this.pasteArea = document.createElement('div');
  },

  /** Pictures that are pasted go into the diagram, or into the label that is being edited. */
  installImagePasteHandler(): void {
    this.editor.graph.container?.addEventListener('paste', event => this.pasteImage(event));
  },

  pasteImage(event: ClipboardEvent): void {
    const { graph } = this.editor;
    const file = qzEvent.isConsumed(event) ? null : findPicture(event.clipboardData, graph);
    if (!file || !graph.isEnabled()) return;
    if (graph.isEditing()) this.insertWhileEditing([file]);
    else {
      const { x, y } = graph.getInsertPoint();
      this.insertFiles([file], { x, y });
    }
    qzEvent.consume(event);
  },

  /** The same for menus, which get no event. False when there is no picture, or none that may be read. */
  async pastePicture(place?: qzPoint | null): Promise<boolean> {
    try {
      const [item] = await readClipboard();
      const type = item?.types.find(type => type.startsWith('image/'));
      if (!type) return false;
      const file = new File([await item.getType(type)], 'image', { type });
      const { x, y } = place ?? this.editor.graph.getInsertPoint();
      this.insertFiles([file], { x, y });
      return true;
    } catch {
      return false;
    }
  },

  copyForEvent(event: ClipboardEvent, isCut: boolean): void {
    const { graph } = this.editor;
    const area = this.pasteArea!;
    let xml: string;
    this.isCopyingForEvent = true;
    try {
      xml = this.copyCells(area, isCut);
    } finally {
      this.isCopyingForEvent = false;
    }
    this.lastCopy = { mark: Editor.guid(), xml };
    event.clipboardData?.setData('text/plain', area.textContent ?? '');
    event.clipboardData?.setData(copyMark, this.lastCopy.mark);
    area.textContent = '';
    graph.container?.focus({ preventScroll: true });
  },

  pasteForEvent(event: ClipboardEvent): void {
    const area = this.pasteArea!;
    this.pasteImage(event);
    if (qzEvent.isConsumed(event)) return;
    const { lastCopy } = this;
    const mark = event.clipboardData?.getData(copyMark);
    if (mark && mark === lastCopy?.mark && this.pasteDiagram(event, lastCopy.xml)) return;
    const text = event.clipboardData?.getData('text/plain') ?? '';
    if (this.pasteDiagram(event, decodeDiagram(text))) return;
    this.pasteCells(event, area, true, true);
    if (qzEvent.isConsumed(event)) return;
    area.textContent = text;
    this.pasteCells(event, area, false, true);
  },
});

type SystemClipboard = typeof systemClipboard;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends SystemClipboard {
    /** Holds what is copied, and plain text that is pasted. */
    pasteArea: HTMLElement | null;
    lastCopy: { mark: string; xml: string } | null;
    /** The cells that are being copied go to the system's clipboard with an event. */
    isCopyingForEvent: boolean;
  }
}
extend(EditorUi, systemClipboard);
EditorUi.prototype.pasteArea = null;
EditorUi.prototype.lastCopy = null;
EditorUi.prototype.isCopyingForEvent = false;

wrap(
  EditorUi.prototype,
  'initClipboard',
  previous =>
    function () {
      previous.call(this);
      this.installNativeClipboardHandler();
      this.installImagePasteHandler();
    },
);

EditorUi.prototype.useClipboard = function (name, event) {
  if (name === 'paste') this.pasteForEvent(event);
  else this.copyForEvent(event, name === 'cut');
};
