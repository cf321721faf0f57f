import { qzPoint } from '../../../../../core/util/qzPoint';
import type { qzVsdxMaster } from '../../model/qzVsdxMaster';
import type { qzVsdxModel } from '../../model/qzVsdxModel';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { Shape } from '../../sheet/Shape';
import { QuickStyleVals } from '../../theme/QuickStyleVals';
import type { qzVsdxTheme } from '../../theme/qzVsdxTheme';
import type { XmlElement } from '../../xml/types';
import { ARROW_NO_FILL_MARKER, arrowSizes, arrowTypes } from '../arrows';

/** A picture of which a shape shows only a part. Lengths are in pixels. */
export interface CroppedImage {
  iData: string;
  iType: string;
  imgWidth: number;
  imgHeight: number;
  /** From the left and from the lower edge of the shape. */
  imgOffsetX: number;
  imgOffsetY: number;
  width: number;
  height: number;
}

/** In the order in which their values are passed on. */
const quickStyleCells = [
  ...['QuickStyleFillColor', 'QuickStyleFillMatrix', 'QuickStyleFontColor', 'QuickStyleFontMatrix'],
  ...['QuickStyleLineColor', 'QuickStyleLineMatrix', 'QuickStyleVariation'],
];

const noTheme = 0;

/** A shape of a page. What it doesn't say itself comes from its master. */
export class VsdxShape extends Shape {
  static readonly ARROW_NO_FILL_MARKER = ARROW_NO_FILL_MARKER;
  static readonly arrowTypes = arrowTypes;
  static readonly arrowSizes = arrowSizes;
  static readonly maxDp = 2;

  readonly masterShape: Shape | null;
  readonly shapeName: string;
  /** Labels whose format can be that of the whole cell are plain. */
  htmlLabels: boolean;
  toBeCroppedImg: CroppedImage | null = null;
  private readonly childShapes: Map<number, VsdxShape> | null;

  constructor(
    page: qzVsdxPage,
    element: XmlElement,
    private readonly vertex: boolean,
    readonly master: qzVsdxMaster | null,
    readonly model: qzVsdxModel,
  ) {
    super(element, model);
    this.masterShape = master?.getSubShape(this.getShapeMasterId() ?? '') ?? master?.getMasterShape() ?? null;
    this.shapeName = this.getName() ?? this.getNameU();
    // Shapes as large as their master have no size of their own.
    this.width = this.getOwnLength(names.WIDTH);
    this.height = this.getOwnLength(names.HEIGHT);
    this.imageData ??= this.masterShape?.imageData ?? null;
    this.isPictureLost = !this.imageData && (this.isPictureLost || !!this.masterShape?.isPictureLost);
    this.rotation = this.calcRotation() % 360;
    this.readTheme(page, model);

    const members = qzVsdxUtils.getDirectChildNamedElements(element, 'Shapes')[0];
    this.childShapes = members ? page.parseShapes(members, master) : null;
    this.masterShape?.processGeomList(null);
    this.processGeomList(this.masterShape?.geomList ?? null);
    this.htmlLabels = !this.isPlainText();
  }

  private readTheme(page: qzVsdxPage, model: qzVsdxModel): void {
    const read = (name: string): number => Number.parseInt(page.getCellValue(name) ?? '', 10);
    // Pages without a choice of their own have that of the document.
    const common = model.getStylesheet('0')?.cellElements.get('ThemeIndex')?.getAttribute('V');
    const index = read('ThemeIndex') || Number.parseInt(common ?? '', 10);
    const theme = index === noTheme ? null : (model.themes.get(index) ?? model.getDefaultTheme());
    // Other programs write themes without the colours that shapes ask for: areas and texts would all be grey.
    this.theme = theme?.hasVariants() ? theme : null;
    this.themeVariant = read('VariationColorIndex') || 0;
    const values = quickStyleCells.map(name => {
      const value = Number.parseInt(this.getValue(this.getCellElement(name)), 10);
      return Number.isNaN(value) ? undefined : value;
    });
    this.quickStyleVals = new QuickStyleVals(...values);
  }

  /** Pages share a theme, whose variant they choose themselves. */
  getTheme(): qzVsdxTheme | null {
    if (this.theme) this.theme.themeVariant = this.themeVariant;
    return this.theme;
  }

  getCellElement(cellName: string, rowIndex?: string | null, sectionName?: string): XmlElement | null {
    return (
      super.getCellElement(cellName, rowIndex, sectionName) ??
      this.masterShape?.getCellElement(cellName, rowIndex, sectionName) ??
      this.getUsualFormat(cellName, rowIndex, sectionName)
    );
  }

  /** Style sheets have one format for texts. Further ones of a shape say only in what they differ from it. */
  private getUsualFormat(cellName: string, rowIndex?: string | null, sectionName?: string): XmlElement | null {
    const isFurther = (sectionName === names.CHARACTER || sectionName === names.PARAGRAPH) && Number(rowIndex) > 0;
    if (!isFurther) return null;
    const sheet = this.styleParents.TextStyle ?? this.masterShape?.styleParents.TextStyle;
    return sheet?.getCellElement(cellName, '0', sectionName) ?? null;
  }

  /** A cell that no style sheet may supply, such as those of sizes. */
  getShapeNode(cellName: string): XmlElement | null {
    return this.cellElements.get(cellName) ?? this.masterShape?.getCellElement(cellName) ?? null;
  }

  /** What such a cell says, in pixels. */
  getOwnLength(cellName: string, missing = 0): number {
    return this.getScreenNumericalValue(this.getShapeNode(cellName), missing);
  }

  getConnections(): { x: number; y: number }[] {
    return Object.assign([], this.masterShape?.getConnections(), super.getConnections());
  }

  getChildShapes(): ReadonlyMap<number, VsdxShape> | null {
    return this.childShapes;
  }

  isVertex(): boolean {
    return this.vertex;
  }

  isGroup(): boolean {
    return this.shape.getAttribute('Type') === 'Group';
  }

  getMasterId(): string | null {
    return this.shape.getAttribute(names.MASTER);
  }

  getShapeMasterId(): string | null {
    return this.shape.getAttribute(names.MASTER_SHAPE);
  }

  getNameU(): string {
    return this.shape.getAttribute(names.NAME_U) || this.masterShape?.getShape().getAttribute(names.NAME_U) || '';
  }

  getName(): string | null {
    return this.shape.getAttribute(names.NAME) || this.masterShape?.getShape().getAttribute(names.NAME) || null;
  }

  isOff_page_reference(): boolean {
    return ['Off-page reference', 'Lined/Shaded process'].includes(this.getNameU());
  }

  isExternal_process(): boolean {
    return this.shapeName === 'External process';
  }

  isSubproces(): boolean {
    return this.shapeName === 'Subproces';
  }

  /** Lines that stand or lie take up a pixel. */
  getDimensions(): qzPoint {
    const [width, height] = [this.getOwnLength(names.WIDTH), this.getOwnLength(names.HEIGHT)];
    return new qzPoint(width === 0 && height > 0 ? 1 : width, height === 0 && width > 0 ? 1 : height);
  }

  /** The top left corner in the parent. Cells turn about their centre, shapes about their pin. */
  getOriginPoint(parentHeight: number, rotation: boolean): qzPoint {
    const [width, height] = [this.getOwnLength(names.WIDTH), this.getOwnLength(names.HEIGHT)];
    const [pinX, pinY] = [this.getLocPinX(), this.getLocPinY()];
    const x = this.getPinX() - pinX;
    const y = parentHeight - (this.getPinY() + (height - pinY));
    const [dx, dy] = [width / 2 - pinX, pinY - height / 2];
    if (!rotation || this.rotation === 0 || (dx === 0 && dy === 0)) return new qzPoint(x, y);
    const angle = (this.rotation * Math.PI) / 180;
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    return new qzPoint(x + dx * cos - dy * sin - dx, y + dx * sin + dy * cos - dy);
  }
}
