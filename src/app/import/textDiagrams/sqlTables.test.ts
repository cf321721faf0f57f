/*
 * Checks readSqlTables against scripts in the style of three database systems. A helper turns the
 * tables into short lines per column, so that each test compares one plain object. The scripts mix
 * the wanted statements with quotes, brackets and keywords in places where a careless reader would
 * lose its way.
 */
import { expect, test } from 'vitest';
import { readSqlTables } from './sqlTables';

/** Tables with their columns: names, types, keys and what they refer to. */
const read = (sql: string): Record<string, string[]> =>
  Object.fromEntries(
    readSqlTables(sql).map(({ schema, name, columns, references }) => [
      [schema, name].filter(Boolean).join('.'),
      columns.map(column => {
        // Compared without regard to case, as the reader itself does when it marks foreign keys.
        const keys = references.filter(key => key.column.toLowerCase() === column.name.toLowerCase());
        const ends = keys.map(({ table, target }) => `> ${table.name}.${target}`);
        // `isPrimary && 'PK'` gives false for other columns, which the filter drops before
        // joining.
        return [`${column.name}: ${column.type}`, column.isPrimary && 'PK', ...ends].filter(Boolean).join(' ');
      }),
    ]),
  );

test('a dump of PostgreSQL, which adds keys after the data', () => {
  // The setting in the first line makes backslashes plain signs, so the text `'C:\'` ends at its
  // second quote. The function body and the COPY rows hold a false table, a lone quote and an open
  // bracket, all to be passed over.
  const dump = `SET standard_conforming_strings = on;
CREATE FUNCTION public.touch() RETURNS trigger LANGUAGE plpgsql AS $$
BEGIN; CREATE TABLE wrong (a int); END $$;
CREATE TYPE public.kind AS ENUM ('a', 'b');
CREATE TABLE public.users (
    id integer DEFAULT nextval('users_id_seq'::regclass) NOT NULL,
    name character varying(20) DEFAULT 'C:\\'::character varying,
    seen timestamp(6) without time zone,
    tags text[],
    kind public.kind
);
COPY public.users (id, name) FROM stdin;
1\tO'Brien (
\\.
CREATE TABLE sales."Order Lines" (no integer, owner integer);
ALTER TABLE ONLY public.users ALTER COLUMN id SET DEFAULT 1;
ALTER TABLE ONLY public.users
    ADD CONSTRAINT users_pkey PRIMARY KEY (id);
ALTER TABLE ONLY sales."Order Lines"
    ADD CONSTRAINT owner_fkey FOREIGN KEY (owner) REFERENCES public.users(id) ON DELETE CASCADE;`;
  // The schema "public" is left out of table names, but a type such as public.kind keeps it.
  expect(read(dump)).toEqual({
    users: [
      'id: integer PK',
      'name: character varying(20)',
      'seen: timestamp(6) without time zone',
      'tags: text[]',
      'kind: public.kind',
    ],
    'sales.Order Lines': ['no: integer', 'owner: integer > users.id'],
  });
});

test('a dump of phpMyAdmin, with texts that hold quotes', () => {
  // Here a backslash does escape a quote. The comment on `id` has to be read as one text, or its
  // comma and bracket would upset the list of columns.
  const dump = `/*!40101 SET NAMES utf8mb4 */;
CREATE TABLE \`people\` (
  \`id\` int(10) UNSIGNED NOT NULL COMMENT 'the \\'key\\', (',
  \`name\` varchar(50) CHARACTER SET utf8 COLLATE utf8_bin DEFAULT NULL
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;
INSERT INTO \`people\` (\`id\`, \`name\`) VALUES (1, 'O\\'Brien'), (2, 'a;b\\\\');
CREATE TABLE \`pets\` (\`id\` int(11) NOT NULL, \`owner\` int(10) UNSIGNED, KEY \`owner\` (\`owner\`));
ALTER TABLE \`people\`
  ADD PRIMARY KEY (\`id\`),
  ADD KEY \`name\` (\`name\`);
ALTER TABLE \`pets\` ADD CONSTRAINT \`fk\` FOREIGN KEY (\`owner\`) REFERENCES \`people\` (\`id\`);`;
  // The KEY entry of `pets` adds no column, and types end before NOT, CHARACTER SET or COMMENT
  // while UNSIGNED stays.
  expect(read(dump)).toEqual({
    people: ['id: int(10) UNSIGNED PK', 'name: varchar(50)'],
    pets: ['id: int(11)', 'owner: int(10) UNSIGNED > people.id'],
  });
});

test('a script of SQL Server without semicolons, with a key of two columns', () => {
  // Without semicolons, a statement ends at the next CREATE or ALTER outside brackets. The name
  // [dbo] makes the backslash in `N'\'` a plain sign.
  const script = `CREATE TABLE [dbo].[Order Details](
	[Order ID] [int] IDENTITY(1,1) NOT NULL,
	[Line] [nvarchar](20) NULL DEFAULT (N'\\'),
 CONSTRAINT [PK] PRIMARY KEY CLUSTERED ([Order ID] ASC, [Line] ASC) WITH (PAD_INDEX = OFF) ON [PRIMARY]
) ON [PRIMARY]
GO
CREATE TABLE [dbo].[Notes]([Order] [int], [Line] [nvarchar](20))
GO
ALTER TABLE [dbo].[Notes]  WITH CHECK ADD  CONSTRAINT [FK] FOREIGN KEY([Order], [Line])
REFERENCES [dbo].[Order Details] ([Order ID], [Line])
GO
ALTER TABLE [dbo].[Notes] CHECK CONSTRAINT [FK]
GO`;
  // Columns of a joint key are paired by position: Order with Order ID, Line with Line. The
  // bracketed name [Order] stays an ordinary column.
  expect(read(script)).toEqual({
    'Order Details': ['Order ID: int PK', 'Line: nvarchar(20) PK'],
    Notes: ['Order: int > Order Details.Order ID', 'Line: nvarchar(20) > Order Details.Line'],
  });
});
