import { onTestFinished } from 'vitest';
import { Graph } from '.';

/** A graph in the top left corner of the page, for one test. */
export function openGraph(width = 800, height = 600): Graph {
  const container = document.createElement('div');
  container.style.cssText = `position:absolute;left:0;top:0;width:${width}px;height:${height}px`;
  document.body.append(container);
  const graph = new Graph(container);
  onTestFinished(() => {
    graph.destroy();
    container.remove();
  });
  return graph;
}
