import { qzResources } from '../../../core/util/qzResources';
import type { ColumnUse, CsvSettings } from './settings';

/** The names that columns have as properties, without the blanks and signs that placeholders can't have. */
export function toPropertyNames(columns: string[]): string[] {
  const used = new Set<string>();
  return columns.map((column, index) => {
    const plain = column.trim().replace(/[^\p{L}\p{N}_.-]+/gu, '_') || `column${index + 1}`;
    const base = /^[\p{L}_]/u.test(plain) ? plain : `_${plain}`;
    let name = base;
    for (let i = 2; used.has(name); i++) name = `${base}_${i}`;
    used.add(name);
    return name;
  });
}

/** The settings with the names of the properties in place of those of the columns. */
function renameColumns(settings: CsvSettings, columns: string[], names: string[]): CsvSettings {
  const renamed = columns.map((column, i) => [column.trim(), names[i]]).filter(([column, name]) => column !== name);
  const inText = (text: string): string =>
    renamed.reduce((result, [column, name]) => result.replaceAll(`%${column}%`, `%${name}%`), text);
  const inTexts = <T>(value: T): T => {
    if (typeof value === 'string') return inText(value) as T;
    if (Array.isArray(value)) return value.map(inTexts) as T;
    if (typeof value !== 'object' || value === null) return value;
    return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, inTexts(member)])) as T;
  };
  const rename = <T extends string | null | undefined>(column: T): T =>
    (renamed.find(([from]) => from === column)?.[1] as T) ?? column;
  const adapted = inTexts(settings);
  return {
    ...adapted,
    stylecolumn: rename(adapted.stylecolumn),
    connect: adapted.connect.map(connection => ({
      ...connection,
      from: rename(connection.from),
      to: rename(connection.to),
      fromlabel: rename(connection.fromlabel),
      tolabel: rename(connection.tolabel),
    })),
  };
}

/**
 * The settings for a table with these columns, whose properties have the names `names`. They may write the columns in other
 * capitals. Without a column for colours there are none, but a missing one for labels or connections means that the settings
 * are those of another table. `isVariable` tells what else can be a placeholder.
 */
export function fitToColumns(
  settings: CsvSettings,
  columnUses: ColumnUse[],
  columns: string[],
  names: string[],
  isVariable: (name: string) => boolean,
): CsvSettings {
  const titles = columns.map(column => column.trim());
  const known = new Set([...titles, ...names, ...Object.keys(settings.vars)]);
  const plain = titles.map(title => title.toLowerCase());
  const [written, meant] = [[...titles], [...names]];
  let { style } = settings;
  for (const { name, line, isOptional } of columnUses.filter(use => !known.has(use.name))) {
    const index = plain.indexOf(name.toLowerCase());
    if (index >= 0) {
      written.push(name);
      meant.push(names[index]);
    } else if (!isVariable(name)) {
      if (!isOptional) throw new Error(qzResources.get('unknownCsvColumn', [line, name]));
      const entries = style.split(';');
      style = entries.filter(entry => !entry.includes(`%${name}%`)).join(';');
    }
  }
  return renameColumns({ ...settings, style }, written, meant);
}
