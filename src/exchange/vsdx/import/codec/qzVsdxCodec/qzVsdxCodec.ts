import { qzCodec } from '../../../../../core/io/qzCodec';
import type { qzCell } from '../../../../../core/model/qzCell';
import { qzPoint } from '../../../../../core/util/qzPoint';
import { qzResources } from '../../../../../core/util/qzResources';
import { qzUtils } from '../../../../../core/util/qzUtils';
import { Graph } from '../../../../../editor/graph';
import { DamagedFileError } from '../../../../../editor/ui/DamagedFileError';
import { createPageGraph } from '../../../../createPageGraph';
import { packageFolder } from '../../model/packageFolder';
import { qzVsdxModel } from '../../model/qzVsdxModel';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import type { VsdxShape } from '../../shape/VsdxShape';
import { type PackageParts, readPackage } from '../readPackage';
import { ShapePageMap } from '../ShapePageMap';
import { decodeUTF16LE, parseXml } from '../xmlText';

export type Done = (text: string) => void;
export type Fail = ((error: unknown) => void) | null;

/** Turns a package into the text of a diagram file. Each import has its own. */
export class qzVsdxCodec {
  RESPONSE_HEADER = '<?xml version="1.0" encoding="UTF-8"?><qzfile>';
  RESPONSE_DIAGRAM_START = '';
  RESPONSE_DIAGRAM_END = '</diagram>';
  RESPONSE_END = '</qzfile>';

  readonly vertexMap = new ShapePageMap<qzCell>();
  readonly vertexShapeMap = new ShapePageMap<VsdxShape>();
  readonly edgeShapeMap = new ShapePageMap<VsdxShape>();
  readonly parentsMap = new ShapePageMap<qzCell>();
  /** The lines of the current page that hold on to shapes. */
  gluedLines: ReadonlySet<number> = new Set();
  /** Makes the elements that hold the data of cells. */
  readonly document = qzUtils.createXmlDocument();
  readonly groupHeights = new Map<qzCell, number>();
  /** The names of the current page's layers by their index. */
  layerNames: ReadonlyMap<number, string> = new Map();
  hiddenLayers: ReadonlySet<number> = new Set();
  /** The cells of the current page that its layers hide, with the number of the layer. */
  hiddenCells: [qzCell, number][] = [];
  /** How many edges have been put between the other cells of a parent. */
  readonly shapeIndexShift = new Map<qzCell, number>();
  vsdxModel!: qzVsdxModel;

  static parseXml(text: string): Document | null {
    return parseXml(text);
  }

  static decodeUTF16LE(bytes: string): string {
    return decodeUTF16LE(bytes);
  }

  async decodeVsdx(file: Blob, callback: Done, _charset: string | null, onerror: Fail): Promise<void> {
    let parts: PackageParts;
    try {
      parts = await readPackage(file);
    } catch (error) {
      console.error(error);
      onerror?.(error);
      return;
    }
    // If nobody wants to hear of failures, an empty result tells of them.
    const fail = (error: unknown): void => {
      console.error(error);
      if (onerror) onerror(error);
      else callback('');
    };
    await this.allDone(parts).then(callback).catch(fail);
  }

  /** What users should know of the drawing that didn't come over. */
  getLosses(): string[] {
    const { unreadPages = [], hasLostMasters, lostPictures } = this.vsdxModel ?? {};
    const losses: string[] = [];
    if (unreadPages.length) losses.push(qzResources.get('unreadPages', [unreadPages.join(', ')]));
    if (hasLostMasters) losses.push(qzResources.get('unreadShapes'));
    if (lostPictures?.size) losses.push(qzResources.get('unreadPictures', [lostPictures.size]));
    return losses;
  }

  protected async allDone({ docData, mediaData }: PackageParts): Promise<string> {
    const document = docData.get(`${packageFolder}/document.xml`);
    const isDrawing = [...docData.keys()].some(path => path.startsWith(packageFolder));
    if (!document && isDrawing) throw new DamagedFileError(qzResources.get('fileIsUnreadable'));
    if (!document) throw new Error(qzResources.get('formatNotSupported'));
    this.vsdxModel = new qzVsdxModel(document, docData, mediaData);
    let output = this.RESPONSE_HEADER;
    const pages = [...this.vsdxModel.getPages().values()];
    const shownElsewhere = new Set(pages.flatMap(page => this.getBackgrounds(page)));
    for (const page of pages.filter(candidate => !shownElsewhere.has(candidate))) {
      const graph = await this.createPage(page);
      output += this.RESPONSE_DIAGRAM_START + this.processPage(graph, page) + this.RESPONSE_DIAGRAM_END;
      graph.destroy();
    }
    return output + this.RESPONSE_END;
  }

  /** Builds the cells of a page, over those of the pages that show through it. */
  protected async createPage(page: qzVsdxPage): Promise<Graph> {
    const graph = this.createQzGraph();
    graph.setDefaultParent(graph.getDefaultParent());
    const backgrounds = this.getBackgrounds(page);
    graph.model.beginUpdate();
    try {
      for (const background of backgrounds) await this.importBackground(background, page, graph);
      await this.importScaled(page, graph, graph.getDefaultParent());
    } finally {
      graph.model.endUpdate();
    }
    for (const drawn of [...backgrounds, page]) {
      await new Promise<void>(resolve => this.postImportPage(drawn, graph, resolve));
    }
    this.sanitiseGraph(graph);
    return graph;
  }

  createQzGraph(): Graph {
    const graph = createPageGraph();
    // Nobody looks at the page before its text is opened, so its view needn't follow it.
    graph.model.removeListener(graph.graphModelChangeListener);
    return graph;
  }

  /** The model of a page as compressed text, with the size of its paper when the page is given. */
  protected compressModel(graph: Graph, page?: qzVsdxPage): string {
    const model = new qzCodec().encode(graph.getModel())!;
    model.setAttribute('style', 'default-style2');
    if (graph.background) model.setAttribute('background', graph.background);
    if (graph.mathEnabled) model.setAttribute('math', '1');
    const { x: width, y: height } = page?.getPaperSize() ?? new qzPoint();
    if (width > 0 && height > 0) {
      model.setAttribute('pageWidth', String(Math.round(width)));
      model.setAttribute('pageHeight', String(Math.round(height)));
    }
    return Graph.compressNode(model);
  }

  processPage(graph: Graph, page: qzVsdxPage): string {
    const name = qzUtils.htmlEntities(page.getPageName()) + (page.isBackground() ? ' (Background)' : '');
    return `<diagram name="${name}" id="${qzUtils.htmlEntities(page.getDiagramId())}">${this.compressModel(graph, page)}`;
  }
}
