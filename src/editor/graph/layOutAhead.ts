import type { qzGraphModel } from '../../core/model/qzGraphModel';
import { wrapSteps } from '../../core/util/steps';
import { LaidOutDiagram } from '../../core/view/qzGraphView/LaidOutDiagram';
import type { Graph } from './index';
import { withIdleShapes } from './offscreen';

/** For how long the window is busy at a time, in milliseconds. */
const PORTION = 50;

/**
 * Gives the cells of a diagram their places while another one is on view. What only decides how they are painted comes
 * later. Tells after each step how much is done. The view takes it over when it shows the diagram.
 */
export function* layOutAhead(
  graph: Graph,
  model: qzGraphModel,
  options: Partial<Pick<Graph, 'background' | 'hiddenTags'>>,
): Generator<number, void> {
  const steps = new LaidOutDiagram<Graph>(graph, model, options).layOut(PORTION);
  yield* wrapSteps(steps, takeStep => withIdleShapes(graph, takeStep));
}
