import { extend, feature, wrap } from '../../core/compose';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { isEmbedded } from '../embed/hostChannel';

/** The page's address names the open file and, after a second "#", what to show of it. */

/** What an address names: the letter of the storage and the id of the file. */
export function readDiagramId(address: string): string {
  const { hash } = new URL(address);
  const id = hash.slice(1);
  const end = id.indexOf('#');
  return id.length > 1 && end >= 0 ? id.slice(0, end) : id;
}

const locationHash = feature<EditorUi>()({
  getDiagramId(): string {
    return readDiagramId(location.href);
  },

  /** The address no longer names a document that is closed, or whose place one without an address has taken. */
  leaveAddress(hash: string): void {
    if (hash && this.getDiagramId() === hash) history.replaceState(null, '', location.pathname + location.search);
  },

  getHashObject(): Record<string, any> {
    const start = location.hash.lastIndexOf('#');
    if (start <= 0) return {};
    try {
      const object = JSON.parse(decodeURIComponent(location.hash.slice(start + 1)));
      // The address of a document may have a part of its own there, such as a number.
      return object && typeof object === 'object' ? object : {};
    } catch {
      return {};
    }
  },

  /** Adds a step to the window's history only where one object takes the place of another. */
  setHashObject(object: Record<string, unknown> | null): void {
    if (!Editor.enableHashObjects) return;
    const hash = location.hash || '#';
    const start = hash.lastIndexOf('#');
    const hadObject = start > 0;
    const hasObject = !!object && Object.keys(object).length > 0;
    const next =
      (hadObject ? hash.slice(0, start) : hash) + (hasObject ? `#${encodeURIComponent(JSON.stringify(object))}` : '');
    // The history of a frame is that of the page around it, which is to be left by the next Back
    if (hadObject && hasObject && !isEmbedded) location.hash = next;
    // Alone, "#" would lead to the page of the frame from which this is called, such as that of the open dialog.
    else location.replace(location.href.replace(/#.*$/s, '') + next);
  },

  /** Remembers the page on view, so that the address leads back to it. */
  updateHashObject(): void {
    const object = this.getHashObject();
    if (this.currentPage && (this.pages?.length ?? 0) > 1) object.pageId = this.currentPage.getId();
    else delete object.pageId;
    this.setHashObject(object);
  },
});

type LocationHash = typeof locationHash;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends LocationHash {}
}
extend(EditorUi, locationHash);

wrap(
  EditorUi.prototype,
  'initPages',
  previous =>
    function () {
      previous.call(this);
      for (const name of ['pageSelected', 'pageMoved']) this.editor.addListener(name, () => this.updateHashObject());
    },
);

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Off on the desktop, where nobody sees the address. */
    let enableHashObjects: boolean;
  }
}
Editor.enableHashObjects = true;
