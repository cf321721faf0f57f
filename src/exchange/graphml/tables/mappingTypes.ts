import type { CellStyle } from '../dataRecords';

export type Conversion =
  | { key: string; mod: 'color' | 'shape' | 'bpmnOutline' | 'bpmnSymbol' | 'bool' | 'arrow' }
  | { key: string; mod: 'scale'; scale: number };

/** What becomes of a member: a style key, a conversion, an operation, or the table for the members of a record. */
export type MappingTarget = string | Conversion | ((value: string, style: CellStyle) => void) | MappingTable;

/** Members of a record, by their paths, and the style keys that they set. */
export interface MappingTable {
  /** Set before anything else. */
  defaults?: CellStyle;
  [path: string]: MappingTarget | CellStyle | undefined;
}
