import { defaults } from '../../compose';
import type { qzConnectionConstraint } from '../../shape/qzConnectionConstraint';
import type { qzImageShape } from '../../shape/qzImageShape';
import type { qzShape } from '../../shape/qzShape';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { type EventHandler, qzEventSource } from '../../util/qzEventSource';
import type { qzImage } from '../../util/qzImage';
import { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../../view/qzCellState';
import type { qzGraph } from '../../view/qzGraph';
import type { qzCellMarker } from '../qzCellMarker';
import type { qzConstraintHandler } from '../qzConstraintHandler';

const VIEW_EVENTS = [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE, qzEvent.DOWN, qzEvent.UP];

/**
 * Draws new edges with the pointer.
 *
 * A connection begins at a connection point, in the middle of a vertex or wherever somebody calls `start`. Until the
 * release, a preview runs from there to the pointer or to the cell that the edge would be connected to.
 *
 * Fires `START`, `CONNECT` and `RESET` of `qzEvent`.
 */
export class qzConnectionHandler extends qzEventSource {
  graph: qzGraph;
  enabled!: boolean;
  /** The preview looks like the new edge, not like a plain line. */
  livePreview!: boolean;
  /** Clicks on the way bend the edge; only one on a cell ends it. */
  waypointsEnabled!: boolean;
  /** An icon on vertices from which connections are drawn. Without one, they begin in the middle of the vertex. */
  connectImage!: qzImage | null;
  /** An edge that ends nowhere gets a new vertex there. */
  createTarget!: boolean;
  /** New edges lie behind the cell where they begin. */
  insertBeforeSource!: boolean;

  /** Finds the cell that an edge would be connected to. */
  marker: qzCellMarker;
  /** Shows the connection points of that cell. */
  constraintHandler: qzConstraintHandler;

  // The connection being drawn
  /** Where it started on the screen; null when there is none. */
  first!: qzPoint | null;
  /** The same place in model coordinates. */
  private origin!: qzPoint;
  /** Where it started. */
  previous!: qzCellState | null;
  sourceConstraint!: qzConnectionConstraint | null;
  /** Place of the connection point at the source. */
  sourcePoint!: qzPoint | null;
  /** The pointer has been outside of the source: only then can an edge lead back to it. */
  hasLeftSource!: boolean;
  /** The cell under the pointer, if an edge can start or end there. */
  currentState!: qzCellState | null;
  /** The place of an end without a cell. */
  currentPoint!: qzPoint | null;
  /** Control points so far, in model coordinates. */
  waypoints!: qzPoint[] | null;
  /** Why the edge can't be made; the empty text gives no reason, null allows it. */
  error!: string | null;
  /** Stands for the new edge, with the style that it will have. */
  edgeState!: qzCellState | null;
  shape!: qzShape | null;

  icons!: qzImageShape[] | null;
  iconState!: qzCellState | null;

  private escapeHandler: EventHandler;
  private changeHandler: EventHandler;

  constructor(graph: qzGraph) {
    super();
    this.graph = graph;
    this.marker = this.createMarker();
    this.constraintHandler = this.createConstraintHandler();
    graph.addMouseListener(this);

    this.escapeHandler = () => this.reset();
    graph.addListener(qzEvent.ESCAPE, this.escapeHandler);
    this.changeHandler = () => this.followView();
    for (const name of VIEW_EVENTS) graph.view.addListener(name, this.changeHandler);
    graph.getModel().addListener(qzEvent.CHANGE, this.changeHandler);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  isCreateTarget(_event: any): boolean {
    return this.createTarget;
  }

  setCreateTarget(value: boolean): void {
    this.createTarget = value;
  }

  isConnecting(): boolean {
    return this.first !== null && this.shape !== null;
  }

  /** Begins a connection at a cell. The pointer is at (x, y) on the screen. */
  start(state: qzCellState, x: number, y: number): void {
    const { scale, translate } = this.graph.view;
    this.hideTargets();
    this.previous = state;
    this.first = new qzPoint(x, y);
    this.origin = new qzPoint(x / scale - translate.x, y / scale - translate.y);
    this.edgeState = this.createEdgeState(null);
    this.fireEvent(new qzEventObject(qzEvent.START, 'state', state));
  }

  /** Keeps a connection where it started when the diagram moves under the pointer. */
  private followView(): void {
    if (!this.first || !this.previous) return;
    const { view } = this.graph;
    const state = view.getState(this.previous.cell);
    if (!state) {
      this.reset();
      return;
    }
    this.previous = state;
    const { x, y } = this.origin;
    this.first = new qzPoint((x + view.translate.x) * view.scale, (y + view.translate.y) * view.scale);
  }

  /** Ends a connection without making it, and hides everything shown for it. */
  reset(): void {
    const { first, previous } = this;
    this.shape?.destroy();
    this.shape = null;
    this.edgeState = null;
    this.first = null;
    this.previous = null;
    this.sourceConstraint = null;
    this.sourcePoint = null;
    this.hasLeftSource = false;
    this.currentPoint = null;
    this.waypoints = null;
    this.error = null;
    this.hideTargets();
    if (!first || !previous) return;

    // Whoever called `start` may have hidden them
    const handler = this.graph.selectionCellsHandler?.getHandler(previous.cell);
    handler?.setHandlesVisible(true);
    handler?.redraw();
    this.fireEvent(new qzEventObject(qzEvent.RESET));
  }

  /** Hides what tells where an edge could start or end. */
  hideTargets(): void {
    this.currentState = null;
    this.marker.reset();
    this.constraintHandler.reset();
    this.destroyIcons();
  }

  destroy(): void {
    const { graph } = this;
    this.reset();
    graph.removeMouseListener(this);
    graph.removeListener(this.escapeHandler);
    graph.view.removeListener(this.changeHandler);
    graph.getModel().removeListener(this.changeHandler);
    this.marker.destroy();
    this.constraintHandler.destroy();
  }
}

defaults(qzConnectionHandler, {
  enabled: true,
  livePreview: true,
  waypointsEnabled: false,
  connectImage: null,
  createTarget: false,
  insertBeforeSource: false,

  first: null,
  previous: null,
  sourceConstraint: null,
  sourcePoint: null,
  hasLeftSource: false,
  currentState: null,
  currentPoint: null,
  waypoints: null,
  error: null,
  edgeState: null,
  shape: null,
  icons: null,
  iconState: null,
});
