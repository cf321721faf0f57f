const longest = 200_000;

/** A document that tells how far each of its writers has come, of a length of its own. */
export function documentOf(...numbers) {
  const sum = numbers.reduce((a, b) => a + b, 0);
  const length = 1000 + ((sum * 7919) % longest);
  return `<qzfile><diagram>${numbers.join(',')};${String(sum).repeat(longest).slice(0, length)}</diagram></qzfile>`;
}

/** The numbers of a document, or null when it isn't whole. */
export function numbersOf(text) {
  const [, list] = /^<qzfile><diagram>([\d,]+);/.exec(text) ?? [];
  const numbers = list?.split(',').map(Number);
  return numbers && text === documentOf(...numbers) ? numbers : null;
}
