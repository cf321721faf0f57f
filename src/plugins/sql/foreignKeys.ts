import type { ForeignKeyModel } from './models';

/** Both ends of a foreign key. */
type Pair = [ForeignKeyModel, ForeignKeyModel];

const createPair = (table: string, column: string, otherTable: string, otherColumn: string): Pair => [
  {
    PrimaryKeyName: column,
    PrimaryKeyTableName: table,
    ReferencesPropertyName: otherColumn,
    ReferencesTableName: otherTable,
    IsDestination: true,
  },
  {
    PrimaryKeyName: otherColumn,
    PrimaryKeyTableName: otherTable,
    ReferencesPropertyName: column,
    ReferencesTableName: table,
    IsDestination: false,
  },
];

/** The texts before the first bracket and in it. */
function splitReference(text: string): [table: string, column: string] {
  const [, table = '', column = ''] = /^([^(]*)\(([^)]*)/.exec(text.replace('REFERENCES ', '')) ?? [];
  return [table, column];
}

/** Reads `FOREIGN KEY (column) REFERENCES table(column)` in the definition of a table. */
export function parseMySQLForeignKey(text: string, table: string): Pair {
  const split = Math.max(0, text.toLowerCase().indexOf('references'));
  const column = text.slice(0, split).replace('FOREIGN KEY (', '').replace(')', '').replace(' ', '');
  const [otherTable, otherColumn] = splitReference(text.slice(split));
  return createPair(table, column, otherTable, otherColumn);
}

/** The name without brackets and without the schema that all have. */
export function parseSQLServerName(text: string, isColumn = false): string {
  let name = text.replace('[dbo].[', '').replace('](', '').replace('].[', '.').replace('[', '');
  if (isColumn) [name] = name.split(']');
  else name = name.replace(' [', '').replace('] ', '');
  for (const end of [']', ')', '(']) if (name.endsWith(end)) name = name.slice(0, -1);
  return name.replace(' ', '');
}

/** Reads `ALTER TABLE table WITH … FOREIGN KEY(column) REFERENCES table (column)`; null for other changes of tables. */
export function parseSQLServerForeignKey(text: string): Pair | null {
  const lower = text.toLowerCase();
  const split = lower.indexOf('references');
  const end = text.indexOf('WITH');
  const start = lower.search(/foreign key ?\(/);
  if (split < 0 || end < 0 || start < 0) return null;
  const table = text.slice(0, end).replace('ALTER TABLE ', '');
  const column = text
    .slice(start, split)
    .replace(/FOREIGN KEY ?\(/, '')
    .replace(')', '');
  const [otherTable, otherColumn] = splitReference(text.slice(split));
  if (!table.trim() || !column.trim()) return null;
  return createPair(
    parseSQLServerName(table),
    parseSQLServerName(column, true),
    parseSQLServerName(otherTable),
    parseSQLServerName(otherColumn, true),
  );
}
