/*
 * Checks parseSql on several SQL dialects by boiling its result down to short strings. Each table
 * name is mapped to its columns, and each column shows whether it is a primary key and which ends
 * its links have. Four of the cases write the same link in different ways and so share one
 * expected result.
 */
import { expect, test } from 'vitest';
import { parseSql } from './parseSql';

/** Tables with their columns, and what these are linked with. */
const read = (text: string): Record<string, string[]> =>
  Object.fromEntries(
    parseSql(text).map(({ Name, Properties }) => [
      Name,
      Properties.map(({ Name, IsPrimaryKey, ForeignKey }) => {
        const ends = ForeignKey.map(key => `${key.PrimaryKeyTableName}.${key.PrimaryKeyName}`);
        // Columns that are no key give false here, which the filter drops.
        return [Name, IsPrimaryKey && 'PK', ...ends].filter(Boolean).join(' ');
      }),
    ]),
  );

const persons = 'CREATE TABLE Persons (ID int PRIMARY KEY);';
/**
 * Both columns of a link list both ends, the referring one first, so this text appears in each
 * table.
 */
const link = 'Orders.PersonID Persons.ID';
const linked = { Persons: [`ID PK ${link}`], Orders: [`PersonID ${link}`] };

// The first case puts commas, brackets and semicolons where they must not split anything, and its
// key covers two columns. In the last one the link comes from a later ALTER TABLE, and the one
// after that adds nothing.
test.each([
  [
    'texts and comments are no parts of the definition',
    `CREATE TABLE IF NOT EXISTS \`a b\` ( -- a, comment
      Kind enum('x, (', 'y;') DEFAULT 'x, (', \`key\` decimal(10, 2) /* , c int */,
      PRIMARY KEY (Kind, \`key\`), UNIQUE KEY k (Kind))`,
    { 'a b': ['Kind PK', 'key PK'] },
  ],
  [
    'a clause of MySQL',
    `${persons} CREATE TABLE Orders (PersonID int, FOREIGN KEY (PersonID) REFERENCES Persons(ID))`,
    linked,
  ],
  [
    'a clause with other blanks and letters',
    `${persons} create table Orders (PersonID int, constraint fk foreign key(\`PersonID\`)
      references \`Persons\` (\`ID\`) on delete cascade)`,
    linked,
  ],
  ['a column that says it itself', `${persons} CREATE TABLE Orders (PersonID int REFERENCES Persons (ID))`, linked],
  [
    'a script of SQL Server',
    `CREATE TABLE [dbo].[Persons]([ID] [int] NOT NULL, CONSTRAINT [PK] PRIMARY KEY CLUSTERED ([ID] ASC)) ON [PRIMARY]
     GO
     CREATE TABLE [dbo].[Orders]([PersonID] [int])
     GO
     ALTER TABLE [dbo].[Orders]  WITH CHECK ADD  CONSTRAINT [FK] FOREIGN KEY([PersonID]) REFERENCES [dbo].[Persons] ([ID])
     GO
     ALTER TABLE [dbo].[Orders] CHECK CONSTRAINT [FK]`,
    linked,
  ],
])('%s', (_name, text, tables) => {
  expect(read(text)).toEqual(tables);
});
