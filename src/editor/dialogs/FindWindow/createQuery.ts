import { toLower } from './LabelText';

/** Where a match begins and ends in the searched text. */
export type Match = [start: number, end: number];

/** Finds the first match at or behind a position. */
export type Query = (text: string, from?: number) => Match | null;

/** A query without case. A regular expression that is wrong throws. */
export function createQuery(wanted: string, isExpression: boolean): Query {
  const composed = wanted.normalize();
  if (!isExpression) {
    const plain = Array.from({ length: composed.length }, (_, i) => toLower(composed[i]))
      .join('')
      .replace(/\s+/g, ' ');
    return (text, from = 0) => {
      const start = text.indexOf(plain, from);
      return start < 0 ? null : [start, start + plain.length];
    };
  }
  // The expression keeps its case: \S and \s are opposites.
  const expression = new RegExp(composed, 'gi');
  return (text, from = 0) => {
    let empty: Match | null = null;
    expression.lastIndex = from;
    for (let match = expression.exec(text); match; match = expression.exec(text)) {
      if (match[0] !== '') return [match.index, match.index + match[0].length];
      empty ??= [match.index, match.index];
      expression.lastIndex++;
    }
    return empty;
  };
}
