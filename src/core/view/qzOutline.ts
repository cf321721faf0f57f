import { defaults } from '../compose';
import type { qzCell } from '../model/qzCell';
import { qzClient } from '../util/qzClient';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import type { EventHandler } from '../util/qzEventSource';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { whenIdle, whenStillAtRest } from '../util/whenIdle';
import { installOutlineGestures } from './outlineGestures';
import type { qzGraph } from './qzGraph';

const SKETCH_COLOR = '#808080';

/** Nodes of the drawing that are copied before the time is looked at. */
const PORTION = 50;
/** With so many cells, a diagram takes a while to be copied. */
const MANY = 1000;
/** How long the page may be kept busy at a time by copying, in milliseconds. */
const SLICE = 5;

const GROUP_EVENTS = [qzEvent.UP, qzEvent.DOWN];
const MOVE_EVENTS = [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE];

/**
 * A miniature of a diagram with a frame around what its container shows. Dragging the frame moves the diagram.
 *
 * The miniature is a simplified copy of the drawing. Copying a large one takes a while, so that is done in the pauses of
 * the user's work, bit by bit; the frame follows at once. The copy is in the units of the model, as the drawing is: it goes
 * along when the view moves.
 */
export class qzOutline {
  source: qzGraph | null;
  container: HTMLElement | null = null;
  svg: SVGSVGElement | null = null;
  drawPane: SVGGElement | null = null;
  /** The frame around the visible part. */
  viewport: SVGRectElement | null = null;
  /** Free space around the miniature, in pixels. */
  border!: number;
  /** Opacity of the copied cells, from 0 to 1. */
  opacity!: number;
  viewportColor!: string;
  enabled = true;
  suspended = false;
  /** While the user drags in the outline, the miniature stays where it is. */
  dragging = false;

  thread: ReturnType<typeof setTimeout> | null = null;
  /** Set while the pending update must copy the drawing, not only move the frame. */
  fullUpdate: boolean | null = null;
  private cancelCopy: (() => void) | null = null;
  /** The copy that is being made, which nobody sees yet. */
  private nextPane: SVGGElement | null = null;
  /** The cell whose contents the miniature shows, and how many of them. */
  private copiedRoot: qzCell | null = null;
  private copiedCount = 0;
  private removeGestures: (() => void) | null = null;

  updateHandler: EventHandler = () => this.update(true);
  scrollHandler = (): void => this.update(false);

  constructor(source: qzGraph, container?: HTMLElement | null) {
    this.source = source;
    if (container) this.init(container);
  }

  init(container: HTMLElement): void {
    this.container = container;
    const { source } = this;
    if (!source) return;
    source.getModel().addListener(qzEvent.CHANGE, this.updateHandler);
    source.addListener(qzEvent.REFRESH, this.updateHandler);
    for (const name of GROUP_EVENTS) source.getView().addListener(name, this.updateHandler);
    for (const name of MOVE_EVENTS) source.getView().addListener(name, this.scrollHandler);
    if (source.container) qzEvent.addListener(source.container, 'scroll', this.scrollHandler);
    source.addListener(qzEvent.PAN, this.scrollHandler);
    this.update(true);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(enabled: boolean): void {
    this.enabled = enabled;
  }

  isSuspended(): boolean {
    return this.suspended;
  }

  /** While suspended the outline does nothing; then it catches up. */
  setSuspended(suspended: boolean): void {
    const resumes = this.suspended && !suspended;
    this.suspended = suspended;
    if (resumes) this.update(true);
  }

  /** True when the diagram is moved by scroll bars, false when it is panned. */
  isScrolling(): boolean {
    const { source } = this;
    return source?.container != null && source.useScrollbarsForPanning && qzUtils.hasScrollbars(source.container);
  }

  /** Schedules an update: of everything, or only of the frame. */
  update(fullUpdate: boolean): void {
    if (!this.source?.container) return;
    if (this.thread !== null) clearTimeout(this.thread);
    this.fullUpdate = this.fullUpdate === true || fullUpdate;
    this.thread = setTimeout(
      () => {
        if (!this.suspended) {
          if (this.fullUpdate) this.scheduleCopy();
          this.updateViewport();
        }
        this.fullUpdate = null;
        this.thread = null;
      },
      this.isScrolling() ? 10 : 0,
    );
  }

  private scheduleCopy(): void {
    // Nobody should look at an empty outline for long, or at that of another page
    const timeout = this.drawPane && this.copiedRoot === this.getShownRoot() ? 1000 : 100;
    this.dropCopy();
    this.cancelCopy = whenIdle(() => {
      this.cancelCopy = null;
      if (this.suspended || !this.source?.container) return;
      const view = this.source.getView();
      if (view.states.map.size >= MANY) this.sketch();
      // The view paints what is out of sight in pauses too: a copy would have to wait for all of it at once
      if (!view.isPainted()) {
        this.scheduleCopy();
        return;
      }
      this.updateSvg();
      this.updateViewport();
    }, timeout);
  }

  private getShownRoot(): qzCell | null {
    return this.source!.getView().currentRoot ?? this.source!.getModel().getRoot();
  }

  /** The boxes of its shapes stand for a large diagram until it is copied, at first and where much of it is new. */
  private sketch(): void {
    const view = this.source!.getView();
    const shown = this.getShownRoot();
    const { size } = view.states.map;
    if (shown === this.copiedRoot && Math.abs(size - this.copiedCount) < size / 10) return;
    this.copiedRoot = shown;
    this.copiedCount = size;
    const { scale } = view;
    const translate = view.translate;
    const outlines: string[] = [];
    for (const state of view.states.map.values()) {
      if (!state.cell.vertex) continue;
      const { x, y, width, height } = state;
      if (width === 0 || height === 0) continue;
      const [left, right] = [x, x + width].map(place => Math.round(place / scale - translate.x));
      const [top, bottom] = [y, y + height].map(place => Math.round(place / scale - translate.y));
      outlines.push(`M${left} ${top}H${right}V${bottom}H${left}z`);
    }
    const path = document.createElementNS(qzConstants.NS_SVG, 'path') as SVGPathElement;
    path.setAttribute('d', outlines.join(''));
    path.style.cssText = `fill:${SKETCH_COLOR};fill-opacity:0.1;stroke:${SKETCH_COLOR};vector-effect:non-scaling-stroke`;
    const pane = document.createElementNS(qzConstants.NS_SVG, 'g') as SVGGElement;
    pane.style.transform = view.shownTransform;
    pane.append(path);
    this.drawPane?.remove();
    this.drawPane = pane;
    this.showSvg(this.container!).prepend(pane);
    this.updateViewport();
  }

  private dropCopy(): void {
    this.cancelCopy?.();
    this.nextPane?.remove();
    this.cancelCopy = this.nextPane = null;
  }

  /**
   * The part of the drawing that is shown: the frame and the diagram, and around a small one as much as the container
   * can show, so that the frame has room.
   */
  getViewBox(): qzRectangle {
    const bounds = qzRectangle.fromRectangle(this.source!.getGraphBounds());
    const frame = this.getFrame();
    const width = Math.max(bounds.width, frame.width);
    const height = Math.max(bounds.height, frame.height);
    const box = new qzRectangle(bounds.getCenterX() - width / 2, bounds.getCenterY() - height / 2, width, height);
    box.add(frame);
    return box;
  }

  /** What the diagram's container shows. */
  private getFrame(): qzRectangle {
    const { container, panDx, panDy } = this.source!;
    const { scrollLeft, scrollTop, clientWidth, clientHeight } = container!;
    return this.isScrolling()
      ? new qzRectangle(scrollLeft, scrollTop, clientWidth, clientHeight)
      : new qzRectangle(-panDx, -panDy, clientWidth, clientHeight);
  }

  updateSvg(): void {
    const { source, container } = this;
    if (!source || !container) return;
    const { background } = source;
    this.showSvg(container).style.backgroundColor = background && background !== qzConstants.NONE ? background : '';
    this.updateDrawPane();
  }

  private showSvg(container: HTMLElement): SVGSVGElement {
    if (!this.svg) {
      this.svg = this.createSvg();
      this.addGestureListeners(this.svg);
      container.append(this.svg);
    }
    return this.svg;
  }

  createSvg(): SVGSVGElement {
    const svg = document.createElementNS(qzConstants.NS_SVG, 'svg') as SVGSVGElement;
    // In a layer of its own: else the browser goes through the miniature for each frame of the window
    svg.style.cssText =
      'position:absolute;left:0px;top:0px;width:100%;height:100%;display:block;will-change:transform;' +
      `padding:${this.border}px;box-sizing:border-box;overflow:visible;cursor:default;touch-action:none`;
    svg.setAttribute('shape-rendering', 'optimizeSpeed');
    svg.setAttribute('image-rendering', 'optimizeSpeed');
    return svg;
  }

  updateDrawPane(): void {
    this.dropCopy();
    const view = this.source!.getView();
    const shown = this.getShownRoot();
    const { pane, nodes } = view.getPaintedNodes();
    this.nextPane = pane;
    // The browser lays it out bit by bit as well
    pane.style.opacity = '0';
    this.svg!.insertBefore(pane, this.viewport);
    let copied = 0;
    const copy = (time: number): void => {
      const end = performance.now() + time;
      do {
        const portion = pane.cloneNode(false) as SVGGElement;
        for (const node of nodes.slice(copied, copied + PORTION)) portion.append(node.cloneNode(true));
        copied += PORTION;
        this.processSvg(portion);
        pane.append(...portion.childNodes);
      } while (copied < nodes.length && performance.now() < end);
      if (copied < nodes.length) {
        this.cancelCopy = whenStillAtRest(() => copy(SLICE), 1000);
        return;
      }
      this.drawPane?.remove();
      this.drawPane = pane;
      this.copiedRoot = shown;
      this.copiedCount = view.states.map.size;
      this.nextPane = this.cancelCopy = null;
      pane.style.opacity = String(this.opacity);
      this.updateViewport();
    };
    copy(20);
  }

  /** Leaves out labels and keeps every line at least one pixel wide, however small the miniature is. */
  processSvg(group: Element): void {
    const minimum = qzClient.IS_IE11 ? 4 : 1;
    for (const element of [...group.querySelectorAll('*')]) {
      const isDrawn =
        element.namespaceURI === qzConstants.NS_SVG &&
        element.localName !== 'text' &&
        element.localName !== 'foreignObject' &&
        element.getAttribute('visibility') !== 'hidden';
      if (!isDrawn) {
        element.remove();
        continue;
      }
      const width = Number.parseInt(element.getAttribute('stroke-width') ?? '1', 10);
      if (!Number.isNaN(width)) element.setAttribute('stroke-width', String(Math.max(minimum, width / 5)));
      element.setAttribute('vector-effect', 'non-scaling-stroke');
      (element as SVGElement).style.cursor = '';
    }
  }

  updateViewport(): void {
    const { svg, source } = this;
    if (!svg || !source?.container) return;
    this.viewport ??= this.createViewport();
    if (svg.lastChild !== this.viewport) svg.append(this.viewport);
    const { x, y, width, height } = this.getFrame();
    for (const [name, value] of Object.entries({ x, y, width, height })) {
      this.viewport.setAttribute(name, String(value));
    }
    this.updateViewBox();
  }

  private updateViewBox(): void {
    if (this.dragging) return;
    // The miniature goes along with the view, as the drawing does
    const { shownTransform } = this.source!.getView();
    for (const pane of [this.drawPane, this.nextPane]) if (pane) pane.style.transform = shownTransform;
    const { x, y, width, height } = this.getViewBox();
    const { clientWidth, clientHeight } = this.svg!;
    const zoom = Math.min((clientWidth - 2 * this.border) / width, (clientHeight - 2 * this.border) / height);
    this.svg!.setAttribute('viewBox', [x, y, width, height].map(value => Math.round(value)).join(' '));
    // Lines that are a pixel wide would cover a diagram that is much smaller here. So they are pale instead of thin.
    const lineWidth = zoom * this.source!.getView().scale;
    if (this.drawPane) this.drawPane.style.strokeOpacity = String(Math.min(1, 5 * lineWidth));
  }

  createViewport(): SVGRectElement {
    const viewport = document.createElementNS(qzConstants.NS_SVG, 'rect') as SVGRectElement;
    viewport.setAttribute('stroke-width', qzClient.IS_IE11 ? '12' : '3');
    viewport.setAttribute('stroke', this.viewportColor);
    viewport.setAttribute('fill', this.viewportColor);
    viewport.setAttribute('vector-effect', 'non-scaling-stroke');
    viewport.setAttribute('fill-opacity', '0.2');
    viewport.style.cursor = 'move';
    return viewport;
  }

  addGestureListeners(svg: SVGSVGElement): void {
    this.removeGestures = installOutlineGestures(this, svg);
  }

  destroy(): void {
    this.removeGestures?.();
    this.dropCopy();
    if (this.thread !== null) clearTimeout(this.thread);
    this.removeGestures = this.thread = null;
    this.svg?.remove();
    this.svg = this.drawPane = this.viewport = null;
    const { source } = this;
    if (!source) return;
    source.removeListener(this.updateHandler);
    source.removeListener(this.scrollHandler);
    source.getView().removeListener(this.updateHandler);
    source.getView().removeListener(this.scrollHandler);
    source.getModel().removeListener(this.updateHandler);
    if (source.container) qzEvent.removeListener(source.container, 'scroll', this.scrollHandler);
    this.source = null;
  }
}

defaults(qzOutline, {
  border: 10,
  opacity: 0.7,
  // The editor gives the frame the colour of its arrows.
  viewportColor: qzConstants.HANDLE_STROKECOLOR,
});
