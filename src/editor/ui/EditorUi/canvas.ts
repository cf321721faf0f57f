import { extend, feature, wrap } from '../../../core/compose';
import { findTarget } from '../../../core/handler/pressOrder';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { EditorUi } from './EditorUi';
import { LazyZoom } from './lazyZoom';

const wheelStep = 40;

/** Gestures of a trackpad come as wheel events with small, broken steps. */
const isTrackpadPinch = (event: WheelEvent): boolean =>
  event.ctrlKey && Math.abs(event.deltaY) < 40 && event.deltaY !== Math.round(event.deltaY);

const canvas = feature<EditorUi>()({
  /** Makes the diagram scroll, zoom and pan in its window. */
  initCanvas(): void {
    const { graph } = this.editor;
    // A diagram that is only read is fitted into its window instead.
    if (!this.editor.isChromelessView()) this.anchorPages();
    const zoom = new LazyZoom(this);
    graph.lazyZoom = (zoomIn, ignoreCursor, delay, factor): void => zoom.zoom(zoomIn, ignoreCursor, delay, factor);
    qzEvent.addMouseWheelListener(
      (event, up, force, cx, cy, growth) => this.onWheel(zoom, event, up, force, cx, cy, growth),
      this.diagramContainer,
    );
    // A pinch on a touch screen only previews; lifting the fingers applies it.
    const applyPinch = (): void => {
      if (zoom.isPending()) zoom.applySoon();
    };
    this.diagramContainer.addEventListener('pointerup', applyPinch);
    this.diagramContainer.addEventListener('pointercancel', applyPinch);
    // What is pressed lies where it is seen
    this.diagramContainer.addEventListener('pointerdown', () => zoom.applyPending(), true);

    if (this.editor.isChromelessView() && !this.editor.editable) this.panAnywhere();
    this.panWithSpaceAndButtons();
    if (this.editor.isChromelessView()) this.initChromelessView();
    if (this.editor.extendCanvas) this.editor.addListener('resetGraphView', () => this.resetScrollbars());
    this.editor.updateGraphComponents();
    this.resetScrollbars();
  },

  onWheel(
    zoom: LazyZoom,
    event: WheelEvent | PointerEvent,
    up: boolean,
    force?: boolean,
    cx?: number,
    cy?: number,
    growth?: number,
  ): void {
    const { graph } = this.editor;
    graph.fireEvent(new qzEventObject('wheel'));
    if (this.dialogs?.length) return;
    if (!graph.scrollbars && !force && graph.isScrollWheelEvent(event)) {
      const step = wheelStep / graph.view.scale;
      const { x, y } = graph.view.translate;
      const isSideways = qzEvent.isShiftDown(event) || !(event as WheelEvent).deltaY;
      graph.view.setTranslate(x + (isSideways ? (up ? -step : step) : 0), y + (isSideways ? 0 : up ? step : -step));
      return;
    }
    if (!force && !graph.isZoomWheelEvent(event)) return;
    if (!this.diagramContainer.contains(event.target as Node)) return;
    // What is held by the pointer has to stay under it
    if (graph.isMouseDown && !force) {
      qzEvent.consume(event);
      return;
    }
    graph.tooltipHandler?.hide();
    zoom.cursor = new qzPoint(cx ?? event.clientX, cy ?? event.clientY);
    zoom.forced = !!force;
    let factor = graph.zoomFactor;
    let delay: number | null = null;
    if (event.type === 'wheel' && isTrackpadPinch(event as WheelEvent)) {
      factor = 1 + (Math.abs((event as WheelEvent).deltaY) / 20) * (graph.zoomFactor - 1);
    } else if (growth) {
      // What lies under two fingers on a touch screen stays there
      factor = Math.max(growth, 1 / growth);
      delay = -1;
    }
    graph.lazyZoom(up, false, delay, factor);
    qzEvent.consume(event);
  },

  /** Where a diagram is only read, a press anywhere but on text and icons moves it. */
  panAnywhere(): void {
    const { graph } = this.editor;
    const { panningHandler } = graph;
    panningHandler.isForcePanningEvent = (me: qzMouseEvent): boolean => {
      const isText = (me.getEvent().target as Element)?.closest?.('foreignObject, text');
      return !me.isPopupTrigger() && !isText && !findTarget(graph, me);
    };
  },

  panWithSpaceAndButtons(): void {
    const { panningHandler } = this.editor.graph;
    wrap(panningHandler, 'isForcePanningEvent', previous => (me: qzMouseEvent) => {
      if (previous.call(panningHandler, me) || this.isSpaceDown) return true;
      const event = me.getEvent();
      if (!qzEvent.isMouseEvent(event)) return false;
      if (!panningHandler.usePopupTrigger && me.isPopupTrigger()) return false;
      return (qzEvent.isRightMouseButton(event) && !event.ctrlKey) || qzEvent.isMiddleMouseButton(event);
    });
  },
});

type Canvas = typeof canvas;
declare module './EditorUi' {
  interface EditorUi extends Canvas {
    /** Milliseconds from the last step of a wheel until the zoom is applied, with and without a preview. */
    wheelZoomDelay: number;
    lazyZoomDelay: number;
    /** The space bar is held: pressing moves the canvas. */
    isSpaceDown: boolean;
  }
}
extend(EditorUi, canvas);
Object.assign(EditorUi.prototype, { wheelZoomDelay: 300, lazyZoomDelay: 20, isSpaceDown: false });

declare module '../../graph/Graph' {
  interface Graph {
    /** Collects steps of zooming; see the canvas of the window. */
    lazyZoom(zoomIn: boolean, ignoreCursorPosition?: boolean, delay?: number | null, factor?: number | null): void;
  }
}
