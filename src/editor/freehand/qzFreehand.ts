import type { StrokeOptions } from 'perfect-freehand';
import { wrap } from '../../core/compose';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { qzMouseEvent } from '../../core/util/qzMouseEvent';
import { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../graph';
import {
  getBounds,
  getOutline,
  type Segment,
  thinOut,
  toCurve,
  toPath,
  toStencil,
  toStencilStyle,
} from './strokeShapes';

/** Points on the screen that are nearer to each other than this tell nothing about a stroke. */
const RESOLUTION = 1.5;

const isOn = (value: unknown): boolean => String(value ?? 0) === '1';

/**
 * Draws with the pointer. While the tool is on, each press begins a stroke, which becomes a shape on its release.
 *
 * Raw positions tremble. A stroke goes through the averages of the last few ones, so `bufferSize` sets how smooth it
 * is. Near the pointer, averages of fewer positions lead the line on until better ones are known.
 *
 * The graph fires "freehandStateChanged" when the tool is switched on or off.
 */
export class qzFreehand {
  static readonly NO_SMOOTHING = 1;
  static readonly MILD_SMOOTHING = 4;
  static readonly NORMAL_SMOOTHING = 8;
  static readonly VERY_SMOOTH_SMOOTHING = 12;
  static readonly SUPER_SMOOTH_SMOOTHING = 16;
  static readonly HYPER_SMOOTH_SMOOTHING = 20;

  graph: Graph;
  enabled = false;
  /** Null takes the colour and the width that new shapes have. */
  currentStrokeColor: string | null = null;
  currentStrokeWidth: number | null = null;
  bufferSize = qzFreehand.MILD_SMOOTHING;
  /** Draws like a brush, whose stroke is thin where the hand is fast. */
  perfectFreehandMode = false;
  /** `size` is that of a brush for lines of width 1. */
  perfectFreehandOptions: StrokeOptions = { size: 4, thinning: 0.6, smoothing: 0.5, streamline: 0.4 };

  // The stroke in progress. Points are those of the container's content

  buffer: qzPoint[] = [];
  drawPoints: qzPoint[] = [];
  lastPart: qzPoint[] = [];
  strPath = '';
  path: SVGPathElement | null = null;
  svgElement: SVGSVGElement | null = null;
  /** On the screen. */
  private strokeWidth = 1;

  /** Tells how lines look where the style of shapes has no colour for them. */
  private readonly referenceEdge = new qzCell('');
  private readonly escapeHandler = (_sender: unknown, event: qzEventObject): void => this.escape(event);
  /** Where nothing can be drawn any more, presses are for links again. */
  private readonly enabledHandler = (): void => {
    if (!this.graph.isEnabled()) this.stopDrawing();
  };

  constructor(graph: Graph) {
    this.graph = graph;
    this.referenceEdge.edge = true;
    // Before the handlers that would move or connect what is under the pointer
    graph.mouseListeners = [this, ...(graph.mouseListeners ?? [])];
    graph.addListener(qzEvent.ESCAPE, this.escapeHandler);
    graph.addListener('enabledChanged', this.enabledHandler);
    // Two quick strokes on a cell don't edit its label
    wrap(graph, 'dblClick', previous => (event, cell) => {
      if (!this.enabled) previous.call(graph, event, cell);
    });
  }

  setEnabled(isEnabled: boolean): void {
    const { graph } = this;
    this.cancelStroke();
    this.enabled = isEnabled;
    graph.targetPress.enabled = !isEnabled;
    graph.getRubberband().setEnabled(!isEnabled);
    graph.graphHandler.setSelectEnabled(!isEnabled);
    graph.graphHandler.setMoveEnabled(!isEnabled);
    if (graph.container) {
      graph.container.style.cursor = isEnabled ? 'crosshair' : '';
      graph.container.classList.toggle('geFreehand', isEnabled);
    }
    graph.fireEvent(new qzEventObject('freehandStateChanged'));
  }

  /** True while the tool is on: nothing may open or appear under the pointer. */
  isDrawing(): boolean {
    return this.enabled;
  }

  stopDrawing(): void {
    if (this.enabled) this.setEnabled(false);
  }

  /** Gives up the stroke in progress, or with the key, when there is none, the tool. */
  private escape(event: qzEventObject): void {
    if (this.path) this.cancelStroke();
    else if (event.getProperty('event') instanceof KeyboardEvent) this.stopDrawing();
  }

  /** The colour of new strokes. "default" is the colour that stands out in light and dark diagrams. */
  getStrokeColor(allowDefault = false): string {
    const { graph } = this;
    const color: string =
      this.currentStrokeColor ??
      graph.currentVertexStyle['strokeColor'] ??
      graph.getCellStyle(this.referenceEdge, !allowDefault)['strokeColor'] ??
      '#000';
    return color === 'default' && !allowDefault ? graph.shapeForegroundColor : color;
  }

  getStrokeWidth(): number {
    return this.currentStrokeWidth ?? (Number.parseFloat(this.graph.currentVertexStyle['strokeWidth']) || 1);
  }

  getMousePosition(event: any): qzPoint {
    return this.graph.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
  }

  // The gesture

  mouseDown(_sender: unknown, me: qzMouseEvent): void {
    const { graph } = this;
    const event = me.getEvent();
    const isOther = me.isPopupTrigger() || qzEvent.isMiddleMouseButton(event) || qzEvent.isMultiTouchEvent(event);
    if (!this.enabled || me.isConsumed() || isOther) return;
    if (!graph.isEnabled() || graph.isCellLocked(graph.getDefaultParent())) return;
    this.startStroke(this.getMousePosition(event));
    me.consume();
  }

  mouseMove(_sender: unknown, me: qzMouseEvent): void {
    if (!this.enabled || me.isConsumed()) return;
    if (this.path) {
      const event = me.getEvent();
      // Between two frames a pen reports many positions
      const events = event.getCoalescedEvents?.() ?? [];
      for (const part of events.length > 0 ? events : [event]) {
        this.appendToBuffer(this.getMousePosition(part));
        this.addAveragePoint();
      }
      this.showStroke();
    } else if (this.graph.isMouseDown) {
      return;
    }
    // Cells don't react to the pointer
    me.consume();
  }

  mouseUp(_sender: unknown, me: qzMouseEvent): void {
    if (this.path) this.finishStroke();
    if (this.enabled) me.consume();
  }

  private startStroke(point: qzPoint): void {
    const { graph } = this;
    const color = this.getStrokeColor();
    this.strokeWidth = Math.max(1, this.getStrokeWidth() * graph.view.scale);
    this.path = document.createElementNS(qzConstants.NS_SVG, 'path') as SVGPathElement;
    const attributes: Record<string, string | number> = {
      fill: this.perfectFreehandMode ? color : 'none',
      'pointer-events': 'none',
      stroke: color,
      'stroke-width': this.strokeWidth,
      'stroke-linecap': 'round',
      'stroke-linejoin': 'round',
    };
    const { dashed, dashPattern } = graph.currentVertexStyle;
    if (isOn(dashed)) {
      const lengths = String(dashPattern ?? '3 3').split(' ');
      attributes['stroke-dasharray'] = lengths.map(length => Number(length) * this.strokeWidth).join(' ');
    }
    for (const [name, value] of Object.entries(attributes)) this.path.setAttribute(name, String(value));

    this.buffer = [];
    this.drawPoints = [point];
    this.lastPart = [];
    this.appendToBuffer(point);
    this.strPath = `M${point.x} ${point.y}`;
    this.getLayer().append(this.path);
    this.showStroke();
  }

  /** Lies above the diagram and scrolls with it. */
  private getLayer(): SVGSVGElement {
    if (!this.svgElement) {
      this.svgElement = document.createElementNS(qzConstants.NS_SVG, 'svg') as SVGSVGElement;
      this.svgElement.setAttribute('class', 'geFreehandLayer');
      Object.assign(this.svgElement.style, {
        position: 'absolute',
        left: '0',
        top: '0',
        width: '1px',
        height: '1px',
        overflow: 'visible',
        pointerEvents: 'none',
      });
    }
    this.graph.container!.append(this.svgElement);
    return this.svgElement;
  }

  appendToBuffer(point: qzPoint): void {
    this.buffer.push(point);
    while (this.buffer.length > this.bufferSize) this.buffer.shift();
  }

  /** The average of the last positions from an index on; null while there are too few to tell. */
  getAveragePoint(offset: number): qzPoint | null {
    const { length } = this.buffer;
    if (length % 2 === 0 && length < this.bufferSize) return null;
    const points = this.buffer.slice(offset);
    const sum = points.reduce((total, { x, y }) => new qzPoint(total.x + x, total.y + y), new qzPoint());
    return new qzPoint(sum.x / points.length, sum.y / points.length);
  }

  /** Takes the last positions into the stroke and shows it. */
  updateSvgPath(): void {
    if (this.addAveragePoint()) this.showStroke();
  }

  private addAveragePoint(): boolean {
    const point = this.getAveragePoint(0);
    if (!point) return false;
    this.drawPoints.push(point);
    this.strPath += ` L${point.x} ${point.y}`;
    this.lastPart = [];
    for (let offset = 2; offset < this.buffer.length; offset += 2) this.lastPart.push(this.getAveragePoint(offset)!);
    return true;
  }

  private getOutline(points: qzPoint[]): Segment[] {
    const size = (this.perfectFreehandOptions.size ?? 1) * this.strokeWidth;
    return getOutline(points, { ...this.perfectFreehandOptions, size });
  }

  private showStroke(): void {
    const path = this.perfectFreehandMode
      ? toPath(this.getOutline([...this.drawPoints, ...this.lastPart]))
      : this.strPath + this.lastPart.map(({ x, y }) => ` L${x} ${y}`).join('');
    this.path?.setAttribute('d', path);
  }

  private cancelStroke(): void {
    this.path?.remove();
    this.path = null;
    this.svgElement?.remove();
    this.buffer = [];
    this.drawPoints = [];
    this.lastPart = [];
  }

  /** Makes the stroke a cell of the diagram. The next one can follow at once, so nothing is selected. */
  private finishStroke(): void {
    const { graph } = this;
    const end = this.buffer[this.buffer.length - 1];
    const points = [...this.drawPoints, ...this.lastPart, end];
    const segments = this.perfectFreehandMode ? this.getOutline(points) : toCurve(thinOut(points, RESOLUTION));
    this.cancelStroke();
    const cell = this.createCell(segments);
    transaction(graph.model, () => {
      graph.adoptCells([cell]);
      graph.fireEvent(new qzEventObject('cellsInserted', 'cells', [cell]));
    });
  }

  private createCell(segments: Segment[]): qzCell {
    const { scale, translate } = this.graph.view;
    const bounds = getBounds(segments);
    const stencil = toStencil(segments, bounds, this.perfectFreehandMode);
    const geometry = new qzGeometry(
      bounds.x / scale - translate.x,
      bounds.y / scale - translate.y,
      bounds.width / scale,
      bounds.height / scale,
    );
    const style =
      `${toStencilStyle(stencil)}fillColor=none;strokeColor=${this.getStrokeColor(true)};` +
      `strokeWidth=${this.getStrokeWidth()};pointerEvents=0;`;
    const cell = new qzCell('', geometry, style);
    cell.vertex = true;
    return cell;
  }

  destroy(): void {
    this.cancelStroke();
    this.graph.removeMouseListener(this);
    this.graph.removeListener(this.escapeHandler);
    this.graph.removeListener(this.enabledHandler);
  }
}
