import { defaults } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzImageShape } from '../../shape/qzImageShape';
import type { qzShape } from '../../shape/qzShape';
import { qzClient } from '../../util/qzClient';
import { qzDictionary } from '../../util/qzDictionary';
import { qzEventSource } from '../../util/qzEventSource';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import type { Drawing } from '../painting/Drawing';
import { PaintOrder } from '../painting/PaintOrder';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';
import type { ExpectedRoute } from '../routing/expectedRoutes';
import type { Place } from '../routing/places';
import type { TreeRows } from '../routing/treeRows';
import { StateIndex } from './StateIndex';
import { StatesExtent } from './StatesExtent';
import { Steps } from './Steps';
import type { DiagramPlace } from './scaling';

/** An element that holds drawings: an SVG group, or an HTML element in the HTML dialects. */
export type Pane = (SVGGElement | HTMLElement) & ElementCSSInlineStyle;

/**
 * What is seen of a model: a state for every cell that is shown, at the current scale and translation, and the
 * elements that the cells are painted into.
 *
 * On the screen, the point (x, y) of the model lies at (scale × (translate.x + x), scale × (translate.y + y)).
 */
export class qzGraphView extends qzEventSource {
  graph: qzGraph;

  /** The group whose children are shown as the top level; null shows the whole diagram. */
  currentRoot: qzCell | null = null;

  scale = 1;
  /** In unscaled units. */
  translate = new qzPoint();
  /** What everything shown covers on the screen. */
  graphBounds = new qzRectangle();

  /** Where the diagram is on the screen while the view works in the units of the model; null otherwise. */
  screenPlace: DiagramPlace | null = null;
  /** Where the last validation has shown the cells. */
  shownTransform = '';

  states = new qzDictionary<qzCellState>();

  /** Cells that the next validation must visit: those with an invalid state in their subtree. */
  outdated = new Set<qzCell>();
  /** Invalid states that have to be painted anew where they are. */
  placed = new WeakSet<qzCellState>();
  /** Edges that can't be shown, since what they connect is hidden. Tried again once they are out of date. */
  unfinished = new Set<qzCell>();
  /** States whose extent has to be measured at the end of the running validation. */
  repainted = new Set<qzCellState>();
  /** What the routing has found out about edges in the running validation: their terminals don't move any more. */
  expectedRoutes: Map<qzCell, ExpectedRoute> | null = null;
  treeRows: TreeRows | null = null;
  /** Edges whose way nobody needs yet. See `postponeRoute`. */
  unrouted = new Set<qzCellState>();
  /** What will hold cells that are dragged: a preview leaves them in their parents. */
  nextParents: ReadonlyMap<qzCell, qzCell | null> | null = null;
  /** Those that run further away than was expected: edges that they cross there don't know of them yet. */
  strayed = new Set<qzCellState>();
  /** What the routing has found out for those that have got their way since the last validation. */
  lateMemory: { expectedRoutes: Map<qzCell, ExpectedRoute>; treeRows: TreeRows } | null = null;
  /** The ways that lines have found which were set apart from others since, in units of the model. */
  ownWays = new Map<qzCellState, Place[]>();
  /** While the changes of a transaction are gone through: terminals whose edges are marked already, and rows of such. */
  rerouted: Set<object> | null = null;
  /** Follows the painting order during a validation. */
  paintOrder = new PaintOrder(this);
  /** What everything shown covers, without a look at every state after each change. */
  extent = new StatesExtent();
  /** Finds states by their place on the screen. */
  stateIndex = new StateIndex(this);
  /** What edges go around wherever it stands. */
  steps = new Steps(this);

  /** Holds the panes of the drawing; in the HTML dialects all panes. */
  canvas: Pane | null = null;
  /** Holds the panes above the drawing, in an SVG element of their own. None in the HTML dialects. */
  overlayCanvas: Pane | null = null;
  /** The panes, from back to front: background image and page, cells, frames and previews, what can be pressed above. */
  backgroundPane: Pane | null = null;
  drawPane: Pane | null = null;
  overlayPane: Pane | null = null;
  decoratorPane: Pane | null = null;
  /** The parts of the last one, by the kind of what they hold; see `pressOrder`. */
  targetPanes = new Map<string, Pane>();
  /** Shows the cells; null in the HTML dialects, and before `init`. */
  drawing: Drawing | null = null;
  /** Gives bare states their shapes while these are only drawn somewhere else. */
  lendShapes: ((state: qzCellState) => void) | null = null;
  backgroundImage: qzImageShape | null = null;
  /** The page behind the diagram, for the layer that shows pages. */
  backgroundPageShape: qzShape | null = null;

  /** A hidden element for measuring text; current browsers need none. */
  textDiv: HTMLElement | null = null;

  /** Whether validation paints the shapes that it updates. */
  rendering!: boolean;
  /** Whether styles may hold script expressions. Nothing evaluates them. */
  allowEval!: boolean;

  /** The offset of geometries that have none. */
  EMPTY_POINT!: qzPoint;
  updatingDocumentResource!: string;
  doneResource!: string;

  constructor(graph: qzGraph) {
    super();
    this.graph = graph;
    this.scale = 1;
  }

  getScale(): number {
    return this.scale;
  }

  getTranslate(): qzPoint {
    return this.translate;
  }

  getGraphBounds(): qzRectangle {
    return this.graphBounds;
  }

  setGraphBounds(bounds: qzRectangle): void {
    this.graphBounds = bounds;
  }

  getStates(): qzDictionary<qzCellState> {
    return this.states;
  }

  /** The steps are those that belong to the states. */
  setStates(states: qzDictionary<qzCellState>, steps = new Steps(this)): void {
    this.states = states;
    this.steps = steps;
    this.extent = new StatesExtent();
    this.stateIndex.clear();
  }

  isRendering(): boolean {
    return this.rendering;
  }

  setRendering(rendering: boolean): void {
    this.rendering = rendering;
  }

  isAllowEval(): boolean {
    return this.allowEval;
  }

  setAllowEval(allowEval: boolean): void {
    this.allowEval = allowEval;
  }
}

const translated = qzClient.language !== 'none';

defaults(qzGraphView, {
  rendering: true,
  allowEval: false,
  EMPTY_POINT: new qzPoint(),
  updatingDocumentResource: translated ? 'updatingDocument' : '',
  doneResource: translated ? 'done' : '',
});
