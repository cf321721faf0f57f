/*
 * Turns a page's list entry and its contents into shapes, glued ends and measures. The constructor
 * reads the page sheet with its layers first, then the contents, either given or found through the
 * Rel child. For each element parseShapes picks a master, tells lines from vertices and builds a
 * VsdxShape, whose constructor calls parseShapes again for the members of a group. Later queries
 * take lengths from the stored cells and find the background page through the model.
 */
import { qzPoint } from '../../../../core/util/qzPoint';
import { qzVsdxUtils } from '../qzVsdxUtils';
import { VsdxShape } from '../shape/VsdxShape';
import { qzVsdxConstants as names } from '../sheet/qzVsdxConstants';
import type { XmlElement } from '../xml/types';
import { qzVsdxConnect } from './qzVsdxConnect';
import type { qzVsdxMaster } from './qzVsdxMaster';
import type { qzVsdxModel } from './qzVsdxModel';

/**
 * Null is in the type only so that the value of a missing N attribute can be looked up; the set
 * doesn't hold it, so such a child doesn't match.
 */
const endCells = new Set<string | null>([names.BEGIN_X, names.BEGIN_Y, names.END_X, names.END_Y]);

/** A page with its shapes, each already known to be a vertex or an edge. */
export class qzVsdxPage {
  readonly Id: number;
  readonly cellElements = new Map<string, XmlElement>();
  /** The names of the layers by their index. */
  readonly layers = new Map<number, string>();
  readonly hiddenLayers = new Set<number>();
  private readonly pageName: string;
  private readonly pageNameU: string;
  private readonly background: boolean;
  private readonly backPage: number | null;
  private shapes: Map<number, VsdxShape> = new Map();
  private readonly connects: qzVsdxConnect[] = [];

  /** The contents are those of the part that the page refers to, unless others are given. */
  constructor(
    page: XmlElement,
    readonly model: qzVsdxModel,
    contents: XmlElement | null = null,
    id = qzVsdxUtils.getIntAttr(page, names.ID),
  ) {
    this.Id = id;
    this.pageName = page.getAttribute(names.NAME) ?? '';
    this.pageNameU = page.getAttribute(names.NAME_U) ?? this.pageName;
    this.background = page.getAttribute('Background') === '1';
    // An id of 0 is valid, so null stands for no background page; the text "0" is truthy and
    // passes this test.
    this.backPage = page.getAttribute('BackPage') ? qzVsdxUtils.getIntAttr(page, 'BackPage') : null;
    for (const child of qzVsdxUtils.getDirectChildElements(page)) {
      if (child.nodeName === 'PageSheet') this.readPageSheet(child);
    }
    // The shapes need the page's cells.
    if (contents) this.parseNodes(contents);
    else
      for (const child of qzVsdxUtils.getDirectChildNamedElements(page, 'Rel')) this.resolveRel(child, model, 'pages');
  }

  private readPageSheet(pageSheet: XmlElement): void {
    for (const child of qzVsdxUtils.getDirectChildElements(pageSheet)) {
      const name = child.getAttribute('N') ?? '';
      if (child.nodeName === 'Cell') this.cellElements.set(name, child);
      else if (name === 'Layer') this.readLayers(child);
    }
  }

  private readLayers(section: XmlElement): void {
    for (const row of qzVsdxUtils.getDirectChildNamedElements(section, 'Row')) {
      const cells = qzVsdxUtils.getDirectChildNamedElements(row, 'Cell');
      const read = (name: string) => cells.find(cell => cell.getAttribute('N') === name)?.getAttribute('V');
      const index = qzVsdxUtils.getIntAttr(row, names.INDEX);
      const name = read(names.NAME);
      if (name) this.layers.set(index, name);
      // A missing Visible cell leaves the layer shown, and a layer without a name can still be
      // hidden.
      if (read('Visible') === '0') this.hiddenLayers.add(index);
    }
  }

  private resolveRel(rel: XmlElement, model: qzVsdxModel, list: string): void {
    const part = model.getContents(rel, list, 'page');
    const contents = part && qzVsdxUtils.getDirectChildNamedElements(part.document, 'PageContents')[0];
    // Without usable contents the page still exists, with no shapes, and the model lists its name
    // as unread.
    if (contents) this.parseNodes(contents);
    else model.unreadPages.push(this.pageName);
  }

  private parseNodes(contents: XmlElement): void {
    for (const child of qzVsdxUtils.getDirectChildElements(contents)) {
      if (child.nodeName === 'Shapes') this.shapes = this.parseShapes(child, null);
      else if (child.nodeName === 'Connects') {
        const connects = qzVsdxUtils.getDirectChildNamedElements(child, 'Connect');
        this.connects.push(...connects.map(element => new qzVsdxConnect(element)));
      }
    }
  }

  /** The shapes of the page or of a group, whose master they share. */
  parseShapes(parent: XmlElement, groupMaster: qzVsdxMaster | null): Map<number, VsdxShape> {
    const shapes = new Map<number, VsdxShape>();
    for (const element of qzVsdxUtils.getDirectChildNamedElements(parent, names.SHAPE)) {
      // Says that a member of the master is missing here.
      if (element.getAttribute('Del') === '1') continue;
      const original = element.getAttribute(names.MASTER_SHAPE);
      // Members that were added to the instance of a master have a master of their own, or none.
      const master = this.model.getMaster(element.getAttribute(names.MASTER) ?? '') ?? (original ? groupMaster : null);
      // The counterpart is the master's shape with the id in MasterShape; if there is none, the
      // master's first shape stands in.
      const inherited = master?.getSubShape(original ?? '')?.getShape() ?? master?.getMasterElement() ?? null;
      // The element may leave out end cells that its counterpart has, so both are asked and one
      // hit makes it an edge.
      const isEdge = this.isEdge(element) || this.isEdge(inherited);
      const shape = this.createCell(element, !isEdge, master);
      shapes.set(shape.getId(), shape);
    }
    return shapes;
  }

  /** Shapes with two ends are lines. */
  isEdge(shape: XmlElement | null): boolean {
    const children = shape ? qzVsdxUtils.getDirectChildElements(shape) : [];
    // One of the four cells is enough. Only direct children count, so the ends of a group's
    // members don't make the group an edge.
    return children.some(child => endCells.has(child.getAttribute('N')) && child.nodeName === 'Cell');
  }

  private createCell(element: XmlElement, isVertex: boolean, master: qzVsdxMaster | null): VsdxShape {
    return new VsdxShape(this, element, isVertex, master, this.model);
  }

  getId(): number {
    return this.Id;
  }

  getShapes(): ReadonlyMap<number, VsdxShape> {
    return this.shapes;
  }

  getConnects(): readonly qzVsdxConnect[] {
    return this.connects;
  }

  getPageName(): string {
    return this.pageName;
  }

  getPageNameU(): string {
    return this.pageNameU;
  }

  /** The page's id in the diagram file. */
  getDiagramId(): string {
    // An empty NameU gives way to the id, so page 3 becomes page_3. Each whitespace character
    // turns into an underscore.
    return (this.pageNameU || `page ${this.Id}`).replace(/\s/g, '_');
  }

  isBackground(): boolean {
    return this.background;
  }

  /** The page that shows through this one. */
  getBackPage(): qzVsdxPage | null {
    // Looked up on each call, since that page may come later in the list than this one; comparing
    // with null lets id 0 through.
    return (this.backPage !== null && this.model.getPages().get(this.backPage)) || null;
  }

  getCellValue(cellName: string): string | null {
    const cell = this.cellElements.get(cellName);
    return cell ? (cell.getAttribute('V') ?? '') : null;
  }

  private getLength(cellName: string, missing: number): number {
    // An absent cell and a text that doesn't begin with a number both parse to NaN and yield the
    // fallback, which is not converted.
    const inches = Number.parseFloat(this.getCellValue(cellName) ?? '');
    return Number.isNaN(inches) ? missing : inches * qzVsdxUtils.conversionFactor;
  }

  /** In pixels. */
  getPageDimensions(): qzPoint {
    const round = (length: number): number => Math.round(length * 100) / 100;
    return new qzPoint(round(this.getLength('PageWidth', 0)), round(this.getLength('PageHeight', 0)));
  }

  getPageScale(): number {
    return this.getLength('PageScale', 1);
  }

  getDrawingScale(): number {
    return this.getLength('DrawingScale', 1);
  }
  /** How large an inch of the drawing is on the paper. */
  getScale(): number {
    // When both cells are given, the conversion factor cancels out: PageScale 1 and DrawingScale 4
    // give 101.6 / 406.4 = 0.25. A DrawingScale of zero gives Infinity or NaN, which the next line
    // turns into 1.
    const scale = this.getPageScale() / this.getDrawingScale();
    return scale > 0 && Number.isFinite(scale) ? scale : 1;
  }

  /** In pixels of the paper. */
  getPaperSize(): qzPoint {
    const { x, y } = this.getPageDimensions();
    // A width of 34 inches is 3454.4 pixels; at a scale of 0.25 the paper is 863.6 wide.
    return new qzPoint(x * this.getScale(), y * this.getScale());
  }
}
