import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';

/** The sign that folds a list stands beside its title, which is centred. */
const SIGN_WIDTH = 20;

/** How wide a list has to be to show its title in one line. */
export function getWidthForTitle(graph: Graph, title: string): number {
  const text = graph.createVertex(null, null, qzUtils.htmlEntities(title), 0, 0, 1, 1, 'html=1;fontStyle=1;');
  return 2 * SIGN_WIDTH + (graph.getPreferredSizeForCell(text)?.width ?? 0);
}
