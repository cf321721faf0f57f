import { onTestFinished } from 'vitest';
import { qzGraph } from './qzGraph';

/** A graph in a container of its own with this style, for one test. */
export function openGraph(css = ''): qzGraph {
  const container = document.createElement('div');
  container.style.cssText = css;
  document.body.append(container);
  const graph = new qzGraph(container);
  onTestFinished(() => {
    graph.destroy();
    container.remove();
  });
  return graph;
}
