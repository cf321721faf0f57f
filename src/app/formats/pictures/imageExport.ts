import { extend, feature } from '../../../core/compose';
import type { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { runExport, tellMissing } from '../../export/exportTask';
import type { ImageCache } from '../resources/images';
import { prepareFormulas } from '../resources/math';
import { drawCanvas } from './canvasExport';
import { type FileOptions, getCopy, getExportedCells } from './documentCopy';
import type { ImageFormat } from './embeddedPng';

export interface ImageFileOptions extends FileOptions {
  dpi?: number | null;
}

/** Saves a picture of the page on view that consists of pixels. */
export function exportImageFile(ui: EditorUi, format: ImageFormat, options: ImageFileOptions): void {
  const { editor } = ui;
  // Nothing shines through a JPEG: it would be black there.
  const isTransparent = format === 'jpeg' ? false : options.isTransparent;
  const picture = { ...options, isTransparent, isShadowInBorder: !!options.border };
  const draw = async () => {
    await prepareFormulas(editor.graph);
    // The user may go on working: name and copy must be those of what is drawn.
    const name = ui.getBaseFilename(!ui.pages);
    const copy = getCopy(ui, options);
    const drawing = await drawCanvas(editor, editor.graph, picture, {
      imageCache: ui.getImageCache(),
      isExact: true,
    });
    const save = (): void => ui.saveCanvas(drawing.canvas, copy, format, false, options.dpi, name);
    return { missing: drawing.missing, save };
  };
  runExport(ui, draw, ({ missing, save }) => tellMissing(ui, missing, save));
}

const imageExport = feature<EditorUi>()({
  /** Pictures can be drawn here; else a service has to do it. */
  isExportToCanvas(): boolean {
    return this.canvasSupported && this.useCanvasForExport;
  },

  /** Images that the window has converted for exports, for the next one. */
  getImageCache(): ImageCache {
    this.imageCache ??= Object.create(null) as ImageCache;
    return this.imageCache;
  },

  /** Saves a picture of the page on view, for plug-ins, which give the options in a row. */
  exportImage(
    scale?: number | null,
    isTransparent?: boolean | null,
    ignoreSelection?: boolean | null,
    hasShadow?: boolean | null,
    isEditable?: boolean | null,
    border?: number | null,
    noCrop?: boolean | null,
    currentPage?: boolean | null,
    format?: ImageFormat | null,
    hasGrid?: boolean | null,
    dpi?: number | null,
    theme?: string | null,
    exportType?: string | null,
  ): void {
    format ??= 'png';
    const picture = { scale, border, noCrop, isTransparent, hasShadow, hasGrid, theme, exportType, dpi };
    const cells = getExportedCells(this.editor.graph, ignoreSelection);
    exportImageFile(this, format, { ...picture, cells, isEditable, currentPage });
  },

  saveCanvas(
    canvas: HTMLCanvasElement,
    xml: string | null,
    format: ImageFormat,
    ignorePageName = false,
    dpi?: number | null,
    baseName?: string,
  ): void {
    const extension = format === 'jpeg' ? 'jpg' : format;
    const name = `${baseName ?? this.getBaseFilename(ignorePageName)}${xml ? '.kestle' : ''}.${extension}`;
    const uri = this.createImageDataUri(canvas, xml, format, dpi);
    this.saveData(name, extension, uri.slice(uri.indexOf(',') + 1), `image/${format}`, true);
  },

  /** For plug-ins that still call it here; the editor's own operation does the work. */
  exportToCanvas(...args: Parameters<Editor['exportToCanvas']>): void {
    EditorUi.logEvent('SHOULD NOT BE CALLED: exportToCanvas');
    this.editor.exportToCanvas(...args);
  },
});

type ImageExport = typeof imageExport;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends ImageExport {
    imageCache: ImageCache | null;
  }
}
extend(EditorUi, imageExport);
EditorUi.prototype.imageCache = null;
