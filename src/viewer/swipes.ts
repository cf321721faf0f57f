import { qzEvent } from '../core/util/qzEvent';
import type { Graph } from '../editor/graph';

/** In which directions some of the diagram lies outside of its container. */
export function getOverflow(graph: Graph): { x: boolean; y: boolean } {
  const { clientWidth, clientHeight } = graph.container!;
  const { width, height } = graph.getGraphBounds();
  return { x: width > clientWidth, y: height > clientHeight };
}

/** Swipes over a diagram scroll the page around it, except in the directions in which they move the diagram. */
export function shareSwipes(graph: Graph): void {
  const container = graph.container!;
  const update = (): void => {
    // A larger view that has been closed
    if (!graph.container) return;
    const { x, y } = getOverflow(graph);
    container.style.touchAction = [!x && 'pan-x', !y && 'pan-y'].filter(Boolean).join(' ') || 'none';
  };
  graph.addListener(qzEvent.SIZE, update);
  new ResizeObserver(update).observe(container);
}
