import { defaults } from '../compose';
import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzConstants } from '../util/qzConstants';
import { qzRectangle } from '../util/qzRectangle';
import { readNumber } from '../util/readNumber';
import { keepTurnedCorner } from '../util/turnedCorner';
import type { qzGraph } from '../view/qzGraph';
import { carryBends } from './carryBends';
import { findFormerGeometry, hasComeIn, isSettled, moveInOrder, toChildSpace } from './dropOrder';
import { passOthers, type Span } from './passing';
import { qzGraphLayout } from './qzGraphLayout';
import { getRotation, turnPlace, turnWithContainer } from './turnedContent';

/** The sizes of units aren't whole numbers. */
export const TOLERANCE = 0.01;

/** Names of the fields along and across the direction of a stack. */
const HORIZONTAL = { place: 'x', size: 'width', crossPlace: 'y', crossSize: 'height' } as const;
const VERTICAL = { place: 'y', size: 'height', crossPlace: 'x', crossSize: 'width' } as const;

/** The space that is free on the left (x), top (y), right (width) and bottom (height) of the stack. */
type Insets = qzRectangle;

/** Lists, class boxes, pools with lanes, racks: the children stand one after the other, in their order. */
export class qzStackLayout extends qzGraphLayout {
  /** Side by side instead of one below the other. */
  horizontal: boolean;
  spacing: number;
  x0: number;
  y0: number;
  /** Free space around the stack when `fill` is set. */
  border!: number;
  marginTop!: number;
  marginLeft!: number;
  marginRight!: number;
  marginBottom!: number;
  /** The stack begins where its first cell is, instead of at `x0` and `y0`. */
  keepFirstLocation!: boolean;
  /** The cells reach across the whole parent. */
  fill!: boolean;
  /** The parent gets the length of the stack; with `resizeParentMax` it only grows. */
  resizeParent!: boolean;
  resizeParentMax!: boolean;
  /** The last cell reaches to the end of the parent, if that keeps its size. */
  resizeLast!: boolean;
  /** Length at which the next row or column begins. */
  wrap!: number | null;
  /** Outlines of neighbours lie on each other instead of side by side. */
  borderCollapse!: boolean;
  /** Cells stay where they are as long as they don't overlap. */
  allowGaps!: boolean;
  /** Places and sizes are multiples of this. */
  gridSize!: number;

  constructor(graph: qzGraph, horizontal = true) {
    super(graph);
    this.horizontal = horizontal;
    this.spacing = 0;
    this.x0 = 0;
    this.y0 = 0;
  }

  override isInOrder(): boolean {
    return true;
  }

  isHorizontal(): boolean {
    return this.horizontal;
  }

  /** The cells of the stack in the order in which they stand. */
  getLayoutCells(parent: qzCell): qzCell[] {
    const model = this.graph.getModel();
    const cells = (model.getChildren(parent) ?? []).filter(
      child => !this.isVertexIgnored(child) && this.isVertexMovable(child),
    );
    if (!this.allowGaps) return cells;
    const { place } = this.getAxis();
    const placeOf = (cell: qzCell): number => this.getUprightBounds(parent, cell)[place];
    return cells.sort((a, b) => placeOf(a) - placeOf(b));
  }

  /** The nearest multiple of the grid, but at least one unit: a size. */
  snap(value: number): number {
    const { gridSize } = this;
    if (!(gridSize > 0)) return value;
    if (value <= gridSize) return gridSize;
    const rest = value % gridSize;
    return rest > gridSize / 2 ? value + gridSize - rest : value - rest;
  }

  override execute(parent: qzCell): void {
    const cells = this.getStackedCells(parent);
    if (cells.length === 0) return;
    const insets = this.getInsets(parent);
    const bounds = this.arrange(parent, cells, insets);
    transaction(this.graph.getModel(), () => {
      if (this.resizeParent) this.fitParent(parent, bounds, insets);
      turnWithContainer(this.graph, parent, cells);
      cells.forEach((cell, i) => {
        const { x, y, width, height } = turnPlace(this.graph, parent, bounds[i]);
        this.setVertexBounds(cell, { x, y, width, height });
      });
      carryBends(this.graph, parent, cells, this.getAxis().place);
    });
  }

  /**
   * A cell changes places with those that the pointer or its own front edge has been dragged half over. One that comes
   * from elsewhere goes where the pointer is. With gaps, cells have places of their own: only those passed make way.
   */
  override moveCell(cell: qzCell, x: number, y: number): void {
    const parent = this.graph.getModel().getParent(cell);
    if (!parent || this.wrap) return;
    const { place, size } = this.getAxis();
    const cells = this.getStackedCells(parent);
    if (this.allowGaps) {
      this.moveAmongGaps(parent, cells);
      return;
    }
    // Where the cells stood before the drag
    const bounds = this.arrange(parent, cells, this.getInsets(parent));
    const point = toChildSpace(this.graph, parent, x, y);
    const pointer = turnPlace(this.graph, parent, qzRectangle.fromPoint(point), true)[place];
    // Moves by the keyboard have no place.
    if (Number.isNaN(pointer)) return;
    const dropped = this.getUprightBounds(parent, cell);
    const isBack = dropped[place] < bounds[cells.indexOf(cell)]?.[place];
    const edge = isBack ? Math.min(pointer, dropped[place]) : Math.max(pointer, dropped[place] + dropped[size]);
    const front = hasComeIn(this.graph, cell) ? pointer : edge;
    const passed = new Set(cells.filter((_, i) => bounds[i][place] + bounds[i][size] / 2 <= front));
    moveInOrder(this.graph, cell, cells, place, sibling => passed.has(sibling));
  }

  /**
   * Lets the cells that were dragged together pass the others, the foremost one first. What comes from elsewhere pushes
   * them on, as if it came from the end.
   */
  private moveAmongGaps(parent: qzCell, cells: qzCell[]): void {
    const { graph } = this;
    if (isSettled(graph, parent)) return;
    const { place, size } = this.getAxis();
    const insets = this.getInsets(parent);
    const end = this.resizeParent ? Number.POSITIVE_INFINITY : graph.getCellGeometry(parent)![size] - insets[size];
    const spans = new Map<qzCell, Span>();
    for (const cell of cells) {
      const bounds = this.getUprightBounds(parent, cell);
      spans.set(cell, { place: bounds[place], length: this.snap(bounds[size]) });
    }
    const findFormerPlace = (cell: qzCell): number | null => {
      if (hasComeIn(graph, cell)) return Number.POSITIVE_INFINITY;
      const former = findFormerGeometry(graph, cell);
      return former && turnPlace(graph, parent, qzRectangle.fromRectangle(former), true)[place];
    };
    const moves = [...spans].flatMap(([cell, span]) => {
      const before = findFormerPlace(cell);
      if (before === null) return [];
      const rank = span.place < before ? span.place : -span.place;
      span.place = this.keepGap(span.place, insets[place], insets[place]);
      span.place = Math.min(span.place, this.findLastPlace(span.length, insets[place], end));
      return [{ span, before, rank }];
    });
    const others = [...spans.values()].filter(span => !moves.some(move => move.span === span));
    for (const { span, before } of moves.sort((a, b) => a.rank - b.rank)) {
      passOthers(span, before, others);
      span.isSettled = true;
      others.push(span);
    }
    for (const [cell, span] of spans) {
      const bounds = this.getUprightBounds(parent, cell);
      bounds[place] = span.place;
      const { x, y, width, height } = turnPlace(graph, parent, bounds);
      this.setVertexBounds(cell, { x, y, width, height });
    }
  }

  /** Cells that are placed relative to the parent, such as ports on its border, take no room in the stack. */
  private getStackedCells(parent: qzCell): qzCell[] {
    return this.getLayoutCells(parent).filter(cell => this.graph.getCellGeometry(cell)?.relative === false);
  }

  /** Where a cell stands, seen from a parent that isn't turned. */
  private getUprightBounds(parent: qzCell, cell: qzCell): qzRectangle {
    const geometry = this.graph.getCellGeometry(cell) ?? new qzRectangle();
    return turnPlace(this.graph, parent, qzRectangle.fromRectangle(geometry), true);
  }

  private getAxis(): typeof HORIZONTAL | typeof VERTICAL {
    return this.isHorizontal() ? HORIZONTAL : VERTICAL;
  }

  private getInsets(parent: qzCell): Insets {
    // The view still shows the state before the change that this run belongs to
    const title = this.graph.getActualStartSize(parent, true);
    const border = this.fill ? this.border : 0;
    return new qzRectangle(
      title.x + this.marginLeft + border,
      title.y + this.marginTop + border,
      title.width + this.marginRight + border,
      title.height + this.marginBottom + border,
    );
  }

  /** The bounds that the cells get. */
  private arrange(parent: qzCell, cells: qzCell[], insets: Insets): qzRectangle[] {
    const { place, size, crossPlace, crossSize } = this.getAxis();
    const outer = this.graph.getCellGeometry(parent);
    const first = this.keepFirstLocation ? this.graph.getCellGeometry(cells[0]) : null;
    const origin = first ?? { x: this.x0 + insets.x, y: this.y0 + insets.y };
    const room = (extent: 'width' | 'height', from: number): number =>
      outer ? outer[extent] - insets[extent] - from : 0;

    let next = origin[place];
    let line = origin[crossPlace];
    let lineSize = 0;
    const result = cells.map(cell => {
      const bounds = this.getUprightBounds(parent, cell);
      const outline = this.borderCollapse ? 0 : this.getStrokeWidth(cell);
      bounds[size] = this.snap(bounds[size]);
      if (this.wrap && next > origin[place] && next + bounds[size] + outline > origin[place] + this.wrap) {
        next = origin[place];
        line += lineSize + this.spacing;
        lineSize = 0;
      }
      const earliest = next + outline / 2;
      bounds[place] = this.allowGaps ? this.keepGap(bounds[place], earliest, insets[place]) : earliest;
      bounds[crossPlace] = line + outline / 2;
      const across = this.fill && !this.wrap ? room(crossSize, line) - outline : 0;
      if (across > 0) bounds[crossSize] = across;
      lineSize = Math.max(lineSize, bounds[crossSize] + outline);
      next = bounds[place] + bounds[size] + outline / 2 + this.spacing;
      return bounds;
    });

    if (outer && this.allowGaps && !this.resizeParent) {
      const end = outer[size] - insets[size];
      this.fillGaps(result, insets[place], end);
      this.joinGaps(result, insets[place], end);
    }
    const last = result.at(-1);
    const rest = last && this.resizeLast && !this.resizeParent ? room(size, last[place]) : 0;
    if (rest > 0) last![size] = rest;
    return result;
  }

  /** The place on the grid nearest to where a cell is, behind the cells before it. */
  private keepGap(place: number, earliest: number, start: number): number {
    const { gridSize } = this;
    if (!(gridSize > 0)) return Math.max(place, earliest);
    const snapped = start + this.snap(Math.max(0, place - start) + gridSize) - gridSize;
    return Math.max(snapped, start + Math.ceil((earliest - start) / gridSize - TOLERANCE) * gridSize);
  }

  /** Cells that would stick out at the end go to the last gap that is large enough for them. */
  private fillGaps(bounds: qzRectangle[], start: number, end: number): void {
    const { place, size } = this.getAxis();
    for (const cell of bounds) {
      if (cell[place] + cell[size] <= end + TOLERANCE) continue;
      const others = bounds.filter(other => other !== cell).sort((a, b) => b[place] - a[place]);
      let gapEnd = end;
      for (const other of [...others, null]) {
        const free = this.findLastPlace(cell[size], start, gapEnd);
        const gapStart = other ? other[place] + other[size] : start;
        if (free >= gapStart - TOLERANCE) {
          cell[place] = free;
          break;
        }
        gapEnd = Math.min(gapEnd, other?.[place] ?? gapEnd);
      }
    }
  }

  /** When no gap is large enough, cells make way towards the start, as long as there is room for all. */
  private joinGaps(bounds: qzRectangle[], start: number, end: number): void {
    const { place, size } = this.getAxis();
    const needed = bounds.reduce((sum, cell) => sum + cell[size], 0);
    const fits = bounds.every(cell => cell[place] + cell[size] <= end + TOLERANCE);
    if (fits || needed > end - start + TOLERANCE) return;
    let gapEnd = end;
    for (const cell of bounds.toSorted((a, b) => b[place] - a[place])) {
      cell[place] = Math.min(cell[place], this.findLastPlace(cell[size], start, gapEnd));
      gapEnd = cell[place];
    }
  }

  /** The last place on the grid where something of this length ends in time. */
  private findLastPlace(length: number, start: number, end: number): number {
    const grid = this.gridSize > 0 ? this.gridSize : 1;
    return start + Math.floor((end - length - start) / grid + TOLERANCE) * grid;
  }

  private getStrokeWidth(cell: qzCell): number {
    return readNumber(this.graph.getCellStyle(cell), qzConstants.STYLE_STROKEWIDTH, 1);
  }

  private fitParent(parent: qzCell, bounds: qzRectangle[], insets: Insets): void {
    const model = this.graph.getModel();
    const { place, size } = this.getAxis();
    const geometry = model.getGeometry(parent);
    if (!geometry) return;
    const end = bounds.reduce((furthest, cell) => Math.max(furthest, cell[place] + cell[size]), 0) + insets[size];
    const extent = this.resizeParentMax ? Math.max(geometry[size], end) : end;
    if (extent === geometry[size]) return;
    const changed = geometry.clone();
    changed[size] = extent;
    keepTurnedCorner(changed, geometry, getRotation(this.graph, parent));
    model.setGeometry(parent, changed);
  }
}

defaults(qzStackLayout, {
  border: 0,
  marginTop: 0,
  marginLeft: 0,
  marginRight: 0,
  marginBottom: 0,
  keepFirstLocation: false,
  fill: false,
  resizeParent: false,
  resizeParentMax: false,
  resizeLast: false,
  wrap: null,
  borderCollapse: true,
  allowGaps: false,
  gridSize: 0,
});
