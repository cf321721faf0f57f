import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { PrintDialog } from '../../editor/ui/PrintDialog';
import type { PrintOptions } from '../../editor/ui/printing';
import { type ExportOptions, ExportOptionsDialog, type ExportSize } from '../dialogs/ExportOptionsDialog';
import type { ImageFormat } from '../formats/pictures/embeddedPng';

/** Asks for the options of a picture and remembers its size for the next one. */
function askForPicture(
  ui: EditorUi,
  title: string,
  hasLayers: boolean,
  apply: (options: ExportOptions) => void,
  contents: { button?: string; helpLink?: string | null; hasSize?: boolean } = {},
): void {
  const { graph } = ui.editor;
  const { hasSize = true, ...rest } = contents;
  const isPlain = !graph.background || graph.background === qzConstants.NONE;
  const dialog = new ExportOptionsDialog(
    ui,
    {
      ...rest,
      title,
      size: hasSize ? ui.lastExport : null,
      choices: [
        { key: 'selectionOnly', disabled: graph.isSelectionEmpty() },
        ...(hasLayers
          ? ([
              { key: 'transparentBackground', checked: isPlain },
              { key: 'includeCopyOfMyDiagram', checked: Editor.defaultIncludeDiagram },
            ] as const)
          : []),
      ],
    },
    options => {
      if (hasSize) ui.lastExport = { scale: options.scale, border: options.border };
      apply(options);
    },
  );
  ui.showDialog(dialog.container, 360, null, true, true);
  dialog.init();
}

const exportDialogs = feature<EditorUi>()({
  /** Asks for the options of a picture that a service draws. */
  showRemoteExportDialog(
    btnLabel: string,
    helpLink: string | null,
    callback: (
      ignoreSelection: boolean,
      includeCopy: boolean,
      isTransparent: boolean,
      scale: number,
      border: number,
    ) => void,
    hideInclude = false,
    showZoomBorder = false,
  ): void {
    askForPicture(
      this,
      qzResources.get('image'),
      !hideInclude,
      ({ selectionOnly, includeCopyOfMyDiagram, transparentBackground, scale, border }) =>
        callback(!selectionOnly, includeCopyOfMyDiagram, transparentBackground, scale, border),
      { button: btnLabel, helpLink, hasSize: showZoomBorder },
    );
  },

  showImageExport(format: ImageFormat): void {
    const isPng = format === 'png';
    if (!this.isExportToCanvas()) {
      const draw = (isWhole: boolean, hasCopy: boolean, isTransparent: boolean, scale: number, border: number): void =>
        this.downloadFile(
          isPng && hasCopy ? 'xmlpng' : format,
          null,
          null,
          isWhole,
          null,
          null,
          isTransparent,
          scale,
          border,
        );
      this.showRemoteExportDialog(qzResources.get('export'), null, draw, !isPng, true);
      return;
    }
    const title = qzResources.get('exportTo', [format.toUpperCase()]);
    askForPicture(this, title, isPng, options =>
      this.exportImage(
        options.scale,
        options.transparentBackground,
        !options.selectionOnly,
        this.editor.graph.shadowVisible,
        options.includeCopyOfMyDiagram,
        options.border,
        false,
        false,
        format,
      ),
    );
  },

  showSvgExport(): void {
    askForPicture(this, qzResources.get('exportTo', ['SVG']), true, options =>
      this.exportSvg(
        options.scale,
        options.transparentBackground,
        !options.selectionOnly,
        this.editor.graph.shadowVisible,
        options.includeCopyOfMyDiagram,
        true,
        options.border,
        false,
        false,
        null,
        null,
        null,
        true,
      ),
    );
  },

  showXmlExport(): void {
    const pageCount = this.pages?.length ?? 1;
    const contents = {
      title: qzResources.get('exportTo', ['XML']),
      choices: [
        { key: 'selectionOnly', disabled: this.editor.graph.isSelectionEmpty() },
        { key: 'compressed', checked: Editor.defaultCompressed },
        { key: 'allPages', checked: pageCount > 1 },
      ] as const,
    };
    const dialog = new ExportOptionsDialog(this, contents, ({ compressed, selectionOnly, allPages }) =>
      this.downloadFile('xml', !compressed, null, !selectionOnly, pageCount <= 1 || !allPages),
    );
    this.showDialog(dialog.container, 360, null, true, true);
    dialog.init();
  },

  /** The desktop writes PDF files itself; in a browser, its print dialog does. */
  showPdfExport(): void {
    const exportPdf = (_isPreview: boolean, options: PrintOptions): void => this.exportPdf(options);
    const dialog = new PrintDialog(
      this,
      qzResources.get('exportTo', ['PDF']),
      EditorUi.isDesktopApp ? exportPdf : null,
    );
    this.showDialog(dialog.container, 380, null, true, true);
  },

  exportPdf(options: PrintOptions): void {
    const { allPages, pagesFrom, pagesTo, selection, crop, transparent, scale, grid, includeCopy } = options;
    const pageCount = this.pages?.length ?? 1;
    const current = (this.getSelectedPageIndex() ?? 0) + 1;
    const isCurrent = !allPages && pagesFrom === current && pagesTo === current;
    const toIndex = (page: number): number => Math.max(0, Math.min(page, pageCount) - 1);
    this.downloadFile(
      'pdf',
      null,
      null,
      !selection,
      pageCount <= 1 || isCurrent,
      !crop,
      transparent,
      scale,
      null,
      grid,
      includeCopy,
      allPages || isCurrent ? null : { from: toIndex(pagesFrom), to: toIndex(pagesTo) },
      options.border,
      options.fit,
      options.sheetsAcross,
      options.sheetsDown,
    );
  },
});

type ExportDialogs = typeof exportDialogs;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ExportDialogs {
    /** The size of the last exported picture. */
    lastExport: ExportSize;
  }
}
declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Exported pictures carry the document unless the user decides otherwise. */
    let defaultIncludeDiagram: boolean;
  }
}
extend(EditorUi, exportDialogs);
EditorUi.prototype.lastExport = { scale: 1, border: 0 };
Editor.defaultIncludeDiagram = false;

defineActions(({ ui }) => {
  const withTypedText = (run: () => void) => (): void => {
    ui.applyTypedText();
    run();
  };
  return {
    'exportPng...': withTypedText(() => ui.showImageExport('png')),
    'exportJpg...': ui.jpgSupported ? withTypedText(() => ui.showImageExport('jpeg')) : null,
    'exportWebp...': ui.webpSupported ? withTypedText(() => ui.showImageExport('webp')) : null,
    'exportSvg...': withTypedText(() => ui.showSvgExport()),
    'exportPdf...': withTypedText(() => ui.showPdfExport()),
    exportVsdx: withTypedText(() => ui.exportVisio()),
    'exportXml...': withTypedText(() => ui.showXmlExport()),
  };
});

defineMenus(() => ({
  exportAs: [
    ...['exportPng', 'exportJpg', 'exportWebp', 'exportSvg', '-'],
    ...['exportPdf', 'exportVsdx', '-'],
    ...['exportHtml', 'exportXml', '-'],
    // Only the desktop always has what this export needs.
    ...(EditorUi.isDesktopApp ? ['export'] : []),
  ],
}));
