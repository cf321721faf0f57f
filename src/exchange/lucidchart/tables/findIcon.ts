import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';

/** "ComputeEngineBlock2" gives "compute_engine". */
export const toIconName = (name: string): string =>
  name
    .replace(/(?:Block)?(?:V?\d+)?$/, '')
    .replace(/([a-z\d])([A-Z])/g, '$1_$2')
    .toLowerCase();

const join = (name: string): string => name.replaceAll('_', '').toLowerCase();

/** The icons of each set, by their joined names. */
const icons = new Map<string, Map<string, string>>();

function getIcons(set: string): Map<string, string> {
  const known = icons.get(set);
  if (known) return known;
  const prefix = `qzgraph.${set}.`;
  // Loads the set
  qzStencilRegistry.getStencil(`${prefix}any`);
  const names = [...Object.keys(qzStencilRegistry.stencils), ...Object.keys(qzCellRenderer.defaultShapes)]
    .filter(name => name.startsWith(prefix))
    .map(name => name.slice(prefix.length));
  const found = new Map(names.map(name => [join(name), name]));
  // A set that couldn't be loaded may be there next time
  if (found.size) icons.set(set, found);
  return found;
}

/** The icon that a class names. "BigQuery" is "bigquery" in some sets and "big_query" in others. */
export const findIcon = (set: string, className: string): string | undefined =>
  getIcons(set).get(join(toIconName(className)));
