/*
 * Asks how a document is to be exported or printed and turns the answers into options for
 * exportDocument. The dialog methods are mixed into EditorUi, so the actions further down call
 * them on `ui`, and the export menu lists the commands by name. Dialogs ask in the user's terms,
 * such as pages counted from 1, and the methods translate that before they pass it on.
 */
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { type PrintCallback, PrintDialog } from '../../editor/ui/PrintDialog';
import type { PrintOptions } from '../../editor/ui/printing';
import { ExportOptionsDialog } from '../dialogs/ExportOptionsDialog';
import { exportDocument } from './downloadFile';

const exportDialogs = feature<EditorUi>()({
  showXmlExport(): void {
    // A document without a list of pages counts as having one.
    const pageCount = this.pages?.length ?? 1;
    const contents = {
      title: qzResources.get('exportTo', ['XML']),
      choices: [
        { key: 'selectionOnly', disabled: this.editor.graph.isSelectionEmpty() },
        { key: 'compressed', checked: Editor.defaultCompressed },
        // A selection lies on one page.
        { key: 'allPages', checked: pageCount > 1, disabled: pageCount <= 1, excludedBy: 'selectionOnly' },
      ] as const,
    };
    // The dialog asks for the opposite of what exportDocument takes, so the answers are negated.
    // With three pages, "allPages" ticked and "selectionOnly" not, ignoreSelection is true and
    // currentPage false.
    const dialog = new ExportOptionsDialog(this, contents, ({ compressed, selectionOnly, allPages }) =>
      exportDocument(this, 'xml', {
        uncompressed: !compressed,
        ignoreSelection: !selectionOnly,
        currentPage: pageCount <= 1 || !allPages,
      }),
    );
    this.openDialog(dialog.container, { width: 360 });
    dialog.init();
  },

  /** Asks how the diagram is to be printed, or gives `fn` the answers instead. */
  showPrintDialog(title?: string | null, fn?: PrintCallback | null): void {
    this.openDialog(new PrintDialog(this, title, fn).container, { width: PrintDialog.width });
  },

  /** The desktop writes PDF files itself; in a browser, its print dialog does. */
  showPdfExport(): void {
    // The first argument of a print callback is dropped, since a file is written either way.
    // Passing null instead leaves the printing to the dialog.
    const exportPdf = (_isPreview: boolean, options: PrintOptions): void => this.exportPdf(options);
    this.showPrintDialog(qzResources.get('exportTo', ['PDF']), EditorUi.isElectronApp ? exportPdf : null);
  },

  exportPdf(options: PrintOptions): void {
    const { allPages, pagesFrom, pagesTo, selection, includeCopy, border } = options;
    const { crop, transparent, scale, grid, fit, sheetsAcross, sheetsDown } = options;
    const pageCount = this.pages?.length ?? 1;
    // The index counts from 0 and may be absent, while pagesFrom and pagesTo count from 1.
    const current = (this.getSelectedPageIndex() ?? 0) + 1;
    const isCurrent = !allPages && pagesFrom === current && pagesTo === current;
    // The copy is one of the document, whichever pages are drawn
    const isAlone = pageCount <= 1 || selection || (isCurrent && !includeCopy);
    // Keeps typed page numbers inside the document: with five pages, 0 gives index 0 and 9 gives
    // index 4.
    const toIndex = (page: number): number => Math.max(0, Math.min(page, pageCount) - 1);
    // A null range sets no limit, and currentPage decides between one page and all. With five
    // pages, 2 to 4 becomes the indexes 1 to 3, both included.
    exportDocument(this, 'pdf', {
      ignoreSelection: !selection,
      currentPage: isAlone,
      pageRange: allPages || isAlone ? null : { from: toIndex(pagesFrom), to: toIndex(pagesTo) },
      crop,
      transparent,
      scale,
      grid,
      includeXml: includeCopy,
      margin: border,
      fit,
      sheetsAcross,
      sheetsDown,
    });
  },
});

type ExportDialogs = typeof exportDialogs;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ExportDialogs {}
}
// The declaration above only informs the type checker; this call is what puts the methods on
// EditorUi, so the module must be loaded before one of them is used.
extend(EditorUi, exportDialogs);

defineActions(({ ui }) => {
  // Text still being typed into a label isn't part of the diagram yet. It is applied first, or the
  // export would lack it.
  const withTypedText = (run: () => void) => (): void => {
    ui.applyTypedText();
    run();
  };
  // JPEG and WebP have null in place of an action where the application reports no support for
  // them.
  return {
    'exportPng...': withTypedText(() => ui.showImageExport('png')),
    'exportJpg...': ui.jpgSupported ? withTypedText(() => ui.showImageExport('jpeg')) : null,
    'exportWebp...': ui.webpSupported ? withTypedText(() => ui.showImageExport('webp')) : null,
    'exportSvg...': withTypedText(() => ui.showSvgExport()),
    'exportPdf...': withTypedText(() => ui.showPdfExport()),
    'exportVsdx...': withTypedText(() => ui.exportVisio()),
    'exportXml...': withTypedText(() => ui.showXmlExport()),
  };
});

defineMenus(() => ({
  exportAs: [
    ...['exportPng', 'exportJpg', 'exportWebp', 'exportSvg', '-'],
    ...['exportPdf', 'exportVsdx', '-'],
    ...['exportHtml', 'exportXml', '-'],
    // Only the desktop always has what this export needs.
    ...(EditorUi.isElectronApp ? ['export'] : []),
  ],
}));
