import { createRecord, type DataRecord, type DataValue, isRecord } from './dataRecords';

/** Style objects nest a few levels: a style, its stroke, the fill of that, a colour. */
const MAX_DEPTH = 5;

/**
 * Properties whose values are objects hold these under the names of their classes. Tables of properties are shorter
 * without: `{ stroke: { 'a:Stroke': { fill } } }` gives `{ stroke: { fill } }`.
 */
const unwrap = (value: DataValue, depth: number): DataValue => {
  // Tables are read as they stand.
  if (!isRecord(value) || value['y:Table'] || depth > MAX_DEPTH) return value;
  const members = Object.entries(value).filter(([, member]) => member !== undefined) as [string, DataValue][];
  const [first] = members;
  if (members.length === 1 && /^\w+:/.test(first[0])) return unwrap(first[1], depth + 1);
  return createRecord(Object.fromEntries(members.map(([name, member]) => [name, unwrap(member, depth + 1)])));
};

/** The style object in the data of an element, with the name of its class. */
export function findStyleObject(data: DataRecord | undefined): { name: string; record: DataRecord } | undefined {
  const entry = Object.entries(data ?? {}).find(([, value]) => isRecord(value));
  if (!entry) return undefined;
  const record = createRecord();
  for (const [name, value] of Object.entries(entry[1] as DataRecord)) {
    if (value !== undefined) record[name] = unwrap(value, 0);
  }
  return { name: entry[0].slice(entry[0].indexOf(':') + 1), record };
}
