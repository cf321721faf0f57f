export interface CsvFields {
  fields: string[];
  /** The last field goes on in the next line. */
  isOpen: boolean;
}

/**
 * The fields of one line of separated values, whose first one may have begun in the line before. Quotes are signs only
 * where a field begins with them, and doubled inside of it: elsewhere they stand for inches, or around a name.
 */
export function readCsvFields(text: string, separator = ',', isContinued = false): CsvFields {
  const fields = [''];
  let isQuoted = isContinued;
  let hasJustClosed = false;
  for (const character of text) {
    const last = fields.length - 1;
    const isQuote = character === '"';
    if (isQuote && isQuoted) {
      isQuoted = false;
      hasJustClosed = true;
      continue;
    }
    if (isQuote && (hasJustClosed || !fields[last].trim())) {
      isQuoted = true;
      if (hasJustClosed) fields[last] += character;
    } else if (character === separator && !isQuoted) fields.push('');
    else fields[last] += character;
    hasJustClosed = false;
  }
  return { fields, isOpen: isQuoted };
}
