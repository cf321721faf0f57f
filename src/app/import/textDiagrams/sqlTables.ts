/** A column of a table in a database. */
export interface Column {
  name: string;
  type: string;
  isPrimary: boolean;
  isForeign: boolean;
}

interface Reference {
  column: string;
  table: string;
  /** The column there; without it, the primary key is meant. */
  target: string | null;
}

export interface Table {
  name: string;
  columns: Column[];
  references: Reference[];
}

/** Words, names in quotes, texts, and single signs; comments and blanks are passed over. */
const tokenPattern =
  /--[^\n]*|#[^\n]*|\/\*[\s\S]*?\*\/|\s+|("(?:[^"]|"")*"|`[^`]*`|\[[^\]]*\]|'(?:[^']|'')*'|[\p{L}\p{N}_$.]+|.)/gu;

const unquote = (name: string): string => name.replace(/^["`[]|["`\]]$/g, '');

/** Where the definition of a column's type ends. */
const columnOptions = new Set(
  'not null default primary unique references check constraint auto_increment autoincrement identity collate comment generated on key'.split(
    ' ',
  ),
);
const tableOptions = new Set('constraint primary foreign unique check key index fulltext spatial exclude'.split(' '));

/** The parts of a list up to its closing bracket, between the commas of its own level. */
function readList(tokens: string[], start: number): { parts: string[][]; end: number } {
  const parts: string[][] = [[]];
  let depth = 0;
  let i = start + 1;
  for (; i < tokens.length; i++) {
    const token = tokens[i];
    if (token === ')' && depth === 0) break;
    if (token === '(') depth++;
    if (token === ')') depth--;
    if (token === ',' && depth === 0) parts.push([]);
    else parts.at(-1)!.push(token);
  }
  return { parts: parts.filter(part => part.length), end: i };
}

/** The names in the brackets that follow a place. */
const readNames = (part: string[], from: number): string[] => {
  const start = part.indexOf('(', from);
  return start < 0 ? [] : readList(part, start).parts.map(([name]) => unquote(name));
};

const lastName = (name: string): string => unquote(name.split('.').at(-1)!);

function readReferences(part: string[], columns: string[]): Reference[] {
  const at = part.findIndex(token => token.toLowerCase() === 'references');
  if (at < 0 || !part[at + 1]) return [];
  const isQualified = part[at + 2] === '.';
  const table = lastName(part[at + (isQualified ? 3 : 1)]);
  const targets = readNames(part, at);
  return columns.map((column, i) => ({ column, table, target: targets[i] ?? null }));
}

function readColumn(part: string[], table: Table): void {
  const end = part.findIndex((token, i) => i > 0 && columnOptions.has(token.toLowerCase()));
  const type = part.slice(1, end < 0 ? undefined : end).join(' ');
  const name = unquote(part[0]);
  const words = part.map(token => token.toLowerCase());
  table.columns.push({
    name,
    type: type.replace(/ ?([(),]) ?/g, '$1'),
    isPrimary: words.includes('primary'),
    isForeign: false,
  });
  table.references.push(...readReferences(part, [name]));
}

function readTable(name: string, parts: string[][]): Table {
  const table: Table = { name, columns: [], references: [] };
  const keys: string[] = [];
  for (const part of parts) {
    const words = part.map(token => token.toLowerCase());
    // Columns have such names too, but then without a list of others.
    if (!tableOptions.has(words[0]) || !part.includes('(')) readColumn(part, table);
    else if (words.includes('primary')) keys.push(...readNames(part, words.indexOf('primary')));
    else if (words.includes('foreign')) {
      table.references.push(...readReferences(part, readNames(part, words.indexOf('foreign'))));
    }
  }
  const foreign = table.references.map(({ column }) => column);
  for (const column of table.columns) {
    column.isPrimary ||= keys.includes(column.name);
    column.isForeign = foreign.includes(column.name);
  }
  return table;
}

/** Reads the tables that "CREATE TABLE" statements define. Other statements are passed over. */
export function readSqlTables(sql: string): Table[] {
  const tokens = [...sql.matchAll(tokenPattern)].flatMap(([, token]) => (token ? [token] : []));
  const tables: Table[] = [];
  for (let i = 0; i < tokens.length; i++) {
    if (tokens[i].toLowerCase() !== 'create') continue;
    const open = tokens.indexOf('(', i);
    const head = tokens.slice(i, open).map(token => token.toLowerCase());
    if (open < 0 || !head.includes('table') || head.includes(';')) continue;
    const { parts, end } = readList(tokens, open);
    tables.push(readTable(lastName(tokens[open - 1]), parts));
    i = end;
  }
  return tables;
}
