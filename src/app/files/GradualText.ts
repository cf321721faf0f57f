/** Milliseconds that the text may take at once: the user must not notice. */
const PORTION = 8;
/**
 * Where the browser itself is busy, as with painting a very large diagram, the text would take minutes: it may add this
 * share to each wait.
 */
const SHARE = 0.25;

/** A long text that is put together while the user goes on working. Short ones are ready at once. */
export class GradualText {
  private text = '';
  private pieces: Iterator<string> | null;
  private timer: number | undefined;

  constructor(
    pieces: Iterable<string>,
    private readonly done: (text: string) => void,
  ) {
    this.pieces = pieces[Symbol.iterator]();
    this.work(PORTION);
  }

  get isInWork(): boolean {
    return this.pieces !== null;
  }

  private work(time: number): void {
    const pieces = this.pieces!;
    // A text that can't be completed must not be taken for a whole one
    this.pieces = null;
    const end = performance.now() + time;
    const portion: string[] = [];
    do {
      const next = pieces.next();
      if (next.done) {
        const text = this.text + portion.join('');
        this.cancel();
        this.done(text);
        return;
      }
      portion.push(next.value);
    } while (performance.now() < end);
    this.text += portion.join('');
    this.pieces = pieces;
    const rest = performance.now();
    this.timer = window.setTimeout(() => this.work(Math.max(PORTION, SHARE * (performance.now() - rest))));
  }

  /** Does the rest at once, if there is any. */
  finish(): void {
    if (!this.pieces) return;
    clearTimeout(this.timer);
    this.work(Number.POSITIVE_INFINITY);
  }

  /** Also lets go of what the text is made of. */
  cancel(): void {
    clearTimeout(this.timer);
    this.pieces = null;
    this.text = '';
  }
}
