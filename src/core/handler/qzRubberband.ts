import { defaults } from '../compose';
import { colors } from '../util/look';
import { qzEvent } from '../util/qzEvent';
import type { EventHandler } from '../util/qzEventSource';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from '../view/qzGraph';
import { findTarget, isAboveCell } from './pressOrder';

/** Time that the band takes to fade out, in milliseconds. */
const FADE_TIME = 150;

/** Selects the cells in a rectangle that the user draws on the background. Positions are those of the container. */
export class qzRubberband {
  graph: qzGraph;
  /** How much of the band's colour covers the cells, in percent. The border is always solid. */
  defaultOpacity!: number;
  enabled!: boolean;
  fadeOut!: boolean;

  /** The element of the band that is shown now, and the one that is kept for the next. */
  div: HTMLElement | null = null;
  sharedDiv: HTMLElement | null = null;
  /** Where the band has begun; null while there is none. */
  first: qzPoint | null = null;
  currentX = 0;
  currentY = 0;
  x = 0;
  y = 0;
  width = 0;
  height = 0;
  /** The user gave up: the release that is still to come does nothing. */
  cancelled = false;

  forceHandler: EventHandler;
  panHandler: EventHandler;

  constructor(graph: qzGraph) {
    this.graph = graph;
    graph.addMouseListener(this);
    // Comes before the handlers that would take a press on a cell
    this.forceHandler = (_sender, event) => {
      const me: qzMouseEvent = event.getProperty('event');
      if (!this.canStart(me) || !this.isForceRubberbandEvent(me) || this.isHandleEvent(me)) return;
      this.begin(me);
    };
    graph.addListener(qzEvent.MOUSE_DOWN, this.forceHandler);
    this.panHandler = () => this.repaint();
    graph.addListener(qzEvent.PAN, this.panHandler);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  /** True while a band is shown. */
  isActive(): boolean {
    return this.div !== null && this.div.style.display !== 'none';
  }

  /** Lets a press on a cell begin a band. */
  isForceRubberbandEvent(me: qzMouseEvent): boolean {
    return qzEvent.isAltDown(me.getEvent()) && !qzEvent.isShiftDown(me.getEvent());
  }

  private canStart(me: qzMouseEvent): boolean {
    if (me.isConsumed() || me.isPopupTrigger() || qzEvent.isMultiTouchEvent(me.getEvent())) return false;
    return this.isEnabled() && this.graph.isEnabled();
  }

  /** The same key means something else to the handles of a selected cell. */
  private isHandleEvent(me: qzMouseEvent): boolean {
    const target = findTarget(this.graph, me);
    return target !== null && isAboveCell(target);
  }

  mouseDown(_sender: any, me: qzMouseEvent): void {
    // Of two fingers, nobody hears the release
    this.cancelled = false;
    const state = me.getState();
    if (this.canStart(me) && (!state || this.graph.isCellLocked(state.cell))) this.begin(me);
  }

  private begin(me: qzMouseEvent): void {
    const origin = this.getOrigin();
    this.start(me.getX() + origin.x, me.getY() + origin.y);
    // The press still puts the focus on the diagram
    me.consume(false);
  }

  /** What turns a position in the window into one in the scrolled container. */
  private getOrigin(): qzPoint {
    const { container } = this.graph;
    const scroll = qzUtils.getScrollOrigin(container);
    const offset = qzUtils.getOffset(container);
    return new qzPoint(scroll.x - offset.x, scroll.y - offset.y);
  }

  start(x: number, y: number): void {
    this.cancelled = false;
    this.first = new qzPoint(x, y);
  }

  mouseMove(_sender: any, me: qzMouseEvent): void {
    if (me.isConsumed() || !this.first) return;
    const origin = this.getOrigin();
    const x = me.getX() + origin.x;
    const y = me.getY() + origin.y;
    const tolerance = this.graph.getTolerance(me.getEvent());
    if (!this.div && Math.abs(x - this.first.x) <= tolerance && Math.abs(y - this.first.y) <= tolerance) return;
    this.div ??= this.createShape();
    qzUtils.clearSelection();
    this.update(x, y);
    me.consume();
  }

  mouseUp(_sender: any, me: qzMouseEvent): void {
    if (this.cancelled) {
      this.cancelled = false;
      me.consume();
      return;
    }
    const isShown = this.isActive();
    this.reset();
    if (!isShown) return;
    this.graph.selectRegion(new qzRectangle(this.x, this.y, this.width, this.height), me.getEvent());
    me.consume();
  }

  createShape(): HTMLElement {
    if (!this.sharedDiv) {
      const div = document.createElement('div');
      div.className = 'qzRubberband';
      const inside = `color-mix(in srgb, ${colors.accent} ${this.defaultOpacity}%, transparent)`;
      div.style.cssText = `position:absolute;box-sizing:border-box;pointer-events:none;border:1px solid ${colors.accent};background:${inside}`;
      this.sharedDiv = div;
    }
    const div = this.sharedDiv;
    this.graph.container?.append(div);
    div.getAnimations().forEach(animation => {
      animation.cancel();
    });
    div.style.display = '';
    this.div = div;
    return div;
  }

  /** Draws the band to this corner. */
  update(x: number, y: number): void {
    this.currentX = x;
    this.currentY = y;
    this.repaint();
  }

  repaint(): void {
    if (!this.div || !this.first) return;
    const { first, graph } = this;
    const x = this.currentX - graph.panDx;
    const y = this.currentY - graph.panDy;
    this.x = Math.min(first.x, x);
    this.y = Math.min(first.y, y);
    this.width = Math.max(first.x, x) - this.x;
    this.height = Math.max(first.y, y) - this.y;
    const { style } = this.div;
    style.left = `${this.x}px`;
    style.top = `${this.y}px`;
    style.width = `${Math.max(1, this.width)}px`;
    style.height = `${Math.max(1, this.height)}px`;
  }

  /** Takes the band away. Its last place and size remain to be read. */
  reset(): void {
    const { div } = this;
    this.div = null;
    this.first = null;
    if (!div) return;
    const remove = (): void => {
      if (this.div !== div) div.remove();
    };
    if (this.fadeOut) div.animate({ opacity: 0 }, FADE_TIME).finished.then(remove, () => {});
    else remove();
  }

  /** Gives the band up, so that its release selects nothing. */
  cancel(): void {
    if (!this.first) return;
    this.cancelled = true;
    this.reset();
  }

  destroy(): void {
    this.graph.removeMouseListener(this);
    this.graph.removeListener(this.forceHandler);
    this.graph.removeListener(this.panHandler);
    this.reset();
    this.sharedDiv = null;
  }
}

defaults(qzRubberband, { defaultOpacity: 20, enabled: true, fadeOut: false });
