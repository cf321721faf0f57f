/*
 * Turns SQL table definitions into table models whose columns carry their foreign keys. Tables and
 * columns are built first, without links; a second pass over the references then resolves each one
 * and writes it into the finished columns. Because of that order a table can refer to one that is
 * defined after it.
 */
import { findTable, readSqlTables, type TableName } from '../../app/import/textDiagrams/sqlTables';
import type { ForeignKeyModel, PropertyModel, TableModel } from './models';

/**
 * Without a schema only the name is left: dbo and users give dbo.users, users alone stays users.
 */
const toText = ({ schema, name }: TableName): string => [schema, name].filter(Boolean).join('.');

/** Both ends of a foreign key. */
const createPair = (
  table: string,
  column: string,
  otherTable: string,
  otherColumn: string,
): [ForeignKeyModel, ForeignKeyModel] => [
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

/** Reads definitions of tables, with what their columns are linked with. */
export function parseSql(text: string): TableModel[] {
  const tables = readSqlTables(text);
  const models = tables.map(table => ({
    Name: toText(table),
    Properties: table.columns.map(
      ({ name, isPrimary }): PropertyModel => ({
        Name: name,
        TableName: toText(table),
        ForeignKey: [],
        IsForeignKey: false,
        IsPrimaryKey: isPrimary,
      }),
    ),
  }));
  const addKey = (table: string, column: string, key: ForeignKeyModel[]): void => {
    const properties = models.filter(({ Name }) => Name === table).flatMap(({ Properties }) => Properties);
    // Table names are compared exactly, as both sides come from toText; column names may differ in
    // case.
    for (const property of properties.filter(({ Name }) => Name.toLowerCase() === column.toLowerCase())) {
      property.IsForeignKey = true;
      property.ForeignKey.push(...key);
    }
  };
  for (const table of tables) {
    for (const { column, table: name, target } of table.references) {
      const other = findTable(tables, name);
      const otherName = toText(other ?? name);
      // A reference without a column means the other table's first primary column.
      const otherColumn = target ?? other?.columns.find(({ isPrimary }) => isPrimary)?.name ?? '';
      const pair = createPair(toText(table), column, otherName, otherColumn);
      // Both columns receive the same two key objects. If the other table is not among the models,
      // only this call finds a column to mark.
      addKey(toText(table), column, pair);
      addKey(otherName, otherColumn, pair);
    }
  }
  return models;
}
