/*
 * Adds to VsdxShape what turns a two-ended shape into an edge: its ends, arrowheads, control
 * points and style. Positions are read in the parent's frame with y upwards, flipped with the
 * parent's height and passed through toPixel at the end. getStyleFromEdgeShape drives the style
 * part and writes into the shape's shared styleMap: text format first, then arrowheads, stroke and
 * line, and the route last. The route decides between curve, elbow, right-angled and free edges.
 * Importing the module is enough to install the methods.
 */
import { extend, feature } from '../../../../../core/compose';
import { qzConstants } from '../../../../../core/util/qzConstants';
import { qzPoint } from '../../../../../core/util/qzPoint';
import { toPixel } from '../../codec/toPixel';
import type { Pair } from '../../geometry/commands';
import { readNumbers, readPoints } from '../../geometry/curves';
import { LineTo } from '../../geometry/rows/LineTo';
import { MoveTo } from '../../geometry/rows/MoveTo';
import { NURBSTo } from '../../geometry/rows/NURBSTo';
import type { Row } from '../../geometry/rows/Row';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { Utils } from '../../Utils';
import { ARROW_NO_FILL_MARKER, arrowSizes, arrowTypes, defaultArrowSize } from '../arrows';
import { VsdxShape } from './VsdxShape';

const themed = 'Themed';
/**
 * Key in arrowTypes of the arrowhead that stands in for numbers the table lacks.
 */
const otherArrow = 1;
const usualArrowSize = '4';

/**
 * Matched letter by letter as prefixes, so the double spaces in some names matter.
 */
const bigArrows = [
  ...['60 degree single', '45 degree single', '45 degree double', '60 degree double'],
  ...['45 degree  tail', '60 degree  tail', '45 degree tail', '60 degree tail'],
  ...['Flexi-arrow 2', 'Flexi-arrow 1', 'Flexi-arrow 3', 'Double flexi-arrow', 'Fancy arrow'],
];

/** Ends that are nearer to each other than this are the same, in pixels. */
const tolerance = 3;

const toPixels = ({ x, y }: qzPoint): qzPoint => new qzPoint(toPixel(x), toPixel(y));

/**
 * Differences below 1 count as none: (0, 10) and (50, 10.6) are level, while a difference of
 * exactly 1 is not.
 */
const isLevel = (a: qzPoint, b: qzPoint): boolean => Math.abs(a.y - b.y) < 1;
const isUpright = (a: qzPoint, b: qzPoint): boolean => Math.abs(a.x - b.x) < 1;

/**
 * How elbows run that take the same way as a route: with the middle part upright ("horizontal") or level ("vertical").
 * Null for routes that no elbow takes.
 */
function getElbow(route: qzPoint[]): 'horizontal' | 'vertical' | null {
  const [a, b, c, d] = route;
  // Has to come before the four-point tests, as c and d are undefined here. Two points that nearly
  // coincide count as level, because that is tested first.
  if (route.length === 2) return isLevel(a, b) ? 'horizontal' : isUpright(a, b) ? 'vertical' : null;
  if (route.length !== 4) return null;
  // For example (0, 0), (50, 0), (50, 80), (100, 80): across, down, across.
  if (isLevel(a, b) && isUpright(b, c) && isLevel(c, d)) return 'horizontal';
  return isUpright(a, b) && isLevel(b, c) && isUpright(c, d) ? 'vertical' : null;
}

/** Runs across and down only. */
const isRightAngled = (route: qzPoint[]): boolean =>
  route.length > 2 && route.slice(1).every((point, i) => isLevel(route[i], point) || isUpright(route[i], point));

/**
 * Missing rows or coordinates count as 0.
 */
const getDistance = (a?: Row | null, b?: Row | null): number =>
  Math.hypot((a?.x ?? 0) - (b?.x ?? 0), (a?.y ?? 0) - (b?.y ?? 0)) * qzVsdxUtils.conversionFactor;

/** The pieces of which all outlines of a shape consist. */
const getRows = ({ geomList }: VsdxShape): (Row | null)[] =>
  geomList?.geomList.flatMap(geometry => geometry.getRows()) ?? [];

/** What makes a shape with two ends an edge. */
const connectors = feature<VsdxShape>()({
  getEnd(nameX: string, nameY: string, parentHeight: number): qzPoint {
    const read = (name: string): number => this.getScreenNumericalValue(this.getCellElement(name));
    // The file measures y from the bottom of the parent: with a parent height of 800, a y of 300
    // becomes 500 before toPixels.
    return toPixels(new qzPoint(read(nameX), parentHeight - read(nameY)));
  },

  getStartXY(parentHeight: number): qzPoint {
    return this.getEnd(names.BEGIN_X, names.BEGIN_Y, parentHeight);
  },

  getEndXY(parentHeight: number): qzPoint {
    return this.getEnd(names.END_X, names.END_Y, parentHeight);
  },

  /**
   * The ends of a line that nothing holds. Some programs write other ends into the file than those that the outline has,
   * which is what people see.
   */
  getDrawnEnds(parentHeight: number): [begin: qzPoint, end: qzPoint] {
    const ends: [qzPoint, qzPoint] = [this.getStartXY(parentHeight), this.getEndXY(parentHeight)];
    const rows = this.geomList?.getLine()?.getRows() ?? [];
    const corners = rows.filter(row => row instanceof MoveTo || row instanceof LineTo);
    // Only outlines made wholly of moves and straight lines are compared; one row of another kind,
    // or fewer than two points, leaves the ends of the cells.
    if (corners.length < 2 || corners.length < rows.length) return ends;
    // An end with an arrowhead of its own keeps the cell's end, so it can't count as off below.
    const drawn = [corners[0], corners.at(-1)!].map(({ x, y }, index) =>
      this.getOwnArrowLength(index === 0) ? ends[index] : toPixels(this.placeInParent([x ?? 0, y ?? 0], parentHeight)),
    ) as [qzPoint, qzPoint];
    // One end that is off replaces both. Offsets of 3 and 4 pixels make a distance of 5, which is
    // off; a distance of exactly 3 is not.
    const isOff = drawn.some(({ x, y }, index) => Math.hypot(x - ends[index].x, y - ends[index].y) > tolerance);
    return isOff ? drawn : ends;
  },

  /** Where a point of the shape's own frame, in inches, lies in its parent. */
  placeInParent([x, y]: Pair, parentHeight: number): qzPoint {
    const factor = qzVsdxUtils.conversionFactor;
    // Measured from the local pin with y turned downwards, so that a point on the local pin gives
    // a zero step and lands on the pin itself.
    const step = new qzPoint(x * factor - this.getLocPinX(), this.getLocPinY() - y * factor);
    // Flips act on the shape's own axes and so come before the turn; flipping afterwards would
    // mirror the angle too.
    if (this.getCellValue('FlipX') === '1') step.x = -step.x;
    if (this.getCellValue('FlipY') === '1') step.y = -step.y;
    const angle = (this.rotation * Math.PI) / 180;
    const turned = Utils.getRotatedPoint(step, Math.cos(angle), Math.sin(angle), new qzPoint());
    // Not yet passed through toPixel: callers do that, some only after taking differences.
    return new qzPoint(this.getPinX() + turned.x, parentHeight - this.getPinY() + turned.y);
  },

  /** How long the arrowhead is that the outline itself has at an end, in pixels; 0 without one. */
  getOwnArrowLength(start: boolean): number {
    const line = this.geomList?.getLine();
    const ends = [line?.getRows()[0], line?.getRows().at(-1)];
    const [end, other] = start ? ends : ends.reverse();
    // Heads are looked for among the other figures that are both shown and filled.
    const heads = this.geomList?.geomList.filter(figure => figure !== line && !figure.isNoShow() && !figure.isNoFill());
    for (const head of heads ?? []) {
      const [near, far] = [end, other].map(from => head.getRows().map(corner => getDistance(corner, from)));
      // A head belongs to the end that all its corners are nearer to. Corners at 0, 8 and 8 from
      // this end and about 100 from the other give 8. Without a line both distances are equal, so
      // nothing matches. The length check keeps out empty figures, for which every() is true and
      // Math.max() is -Infinity.
      if (near.length && near.every((distance, index) => distance < far[index])) return Math.max(...near);
    }
    return 0;
  },

  getEdgeMarker(start: boolean): string | null {
    const value = this.getCellValue(start ? names.BEGIN_ARROW : names.END_ARROW);
    const type = value === themed ? this.getThemeMarker(start) : Number.parseInt(value, 10) || 0;
    // A positive number without an entry still shows an arrowhead. Null, for the remaining numbers
    // without an entry, becomes 'none' in setMarker.
    return arrowTypes[type] ?? (type > 0 ? arrowTypes[otherArrow] : null);
  },

  getThemeMarker(start: boolean): number {
    const theme = this.getTheme();
    const values = this.getQuickStyleVals();
    const type = this.isVertex() ? theme?.getEdgeMarker(start, values) : theme?.getConnEdgeMarker(start, values);
    return type ?? 0;
  },

  // The theme's size comes as a function, so it is asked for only when the cell says 'Themed'.
  // Unknown sizes and errors thrown while reading both end in defaultArrowSize.
  getArrowSize(cellName: string, getThemeSize: () => number | undefined): number {
    try {
      const value = this.getCellValue(cellName, usualArrowSize);
      return arrowSizes[value === themed ? (getThemeSize() ?? 4) : Number(value)] ?? defaultArrowSize;
    } catch {
      return defaultArrowSize;
    }
  },

  getStartArrowSize(): number {
    const values = this.getQuickStyleVals();
    return this.getArrowSize(names.BEGIN_ARROW_SIZE, () =>
      this.isVertex() ? this.getTheme()?.getStartSize(values) : this.getTheme()?.getConnStartSize(values),
    );
  },

  getFinalArrowSize(): number {
    const values = this.getQuickStyleVals();
    return this.getArrowSize(names.END_ARROW_SIZE, () =>
      this.isVertex() ? this.getTheme()?.getEndSize(values) : this.getTheme()?.getConnEndSize(values),
    );
  },

  // Expects 'shape' to be in the style already, as that entry alone decides the result.
  getEdgeStyle(style: Map<string, string>): Map<string, string> {
    const isStraight = style.get('shape') === 'qzgraph.lean_mapping.electronic_info_flow_edge';
    return new Map([[qzConstants.STYLE_EDGE, isStraight ? qzConstants.NONE : qzConstants.EDGESTYLE_ELBOW]]);
  },

  isConnectorBigNameU(nameU: string): boolean {
    return bigArrows.some(name => nameU.startsWith(name));
  },

  /** Whether a connector is curved as edges are, which have its control points as their own. */
  isQuadraticCurve(): boolean {
    // The second number of the formula is the degree; only the first NURBSTo row counts.
    const [, degree] = readNumbers(getRows(this).find(row => row instanceof NURBSTo)?.formulaE ?? null);
    return degree === 2;
  },

  /** The points that a curved connector follows; null when its outline has no such curve. */
  getControlPoints(parentHeight: number): qzPoint[] | null {
    const rows = getRows(this);
    const curve = rows.find(row => row instanceof NURBSTo);
    if (!curve?.formulaE) return null;
    // Skips the two leading numbers, the second of which is the degree; the rest describes the
    // points.
    const [, , ...values] = readNumbers(curve.formulaE);
    return readPoints(values, 4, this).map(control => toPixels(this.placeInParent(control, parentHeight)));
  },

  /** The whole style of an edge. */
  getStyleFromEdgeShape(parentHeight: number): Map<string, string> {
    // The shape's own map is filled and returned, not a copy, so later changes to either show in
    // both.
    const { styleMap } = this;
    styleMap.set('html', names.TRUE);
    this.resolveCommonStyles();
    this.setFormat();
    for (const end of ['start', 'end'] as const) {
      const isStart = end === 'start';
      const length = this.getOwnArrowLength(isStart);
      // A head drawn in the outline takes precedence over the arrow cells: a length of 8.4 gives a
      // block arrow of size 8.
      if (length) this.setMarker(end, qzConstants.ARROW_BLOCK, Math.round(length));
      else
        this.setMarker(end, this.getEdgeMarker(isStart), isStart ? this.getStartArrowSize() : this.getFinalArrowSize());
    }
    const stroke = this.getStrokeColor();
    if (stroke) styleMap.set('strokeColor', stroke);
    this.setLine();
    if (this.isShadow()) styleMap.set('shadow', names.TRUE);
    // Stays behind the other steps, since getEdgeStyle reads 'shape' from the map and the route's
    // entries replace earlier ones.
    this.setRoute(parentHeight);
    return styleMap;
  },

  setMarker(end: 'start' | 'end', marker: string | null, size: number): void {
    // The prefix only says that the head is hollow; it is cut off the name and becomes a fill of
    // FALSE.
    const isEmpty = !!marker?.startsWith(ARROW_NO_FILL_MARKER);
    this.styleMap.set(`${end}Arrow`, (isEmpty ? marker?.slice(ARROW_NO_FILL_MARKER.length) : marker) ?? 'none');
    this.styleMap.set(`${end}Fill`, isEmpty ? names.FALSE : names.TRUE);
    this.styleMap.set(`${end}Size`, String(size));
  },

  /** What runs across and down still does so when shapes are moved; other routes stay as they were drawn. */
  setRoute(parentHeight: number): void {
    const { styleMap } = this;
    // One curved row in any outline makes the whole edge curved, and its route is not examined.
    if (getRows(this).some(row => row instanceof NURBSTo)) {
      styleMap.set('curved', names.TRUE);
      styleMap.set(qzConstants.STYLE_EDGE, qzConstants.NONE);
      return;
    }
    const begin = this.getStartXY(parentHeight);
    const route = this.geomList?.getRoutingPoints(parentHeight, begin, this.rotation) ?? [];
    const elbow = getElbow(route);
    if (!elbow) {
      // Three points with one right angle come here, as getElbow takes two or four. A slanted line
      // or an empty route gets no edge style.
      styleMap.set(qzConstants.STYLE_EDGE, isRightAngled(route) ? qzConstants.EDGESTYLE_ORTHOGONAL : qzConstants.NONE);
      return;
    }
    for (const [key, value] of this.getEdgeStyle(styleMap)) styleMap.set(key, value);
    // A horizontal elbow leaves the key unset.
    if (elbow === 'vertical') styleMap.set('elbow', elbow);
  },
});

type Connectors = typeof connectors;
/**
 * Merging the interface only tells the compiler about the methods; the call to extend below puts
 * them on the class at run time, so both are needed.
 */
declare module './VsdxShape' {
  interface VsdxShape extends Connectors {}
}
extend(VsdxShape, connectors);
