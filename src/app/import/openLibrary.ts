import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { LocalLibrary } from '../files/LocalLibrary';

const openLibrary = feature<EditorUi>()({
  /** Opens a text as a shape library. */
  openLibrary(text: string, title: string): void {
    try {
      (this as unknown as App).loadLibrary(new LocalLibrary(this, text, title));
      this.showSidebar();
    } catch (error) {
      this.handleError(error, qzResources.get('errorLoadingFile'));
    }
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
