import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { CustomProperty } from '../../../core/shape/qzShape';
import { getKnownShape } from '../../graph/styles/stateTests';
import { Editor } from '../../ui/Editor';
import type { PropertyRecord, PropertySet } from '../properties/PropertyRecord';
import { parseProperties } from '../properties/parseProperties';
import { StyleFormatPanel } from './StyleFormatPanel';

const none: CustomProperty[] = [];

/** The records of a shape class and those of its kind of cell: one list for each pair, so that lists can be compared. */
const lists = new WeakMap<readonly CustomProperty[], Map<readonly PropertyRecord[], PropertyRecord[]>>();

function join(own: CustomProperty[], common: PropertyRecord[]): PropertyRecord[] {
  const joined = lists.get(own) ?? new Map<readonly PropertyRecord[], PropertyRecord[]>();
  const list = joined.get(common) ?? [...own, ...common];
  lists.set(own, joined.set(common, list));
  return list;
}

function merge(set: PropertySet, records: PropertyRecord[], addAll: boolean): void {
  if (addAll) {
    for (const record of records) set.set(record.name, record);
    return;
  }
  for (const [name, { type }] of set) {
    if (!records.some(record => record.name === name && record.type === type)) set.delete(name);
  }
}

const commonProperties = feature<StyleFormatPanel>()({
  /** Adds what the selected cells have in common beyond the sections above. */
  addCommonProperties(): void {
    if (!Editor.enableCustomProperties) return;
    const set = this.collectProperties();
    if (set.size > 0) this.container.append(this.addProperties(this.createPanel(), set, this.selection));
  },

  /** Cells of the same kind change nothing after the first one, so only new kinds are compared. */
  collectProperties(): PropertySet {
    const { vertices, edges } = this.selection;
    const set: PropertySet = new Map();
    const known = new Set<unknown>();
    for (const cell of vertices.length > 0 ? [...vertices, ...edges] : edges) {
      const isFirst = known.size === 0;
      const hasOwn = !!cell.getAttribute('customProperties');
      const records = this.getShapeProperties(cell);
      if (!isFirst && known.has(records) && !hasOwn) continue;
      known.add(records);
      this.findCommonProperties(cell, set, isFirst);
      if (set.size === 0) break;
    }
    return set;
  },

  /** Null for cells that aren't shown. */
  getShapeProperties(cell: qzCell): PropertyRecord[] | null {
    const { view, model } = this.editorUi.editor.graph;
    const state = view.getState(cell);
    const shape = state && getKnownShape(state);
    if (!shape) return null;
    return join(
      shape.customProperties ?? none,
      model.isEdge(cell) ? Editor.commonEdgeProperties : Editor.commonVertexProperties,
    );
  },

  /** Adds all properties of a cell to the set, or leaves in it only those that the cell has too. */
  findCommonProperties(cell: qzCell, set: PropertySet | null, addAll: boolean): void {
    if (!set) return;
    const records = this.getShapeProperties(cell) ?? [];
    const own = parseProperties(cell.getAttribute('customProperties') ?? '[]');
    if (records.length + own.length > 0) merge(set, [...records, ...own], addAll);
  },
});

type CommonProperties = typeof commonProperties;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends CommonProperties {}
}
extend(StyleFormatPanel, commonProperties);
