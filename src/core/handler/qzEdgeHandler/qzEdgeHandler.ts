import { defaults } from '../../compose';
import type { qzShape } from '../../shape/qzShape';
import { icons } from '../../util/look';
import { qzEvent } from '../../util/qzEvent';
import type { EventHandler } from '../../util/qzEventSource';
import type { qzImage } from '../../util/qzImage';
import type { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../../view/qzCellState';
import type { qzGraph } from '../../view/qzGraph';
import type { EdgeBand } from '../EdgeBand';
import type { qzCellMarker } from '../qzCellMarker';
import type { qzConstraintHandler } from '../qzConstraintHandler';
import type { qzHandle } from '../qzHandle';
import type { SelectionFrame } from '../SelectionFrame';

/**
 * The line and the handles of one selected edge. Dragging a handle reconnects an end, moves a waypoint or the label,
 * or changes a detail of the shape: shown as a preview, applied in one step on release.
 *
 * Handles have a code: the position in `bends`, or one of the constants of `qzEvent` for the label, custom handles and
 * virtual bends.
 *
 * The constructor builds everything, so subclasses declare their fields without initial values.
 */
export class qzEdgeHandler {
  state: qzCellState;
  graph: qzGraph;

  /** How far a finger or a pen may miss a handle. */
  tolerance!: number;
  /** Handles are hit within their bounds too, not only where they are painted. */
  allowHandleBoundsCheck!: boolean;
  /** Shift-clicks on the line add a waypoint, those on a waypoint remove it. */
  addEnabled!: boolean;
  removeEnabled!: boolean;
  /** Handles are elements of the page, above labels that lie beside the drawing. */
  preferHtml!: boolean;
  /** The handle of the label makes way for those of waypoints. */
  manageLabelHandle!: boolean;
  /** Pictures of the handles. Without them the handles are plain squares. */
  handleImage!: qzImage | null;
  virtualHandleImage!: qzImage | null;
  labelHandleImage!: qzImage | null;
  /** In percent. */
  virtualBendOpacity!: number;
  parentHighlightEnabled!: boolean;
  /** With more selected cells than this, edges show no handles. */
  maxHandledCells!: number;
  /** Edges with more points have handles at their ends only. */
  maxHandledPoints!: number;

  /** The line where a gesture would bring the edge, hidden between gestures; gone once the handler is destroyed. */
  shape!: qzShape | null;
  /** Shows that the edge is selected. */
  band!: EdgeBand | null;
  /** The points of both on the screen. */
  abspoints!: qzPoint[];
  /** The control points that the gesture would give the edge, in model coordinates. */
  points!: qzPoint[] | null;

  /** The ends, and between them what bends the edge. Entries without a handle are null. */
  bends!: (qzShape | null)[] | null;
  /** New waypoints are pulled out of these. */
  virtualBends!: (qzShape | null)[] | null;
  customHandles!: (qzHandle | null)[] | null;
  labelShape!: qzShape | null;
  handlesVisible!: boolean;

  /** Finds the new terminal of a dragged end. */
  marker!: qzCellMarker | null;
  constraintHandler!: qzConstraintHandler | null;
  parentHighlight!: SelectionFrame | null;
  escapeHandler: EventHandler;

  // The gesture in progress
  /** The code of the pressed handle. */
  handle!: number | null;
  /** The same once the handle moves; 0 is a handle too. */
  index!: number | null;
  isSource!: boolean;
  isTarget!: boolean;
  isLabel!: boolean;
  active!: boolean;
  /** Why the end can't be connected there; the empty text gives no reason, null allows it. */
  error!: string | null;
  /** Where the label would be. */
  label!: qzPoint | null;
  /** Where it is in truth while it is shown elsewhere. */
  labelOrigin!: qzPoint | null;
  /** Where the handle would be. */
  currentPoint!: qzPoint | null;
  /** The new terminal of the dragged end. */
  newTerminal!: qzCellState | null;
  /** Middle of the pressed handle. */
  snapPoint!: qzPoint | null;
  /** Where the gesture began on the screen. */
  startX!: number | null;
  startY!: number | null;
  /** The press in the window. */
  mouseDownX!: number | null;
  mouseDownY!: number | null;
  /** The press did its work already, so its release is no click. */
  pressDone!: boolean;

  constructor(state: qzCellState) {
    this.state = state;
    this.graph = state.view.graph;
    this.escapeHandler = () => {
      if (this.handle !== null) this.reset();
    };
    this.graph.addListener(qzEvent.ESCAPE, this.escapeHandler);
    this.init();
  }

  isDestroyed(): boolean {
    return this.shape === null;
  }
}

defaults(qzEdgeHandler, {
  tolerance: 8,
  allowHandleBoundsCheck: true,
  addEnabled: true,
  removeEnabled: true,
  preferHtml: false,
  manageLabelHandle: true,
  handleImage: icons.handle,
  virtualHandleImage: icons.newBend,
  labelHandleImage: icons.label,
  virtualBendOpacity: 100,
  parentHighlightEnabled: true,
  maxHandledCells: 8,
  maxHandledPoints: 500,

  shape: null,
  band: null,
  points: null,
  bends: null,
  virtualBends: null,
  customHandles: null,
  labelShape: null,
  handlesVisible: true,
  marker: null,
  constraintHandler: null,
  parentHighlight: null,

  handle: null,
  index: null,
  isSource: false,
  isTarget: false,
  isLabel: false,
  active: false,
  error: null,
  label: null,
  labelOrigin: null,
  currentPoint: null,
  newTerminal: null,
  snapPoint: null,
  startX: null,
  startY: null,
  mouseDownX: null,
  mouseDownY: null,
  pressDone: false,
});
