import { defaults } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzRectangleShape } from '../../shape/qzRectangleShape';
import { qzEvent } from '../../util/qzEvent';
import type { EventHandler } from '../../util/qzEventSource';
import type { qzPoint } from '../../util/qzPoint';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../../view/qzCellState';
import type { qzGraph } from '../../view/qzGraph';
import type { qzCellHighlight } from '../qzCellHighlight';
import type { qzGuide } from '../qzGuide';
import type { RoomPreview } from '../RoomPreview';
import type { CopyPreview } from './CopyPreview';
import type { MovedCells } from './MovedCells';

/**
 * Selects what is pressed, and moves or copies it when the pointer drags it.
 *
 * Displacements (`currentDx`, `currentDy`) and bounds are on the screen; what reaches the model is unscaled.
 */
export class qzGraphHandler {
  graph: qzGraph;

  enabled!: boolean;
  selectEnabled!: boolean;
  moveEnabled!: boolean;
  cloneEnabled!: boolean;
  /** Cells that are dropped outside their parent leave it. */
  removeCellsFromParent!: boolean;
  /** Lines show what the moved cells are aligned with. */
  guidesEnabled!: boolean;
  /** More cells than this move as one outline. */
  maxLivePreview!: number;
  allowLivePreview!: boolean;
  /** The smallest width and height of the outline, in pixels. */
  minimumSize!: number;
  previewColor!: string;
  /** The outline is an element of the page beside the drawing. */
  htmlPreview!: boolean;
  /** Dropping a vertex on another one connects the two. */
  connectOnDrop!: boolean;
  /** A group that has lost its last cell to another one can go. */
  removeEmptyParents!: boolean;
  /** What was moved is scrolled into view. */
  scrollOnMove!: boolean;

  // The gesture in progress
  mouseDownX: number | null = null;
  mouseDownY: number | null = null;
  /** The pressed cell. */
  cell: qzCell | null = null;
  /** Where the move has begun; null while nothing moves. */
  first: qzPoint | null = null;
  cells: qzCell[] | null = null;
  bounds: qzRectangle | null = null;
  /** Where the moving cells are seen before the move, which is what gets aligned. */
  seenBounds: qzRectangle | null = null;
  pBounds: qzRectangle | null = null;
  /** The moving cells with everything in them. */
  allCells: Map<qzCell, qzCellState> | null = null;
  cellCount = 0;
  /** Null until the pointer has left the place where it was pressed. */
  currentDx: number | null = null;
  currentDy: number | null = null;
  cloning = false;
  /** Where the cells would be dropped; null when they stay in their parent. */
  target: qzCell | null = null;
  /** The preview shows the cells outside of their container, which may have closed up behind them. */
  leaving = false;
  shape: qzRectangleShape | null = null;
  highlight: qzCellHighlight | null = null;
  guide: qzGuide | null = null;
  livePreviewActive = false;
  livePreviewUsed = false;
  handlesVisible = true;
  delayedSelection = false;
  /** A finger on a selected cell leaves the selection as it is. */
  blockDelayedSelection: boolean | null = null;
  cellWasClicked = false;
  suspended: boolean | null = null;
  refreshThread: number | null = null;
  /** What the pointer has done last, for previews that change without it. */
  lastEvent: any = null;
  /** The live preview, while there is one. */
  moved: MovedCells | null = null;
  copies: CopyPreview | null = null;
  /** What makes room for copies. */
  room: RoomPreview | null = null;

  panHandler: EventHandler;
  escapeHandler: EventHandler;
  refreshHandler: EventHandler;
  keyHandler: (event: KeyboardEvent) => void;

  constructor(graph: qzGraph) {
    this.graph = graph;
    graph.addMouseListener(this);

    this.panHandler = () => {
      if (this.suspended) return;
      this.updatePreview();
      this.updateHint();
    };
    graph.addListener(qzEvent.PAN, this.panHandler);

    this.escapeHandler = () => this.reset();
    graph.addListener(qzEvent.ESCAPE, this.escapeHandler);

    // Waits until the view and the handles have followed the change; several changes are one reason to look again
    this.refreshHandler = () => {
      if (this.refreshThread) window.clearTimeout(this.refreshThread);
      this.refreshThread = window.setTimeout(() => {
        this.refreshThread = null;
        if (this.first && !this.suspended) this.rebase();
      }, 0);
    };
    graph.getModel().addListener(qzEvent.CHANGE, this.refreshHandler);
    graph.addListener(qzEvent.REFRESH, this.refreshHandler);

    this.keyHandler = event => this.updateKeys(event);
    qzEvent.addListener(document, 'keydown', this.keyHandler);
    qzEvent.addListener(document, 'keyup', this.keyHandler);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  isSelectEnabled(): boolean {
    return this.selectEnabled;
  }

  setSelectEnabled(value: boolean): void {
    this.selectEnabled = value;
  }

  isMoveEnabled(): boolean {
    return this.moveEnabled;
  }

  setMoveEnabled(value: boolean): void {
    this.moveEnabled = value;
  }

  isCloneEnabled(): boolean {
    return this.cloneEnabled;
  }

  setCloneEnabled(value: boolean): void {
    this.cloneEnabled = value;
  }

  isRemoveCellsFromParent(): boolean {
    return this.removeCellsFromParent;
  }

  setRemoveCellsFromParent(value: boolean): void {
    this.removeCellsFromParent = value;
  }

  destroy(): void {
    const { graph } = this;
    graph.removeMouseListener(this);
    graph.removeListener(this.panHandler);
    graph.removeListener(this.escapeHandler);
    graph.removeListener(this.refreshHandler);
    graph.getModel().removeListener(this.refreshHandler);
    qzEvent.removeListener(document, 'keydown', this.keyHandler);
    qzEvent.removeListener(document, 'keyup', this.keyHandler);
    if (this.refreshThread) window.clearTimeout(this.refreshThread);
    this.destroyShapes();
    this.removeHint();
  }
}

defaults(qzGraphHandler, {
  enabled: true,
  selectEnabled: true,
  moveEnabled: true,
  cloneEnabled: true,
  removeCellsFromParent: true,
  guidesEnabled: true,
  maxLivePreview: 100,
  allowLivePreview: true,
  minimumSize: 6,
  previewColor: 'black',
  htmlPreview: false,
  connectOnDrop: false,
  removeEmptyParents: false,
  scrollOnMove: true,
});
