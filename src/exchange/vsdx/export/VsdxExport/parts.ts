/*
 * Adds to VsdxExport the methods that write what surrounds the page drawings: the fixed skeleton,
 * the content types, the relationship lists and the page index. Each of them builds or copies a
 * part and puts it into the fflate `Zippable` under its path. Page files are numbered from 1 and
 * relationship ids by position, so the content types, the index and the relationships agree only
 * while page count and page order are the same for all of them.
 */
import { strToU8, type Zippable } from 'fflate';
import { extend, feature } from '../../../../core/compose';
import { qzUtils } from '../../../../core/util/qzUtils';
import {
  CONTENT_TYPES_XML,
  MASTER_TYPE,
  PAGES_TYPE,
  PART_NAME,
  RELS_XMLNS,
  VISIO_PAGES,
  VISIO_PAGES_RELS,
  XML_SPACE,
  XMLNS,
  XMLNS_R,
} from '../names';
import { SheetDocument, type SheetElement } from '../SheetDocument';
import { createElement, setCells } from '../sheetElements';
import { skeleton } from '../skeleton';
import type { Layer, PageAttributes } from './pages';
import { VsdxExport } from './VsdxExport';

const firstPage = '/visio/pages/page1.xml';

/** The parts around the pages: what the package holds, and how its parts refer to each other. */
const parts = feature<VsdxExport>()({
  // With one page the content types go in unchanged, as the skeleton already has the entry for
  // page1.xml.
  createVsdxSkeleton(zip: Zippable, pageCount: number): void {
    for (const [path, text] of skeleton) {
      if (path === CONTENT_TYPES_XML && pageCount > 1) this.addContentTypes(zip, text, pageCount);
      else zip[path] = strToU8(text);
    }
  },

  addContentTypes(zip: Zippable, text: string, pageCount: number): void {
    const doc = qzUtils.parseXml(text);
    const root = doc.documentElement;
    // Serves as the pattern for the other entries; the skeleton must contain it, or cloning
    // throws.
    const first = [...root.children].find(child => child.getAttribute(PART_NAME) === firstPage)!;
    // For three pages this adds page2.xml and page3.xml.
    for (let number = 2; number <= pageCount; number++) {
      const entry = first.cloneNode(false) as Element;
      entry.setAttribute(PART_NAME, `/visio/pages/page${number}.xml`);
      root.append(entry);
    }
    this.writeXmlDoc2Zip(zip, CONTENT_TYPES_XML, doc, true);
  },

  /** Pictures follow the master, in the order in which the canvas has numbered them. */
  addImagesRels(zip: Zippable, pageIndex: number): void {
    // The master takes rId1, so the first picture is rId2 and the picture at index i is rId(i +
    // 2).
    const images = this.canvas.images.map((name): [string, string] => [`${XMLNS_R}/image`, `../media/${name}`]);
    this.addRelationships(zip, `${VISIO_PAGES_RELS}page${pageIndex}.xml.rels`, [
      [MASTER_TYPE, '../masters/master1.xml'],
      ...images,
    ]);
  },

  addRelationships(zip: Zippable, path: string, targets: [type: string, target: string][]): void {
    const doc = new SheetDocument(RELS_XMLNS, 'Relationships');
    for (const [i, [type, target]] of targets.entries()) {
      const relationship = this.createElt(doc, RELS_XMLNS, 'Relationship');
      relationship.setAttribute('Type', type);
      // Ids follow the order of `targets`, so whoever refers to them has to count in the same
      // order.
      relationship.setAttribute('Id', `rId${i + 1}`);
      relationship.setAttribute('Target', target);
      doc.documentElement.append(relationship);
    }
    this.writeXmlDoc2Zip(zip, path, doc);
  },

  addPagesXML(zip: Zippable, pages: PageAttributes[]): void {
    const doc = new SheetDocument(XMLNS, 'Pages');
    const root = doc.documentElement;
    // Declares the prefix that the `r:id` attributes below use.
    root.setAttributeNS('http://www.w3.org/2000/xmlns/', 'xmlns:r', XMLNS_R);
    root.setAttribute('xml:space', XML_SPACE);
    const names = getUniqueNames(pages);
    for (const [i, page] of pages.entries()) {
      const element = createElement(doc, 'Page', { ID: i, NameU: names[i], Name: names[i] });
      const relationship = createElement(doc, 'Rel');
      // Must match the list given to addRelationships below: the page at index 0 is rId1 there and
      // leads to page1.xml.
      relationship.setAttributeNS(XMLNS_R, 'r:id', `rId${i + 1}`);
      element.append(this.createPageSheet(page, doc), relationship);
      root.append(element);
    }
    this.writeXmlDoc2Zip(zip, `${VISIO_PAGES}pages.xml`, doc);
    this.addRelationships(
      zip,
      `${VISIO_PAGES_RELS}pages.xml.rels`,
      pages.map((_page, i) => [PAGES_TYPE, `page${i + 1}.xml`]),
    );
  },

  createPageSheet(page: PageAttributes, doc: SheetDocument): SheetElement {
    const sheet = createElement(doc, 'PageSheet', { LineStyle: 0, FillStyle: 0, TextStyle: 0 });
    // Only a missing size falls back to the default. A grid size of 0 or none writes neither
    // spacing nor density.
    const lengths = {
      PageWidth: page.pageWidth ?? defaultSize.width,
      PageHeight: page.pageHeight ?? defaultSize.height,
      ...(page.gridSize ? { XGridSpacing: page.gridSize, YGridSpacing: page.gridSize } : {}),
    };
    for (const [name, length] of Object.entries(lengths)) sheet.append(this.createCellElemScaled(name, length, doc));
    setCells(sheet, { PageScale: 1, DrawingScale: 1, DrawingSizeType: 3, DrawingScaleType: 0 });
    if (page.gridSize) setCells(sheet, { XGridDensity: 0, YGridDensity: 0 });
    if (page.layers?.length) sheet.append(createLayerSection(page.layers, doc));
    return sheet;
  },
});

/** Letter paper. */
const defaultSize = { width: 850, height: 1100 };

/** Readers find pages by their names, which documents may use twice. */
function getUniqueNames(pages: PageAttributes[]): string[] {
  // Holds lower-case names, so names that differ only in case count as equal.
  const used = new Set<string>();
  return pages.map(({ name }, i) => {
    const base = name?.trim() || `Page-${i + 1}`;
    let unique = base;
    // Pages "Plan", "plan" and "Plan" become "Plan", "plan (2)" and "Plan (3)". Counting goes on
    // until a name is free, so a page that is already called "Plan (2)" is respected if it comes
    // earlier.
    for (let number = 2; used.has(unique.toLowerCase()); number++) unique = `${base} (${number})`;
    used.add(unique.toLowerCase());
    return unique;
  });
}

function createLayerSection(layers: Layer[], doc: SheetDocument): SheetElement {
  const section = createElement(doc, 'Section', { N: 'Layer' });
  for (const [i, { name, isVisible, isLocked }] of layers.entries()) {
    // The row index is the position of the layer, counted from 0; shapes name their layer by
    // number in `LayerMember`.
    const row = createElement(doc, 'Row', { IX: i });
    const visible = Number(isVisible);
    setCells(row, {
      ...{ Name: name, Color: 255, Status: 0, Visible: visible, Print: visible, Active: 0, Lock: Number(isLocked) },
      ...{ Snap: 1, Glue: 1, NameUniv: name, ColorTrans: 0 },
    });
    section.append(row);
  }
  return section;
}

/**
 * The merged interface tells the compiler about these methods, while `extend` below adds them when
 * the module runs. Both are derived from the same object and so can't drift apart.
 */
type Parts = typeof parts;
declare module './VsdxExport' {
  interface VsdxExport extends Parts {}
}
extend(VsdxExport, parts);
