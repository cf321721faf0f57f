/** The kinds of texts that become diagrams. */
export type Kind =
  'list' | 'edges' | 'table' | 'mermaid' | 'mermaid2corvane' | 'plantUmlPng' | 'plantUmlSvg' | 'plantUmlTxt';

/** What each command offers, its first choice first. */
export const kindsByType: Record<string, Kind[]> = {
  fromText: ['list', 'edges'],
  formatSql: ['table'],
  mermaid: ['mermaid2corvane', 'mermaid'],
  plantUml: ['plantUmlPng', 'plantUmlSvg', 'plantUmlTxt'],
};

/**
 * Serves both Mermaid kinds, so a change here shows in both samples. The indentation is part of
 * the text, as the lines are joined with nothing but line breaks.
 */
const mermaid = ['graph TD;', '  A-->B;', '  A-->C;', '  B-->D;', '  C-->D;'];
/**
 * Holds just the messages; plantUml puts the start, a setting and the end around them.
 */
const sequence = [
  'Alice -> Bob: Authentication Request',
  'Bob --> Alice: Authentication Response',
  '',
  'Alice -> Bob: Another authentication Request',
  'Alice <-- Bob: Another authentication Response',
];
/**
 * The start line has to stay first: the PNG sample takes entry 0, adds its transparent background
 * and continues from entry 1.
 */
const plantUml = ['@startuml', 'skinparam shadowing false', ...sequence, '@enduml'];

/**
 * Typed by Kind, so a new kind doesn't compile until it has a sample here. The two text kinds of
 * PlantUML and SVG share one array, which must therefore not be changed in place.
 */
const lines: Record<Kind, string[]> = {
  list: [
    ...['Person', '-name: String', '-birthDate: Date', '--'],
    ...['+getName(): String', '+setName(String): void', '+isBirthday(): boolean', ''],
    ...['Address', '-street: String', '-city: String', '-state: String'],
  ],
  edges: [';Example:', 'a->b', 'b->edge label->c', 'c->a'],
  table: [
    'CREATE TABLE Suppliers',
    '(',
    'supplier_id int NOT NULL PRIMARY KEY,',
    'supplier_name char(50) NOT NULL,',
    'contact_name char(50),',
    ');',
    'CREATE TABLE Customers',
    '(',
    'customer_id int NOT NULL PRIMARY KEY,',
    'customer_name char(50) NOT NULL,',
    'address char(50),',
    'city char(50),',
    'state char(25),',
    'zip_code char(10)',
    ');',
  ],
  mermaid,
  mermaid2corvane: mermaid,
  plantUmlPng: [plantUml[0], 'skinparam backgroundcolor transparent', ...plantUml.slice(1)],
  plantUmlSvg: plantUml,
  plantUmlTxt: plantUml,
};

/** What the dialog shows first, to tell the form of the text. */
export const samples = Object.fromEntries(
  Object.entries(lines).map(([kind, text]) => [kind, text.join('\n')]),
) as Record<Kind, string>;
