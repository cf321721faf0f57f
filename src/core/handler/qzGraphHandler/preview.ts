import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzRectangle } from '../../util/qzRectangle';
import { originOfChildren } from '../../view/qzGraph/canvasPlace';
import { RoomPreview } from '../RoomPreview';
import { CopyPreview } from './CopyPreview';
import { MovedCells } from './MovedCells';
import { qzGraphHandler } from './qzGraphHandler';

/** Shows where the cells would go: the cells themselves, copies of them, or one outline for many. */
const preview = feature<qzGraphHandler>()({
  /** Chooses the preview. Cells that are copied stay where they are. */
  checkPreview(): void {
    const isLive = !this.cloning && this.allowLivePreview && this.cellCount <= this.maxLivePreview;
    if (isLive) {
      this.destroyOutline();
      this.livePreviewActive = true;
      this.livePreviewUsed = true;
      return;
    }
    if (this.livePreviewActive) {
      this.resetLivePreview();
      this.livePreviewActive = false;
    }
    this.shape ??= this.createPreviewShape(this.pBounds ?? this.bounds!);
    if (this.cloning && this.cellCount <= this.maxLivePreview) {
      this.copies ??= new CopyPreview(this.graph, this.allCells!);
    }
  },

  createPreviewShape(bounds: qzRectangle): qzRectangleShape {
    const { graph } = this;
    const shape = new qzRectangleShape(bounds, null, this.previewColor);
    shape.isDashed = true;
    if (this.htmlPreview) {
      shape.dialect = qzConstants.DIALECT_STRICTHTML;
      shape.init(graph.container!);
    } else {
      shape.dialect = qzConstants.DIALECT_SVG;
      shape.init(graph.view.getOverlayPane());
      shape.node.style.pointerEvents = 'none';
      shape.pointerEvents = false;
      if (qzClient.IS_IOS) shape.getSvgScreenOffset = () => 0;
    }
    return shape;
  },

  updatePreview(remote = false): void {
    if (!this.first || this.currentDx === null || this.currentDy === null) return;
    if (!this.livePreviewActive || remote) {
      this.updatePreviewShape();
      if (this.copies) this.showRoomForCopies();
    } else if (this.cells) {
      this.setHandlesVisibleForCells(this.graph.selectionCellsHandler.getHandledSelectionCells(), false);
      this.updateLivePreview(this.currentDx, this.currentDy);
    }
  },

  updatePreviewShape(): void {
    const { shape, pBounds } = this;
    const dx = this.currentDx ?? 0;
    const dy = this.currentDy ?? 0;
    this.copies?.move(dx, dy);
    if (!shape || !pBounds) return;
    shape.bounds = new qzRectangle(pBounds.x + dx, pBounds.y + dy, pBounds.width, pBounds.height);
    shape.redraw();
  },

  /** Shows containers with room for the copies that a release would put into them. */
  showRoomForCopies(): void {
    const { graph, target, lastEvent } = this;
    const { scale } = graph.view;
    const [x, y] = [this.currentDx!, this.currentDy!].map(distance => this.roundLength(distance / scale));
    const cells = graph.getCloneableCells(this.cells!);
    this.room ??= new RoomPreview(graph);
    if (graph.isSharingDrop(cells, target)) this.room.end();
    this.room.show(target, () => graph.moveCells(cells, x, y, true, target, lastEvent));
    this.highlight?.repaint();
  },

  /** Shows the cells where a release would put them, with the edges that follow them. */
  updateLivePreview(dx: number, dy: number): void {
    const { graph } = this;
    const { scale } = graph.view;
    const model = graph.getModel();
    const cells = this.cells!;
    const parent = model.getParent(this.cell);
    this.leaving = !this.target && this.isRemoveCellsFromParent() && this.isLeaving(parent, cells, this.lastEvent);
    const stays = !this.target && !this.leaving;
    const [x, y] = [dx, dy].map(distance => this.roundLength(distance / scale));
    const { places, looks, sizes, parents } = this.findPlacesAfterDrop(x, y, stays);
    this.moved ??= new MovedCells(graph, this.allCells!);
    // Several lanes would lie on each other at the end of their pool
    const isHeldBack = stays && !(cells.length > 1 && cells.some(cell => this.isArranged(cell)));
    this.moved.show(parents, () => {
      const isTornOff = graph.isTearingOff(cells, this.lastEvent);
      graph.cellsMoved(cells, x, y, isTornOff, isHeldBack, isHeldBack && graph.isExtendParentsOnMove(cells[0]));
      // Containers leave the dragged cells where these are. All other places are those after a release
      model.completeEdit(model.openEdit, false);
      const following = cells.filter(cell => !places.has(cell));
      const origins = following.map(cell => originOfChildren(graph, cell.getParent()));
      for (const [cell, geometry] of places) model.setGeometry(cell, geometry);
      for (const [cell, { width, height }] of sizes) {
        model.setGeometry(cell, Object.assign(cell.geometry!.clone(), { width, height }));
      }
      for (const [cell, { value, style }] of looks) {
        model.setValue(cell, value);
        model.setStyle(cell, style);
      }
      // Turned pools lie elsewhere when they get another size
      following.forEach((cell, i) => {
        const origin = originOfChildren(graph, cell.getParent());
        const [shiftX, shiftY] = [origins[i].x - origin.x, origins[i].y - origin.y];
        if (shiftX || shiftY) graph.translateCell(cell, shiftX, shiftY);
      });
    });
    // Outlines of containers that have made room
    this.highlight?.repaint();
    for (const handler of graph.selectionCellsHandler.getHandlers()) handler.updateParentHighlight();
  },

  resetLivePreview(): void {
    const { moved } = this;
    this.moved = null;
    moved?.restore();
  },

  /** Starts anew from where the cells are after something else has changed the diagram. */
  rebase(): void {
    const { graph } = this;
    const model = graph.getModel();
    if (this.livePreviewUsed) this.resetLivePreview();
    this.room?.end();
    this.copies?.destroy();
    this.copies = null;

    const cells = this.cells!.filter(cell => model.contains(cell));
    this.bounds = graph.view.getBounds(cells);
    this.pBounds = this.getPreviewBounds(cells);
    if (!this.pBounds || !this.bounds) {
      this.reset();
      return;
    }
    this.cells = cells;
    if (!model.contains(this.cell)) this.cell = cells[0];
    this.collectMoving();
    if (this.currentDx === null) return;
    this.checkPreview();
    this.updatePreview();
    this.updateHint();
    if (this.livePreviewUsed) {
      this.setHandlesVisibleForCells(graph.selectionCellsHandler.getHandledSelectionCells(), false, true);
    }
  },

  setHandlesVisibleForCells(cells: qzCell[], visible: boolean, force = false): void {
    if (!force && this.handlesVisible === visible) return;
    this.handlesVisible = visible;
    for (const cell of cells) {
      const handler = this.graph.selectionCellsHandler.getHandler(cell);
      if (!handler) continue;
      handler.setHandlesVisible(visible);
      // The frame of a vertex and the band of an edge would stay behind
      const { selectionBorder, band } = handler as Partial<
        Record<'selectionBorder' | 'band', { node: SVGElement } | null>
      >;
      for (const frame of [selectionBorder, band]) if (frame?.node) frame.node.style.display = visible ? '' : 'none';
      if (visible) handler.redraw();
    }
  },

  /** For a hint that shows the position while cells move. */
  updateHint(_me?: qzMouseEvent): void {},

  removeHint(): void {},

  /** An unscaled length without what scaling adds to it. Lines and grids, such as one of 5 mm, lie between the pixels. */
  roundLength(length: number): number {
    return Math.round(length * 100) / 100;
  },

  destroyOutline(): void {
    this.shape?.destroy();
    this.shape = null;
    this.copies?.destroy();
    this.copies = null;
    this.room?.end();
    this.room = null;
  },

  destroyShapes(): void {
    this.destroyOutline();
    this.guide?.destroy();
    this.guide = null;
    this.highlight?.destroy();
    this.highlight = null;
  },
});

type Preview = typeof preview;
declare module './qzGraphHandler' {
  interface qzGraphHandler extends Preview {}
}
extend(qzGraphHandler, preview);
