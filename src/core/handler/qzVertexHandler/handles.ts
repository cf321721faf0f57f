/*
 * Builds the handles of a vertex handler, tells which one the pointer hits, and hides or destroys
 * them. `refresh` drops the old shapes and fills `sizers` and `customHandles`; new sizers lie at
 * 0, 0 until `redraw` places them. The order within `sizers` is a contract: corners and sides
 * first, then the label handle, then the rotation handle, because the placing code counts back
 * from the end of the list. Hit tests answer with an index or null, and since 0 is a valid index,
 * results must be compared with null.
 */
import { extend, feature } from '../../compose';
import { qzEllipse } from '../../shape/qzEllipse';
import { qzImageShape } from '../../shape/qzImageShape';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import type { qzShape } from '../../shape/qzShape';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzImage } from '../../util/qzImage';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzRectangle } from '../../util/qzRectangle';
import { HandlePicture } from '../HandlePicture';
import { showHandle } from '../handleShape';
import { findTarget } from '../pressOrder';
import type { qzHandle } from '../qzHandle';
import { qzVertexHandler } from './qzVertexHandler';

/**
 * The position in this list is the handle's index, so the order must match the list of places that
 * `placeSizers` uses.
 */
const SIZER_CURSORS = ['nw', 'n', 'ne', 'w', 'e', 'sw', 's', 'se'].map(side => `${side}-resize`);

const square = (x: number, y: number, size: number): qzRectangle =>
  new qzRectangle(x - size / 2, y - size / 2, size, size);

/** Makes the handles, and finds the one under the pointer. */
const handles = feature<qzVertexHandler>()({
  /** Makes all handles anew. They get their places, and the frame its look, from `redraw`. */
  refresh(): void {
    // Must come before `createSizers`, which makes a rotation handle only while `rotationShape` is
    // null. Returning after both calls leaves null lists instead of outdated handles.
    this.destroySizers();
    this.destroyCustomHandles();
    if (!this.isHandlesVisible()) return;
    this.sizers = this.createSizers();
    this.customHandles = this.createCustomHandles();
  },

  /** What a band selects together with its group has none: those of the group resize it, too. */
  isHandlesVisible(): boolean {
    const { graph } = this;
    if (graph.isAncestorSelected(this.state.cell)) return false;
    if (graph.getSelectionCount() <= this.maxSizers) return true;
    let count = 0;
    // Stops at the first cell over the limit. With a limit of 8, a group selected with its ten
    // parts counts as 1, so the group keeps its handles.
    return graph.selectionModel.cells.every(cell => graph.isAncestorSelected(cell) || ++count <= this.maxSizers);
  },

  isSizerVisible(_index: number): boolean {
    return true;
  },

  // Asked on every placing of the sizers, so the rotation shape exists even where turning isn't
  // allowed and is merely invisible.
  isRotationHandleVisible(): boolean {
    const { graph } = this;
    const { cell } = this.state;
    return graph.isEnabled() && this.rotationEnabled && graph.isCellRotatable(cell) && !graph.isCellLocked(cell);
  },

  isCustomHandleVisible(_handle: qzHandle): boolean {
    return this.graph.getSelectionCount() === 1;
  },

  createSizers(): qzShape[] {
    const { graph, state } = this;
    const { cell } = state;
    const { LABEL_HANDLE, ROTATION_HANDLE } = qzEvent;
    const { LABEL_HANDLE_SIZE, LABEL_HANDLE_FILLCOLOR, CURSOR_LABEL_HANDLE, CURSOR_MOVABLE_VERTEX } = qzConstants;
    const isResizable = graph.isCellResizable(cell) && !graph.isCellLocked(cell);
    // One short side is enough here, while the branch for movable points needs two. A vertex of
    // 100 by 1 that can't be resized therefore gets just the rotation handle.
    const isPoint = state.width < 2 || state.height < 2;
    const sizers: qzShape[] = [];

    if (isResizable || (graph.isLabelMovable(cell) && !isPoint)) {
      if (isResizable) {
        // A single sizer has index 0 although it sits at the lower right; `placeSizers` picks the
        // last place for it.
        const cursors = this.singleSizer ? SIZER_CURSORS.slice(-1) : SIZER_CURSORS;
        cursors.forEach((cursor, index) => {
          sizers.push(this.createSizer(cursor, index));
        });
      }
      const geometry = graph.getCellGeometry(cell);
      if (geometry && !geometry.relative && !graph.isSwimlane(cell) && graph.isLabelMovable(cell)) {
        // The shape is held twice, in the field and in the list. `placeSizers` subtracts it from
        // the list's length to find the last corner, so both must be set together.
        this.labelShape = this.createSizer(
          CURSOR_LABEL_HANDLE,
          LABEL_HANDLE,
          LABEL_HANDLE_SIZE,
          LABEL_HANDLE_FILLCOLOR,
        );
        sizers.push(this.labelShape);
      }
    } else if (graph.isCellMovable(cell) && !isResizable && state.width < 2 && state.height < 2) {
      this.labelShape = this.createSizer(CURSOR_MOVABLE_VERTEX, LABEL_HANDLE, undefined, LABEL_HANDLE_FILLCOLOR);
      sizers.push(this.labelShape);
    }

    if (!this.rotationShape) {
      const { HANDLE_SIZE, HANDLE_FILLCOLOR } = qzConstants;
      this.rotationShape = this.createSizer(this.rotationCursor, ROTATION_HANDLE, HANDLE_SIZE + 3, HANDLE_FILLCOLOR);
      sizers.push(this.rotationShape);
    }
    return sizers;
  },

  // The rectangle gives only the size; `centerSizer` moves it later. A missing size becomes
  // `HANDLE_SIZE`.
  createSizer(cursor: string, index: number, size?: number | null, fillColor?: string): qzShape {
    size ??= qzConstants.HANDLE_SIZE;
    const shape = this.createSizerShape(
      new qzRectangle(0, 0, size, size),
      index,
      fillColor ?? null,
      this.getSizerImage(index),
    );
    if (!this.isSizerVisible(index)) shape.visible = false;
    showHandle(shape, this.state, cursor, 'vertexHandle');
    return shape;
  },

  getSizerImage(index: number): qzImage | null {
    if (!this.handleImage) return null;
    if (index === qzEvent.ROTATION_HANDLE) return this.rotationHandleImage;
    return index === qzEvent.LABEL_HANDLE ? this.labelHandleImage : this.handleImage;
  },

  // A picture wins over everything else: index and colour matter only for painted shapes.
  createSizerShape(bounds: qzRectangle, index: number, fillColor: string | null, image?: qzImage | null): qzShape {
    if (image) return new HandlePicture(image);
    const SizerShape = index === qzEvent.ROTATION_HANDLE ? qzEllipse : qzRectangleShape;
    return new SizerShape(bounds, fillColor ?? qzConstants.HANDLE_FILLCOLOR, qzConstants.HANDLE_STROKECOLOR);
  },

  getHandleForEvent(me: qzMouseEvent): number | null {
    // The search covers the whole graph, so a handle of another cell's handler can win, which
    // gives null here.
    const target = findTarget(this.graph, me);
    return target?.handler === this ? target.handle! : null;
  },

  findHandle(me: qzMouseEvent): number | null {
    const isHit = this.createHitTest(me);
    // The rotation and label handles are in `sizers` too. Asking for them first yields their
    // constants instead of list positions such as 8 or 9, and lets them win over a corner they
    // overlap.
    if (isHit(this.rotationShape)) return qzEvent.ROTATION_HANDLE;
    if (isHit(this.labelShape)) return qzEvent.LABEL_HANDLE;
    const sizer = this.sizers?.findIndex(isHit) ?? -1;
    return sizer < 0 ? null : sizer;
  },

  findDetailHandle(me: qzMouseEvent): number | null {
    if (!this.customHandles || !this.isCustomHandleEvent(me)) return null;
    const isHit = this.createHitTest(me);
    // The one painted last lies on top.
    const custom = this.customHandles.findLastIndex(handle => isHit(handle?.shape));
    // Custom handles count downwards: entry 0 is `CUSTOM_HANDLE` itself, entry 2 is `CUSTOM_HANDLE
    // - 2`.
    return custom < 0 ? null : qzEvent.CUSTOM_HANDLE - custom;
  },

  /** Tells whether the pointer is on a handle. Fingers and pens may miss it a little. */
  createHitTest(me: qzMouseEvent): (shape: qzShape | null | undefined) => boolean {
    const x = me.getGraphX();
    const y = me.getGraphY();
    const tolerance = qzEvent.isMouseEvent(me.getEvent()) ? 1 : this.tolerance;
    const checksBounds = this.allowHandleBoundsCheck && (qzClient.IS_IE || tolerance > 0);
    // With a tolerance of 12 this is a square of 24 around the pointer; for a mouse it is 2 wide.
    const around = checksBounds ? square(x, y, 2 * tolerance) : null;

    const getHitArea = (shape: qzShape): qzRectangle | null => {
      if (!checksBounds || shape instanceof qzImageShape) return around;
      // Shapes other than pictures ignore the tolerance and are tested with a box as wide as their
      // own stroke allows.
      const size = shape.strokewidth + shape.svgStrokeTolerance;
      return new qzRectangle(x - Math.floor(size / 2), y - Math.floor(size / 2), size, size);
    };
    // An event that comes from the shape itself counts even if the shape is marked invisible; the
    // box is tried only for visible ones.
    return shape =>
      shape != null && (me.isSource(shape) || (shape.visible && shape.intersectsRectangle(getHitArea(shape))));
  },

  isCustomHandleEvent(_me: qzMouseEvent): boolean {
    return true;
  },

  setHandlesVisible(visible: boolean): void {
    // Remembered because `redrawHandles` reads it and would otherwise show custom handles again at
    // the next redraw.
    this.handlesVisible = visible;
    for (const sizer of this.sizers ?? []) sizer.node.style.display = visible ? '' : 'none';
    for (const handle of this.customHandles ?? []) handle?.setVisible(visible);
  },

  hideSizers(): void {
    this.setHandlesVisible(false);
  },

  destroySizers(): void {
    // This also destroys the label and rotation shapes, as they are in the list; their fields only
    // need clearing.
    for (const sizer of this.sizers ?? []) sizer.destroy();
    this.sizers = null;
    this.labelShape = null;
    this.rotationShape = null;
  },

  destroyCustomHandles(): void {
    for (const handle of this.customHandles ?? []) handle?.destroy();
    this.customHandles = null;
  },
});

type Handles = typeof handles;
declare module './qzVertexHandler' {
  interface qzVertexHandler extends Handles {}
}
// The interface above tells the compiler about these methods, this call adds them to the class. It
// has to run before the first handler is made, since the constructor already calls `init`.
extend(qzVertexHandler, handles);
