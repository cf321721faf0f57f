import { parseMySQLForeignKey, parseSQLServerForeignKey, parseSQLServerName } from './foreignKeys';
import type { ForeignKeyModel, PrimaryKeyModel, PropertyModel, TableModel } from './models';

/** Texts and names in quotes, which may hold anything, and comments. */
const token = /--[^\n]*|\/\*[\s\S]*?\*\/|'(?:[^']|'')*'|`[^`]*`|"[^"]*"|\[[^\]]*\]/g;
const name = '(?:`[^`]*`|"[^"]*"|\\[[^\\]]*\\]|[^\\s(),.`"[\\]]+)';
const names = `${name}(?:\\s*\\.\\s*${name})*`;

const tableStart = new RegExp(
  `^create\\s+(?:(?:global|local|temporary|temp)\\s+)*table\\s+(?:if\\s+not\\s+exists\\s+)?(${names})\\s*\\(`,
  'i',
);
const columnStart = new RegExp(`^(${name})(?:\\s|$)`);
const reference = new RegExp(`\\breferences\\s+(${names})\\s*(?:\\(([^)]*)\\))?`, 'i');
/** Parts of a definition that are no columns. */
const otherPart = /^(?:constraint|primary|unique|key|index|fulltext|spatial|check|foreign|exclude|period|like)\b/i;

/** Splits at a separator outside of quotes and brackets. */
function split(text: string, separator: string): string[] {
  const parts: string[] = [];
  let depth = 0;
  let start = 0;
  // Same positions, but nothing in quotes that could be taken for a bracket
  const plain = text.replace(token, quoted => '_'.repeat(quoted.length));
  for (let i = 0; i < plain.length; i++) {
    if (plain[i] === '(') depth++;
    else if (plain[i] === ')') depth--;
    else if (plain[i] === separator && depth <= 0) {
      parts.push(text.slice(start, i));
      start = i + 1;
    }
  }
  return [...parts, text.slice(start)].map(part => part.trim()).filter(Boolean);
}

/** What stands between the bracket at a position and the one that closes it. */
function getBracket(text: string, start: number): string {
  const plain = text.replace(token, quoted => '_'.repeat(quoted.length));
  let depth = 0;
  for (let i = start; i < plain.length; i++) {
    if (plain[i] === '(') depth++;
    else if (plain[i] === ')' && --depth === 0) return text.slice(start + 1, i);
  }
  return text.slice(start + 1);
}

const unquote = (text: string): string => parseSQLServerName(text.trim().replace(/[`"]/g, ''));

/** The form in which the readers of foreign keys know a clause: keywords in capitals and single blanks. */
const normalize = (clause: string): string =>
  clause
    .replace(/\s+/g, ' ')
    .replace(/\b(?:alter table|with|foreign key|references)\b/gi, keyword => keyword.toUpperCase());

interface Schema {
  tableList: TableModel[];
  primaryKeyList: PrimaryKeyModel[];
  foreignKeyList: ForeignKeyModel[];
}

const createProperty = (column: string, table: string): PropertyModel => ({
  Name: column,
  TableName: table,
  ForeignKey: [],
  IsForeignKey: false,
  IsPrimaryKey: false,
});

function readTable(statement: string, tableName: string, start: number, schema: Schema): void {
  const table: TableModel = { Name: unquote(tableName), Properties: [] };
  schema.tableList.push(table);
  const addPrimaryKey = (column: string): void => {
    schema.primaryKeyList.push({ PrimaryKeyTableName: table.Name, PrimaryKeyName: column });
  };
  const addForeignKey = (column: string, part: string): void => {
    const [, otherTable, otherColumns = ''] = reference.exec(part) ?? [];
    if (!otherTable) return;
    const target = `REFERENCES ${unquote(otherTable)}(${split(otherColumns, ',').map(unquote).join(',')})`;
    schema.foreignKeyList.push(...parseMySQLForeignKey(`FOREIGN KEY (${column}) ${target}`, table.Name));
  };

  for (const part of split(getBracket(statement, start), ',')) {
    const plain = part.replace(token, quoted => '_'.repeat(quoted.length));
    if (otherPart.test(part)) {
      const key = /\b(primary|foreign)\s+key\b[^(]*\(/i.exec(plain);
      if (!key) continue;
      const columns = split(getBracket(part, key.index + key[0].length - 1), ',').map(column =>
        unquote(column.replace(/\s+(?:asc|desc)$/i, '')),
      );
      if (key[1].toLowerCase() === 'primary') columns.forEach(addPrimaryKey);
      else addForeignKey(columns.join(','), part);
      continue;
    }
    const column = columnStart.exec(part)?.[1];
    if (!column) continue;
    table.Properties.push(createProperty(unquote(column), table.Name));
    if (/\bprimary\s+key\b/i.test(plain)) addPrimaryKey(unquote(column));
    addForeignKey(unquote(column), part);
  }
}

/** Marks the columns that are keys. */
function markKeys({ tableList, primaryKeyList, foreignKeyList }: Schema): void {
  const findColumns = (table: string, column: string): PropertyModel[] =>
    tableList
      .filter(({ Name }) => Name === table)
      .flatMap(({ Properties }) => Properties.filter(({ Name }) => Name === column));
  for (const { PrimaryKeyTableName, PrimaryKeyName } of primaryKeyList) {
    for (const property of findColumns(PrimaryKeyTableName, PrimaryKeyName)) property.IsPrimaryKey = true;
  }
  for (const key of foreignKeyList) {
    for (const property of [
      ...findColumns(key.ReferencesTableName, key.ReferencesPropertyName),
      ...findColumns(key.PrimaryKeyTableName, key.PrimaryKeyName),
    ]) {
      property.IsForeignKey = true;
      property.ForeignKey.push(key);
    }
  }
}

/** Reads definitions of tables as MySQL and SQL Server write them. Everything else is passed over. */
export function parseSql(text: string): TableModel[] {
  const schema: Schema = { tableList: [], primaryKeyList: [], foreignKeyList: [] };
  const code = text
    .replace(token, part => (/^(?:--|\/\*)/.test(part) ? ' ' : part))
    .replace(/^\s*(?:#.*|go\s*)$/gim, ';')
    // Scripts may leave out the semicolons
    .replace(/^\s*(?=(?:create|alter)\s+table\b)/gim, ';');
  for (const statement of split(code, ';')) {
    const table = tableStart.exec(statement);
    if (table) readTable(statement, table[1], table[0].length - 1, schema);
    else if (/^alter\s+table\b/i.test(statement)) {
      schema.foreignKeyList.push(...(parseSQLServerForeignKey(normalize(statement)) ?? []));
    }
  }
  markKeys(schema);
  return schema.tableList;
}
