/*
 * Lets elements of the window take dropped files, diagrams and addresses, as methods added to
 * `EditorUi`. Every drag event first passes the checks in `addFileDropHandler`, which leave it to
 * a text field, ignore it or refuse it. What remains shows or hides the drop target, and a drop
 * ends in `dropOnWindow`. That tries files first, then a diagram in the event, then the text or
 * address, and stops at the first that fits.
 */
import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { editedText } from '../../editor/ui/EditorKeyHandler';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { canBeDropped } from './dropFrame';

const isEmbedded = (): boolean => urlParams.embed === '1';

/** Text fields take dropped text themselves. */
const isForField = (event: DragEvent): boolean =>
  !event.dataTransfer?.types.includes('Files') &&
  !!(event.target as Element | null)?.closest?.(`input, textarea, ${editedText}`);

/** The text of dropped data. Markup with a picture stands for the address of the picture. */
function findValue(data: DataTransfer): string {
  // An address list goes before HTML, and plain text is read only if both are empty. Without a
  // picture in it, the markup is returned as it came, so a plain address passes unchanged.
  const markup = data.getData('text/uri-list') || data.getData('text/html');
  if (!markup) return data.getData('text/plain');
  const { body } = new DOMParser().parseFromString(Graph.sanitizeHtml(markup), 'text/html');
  return body.querySelector('img')?.getAttribute('src') ?? markup;
}

/** Somebody is writing in a dialog that only its own buttons close. The first dialogs, though, ask what to open. */
const isBlocked = ({ dialog }: EditorUi, hasDocument: boolean): boolean =>
  hasDocument && !!dialog && !dialog.dialogImg && !!dialog.container.querySelector('textarea, input[type="text"]');

const windowDrops = feature<EditorUi>()({
  /** Opens what is dropped on the elements, as far as nothing in them takes it. */
  addFileDropHandler(elts: (HTMLElement | Document)[]): void {
    if (!Graph.fileSupport) return;
    const { graph } = this.editor;
    const listeners: Record<string, (event: DragEvent) => void> = {
      dragover: () => {
        if (graph.isEnabled() || !isEmbedded()) this.showDropTarget('window');
      },
      dragleave: event => {
        // The pointer has left the window, not only one of its parts.
        if (!event.relatedTarget) this.showDropTarget(null);
      },
      drop: event => {
        this.showDropTarget(null);
        if (graph.isEnabled() || !isEmbedded()) this.tryAndHandle(() => this.dropOnWindow(event));
      },
    };
    for (const elt of elts) {
      for (const [name, listener] of Object.entries(listeners)) {
        const react = (event: Event): void => {
          const { dataTransfer } = event as DragEvent;
          // This returns before the event is consumed, so the browser still puts the text into the
          // field.
          if (isForField(event as DragEvent)) {
            // On its way there, the pointer has mostly been over other parts.
            if (name !== 'dragleave') this.showDropTarget(null);
            return;
          }
          if (!canBeDropped(event as DragEvent)) return;
          // A refused drag is consumed as well. Otherwise the browser would handle the drop by
          // itself and could leave the page to show a dropped file.
          if (!isBlocked(this, !!this.getCurrentFile())) listener(event as DragEvent);
          else if (dataTransfer) dataTransfer.dropEffect = 'none';
          qzEvent.consume(event);
        };
        elt.addEventListener(name, react);
        // The same function object is needed to remove a listener, so each pair of element and
        // event keeps its own `react`.
        this.destroyFunctions?.push(() => elt.removeEventListener(name, react));
      }
    }
  },

  dropOnWindow(event: DragEvent): void {
    const data = event.dataTransfer;
    if (!data) return;
    if (data.files.length) {
      this.hideDialog();
      // Holding Ctrl or Shift makes `askAnew` false. Only the embedded editor makes use of it.
      const isPlain = !qzEvent.isControlDown(event) && !qzEvent.isShiftDown(event);
      if (isEmbedded()) this.insertFiles(data.files, { x: 0, y: 0, askAnew: isPlain });
      else this.openFiles(data.files, true);
      return;
    }
    const diagram = this.extractGraphModelFromEvent(event);
    if (diagram) {
      this.openLocalFile(diagram, null, true);
      return;
    }
    const value = findValue(data);
    if (Editor.isPngDataUrl(value)) {
      const xml = Editor.extractGraphModelFromPng(value);
      if (xml) this.openLocalFile(xml, null, true);
    } else if (this.isRemoteFileFormat(value)) {
      this.convertRemotely(value, '', xml => this.openLocalFile(xml, null, true));
    } else if (/^https?:\/\//.test(value)) {
      // Encoding keeps the address in one piece behind the "#": a "/" in it becomes "%2F".
      const id = `U${encodeURIComponent(value)}`;
      const openHere = (): void => (this as unknown as App).loadFile(id);
      // An open document is not replaced: the address goes to another window, with `openHere`
      // passed along.
      if (this.getCurrentFile()) geOpenWindow(`${location.pathname}${location.search}#${id}`, null, openHere);
      else openHere();
    }
  },
});

type WindowDrops = typeof windowDrops;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends WindowDrops {}
}
declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let isPngDataUrl: (data: string | null | undefined) => boolean;
  }
}
extend(EditorUi, windowDrops);
Editor.isPngDataUrl = data => !!data && data.startsWith('data:image/png');
