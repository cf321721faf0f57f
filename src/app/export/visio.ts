import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { runExport } from './exportTask';

/** What writes VSDX packages. It loads with the converters of other programs' formats. */
interface PageExporters {
  VsdxExport?: new (
    ui: EditorUi,
  ) => { exportCurrentDiagrams(currentPage?: boolean, done?: (missing: string[]) => void): boolean };
}
const page = globalThis as PageExporters;

const visioExport = feature<EditorUi>()({
  /** Gives the package to `saveData` when the converters have loaded; false when it can't be written. */
  writeVsdx(currentPage?: boolean, done?: (missing: string[]) => void): boolean {
    return new page.VsdxExport!(this).exportCurrentDiagrams(currentPage, done);
  },

  /** Saves the document, or only the page on view, as a VSDX package. */
  exportVisio(currentPage?: boolean): void {
    const write = (): Promise<string[]> =>
      new Promise((resolve, reject) => {
        const start = (): void => {
          if (!this.writeVsdx(currentPage, resolve)) reject({ message: qzResources.get('unknownError') });
        };
        this.useConverter(() => page.VsdxExport, start, reject);
      });
    const tell = (missing: string[]): void => {
      if (missing.length) this.alert(qzResources.get('unreadPages', [missing.join(', ')]));
    };
    runExport(this, write, tell, 'loading');
  },
});

type VisioExport = typeof visioExport;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends VisioExport {}
}
extend(EditorUi, visioExport);
