/*
 * Shows a text as a shape library in the sidebar. openLibrary wraps the text in a LocalLibrary,
 * and showLibrary loads it and reports what that throws. Where no document may be open yet,
 * openDocumentForLibrary has to run before them, as openFileHandle does.
 */
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { LocalLibrary } from '../files/LocalLibrary';
import { getConvertedName } from './documentFormats';
import { explainTextFailure } from './explainFailure';

const openLibrary = feature<EditorUi>()({
  /** Opens a text as a shape library. */
  openLibrary(text: string, title: string): void {
    // The test ignores case, so "Shapes.XML" keeps its title.
    const name = /\.xml$/i.test(title) ? title : getConvertedName(title, 'xml');
    this.showLibrary(new LocalLibrary(this, text, name));
  },

  showLibrary(library: LocalLibrary): void {
    try {
      (this as unknown as App).loadLibrary(library);
      this.showSidebar();
    } catch (error) {
      // Only what loading or showing throws directly arrives here; a null title or null data
      // becomes an empty string for the explanation.
      const failure = explainTextFailure(library.getTitle() ?? '', library.getData() ?? '', error);
      this.handleError(failure, qzResources.get('errorLoadingFile'));
    }
  },

  /** The sidebar shows only beside a document: without one, an empty one is opened first. */
  openDocumentForLibrary(temp: boolean): void {
    if (this.getCurrentFile() || urlParams.embed === '1') return;
    this.openLocalFile(this.emptyDiagramXml, this.defaultFilename, temp);
  },

  showSidebar(): void {
    this.toggleShapesPanel(true);
  },
});

type OpenLibrary = typeof openLibrary;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends OpenLibrary {}
}
extend(EditorUi, openLibrary);
