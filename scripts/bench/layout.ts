/** The layered layout of a graph whose edges lead from anywhere to anywhere. */
import { qzHierarchicalLayout } from '../../src/core/layout/qzHierarchicalLayout';
import type { qzCell } from '../../src/core/model/qzCell';
import { transaction } from '../../src/core/model/transaction';
import { qzGraph } from '../../src/core/view/qzGraph';
import { type Benchmark, time } from './measuring';

/** The same numbers in each run. */
const createRandom = (): ((limit: number) => number) => {
  // Each call of createRandom starts here again, so the graph has the same edges whenever the
  // benchmark runs with the same count.
  let seed = 7;
  return limit => {
    // From 7 the first seed is 1282168116, which gives 116 for a limit of 1000.
    seed = (seed * 1103515245 + 12345) % 2 ** 31;
    return seed % limit;
  };
};

export const run: Benchmark = async (count = 1000) => {
  const edgeCount = count * 1.5;
  const graph = new qzGraph(document.body.appendChild(document.createElement('div')));
  const random = createRandom();
  const parent = graph.getDefaultParent();
  transaction(graph.model, () => {
    const vertices: qzCell[] = [];
    for (let i = 0; i < count; i++) vertices.push(graph.insertVertex(parent, null, `${i}`, 0, 0, 80, 30));
    for (let i = 0; i < edgeCount; i++) {
      // The lower index comes first, so edges lead from earlier to later vertices and can't form a
      // cycle.
      const [from, to] = [random(count), random(count)].sort((a, b) => a - b);
      // A vertex drawn twice gets no edge to itself, so there can be fewer edges than edgeCount.
      if (from !== to) graph.insertEdge(parent, null, '', vertices[from], vertices[to]);
    }
  });
  // All three runs lay out the same graph; the later ones start from the positions the first has
  // set.
  const rows = { 'layered layout': await time(3, () => new qzHierarchicalLayout(graph).execute(parent)) };
  return [{ title: `${count} vertices and ${edgeCount} edges: ms`, rows }];
};
