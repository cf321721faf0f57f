/*
 * Turns a document's text into page objects for `EditorUi`, from the plain reader's models if
 * there are any, otherwise through the general parser.
 */
import { extend, feature } from '../../core/compose';
import { DiagramPage } from '../../editor/pages';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { readPlainDocument } from './plainDocument';

const storedPages = feature<EditorUi>()({
  /** The pages of a document's text, apart from those that are open. */
  getPagesForXml(data: string): DiagramPage[] {
    const { file, models } = readPlainDocument(this.validateFileData(data)) ?? { models: [] };
    if (file && models.length) {
      // Elements and models are matched by position, so both need the same order: the second
      // `diagram` gets '1' and the text of `models[1]`.
      const diagrams = [...file.getElementsByTagName('diagram')];
      return diagrams.map((diagram, index) => new DiagramPage(diagram, String(index), models[index].text));
    }
    // Text that cannot be parsed into a node gives an empty list.
    const node = this.parseDocument(data);
    return node ? this.getPagesForNode(node) : [];
  },
});

type StoredPages = typeof storedPages;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends StoredPages {}
}
extend(EditorUi, storedPages);
