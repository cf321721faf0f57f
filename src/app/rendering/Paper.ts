import { qzConstants } from '../../core/util/qzConstants';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Steps } from '../../core/util/steps';
import type { qzPrintPreview } from '../../core/view/qzPrintPreview';
import type { Graph } from '../../editor/graph';
import type { DiagramPage } from '../../editor/pages';
import { appendPage, createPrintPreview, getPaperColor, getPlacement } from '../../editor/ui/printing';
import { type RenderExtras, type RenderRequest, toNumber } from './RenderRequest';

/** The longest side of a sheet, in pixels: readers of PDF files know none of more than 200 inches. */
const LONGEST = 20_000;

/** The scale at which a diagram of any size has room on one sheet. */
function limitScale(graph: Graph, scale: number, margin: number): number {
  const { width, height } = graph.getGraphBounds();
  return Math.min(scale, (LONGEST - 2 * margin) / Math.max(1, width, height));
}

/** How much smaller a page has to become, such as that of a plan that is drawn in its real size. */
const getShrinkage = ({ pageFormat }: Graph): number =>
  Math.min(1, LONGEST / Math.max(pageFormat.width, pageFormat.height));

const scalePaper = ({ width, height }: qzRectangle, scale: number): qzRectangle =>
  new qzRectangle(0, 0, width * scale, height * scale);

/** A sheet that just holds the diagram; an empty page stays as it is. */
function getCroppedPaper(graph: Graph, scale: number, margin: number): qzRectangle {
  const { width, height } = graph.getGraphBounds();
  if (!width && !height) return graph.pageFormat;
  const lengths = [width, height].map(length => Math.max(1, Math.ceil(length * scale)) + 2 * margin);
  return new qzRectangle(0, 0, lengths[0], lengths[1]);
}

function getPlaceOnPaper(graph: Graph, request: RenderRequest, { grid }: RenderExtras): Partial<qzPrintPreview> {
  const border = toNumber(request.pageMargin, 0);
  const isCropped = request.crop === '1' && request.fit !== '1';
  const wanted = toNumber(request.scale, 1) || 1;
  const shrinkage = getShrinkage(graph);
  const scale = isCropped ? limitScale(graph, wanted, border) : wanted * shrinkage;
  const options = {
    scale,
    border,
    selection: false,
    grid: false,
    fit: request.fit === '1',
    sheetsAcross: toNumber(request.sheetsAcross, 1) || 1,
    sheetsDown: toNumber(request.sheetsDown, 1) || 1,
  };
  const place = isCropped
    ? { scale, border, pageFormat: getCroppedPaper(graph, scale, border), x0: 0, y0: 0, autoOrigin: true }
    : getPlacement(graph, options, scalePaper(graph.pageFormat, shrinkage));
  return {
    ...place,
    // Every page has its own; the request only knows that of the page on view.
    backgroundColor: request.bg === qzConstants.NONE ? null : getPaperColor(graph),
    gridSize: grid?.size ?? 0,
    gridSteps: grid?.steps ?? 0,
    gridColor: grid?.color ?? null,
  };
}

/**
 * Browsers round sheets to whole points: a smaller one would cut off a line at its border. The page's colour fills what
 * a larger one has beside the drawing.
 */
function useWholePoints(preview: qzPrintPreview): void {
  const { getPageClassCss } = preview;
  preview.getPageClassCss = (name, paper) => {
    const [width, height] = [paper.width, paper.height].map(
      length => `${Math.ceil((length / preview.pixelsPerInch) * 72 - 0.01)}pt`,
    );
    const css = getPageClassCss.call(preview, name, paper);
    return `${css}@page ${name} { size: ${width} ${height}; } .${name} { width: ${width}; height: ${height}; }\n`;
  };
}

/** Draws diagrams into the page as the sheets of a PDF file. */
export class Paper {
  private preview: qzPrintPreview | null = null;

  constructor(
    private readonly request: RenderRequest,
    private readonly extras: RenderExtras,
  ) {}

  *add(graph: Graph, page: DiagramPage): Steps<Element[]> {
    if (!this.preview) {
      this.preview = Object.assign(createPrintPreview(graph), { wnd: window });
      useWholePoints(this.preview);
    }
    Object.assign(this.preview, getPlaceOnPaper(graph, this.request, this.extras));
    const sheets = (yield* appendPage(this.preview, graph, page)) as HTMLElement[];
    for (const sheet of sheets) sheet.style.background = this.preview.backgroundColor ?? '';
    return sheets;
  }

  /** Tells the browser the sizes of the sheets. */
  finish(): void {
    this.preview?.addPendingCss(document);
  }
}
