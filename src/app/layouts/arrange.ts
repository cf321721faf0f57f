import { qzLooseEdgesLayout } from '../../core/layout/qzLooseEdgesLayout';
import { transaction } from '../../core/model/transaction';
import type { Graph } from '../../editor/graph';
import { createArrangement, layoutGroups } from '../../editor/ui/Menus/arrangingMenus';

/** The layouts of the menu by their names. */
export const namedLayouts = Object.assign({}, ...layoutGroups) as (typeof layoutGroups)[number];

/**
 * Lays out all of a diagram with one of the layouts of the menu, with other values for some of its fields. `settle` may still
 * move shapes before lines find out which bends they need.
 */
export function arrange(graph: Graph, name: string, fields: object = {}, settle?: () => void): void {
  const steps = createArrangement(graph, namedLayouts[name], fields);
  transaction(graph.model, () => {
    for (const step of steps) {
      if (step instanceof qzLooseEdgesLayout) settle?.();
      step.execute(graph.getDefaultParent(), null);
    }
  });
}
