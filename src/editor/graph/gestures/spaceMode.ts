import { extend, feature, wrap } from '../../../core/compose';
import { qzPanningHandler } from '../../../core/handler/qzPanningHandler';
import { qzRubberband } from '../../../core/handler/qzRubberband';
import { transaction } from '../../../core/model/transaction';
import { qzClient } from '../../../core/util/qzClient';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import type { qzPoint } from '../../../core/util/qzPoint';

const isSpaceEvent = (event: any): boolean =>
  qzEvent.isShiftDown(event) && (qzClient.IS_MAC ? qzEvent.isMetaDown(event) : qzEvent.isControlDown(event));

/** A band that opens space: everything to the right of its start and below moves away. Dragged back, it closes space. */
const spaceMode = feature<qzRubberband>()({
  isSpaceEvent(me: qzMouseEvent): boolean {
    return isSpaceEvent(me.getEvent());
  },

  /** The space that a release would make, in model units: on the grid, unless Alt is held. */
  getSpace(event: any): { dx: number; dy: number } {
    const { graph } = this;
    const { scale } = graph.view;
    const measure = (start: number, end: number): number => {
      const length = (end - start) / scale;
      if (!graph.isGridEnabledEvent(event)) return length;
      return graph.isGridEnabled() || Math.abs(length) >= graph.getTolerance() ? graph.snap(length) : 0;
    };
    const { x, y } = this.first!;
    return {
      dx: measure(x, this.currentX - graph.panDx),
      dy: measure(y, this.currentY - graph.panDy),
    };
  },

  /** Shows the space as two strips, one from top to bottom and one from side to side. */
  drawSpace(first: qzPoint, event: any): void {
    const { div, graph } = this;
    const { container, view } = graph;
    if (!div || !container) return;
    const { dx, dy } = this.getSpace(event);
    this.secondDiv ??= div.cloneNode() as HTMLElement;
    if (!this.secondDiv.parentNode) div.after(this.secondDiv);

    const width = Math.abs(dx) * view.scale;
    const height = Math.abs(dy) * view.scale;
    const left = first.x + Math.min(0, dx) * view.scale;
    const top = first.y + Math.min(0, dy) * view.scale;
    const { scrollLeft, scrollTop, clientWidth, clientHeight } = container;
    const place = (strip: HTMLElement, x: number, y: number, w: number, h: number): void => {
      strip.classList.add('geSpaceBand');
      Object.assign(strip.style, { left: `${x}px`, top: `${y}px`, width: `${w}px`, height: `${h}px` });
    };
    place(div, left, scrollTop, Math.max(1, width), clientHeight);
    place(this.secondDiv, scrollLeft, top, clientWidth, Math.max(1, height));
  },

  hideSpace(): void {
    this.secondDiv?.remove();
    this.secondDiv = null;
    this.sharedDiv?.classList.remove('geSpaceBand');
  },

  /** Moves what lies beyond a point of the screen by a distance in model units. */
  makeSpace(start: qzPoint, dx: number, dy: number): void {
    const { graph } = this;
    const { model, view } = graph;
    if (dx === 0 && dy === 0) return;
    transaction(model, () => {
      for (const cell of graph.getCellsBeyond(start.x, start.y, graph.getDefaultParent(), true, true)) {
        const geometry = graph.isCellMovable(cell) && view.getState(cell) ? graph.getCellGeometry(cell)?.clone() : null;
        if (!geometry) continue;
        geometry.translate(dx, dy);
        model.setGeometry(cell, geometry);
      }
    });
  },
});

type SpaceMode = typeof spaceMode;
declare module '../../../core/handler/qzRubberband' {
  interface qzRubberband extends SpaceMode {
    /** The strip from side to side while the band opens space. */
    secondDiv?: HTMLElement | null;
  }
}
extend(qzRubberband, spaceMode);

wrap(
  qzRubberband.prototype,
  'mouseMove',
  previous =>
    function (sender, me) {
      const isFree = !me.isConsumed();
      previous.call(this, sender, me);
      if (!isFree || !this.first || !this.div) return;
      if (this.isSpaceEvent(me)) this.drawSpace(this.first, me.getEvent());
      else this.hideSpace();
    },
);

wrap(
  qzRubberband.prototype,
  'mouseUp',
  previous =>
    function (sender, me) {
      const { first } = this;
      if (!first || this.cancelled || !this.isActive() || !this.isSpaceEvent(me)) {
        previous.call(this, sender, me);
        return;
      }
      const { dx, dy } = this.getSpace(me.getEvent());
      this.reset();
      this.makeSpace(first, dx, dy);
      me.consume();
    },
);

wrap(
  qzRubberband.prototype,
  'reset',
  previous =>
    function () {
      previous.call(this);
      this.hideSpace();
    },
);

/** The keys that open space don't pan: the space bar does. */
wrap(
  qzPanningHandler.prototype,
  'isPanningTrigger',
  previous =>
    function (me) {
      return previous.call(this, me) && (me.isPopupTrigger() || !isSpaceEvent(me.getEvent()));
    },
);
