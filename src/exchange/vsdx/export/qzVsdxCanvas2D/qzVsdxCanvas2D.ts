import type { CanvasState } from '../../../../core/canvas/CanvasState';
import { qzAbstractCanvas2D } from '../../../../core/canvas/qzAbstractCanvas2D';
import type { qzCellState } from '../../../../core/view/qzCellState';
import { fits, getFill, getLine, type Look } from '../Look';
import { CONVERSION_FACTOR } from '../names';
import type { SheetDocument, SheetElement } from '../SheetDocument';
import { type CellValue, createCell, createElement, createLengthCell, setCell, setCells } from '../sheetElements';
import type { Outlines } from './outlines';

interface Extent {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

const emptyExtent: Extent = {
  left: Number.POSITIVE_INFINITY,
  right: Number.NEGATIVE_INFINITY,
  bottom: Number.POSITIVE_INFINITY,
  top: Number.NEGATIVE_INFINITY,
};

/** Gives straight lines a breadth. */
const widen = ({ left, right, bottom, top }: Extent): Extent => ({
  left: left - 1,
  right: right + 1,
  bottom: bottom - 1,
  top: top + 1,
});

/** Figures that only touch don't count. */
const overlaps = (a: Extent, b: Extent): boolean =>
  Math.min(a.right, b.right) - Math.max(a.left, b.left) > 1 &&
  Math.min(a.top, b.top) - Math.max(a.bottom, b.bottom) > 1;

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

type Coordinate = number | null | undefined;
type Formula = string | null | undefined;

/** Turns and mirrors of a figure, which apply to its points. Those of the whole cell are a cell of its shape. */
interface VsdxCanvasState extends CanvasState {
  figure?: DOMMatrix;
}

const cellNames = ['X', 'Y', 'A', 'B', 'C', 'D'];

/**
 * Records what shapes and labels paint as the geometry, texts and pictures of a shape in a VSDX package.
 *
 * A shape of a package has a single look, text and picture. What a cell paints beyond that goes into further elements,
 * the `parts`.
 */
export class qzVsdxCanvas2D extends qzAbstractCanvas2D {
  declare state: VsdxCanvasState;
  /** The shape or the part of it that is being filled. */
  shape!: SheetElement;
  xmlDoc!: SheetDocument;
  cellState: qzCellState | null = null;
  /** The place of the cell in its parent, and that of the part being filled, to which points are mapped. */
  cellGeometry: Box = { x: 0, y: 0, width: 0, height: 0 };
  geometry: Box = this.cellGeometry;

  geoSec: SheetElement | null = null;
  /** The numbers of the next section and of the next row. */
  geoIndex = 0;
  geoStepIndex = 1;
  lastMoveToX = 0;
  lastMoveToY = 0;
  shapeType = 'Shape';

  /** The pictures of the page, whose places in the list give their relationships. */
  images: string[] = [];
  /** The pictures of all pages as Base64 text, by the names of their files. */
  readonly files = new Map<string, string>();
  /** The pictures that are drawn, by their addresses; null for those that need a file. */
  readonly outlines = new Map<string, Outlines | null>();
  /** The cells that show any of them. */
  readonly drawnStates = new WeakSet<qzCellState>();
  filesLoading = 0;
  onFilesLoaded: (() => void) | null = null;
  shiftX = 0;
  shiftY = 0;

  /** The shape, followed by the parts that it needs. */
  parts: SheetElement[] = [];
  look: Look = { fill: null, line: null };
  /** The lines in the label that was written last. */
  rules: { start: number; end: number; y: number }[] = [];
  /** Sections that belong to the next `fill` or `stroke`. */
  private unpainted: SheetElement[] = [];
  /** Where their points lie. */
  private extent = emptyExtent;
  /** The extents of the figures that the shape has so far. */
  private figures: Extent[] = [];
  private hasAngle = false;

  newPage(): void {
    this.images = [];
  }

  /** @param place that of the cell, unless it is another */
  newShape(shape: SheetElement, state: qzCellState | null, xmlDoc: SheetDocument, place?: Box): void {
    this.xmlDoc = xmlDoc;
    this.cellState = state;
    this.cellGeometry = place ?? state?.cell.geometry ?? this.cellGeometry;
    this.parts = [];
    this.hasAngle = false;
    this.startPart(shape);
  }

  /** The rows that were written last, which are not part of the shape yet. */
  getShapeGeo(): SheetElement | null {
    return this.geoSec;
  }

  getShapeType(): string {
    return this.shapeType;
  }

  /** Leaves the parts that hold anything in `parts`. */
  endShape(): void {
    this.writeLook();
    this.parts = this.parts.filter((part, i) => i === 0 || part.firstChild);
    this.shape = this.parts[0];
    this.geoSec = null;
    this.cellState = null;
  }

  /** Goes on in another element. */
  startPart(part: SheetElement = this.createElt('Shape')): void {
    if (this.parts.length) {
      this.writeLook();
      if (this.geoSec?.firstChild) this.shape.append(this.geoSec);
    }
    this.parts.push(part);
    this.shape = part;
    this.geometry = this.cellGeometry;
    this.shapeType = 'Shape';
    this.look = { fill: null, line: null };
    this.geoSec = null;
    this.geoIndex = 0;
    this.unpainted = [];
    this.figures = [];
    this.createGeoSec();
  }

  /** Figures that use no colour of the look leave it as the style has it. */
  private writeLook(): void {
    setCells(this.shape, { ...this.look.fill, ...this.look.line });
  }

  createElt(name: string): SheetElement {
    return createElement(this.xmlDoc, name);
  }

  createCellElem(name: string, value: CellValue, formula?: Formula): SheetElement {
    return createCell(this.xmlDoc, name, value, formula);
  }

  createCellElemScaled(name: string, value: number, formula?: Formula): SheetElement {
    return createLengthCell(this.xmlDoc, name, value, formula);
  }

  createGeoSec(): void {
    if (this.geoSec) this.shape.append(this.geoSec);
    this.geoSec = createElement(this.xmlDoc, 'Section', { N: 'Geometry', IX: this.geoIndex++ });
    this.unpainted.push(this.geoSec);
    this.geoStepIndex = 1;
    this.lastX = this.lastY = this.lastMoveToX = this.lastMoveToY = 0;
  }

  /** The formulas stand in the order of the values. */
  createRowRel(
    type: string,
    index: number,
    x: number,
    y: number,
    a?: Coordinate,
    b?: Coordinate,
    c?: Coordinate,
    d?: Coordinate,
    ...formulas: Formula[]
  ): SheetElement {
    const row = createElement(this.xmlDoc, 'Row', { T: type, IX: index });
    for (const [i, value] of [x, y, a, b, c, d].entries()) {
      if (i < 2 || Number.isFinite(value)) row.append(this.createCellElem(cellNames[i], value!, formulas[i]));
    }
    return row;
  }

  createRowScaled(
    type: string,
    index: number,
    x: number,
    y: number,
    a?: Coordinate,
    b?: Coordinate,
    c?: Coordinate,
    d?: Coordinate,
    ...formulas: Formula[]
  ): SheetElement {
    const scale = (value: Coordinate): Coordinate => (value == null ? value : value / CONVERSION_FACTOR);
    const [scaledX, scaledY] = [x / CONVERSION_FACTOR, y / CONVERSION_FACTOR];
    return this.createRowRel(type, index, scaledX, scaledY, scale(a), scale(b), scale(c), scale(d), ...formulas);
  }

  /** Units from the left and from the lower edge of the cell. */
  mapPoint(x: number, y: number): [number, number] {
    const { dx, dy, scale, figure } = this.state;
    const point = figure ? figure.transformPoint({ x: x + dx, y: y + dy }) : { x: x + dx, y: y + dy };
    const { geometry } = this;
    const [left, bottom] = [(point.x - geometry.x) * scale, (geometry.height - point.y + geometry.y) * scale];
    const { extent } = this;
    this.extent = {
      left: Math.min(extent.left, left),
      right: Math.max(extent.right, left),
      bottom: Math.min(extent.bottom, bottom),
      top: Math.max(extent.top, bottom),
    };
    return [left, bottom];
  }

  /** A point as fractions of the cell's size. Without a size, points lie on the edge. */
  private mapRelative(x: number, y: number): [number, number] {
    const [left, bottom] = this.mapPoint(x, y);
    const { width, height } = this.geometry;
    const { scale } = this.state;
    return [width ? left / (width * scale) : 0, height ? bottom / (height * scale) : 0];
  }

  private startFigure(): void {
    if (this.geoStepIndex > 1) this.createGeoSec();
  }

  private addRelative(type: string, ...points: number[]): void {
    const [x, y] = points.slice(-2);
    const mapped: number[] = this.mapRelative(x, y);
    for (let i = 0; i + 2 < points.length; i += 2) mapped.push(...this.mapRelative(points[i], points[i + 1]));
    const [endX, endY, a, b, c, d] = mapped;
    this.geoSec!.append(this.createRowRel(type, this.geoStepIndex++, endX, endY, a, b, c, d));
    this.lastX = x;
    this.lastY = y;
  }

  override rect(x: number, y: number, w: number, h: number): void {
    this.startFigure();
    const corners = [
      [x, y],
      [x + w, y],
      [x + w, y + h],
      [x, y + h],
      [x, y],
    ];
    for (const [i, [cornerX, cornerY]] of corners.entries()) {
      const type = i ? 'LineTo' : 'MoveTo';
      this.geoSec!.append(this.createRowScaled(type, this.geoStepIndex++, ...this.mapPoint(cornerX, cornerY)));
    }
  }

  override ellipse(x: number, y: number, w: number, h: number): void {
    this.startFigure();
    const [center, left, top] = [
      [x + w / 2, y + h / 2],
      [x, y + h / 2],
      [x + w / 2, y],
    ];
    const points = [center, left, top];
    // The other half only shows in the extent.
    this.mapPoint(x + w, y + h);
    const [centerX, centerY, a, b, c, d] = points.flatMap(point => this.mapPoint(point[0], point[1]));
    // The ellipse follows the shape when that is resized.
    const formulas = points
      .flatMap(point => this.mapRelative(point[0], point[1]))
      .map((ratio, i) => `${i % 2 ? 'Height' : 'Width'}*${0 + ratio}`);
    this.geoSec!.append(
      this.createRowScaled('Ellipse', this.geoStepIndex++, centerX, centerY, a, b, c, d, ...formulas),
    );
  }

  /** A section with two outlines would not be filled as a whole, so each has its own. */
  override moveTo(x: number, y: number): void {
    this.startFigure();
    this.addRelative('RelMoveTo', x, y);
    this.lastMoveToX = x;
    this.lastMoveToY = y;
  }

  override lineTo(x: number, y: number): void {
    this.addRelative('RelLineTo', x, y);
  }

  override quadTo(x1: number, y1: number, x2: number, y2: number): void {
    this.addRelative('RelQuadBezTo', x1, y1, x2, y2);
  }

  override curveTo(x1: number, y1: number, x2: number, y2: number, x3: number, y3: number): void {
    this.addRelative('RelCubBezTo', x1, y1, x2, y2, x3, y3);
  }

  override close(): void {
    if (this.geoStepIndex > 1 && (this.lastX !== this.lastMoveToX || this.lastY !== this.lastMoveToY)) {
      this.lineTo(this.lastMoveToX, this.lastMoveToY);
    }
  }

  /**
   * The turn of the cell becomes the shape's. Mirrors, the turn of the cell's direction and further ones belong to the
   * figure: labels don't follow them.
   */
  override rotate(theta: number, flipH: boolean, flipV: boolean, cx: number, cy: number): void {
    if (!theta && !flipH && !flipV) return;
    const { state } = this;
    const x = cx + state.dx;
    const y = cy + state.dy;
    const angle = this.hasAngle ? 0 : this.getCellAngle(theta);
    if (angle) {
      this.hasAngle = true;
      setCell(this.parts[0], this.createCellElem('Angle', ((360 - angle) * Math.PI) / 180));
    }
    const turn = theta - angle;
    if (turn || flipH || flipV) {
      state.figure = (state.figure ?? new DOMMatrix())
        .translate(x, y)
        .rotate(turn)
        .scale(flipH ? -1 : 1, flipV ? -1 : 1)
        .translate(-x, -y);
    }
    state.rotation += theta;
    state.rotationCx = x * state.scale;
    state.rotationCy = y * state.scale;
  }

  private getCellAngle(theta: number): number {
    const shape = this.cellState?.shape;
    if (!shape) return theta;
    return theta === shape.getShapeRotation() ? shape.getRotation() : 0;
  }

  /** An outline that nobody has painted until now stays unseen: it only tells where the shape is. */
  override begin(): void {
    super.begin();
    this.paintFigure({ fill: null, line: null });
  }

  override fill(): void {
    this.paintFigure({ fill: getFill(this.state), line: null });
  }

  override stroke(): void {
    this.paintFigure({ fill: null, line: getLine(this.state) });
  }

  override fillAndStroke(): void {
    this.paintFigure({ fill: getFill(this.state), line: getLine(this.state) });
  }

  /**
   * A figure in other colours than those before it starts a part. So does an area that covers another figure: two areas
   * would make a hole, and lines would show through.
   */
  paintFigure(figure: Look): void {
    const sections = this.unpainted.filter(section => section.firstChild);
    if (!sections.length) return;
    const { extent } = this;
    this.extent = emptyExtent;
    const covers = !!figure.fill && this.figures.some(other => overlaps(other, extent));
    if (!fits(this.look, figure) || covers || this.shapeType !== 'Shape') this.moveToPart(sections);
    this.figures.push(figure.fill ? extent : widen(extent));
    this.look = { fill: this.look.fill ?? figure.fill, line: this.look.line ?? figure.line };
    for (const section of sections) {
      if (!figure.line) section.prepend(this.createCellElem('NoLine', 1));
      if (!figure.fill) section.prepend(this.createCellElem('NoFill', 1));
    }
    this.unpainted = [];
  }

  private moveToPart(sections: SheetElement[]): void {
    for (const section of sections) section.remove();
    const rowCount = this.geoStepIndex;
    this.geoSec = null;
    this.startPart();
    for (const [i, section] of sections.entries()) {
      section.setAttribute('IX', String(i));
      this.geoSec = section;
      if (i < sections.length - 1) this.shape.append(section);
    }
    this.geoIndex = sections.length;
    this.geoStepIndex = rowCount;
  }
}
