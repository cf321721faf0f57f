import { type ExportCanvas, qzImageExport } from '../canvas/qzImageExport';
import { qzSvgCanvas2D } from '../canvas/qzSvgCanvas2D';
import { defaults } from '../compose';
import { qzImageShape } from '../shape/qzImageShape';
import { qzClient } from '../util/qzClient';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import {
  findParts,
  findRow,
  isSeen,
  isWithin,
  isWorthSheet,
  measureParts,
  type Part,
  reachesInto,
  reachesOnto,
} from './printedParts';
import type { qzCellState } from './qzCellState';
import type { qzGraph } from './qzGraph';

/** The part of a diagram that goes onto one page: where it starts in the diagram, and its size on the paper. */
type Clip = qzRectangle;

/** The thinnest line on paper, in pixels there: a quarter of a point. Printers draw that, where screens need a pixel. */
const HAIRLINE = 0.35;

/**
 * Writes diagrams into a new window as pages of paper, ready for the browser's print command.
 *
 * `open` prints the graph of the preview. With `keepOpen`, `appendGraph` may then add other diagrams, also on other
 * paper, until `closeDocument`.
 */
export class qzPrintPreview {
  graph: qzGraph;
  scale: number;
  /** Size of the paper in pixels. */
  pageFormat: qzRectangle;
  /** Free space around the diagram, in pixels on the paper. */
  border: number;
  /** The point of the diagram at the top left of the first page; with `autoOrigin` counted from its corner. */
  x0: number;
  y0: number;
  autoOrigin!: boolean;

  title: string | null = null;
  pageMargin!: number;
  /** What neighbouring pages both show, in pixels on the paper: printers leave the borders of sheets white. */
  overlap!: number;
  pixelsPerInch!: number;
  /** Whether the style sheet sets the size of the paper for the whole document. */
  addPageCss!: boolean;
  defaultCss!: string;
  printBackgroundImage!: boolean;
  backgroundColor!: string | null;

  gridSize!: number;
  /** Every such line of the grid is a strong one. */
  gridSteps!: number;
  gridColor!: string | null;

  wnd: Window | null = null;
  /** The paper formats without rules so far, by the names of their page classes. */
  private pageClasses = new Map<string, qzRectangle>();
  private knownClasses = new Set<string>();

  constructor(
    graph: qzGraph,
    scale?: number | null,
    pageFormat?: qzRectangle | null,
    border?: number | null,
    x0?: number | null,
    y0?: number | null,
  ) {
    this.graph = graph;
    this.scale = scale ?? 1 / graph.pageScale;
    this.pageFormat = pageFormat ?? graph.pageFormat;
    this.border = border ?? 0;
    this.x0 = x0 ?? 0;
    this.y0 = y0 ?? 0;
  }

  /** Shows the preview in a window, by default a new one. Returns null when the browser refuses to open it. */
  open(css?: string | null, targetWindow?: Window | null, keepOpen = false): Window | null {
    if (!this.openDocument(css, targetWindow)) return null;
    this.appendGraph(this.graph);
    if (!keepOpen) this.closeDocument();
    return this.wnd;
  }

  /** Begins a document without pages. */
  openDocument(css?: string | null, targetWindow?: Window | null): Window | null {
    this.wnd = targetWindow ?? window.open();
    if (!this.wnd) return null;
    const doc = this.wnd.document;
    doc.open();
    doc.writeln(`<!DOCTYPE html>${this.getDoctype()}`);
    doc.writeln('<html>');
    doc.writeln('<head>');
    this.writeHead(doc, css);
    doc.writeln('</head>');
    doc.writeln('<body>');
    return this.wnd;
  }

  /** What old browsers need before the document. */
  getDoctype(): string {
    return '';
  }

  writeHead(doc: Document, css?: string | null): void {
    if (this.title) doc.writeln(`<title>${qzUtils.htmlEntities(this.title)}</title>`);
    qzClient.link('stylesheet', `${qzClient.basePath}/../css/common.css`, doc);
    doc.writeln('<style type="text/css">');
    doc.writeln(this.defaultCss);
    if (this.addPageCss && this.pageFormat) {
      doc.writeln('@page {');
      doc.writeln(`  margin: ${this.inches(this.pageMargin)};`);
      doc.writeln(`  size: ${this.inches(this.pageFormat.width)} ${this.inches(this.pageFormat.height)};`);
      doc.writeln('}');
    }
    // Escaping would break selectors; only the end of the element must not be written.
    if (css) doc.writeln(css.replace(/<\/style/gi, '<\\/style'));
    doc.writeln('</style>');
  }

  private inches(pixels: number): string {
    return `${(pixels / this.pixelsPerInch).toFixed(2)}in`;
  }

  /** Gives the pages of a class their own paper size. */
  getPageClassCss(pageClass: string, pageFormat: qzRectangle): string {
    const name = qzUtils.htmlEntities(pageClass);
    const margin = qzUtils.htmlEntities(this.inches(this.pageMargin));
    const width = qzUtils.htmlEntities(this.inches(pageFormat.width));
    const height = qzUtils.htmlEntities(this.inches(pageFormat.height));
    const page = [`@page ${name} {`, '  margin: 0;', `  size: ${width} ${height};`, '}'];
    const box = [`.${name} {`, `  page: ${name};`, `  width: ${width};`, `  height: ${height};`, '}'];
    if (qzClient.IS_SF) box.splice(2, 0, `  padding: ${margin};`);
    const drawing = qzClient.IS_SF ? [] : [`.${name} > svg {`, `  margin: ${margin};`, '}'];
    return [...page, ...box, ...drawing].map(line => `${line}\n`).join('');
  }

  /**
   * Adds the pages of a diagram to the open document, by the scale, paper and origin that are set at that time. Pages
   * between its parts on which nothing is drawn are left out.
   */
  appendGraph(graph: qzGraph): void {
    for (const _share of this.appendPages(graph));
  }

  /** The same in steps, for diagrams on hundreds of pages. Gives the share that is done after each. */
  *appendPages(graph: qzGraph, most = Number.POSITIVE_INFINITY): Generator<number, void> {
    if (!this.wnd) return;
    const { body } = this.wnd.document;
    const pageClass = this.getPageClass(this.pageFormat);
    this.addPendingCss(this.wnd.document);
    const clips = this.getClips(graph);
    const parts = findParts(graph);
    let row: Part[] = [];
    let first: Element | null = null;
    let count = 0;
    let waiting: HTMLElement[] = [];
    const show = (): void => {
      body.append(...waiting);
      waiting = [];
    };
    for (const [i, clip] of clips.entries()) {
      const area = this.getArea(graph, clip);
      if (clip.y !== clips[i - 1]?.y) row = findRow(parts, area);
      const drawing = this.addGraphFragment(graph, clip, row);
      first ??= drawing;
      const isWorth = !!this.placeBackgroundImage(graph, clip) || row.some(part => isWorthSheet(part, area));
      const isFilled = isWorth && [...drawing.lastElementChild!.getElementsByTagName('*')].some(isSeen);
      const isLast = i === clips.length - 1;
      if (isFilled || (isLast && count === 0)) {
        waiting.push(this.createPage(graph, isFilled ? drawing : first, pageClass));
        count++;
      }
      if (count === most) break;
      // The browser lays out all of them each time
      if (waiting.length > count / 2) show();
      yield (i + 1) / clips.length;
    }
    show();
  }

  createPage(_graph: qzGraph, drawing: Element, pageClass: string): HTMLElement {
    const page = this.wnd!.document.createElement('div');
    page.className = pageClass;
    page.append(drawing);
    return page;
  }

  private getPageClass({ width, height }: qzRectangle): string {
    const name = `page-${Math.round(width)}-${Math.round(height)}`;
    if (!this.knownClasses.has(name)) this.pageClasses.set(name, new qzRectangle(0, 0, width, height));
    this.knownClasses.add(name);
    return name;
  }

  /** Divides a diagram into pages, line by line. */
  getClips(graph: qzGraph): Clip[] {
    const { scale, border, autoOrigin, pageFormat, pageMargin, overlap } = this;
    const view = graph.getView();
    const bounds = graph.getGraphBounds();
    const left = bounds.x / view.scale - view.translate.x;
    const top = bounds.y / view.scale - view.translate.y;
    const startX = (autoOrigin ? left : 0) + this.x0 - border / scale;
    const startY = (autoOrigin ? top : 0) + this.y0 - border / scale;
    const width = Math.max(1, pageFormat.width - 2 * pageMargin);
    const height = Math.max(1, pageFormat.height - 2 * pageMargin);
    // Rounding errors must not add an empty page.
    const count = (start: number, end: number, size: number): number =>
      Math.max(1, Math.ceil(((end - start) * scale + border - overlap) / (size - overlap) - 0.001));
    const columns = count(startX, left + bounds.width / view.scale, width);
    const rows = count(startY, top + bounds.height / view.scale, height);

    const clips: Clip[] = [];
    for (let row = 0; row < rows; row++) {
      for (let column = 0; column < columns; column++) {
        const x = startX + (column * (width - overlap)) / scale;
        const y = startY + (row * (height - overlap)) / scale;
        clips.push(new qzRectangle(x, y, width, height));
      }
    }
    return clips;
  }

  /** Draws what lies on one page: the last element of the picture. */
  addGraphFragment(graph: qzGraph, clip: Clip, parts = findParts(graph)): SVGSVGElement {
    const doc = this.wnd!.document;
    const svg = doc.createElementNS(qzConstants.NS_SVG, 'svg') as SVGSVGElement;
    svg.setAttribute('viewBox', `0 0 ${clip.width} ${clip.height}`);
    svg.style.cssText = `display:block;width:${this.inches(clip.width)};height:${this.inches(clip.height)}`;
    const group = doc.createElementNS(qzConstants.NS_SVG, 'g');
    svg.append(group);
    this.addBackgroundImage(graph, clip, group);
    this.drawCells(graph, clip, group, parts);
    this.addGrid(svg, clip);

    const { backgroundColor } = this;
    if (backgroundColor && backgroundColor !== qzConstants.NONE) {
      // Browsers leave CSS backgrounds out when they print.
      const paper = doc.createElementNS(qzConstants.NS_SVG, 'rect');
      paper.setAttribute('width', '100%');
      paper.setAttribute('height', '100%');
      paper.setAttribute('fill', backgroundColor);
      svg.prepend(paper);
    }
    return svg;
  }

  /** Where the picture behind the diagram lies on a page; null where it doesn't reach that. */
  private placeBackgroundImage(graph: qzGraph, clip: Clip): qzRectangle | null {
    const { scale } = this;
    const image = this.printBackgroundImage ? graph.getBackgroundImage() : null;
    if (!image) return null;
    const bounds = new qzRectangle(
      (image.x - clip.x) * scale,
      (image.y - clip.y) * scale,
      image.width * scale,
      image.height * scale,
    );
    return reachesOnto(bounds, new qzRectangle(0, 0, clip.width, clip.height)) ? bounds : null;
  }

  private addBackgroundImage(graph: qzGraph, clip: Clip, group: Element): void {
    const { scale } = this;
    const bounds = this.placeBackgroundImage(graph, clip);
    if (!bounds) return;
    const shape = new qzImageShape(bounds, graph.getBackgroundImage()!.src);
    shape.dialect = qzConstants.DIALECT_SVG;
    shape.scale = scale;
    shape.init(group);
    this.drawBackgroundImage(shape);
  }

  /** Paints the graph's background image into a page; then `node` of the shape holds the picture. */
  drawBackgroundImage(image: qzImageShape): void {
    image.redraw();
  }

  /** What a page shows of the view. */
  private getArea({ view }: qzGraph, clip: Clip): qzRectangle {
    const { scale, translate } = view;
    return new qzRectangle(
      (clip.x + translate.x) * scale,
      (clip.y + translate.y) * scale,
      (clip.width / this.scale) * scale,
      (clip.height / this.scale) * scale,
    );
  }

  private drawCells(graph: qzGraph, clip: Clip, group: Element, parts: Part[]): void {
    const canvas = new qzSvgCanvas2D(group);
    canvas.minStrokeWidth = HAIRLINE;
    canvas.scale(this.scale);
    canvas.translate(-clip.x, -clip.y);
    const area = this.getArea(graph, clip);
    const exporter = new qzImageExport();
    exporter.getLinkForCellState = state => this.getLinkForCellState(state);
    const { drawText } = exporter;
    exporter.drawText = (state, target) => {
      if (state.text?.node && this.isTextLabel(state.text.node)) drawText.call(exporter, state, target);
    };
    measureParts(graph, parts, area);
    for (const part of parts) {
      if (!reachesInto(part, area)) continue;
      // Browsers paint no label whose element lies beside the sheet, however far its text reaches into it.
      const isCut = !isWithin(area, part.box!);
      canvas.hasLargeLabels = () => isCut || !canvas.isOnPage();
      graph.view.inModelUnits(() => exporter.drawCellState(part.state, canvas as ExportCanvas));
    }
  }

  /** Whether an element of the diagram is printed as a label. */
  isTextLabel(_node: Element): boolean {
    return true;
  }

  getLinkForCellState(_state: qzCellState): string | null {
    return null;
  }

  /** Draws the grid behind everything on a page. */
  addGrid(svg: SVGSVGElement, clip: Clip): void {
    if (!(this.gridSize > 0) || !(this.gridSteps > 0) || !this.gridColor) return;
    qzUtils.getSvgDefs(svg).after(this.createSvgGrid(svg, clip));
  }

  createSvgGrid(svg: SVGSVGElement, clip: Clip): SVGGElement {
    const { gridSteps, gridColor, scale } = this;
    const size = this.gridSize * scale;
    const doc = svg.ownerDocument;
    const group = doc.createElementNS(qzConstants.NS_SVG, 'g') as SVGGElement;

    const addLines = (start: number, length: number, draw: (at: number) => [number, number, number, number]): void => {
      const first = Math.round(start);
      const offset = qzUtils.mod(this.gridSize - qzUtils.mod(first, this.gridSize), this.gridSize) * scale;
      const index = qzUtils.mod(Math.ceil(first / this.gridSize), gridSteps);
      const count = Math.ceil(length / size);
      for (let i = 0; i < count; i++) {
        const line = doc.createElementNS(qzConstants.NS_SVG, 'line');
        const [x1, y1, x2, y2] = draw(i * size + offset);
        for (const [name, value] of Object.entries({ x1, y1, x2, y2 })) line.setAttribute(name, String(value));
        line.setAttribute('stroke', gridColor!);
        line.setAttribute('stroke-width', '0.5');
        line.setAttribute('opacity', qzUtils.mod(i + index, gridSteps) === 0 ? '1' : '0.2');
        group.append(line);
      }
    };
    addLines(clip.y, clip.height, y => [0, y, clip.width, y]);
    addLines(clip.x, clip.width, x => [x, 0, x, clip.height]);
    return group;
  }

  /** Finishes the document. The user may have closed its window meanwhile. */
  closeDocument(): void {
    try {
      const doc = this.wnd?.document;
      if (!doc) return;
      this.writePostfix(doc);
      doc.writeln('</body>');
      doc.writeln('</html>');
      doc.close();
      this.addPendingCss(doc);
      qzEvent.release(doc.body);
    } catch {
      // Nobody is left to see it.
    }
  }

  /** Gives subclasses the last word in the document's body. */
  writePostfix(_doc: Document): void {}

  /** Adds the rules for the paper formats that have come since the last time. */
  addPendingCss(doc: Document): void {
    if (this.pageClasses.size === 0) return;
    const style = doc.createElement('style');
    style.textContent = [...this.pageClasses].map(([name, format]) => this.getPageClassCss(name, format)).join('');
    doc.head.append(style);
    this.pageClasses.clear();
  }
}

defaults(qzPrintPreview, {
  autoOrigin: true,
  pageMargin: 0,
  overlap: 0,
  pixelsPerInch: 100,
  addPageCss: true,
  defaultCss: [
    // Without it, browsers print the backgrounds of texts white
    'body { margin: 0; -webkit-print-color-adjust: exact; print-color-adjust: exact; }',
    'body > div { position: relative; box-sizing: border-box; overflow: hidden; break-after: page; }',
    'body > div:last-of-type { break-after: auto; }',
    '@media screen {',
    '  body { padding: 24px; background: #e9ebee; }',
    // Of hundreds of pages, the browser only has to lay out those that are seen
    '  body > div { margin: 0 auto 24px; background: #ffffff; box-shadow: 0 1px 4px rgba(0, 0, 0, 0.3);',
    '    content-visibility: auto; }',
    '}',
  ].join('\n'),
  printBackgroundImage: false,
  backgroundColor: null,
  gridSize: 0,
  gridSteps: 0,
  gridColor: null,
});
