import { qzRectangle } from '../../core/util/qzRectangle';
import type { qzCellState } from '../../core/view/qzCellState';
import type { qzPrintPreview } from '../../core/view/qzPrintPreview';
import type { Graph } from '../../editor/graph';
import { createPrintPreview, getPlacement } from '../../editor/ui/printing';
import { type RenderExtras, type RenderRequest, toNumber } from './RenderRequest';

/** A sheet that just holds the diagram. */
function getCroppedPaper(graph: Graph, scale: number, margin: number): qzRectangle {
  const { width, height } = graph.getGraphBounds();
  const lengths = [width, height].map(length => Math.max(1, Math.ceil(length * scale)) + 2 * margin);
  return new qzRectangle(0, 0, lengths[0], lengths[1]);
}

function getPlaceOnPaper(graph: Graph, request: RenderRequest, { grid }: RenderExtras): Partial<qzPrintPreview> {
  const scale = toNumber(request.scale, 1) || 1;
  const border = toNumber(request.pageMargin, 0);
  const isCropped = request.crop === '1' && request.fit !== '1';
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
    : getPlacement(graph, options, graph.pageFormat);
  return {
    ...place,
    backgroundColor: request.bg ?? place.backgroundColor,
    gridSize: grid?.size ?? 0,
    gridSteps: grid?.steps ?? 0,
    gridColor: grid?.color ?? null,
  };
}

/** Draws diagrams into the page as the sheets of a PDF file. */
export class Paper {
  private preview: qzPrintPreview | null = null;

  constructor(
    private readonly request: RenderRequest,
    private readonly extras: RenderExtras,
  ) {}

  /** Adds the sheets that a page of the document takes; links to the page lead to the first of them. */
  add(graph: Graph, pageId: string): Element[] {
    this.preview ??= Object.assign(createPrintPreview(graph), {
      wnd: window,
      getLinkForCellState: ({ cell }: qzCellState) => graph.getAbsoluteUrl(graph.getLinkForCell(cell)),
    });
    Object.assign(this.preview, getPlaceOnPaper(graph, this.request, this.extras));
    const count = document.body.childElementCount;
    this.preview.appendGraph(graph);
    const sheets = [...document.body.children].slice(count);
    sheets[0].id = `page/id,${pageId}`;
    return sheets;
  }

  /** Tells the browser the sizes of the sheets. */
  finish(): void {
    this.preview?.addPendingCss(document);
  }
}
