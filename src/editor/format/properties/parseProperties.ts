import type { PropertyRecord } from './PropertyRecord';

const types = new Set(['bool', 'int', 'float', 'color', 'enum', 'string', 'dynamicArr', 'staticArr']);

/** Anything else would become a second key in the style. */
const isStyleKey = (value: unknown): value is string => typeof value === 'string' && /^[^;=\s]+$/.test(value);
const isPlainValue = (value: unknown): boolean => ['string', 'number', 'boolean'].includes(typeof value);
const isTextList = (value: unknown): boolean => Array.isArray(value) && value.every(entry => typeof entry === 'string');

/** The fields that a document may set, and what they must hold. */
const fields: Record<string, (value: any) => boolean> = {
  min: Number.isFinite,
  max: Number.isFinite,
  size: value => Number.isInteger(value) && value > 0 && value <= 100,
  defVal: isPlainValue,
  subType: value => types.has(value),
  subDefVal: isPlainValue,
  countProperty: isStyleKey,
  enumList: value =>
    Array.isArray(value) && value.every(entry => isPlainValue(entry?.val) && typeof entry.dispName === 'string'),
  dependentProps: value => Array.isArray(value) && value.every(isStyleKey),
  dependentPropsDefVal: isTextList,
};

function toRecord(entry: any): PropertyRecord | null {
  if (!isStyleKey(entry?.name) || !types.has(entry.type)) return null;
  const dispName = typeof entry.dispName === 'string' ? entry.dispName : entry.name;
  const record: PropertyRecord = { name: entry.name, dispName, type: entry.type };
  for (const [name, isValid] of Object.entries(fields)) {
    if (Object.hasOwn(entry, name) && isValid(entry[name])) record[name] = entry[name];
  }
  return record.type === 'enum' && !record.enumList ? null : record;
}

/** The properties that a cell brings along as JSON. What isn't one is left out. */
export function parseProperties(json: string): PropertyRecord[] {
  try {
    const entries: unknown = JSON.parse(json);
    return Array.isArray(entries) ? entries.map(toRecord).filter(record => record !== null) : [];
  } catch {
    return [];
  }
}
