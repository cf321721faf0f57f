import { defaults } from '../compose';
import type { qzCell } from '../model/qzCell';
import type { qzConnectionConstraint } from '../shape/qzConnectionConstraint';
import { qzEllipse } from '../shape/qzEllipse';
import type { qzImageShape } from '../shape/qzImageShape';
import type { qzShape } from '../shape/qzShape';
import { qzClient } from '../util/qzClient';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import type { EventHandler } from '../util/qzEventSource';
import { qzImage } from '../util/qzImage';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { findTerminal, findTerminalAt } from './findTerminal';
import { HandlePicture } from './HandlePicture';
import { BODY, isPlaceNearMiddle } from './isNearMiddle';
import { isCovered } from './pressOrder';

const VIEW_EVENTS = [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE, qzEvent.DOWN, qzEvent.UP];

const around = ({ x, y }: { x: number; y: number }, reach: number): qzRectangle =>
  new qzRectangle(x - reach, y - reach, 2 * reach, 2 * reach);

/** Shows the points of the cell under the pointer to which edges can be pinned, and knows the one that is meant. */
export class qzConstraintHandler {
  graph: qzGraph;
  enabled!: boolean;
  pointImage!: qzImage;
  highlightColor!: string;

  /** The cell whose points are shown, and the area in which they stay. */
  currentFocus: qzCellState | null = null;
  currentFocusArea: qzRectangle | null = null;
  /** The connection points of the focused cell, their icons and their places on the screen, all in the same order. */
  constraints: qzConnectionConstraint[] | null = null;
  focusIcons: qzImageShape[] | null = null;
  focusPoints: qzPoint[] | null = null;

  /** The point that the pointer is on, and its place on the screen. */
  currentConstraint: qzConnectionConstraint | null = null;
  currentPoint: qzPoint | null = null;
  focusHighlight: qzShape | null = null;

  mouseleaveHandler: (() => void) | null = null;
  private resetHandler: EventHandler;

  constructor(graph: qzGraph) {
    this.graph = graph;
    // The next move of the pointer shows the points at their new places.
    this.resetHandler = () => {
      if (this.currentFocus) this.reset();
    };
    for (const name of VIEW_EVENTS) graph.view.addListener(name, this.resetHandler);
    graph.getModel().addListener(qzEvent.CHANGE, this.resetHandler);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  getTolerance(_me: qzMouseEvent): number {
    return this.graph.getTolerance();
  }

  getImageForConstraint(_state: qzCellState, _constraint: qzConnectionConstraint, _point: qzPoint): qzImage {
    return this.pointImage;
  }

  isEventIgnored(_me: qzMouseEvent, _source: boolean): boolean {
    return false;
  }

  isStateIgnored(_state: qzCellState, _source: boolean): boolean {
    return false;
  }

  /** The shown points stay, wherever the pointer is. */
  isKeepFocusEvent(me: qzMouseEvent): boolean {
    return qzEvent.isShiftDown(me.getEvent()) && !qzEvent.isAltDown(me.getEvent());
  }

  /** The cell whose points to show. `point` is where the grid puts the end of the edge. */
  getCellForEvent(me: qzMouseEvent, point: qzPoint | null): qzCell | null {
    const near = point && this.findVertexBeside(me);
    const snapped = point && !me.getCell() ? this.graph.findCellAt(point.x, point.y, { edges: false }) : null;
    return findTerminalAt(this.graph, near ?? me.getCell() ?? snapped, me);
  }

  /** The vertex that has a connection point within reach of the pointer, in front of what the pointer is on. */
  private findVertexBeside(me: qzMouseEvent): qzCell | null {
    const { graph } = this;
    const tolerance = this.getTolerance(me);
    const pointerBox = around(new qzPoint(me.getGraphX(), me.getGraphY()), tolerance);
    for (const state of graph.view.stateIndex.getStatesIn(pointerBox)) {
      const { cell } = state;
      if (!graph.getModel().isVertex(cell) || findTerminal(graph, cell) !== cell) continue;
      if (cell === me.getCell()) return null;
      const isNear = graph.getAllConnectionConstraints(state, false)?.some(constraint => {
        const place = graph.getConnectionPoint(state, constraint);
        return place && qzUtils.contains(pointerBox, place.x, place.y);
      });
      if (isNear) return cell;
    }
    return null;
  }

  /**
   * Follows the pointer. `source` tells which end of an edge is looked for, `existingEdge` whether the edge exists
   * already, and `point` is the place on the screen where the grid puts the end. With `takesPins`, an end that is anywhere
   * over a part with pins is for the nearest of them.
   */
  update(
    me: qzMouseEvent,
    source: boolean,
    existingEdge: boolean,
    point: qzPoint | null = null,
    takesPins = false,
  ): void {
    if (!this.isEnabled() || this.isEventIgnored(me, source)) {
      this.currentConstraint = null;
      this.currentFocus = null;
      this.currentPoint = null;
      return;
    }
    this.installMouseleaveHandler();

    const { graph } = this;
    const tolerance = this.getTolerance(me);
    const pointer = new qzPoint(me.getGraphX(), me.getGraphY());
    const pointerBox = around(pointer, tolerance);
    const state = graph.view.getState(this.getCellForEvent(me, point));

    if (state !== this.currentFocus && !this.isKeepFocusEvent(me) && !this.isBesideFocus(state, pointerBox)) {
      this.currentFocus = null;
      this.currentFocusArea = null;
      this.setFocus(me, state, source);
    }

    this.currentConstraint = null;
    this.currentPoint = null;
    const isAtFocus = !state || state === this.currentFocus;
    const boxes = point ? [pointerBox, around(point, tolerance)] : [pointerBox];
    let nearest = isAtFocus ? this.findIcon(pointer, boxes, source, existingEdge) : -1;
    if (nearest < 0 && takesPins && state && state === this.currentFocus && graph.hasPins(state)) {
      nearest = this.findNearest(pointer, () => true);
    }
    if (nearest < 0) {
      this.destroyFocusHighlight();
      return;
    }
    this.currentConstraint = this.constraints![nearest];
    this.currentPoint = this.focusPoints![nearest];
    this.showFocusHighlight(this.focusIcons![nearest].bounds!, state);
  }

  private installMouseleaveHandler(): void {
    const { container } = this.graph;
    if (this.mouseleaveHandler || !container) return;
    this.mouseleaveHandler = () => this.reset();
    qzEvent.addListener(container, 'mouseleave', this.mouseleaveHandler);
  }

  /** Points on the border of a shape can be reached from outside. */
  private isBesideFocus(state: qzCellState | null, pointerBox: qzRectangle): boolean {
    const { currentFocus, currentFocusArea } = this;
    if (state || !currentFocus || !currentFocusArea || !this.graph.getModel().isVertex(currentFocus.cell)) return false;
    return qzUtils.intersects(currentFocusArea, pointerBox);
  }

  /** The shown point that the pointer is on. */
  findPoint(me: qzMouseEvent, source: boolean): qzConnectionConstraint | null {
    const pointer = new qzPoint(me.getGraphX(), me.getGraphY());
    const icon = this.findIcon(pointer, [around(pointer, this.getTolerance(me))], source, false);
    return icon < 0 ? null : this.constraints![icon];
  }

  /** True for a pointer on the picture of a shown point, and no farther than `reach` from the point itself. */
  isOnPicture(me: qzMouseEvent, constraint: qzConnectionConstraint, reach: number): boolean {
    const index = this.constraints!.indexOf(constraint);
    const [x, y] = [me.getGraphX(), me.getGraphY()];
    const place = this.focusPoints![index];
    return qzUtils.contains(this.focusIcons![index].bounds!, x, y) && Math.hypot(x - place.x, y - place.y) <= reach;
  }

  /**
   * The position of the icon nearest to the pointer among those that touch one of the boxes, or -1. From the middle of a
   * shape, points on its border can't be reached, however small it is: there the shape itself is meant.
   */
  private findIcon(pointer: qzPoint, boxes: qzRectangle[], source: boolean, existingEdge: boolean): number {
    const focus = this.currentFocus;
    const isInBody = (place: qzPoint): boolean => focus !== null && isPlaceNearMiddle(focus, place, BODY);
    const isBodyMeant = isInBody(pointer);
    return this.findNearest(pointer, (icon, place) => {
      if (isBodyMeant && !isInBody(place)) return false;
      return boxes.some(box => this.intersects(icon, box, source, existingEdge));
    });
  }

  private findNearest(pointer: qzPoint, isMeant: (icon: qzShape, place: qzPoint) => boolean): number {
    let result = -1;
    let distance = Number.POSITIVE_INFINITY;
    this.focusIcons?.forEach((icon, i) => {
      if (!isMeant(icon, this.focusPoints![i])) return;
      const square = (pointer.x - icon.bounds!.getCenterX()) ** 2 + (pointer.y - icon.bounds!.getCenterY()) ** 2;
      if (square >= distance) return;
      distance = square;
      result = i;
    });
    return result;
  }

  intersects(icon: qzShape, box: qzRectangle, _source: boolean, _existingEdge: boolean): boolean {
    return qzUtils.intersects(icon.bounds!, box);
  }

  /** Shows the points of a cell in place of those shown before. */
  setFocus(me: qzMouseEvent, state: qzCellState | null, source: boolean): void {
    const { graph } = this;
    this.destroyIcons();
    this.constraints = null;
    if (!state || this.isStateIgnored(state, source) || !graph.isCellConnectable(state.cell)) {
      this.destroyFocusHighlight();
      return;
    }
    this.currentFocus = state;
    this.currentFocusArea = qzRectangle.fromRectangle(state);
    this.constraints = [];
    this.focusPoints = [];
    this.focusIcons = [];
    const isUsable = this.isEnabled() && (this.hasRoom(state) || (!source && graph.hasPins(state)));
    for (const constraint of (isUsable && graph.getAllConnectionConstraints(state, source)) || []) {
      const point = graph.getConnectionPoint(state, constraint);
      // Where a press would mean something else, an edge can end but not begin
      if (!point || (!graph.isMouseDown && isCovered(graph, 'connectionPoint', point))) continue;
      const icon = this.createIcon(state, this.getImageForConstraint(state, constraint, point), point);
      this.constraints.push(constraint);
      this.focusPoints.push(point);
      this.focusIcons.push(icon);
      this.currentFocusArea.add(icon.bounds);
    }
    this.currentFocusArea.grow(this.getTolerance(me));
  }

  /** False for a cell that is seen from so far that its points would lie on each other, and take all presses from it. */
  private hasRoom({ width, height, view }: qzCellState): boolean {
    const size = Math.min(width, height);
    return size >= Math.min(2 * this.pointImage.width, size / view.scale / 2);
  }

  private createIcon(state: qzCellState, image: qzImage, point: qzPoint): qzImageShape {
    const { graph } = this;
    const icon = new HandlePicture(image, point);
    icon.dialect = graph.dialect === qzConstants.DIALECT_SVG ? qzConstants.DIALECT_SVG : qzConstants.DIALECT_MIXEDHTML;
    icon.init(graph.view.getTargetPane('connectionPoint'));
    qzEvent.redirectMouseEvents(icon.node, graph, () => this.currentFocus ?? state);
    icon.redraw();
    return icon;
  }

  /** Pins the edge to the outline of a cell, at the place towards a point of the screen. */
  focusOutline(state: qzCellState, x: number, y: number): void {
    const constraint = this.graph.getOutlineConstraint(state, x, y);
    const point = this.graph.getConnectionPoint(state, constraint);
    if (!point) return;
    this.currentFocus = state;
    this.currentConstraint = constraint;
    this.currentPoint = point;
    const { width, height } = this.pointImage;
    const place = new qzRectangle(Math.round(point.x - width / 2), Math.round(point.y - height / 2), width, height);
    this.showFocusHighlight(place, state);
  }

  /** Rings a connection point. */
  private showFocusHighlight(icon: qzRectangle, state: qzCellState | null): void {
    const bounds = qzRectangle.fromRectangle(icon).grow(qzConstants.HIGHLIGHT_SIZE + 1);
    bounds.width -= 1;
    bounds.height -= 1;
    if (!this.focusHighlight) {
      const shape = this.createHighlightShape();
      shape.dialect = qzConstants.DIALECT_SVG;
      shape.pointerEvents = false;
      shape.init(this.graph.view.getOverlayPane());
      qzEvent.redirectMouseEvents(shape.node, this.graph, () => this.currentFocus ?? state);
      this.focusHighlight = shape;
    }
    this.focusHighlight.bounds = bounds;
    this.focusHighlight.redraw();
  }

  createHighlightShape(): qzShape {
    const shape = new qzEllipse(null, this.highlightColor, this.highlightColor, qzConstants.HIGHLIGHT_SIZE);
    shape.fillOpacity = 30;
    return shape;
  }

  /** The pointer is on none of the points. */
  leavePoint(): void {
    this.currentConstraint = null;
    this.currentPoint = null;
    this.destroyFocusHighlight();
  }

  destroyFocusHighlight(): void {
    this.focusHighlight?.destroy();
    this.focusHighlight = null;
  }

  destroyIcons(): void {
    for (const icon of this.focusIcons ?? []) icon.destroy();
    this.focusIcons = null;
    this.focusPoints = null;
  }

  /** Hides everything until the pointer moves again. */
  reset(): void {
    this.destroyIcons();
    this.leavePoint();
    this.constraints = null;
    this.currentFocus = null;
    this.currentFocusArea = null;
  }

  destroy(): void {
    const { graph } = this;
    this.reset();
    graph.view.removeListener(this.resetHandler);
    graph.getModel().removeListener(this.resetHandler);
    if (this.mouseleaveHandler && graph.container) {
      qzEvent.removeListener(graph.container, 'mouseleave', this.mouseleaveHandler);
    }
    this.mouseleaveHandler = null;
  }
}

defaults(qzConstraintHandler, {
  enabled: true,
  pointImage: new qzImage(`${qzClient.imageBasePath}/point.gif`, 5, 5),
  highlightColor: qzConstants.DEFAULT_VALID_COLOR,
});
