import type { Steps } from '../../core/util/steps';
import type { EditorUi } from './EditorUi/EditorUi';
import type { Spinner } from './Spinner';

/** The window may be busy for so long before it answers its user again, in milliseconds. */
export const SLICE = 50;
/** What is over sooner needn't tell how far it is, in milliseconds. */
const PATIENCE = 1000;
/** How often it tells more, in milliseconds: for a page with thousands of shapes, each time is work for the browser. */
const NEWS = 500;

/** Lets the page answer its user, and no longer: in windows that nobody sees, each timer takes a second. */
const rest = (): Promise<unknown> =>
  new Promise(resolve => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve(null);
    };
    port2.postMessage(null);
  });

/** Ends work that the user has given up. */
export class GivenUp extends Error {}

let running: LongWork | null = null;

/**
 * Work that the busy indicator shows, of which there is one at a time: it lasts until that is hidden. After a second it
 * tells how far it is, and the user can give it up. So nothing may have changed by then: long work first finds out or makes
 * what it needs, and then changes the document at once.
 */
export class LongWork {
  /** For how long it has only waited for others, as far as somebody counts that. */
  waited = 0;
  private readonly start = performance.now();
  private sliceStart = this.start;
  private lastNews = Number.NEGATIVE_INFINITY;
  /** From which share of the whole to which one the present part leads. */
  private begin = 0;
  private goal: number | null = null;
  /** The share of the whole that is done. */
  private done = 0;
  private isGivenUp = false;
  private stopWaiting: (() => void) | null = null;
  private readonly count: number;

  constructor(
    private readonly spinner: Spinner,
    private readonly onGivenUp: () => void = () => spinner.stop(),
  ) {
    this.count = spinner.count;
    running = this;
  }

  isOver(): boolean {
    return !this.spinner.active || this.spinner.count !== this.count;
  }

  /** True for what the user does with the busy indicator, such as giving the work up. */
  isMeantBy(event: Event): boolean {
    const { container } = this.spinner;
    if (event instanceof KeyboardEvent && this.spinner.isGivenUpBy(event)) return true;
    return event.target instanceof Node && container.contains(event.target);
  }

  /** What follows is a part of the work, which leads up to this share of the whole. */
  headFor(goal: number): void {
    this.begin = this.goal ?? 0;
    this.goal = goal;
  }

  async goOn(share: number): Promise<void> {
    this.waited = 0;
    this.check();
    const now = performance.now();
    if (now - this.sliceStart < SLICE) return;
    this.done = this.begin + ((this.goal ?? 1) - this.begin) * share;
    if (now - this.start > PATIENCE && now - this.lastNews > NEWS) {
      this.lastNews = now;
      this.showProgress();
    }
    await rest();
    this.sliceStart = performance.now();
    this.check();
  }

  /** Throws when the user has given it up. */
  check(): void {
    if (this.isGivenUp) throw new GivenUp();
  }

  /** Waits for others, who may never answer: the user can give that up at once. */
  waitFor<T>(answer: Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      const timer = setInterval(() => {
        if (!this.isOver()) this.showProgress();
      }, PATIENCE);
      const end = (): void => clearInterval(timer);
      this.stopWaiting = () => {
        end();
        reject(new GivenUp());
      };
      answer.finally(end).then(resolve, reject);
    });
  }

  private showProgress(): void {
    this.spinner.showProgress(this.done, () => this.giveUp());
  }

  giveUp(): void {
    this.isGivenUp = true;
    this.stopWaiting?.();
    this.onGivenUp();
  }
}

export const getRunning = (): LongWork | null => {
  if (running?.isOver()) running = null;
  return running;
};

/**
 * Hides the busy indicator that others have shown for what ends here, such as the saving of a file. Long work may have begun
 * meanwhile, which hides its own.
 */
export function endWaiting({ spinner }: EditorUi): void {
  if (!getRunning()) spinner.stop();
}

/** Lets the user give up what the busy indicator shows from now on, where the work calls `goOn`. */
export const beginLongWork = (spinner: Spinner, onGivenUp?: () => void): LongWork => new LongWork(spinner, onGivenUp);

/** Begins a part of the running work, if any, that leads up to a share of the whole. */
export const headFor = (goal: number): void => getRunning()?.headFor(goal);

/**
 * Call between the steps of everything that may take long, with how much of the present part is done. It lets the window
 * answer its user, and throws when the work has been given up.
 */
export const goOn = async (done = 1, all = 1): Promise<void> => getRunning()?.goOn(done / all);

/** Does work in steps as the present part of the running work. */
export async function goThrough<T>(steps: Steps<T>): Promise<T> {
  try {
    let step = steps.next();
    for (; !step.done; step = steps.next()) await goOn(step.value);
    return step.value;
  } finally {
    // Where the user has given it up
    steps.return(undefined as T);
  }
}

/**
 * Gives what a part of the running work makes, but throws when the user has given the work up by then: after its last
 * step, or while it waited for others and something else has begun.
 */
export async function unlessGivenUp<T>(making: Promise<T>): Promise<T> {
  const work = getRunning();
  const result = await making;
  work?.check();
  return result;
}

/** Goes on with what the running work makes, when that is there. The user sees why it fails. */
export function goOnWith<T>(ui: EditorUi, making: Promise<T>, use: (result: T) => void): void {
  const end = (work: () => void): void => {
    ui.spinner.stop();
    ui.tryAndHandle(work);
  };
  unlessGivenUp(making).then(
    result => end(() => use(result)),
    error => {
      // The busy indicator may show something else by now.
      if (!(error instanceof GivenUp)) end(() => ui.handleError(error));
    },
  );
}

/** Waits for what may never come, as from a network folder that has gone: the user needn't wait for its end. */
export const untilGivenUp = <T>(making: Promise<T>): Promise<T> => getRunning()?.waitFor(making) ?? making;

/**
 * Does work of which nobody waits for the end, such as a preview, while the window answers its user. False when it isn't
 * wanted any more.
 */
export async function workAside(steps: Iterable<unknown>, isWanted: () => boolean): Promise<boolean> {
  let sliceStart = performance.now();
  for (const _step of steps) {
    if (performance.now() - sliceStart < SLICE) continue;
    await rest();
    if (!isWanted()) return false;
    sliceStart = performance.now();
  }
  return true;
}

/** Resolves when the page shows what has changed, which one that is out of sight never does. */
export const painted = (): Promise<unknown> =>
  Promise.race([
    new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))),
    new Promise(resolve => setTimeout(resolve, 100)),
  ]);

/** What begins something else, which may count on what is done by now. */
export const userEvents = ['keydown', 'pointerdown', 'cut', 'copy', 'paste', 'drop'];
