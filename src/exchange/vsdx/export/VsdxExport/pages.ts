import { extend, feature } from '../../../../core/compose';
import type { qzCell } from '../../../../core/model/qzCell';
import { qzResources } from '../../../../core/util/qzResources';
import type { Graph } from '../../../../editor/graph';
import { XML_SPACE, XMLNS, XMLNS_R } from '../names';
import { SheetDocument, type SheetElement } from '../SheetDocument';
import { createElement } from '../sheetElements';
import { VsdxExport } from './VsdxExport';

export interface Layer {
  name: string;
  isVisible: boolean;
  isLocked: boolean;
}

/** What is known of a page. Lengths are in units of the diagram. */
export interface PageAttributes {
  name?: string | null;
  layers?: Layer[];
  gridEnabled?: boolean;
  gridSize?: number;
  guidesEnabled?: boolean;
  pageVisible?: boolean;
  pageScale?: number;
  /** The width of as many sheets of paper as the diagram takes. */
  pageWidth?: number;
  pageHeight?: number;
  backgroundClr?: string | null;
  mathEnabled?: boolean;
  shadowVisible?: boolean;
}

/** How far lines of shapes at the edge of the paper may reach beyond it. */
const lineRoom = 5;

/** How far content that begins before the paper has to move, in whole sheets. */
const getShift = (start: number, size: number): number => (start < -lineRoom ? Math.ceil(-start / size) * size : 0);

/** Layers have their own way of being hidden. */
export const isHidden = (cell: qzCell): boolean => !cell.isVisible() && (cell.vertex || cell.edge);

const rootName = 'PageContents';
/** For plug-ins, which expect a document of the browser's. */
const createBrowserDocument = (): SheetDocument =>
  document.implementation.createDocument(XMLNS, rootName) as unknown as SheetDocument;

/** Edges to what is in a folded cell end at that. */
function getShown(cell: qzCell): qzCell {
  let shown = cell;
  for (let { parent } = cell; parent; parent = parent.parent) if (parent.isCollapsed()) shown = parent;
  return shown;
}

const pages = feature<VsdxExport>()({
  /** Whatever can't be read is left out. */
  getGraphAttributes(graph: Graph): PageAttributes {
    const attributes: PageAttributes = {};
    try {
      const { model, view } = graph;
      const { width, height } = graph.getPageSize();
      const bounds = graph.getGraphBounds();
      const start = (edge: number, translate: number, size: number): number =>
        Math.round(edge / view.scale) - translate + getShift(edge / view.scale - translate, size);
      const x = start(bounds.x, view.translate.x, width);
      const y = start(bounds.y, view.translate.y, height);
      attributes.pageWidth = width * Math.max(1, Math.ceil((bounds.width / view.scale + x) / width));
      attributes.pageHeight = height * Math.max(1, Math.ceil((bounds.height / view.scale + y) / height));
      attributes.layers = (model.getChildren(model.getRoot()) ?? []).map((layer: qzCell) => ({
        name: graph.convertValueToString(layer) || qzResources.get('background', null, 'Background'),
        isVisible: model.isVisible(layer),
        isLocked: String(graph.getCellStyle(layer)['locked'] ?? 0) === '1',
      }));
      // Cells that are hidden by themselves, as in folded branches of trees, are in a hidden layer behind the others.
      if (Object.values(model.cells ?? {}).some(isHidden)) {
        const name = qzResources.get('hiddenCells', null, 'Hidden');
        attributes.layers.push({ name, isVisible: false, isLocked: false });
      }
      attributes.gridEnabled = graph.gridEnabled;
      attributes.gridSize = graph.gridSize;
      attributes.guidesEnabled = graph.graphHandler.guidesEnabled;
      attributes.pageVisible = graph.pageVisible;
      attributes.pageScale = graph.pageScale;
      attributes.backgroundClr = graph.background;
      attributes.mathEnabled = graph.mathEnabled;
      attributes.shadowVisible = graph.shadowVisible;
    } catch (error) {
      console.warn(error);
    }
    return attributes;
  },

  convertQzModel2Page(graph: Graph, attributes: PageAttributes): SheetDocument {
    const doc = createBrowserDocument();
    const writing = this.fillPage(graph, attributes, doc);
    while (!writing.next().done);
    return doc;
  },

  /** The same in steps, which tell how much of the page is written. Where a plug-in has its own way, it is one step. */
  *writePage(graph: Graph, attributes: PageAttributes): Generator<number, SheetDocument> {
    if (this.convertQzModel2Page !== pages.convertQzModel2Page) return this.convertQzModel2Page(graph, attributes);
    const doc = new SheetDocument(XMLNS, rootName);
    yield* this.fillPage(graph, attributes, doc);
    return doc;
  },

  *fillPage(graph: Graph, attributes: PageAttributes, doc: SheetDocument): Generator<number, void> {
    const root = doc.documentElement;
    root.setAttributeNS('http://www.w3.org/2000/xmlns/', 'xmlns:r', XMLNS_R);
    root.setAttribute('xml:space', XML_SPACE);
    const shapes = createElement(doc, 'Shapes');
    root.append(shapes);

    const { canvas } = this;
    const { model, view } = graph;
    const { scale, translate } = view;
    const bounds = graph.getGraphBounds();
    const paper = graph.getPageSize();
    canvas.shiftX = getShift(bounds.x / scale - translate.x, paper.width);
    canvas.shiftY = getShift(bounds.y / scale - translate.y, paper.height);
    this.writtenShapes.clear();
    canvas.save();
    try {
      canvas.translate(-translate.x, -translate.y);
      canvas.scale(1 / scale);
      canvas.newPage();
      const layers: qzCell[] = model.getChildren(model.getRoot()) ?? [];
      // Shapes lie over those that come before them, as cells do.
      for (const [index, layer] of layers.entries()) {
        const cells = layer.children ?? [];
        for (const [i, cell] of cells.entries()) {
          yield (index + i / cells.length) / layers.length;
          const pictureCount = canvas.files.size;
          const shape = this.convertQzCell2Shape(cell, index, graph, doc, attributes.pageHeight ?? 0, null, false);
          if (!shape) continue;
          // The places of pictures are only known when they have loaded.
          if (doc instanceof SheetDocument && canvas.files.size === pictureCount) shape.finish();
          shapes.append(shape);
        }
      }
      root.append(this.createConnects(Object.values(model.cells ?? {}), doc));
    } finally {
      canvas.restore();
    }
  },

  createConnects(cells: qzCell[], doc: SheetDocument): SheetElement {
    const connects = createElement(doc, 'Connects');
    for (const edge of cells.filter(cell => cell.edge)) {
      for (const [end, terminal] of [
        ['BeginX', edge.source],
        ['EndX', edge.target],
      ] as const) {
        if (!terminal) continue;
        const [from, to] = [edge, getShown(terminal)].map(cell => this.getCellVsdxId(cell.id!));
        // A connection with a shape that isn't there makes the whole package unreadable.
        if (!this.writtenShapes.has(from) || !this.writtenShapes.has(to)) continue;
        connects.append(createElement(doc, 'Connect', { FromSheet: from, FromCell: end, ToSheet: to }));
      }
    }
    return connects;
  },
});

type Pages = typeof pages;
declare module './VsdxExport' {
  interface VsdxExport extends Pages {}
}
extend(VsdxExport, pages);
