const longest = 200_000;

/** A document that tells its number, of a length of its own. */
export function documentOf(number) {
  const length = 1000 + ((number * 7919) % longest);
  return `<qzfile><diagram>${number},${String(number).repeat(longest).slice(0, length)}</diagram></qzfile>`;
}

/** The number of a document, or 0 when it isn't whole. */
export function numberOf(text) {
  const number = Number(/^<qzfile><diagram>(\d+),/.exec(text)?.[1] ?? 0);
  return number && text === documentOf(number) ? number : 0;
}
