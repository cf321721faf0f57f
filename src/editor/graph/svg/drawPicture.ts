import { withoutPreviews } from '../../../core/handler/withoutPreviews';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '..';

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
  /** "diagram" for pictures that a document is stored as. */
  exportType?: string | null;
}

/** Draws what the model holds, by the operation that plug-ins replace. That takes all options in a row. */
export const drawPicture = (graph: Graph, options: PictureOptions): SVGSVGElement =>
  withoutPreviews(graph, () =>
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
    ),
  );
