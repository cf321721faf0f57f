import { defaults } from '../../compose';
import type { qzShape } from '../../shape/qzShape';
import { icons } from '../../util/look';
import { qzEvent } from '../../util/qzEvent';
import type { EventHandler } from '../../util/qzEventSource';
import type { qzImage } from '../../util/qzImage';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../../view/qzCellState';
import type { qzGraph } from '../../view/qzGraph';
import type { qzHandle } from '../qzHandle';
import type { SelectionFrame } from '../SelectionFrame';

/**
 * The frame and the handles of one selected vertex. Dragging a handle changes the size, the rotation, the place of the
 * label or a detail of the shape: shown at once, applied in one step on release.
 *
 * Handles are known by an index: 0 to 7 are the corners and sides in reading order, the others are constants of
 * `qzEvent`. Field names with "bounds" hold positions on the screen unless they say otherwise.
 *
 * The constructor builds everything, so subclasses declare their fields without initial values.
 */
export class qzVertexHandler {
  graph!: qzGraph;
  state: qzCellState;

  /** Only the lower right corner changes the size. */
  singleSizer!: boolean;
  /** Pictures of the handles. Without `handleImage` all are painted as plain shapes. */
  handleImage!: qzImage | null;
  labelHandleImage!: qzImage;
  rotationHandleImage!: qzImage;
  /** For handles that change details of shapes. */
  secondaryHandleImage!: qzImage | null;
  /** With more selected cells than this, frames show no handles. */
  maxSizers!: number;
  /** How far a finger or a pen may miss a handle. */
  tolerance!: number;
  /** Handles are hit within their bounds too, not only where they are painted. */
  allowHandleBoundsCheck!: boolean;
  rotationEnabled!: boolean;
  rotationCursor!: string;
  parentHighlightEnabled!: boolean;
  /** Gestures show the cell itself as it will be, instead of a frame. */
  livePreview!: boolean;
  /** Cells that hold more than this are resized and turned as a frame. */
  maxLivePreview!: number;
  /** The cell is in front of all others while one of its details is changed. */
  movePreviewToFront!: boolean;
  /** A group can't become smaller than what it holds. */
  constrainGroupByChildren!: boolean;
  /** Distance between the frame and what lies beside it. */
  verticalOffset!: number;

  selectionBounds!: qzRectangle;
  /** What the gesture in progress makes of `selectionBounds`. */
  bounds!: qzRectangle;

  // The gesture in progress
  /** The pressed handle; 0 is a handle too. */
  index!: number | null;
  startX!: number | null;
  startY!: number | null;
  /** The pointer hasn't moved far enough yet to mean more than a click. */
  inTolerance!: boolean | null;
  /** In degrees. */
  currentAlpha!: number | null;
  /** The new bounds as the cell's geometry will have them. */
  unscaledBounds!: qzRectangle | null;
  /** How far the children move within the cell so that they stay where they are on the screen. */
  childOffsetX!: number;
  childOffsetY!: number;
  livePreviewActive!: boolean | null;

  /** What the children cover, measured from the cell's origin (`x0`, `y0`), in model units. */
  minBounds!: qzRectangle | null;
  x0!: number;
  y0!: number;

  handlesVisible!: boolean;
  escapeHandler: EventHandler;
  selectionBorder!: SelectionFrame | null;
  /** The corners and sides, then the handles of the label and of the rotation. */
  sizers!: qzShape[] | null;
  labelShape!: qzShape | null;
  rotationShape!: qzShape | null;
  customHandles!: (qzHandle | null)[] | null;
  preview!: qzShape | null;
  ghostPreview!: qzShape | null;
  parentHighlight!: SelectionFrame | null;

  constructor(state: qzCellState) {
    this.state = state;
    this.escapeHandler = () => {
      if (this.index !== null) this.reset();
    };
    state.view.graph.addListener(qzEvent.ESCAPE, this.escapeHandler);
    this.init();
  }
}

defaults(qzVertexHandler, {
  singleSizer: false,
  handleImage: icons.handle,
  labelHandleImage: icons.label,
  rotationHandleImage: icons.rotate,
  secondaryHandleImage: icons.detail,
  maxSizers: 8,
  tolerance: 12,
  allowHandleBoundsCheck: true,
  rotationEnabled: true,
  rotationCursor: 'grab',
  parentHighlightEnabled: true,
  livePreview: true,
  maxLivePreview: 100,
  movePreviewToFront: false,
  constrainGroupByChildren: false,
  verticalOffset: 12,

  index: null,
  startX: null,
  startY: null,
  inTolerance: null,
  currentAlpha: null,
  unscaledBounds: null,
  childOffsetX: 0,
  childOffsetY: 0,
  livePreviewActive: null,
  minBounds: null,
  x0: 0,
  y0: 0,
  handlesVisible: true,
  selectionBorder: null,
  sizers: null,
  labelShape: null,
  rotationShape: null,
  customHandles: null,
  preview: null,
  ghostPreview: null,
  parentHighlight: null,
});
