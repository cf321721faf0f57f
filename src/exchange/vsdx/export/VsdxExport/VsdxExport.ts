import type { Zippable } from 'fflate';
import { strToU8, zipSync } from 'fflate';
import { defaults } from '../../../../core/compose';
import { toBase64 } from '../../../../core/io/base64';
import { takePart } from '../../../../core/util/steps';
import { Graph } from '../../../../editor/graph';
import type { DiagramPage } from '../../../../editor/pages';
import { isReadable } from '../../../../editor/pages/damagedPages';
import type { EditorUi } from '../../../../editor/ui/EditorUi/EditorUi';
import { GivenUp, goOn, goThrough, unlessGivenUp } from '../../../../editor/ui/LongWork';
import { ARROWS_MAP, getArrowSize, getArrowType } from '../arrows';
import {
  CONTENT_TYPES_XML,
  CONVERSION_FACTOR,
  PAGES_TYPE,
  PART_NAME,
  RELS_XMLNS,
  VISIO_MEDIA,
  VISIO_PAGES,
  VISIO_PAGES_RELS,
  XML_SPACE,
  XMLNS,
  XMLNS_R,
} from '../names';
import { qzVsdxCanvas2D } from '../qzVsdxCanvas2D';
import { SheetDocument } from '../SheetDocument';
import { createPageGraph } from './createPageGraph';
import type { PageAttributes } from './pages';

const constants = {
  CONVERSION_FACTOR,
  XMLNS,
  XMLNS_R,
  RELS_XMLNS,
  PAGES_TYPE,
  VISIO_PAGES,
  VISIO_PAGES_RELS,
  CONTENT_TYPES_XML,
  PART_NAME,
  XML_SPACE,
  ARROWS_MAP,
};
type Constants = typeof constants;

/** The window's way to save what it has made, which the application and the desktop each have their own of. */
type ExportWindow = EditorUi & {
  saveData(name: string, format: string, data: string, mimeType: string, isBase64: boolean): void;
  getBaseFilename?(ignorePageName?: boolean): string;
};

const mimeType = 'application/vnd.ms-visio.drawing';

const getXmlText = (doc: XMLDocument): string =>
  new XMLSerializer()
    .serializeToString(doc)
    .replace(/^<\?xml[^>]*\?>\s*/, '')
    .replace(/\r\n?|&#xd;|&#13;/gi, '\n');

export interface VsdxExport extends Constants {}

/** Writes the open document as a VSDX package: one object for one export. */
export class VsdxExport {
  readonly canvas = new qzVsdxCanvas2D();
  /** The numbers of shapes by the ids of their cells. */
  private readonly cellNumbers = new Map<string, number>();
  /** The numbers that shapes of the page have, since connections may only name these. */
  writtenShapes = new Set<string>();

  constructor(readonly editorUi: ExportWindow) {}

  /**
   * Writes all pages, or only the one on view. The window gets the package later; `done` tells when that is over, or has
   * failed, and which pages can't be read.
   */
  exportCurrentDiagrams(currentPage?: boolean, done?: (missing: string[]) => void): boolean {
    const fail = (error: unknown): string[] => {
      if (!(error instanceof GivenUp)) this.editorUi.handleError(error);
      return [];
    };
    this.write(!!currentPage).catch(fail).then(done);
    return true;
  }

  /** Gives the names of pages that are missing. */
  private async write(isCurrentPage: boolean): Promise<string[]> {
    const { editorUi, canvas } = this;
    // The user may go on working, and show another page.
    const wanted = [...this.getPages(isCurrentPage)];
    const pages: (DiagramPage | null)[] = [];
    for (const page of wanted) {
      await goOn(0);
      if (isReadable(editorUi, page)) pages.push(page);
    }
    // Its error tells what is wrong with all of them.
    if (!pages.length) pages.push(wanted[0]);
    const name = `${editorUi.getBaseFilename?.(!isCurrentPage) ?? 'diagram'}.vsdx`;
    const zip: Zippable = {};
    this.createVsdxSkeleton(zip, pages.length);
    const attributes: PageAttributes[] = [];
    const documents: SheetDocument[] = [];
    // For each page its drawing and its text, and the package
    const steps = 2 * pages.length + 1;
    for (const [i, page] of pages.entries()) {
      await goOn(2 * i, steps);
      const graph = await createPageGraph(editorUi, page, (2 * i) / steps, (2 * i + 1) / steps);
      try {
        await canvas.loadOutlines(graph);
        await goOn(2 * i + 1, steps);
        attributes.push({ ...this.getGraphAttributes(graph), name: page?.getName() ?? null });
        const writing = this.writePage(graph, attributes[i]);
        documents.push(await goThrough(takePart(writing, (2 * i + 1) / steps, (2 * i + 2) / steps)));
      } finally {
        graph.destroy();
      }
      this.addImagesRels(zip, i + 1);
    }
    this.addPagesXML(zip, attributes);
    if (canvas.filesLoading) {
      await unlessGivenUp(
        new Promise<void>(resolve => {
          canvas.onFilesLoaded = resolve;
        }),
      );
    }

    await goOn(steps - 1, steps);
    for (const [i, doc] of documents.entries()) this.writeXmlDoc2Zip(zip, `${VISIO_PAGES}page${i + 1}.xml`, doc);
    for (const [file, data] of canvas.files) {
      // Pictures are compressed already.
      zip[VISIO_MEDIA + file] = [new Uint8Array(Graph.stringToArrayBuffer(atob(data))), { level: 0 }];
    }
    editorUi.saveData(name, 'vsdx', toBase64(zipSync(zip)), mimeType, true);
    return wanted.filter(page => !pages.includes(page)).map(page => page!.getName() ?? '');
  }

  /** Null stands for a diagram that isn't divided into pages. */
  private getPages(isCurrent: boolean): (DiagramPage | null)[] {
    const { pages, currentPage } = this.editorUi;
    return isCurrent || !pages?.length ? [currentPage ?? null] : pages;
  }

  getCellVsdxId(cellId: string): string {
    const number = this.cellNumbers.get(cellId) ?? this.cellNumbers.size + 1;
    this.cellNumbers.set(cellId, number);
    return String(number);
  }

  getArrowType(arrow?: string | null, isFilled?: string | number | null): number {
    return getArrowType(arrow, isFilled);
  }

  getArrowSize(size?: number | null): number {
    return getArrowSize(size);
  }

  writeXmlDoc2Zip(zip: Zippable, name: string, xmlDoc: XMLDocument | SheetDocument, noHeader = false): void {
    const text = xmlDoc instanceof SheetDocument ? xmlDoc.toText() : getXmlText(xmlDoc);
    const declaration = noHeader ? '' : '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
    zip[name] = strToU8(declaration + text);
  }
}

defaults(VsdxExport, constants);
