/** Something of a length that has its place on a line. */
export interface Span {
  place: number;
  length: number;
  /** It has found its place already, and lets nothing pass. */
  isSettled?: boolean;
}

const TOLERANCE = 0.01;

/**
 * Lets one of several spans pass others on its way from its former place. Those that it comes to lie half over move back
 * into the room that it leaves, no farther than they must. It ends beside all others, which keep their places.
 */
export function passOthers(moved: Span, former: number, others: readonly Span[]): void {
  // Seen in the direction of the move
  const isBack = moved.place < former;
  const turn = (start: number, { length }: Pick<Span, 'length'>): number => (isBack ? -(start + length) : start);
  const origin = turn(former, moved);
  const ahead = others
    .map(span => ({ span, start: turn(span.place, span), length: span.length }))
    .filter(({ start }) => start > origin)
    .sort((a, b) => b.start - a.start);

  let start = turn(moved.place, moved);
  const isPassed = (other: (typeof ahead)[number]): boolean =>
    !other.span.isSettled && other.start + other.length / 2 <= start + moved.length + TOLERANCE;
  for (const other of ahead) if (!isPassed(other)) start = Math.min(start, other.start - moved.length);
  const passed = ahead.filter(isPassed);
  if (passed.length > 0) start = Math.max(start, passed[0].start + passed[0].length - moved.length);
  moved.place = turn(start, moved);

  let end = start;
  for (const other of passed) {
    end = Math.min(other.start, end - other.length);
    other.span.place = turn(end, other);
  }
}
