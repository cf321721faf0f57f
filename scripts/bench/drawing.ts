/** How long the library takes to show and change a large page. */
import { qzCodec } from '../../src/core/io/qzCodec';
import { qzUtils } from '../../src/core/util/qzUtils';
import { qzGraph } from '../../src/core/view/qzGraph';
import { compareWithFloor, createPane } from './floor';
import { type Benchmark, createPage } from './measuring';

/**
 * Each load destroys the graph before it and decodes the same XML into a new one in a fresh pane.
 * The variable outside load keeps the last graph, so that the closing callback can destroy it
 * before the floor is measured.
 */
export const run: Benchmark = async (count = 10_000) => {
  const xml = createPage({ count });
  let graph: qzGraph | undefined;
  const load = (): qzGraph => {
    graph?.destroy();
    graph = new qzGraph(createPane());
    const document = qzUtils.parseXml(xml);
    new qzCodec(document).decode(document.documentElement, graph.getModel());
    return graph;
  };
  return [await compareWithFloor(`The library with ${count} vertices and as many edges`, load, () => graph!.destroy())];
};
