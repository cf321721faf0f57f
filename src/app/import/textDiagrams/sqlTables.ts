import { readStatements } from './sqlStatements';

/** A column of a table in a database. */
export interface Column {
  name: string;
  type: string;
  isPrimary: boolean;
  isForeign: boolean;
}

/** The schema is empty where it is the one that tables have by default. */
export interface TableName {
  schema: string;
  name: string;
}

interface Reference {
  column: string;
  table: TableName;
  /** The column there; without it, the primary key is meant. */
  target: string | null;
}

export interface Table extends TableName {
  columns: Column[];
  references: Reference[];
}

/** Where the definition of a column's type ends. */
const columnOptions = new Set(
  (
    'not null default primary unique references check constraint auto_increment autoincrement identity collate comment ' +
    'generated on key charset as sparse rowguidcol virtual stored visible invisible'
  ).split(' '),
);
const tableOptions = new Set(
  'constraint primary foreign unique check key index fulltext spatial exclude period'.split(' '),
);
const tableKinds = new Set('global local temporary temp unlogged foreign external'.split(' '));
const defaultSchemas = new Set(['', 'dbo', 'public']);

const lower = (text = ''): string => text.toLowerCase();
const isSame = (a: string, b: string): boolean => lower(a) === lower(b);
const unquote = (name = ''): string =>
  /^["`[]./.test(name) ? name.slice(1, -1).replaceAll('""', '"').replaceAll('``', '`') : name;

/** The table that a name stands for. One without a schema can be in any. */
export const findTable = (tables: Table[], { schema, name }: TableName): Table | undefined => {
  const found = tables.filter(table => isSame(table.name, name));
  return found.find(table => isSame(table.schema, schema)) ?? found[0];
};

/** The parts of a list up to its closing bracket, between the commas of its own level. */
function readList(tokens: string[], start: number): string[][] {
  const parts: string[][] = [[]];
  let depth = 0;
  for (const token of tokens.slice(start + 1)) {
    if (token === ')' && depth === 0) break;
    if (token === '(') depth++;
    if (token === ')') depth--;
    if (token === ',' && depth === 0) parts.push([]);
    else parts.at(-1)!.push(token);
  }
  return parts.filter(part => part.length);
}

/** The names in the brackets that follow a place. */
const readNames = (part: string[], from: number): string[] => {
  const start = part.indexOf('(', from);
  return start < 0 ? [] : readList(part, start).map(([name]) => unquote(name));
};

/** A name with what stands before it, such as that of the database. `end` is the token behind it. */
function readTableName(tokens: string[], start: number): TableName & { end: number } {
  const parts = [unquote(tokens[start])];
  let end = start + 1;
  for (; tokens[end] === '.'; end += 2) parts.push(unquote(tokens[end + 1]));
  const schema = parts.at(-2) ?? '';
  return { schema: defaultSchemas.has(lower(schema)) ? '' : schema, name: parts.at(-1)!, end };
}

function readReferences(part: string[], columns: string[]): Reference[] {
  const at = part.findIndex(token => lower(token) === 'references');
  if (at < 0 || !part[at + 1]) return [];
  const { schema, name, end } = readTableName(part, at + 1);
  const targets = part[end] === '(' ? readNames(part, end) : [];
  return columns.map((column, i) => ({ column, table: { schema, name }, target: targets[i] ?? null }));
}

/** The type as people write it: only dots and brackets of their own stand without blanks around them. */
const joinType = (tokens: string[]): string =>
  tokens
    .map(token => token.replace(/^\[(.+)\]$/, '$1'))
    .join(' ')
    .replace(/ ?([.(,]) ?| (?=\)|\[\])/g, '$1');

function readColumn(part: string[], table: Table): void {
  const words = part.map(lower);
  const end = words.findIndex(
    (word, i) => i > 0 && (columnOptions.has(word) || (word === 'character' && words[i + 1] === 'set')),
  );
  const name = unquote(part[0]);
  table.columns.push({
    name,
    type: joinType(part.slice(1, end < 0 ? undefined : end)),
    isPrimary: words.includes('primary'),
    isForeign: false,
  });
  table.references.push(...readReferences(part, [name]));
}

/** Reads a key of a table, which can have several columns. */
function readKey(part: string[], table: Table): void {
  const words = part.map(lower);
  if (words.includes('foreign')) {
    table.references.push(...readReferences(part, readNames(part, words.indexOf('foreign'))));
  } else if (words.includes('primary')) {
    const keys = readNames(part, words.indexOf('primary'));
    for (const column of table.columns) column.isPrimary ||= keys.some(key => isSame(key, column.name));
  }
}

/** Columns can have the names of options, but then a type follows, with nothing or numbers in its brackets. */
const isOption = (part: string[]): boolean => {
  const [first = ''] = readNames(part, 0);
  return tableOptions.has(lower(part[0])) && part.includes('(') && !/^\d/.test(first);
};

/** `start` is the bracket before the first column. */
function readTable({ schema, name }: TableName, tokens: string[], start: number): Table {
  const table: Table = { schema, name, columns: [], references: [] };
  const parts = readList(tokens, start).filter(([word]) => lower(word) !== 'like');
  const options = parts.filter(isOption);
  for (const part of parts) if (!options.includes(part)) readColumn(part, table);
  for (const part of options) readKey(part, table);
  return table;
}

/** Reads the keys that a dump adds once all tables are there. */
function changeTable(tokens: string[], tables: Table[]): void {
  const words = tokens.map(lower);
  let start = 2;
  if (words[start] === 'if') start += 2;
  if (words[start] === 'only') start++;
  const { end, ...name } = readTableName(tokens, start);
  const table = findTable(tables, name);
  if (!table) return;
  for (const part of readList(tokens, end - 1)) readKey(part, table);
}

/**
 * Reads tables with their keys as PostgreSQL, MySQL, SQL Server and their tools write them. Statements about other
 * things are passed over.
 */
export function readSqlTables(sql: string): Table[] {
  const tables: Table[] = [];
  for (const tokens of readStatements(sql)) {
    const words = tokens.slice(0, 8).map(lower);
    const at = words.indexOf('table');
    if (words[0] === 'alter' && at === 1) changeTable(tokens, tables);
    if (words[0] !== 'create' || at < 0 || !words.slice(1, at).every(word => tableKinds.has(word))) continue;
    const { end, ...name } = readTableName(tokens, at + (words[at + 1] === 'if' ? 4 : 1));
    if (tokens[end] === '(') tables.push(readTable(name, tokens, end));
  }
  for (const { columns, references } of tables) {
    for (const column of columns) column.isForeign = references.some(key => isSame(key.column, column.name));
  }
  return tables;
}
