/*
 * Lets the user choose how a picture is exported and hands the answers to whatever draws it. If
 * the window can draw on a canvas, askForPicture shows the full set of options and toFileOptions
 * translates them for the exporters; otherwise a shorter dialog leads to a request to a service.
 * SVG takes the first way in either case. The window remembers scale and border, so the next
 * dialog of the same kind starts with them.
 */
import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import {
  type ExportOptions,
  ExportOptionsDialog,
  type ExportSize,
  type OfferedChoice,
} from '../dialogs/ExportOptionsDialog';
import { linkPlaces } from '../dialogs/linkPlaces';
import type { FileOptions } from '../formats/pictures/documentCopy';
import type { ImageFormat } from '../formats/pictures/embeddedPng';
import { exportImageFile } from '../formats/pictures/imageExport';
import { exportSvgFile, linkTargets } from '../formats/pictures/svgExport';
import { exportDocument } from './downloadFile';

type PictureFormat = ImageFormat | 'svg';

/** Diagrams are drawn as on light paper, whatever the window looks like, unless the user asks for something else. */
const getThemes = (format: PictureFormat): Record<string, string> => ({
  light: 'lightMode',
  dark: 'darkMode',
  // A style sheet in the picture follows the reader's system.
  ...(format === 'svg' && Editor.enableCssDarkMode && { auto: 'automatic' }),
});

const isPlain = ({ editor }: EditorUi): boolean => {
  const { background } = editor.graph;
  return !background || background === qzConstants.NONE;
};

/**
 * Pairs each choice with the condition for offering it. A PNG of a document with two pages and no
 * selection gets selectionOnly (disabled), transparentBackground, shadow, grid,
 * includeCopyOfMyDiagram and copyOnlyCurrentPage.
 */
function getChoices(ui: EditorUi, format: PictureFormat): OfferedChoice[] {
  const { graph } = ui.editor;
  const hasPages = (ui.pages?.length ?? 0) > 1;
  const [isSvg, isPng] = [format === 'svg', format === 'png'];
  const offered: [OfferedChoice, boolean][] = [
    [{ key: 'selectionOnly', disabled: graph.isSelectionEmpty() }, true],
    [{ key: 'cropToSelection', checked: true, needs: 'selectionOnly' }, !graph.isSelectionEmpty()],
    [{ key: 'transparentBackground', checked: isPlain(ui) }, isPng || isSvg],
    [{ key: 'shadow', checked: graph.shadowVisible }, true],
    [{ key: 'grid' }, !isSvg],
    [{ key: 'embedImages', checked: true }, isSvg],
    [{ key: 'embedFonts', checked: true }, isSvg],
    [{ key: 'includeCopyOfMyDiagram', checked: Editor.defaultIncludeDiagram }, isPng || isSvg],
    [
      { key: 'copyOnlyCurrentPage', needs: 'includeCopyOfMyDiagram', excludedBy: 'selectionOnly' },
      hasPages && (isPng || isSvg),
    ],
  ];
  // Drops the pairs that don't apply and unwraps the others; their order stays as listed.
  return offered.flatMap(([choice, isOffered]) => (isOffered ? [choice] : []));
}

/** Asks for the options of a picture that the window draws, and remembers its size for the next one of its kind. */
function askForPicture(ui: EditorUi, format: PictureFormat, apply: (options: ExportOptions) => void): void {
  // PNG, JPEG and WebP share one size, SVG has its own.
  const last = format === 'svg' ? 'lastSvgExport' : 'lastExport';
  const contents = {
    title: qzResources.get('exportTo', [format === 'webp' ? 'WebP' : format.toUpperCase()]),
    size: ui[last],
    selections: { theme: getThemes(format), ...(format === 'svg' && { links: linkPlaces }) },
    choices: getChoices(ui, format),
  };
  const dialog = new ExportOptionsDialog(ui, contents, options => {
    // Stored before the export starts, so the size is kept even if the export fails.
    ui[last] = { scale: options.scale, border: options.border };
    apply(options);
  });
  ui.openDialog(dialog.container, { width: 380 });
  dialog.init();
}

/**
 * Cells are null unless the export is limited to the selection. Cropping is turned off just when
 * the user wants the selection but has cleared the box for cropping to it.
 */
const toFileOptions = ({ editor }: EditorUi, options: ExportOptions): FileOptions => ({
  scale: options.scale,
  border: options.border,
  theme: options.theme,
  cells: options.selectionOnly ? editor.graph.getSelectionCells() : null,
  noCrop: options.selectionOnly && !options.cropToSelection,
  isTransparent: options.transparentBackground,
  hasShadow: options.shadow,
  hasGrid: options.grid,
  isEditable: options.includeCopyOfMyDiagram,
  currentPage: options.copyOnlyCurrentPage,
});

const pictureDialogs = feature<EditorUi>()({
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
    const layers: OfferedChoice[] = [
      { key: 'transparentBackground', checked: isPlain(this) },
      { key: 'includeCopyOfMyDiagram', checked: Editor.defaultIncludeDiagram },
    ];
    // Without zoom and border the size is null, and the answer below leaves the remembered size
    // alone.
    const contents = {
      title: qzResources.get('image'),
      size: showZoomBorder ? this.lastExport : null,
      choices: [
        { key: 'selectionOnly', disabled: this.editor.graph.isSelectionEmpty() } as const,
        ...(hideInclude ? [] : layers),
      ],
      button: btnLabel,
      helpLink,
    };
    const dialog = new ExportOptionsDialog(this, contents, options => {
      const { selectionOnly, includeCopyOfMyDiagram, transparentBackground, scale, border } = options;
      if (showZoomBorder) this.lastExport = { scale, border };
      // The dialog asks for the selection only, while callers expect the opposite, whether to
      // ignore the selection; hence the negation.
      callback(!selectionOnly, includeCopyOfMyDiagram, transparentBackground, scale, border);
    });
    this.openDialog(dialog.container, { width: 360 });
    dialog.init();
  },

  showImageExport(format: ImageFormat): void {
    if (this.isExportToCanvas()) {
      askForPicture(this, format, options => exportImageFile(this, format, toFileOptions(this, options)));
      return;
    }
    // For the service, a PNG with the document inside is a format of its own, 'xmlpng'. The other
    // formats are asked for without the two choices about transparency and the copy.
    const isPng = format === 'png';
    this.showRemoteExportDialog(
      qzResources.get('export'),
      null,
      (ignoreSelection, includeCopy, transparent, scale, border) =>
        exportDocument(this, isPng && includeCopy ? 'xmlpng' : format, { ignoreSelection, transparent, scale, border }),
      !isPng,
      true,
    );
  },

  showSvgExport(): void {
    askForPicture(this, 'svg', options =>
      exportSvgFile(this, {
        ...toFileOptions(this, options),
        hasImages: options.embedImages,
        hasFonts: options.embedFonts,
        linkTarget: linkTargets[options.links ?? ''],
      }),
    );
  },
});

type PictureDialogs = typeof pictureDialogs;
/**
 * The interface takes its methods from the type of the object above, so a method added there is
 * known on EditorUi without a second declaration.
 */
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends PictureDialogs {
    /** The size of the last exported picture that is made of pixels. */
    lastExport: ExportSize;
    /** Drawings are sharp at any size, so they needn't be enlarged as pictures for print are. */
    lastSvgExport: ExportSize;
  }
}
declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** Exported pictures carry the document unless the user decides otherwise. */
    let defaultIncludeDiagram: boolean;
  }
}
extend(EditorUi, pictureDialogs);
// All windows start with this one object. The dialogs assign a new object to the window instead of
// changing this one; writing to its fields would alter the starting size of other windows as well.
EditorUi.prototype.lastExport = { scale: 1, border: 0 };
EditorUi.prototype.lastSvgExport = { scale: 1, border: 0 };
Editor.defaultIncludeDiagram = false;
