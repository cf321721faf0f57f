/** What is passed over: comments, the rows and function bodies of a PostgreSQL dump, and blanks. */
const ignored = [
  String.raw`--[^\n]*`,
  String.raw`^#[^\n]*`,
  String.raw`/\*[\s\S]*?\*/`,
  String.raw`^COPY\s[^;]*\sFROM\s+stdin\b[^;]*;[\s\S]*?^\\\.`,
  String.raw`\$(\w*)\$[\s\S]*?\$\1\$`,
  String.raw`\s+`,
];
const names = ['"(?:[^"]|"")*"', '`(?:[^`]|``)*`', String.raw`\[[^\]]*\]`, String.raw`[\p{L}\p{N}_$]+`];
const escapedText = String.raw`'(?:[^'\\]|''|\\[\s\S])*'`;
const plainText = "'(?:[^']|'')*'";

/** In texts of PostgreSQL and SQL Server, a backslash is a sign like others. */
const plainDialects = /\[dbo\]|^\s*go\s*$|\bstandard_conforming_strings\b|^copy\s[^;]*\sfrom\s+stdin\b/im;

/** The statements that create or change something, in words, names, texts and single signs. */
export function* readStatements(sql: string): Generator<string[]> {
  const text = plainDialects.test(sql) ? plainText : escapedText;
  const tokens = [`e${escapedText}`, text, ...names, '.'].join('|');
  let statement: string[] = [];
  let depth = 0;
  for (const [, , token] of sql.matchAll(new RegExp(`${ignored.join('|')}|(${tokens})`, 'gimu'))) {
    if (!token) continue;
    // Scripts may leave out the semicolons.
    const isStart = depth <= 0 && /^(?:create|alter)$/i.test(token);
    if (token === ';' || isStart) {
      if (statement.length) yield statement;
      statement = [];
      depth = 0;
    }
    if (isStart || statement.length) statement.push(token);
    if (token === '(') depth++;
    if (token === ')') depth--;
  }
  if (statement.length) yield statement;
}
