import type { Connection, CsvSettings } from './settings';

/** Titles of columns that tell what a row is called. */
const nameTitle = /^(full|display)?[ _-]?(name|title)$|^(имя|ф\.?\s?и\.?\s?о\.?|название|наименование)$/i;

const getColumn = (rows: string[][], index: number): string[] => rows.map(row => row[index] ?? '');

/** The column that shows what the rows are: without a title that says so, the first one that is more than numbers. */
function findNameColumn(columns: string[], rows: string[][]): number {
  const named = columns.findIndex(column => nameTitle.test(column.trim()));
  if (named >= 0) return named;
  const isText = (_column: string, index: number): boolean =>
    getColumn(rows, index).some(value => /\p{L}/u.test(value));
  return Math.max(0, columns.findIndex(isText));
}

/**
 * A column in which rows name others, such as that with the managers of a staff list. At least one row is the first or the
 * last, and names none: a column with grades is none of these.
 */
function findConnection(columns: string[], rows: string[][]): Connection | null {
  for (const [to, title] of columns.entries()) {
    const keys = getColumn(rows, to);
    const known = new Set(keys);
    if (known.size < rows.length || known.has('')) continue;
    for (const [from, naming] of columns.entries()) {
      const values = getColumn(rows, from);
      const filled = values.filter(Boolean);
      const isFitting = (value: string, row: number): boolean =>
        !value || value.split(',').every(name => known.has(name) && name !== keys[row]);
      if (from === to || filled.length === 0 || filled.length === rows.length || !values.every(isFitting)) continue;
      // Several people have the same manager, but a step only leads on to others
      const isAbove = new Set(filled).size < filled.length && !filled.some(value => value.includes(','));
      return { from: naming.trim(), to: title.trim(), invert: isAbove };
    }
  }
  return null;
}

/** What a table shows that says nothing of it. */
export function guessSettings(columns: string[], rows: string[][]): Pick<CsvSettings, 'label' | 'connect'> {
  const connection = findConnection(columns, rows);
  return { label: `%${columns[findNameColumn(columns, rows)].trim()}%`, connect: connection ? [connection] : [] };
}
