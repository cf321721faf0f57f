import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import type { qzUrlConverter } from '../../../core/util/qzUrlConverter';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { goOn, headFor, unlessGivenUp } from '../../../editor/ui/LongWork';
import { getMissingFiles, type ImageCache } from '../resources/images';
import { prepareFormulas } from '../resources/math';
import { drawOutput, embedResources, type OutputOptions } from './drawOutput';

/** Browsers draw nothing on a canvas with a longer side. */
const maxSide = 65535;

/** Loads a picture without drawing it yet, as decoding it would do. */
const loadSvg = (xml: string): Promise<HTMLImageElement> =>
  new Promise((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error(qzResources.get('unknownError')));
    image.src = Editor.createSvgDataUri(xml);
  });

/** The share of its size that a picture can have at most. */
const getPossibleShare = (width: number, height: number): number =>
  Math.min(1, maxSide / width, maxSide / height, Math.sqrt(MAX_AREA / (width * height)));

/**
 * Effects on the whole drawing, such as its shadow, take several times the room of what they are drawn on, and long. So such a
 * picture is drawn in strips of so many pixels.
 */
const stripArea = 12_000_000;

const hasEffect = (root: Element): boolean => root.querySelector(':scope > g[filter]') !== null;

/** Paints a picture that needs nothing from outside, at most as large as the limits. */
async function paint(root: SVGSVGElement, { maxWidth, maxHeight }: CanvasOptions): Promise<HTMLCanvasElement> {
  const [width, height] = ['width', 'height'].map(name => Number.parseFloat(root.getAttribute(name)!));
  const share = Math.min(1, (maxWidth ?? width) / width, (maxHeight ?? height) / height);
  const factor = share * getPossibleShare(width * share, height * share);
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.floor(width * factor));
  canvas.height = Math.max(1, Math.floor(height * factor));
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  const stripHeight = hasEffect(root) ? Math.ceil(stripArea / canvas.width) : canvas.height;
  const image = await loadSvg(qzUtils.getXml(root));
  for (let y = 0; y < canvas.height; y += stripHeight) {
    context.save();
    context.beginPath();
    context.rect(0, y, canvas.width, stripHeight);
    context.clip();
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    context.restore();
    await goOn(Math.min(1, (y + stripHeight) / canvas.height));
  }
  return canvas;
}

function checkSize(root: SVGSVGElement, scale: number): void {
  const [width, height] = ['width', 'height'].map(name => Number.parseFloat(root.getAttribute(name)!));
  const share = getPossibleShare(width, height);
  if (share === 1) return;
  // A border doesn't grow with the drawing, so this leaves a little room
  const zoom = Math.max(1, Math.floor(scale * share * 99));
  throw new Error(qzResources.get('pictureTooLarge', [zoom]));
}

/** Browsers draw a sign for images that they cannot load. */
function removeMissingImages(root: SVGSVGElement, missing: string[]): void {
  for (const image of [...root.querySelectorAll('image, img')]) {
    const address = image.getAttribute('xlink:href') ?? image.getAttribute('src');
    if (missing.includes(address!)) image.remove();
  }
}

/** What a picture is drawn with besides its options. */
interface CanvasOptions {
  imageCache?: ImageCache | null;
  converter?: qzUrlConverter | null;
  /** Larger pictures are made smaller. So are those for which browsers have no room. */
  maxWidth?: number | null;
  maxHeight?: number | null;
  /** The user has chosen the size: where there is no room for it, he learns which one is possible. */
  isExact?: boolean;
}

interface Drawing {
  canvas: HTMLCanvasElement;
  root: SVGSVGElement;
  /** The addresses of pictures and fonts that could not be had. */
  missing: string[];
}

/** Draws a diagram as pixels. */
export async function drawCanvas(
  editor: Editor,
  graph: Graph,
  picture: OutputOptions,
  options: CanvasOptions = {},
): Promise<Drawing> {
  const { imageCache, converter, isExact } = options;
  await prepareFormulas(graph);
  headFor(0.3);
  const root = drawOutput(editor, graph, picture);
  const fonts = graph.getCustomFonts();
  if (isExact) checkSize(root, picture.scale ?? 1);
  await goOn();
  headFor(0.5);
  await unlessGivenUp(embedResources(editor, root, { fonts, imageCache, converter }));
  await goOn();
  headFor(0.9);
  const missing = getMissingFiles(root);
  removeMissingImages(root, missing);
  const canvas = await paint(root, options);
  return { canvas, root, missing };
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
    const picture = {
      background,
      scale,
      border,
      noCrop,
      cells: cells ?? ((ignoreSelection ?? true) ? null : shown.getSelectionCells()),
      isTransparent: transparentBackground,
      hasShadow: addShadow,
      isShadowInBorder: !!border,
      hasGrid: grid,
      theme,
      exportType,
    };
    drawCanvas(this, shown, picture, { imageCache, converter, maxWidth: width, maxHeight: limitHeight }).then(
      ({ canvas, root }) => callback(canvas, root),
      cause => error?.(cause),
    );
  },
});

type CanvasExport = typeof canvasExport;
declare module '../../../editor/ui/Editor/Editor' {
  interface Editor extends CanvasExport {}
}
extend(Editor, canvasExport);
