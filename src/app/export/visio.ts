import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

/** What writes VSDX packages. It loads with the converters of other programs' formats. */
interface PageExporters {
  VsdxExport?: new (ui: EditorUi) => { exportCurrentDiagrams(currentPage?: boolean, done?: () => void): boolean };
}
const page = globalThis as PageExporters;

const visioExport = feature<EditorUi>()({
  /** Gives the package to `saveData` when the converters have loaded; false when it can't be written. */
  writeVsdx(currentPage?: boolean, done?: () => void): boolean {
    return new page.VsdxExport!(this).exportCurrentDiagrams(currentPage, done);
  },

  /** Saves the document, or only the page on view, as a VSDX package. */
  exportVisio(currentPage?: boolean): void {
    if (!this.spinner.spin(document.body, qzResources.get('loading'))) return;
    const fail = (error: unknown): void => {
      this.spinner.stop();
      this.handleError(error);
    };
    const write = (): void => {
      const isWritten = this.writeVsdx(currentPage, () => this.spinner.stop());
      if (!isWritten) fail({ message: qzResources.get('unknownError') });
    };
    // The long export waits until the user can see that something goes on.
    setTimeout(() => this.useConverter(() => page.VsdxExport, write, fail));
  },
});

type VisioExport = typeof visioExport;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends VisioExport {}
}
extend(EditorUi, visioExport);
