import { defaults } from '../compose';
import type { qzCell } from '../model/qzCell';
import type { qzShape, ShapeNode } from '../shape/qzShape';
import type { qzText } from '../shape/qzText';
import type { StyleMap } from '../types';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellOverlay } from './qzCellOverlay';
import type { qzGraphView } from './qzGraphView';

const distance = (from: qzPoint, to: qzPoint): number => Math.hypot(to.x - from.x, to.y - from.y);

/** What follows from the points and the bounds of a state. */
interface Measures {
  /** The length of each segment of an edge; null while it has no way. */
  segments: number[] | null;
  /** The length of an edge along its points. */
  length: number;
  /** The distance between the ends of an edge. */
  terminalDistance: number;
  /** The bounds in model coordinates. */
  cellBounds: qzRectangle;
  /** The bounds in which the shape paints: turned a quarter for shapes that exchange width and height. */
  paintBounds: qzRectangle;
}

export interface qzCellState extends Measures {}

/** Worked out when somebody asks: there are thousands of states, and most of them are never asked. */
const measures: { [K in keyof Measures]: (state: qzCellState) => Measures[K] } = {
  segments({ absolutePoints }) {
    const points = absolutePoints as (qzPoint | null)[] | null;
    if (!points?.length || points.includes(null)) return null;
    // Not by `push`, which makes room for 17: there are thousands of edges
    const segments = new Array<number>(points.length - 1);
    for (let i = 1; i < points.length; i++) segments[i - 1] = distance(points[i - 1]!, points[i]!);
    return segments;
  },
  length: ({ segments }) => segments?.reduce((sum, segment) => sum + segment, 0) ?? 0,
  terminalDistance({ absolutePoints }) {
    const [first, last] = [absolutePoints?.[0], absolutePoints?.at(-1)];
    return first && last ? distance(first, last) : 0;
  },
  cellBounds: state => state.view?.toModelUnits(state),
  paintBounds({ cellBounds, shape }) {
    const bounds = cellBounds?.clone();
    if (shape?.isPaintBoundsInverted()) bounds?.rotate90();
    return bounds;
  },
};

/**
 * What the view knows of one cell. It keeps that in the units of the diagram, so it stays the same while the view moves. The
 * state itself is the rectangle of the cell on the screen: places follow from the view when somebody reads them, and change
 * when somebody sets them. So do lists of points: to change them, set a new list.
 *
 * `view`, `cell` and `style` are missing only on a bare state, which stands for a point or a route that
 * belongs to no cell.
 */
export class qzCellState extends qzRectangle {
  view: qzGraphView;
  cell: qzCell;
  style: StyleMap;

  /** Where the cell lies in the diagram. */
  left!: number;
  top!: number;
  across!: number;
  down!: number;

  /** The style must be resolved again at the next validation. */
  invalidStyle = false;
  /** The state must be updated at the next validation. */
  invalid = true;

  /** The cell's origin in model coordinates, relative to which its children are placed. */
  origin = new qzPoint();

  private ownPoints: qzPoint[] | null = null;
  /** Null until somebody asks for it, which happens for few of thousands of cells. */
  private ownOffset: qzPoint | null = null;

  visibleSourceState: qzCellState | null = null;
  visibleTargetState: qzCellState | null = null;

  /**
   * True for a cell of a large diagram that nobody sees as it is now: it has neither shape nor label yet, or still those
   * from before it changed. Whoever asks for one of them gets it then.
   */
  isBare = false;
  /** True for an edge that finds its way only when somebody asks where it is. */
  isUnrouted!: boolean;
  /** Measures that a plug-in has set: they count until the view updates the state. */
  given!: Partial<Measures> | null;

  /** What the routing goes by: the step that the cell is, or all that an edge has looked at if it has met steps. */
  routingBox: qzRectangle | null = null;

  /** What is on the page by now, be it out of date. */
  paintedShape: qzShape | null = null;
  paintedText: qzText | null = null;
  /** The icon that folds and unfolds the cell. */
  control!: qzShape | null;
  /** The icons of the cell's overlays. */
  overlays!: Map<qzCellOverlay, qzShape> | null;

  unscaledWidth: number | null = null;
  unscaledHeight: number | null = null;

  private ownBox: qzRectangle | null = null;

  constructor(view?: qzGraphView | null, cell?: qzCell | null, style?: StyleMap | null) {
    super();
    this.view = view as qzGraphView;
    this.cell = cell as qzCell;
    this.style = style as StyleMap;
  }

  /**
   * The points of an edge on the screen, from its source end to its target end. While an edge is being
   * routed, an end that is not known yet is null.
   */
  get absolutePoints(): qzPoint[] | null {
    if (this.isUnrouted) this.view.findWay(this);
    return this.view ? this.view.showPoints(this.ownPoints) : this.ownPoints;
  }

  set absolutePoints(points: qzPoint[] | null) {
    this.ownPoints = this.view ? this.view.takePoints(points) : points;
  }

  /** Where the label of an edge lies on the screen; for a vertex the offset of its label from its corner. */
  get absoluteOffset(): qzPoint {
    if (this.isUnrouted) this.view.findWay(this);
    this.ownOffset ??=
      (this.cell?.edge && this.view.inModelUnits(() => this.view.getLabelPoint(this))) || new qzPoint();
    return this.givenOffset!;
  }

  set absoluteOffset(offset: qzPoint | null) {
    const { view, cell } = this;
    if (!offset || !view) this.ownOffset = offset;
    else if (cell?.edge) this.ownOffset = view.takePoint(offset);
    else this.ownOffset = new qzPoint(offset.x / view.scale, offset.y / view.scale);
  }

  /** The same for reading: null for a label that has its usual place, unless somebody has asked for that. */
  get givenOffset(): qzPoint | null {
    const { view, cell, ownOffset } = this;
    if (!ownOffset || !view || view.isAtOrigin()) return ownOffset;
    return cell?.edge ? view.showPoint(ownOffset) : new qzPoint(ownOffset.x * view.scale, ownOffset.y * view.scale);
  }

  /** What the shape and the label cover on the screen; null until they were measured. For a bare state just its cell. */
  get boundingBox(): qzRectangle | null {
    return this.view ? this.view.showBox(this.ownBox) : this.ownBox;
  }

  set boundingBox(box: qzRectangle | null) {
    this.ownBox = box && this.view && !this.view.isAtOrigin() ? this.view.toModelUnits(box) : box;
  }

  /** What the shape covers on the screen. The shape itself lies in the units of the diagram, and so does the label. */
  get shapeBox(): qzRectangle | null {
    return this.view.showBox(this.shape?.boundingBox ?? null);
  }

  get labelBox(): qzRectangle | null {
    return this.view.showBox(this.text?.boundingBox ?? null);
  }

  /** The elements of the shape and of the label. */
  getElements(): ShapeNode[] {
    return [this.paintedShape, this.paintedText].flatMap(painted => painted?.node ?? []);
  }

  /** The same for whoever looks for the state of an element. */
  findElement(elements: Set<Node>): ShapeNode | undefined {
    const { paintedShape, paintedText } = this;
    for (const painted of [paintedShape, paintedText]) if (painted && elements.has(painted.node)) return painted.node;
    return undefined;
  }

  get shape(): qzShape | null {
    if (this.isBare) this.view.completeState(this);
    return this.paintedShape;
  }

  set shape(shape: qzShape | null) {
    this.paintedShape = shape;
  }

  get text(): qzText | null {
    if (this.isBare) this.view.completeState(this);
    return this.paintedText;
  }

  set text(text: qzText | null) {
    this.paintedText = text;
  }

  getVisibleTerminalState(source: boolean): qzCellState | null {
    return source ? this.visibleSourceState : this.visibleTargetState;
  }

  setVisibleTerminalState(terminal: qzCellState | null, source: boolean): void {
    if (source) this.visibleSourceState = terminal;
    else this.visibleTargetState = terminal;
  }

  getVisibleTerminal(source: boolean): qzCell | null {
    return this.getVisibleTerminalState(source)?.cell ?? null;
  }

  /** True for a connected end that moves along the outline of its terminal, not pinned to a connection point. */
  isFloatingTerminalPoint(source: boolean): boolean {
    const terminal = this.getVisibleTerminalState(source);
    if (!terminal) return false;
    return !this.view.graph.getConnectionConstraint(this, terminal, source)?.point;
  }

  getCellBounds(): qzRectangle {
    return this.cellBounds;
  }

  getPaintBounds(): qzRectangle {
    return this.paintBounds;
  }

  /** Sets the first or the last point of an edge; null for an end that is not known yet. */
  setAbsoluteTerminalPoint(point: qzPoint | null, source: boolean): void {
    const points: (qzPoint | null)[] = this.absolutePoints?.length ? [...this.absolutePoints] : [null, null];
    points[source ? 0 : points.length - 1] = point;
    this.absolutePoints = points as qzPoint[];
  }

  /** Lets the measures follow the points and bounds again. */
  updateCachedBounds(): void {
    if (this.given) this.given = null;
  }

  /** A copy for previews and measurements, without shapes and terminals. */
  override clone(): this {
    const copy = new qzCellState(this.view, this.cell, this.style && qzUtils.clone(this.style));
    const points = this.absolutePoints as (qzPoint | null)[] | null;
    copy.absolutePoints = (points?.map(point => point?.clone() ?? null) ?? null) as qzPoint[] | null;
    copy.origin = this.origin?.clone();
    copy.absoluteOffset = this.absoluteOffset.clone();
    copy.boundingBox = this.boundingBox?.clone() ?? null;
    copy.setRect(this.x, this.y, this.width, this.height);
    copy.unscaledWidth = this.unscaledWidth;
    copy.unscaledHeight = this.unscaledHeight;
    return copy as this;
  }
}

// Few states have any
defaults(qzCellState, { given: null, control: null, overlays: null, isUnrouted: false });

/** The rectangle on the screen. Written out, since these are read all the time. */
const place: PropertyDescriptorMap & ThisType<qzCellState> = {
  x: {
    get() {
      if (this.isUnrouted) this.view.findWay(this);
      return this.view ? this.view.scale * (this.view.translate.x + this.left) : this.left;
    },
    set(x) {
      this.left = this.view ? x / this.view.scale - this.view.translate.x : x;
    },
  },
  y: {
    get() {
      if (this.isUnrouted) this.view.findWay(this);
      return this.view ? this.view.scale * (this.view.translate.y + this.top) : this.top;
    },
    set(y) {
      this.top = this.view ? y / this.view.scale - this.view.translate.y : y;
    },
  },
  width: {
    get() {
      if (this.isUnrouted) this.view.findWay(this);
      return this.view ? this.view.scale * this.across : this.across;
    },
    set(width) {
      this.across = this.view ? width / this.view.scale : width;
    },
  },
  height: {
    get() {
      if (this.isUnrouted) this.view.findWay(this);
      return this.view ? this.view.scale * this.down : this.down;
    },
    set(height) {
      this.down = this.view ? height / this.view.scale : height;
    },
  },
};
Object.defineProperties(qzCellState.prototype, place);

for (const name of Object.keys(measures) as (keyof Measures)[]) {
  Object.defineProperty(qzCellState.prototype, name, {
    configurable: true,
    get(this: qzCellState) {
      return this.given && name in this.given ? this.given[name] : measures[name](this);
    },
    set(this: qzCellState, value) {
      this.given = { ...this.given, [name]: value };
    },
  });
}
