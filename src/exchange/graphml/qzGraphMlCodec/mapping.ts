/*
 * Translates records of the document into style entries, guided by tables that pair member paths
 * with targets. mapObject walks a table and passes each value it finds to mapValue, which writes
 * text to the style or goes back into mapObject or mapArray for nested data. The style map is
 * changed in place throughout, so later writes win, and styleMap2Str finally makes it the text
 * that a cell holds.
 */
import { extend, feature } from '../../../core/compose';
import { type CellStyle, type DataRecord, type DataValue, findMember, isRecord, toStyleValue } from '../dataRecords';
import type { Conversion, MappingTable, MappingTarget } from '../tables/mappingTypes';
import { qzGraphMlArrowsMap } from '../tables/qzGraphMlArrowsMap';
import { qzGraphMlShapesMap } from '../tables/qzGraphMlShapesMap';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/**
 * Names come from the document, so one like "constructor" must not find what objects inherit.
 */
const getOwn = <T>(table: Readonly<Record<string, T>>, name: string): T | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined;

/** The document has the opacity in front, styles have it at the end. */
const toColor = (value: string): string => {
  if (value === 'TRANSPARENT') return 'none';
  // For example, #80FF0000 becomes #FF000080.
  return value.length === 9 && value.startsWith('#') ? `#${value.slice(3)}${value.slice(1, 3)}` : value.toLowerCase();
};

/**
 * The result undefined means that the style keeps what it has, as for an unknown shape or a number
 * that can't be read.
 */
const convert = (value: string, conversion: Conversion): string | number | undefined => {
  const lower = value.toLowerCase();
  switch (conversion.mod) {
    case 'color':
      return toColor(value);
    case 'shape':
      return getOwn(qzGraphMlShapesMap.shapes, lower);
    case 'bpmnOutline':
    case 'bpmnSymbol':
      return getOwn(qzGraphMlShapesMap[conversion.mod], lower);
    case 'bool':
      return value === 'true' ? '1' : '0';
    case 'scale': {
      // With a scale of 1.5, "2" gives 3 and "abc" gives undefined.
      const number = Number.parseFloat(value) * conversion.scale;
      return Number.isFinite(number) ? number : undefined;
    }
    case 'arrow':
      // Arrow texts hold "xyz" where the end of the edge belongs: for the key startArrow it is
      // replaced by "start".
      return getOwn(qzGraphMlArrowsMap, value)?.replaceAll('xyz', conversion.key.replace('Arrow', ''));
  }
};

const mapping = feature<qzGraphMlCodec>()({
  /** Adds what a record says to a style. */
  mapObject(record: DataRecord, table: MappingTable, style: CellStyle): void {
    // Defaults come first so that values of the record replace them. They also replace entries
    // that the style already had.
    Object.assign(style, table.defaults);
    for (const [path, target] of Object.entries(table)) {
      const value = path === 'defaults' ? undefined : findMember(record, path);
      if (value !== undefined) this.mapValue(value, target as MappingTarget, style);
    }
  },

  mapValue(value: DataValue, target: MappingTarget, style: CellStyle): void {
    if (typeof value !== 'string') {
      // Conversions, functions and plain keys work on text alone, so nested data for them is
      // dropped.
      if (typeof target !== 'object' || 'mod' in target) return;
      const isProperty = isRecord(value) && value['name'] !== undefined && value['value'] !== undefined;
      if (Array.isArray(value)) this.mapArray(value, target, style);
      else if (isProperty) this.mapArray([value], target, style);
      else this.mapObject(value, target, style);
    } else if (typeof target === 'function') {
      // Functions get the text as it stands, before toStyleValue, and may write several entries.
      target(value, style);
    } else {
      const text = toStyleValue(value);
      const isKey = typeof target === 'string';
      const result = isKey ? text.toLowerCase() : convert(text, target as Conversion);
      if (result !== undefined) style[isKey ? target : (target as Conversion).key] = result;
    }
  },

  /** Adds what a list of properties, with names and values, says to a style. */
  mapArray(list: DataValue[], table: MappingTable, style: CellStyle): void {
    // Unlike mapObject this goes by the names in the list and doesn't apply the table's defaults.
    for (const item of list) {
      const { name, value } = isRecord(item) ? item : {};
      if (typeof name !== 'string' || value === undefined) continue;
      const target = getOwn(table, name);
      if (target) this.mapValue(value, target as MappingTarget, style);
    }
  },

  styleMap2Str(style: CellStyle): string {
    // Values are written unescaped, so one may carry further entries: the shape "note;size=14"
    // with html 1 becomes shape=note;size=14;html=1.
    const entries = Object.entries(style).filter(([, value]) => value !== undefined);
    return entries.map(([key, value]) => `${key}=${value}`).join(';');
  },
});

type Mapping = typeof mapping;
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Mapping {}
}
extend(qzGraphMlCodec, mapping);
