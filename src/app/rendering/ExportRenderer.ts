import { wrap } from '../../core/compose';
import { qzRectangle } from '../../core/util/qzRectangle';
import { type Steps, takePart } from '../../core/util/steps';
import { Graph } from '../../editor/graph';
import { drawPicture } from '../../editor/graph/svg/drawPicture';
import type { DiagramPage } from '../../editor/pages';
import { getReadablePages } from '../../editor/pages/damagedPages';
import { Editor } from '../../editor/ui/Editor';
import type { HeadlessEditorUi } from '../../editor/ui/HeadlessEditorUi';
import { finishLinks } from '../../editor/ui/printedLinks';
import { LAID_OUT } from '../../editor/ui/printing';
import { prepareFormulas } from '../formats/resources/math';
import { createRenderingGraph } from './createRenderingGraph';
import { openDocument } from './documents';
import { Paper } from './Paper';
import { PendingLoads } from './PendingLoads';
import { type RenderExtras, type RenderRequest, toNumber } from './RenderRequest';

/** What the page shows after a request. A PDF file may show more pages than the one that this tells about. */
export interface Rendering {
  request: RenderRequest;
  graph: Graph;
  /** The option of the drawn page. The graph draws formulas only while its own is on. */
  mathEnabled: boolean;
  scale: number;
  /** The part of the browser's page that the picture takes. */
  bounds: qzRectangle;
  pageId: string;
  /** How many pages the document has. */
  pageCount: number;
  /** The addresses of images that could not be loaded. */
  missing: string[];
}

/** The pages of the document that are exported: for a picture, one. */
function getExportedPages({ pages }: HeadlessEditorUi, { format, allPages, from, to }: RenderRequest): DiagramPage[] {
  if (format === 'pdf' && allPages === '1') return pages!;
  const first = Math.min(toNumber(from, 0), pages!.length - 1);
  const last = format === 'pdf' ? toNumber(to, first) : first;
  return pages!.slice(first, Math.max(first, last) + 1);
}

/** Pages look as in the window that asks for them, also those behind others. */
function hideTags(ui: HeadlessEditorUi, { hiddenTags = [] }: RenderExtras): void {
  for (const [i, tags] of hiddenTags.entries()) {
    const page = ui.pages![i];
    if (page === ui.currentPage) ui.editor.graph.hiddenTags = tags;
    else if (tags.length) ui.updatePageRoot(page).viewState!.hiddenTags = tags;
  }
}

/** Waits no longer than for an image that never comes, and never fails. */
const settle = (work: Promise<unknown>): Promise<unknown> =>
  Promise.race([work.catch(console.error), new Promise(resolve => setTimeout(resolve, PendingLoads.timeout))]);

async function typesetFormulas(drawn: Element[]): Promise<void> {
  for (const element of drawn) {
    const isDone = new Promise<void>(resolve => {
      Editor.onMathJaxDone = resolve;
    });
    Editor.MathJaxRender(element);
    await settle(isDone);
  }
}

/** The scale of a picture, which a request may give as the size that the diagram has in it. */
function getPictureScale(graph: Graph, { scale, w, h }: RenderRequest): number {
  const { width, height } = graph.getGraphBounds();
  const fitted = Math.min(
    toNumber(w, 0) / width || Number.POSITIVE_INFINITY,
    toNumber(h, 0) / height || Number.POSITIVE_INFINITY,
  );
  return toNumber(scale, 0) || (Number.isFinite(fitted) ? fitted : 1);
}

function addPicture(graph: Graph, { bg, border }: RenderRequest, scale: number): Element {
  const svg = drawPicture(graph, { background: bg, scale, border: toNumber(border, 0) });
  if (graph.shadowVisible) graph.addSvgShadow(svg);
  const block = document.createElement('div');
  block.append(svg);
  document.body.append(block);
  return svg;
}

/** Goes through the steps of a page, which may have thousands of cells and take hundreds of sheets. */
function finish<T>(steps: Steps<T>, onProgress: (share: number) => void): T {
  let step = steps.next();
  for (; !step.done; step = steps.next()) onProgress(step.value);
  return step.value;
}

/** For those who watch the page from outside: tells that it is complete, and what it shows. */
function addMarker({ bounds, pageId, scale, pageCount }: Rendering): void {
  const marker = document.createElement('div');
  marker.id = 'LoadingComplete';
  marker.style.display = 'none';
  const attributes = { bounds: JSON.stringify(bounds), 'page-id': pageId, scale, pageCount };
  for (const [name, value] of Object.entries(attributes)) marker.setAttribute(name, String(value));
  document.body.append(marker);
}

/** Draws documents into the page, for whoever prints or photographs it. */
export class ExportRenderer {
  private loads = new PendingLoads();
  private graph: Graph | null = null;

  constructor() {
    wrap(Graph, 'createFontElement', previous => (name, url) => {
      const element = previous.call(Graph, name, url);
      const href = element.nodeName === 'LINK' ? element.getAttribute('href') : null;
      if (href) this.loads.processGoogleFontCss(href);
      return element;
    });
  }

  private showGraph(graph: Graph | null): void {
    this.graph?.destroy();
    this.graph = graph;
  }

  /** Resolves when everything that the drawing shows has loaded. `onProgress` learns what share of the pages is drawn. */
  async render(request: RenderRequest, onProgress?: (share: number) => void): Promise<Rendering> {
    document.body.replaceChildren();
    this.loads = new PendingLoads();
    const extras: RenderExtras = JSON.parse(request.extras || '{}');
    Graph.diagramLanguage = extras.diagramLanguage ?? null;
    Graph.translateDiagram = !!extras.diagramLanguage;

    const ui = openDocument(request.xml);
    hideTags(ui, extras);
    const pages = getReadablePages(ui, getExportedPages(ui, request));
    const paper = request.format === 'pdf' ? new Paper(request, extras) : null;
    let scale = 1;
    let drawn: Element[] = [];
    for (const [i, page] of pages.entries()) {
      const tell = (share: number): void => onProgress?.((i + share) / pages.length);
      const graph = createRenderingGraph(ui, page, extras);
      tell(LAID_OUT);
      this.showGraph(graph);
      for (const { url } of graph.getCustomFonts()) this.loads.processGoogleFontCss(url);
      await prepareFormulas(graph);
      scale = paper ? toNumber(request.scale, 1) : getPictureScale(graph, request);
      drawn = paper ? finish(takePart(paper.add(graph, page), LAID_OUT, 1), tell) : [addPicture(graph, request, scale)];
      if (paper && graph.mathEnabled) await typesetFormulas(drawn);
    }
    paper?.finish();
    const graph = this.graph!;
    finishLinks(document, graph, pages);
    ui.destroy();
    // All that is measured is on the paper now: the browser would lay it out twice.
    if (paper) graph.container!.style.display = 'none';
    await this.waitForLoads();

    const { x, y, width, height } = drawn[0].getBoundingClientRect();
    const rendering: Rendering = {
      request,
      graph,
      mathEnabled: graph.mathEnabled,
      scale,
      bounds: new qzRectangle(x, y, width, height),
      pageId: pages.at(-1)!.getId(),
      pageCount: ui.pages!.length,
      missing: [...this.loads.missing],
    };
    addMarker(rendering);
    return rendering;
  }

  private async waitForLoads(): Promise<void> {
    this.loads.waitForImages('image', 'xlink:href');
    this.loads.waitForImages('img', 'src');
    this.loads.waitForGoogleFontImports(document.body);
    this.loads.decrementWaitCounter();
    await this.loads.finished;
    await settle(document.fonts.ready);
  }
}
