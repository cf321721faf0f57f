import { qzCodec } from '../../../../../core/io/qzCodec';
import type { qzCell } from '../../../../../core/model/qzCell';
import { qzResources } from '../../../../../core/util/qzResources';
import { qzUtils } from '../../../../../core/util/qzUtils';
import { Graph } from '../../../../../editor/graph';
import type { EditorUi } from '../../../../../editor/ui/EditorUi';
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
  readonly dataDocument = qzUtils.createXmlDocument();
  readonly groupHeights = new Map<qzCell, number>();
  /** The names of the current page's layers by their index. */
  layerNames: ReadonlyMap<number, string> = new Map();
  /** How many edges have been put between the other cells of a parent. */
  readonly shapeIndexShift = new Map<qzCell, number>();
  vsdxModel!: qzVsdxModel;

  constructor(readonly editorUi: EditorUi) {}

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
      onerror?.(new Error(qzResources.get('formatNotSupported')));
      return;
    }
    // Without someone to tell, an empty result tells of the failure.
    const fail = (error: unknown): void => {
      console.error(error);
      if (onerror) onerror(error);
      else callback('');
    };
    await this.allDone(parts).then(callback).catch(fail);
  }

  private async allDone({ docData, mediaData }: PackageParts): Promise<string> {
    const document = docData.get(`${packageFolder}/document.xml`);
    if (!document) throw new Error(qzResources.get('formatNotSupported'));
    this.vsdxModel = new qzVsdxModel(document, docData, mediaData);
    let output = this.RESPONSE_HEADER;
    for (const page of this.vsdxModel.getPages().values()) {
      const graph = await this.createPage(page);
      output += this.RESPONSE_DIAGRAM_START + this.processPage(graph, page) + this.RESPONSE_DIAGRAM_END;
      graph.destroy();
    }
    return output + this.RESPONSE_END;
  }

  /** Builds the cells of a page. */
  protected async createPage(page: qzVsdxPage): Promise<Graph> {
    const graph = this.createQzGraph();
    graph.model.beginUpdate();
    try {
      this.importPage(page, graph, graph.getDefaultParent(), true);
      this.scaleGraph(graph, page.getPageScale() / page.getDrawingScale());
    } finally {
      graph.model.endUpdate();
    }
    await new Promise<void>(resolve => this.postImportPage(page, graph, resolve));
    this.sanitiseGraph(graph);
    return graph;
  }

  createQzGraph(): Graph {
    const graph = createPageGraph();
    // Nobody looks at the page before its text is opened, so its view needn't follow it.
    graph.model.removeListener(graph.graphModelChangeListener);
    return graph;
  }

  /** The model of a page as text. */
  protected getModelText(graph: Graph): string {
    const model = new qzCodec().encode(graph.getModel())!;
    model.setAttribute('style', 'default-style2');
    return qzUtils.getXml(model);
  }

  processPage(graph: Graph, page: qzVsdxPage): string {
    const name = qzUtils.htmlEntities(page.getPageName()) + (page.isBackground() ? ' (Background)' : '');
    return `<diagram name="${name}" id="${qzUtils.htmlEntities(page.getDiagramId())}">${Graph.compress(this.getModelText(graph))}`;
  }
}
