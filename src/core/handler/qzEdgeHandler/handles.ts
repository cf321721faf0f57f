import { extend, feature } from '../../compose';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import type { qzShape } from '../../shape/qzShape';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { type DomHandler, qzEvent } from '../../util/qzEvent';
import type { qzImage } from '../../util/qzImage';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { HandlePicture } from '../HandlePicture';
import { findTarget } from '../pressOrder';
import type { qzHandle } from '../qzHandle';
import { qzEdgeHandler } from './qzEdgeHandler';

const createHandle = (image: qzImage | null, size: number, fill: string): qzShape => {
  if (!image) return new qzRectangleShape(new qzRectangle(0, 0, size, size), fill, qzConstants.HANDLE_STROKECOLOR);
  return new HandlePicture(image);
};

/** Makes the handles, and finds the one under the pointer. */
const handles = feature<qzEdgeHandler>()({
  /** Takes over the current route and look of the edge and makes all handles anew. */
  refresh(): void {
    const { shape } = this;
    if (!shape) return;
    this.abspoints = this.getSelectionPoints(this.state);
    this.points = [];
    this.followEdge(shape);
    shape.redraw();
    this.drawBand();
    this.destroyBends(this.bends);
    this.destroyBends(this.virtualBends);
    this.destroyBends(this.customHandles);
    this.labelShape?.destroy();
    this.bends = this.virtualBends = this.customHandles = this.labelShape = null;
    if (!this.isHandlesVisible()) return;

    this.bends = this.createBends();
    if (this.isVirtualBendsEnabled() && this.hasInnerHandles()) this.virtualBends = this.createVirtualBends();
    this.customHandles = this.createCustomHandles();
    this.labelShape = this.createLabelShape();
    // Above the bends
    const { node } = this.labelShape;
    node.parentNode?.append(node);
  },

  isHandlesVisible(): boolean {
    const { graph } = this;
    return graph.isCellEditable(this.state.cell) && graph.getSelectionCount() <= this.maxHandledCells;
  },

  /** Thousands of handles would cover the line and block the window. The line itself can still be dragged. */
  hasInnerHandles(): boolean {
    return this.abspoints.length <= this.maxHandledPoints;
  },

  isTerminalHandleVisible(_source: boolean): boolean {
    return true;
  },

  /** Whether a bend can be dragged. */
  isHandleEnabled(_index: number): boolean {
    return true;
  },

  /** True for an edge that runs straight from one control point to the next. */
  isRouteOfPoints(): boolean {
    const { graph, state } = this;
    const points = graph.getCellGeometry(state.cell)?.points;
    const source = state.getVisibleTerminalState(true);
    return !graph.view.getEdgeStyle(state, points, source, state.getVisibleTerminalState(false));
  },

  isVirtualBendsEnabled(): boolean {
    return this.isRouteOfPoints() && this.state.style[qzConstants.STYLE_SHAPE] !== 'arrow';
  },

  /** One for each point of the route. Where the control points aren't on the route, only the ends have handles. */
  createBends(): (qzShape | null)[] {
    const hasWaypoints = this.hasInnerHandles() && this.isRouteOfPoints();
    const last = this.abspoints.length - 1;
    return this.abspoints.map((_point, i) => {
      if (i === 0 || i === last) return this.createTerminalBend(i, i === last);
      return hasWaypoints ? this.createBend(i) : null;
    });
  },

  createTerminalBend(index: number, isTarget: boolean): qzShape | null {
    return this.isTerminalHandleVisible(!isTarget) ? this.createBend(index, isTarget) : null;
  },

  createBend(index: number, isTarget = false): qzShape {
    const bend = this.createHandleShape(index, false, isTarget);
    this.initBend(bend);
    if (this.isHandleEnabled(index)) bend.setCursor('move');
    return bend;
  },

  createVirtualBends(): (qzShape | null)[] {
    return this.abspoints.slice(1).map(() => {
      const bend = this.createHandleShape(null, true, false);
      this.initBend(bend);
      qzUtils.setOpacity(bend.node, this.virtualBendOpacity);
      bend.setCursor('crosshair');
      return bend;
    });
  },

  /** `index` is the position in `bends`, if the handle stands for a point of the edge. */
  createHandleShape(_index?: number | null, virtual?: boolean, _target?: boolean): qzShape {
    const size = qzConstants.HANDLE_SIZE - (this.preferHtml ? 1 : 0);
    const image = virtual ? this.virtualHandleImage : this.handleImage;
    return createHandle(image, size, qzConstants.HANDLE_FILLCOLOR);
  },

  createLabelHandleShape(): qzShape {
    return createHandle(this.labelHandleImage, qzConstants.LABEL_HANDLE_SIZE, qzConstants.LABEL_HANDLE_FILLCOLOR);
  },

  createLabelShape(): qzShape {
    const shape = this.createLabelHandleShape();
    this.initBend(shape);
    shape.setCursor(qzConstants.CURSOR_LABEL_HANDLE);
    return shape;
  },

  /** The handles that the kind of shape offers. */
  createCustomHandles(): (qzHandle | null)[] | null {
    return null;
  },

  /** Puts a handle above the diagram. Pointer events on it reach the graph as events on the edge. */
  initBend(bend: qzShape, dblClick?: DomHandler | null): void {
    const { graph } = this;
    if (this.preferHtml) {
      bend.dialect = qzConstants.DIALECT_STRICTHTML;
      bend.init(graph.container!);
    } else {
      const isSvg = graph.dialect === qzConstants.DIALECT_SVG;
      bend.dialect = isSvg ? qzConstants.DIALECT_SVG : qzConstants.DIALECT_MIXEDHTML;
      bend.init(graph.view.getTargetPane('edgeHandle'));
    }
    bend.node.setAttribute('class', 'qzHandle');
    qzEvent.redirectMouseEvents(bend.node, graph, this.state, null, null, null, dblClick);
    // Fingers are less exact than elements: the handle is found by its distance.
    if (qzClient.IS_TOUCH) bend.node.setAttribute('pointer-events', 'none');
  },

  destroyBends(bends: ({ destroy(): void } | null)[] | null): void {
    for (const bend of bends ?? []) bend?.destroy();
  },

  setHandlesVisible(visible: boolean): void {
    this.handlesVisible = visible;
    const display = visible ? '' : 'none';
    for (const shape of [...(this.bends ?? []), ...(this.virtualBends ?? []), this.labelShape]) {
      if (shape) shape.node.style.display = display;
    }
    for (const handle of this.customHandles ?? []) handle?.setVisible(visible);
  },

  getHandleForEvent(me: qzMouseEvent): number | null {
    if (!this.state) return null;
    const target = findTarget(this.graph, me);
    if (target) return target.handler === this ? target.handle! : null;
    return this.isOnText(me) ? qzEvent.LABEL_HANDLE : null;
  },

  /** The text is dragged like its handle. */
  isOnText(me: qzMouseEvent): boolean {
    return me.isSource(this.state.text);
  },

  findDetailHandle(me: qzMouseEvent): number | null {
    if (!this.customHandles || !this.isCustomHandleEvent(me)) return null;
    const isNearest = this.createHitTest(me);
    const custom = this.customHandles.findLastIndex(handle => isNearest(handle?.shape));
    return custom < 0 ? null : qzEvent.CUSTOM_HANDLE - custom;
  },

  findHandle(me: qzMouseEvent): number | null {
    const isNearest = this.createHitTest(me);
    let result: number | null = isNearest(this.labelShape) ? qzEvent.LABEL_HANDLE : null;
    this.bends?.forEach((bend, i) => {
      if (isNearest(bend)) result = i;
    });
    if (this.virtualBends && this.isAddVirtualBendEvent(me)) {
      this.virtualBends.forEach((bend, i) => {
        if (isNearest(bend)) result = qzEvent.VIRTUAL_HANDLE - i;
      });
    }
    return result;
  },

  /** Tells whether the pointer is on a handle, and nearer to its middle than to those asked for before. */
  createHitTest(me: qzMouseEvent): (shape: qzShape | null | undefined) => boolean {
    const x = me.getGraphX();
    const y = me.getGraphY();
    const reach = qzEvent.isMouseEvent(me.getEvent()) ? 0 : 2 * this.tolerance;
    const area = this.allowHandleBoundsCheck ? new qzRectangle(x - reach, y - reach, reach, reach) : null;

    let distance = Number.POSITIVE_INFINITY;
    return shape => {
      if (!shape?.bounds) return false;
      if (!me.isSource(shape) && !(shape.visible && shape.intersectsRectangle(area))) return false;
      const square = (x - shape.bounds.getCenterX()) ** 2 + (y - shape.bounds.getCenterY()) ** 2;
      if (square > distance) return false;
      distance = square;
      return true;
    };
  },

  isCustomHandleEvent(_me: qzMouseEvent): boolean {
    return true;
  },

  isAddVirtualBendEvent(_me: qzMouseEvent): boolean {
    return true;
  },
});

type Handles = typeof handles;
declare module './qzEdgeHandler' {
  interface qzEdgeHandler extends Handles {}
}
extend(qzEdgeHandler, handles);
