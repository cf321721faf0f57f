import { withoutPreviews } from '../../../core/handler/withoutPreviews';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '..';
import { drawWithOptions } from './svgExport';

/** What a picture of a diagram shows, and how. */
export interface PictureOptions {
  /** The colour of the paper; without one the picture is transparent. */
  background?: string | null;
  /** 1 for the diagram's own size. */
  scale?: number | null;
  /** Free space around the diagram, in pixels of the picture. */
  border?: number | null;
  /** The picture keeps the extent of the whole diagram, also when only a part of it is drawn. */
  noCrop?: boolean | null;
  isCrisp?: boolean | null;
  /** The cells that are drawn with what they hold; null for all. */
  cells?: qzCell[] | null;
  /** Where links of the web open that don't say it themselves. */
  linkTarget?: string | null;
  hasLinks?: boolean;
  hasShadow?: boolean | null;
  /** A style sheet in the picture loads the fonts of the document. */
  hasFontLinks?: boolean | null;
  /** "light", "dark" or "auto", which follows the reader's system; none keeps that of the graph. */
  theme?: string | null;
  /** Only the pixels of the picture leave the program. */
  isForPixels?: boolean;
  /** Only the text of the picture leaves the program, as `getPictureXml` writes it. */
  isForText?: boolean;
  /** "diagram" for pictures that a document is stored as. */
  exportType?: string | null;
}

/** Calls the operation that plug-ins replace, which takes all that in a row. */
const draw = (graph: Graph, options: PictureOptions): SVGSVGElement =>
  graph.getSvg(
    options.background,
    options.scale,
    options.border,
    options.noCrop,
    options.isCrisp,
    true,
    true,
    null,
    options.linkTarget,
    options.hasShadow,
    options.hasFontLinks,
    options.theme,
    options.exportType,
    options.cells,
    null,
    options.hasLinks === false,
  );

/** As the program itself draws. */
const { getSvg, createSvgImageExport, createSvgExportCanvas } = Graph.prototype;

/** Plug-ins may draw in another way. */
const isDrawnByProgram = (graph: Graph): boolean =>
  graph.getSvg === getSvg &&
  graph.createSvgImageExport === createSvgImageExport &&
  graph.createSvgExportCanvas === createSvgExportCanvas;

/** Typesetters of formulas look for elements of the browser. */
const canBeDrafted = ({ mathEnabled }: Graph, { cells, isForPixels, isForText }: PictureOptions): boolean =>
  (!!isForPixels || !!isForText) && !cells && !mathEnabled;

export function drawPicture(graph: Graph, options: PictureOptions): SVGSVGElement {
  const { isDrawnAsPixels, isDrafted } = graph;
  const isOwn = isDrawnByProgram(graph);
  // The graph knows what is drawn for as long as that lasts
  Object.assign(graph, { isDrawnAsPixels: !!options.isForPixels, isDrafted: isOwn && canBeDrafted(graph, options) });
  try {
    return isOwn ? withoutPreviews(graph, () => drawWithOptions(graph, options)) : draw(graph, options);
  } finally {
    Object.assign(graph, { isDrawnAsPixels, isDrafted });
  }
}
