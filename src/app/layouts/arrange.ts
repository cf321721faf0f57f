import { transaction } from '../../core/model/transaction';
import type { Graph } from '../../editor/graph';
import { createArrangement, layoutGroups } from '../../editor/ui/Menus/arrangingMenus';

/** The layouts of the menu by their names. */
export const namedLayouts = Object.assign({}, ...layoutGroups) as (typeof layoutGroups)[number];

/** Lays out all of a diagram with one of the layouts of the menu, with other values for some of its fields. */
export function arrange(graph: Graph, name: string, fields: object = {}): void {
  const steps = createArrangement(graph, namedLayouts[name], fields);
  transaction(graph.model, () => {
    for (const step of steps) step.execute(graph.getDefaultParent(), null);
  });
}
