/** So many answers are kept at a time. */
const MOST = 10_000;
/** Longer texts hold pictures, and few cells share these. */
const LONGEST = 2000;

/**
 * Remembers what follows from texts alone, such as the styles of cells: thousands of cells share few of them, and each is
 * asked about again and again. Nothing of it can be out of date.
 */
export function rememberForTexts<T>(find: (text: string) => T): (text: string) => T {
  const known = new Map<string, T>();
  return text => {
    let answer = known.get(text);
    if (answer === undefined) {
      answer = find(text);
      if (text.length <= LONGEST) {
        if (known.size >= MOST) known.clear();
        known.set(text, answer);
      }
    }
    return answer;
  };
}
