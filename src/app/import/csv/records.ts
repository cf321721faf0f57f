import { readCsvFields } from '../../formats/resources/csvFields';

/** The seldom ones first: names and numbers have commas in them, too. */
const separators = ['\t', '|', ';', ','];
/** As many lines show how a table is written. */
const sampleLength = 50;

interface Records {
  /** The values of each row. Quoted ones may have several lines. */
  records: string[][];
  /** The line where a row begins whose last value nobody has closed; -1 without one. */
  openLine: number;
}

function split(lines: string[], separator: string): Records {
  const records: string[][] = [];
  let isContinued = false;
  let start = -1;
  for (const [i, line] of lines.entries()) {
    if (!isContinued && !line.trim()) continue;
    if (!isContinued) start = i;
    const { fields, isOpen } = readCsvFields(line, separator, isContinued);
    const record = records.at(-1);
    if (isContinued && record) {
      record[record.length - 1] += `\n${fields[0]}`;
      // Not spread: what a stray quote has opened may be very long.
      for (const field of fields.slice(1)) record.push(field);
    } else records.push(fields);
    isContinued = isOpen;
  }
  return { records, openLine: isContinued ? start : -1 };
}

/** A quote without its second one is a sign of the text: the rows after it stay rows. */
function splitAll(lines: string[], separator: string): string[][] {
  const { records, openLine } = split(lines, separator);
  if (openLine < 0) return records;
  const rest = splitAll(lines.slice(openLine + 1), separator);
  return [...records.slice(0, -1), lines[openLine].split(separator), ...rest];
}

/** The sign that gives most rows as many values as there are columns, and the most columns. */
function findSeparator(lines: string[]): string {
  const sample = lines.slice(0, sampleLength);
  let best = { separator: ',', fitting: 0, columns: 1 };
  for (const separator of separators) {
    const { records } = split(sample, separator);
    const columns = records[0]?.length ?? 0;
    if (columns < 2) continue;
    const fitting = records.filter(({ length }) => length === columns).length / records.length;
    if (fitting > best.fitting || (fitting === best.fitting && columns > best.columns)) {
      best = { separator, fitting, columns };
    }
  }
  return best.separator;
}

/** The values of a table as spreadsheets write and copy it. The first record has the names of the columns. */
export function readRecords(lines: string[]): string[][] {
  const start = lines.findIndex(line => line.trim());
  // Spreadsheets are told of their separator so.
  const [, told] = /^\s*sep=(.)\s*$/i.exec(lines[start] ?? '') ?? [];
  const rows = told ? lines.slice(start + 1) : lines;
  return splitAll(rows, told ?? findSeparator(rows));
}
