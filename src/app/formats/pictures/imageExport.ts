import { extend, feature } from '../../../core/compose';
import type { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { startExport } from '../../export/exportTask';
import type { ImageCache } from '../resources/images';
import { getDocumentCopy } from './documentCopy';
import type { ImageFormat } from './embeddedPng';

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

  /** Saves a picture of the page on view. An editable one carries the document. */
  exportImage(
    scale?: number | null,
    transparentBackground?: boolean | null,
    ignoreSelection?: boolean | null,
    addShadow?: boolean | null,
    editable?: boolean | null,
    border?: number | null,
    noCrop?: boolean | null,
    currentPage?: boolean | null,
    format: ImageFormat = 'png',
    grid?: boolean | null,
    dpi?: number | null,
    theme?: string | null,
    exportType?: string | null,
  ): void {
    const retry = (): void =>
      this.exportImage(
        scale,
        transparentBackground,
        ignoreSelection,
        addShadow,
        editable,
        border,
        noCrop,
        currentPage,
        format,
        grid,
        dpi,
        theme,
        exportType,
      );
    const task = startExport(this, retry);
    if (!task) return;
    const isWhole = ignoreSelection ?? this.editor.graph.isSelectionEmpty();
    const save = (canvas: HTMLCanvasElement): void => {
      const xml = editable ? getDocumentCopy(this, { isWhole, currentPage, scale, border }) : null;
      this.saveCanvas(canvas, xml, format, !this.pages, dpi);
    };
    try {
      this.editor.exportToCanvas(
        canvas => task.finish(() => save(canvas)),
        null,
        this.getImageCache(),
        null,
        task.fail,
        null,
        isWhole,
        scale,
        // Nothing shines through a JPEG: it would be black there.
        format === 'jpeg' ? false : transparentBackground,
        addShadow,
        null,
        null,
        border,
        noCrop,
        grid,
        theme,
        exportType,
      );
    } catch (error) {
      task.fail(error);
    }
  },

  saveCanvas(
    canvas: HTMLCanvasElement,
    xml: string | null,
    format: ImageFormat,
    ignorePageName = false,
    dpi?: number | null,
  ): void {
    const extension = format === 'jpeg' ? 'jpg' : format;
    const name = `${this.getBaseFilename(ignorePageName)}${xml ? '.kestle' : ''}.${extension}`;
    const uri = this.createImageDataUri(canvas, xml, format, dpi);
    this.saveData(name, extension, uri.slice(uri.lastIndexOf(',') + 1), `image/${format}`, true);
  },

  /** For plug-ins that still call it here; the editor's own operation does the work. */
  exportToCanvas(...args: Parameters<Editor['exportToCanvas']>): void {
    EditorUi.debug('SHOULD NOT BE CALLED: exportToCanvas');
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
