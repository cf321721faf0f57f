import { extend, feature } from '../../compose';
import { qzImageShape } from '../../shape/qzImageShape';
import type { qzShape } from '../../shape/qzShape';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import type { qzImage } from '../../util/qzImage';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellOverlay } from '../qzCellOverlay';
import type { qzCellState } from '../qzCellState';
import { qzCellRenderer } from './qzCellRenderer';

/** Distance of the folding icon from the corner of its cell. */
const CONTROL_INSET = 3;

/** Turns the place of an icon along with its cell. */
const turnWithCell = (state: qzCellState, bounds: qzRectangle): qzRectangle => {
  const rotation = state.shape?.getRotation() ?? 0;
  if (rotation === 0) return bounds;
  const angle = (rotation * Math.PI) / 180;
  const center = new qzPoint(state.getCenterX(), state.getCenterY());
  const middle = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
  const turned = qzUtils.getRotatedPoint(middle, Math.cos(angle), Math.sin(angle), center);
  return new qzRectangle(turned.x - bounds.width / 2, turned.y - bounds.height / 2, bounds.width, bounds.height);
};

/** The icons above a cell: the one that folds it, and its overlays. */
const icons = feature<qzCellRenderer>()({
  createIcon(state: qzCellState, image: qzImage, cursor: string): qzImageShape {
    const icon = new qzImageShape(new qzRectangle(0, 0, image.width, image.height), image.src);
    icon.dialect = state.view.graph.dialect;
    icon.preserveImageAspect = false;
    icon.init(state.view.getOverlayPane());
    icon.setCursor(cursor);
    return icon;
  },

  placeIcon(state: qzCellState, icon: qzShape, bounds: qzRectangle): void {
    const rotation = state.shape?.getRotation() ?? 0;
    const { scale } = state.view;
    if (icon.scale === scale && icon.rotation === rotation && bounds.equals(icon.bounds) && icon.node.firstChild)
      return;
    icon.bounds = bounds;
    icon.scale = scale;
    icon.rotation = rotation;
    icon.redraw();
  },

  /** Creates, replaces or removes the folding icon. */
  createControl(state: qzCellState): void {
    const { graph } = state.view;
    const image = graph.foldingEnabled ? graph.getFoldingImage(state) : null;
    if (state.control && state.control.image !== image?.src) {
      state.control.destroy();
      state.control = null;
    }
    if (!image || state.control || !graph.container) return;
    state.control = this.createIcon(state, image, 'pointer');
    this.installControlListeners(state, state.control);
  },

  /** The icon belongs to its cell for the handlers; a click on it folds or unfolds the cell. */
  installControlListeners(state: qzCellState, control: qzShape): void {
    const { graph } = state.view;
    qzEvent.redirectMouseEvents(control.node, graph, state);
    qzEvent.addListener(control.node, 'click', event => {
      if (!this.forceControlClickHandler && !graph.isEnabled()) return;
      // The end of a drag that began on the icon is no click.
      const moved = Math.hypot(event.clientX - graph.lastMouseX, event.clientY - graph.lastMouseY);
      if (moved > graph.tolerance) return;
      graph.foldCells(!graph.isCellCollapsed(state.cell), false, [state.cell], false, event);
      qzEvent.consume(event);
    });
  },

  redrawControl(state: qzCellState): void {
    const image = state.control && state.view.graph.getFoldingImage(state);
    if (state.control && image) this.placeIcon(state, state.control, this.getControlBounds(state, image));
  },

  /** Where the title of the cell begins, or its corner when it has no title. */
  getControlBounds(state: qzCellState, { width, height }: qzImage): qzRectangle {
    const { scale, graph } = state.view;
    // The depth of the title on the side where it lies; the other sides are 0.
    const title = graph.getActualStartSize(state.cell);
    const [right, bottom] = [state.width / scale - width, state.height / scale - height];
    let [x, y] = [CONTROL_INSET, CONTROL_INSET];
    if (title.x) x = (title.x - width) / 2;
    if (title.width) x = right - (title.width - width) / 2;
    if (title.y) y = (title.y - height) / 2;
    if (title.height) y = bottom - (title.height - height) / 2;
    const bounds = new qzRectangle(state.x + x * scale, state.y + y * scale, width * scale, height * scale);
    return turnWithCell(state, bounds);
  },

  /** Creates the icons of new overlays and removes those of overlays that are gone. */
  createCellOverlays(state: qzCellState): void {
    const overlays = state.view.graph.getCellOverlays(state.cell) ?? [];
    if (!overlays.length && !state.overlays) return;
    const shapes = state.overlays ?? new Map<qzCellOverlay, qzShape>();
    for (const [overlay, shape] of shapes) {
      if (overlays.includes(overlay) && shape.image === overlay.image.src) continue;
      shape.destroy();
      shapes.delete(overlay);
    }
    for (const overlay of overlays) {
      if (shapes.has(overlay)) continue;
      const shape = this.createIcon(state, overlay.image, overlay.cursor);
      shapes.set(overlay, shape);
      this.installCellOverlayListeners(state, overlay, shape);
    }
    state.overlays = shapes.size ? shapes : null;
  },

  installCellOverlayListeners(state: qzCellState, overlay: qzCellOverlay, shape: qzShape): void {
    const { graph } = state.view;
    // A press on the icon neither selects nor moves the cell.
    qzEvent.redirectMouseEvents(shape.node, graph, state, event => qzEvent.consume(event));
    qzEvent.addListener(shape.node, 'click', event => {
      if (graph.isEditing()) graph.stopEditing(false);
      overlay.fireEvent(new qzEventObject(qzEvent.CLICK, 'event', event, 'cell', state.cell));
    });
  },

  redrawCellOverlays(state: qzCellState): void {
    this.createCellOverlays(state);
    for (const [overlay, shape] of state.overlays ?? []) {
      this.placeIcon(state, shape, turnWithCell(state, overlay.getBounds(state)));
    }
  },
});

type Icons = typeof icons;
declare module './qzCellRenderer' {
  interface qzCellRenderer extends Icons {}
}
extend(qzCellRenderer, icons);
