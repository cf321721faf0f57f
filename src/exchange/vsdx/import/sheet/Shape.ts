import { qzUtils } from '../../../../core/util/qzUtils';
import { qzVsdxGeometryList } from '../geometry/qzVsdxGeometryList';
import type { qzVsdxModel } from '../model/qzVsdxModel';
import { qzVsdxUtils } from '../qzVsdxUtils';
import type { QuickStyleVals } from '../theme/QuickStyleVals';
import type { qzVsdxTheme } from '../theme/qzVsdxTheme';
import type { XmlElement, XmlNode } from '../xml/types';
import type { Paragraph } from './Paragraph';
import { qzVsdxConstants as names } from './qzVsdxConstants';
import { StyledText } from './StyledText';

/** A picture of the package. */
interface ForeignImage {
  /** The picture in base64. */
  iData: string;
  /** What follows "data:image/" in its address. */
  iType: string;
}

interface ForeignRel {
  type: string;
  target: string;
}

/** How the picture formats of packages are called in data addresses; metafiles and bitmaps have become PNG. */
const imageTypes: Record<string, string> = {
  png: 'png',
  emf: 'png',
  wmf: 'png',
  bin: 'png',
  bmp: 'png',
  dib: 'png',
  jpg: 'jpeg',
  jpeg: 'jpeg',
  gif: 'gif',
  svg: 'svg+xml',
  webp: 'webp',
};

/** The ShapeSheet of a shape, with its text, outline and picture. */
export class Shape extends StyledText {
  static readonly UNICODE_LINE_SEP = '\u2028';

  text!: XmlElement | null;
  /** The texts that the fields of the text show. */
  fields!: Map<string, string> | null;
  geom!: XmlElement[] | null;
  imageData!: ForeignImage | null;
  /** The package has a picture for the shape that nobody can read. */
  isPictureLost!: boolean;
  theme!: qzVsdxTheme | null;
  quickStyleVals!: QuickStyleVals | null;

  paragraphs: Map<string | null, Paragraph> | null = null;
  styleMap = new Map<string, string>();
  width: number;
  height: number;
  /** In degrees, clockwise. */
  rotation = 0;
  /** The pen that the rows of the outline move. */
  lastX = 0;
  lastY = 0;
  lastMoveX = 0;
  lastMoveY = 0;
  lastKnot = -1;
  geomList: qzVsdxGeometryList | null = null;
  geomListProcessed = false;
  themeVariant = 0;
  private shapeIndex = 0;

  constructor(shape: XmlElement, model: qzVsdxModel) {
    super(shape, model);
    this.width = this.getScreenNumericalValue(this.cellElements.get(names.WIDTH) ?? null);
    this.height = this.getScreenNumericalValue(this.cellElements.get(names.HEIGHT) ?? null);
  }

  protected initFields(): void {
    super.initFields();
    this.text = this.fields = this.geom = this.imageData = this.theme = this.quickStyleVals = null;
    this.isPictureLost = false;
  }

  parseShapeElem(element: XmlElement, model: qzVsdxModel): void {
    if (element.nodeName === 'Text') this.parseText(element);
    else if (element.nodeName === 'ForeignData') this.imageData = this.readImage(element, model);
    else super.parseShapeElem(element, model);
  }

  parseSection(element: XmlElement): void {
    const name = element.getAttribute('N');
    if (name === names.GEOM) {
      this.geom ??= [];
      this.geom.push(element);
    } else {
      super.parseSection(element);
      if (name === 'Field') this.parseFields(element);
    }
  }

  private parseFields(section: XmlElement): void {
    this.fields ??= new Map();
    for (const row of qzVsdxUtils.getDirectChildNamedElements(section, 'Row')) {
      const index = row.getAttribute('IX') ?? '0';
      const value = this.getChildValues(row).get('Value');
      if (value && !this.fields.has(index)) this.fields.set(index, value);
    }
  }

  /** The text has its fields as they were last shown, which their values don't tell for dates and units. */
  private parseText(text: XmlElement): void {
    this.text = text;
    for (const field of qzVsdxUtils.getDirectChildNamedElements(text, 'fld')) {
      if (!field.textContent) continue;
      this.fields ??= new Map();
      this.fields.set(field.getAttribute('IX') ?? '0', field.textContent);
    }
  }

  private readImage(element: XmlElement, model: qzVsdxModel): ForeignImage | null {
    const relationship = this.getForeignRel(element, model.getPartPath(element.ownerDocument), model);
    const iType = imageTypes[/\.(\w+)$/.exec(relationship?.target ?? '')?.[1].toLowerCase() ?? ''];
    const iData = model.getMedia(relationship?.target ?? '');
    if (iType && iData) return { iData, iType };
    if (relationship) model.lostPictures.add(relationship.target);
    this.isPictureLost = !!relationship;
    return null;
  }

  /** The part of the package that a picture comes from: the kind of relation and the name of the file. */
  getForeignRel(element: XmlElement, partPath: string, model: qzVsdxModel): ForeignRel | null {
    const id = qzVsdxUtils
      .getDirectChildElements(element)
      .find(child => child.nodeName.toLowerCase() === 'rel' && child.getAttribute('r:id'))
      ?.getAttribute('r:id');
    const file = partPath.lastIndexOf('/');
    const rels = `${partPath.slice(0, file)}/_rels${partPath.slice(file)}.rels`;
    const relationship = id ? model.getRelationship(id, rels) : null;
    if (!relationship) return null;
    const target = relationship.getAttribute('Target') ?? '';
    return { type: relationship.getAttribute('Type') ?? '', target: target.slice(target.lastIndexOf('/') + 1) };
  }

  getTheme(): qzVsdxTheme | null {
    return this.theme;
  }

  getQuickStyleVals(): QuickStyleVals {
    return this.quickStyleVals ?? super.getQuickStyleVals();
  }

  /** The members of a group. */
  getChildShapes(): ReadonlyMap<number, Shape> | null {
    return null;
  }

  /** Groups may have no size of their own; then their members give it. */
  getWidth(): number {
    if (this.width < 1) this.width = Math.max(this.width, ...this.getMembers().map(({ width }) => width));
    return this.width === 0 && this.height > 0 ? 1 : this.width;
  }

  getHeight(): number {
    if (this.height < 1) this.height = Math.max(this.height, ...this.getMembers().map(({ height }) => height));
    return this.height === 0 && this.width > 0 ? 1 : this.height;
  }

  private getMembers(): Shape[] {
    return [...(this.getChildShapes()?.values() ?? [])];
  }

  /** Reads the outline, which adds to that of the master. */
  processGeomList(parentGeomList: qzVsdxGeometryList | null): void {
    if (this.geomListProcessed) return;
    this.geomList = new qzVsdxGeometryList(parentGeomList);
    for (const section of this.geom ?? []) this.geomList.addGeometry(section);
    this.geomListProcessed = true;
  }

  /**
   * Where connectors can be glued, by the numbers of their rows, as parts of the width and height from the top left
   * corner.
   */
  getConnections(): { x: number; y: number }[] {
    const section = this.sections.get('Connection');
    const [width, height] = [this.getWidth(), this.getHeight()];
    const points: { x: number; y: number }[] = [];
    if (!section || !width || !height) return points;
    for (const [position, row] of qzVsdxUtils.getDirectChildNamedElements(section.elem, 'Row').entries()) {
      // Rows hold only what differs from those of the master.
      const [x, y] = ['X', 'Y'].map(name => this.getCellElement(name, row.getAttribute('IX'), 'Connection'));
      if (!x || !y) continue;
      points[qzVsdxUtils.getIntAttr(row, 'IX', position)] = {
        x: qzUtils.format(this.getScreenNumericalValue(x) / width),
        y: qzUtils.format(1 - this.getScreenNumericalValue(y) / height),
      };
    }
    return points;
  }

  /** How many shapes lie behind this one in its parent. */
  getShapeIndex(): number {
    return this.shapeIndex;
  }

  setShapeIndex(index: number): void {
    this.shapeIndex = index;
  }

  getText(): string | null {
    return this.text?.textContent ?? null;
  }

  getTextChildren(): XmlNode[] | null {
    return this.text && [...this.text.childNodes];
  }

  getRotation(): number {
    return this.rotation;
  }

  private getLength(cellName: string): number {
    return this.getScreenNumericalValue(this.getCellElement(cellName));
  }

  /** The place of the shape's pin in its parent. */
  getPinX(): number {
    return this.getLength('PinX');
  }

  getPinY(): number {
    return this.getLength('PinY');
  }

  /** The same point in the shape's own frame. */
  getLocPinX(): number {
    return this.getLength('LocPinX');
  }

  getLocPinY(): number {
    return this.getLength('LocPinY');
  }

  getLastX(): number {
    return this.lastX;
  }

  setLastX(value: number): void {
    this.lastX = value;
  }

  getLastY(): number {
    return this.lastY;
  }

  setLastY(value: number): void {
    this.lastY = value;
  }

  setLastMoveX(value: number): void {
    this.lastMoveX = value;
  }

  setLastMoveY(value: number): void {
    this.lastMoveY = value;
  }

  setLastKnot(value: number): void {
    this.lastKnot = value;
  }
}
