import { extend, feature } from '../../compose';
import type { PressTarget } from '../../handler/pressOrder';
import { qzImageShape } from '../../shape/qzImageShape';
import type { qzShape } from '../../shape/qzShape';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import type { qzImage } from '../../util/qzImage';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellOverlay } from '../qzCellOverlay';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';
import type { qzGraphView } from '../qzGraphView';
import { qzPerimeter } from '../qzPerimeter';
import { qzCellRenderer } from './qzCellRenderer';

/** Distance of the folding icon from the corner of its cell. */
const CONTROL_INSET = 3;

/** Icons that the zoom makes smaller than this can still be hit around them, as far as their cell has room. */
const HIT_SIZE = 12;

/** Folding icons that the zoom makes smaller than this can't be made out: whoever presses there means the cell. */
const LEAST_SIZE = 5;

/** With more folding icons than this, looking at all of them after each change would take too long. */
const MAX_LOOKED_AT = 1000;

/** How far a finger may miss them. */
const FINGER_REACH = 6;

/** What an icon does, and where it can be hit on the screen. */
interface Icon extends PressTarget {
  area: qzRectangle;
}

/** The icons that are shown, by their nodes. */
const icons = new WeakMap<Node, Icon>();

const findAround = (node: Node | null): Icon | null => {
  for (let next = node; next; next = next.parentNode) if (icons.has(next)) return icons.get(next)!;
  return null;
};

const findNear = (pane: Node, { x, y }: qzPoint, reach: number): Icon | null => {
  const pointer = new qzRectangle(x - reach, y - reach, 2 * reach, 2 * reach);
  // The last one lies on top
  for (let node = pane.lastChild; node; node = node.previousSibling) {
    const icon = icons.get(node);
    const { visibility, display } = (node as SVGElement).style;
    const isShown = visibility !== 'hidden' && display !== 'none';
    if (icon && isShown && qzUtils.intersects(icon.area, pointer, true)) return icon;
  }
  return null;
};

/** Whether a shape hides all that lies behind it in an area. What shows through anywhere, or may, hides nothing. */
const isHiding = (state: qzCellState, area: qzRectangle): boolean => {
  const { x, y, width, height, style } = state;
  const isInside = area.x >= x && area.y >= y && area.x + area.width <= x + width && area.y + area.height <= y + height;
  const isFilled = (style[qzConstants.STYLE_FILLCOLOR] ?? qzConstants.NONE) !== qzConstants.NONE;
  const isOpaque = [qzConstants.STYLE_OPACITY, qzConstants.STYLE_FILL_OPACITY].every(key => (style[key] ?? 100) >= 100);
  const isUpright = !style[qzConstants.STYLE_ROTATION];
  const isBox = state.view.getPerimeterFunction(state) === qzPerimeter.RectanglePerimeter;
  return isInside && isFilled && isOpaque && isUpright && isBox;
};

const getHitArea = (state: qzCellState, { x, y, width, height }: qzRectangle): qzRectangle => {
  const size = Math.min(HIT_SIZE, state.width / 3, state.height / 3);
  const [dx, dy] = [Math.max(0, size - width) / 2, Math.max(0, size - height) / 2];
  return new qzRectangle(x - dx, y - dy, width + 2 * dx, height + 2 * dy);
};

const isAsLarge = (a: qzRectangle, b: qzRectangle): boolean => a.width === b.width && a.height === b.height;

/** Turns the place of an icon along with its cell. */
const turnWithCell = (state: qzCellState, bounds: qzRectangle): qzRectangle => {
  const rotation = state.paintedShape?.getRotation() ?? 0;
  if (rotation === 0) return bounds;
  const angle = (rotation * Math.PI) / 180;
  const center = new qzPoint(state.getCenterX(), state.getCenterY());
  const middle = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
  const turned = qzUtils.getRotatedPoint(middle, Math.cos(angle), Math.sin(angle), center);
  return new qzRectangle(turned.x - bounds.width / 2, turned.y - bounds.height / 2, bounds.width, bounds.height);
};

/** The icons above a cell: the one that folds it, and its overlays. */
const cellIcons = feature<qzCellRenderer>()({
  createIcon(state: qzCellState, image: qzImage, cursor: string, kind: string): qzImageShape {
    const icon = new qzImageShape(new qzRectangle(0, 0, image.width, image.height), image.src);
    icon.dialect = state.view.graph.dialect;
    icon.preserveImageAspect = false;
    icon.init(state.view.getTargetPane(kind));
    icon.setCursor(cursor);
    qzEvent.redirectMouseEvents(icon.node, state.view.graph, state);
    icons.set(icon.node, { state, area: icon.bounds! });
    return icon;
  },

  /** The icon of a kind that the pointer is on. */
  findIcon(graph: qzGraph, me: qzMouseEvent, kind: string): PressTarget | null {
    const pane = graph.view.targetPanes.get(kind);
    if (!pane) return null;
    const isMouse = qzEvent.isMouseEvent(me.getEvent());
    const source: Node | null = me.getSource();
    // The page itself knows what a mouse is on
    if (isMouse && source) return pane.contains(source) ? findAround(source) : null;
    return findNear(pane, new qzPoint(me.getGraphX(), me.getGraphY()), isMouse ? 0 : FINGER_REACH);
  },

  /**
   * Folding icons lie above all cells. Where other shapes cover a cell, its icon isn't to be seen or pressed either, nor
   * is one that has become too small.
   */
  hideCoveredControls(view: qzGraphView): void {
    const all = view.targetPanes.get('foldingIcon')?.children ?? [];
    const model = view.graph.getModel();
    const isCovered = ({ state, area }: Icon): boolean => {
      const found = view.stateIndex.getStatesAt(area.getCenterX(), area.getCenterY());
      return found
        .slice(0, Math.max(0, found.indexOf(state)))
        .some(other => other.cell.vertex && !model.isAncestor(state.cell, other.cell) && isHiding(other, area));
    };
    for (const node of all) {
      const { style } = node as SVGElement;
      const icon = icons.get(node)!;
      const isTiny = icon.state.control!.bounds!.height < LEAST_SIZE;
      const display = isTiny || (all.length <= MAX_LOOKED_AT && isCovered(icon)) ? 'none' : '';
      if (style.display !== display) style.display = display;
    }
  },

  placeIcon(state: qzCellState, icon: qzShape, bounds: qzRectangle): void {
    const rotation = state.paintedShape?.getRotation() ?? 0;
    const { scale } = state.view;
    const before = icon.bounds!;
    const isPainted = icon.scale === scale && icon.rotation === rotation && icon.node.firstChild !== null;
    if (isPainted && bounds.equals(before)) return;
    icon.bounds = bounds;
    icon.scale = scale;
    icon.rotation = rotation;
    const entry = icons.get(icon.node)!;
    const areaBefore = entry.area;
    const area = getHitArea(state, bounds);
    entry.area = area;
    const isSvg = icon.dialect === qzConstants.DIALECT_SVG;
    // Painting it anew would make the page load its picture again
    if (isSvg && isPainted && rotation === 0 && isAsLarge(before, bounds) && isAsLarge(areaBefore, area)) {
      icon.shift(new qzPoint(bounds.x - before.x, bounds.y - before.y));
      return;
    }
    icon.redraw();
    if (area.equals(bounds) || !isSvg) return;
    icon.node.append(icon.createTransparentSvgRectangle(area.x, area.y, area.width, area.height));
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
    state.control = this.createIcon(state, image, 'pointer', 'foldingIcon');
    this.installControlListeners(state, state.control);
  },

  /** The icon belongs to its cell, which can be dragged by it; a click folds or unfolds the cell. */
  installControlListeners(state: qzCellState, control: qzShape): void {
    const { graph } = state.view;
    icons.get(control.node)!.click = me => {
      if (!this.forceControlClickHandler && !graph.isEnabled()) return;
      graph.foldCells(!graph.isCellCollapsed(state.cell), false, [state.cell], false, me.getEvent());
    };
  },

  redrawControl(state: qzCellState): void {
    const { control, view } = state;
    const image = control && view.graph.getFoldingImage(state);
    if (image) view.onScreen(() => this.placeIcon(state, control, this.getControlBounds(state, image)));
  },

  /**
   * Where the title of the cell begins, or its corner when it has no title. The icon stays as large as it is at full
   * size when the diagram is seen from afar, as far as there is room for it.
   */
  getControlBounds(state: qzCellState, image: qzImage): qzRectangle {
    const { scale, graph } = state.view;
    // The depth of the title on the side where it lies; the other sides are 0.
    const title = graph.getActualStartSize(state.cell);
    const depth = Math.max(title.x, title.y, title.width, title.height) * scale;
    const room = depth || Math.min(state.width, state.height) / 3;
    const zoom = Math.max(scale, Math.min(1, room / image.height));
    const [width, height] = [image.width * zoom, image.height * zoom];
    let [x, y] = [CONTROL_INSET * zoom, CONTROL_INSET * zoom];
    if (title.x) x = (depth - width) / 2;
    if (title.width) x = state.width - (depth + width) / 2;
    if (title.y) y = (depth - height) / 2;
    if (title.height) y = state.height - (depth + height) / 2;
    return turnWithCell(state, new qzRectangle(state.x + x, state.y + y, width, height));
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
      const shape = this.createIcon(state, overlay.image, overlay.cursor, 'overlay');
      shapes.set(overlay, shape);
      this.installCellOverlayListeners(state, overlay, shape);
    }
    state.overlays = shapes.size ? shapes : null;
  },

  installCellOverlayListeners(state: qzCellState, overlay: qzCellOverlay, shape: qzShape): void {
    const icon = icons.get(shape.node)!;
    // A press on the icon neither selects nor moves the cell.
    icon.isAlone = true;
    icon.click = me => overlay.fireEvent(new qzEventObject(qzEvent.CLICK, 'event', me.getEvent(), 'cell', state.cell));
  },

  redrawCellOverlays(state: qzCellState): void {
    this.createCellOverlays(state);
    for (const [overlay, shape] of state.overlays ?? []) {
      state.view.onScreen(() => this.placeIcon(state, shape, turnWithCell(state, overlay.getBounds(state))));
    }
  },
});

type Icons = typeof cellIcons;
declare module './qzCellRenderer' {
  interface qzCellRenderer extends Icons {}
}
extend(qzCellRenderer, cellIcons);
