/*
 * Lists which members of an edge set which style keys, in one table for graphics records and one
 * for style objects. Both share the conversions for the two arrows and start without arrows, so an
 * edge that names none is drawn plain. The second table takes its line properties from
 * `strokeMapping`, as nodes do, so a change there affects both.
 */
import { setDashes } from './dashes';
import type { MappingTable } from './mappingTypes';
import { strokeMapping } from './nodeMappings';

const source = { key: 'startArrow', mod: 'arrow' } as const;
const target = { key: 'endArrow', mod: 'arrow' } as const;

/** Edges with a graphics record. */
export const graphicsEdge: MappingTable = {
  defaults: { html: 1, rounded: 0, startArrow: 'none', endArrow: 'none' },
  'y:LineStyle': { color: 'strokeColor', width: 'strokeWidth', type: setDashes },
  'y:Arrows': { source, target },
  'y:BendStyle.smoothed': { key: 'rounded', mod: 'bool' },
  configuration: (value, style) => {
    if (value === 'com.yworks.edge.framed') style['shape'] = 'link';
  },
};

/** Edges with a style object. */
export const styledEdge: MappingTable = {
  defaults: { html: 1, rounded: 0, startArrow: 'none', endArrow: 'none' },
  ...strokeMapping,
  sourceArrow: source,
  'sourceArrow.type': source,
  SourceArrow: source,
  'SourceArrow.Type': source,
  targetArrow: target,
  'targetArrow.type': target,
  TargetArrow: target,
  'TargetArrow.Type': target,
  // Only switches rounding on; the length itself is not kept. Text that is no number gives `NaN`,
  // which fails the comparison.
  smoothingLength: (value, style) => {
    if (Number.parseFloat(value) > 0) style['rounded'] = 1;
  },
};
