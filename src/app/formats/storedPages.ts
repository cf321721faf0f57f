import { extend, feature } from '../../core/compose';
import type { DiagramPage } from '../../editor/pages';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

const storedPages = feature<EditorUi>()({
  /** The pages of a document's text, apart from those that are open. */
  getPagesForXml(data: string): DiagramPage[] {
    const node = this.parseDocument(data);
    return node ? this.getPagesForNode(node) : [];
  },
});

type StoredPages = typeof storedPages;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends StoredPages {}
}
extend(EditorUi, storedPages);
