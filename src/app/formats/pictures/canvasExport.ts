import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import type { qzUrlConverter } from '../../../core/util/qzUrlConverter';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { inlineFonts } from '../resources/fonts';
import type { ImageCache } from '../resources/images';
import { prepareFormulas } from '../resources/math';
import { getPictureColor } from './pictureColor';
import { addGrid } from './pictureGrid';

/** Browsers draw nothing on a canvas with a longer side. */
const maxSide = 65535;

/** Loads a picture without drawing it yet, as decoding it would do. */
const loadSvg = (root: SVGSVGElement): Promise<HTMLImageElement> =>
  new Promise((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error(qzResources.get('unknownError')));
    image.src = Editor.createSvgDataUri(qzUtils.getXml(root));
  });

/** Paints a picture that needs nothing from outside, at most as large as the limits. */
async function paint(root: SVGSVGElement, maxWidth: number, maxHeight: number): Promise<HTMLCanvasElement> {
  const [width, height] = ['width', 'height'].map(name => Number.parseFloat(root.getAttribute(name)!));
  const factor = Math.min(1, maxWidth / width, maxHeight / height);
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(width * factor));
  canvas.height = Math.max(1, Math.round(height * factor));
  if (canvas.width * canvas.height > MAX_AREA || Math.max(canvas.width, canvas.height) > maxSide) {
    throw new Error(qzResources.get('drawingTooLarge'));
  }
  const image = await loadSvg(root);
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas;
}

const canvasExport = feature<Editor>()({
  /**
   * Draws a diagram, by default that of the editor, as pixels. `width` and `limitHeight` make a larger picture smaller.
   * Without `ignoreSelection` only the selection is drawn, and with `cells` only those.
   */
  exportToCanvas(
    callback: (canvas: HTMLCanvasElement, svgRoot: SVGSVGElement) => void,
    width?: number | null,
    imageCache?: ImageCache | null,
    background?: string | null,
    error?: ((cause: unknown) => void) | null,
    limitHeight?: number | null,
    ignoreSelection?: boolean | null,
    scale?: number | null,
    transparentBackground?: boolean | null,
    addShadow?: boolean | null,
    converter?: qzUrlConverter | null,
    graph?: Graph | null,
    border?: number | null,
    noCrop?: boolean | null,
    grid?: boolean | null,
    theme?: string | null,
    exportType?: string | null,
    cells?: qzCell[] | null,
  ): void {
    const shown = graph ?? this.graph;
    const drawn = cells ?? ((ignoreSelection ?? true) ? null : shown.getSelectionCells());
    const options = { scale: scale || 1, border: border ?? 0, noCrop: noCrop ?? false, cells: drawn };
    const draw = (): SVGSVGElement => {
      const root = shown.getSvg(
        background ?? getPictureColor(shown, transparentBackground, theme),
        options.scale,
        options.border,
        options.noCrop,
        null,
        true,
        null,
        null,
        null,
        addShadow,
        false,
        theme,
        exportType,
        options.cells,
      );
      if (grid) addGrid(shown, root, options);
      if (addShadow) shown.addSvgShadow(root, null, false, options.border === 0);
      if (shown.mathEnabled) this.addMathCss(root);
      return root;
    };
    const work = async (): Promise<[HTMLCanvasElement, SVGSVGElement]> => {
      await prepareFormulas(shown);
      const root = draw();
      await inlineFonts(this, root);
      await new Promise(resolve => this.convertImages(root, resolve, imageCache, converter));
      return [await paint(root, width ?? Number.POSITIVE_INFINITY, limitHeight ?? Number.POSITIVE_INFINITY), root];
    };
    work().then(
      ([canvas, root]) => callback(canvas, root),
      cause => error?.(cause),
    );
  },
});

type CanvasExport = typeof canvasExport;
declare module '../../../editor/ui/Editor/Editor' {
  interface Editor extends CanvasExport {}
}
extend(Editor, canvasExport);
