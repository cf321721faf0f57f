/*
 * Writes edges as shapes with two ends. createEdge reads the corners from the state in the view
 * and then takes one of two ways: edges that are areas are painted by the canvas, while lines get
 * a geometry of their own from createRoute, with markers from getEdgeCells. Corners depend on the
 * translation that the canvas has at that moment, so it must be set for the edge's parent before.
 * Diagrams count y downwards and sheets upwards, which is why heights are subtracted in several
 * places.
 */
import { extend, feature } from '../../../../core/compose';
import type { qzCell } from '../../../../core/model/qzCell';
import { qzGeometry } from '../../../../core/model/qzGeometry';
import { qzArrowConnector } from '../../../../core/shape/qzArrowConnector';
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzUtils } from '../../../../core/util/qzUtils';
import type { qzCellState } from '../../../../core/view/qzCellState';
import type { Graph } from '../../../../editor/graph';
import { CONVERSION_FACTOR } from '../names';
import type { SheetDocument, SheetElement } from '../SheetDocument';
import { createElement, createLengthCell, setCells, sortChildren } from '../sheetElements';
import { VsdxExport } from './VsdxExport';

/**
 * Lengths are in units of the diagram until a cell is made of them, except in the formulas of
 * curves.
 */
interface Point {
  x: number;
  y: number;
}

/**
 * For lines the width is negative if they run to the left, and the height if they run down.
 */
interface Place extends Point {
  width: number;
  height: number;
}

/** Marks shapes that find their own way between the shapes that they connect. */
const routable = 2;

/** What stands for markers that packages don't have. */
const similarMarkers: Record<string, string> = {
  classicThin: 'classic',
  openThin: 'open',
  diamondThin: 'diamond',
  baseDash: 'dash',
  circle: 'oval',
  circlePlus: 'oval',
  halfCircle: 'oval',
  cross: 'dash',
  box: 'diamond',
  manyOptional: 'ERzeroToMany',
  sysMLLost: 'oval',
  sysMLFound: 'oval',
  sysMLPackCont: 'oval',
  sysMLProvInt: 'oval',
  sysMLx: 'dash',
  async: 'openAsync',
  doubleBlock: 'block',
};

/** The size of markers whose style has none. */
const markerSize = 6;

/** The corners of an edge in its parent. */
function getPoints({ absolutePoints, view }: qzCellState, { dx, dy }: { dx: number; dy: number }): Point[] {
  // Ends that the view couldn't resolve are null. At scale 2 and with a dx of -20, an x of 300
  // becomes 130.
  return (absolutePoints ?? [])
    .filter(point => point !== null)
    .map(({ x, y }) => ({ x: x / view.scale + dx, y: y / view.scale + dy }));
}

/** The place of an edge that is an area rather than a line, such as a broad arrow. */
function getFigureBox(state: qzCellState, { dx, dy }: { dx: number; dy: number }): Place | null {
  const { shape, shapeBox, style, view } = state;
  // Null makes createEdge write a route instead. Links take that way too, although their shape is
  // of the broad kind.
  if (!(shape instanceof qzArrowConnector) || style[qzConstants.STYLE_SHAPE] === 'link' || !shapeBox) return null;
  const { x, y, width, height } = shapeBox;
  return { x: x / view.scale + dx, y: y / view.scale + dy, width: width / view.scale, height: height / view.scale };
}

/**
 * The curve that edges draw, which runs through the middles between its points: a quadratic B-spline with them as
 * control points.
 */
function getCurveFormula(points: Point[]): string {
  // Each inner point gives x, y, its knot and its weight. Five points have the inner knots 0, 0
  // and 1 and the last knot 3; the 2 between them is in cell A of the row. The ends of the curve
  // aren't listed here, since the MoveTo row and the NURBSTo row hold them.
  const inner = points.slice(1, -1).map((point, i) => [point.x, point.y, Math.max(0, i - 1), 1]);
  const lastKnot = points.length - 2;
  const [degree, inUnits] = [2, 1];
  return `NURBS(${[lastKnot, degree, inUnits, inUnits, ...inner.flat()].join(', ')})`;
}

const edges = feature<VsdxExport>()({
  /** The place that an edge takes in its parent. */
  getEdgeBox(edge: qzCell, graph: Graph): qzGeometry {
    const state = graph.view.getState(edge);
    const points = state ? getPoints(state, this.canvas.state) : [];
    if (!points.length) return new qzGeometry();
    const [xs, ys] = [points.map(point => point.x), points.map(point => point.y)];
    const [left, top] = [Math.min(...xs), Math.min(...ys)];
    // A level line has no height, so both sides are at least 1: corners at 10, 20 and 110, 20 give
    // a box of 100 by 1.
    return new qzGeometry(left, top, Math.max(1, Math.max(...xs) - left), Math.max(1, Math.max(...ys) - top));
  },

  createEdge(
    cell: qzCell,
    layerIndex: number,
    graph: Graph,
    xmlDoc: SheetDocument,
    parentHeight: number,
    isChild: boolean,
  ): SheetElement {
    const { canvas } = this;
    const id = this.getCellVsdxId(cell.id!);
    const state = graph.view.getState(cell);
    const points = state ? getPoints(state, canvas.state) : [];
    const [begin, end] = [points[0], points.at(-1)];
    // An edge that the view hasn't laid out still becomes a shape, an empty one under its own
    // number.
    if (!state?.shape || !begin || !end) {
      return this.createShape(id, { x: 0, y: 0, width: 0, height: 0 }, layerIndex, xmlDoc, parentHeight, isChild);
    }
    // From 10, 50 to 110, 20 the width is 100 and the height 30. In a parent 800 high, BeginY is
    // then 750 and EndY 780 before any shift, which differ by the same 30.
    const [width, height] = [end.x - begin.x, begin.y - end.y];
    const figure = getFigureBox(state, canvas.state);
    const place = figure ?? { x: begin.x, y: end.y, width, height };
    const shape = this.createShape(id, place, layerIndex, xmlDoc, parentHeight, isChild);
    // Only edges that lie directly in a layer move along when content is shifted onto whole
    // sheets. Others count from their parent.
    const [shiftX, shiftY] = isChild ? [0, 0] : [canvas.shiftX, canvas.shiftY];
    const ends = {
      BeginX: begin.x + shiftX,
      BeginY: parentHeight - begin.y - shiftY,
      EndX: end.x + shiftX,
      EndY: parentHeight - end.y - shiftY,
    };
    for (const [name, length] of Object.entries(ends)) shape.append(createLengthCell(xmlDoc, name, length));
    // The outline of an area is painted as a whole, so it gets neither markers nor rounding.
    const markers = figure ? {} : this.getEdgeCells(state);
    setCells(shape, { ObjType: routable, ...this.getStyleCells(state.shape), ...markers });

    canvas.newShape(shape, state, xmlDoc, figure ?? { ...begin, width: 0, height: 0 });
    // For a line there is null in place of its shape, so that only the label is painted here and
    // the line isn't drawn twice.
    this.paintContents([state.text, figure && state.shape]);
    if (!figure) {
      // Rows count from the begin, upwards.
      const rows = points.map(({ x, y }) => ({ x: x - begin.x, y: begin.y - y }));
      shape.append(this.createRoute(rows, isCurved(state), xmlDoc));
    }
    shape.setAttribute('Type', 'Shape');
    sortChildren(shape);
    return shape;
  },

  // Needs at least one point, which createEdge has made sure of. The section isn't filled, as the
  // path is open. MoveTo is row 1, so the second point gets index 2. A curve through just two
  // points is a straight line and is written as such.
  createRoute(points: Point[], isCurve: boolean, xmlDoc: SheetDocument): SheetElement {
    const section = createElement(xmlDoc, 'Section', { N: 'Geometry', IX: 0 });
    setCells(section, { NoFill: 1 });
    const [first, ...rest] = points;
    section.append(this.createRow('MoveTo', 1, first.x, first.y, xmlDoc));
    if (isCurve && points.length > 2) section.append(this.createCurveRow(points, xmlDoc));
    else for (const [i, { x, y }] of rest.entries()) section.append(this.createRow('LineTo', i + 2, x, y, xmlDoc));
    return section;
  },

  createCurveRow(points: Point[], xmlDoc: SheetDocument): SheetElement {
    const inches = points.map(({ x, y }) => ({ x: x / CONVERSION_FACTOR, y: y / CONVERSION_FACTOR }));
    const end = points.at(-1)!;
    // createRow converts lengths by itself, so it takes the end in units, while the formula needs
    // numbers that are converted already.
    const row = this.createRow('NURBSTo', 2, end.x, end.y, xmlDoc);
    // The knots before the last one, and weights of the ends
    setCells(row, { A: Math.max(0, points.length - 3), B: 1, C: 0, D: 1 });
    const formula = getCurveFormula(inches);
    row.append(this.createCellElem('E', formula, xmlDoc, formula));
    return row;
  },

  /** Markers and rounded corners. */
  getEdgeCells({ style }: qzCellState): Record<string, number> {
    const number = (key: string, missing: number): number => qzUtils.getNumber(style, key, missing);
    const isRounded = number(qzConstants.STYLE_ROUNDED, 0) === 1;
    // The radius is half the arc size, so 30 gives 15 units. Without the rounded style an arc size
    // has no effect.
    const radius = isRounded ? number(qzConstants.STYLE_ARCSIZE, qzConstants.LINE_ARCSIZE) / 2 : 0;
    // Links have no markers, whatever their style says. Names without a substitute are passed on
    // unchanged, and a missing one stays undefined.
    const marker = (key: string): string | undefined =>
      style[qzConstants.STYLE_SHAPE] === 'link' ? qzConstants.NONE : (similarMarkers[style[key]] ?? style[key]);
    return {
      BeginArrow: this.getArrowType(marker(qzConstants.STYLE_STARTARROW), number(qzConstants.STYLE_STARTFILL, 1)),
      EndArrow: this.getArrowType(marker(qzConstants.STYLE_ENDARROW), number(qzConstants.STYLE_ENDFILL, 1)),
      BeginArrowSize: this.getArrowSize(number(qzConstants.STYLE_STARTSIZE, markerSize)),
      EndArrowSize: this.getArrowSize(number(qzConstants.STYLE_ENDSIZE, markerSize)),
      Rounding: radius / CONVERSION_FACTOR,
    };
  },
});

const isCurved = ({ style }: qzCellState): boolean => qzUtils.getNumber(style, qzConstants.STYLE_CURVED, 0) === 1;

type Edges = typeof edges;
declare module './VsdxExport' {
  interface VsdxExport extends Edges {}
}
extend(VsdxExport, edges);
