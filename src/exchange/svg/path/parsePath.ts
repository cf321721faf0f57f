export interface PathCommand {
  /** The letter as it is written; lower case for coordinates from the current point. */
  type: string;
  relative: boolean;
  values: number[];
}

/** How many numbers each command takes. */
export const valueCounts: Record<string, number> = { M: 2, L: 2, T: 2, H: 1, V: 1, S: 4, Q: 4, C: 6, A: 7, Z: 0 };

/**
 * The letters and numbers of a path. The two flags of an arc are one digit each and need nothing around them: minified
 * drawings write "a7 7 0 00-10.57 6".
 */
export function tokenizePath(d: string): string[] {
  const tokens: string[] = [];
  const pattern = /[MLHVCSQTAZ]|[+-]?(?:\d*\.\d+|\d+)(?:e[+-]?\d+)?/gi;
  let arcValues = Number.NaN;
  for (let found = pattern.exec(d); found; found = pattern.exec(d)) {
    let [token] = found;
    if (/[a-z]/i.test(token[0])) {
      arcValues = /a/i.test(token) ? 0 : Number.NaN;
    } else if (isArcFlag(arcValues++) && /^[01]/.test(token)) {
      token = token[0];
      pattern.lastIndex = found.index + 1;
    }
    tokens.push(token);
  }
  return tokens;
}

/** Whether the number at this place behind an "a" is a flag. */
const isArcFlag = (index: number): boolean => index % valueCounts.A === 3 || index % valueCounts.A === 4;

export function parsePath(d: string): PathCommand[] {
  const commands: PathCommand[] = [];
  const add = (type: string, values: number[]): void => {
    commands.push({ type, relative: type === type.toLowerCase(), values });
  };
  const tokens = tokenizePath(d);
  let next = tokens.findIndex(token => /[a-z]/i.test(token[0]));
  while (next >= 0 && next < tokens.length) {
    const type = tokens[next++];
    const values: number[] = [];
    while (next < tokens.length && !/[a-z]/i.test(tokens[next][0])) values.push(Number.parseFloat(tokens[next++]));
    const size = valueCounts[type.toUpperCase()];
    if (size === 0 || values.length <= size) {
      add(type, values);
      continue;
    }
    for (let start = 0; start < values.length; start += size) {
      // What follows the first point of a move are lines.
      const isLine = start > 0 && /m/i.test(type);
      add(isLine ? (type === 'M' ? 'L' : 'l') : type, values.slice(start, start + size));
    }
  }
  return commands;
}
