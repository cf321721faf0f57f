import { HeadlessEditorUi } from '../../editor/ui/HeadlessEditorUi';
import { LocalFile } from '../files';

/** Reads the text of a document into pages. */
export function openDocument(xml: string): HeadlessEditorUi {
  const ui = new HeadlessEditorUi();
  // The document keeps its paper, which those who only look at a diagram don't see.
  ui.editor.graph.lightbox = false;
  ui.setCurrentFile(new LocalFile(ui, xml));
  ui.setFileData(xml);
  return ui;
}

/** The whole text of a document, in the form in which this program writes it. */
export function getFileXml(xml: string, uncompressed?: boolean): string {
  const ui = openDocument(xml);
  try {
    return ui.createFileText(ui.getXmlFileData(undefined, undefined, uncompressed));
  } finally {
    ui.destroy();
  }
}
