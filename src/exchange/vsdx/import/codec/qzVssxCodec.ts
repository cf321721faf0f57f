import type { qzCell } from '../../../../core/model/qzCell';
import type { qzPoint } from '../../../../core/util/qzPoint';
import type { Graph } from '../../../../editor/graph';
import type { qzVsdxMaster } from '../model/qzVsdxMaster';
import { qzVsdxPage } from '../model/qzVsdxPage';
import { type Done, type Fail, qzVsdxCodec } from './qzVsdxCodec';
import type { PackageParts } from './readPackage';

interface LibraryEntry {
  xml: string;
  w: number;
  h: number;
  title: string;
}

/** Turns a package of stencils into the text of a shape library. */
export class qzVssxCodec extends qzVsdxCodec {
  RESPONSE_HEADER = '';
  RESPONSE_DIAGRAM_START = '';
  RESPONSE_DIAGRAM_END = '';
  RESPONSE_END = '';
  private hasPageEntries = false;

  decodeVssx(file: Blob, callback: Done, charset: string | null, onerror: Fail): Promise<void> {
    return this.decodeVsdx(file, callback, charset, onerror);
  }

  /** The pages come first, then the stencils. */
  protected override async allDone(parts: PackageParts): Promise<string> {
    const pageEntries = await super.allDone(parts);
    const masters = [...this.vsdxModel.getMasterShapes().values()];
    const entries = pageEntries ? [pageEntries] : [];
    for (const [index, master] of masters.entries()) {
      const entry = await this.createEntry(master, index);
      if (entry) entries.push(entry);
    }
    return `<qzlibrary>[${entries.join(',')}]</qzlibrary>`;
  }

  /** Each page is an entry of its own. */
  getBackgrounds(): qzVsdxPage[] {
    return [];
  }

  /** A drawing in the package becomes an entry too. */
  processPage(graph: Graph, page: qzVsdxPage): string {
    const entry = this.writeEntry(graph, page.getPageName());
    const separator = entry && this.hasPageEntries ? ',' : '';
    this.hasPageEntries ||= entry !== '';
    return separator + entry;
  }

  /** Takes the stencil for a page, whose number must differ from those of the package's pages. */
  private async createEntry({ master, contents }: qzVsdxMaster, index: number): Promise<string> {
    if (!contents) return '';
    const graph = await this.createPage(new qzVsdxPage(master, this.vsdxModel, contents, -1 - index));
    const entry = this.writeEntry(graph, master.getAttribute('Name') ?? master.getAttribute('NameU') ?? '');
    graph.destroy();
    return entry;
  }

  /** Nothing for an empty page. */
  private writeEntry(graph: Graph, title: string): string {
    if (graph.getDefaultParent().getChildCount() === 0) return '';
    const { width, height } = this.normalizeGraph(graph);
    const entry: LibraryEntry = { xml: this.compressModel(graph), w: width, h: height, title };
    return JSON.stringify(entry);
  }

  /** Moves the cells of the first layer to the origin and gives their size. */
  normalizeGraph(graph: Graph): { width: number; height: number } {
    const cells: qzCell[] = graph.model.getCell('1')?.children ?? [];
    const boxes = cells.flatMap(cell => {
      const { x, y, width, height, sourcePoint, targetPoint, points } = cell.getGeometry()!;
      if (!cell.isEdge()) return [{ x, y, width, height }];
      const corners = [sourcePoint, targetPoint, ...(points ?? [])].filter(point => point != null);
      return corners.map(corner => ({ x: corner.x, y: corner.y, width: 0, height: 0 }));
    });
    if (!boxes.length) return { width: 0, height: 0 };
    const origin = { x: Math.min(...boxes.map(box => box.x)), y: Math.min(...boxes.map(box => box.y)) };
    for (const cell of cells) {
      const geometry = cell.getGeometry()!;
      const { sourcePoint, targetPoint, points } = geometry;
      // The place and offset of an edge are those of its label, which follows the points.
      const places = cell.isEdge() ? [sourcePoint, targetPoint, ...(points ?? [])] : [geometry];
      for (const place of places) this.transPoint(place, origin);
    }
    return {
      width: Math.max(...boxes.map(box => box.x + box.width)) - origin.x,
      height: Math.max(...boxes.map(box => box.y + box.height)) - origin.y,
    };
  }

  private transPoint(point: Pick<qzPoint, 'x' | 'y'> | null | undefined, origin: { x: number; y: number }): void {
    if (!point) return;
    point.x -= origin.x;
    point.y -= origin.y;
  }
}
