import { extend, feature } from '../../core/compose';
import type { FormerCells } from '../../core/model/FormerCells';
import { Graph } from './Graph';

type DiagramRule = (graph: Graph, former: FormerCells) => void;

const diagramRules: DiagramRule[] = [];

/**
 * Adds a rule that all diagrams keep, whoever changes them: "messages stay level". It runs for most edits, and for each
 * step of a drag. So it has to find out quickly that it has nothing to do.
 */
export const addRule = (rule: DiagramRule): void => {
  diagramRules.push(rule);
};

const rules = feature<Graph>()({
  initRules(): void {
    this.model.rules = diagramRules.map(rule => former => rule(this, former));
  },
});

type Rules = typeof rules;
declare module './Graph' {
  interface Graph extends Rules {}
}
extend(Graph, rules);
