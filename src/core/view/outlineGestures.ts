import { qzEvent } from '../util/qzEvent';
import type { qzOutline } from './qzOutline';

/** A press on the outline that moves what the diagram's container shows. */
interface Drag {
  /** Where the press was, in client coordinates. */
  x: number;
  y: number;
  scrollLeft: number;
  scrollTop: number;
  /** Pixels of the drawing for each pixel of the outline. */
  scale: number;
}

/** Lets the user move the diagram by its outline. Returns what takes that back. */
export function installOutlineGestures(outline: qzOutline, svg: SVGSVGElement): () => void {
  let drag: Drag | null = null;

  /** Moves the top left corner of what is shown to the place that was pressed. */
  const jump = ({ x, y, scale }: Drag): void => {
    const source = outline.source!;
    if (outline.isScrolling()) {
      const box = outline.getViewBox();
      const page = svg.getBoundingClientRect();
      // The miniature is centred in the room that its proportions leave free.
      const freeX = svg.clientWidth - 2 * outline.border - box.width / scale;
      const freeY = svg.clientHeight - 2 * outline.border - box.height / scale;
      source.container!.scrollLeft = box.x - (freeX * scale) / 2 + (x - outline.border - page.left) * scale;
      source.container!.scrollTop = box.y - (freeY * scale) / 2 + (y - outline.border - page.top) * scale;
    } else {
      const frame = outline.viewport?.getBoundingClientRect();
      if (frame) moveView((x - frame.left) * scale, (y - frame.top) * scale);
    }
  };

  /** Shows what lies (dx, dy) screen pixels further on. */
  const moveView = (dx: number, dy: number): void => {
    const source = outline.source!;
    const view = source.getView();
    view.setTranslate(view.translate.x - dx / view.scale, view.translate.y - dy / view.scale);
    source.panGraph(0, 0);
  };

  const start = (event: any): void => {
    const { source } = outline;
    if (!outline.isEnabled() || !source?.container || drag) return;
    const box = outline.getViewBox();
    const width = svg.clientWidth - 2 * outline.border;
    const height = svg.clientHeight - 2 * outline.border;
    drag = {
      x: qzEvent.getClientX(event),
      y: qzEvent.getClientY(event),
      scrollLeft: 0,
      scrollTop: 0,
      scale: Math.max(box.width / width, box.height / height),
    };
    outline.dragging = true;
    if (qzEvent.getSource(event) !== outline.viewport) jump(drag);
    drag.scrollLeft = source.container.scrollLeft;
    drag.scrollTop = source.container.scrollTop;
    qzEvent.addGestureListeners(document, null, move, end);
    document.addEventListener('pointercancel', end);
    qzEvent.consume(event);
  };

  const move = (event: any): void => {
    const { source } = outline;
    if (!outline.isEnabled() || !source?.container || !drag) return;
    const dx = (qzEvent.getClientX(event) - drag.x) * drag.scale;
    const dy = (qzEvent.getClientY(event) - drag.y) * drag.scale;
    if (outline.isScrolling()) {
      source.container.scrollLeft = drag.scrollLeft + dx;
      source.container.scrollTop = drag.scrollTop + dy;
    } else {
      source.panGraph(-dx, -dy);
    }
    qzEvent.consume(event);
  };

  const end = (event: any): void => {
    if (!drag) return;
    const { x, y, scale } = drag;
    stop();
    if (!outline.isScrolling() && outline.source) {
      moveView((qzEvent.getClientX(event) - x) * scale, (qzEvent.getClientY(event) - y) * scale);
    }
    outline.update(false);
    qzEvent.consume(event);
  };

  const stop = (): void => {
    drag = null;
    outline.dragging = false;
    qzEvent.removeGestureListeners(document, null, move, end);
    document.removeEventListener('pointercancel', end);
  };

  // The moves and the end arrive at the document, wherever the pointer goes.
  qzEvent.addGestureListeners(svg, start, null, null);
  return () => {
    stop();
    qzEvent.removeGestureListeners(svg, start, null, null);
  };
}
