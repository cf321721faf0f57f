import { qzClient } from '../../core/util/qzClient';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { type Steps, takePart } from '../../core/util/steps';
import { qzPrintPreview } from '../../core/view/qzPrintPreview';
import type { Graph } from '../graph';
import type { DiagramPage } from '../pages';
import { getReadablePages, tellMissingPages } from '../pages/damagedPages';
import { createOutputGraph } from '../pages/outputGraph';
import { Editor } from './Editor';
import type { EditorUi } from './EditorUi';
import { GivenUp, hasToWait, runLongWork } from './LongWork';
import { finishLinks, markPage } from './printedLinks';
import { withoutEnding } from './withoutEnding';

/** What is printed, and how. Pages count from 1. */
export interface PrintOptions {
  allPages: boolean;
  pagesFrom: number;
  pagesTo: number;
  /** Prints only the selected cells of the shown page. */
  selection: boolean;
  crop: boolean;
  transparent: boolean;
  /** 1 prints the diagram at its own size. */
  scale: number;
  grid: boolean;
  includeCopy: boolean;
  /** Free space around the diagram, in pixels on the paper. */
  border: number;
  /** Spreads each page of the diagram over the given sheets instead. */
  fit: boolean;
  sheetsAcross: number;
  sheetsDown: number;
}

/** The share of drawing a page that is done once its cells have their places. */
export const LAID_OUT = 0.3;

export const getPaperColor = ({ background }: Graph): string =>
  !background || background === 'none' ? '#ffffff' : background;

export function createPrintPreview(
  graph: Graph,
  scale?: number | null,
  pageFormat?: qzRectangle | null,
  border?: number | null,
  x0?: number | null,
  y0?: number | null,
  autoOrigin = false,
): qzPrintPreview {
  const preview = new qzPrintPreview(graph, scale, pageFormat, border, x0, y0);
  preview.title = qzResources.get('preview');
  preview.addPageCss = !qzClient.IS_SF;
  preview.printBackgroundImage = true;
  preview.autoOrigin = autoOrigin;
  preview.backgroundColor = getPaperColor(graph);
  const { isTextLabel, getLinkForCellState } = preview;
  preview.isTextLabel = node => node.getAttribute('class') !== 'geHint' && isTextLabel.call(preview, node);
  preview.getLinkForCellState = state =>
    graph.getAbsoluteUrl(getLinkForCellState.call(preview, state) ?? graph.getLinkForCell(state.cell));
  return preview;
}

/** Prints what a preview shows, once its window has drawn it. */
export function printPreview({ wnd }: qzPrintPreview): void {
  if (!wnd) return;
  if (wnd.document.querySelector('script')) {
    // The page has scripts to run first, and prints then.
    Object.assign(wnd, { IMMEDIATE_PRINT: true });
    return;
  }
  setTimeout(() => {
    try {
      wnd.focus();
      wnd.print();
      wnd.close();
    } catch {
      // The user has closed the window.
    }
  }, 500);
}

/** A quarter of an inch at the border of the paper, which many printers leave white. */
export const UNPRINTABLE = 25;

/** How a diagram lies on the paper: on the sheets that the canvas shows, or from its own corner. */
export function getPlacement(
  graph: Graph,
  options: Omit<PrintOptions, 'allPages' | 'pagesFrom' | 'pagesTo' | 'crop' | 'transparent' | 'includeCopy'>,
  paper: qzRectangle,
): Partial<qzPrintPreview> {
  const { scale, fit, grid, sheetsAcross, sheetsDown } = options;
  const border = fit ? Math.max(options.border, UNPRINTABLE) : options.border;
  const bounds = graph.getGraphBounds();
  const width = Math.max(1, bounds.width / graph.view.scale);
  const height = Math.max(1, bounds.height / graph.view.scale);
  // Sheets beside each other share what a printer may cut off from both.
  const overlap = fit ? Math.min(2 * UNPRINTABLE, paper.width / 4, paper.height / 4) : 0;
  const join = (sheet: number, sheets: number): number => sheet + (sheets - 1) * (sheet - overlap);
  // Small diagrams keep their size.
  const fitted = Math.min(
    1 / graph.pageScale,
    (join(paper.width, sheetsAcross) - 2 * border) / width,
    (join(paper.height, sheetsDown) - 2 * border) / height,
  );
  const isOnPages = graph.pageVisible && !fit && !options.selection;
  const layout = isOnPages ? graph.getPageLayout() : null;
  const size = graph.getPageSize();
  // What was fitted lies in the middle of the sheets that it takes.
  const center = (sheet: number, length: number): number => {
    const sheets = Math.max(1, Math.ceil((length * fitted + 2 * border - overlap) / (sheet - overlap) - 0.001));
    return (border - (join(sheet, sheets) - length * fitted) / 2) / fitted;
  };
  const origin = fit
    ? { x0: center(paper.width, width), y0: center(paper.height, height) }
    : { x0: (layout?.x ?? 0) * size.width, y0: (layout?.y ?? 0) * size.height };
  return {
    ...origin,
    scale: fit ? fitted : scale / graph.pageScale,
    pageFormat: paper,
    border: isOnPages ? 0 : border,
    overlap,
    autoOrigin: !isOnPages,
    backgroundColor: getPaperColor(graph),
    gridSize: grid ? graph.gridSize : 0,
    gridSteps: graph.view.gridSteps,
    gridColor: graph.view.gridColor,
  };
}

/** Where pages are drawn, if not in a window of their own. */
interface Target {
  target: Window;
  css: string;
  setUp: (preview: qzPrintPreview) => void;
}

/** Adds the sheets that a page of the document takes to the open one of a preview, in steps. */
export function* appendPage(preview: qzPrintPreview, graph: Graph, page: DiagramPage | null): Steps<Element[]> {
  const { body } = preview.wnd!.document;
  const count = body.childElementCount;
  yield* preview.appendPages(graph);
  const sheets = [...body.children].slice(count);
  if (page) markPage(sheets[0], page.getId());
  return sheets;
}

function getPrintedPages({ pages, currentPage }: EditorUi, options: PrintOptions): (DiagramPage | null)[] {
  if (options.selection) return [currentPage];
  const all = pages ?? [null];
  return options.allPages ? all : all.slice(options.pagesFrom - 1, options.pagesTo);
}

/** Begins a document for printed pages; null when the browser opens no window for it. */
export function openPreview(ui: EditorUi, paper: qzRectangle | null, target?: Target): qzPrintPreview | null {
  const preview = createPrintPreview(ui.editor.graph, null, paper);
  // Lists of printers show it, and PDF files get it as their name.
  const title = ui.getCurrentFile()?.getTitle();
  if (title) preview.title = withoutEnding(title);
  target?.setUp(preview);
  // Only the sheets are white in dark windows.
  const css = Editor.isDarkMode() ? '@media screen { body { background: #121315; } }' : null;
  return preview.openDocument(target?.css ?? css, target?.target) && preview;
}

/**
 * Draws the chosen pages, without a paper each on its own, in steps of which each gives the share that is done. The
 * document stays open for more. `most` sheets are only the first ones.
 */
export function* drawPages(
  preview: qzPrintPreview,
  ui: EditorUi,
  options: PrintOptions,
  paper: qzRectangle | null,
  most = Number.POSITIVE_INFINITY,
): Generator<number, void> {
  const { graph: shown } = ui.editor;
  const { document } = preview.wnd!;
  const { children } = document.body;
  const cells = options.selection ? shown.model.getTopmostCells(shown.getSelectionCells()) : null;
  const printed = getReadablePages(ui, getPrintedPages(ui, options));
  for (const [i, page] of printed.entries()) {
    const count = children.length;
    if (count >= most) break;
    yield i / printed.length;
    const graph = createOutputGraph(ui, page, { cells, isCopy: true });
    try {
      Object.assign(preview, getPlacement(graph, options, paper ?? graph.pageFormat));
      yield* takePart(
        preview.appendPages(graph, most - count),
        (i + LAID_OUT) / printed.length,
        (i + 1) / printed.length,
      );
    } finally {
      graph.destroy();
    }
    if (page) markPage(children[count], page.getId());
  }
  finishLinks(document, shown, printed);
}

/** Opens the chosen pages in a window of their own and, without `keepPreview`, prints them from there. */
export function printPages(ui: EditorUi, options: PrintOptions, paper: qzRectangle | null, keepPreview: boolean): void {
  tellMissingPages(ui, getPrintedPages(ui, options), () => {
    if (hasToWait(ui)) return;
    // Before anything else: browsers soon forget that the user has asked for it
    const preview = openPreview(ui, paper);
    const wnd = preview?.wnd;
    if (!wnd) {
      ui.alert(qzResources.get('popupBlocked'));
      return;
    }
    const draw = function* (): Steps<void> {
      let isComplete = false;
      try {
        for (const share of drawPages(preview, ui, options, paper)) {
          if (wnd.closed) throw new GivenUp();
          yield share;
        }
        isComplete = true;
      } finally {
        if (!isComplete) wnd.close();
      }
    };
    runLongWork(ui, 'working', draw, () => {
      preview.closeDocument();
      if (!keepPreview) printPreview(preview);
    });
  });
}
