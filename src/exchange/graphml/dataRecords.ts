import type { qzCell } from '../../core/model/qzCell';

/** What an element of the document holds: attributes and children by their names. */
export interface DataRecord {
  [member: string]: DataValue | undefined;
}
export type DataValue = string | DataRecord | DataValue[];

/** The names come from the document, so a record has no members of its own that one could hit. */
export const createRecord = (members: DataRecord = {}): DataRecord => Object.assign(Object.create(null), members);

export const isRecord = (value: unknown): value is DataRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A member that stands there once or several times. */
export const toRecords = (value: DataValue | undefined): DataRecord[] =>
  (Array.isArray(value) ? value : [value]).filter(isRecord);

/** Walks the members that a path with dots names. Names may hold dots themselves. */
export function findMember(record: DataRecord, path: string): DataValue | undefined {
  let value: DataValue | undefined = record;
  for (const name of path.split('.')) value = isRecord(value) ? value[name] : undefined;
  return value ?? record[path];
}

export const findText = (record: DataRecord | undefined, path: string): string | undefined => {
  const value = record && findMember(record, path);
  return typeof value === 'string' ? value : undefined;
};

export const findRecord = (record: DataRecord | undefined, path: string): DataRecord | undefined => {
  const value = record && findMember(record, path);
  return isRecord(value) ? value : undefined;
};

/** A number of the document, or the fallback where there is none. */
export const toNumber = (text: unknown, fallback = 0): number => {
  const value = Number.parseFloat(String(text));
  return Number.isFinite(value) ? value : fallback;
};

/** The style of a cell while it is being put together. A value may bring further keys, behind a ";". */
export type CellStyle = Record<string, string | number | undefined>;

/** Text of the document as it can stand in a style, where ";" ends a value. */
export const toStyleValue = (text: string): string => text.replaceAll(';', '');

export interface KeyEntry {
  key?: string;
  keyObj?: DataRecord;
}
export type KeyEntries = Map<string, KeyEntry>;

export interface PortRecord {
  pos?: { x: string; y: string };
}

export interface NodeEntry {
  node: qzCell;
  ports?: Map<string, PortRecord>;
}

/** The edges of one graph element. They wait until all nodes are there. */
export interface EdgeGroup {
  edges: Element[];
  parent: qzCell;
  dx: number;
  dy: number;
}

export interface PathPoint {
  x: number;
  y: number;
}
