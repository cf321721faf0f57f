import { qzResources } from '../../core/util/qzResources';
import type { Steps } from '../../core/util/steps';
import type { EditorUi } from './EditorUi/EditorUi';
import { ERROR_TIMEOUT } from './errorCodes';

/*
 * Long work only reads or computes, but may take longer than a second: exports, conversions, searches through many pages.
 *
 *     runLongWork(ui, 'exporting', async () => {
 *       const picture = draw(graph);           // What it needs of the open diagram comes first, all at once
 *       for (const [i, image] of images.entries()) {
 *         await goOn(i, images.length);        // Here the window answers its user, who may go on working
 *         …
 *       }
 *       return write(picture);
 *     }, text => insert(text));                // Only this changes the document, all at once
 *
 * The busy indicator shows meanwhile. After a second it tells how far the work is, and the user can give it up.
 */

/** The window may be busy for so long before it answers its user again, in milliseconds. */
const SLICE = 50;
/** How often the user learns how far the work is, in milliseconds. */
const NEWS = 1000;

/** Lets the page answer its user, and no longer: in windows that nobody sees, each timer takes a second. */
export const rest = (): Promise<unknown> =>
  new Promise(resolve => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve(null);
    };
    port2.postMessage(null);
  });

/** Resolves when the page shows what has changed, which one that is out of sight never does. */
export const painted = (): Promise<unknown> =>
  Promise.race([
    new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))),
    new Promise(resolve => setTimeout(resolve, 100)),
  ]);

/** Ends work that the user has given up, or that can't begin because something else is going on. */
export class GivenUp extends Error {}

interface LongWork {
  sliceStart: number;
  /** From which share of the whole to which one the present part leads. */
  begin: number;
  goal: number;
  /** The share of the whole that is done. */
  done: number;
  /** For how long it hasn't gone on, in milliseconds. */
  silence: number;
  isGivenUp: boolean;
  giveUp: () => void;
}

/** There is one at a time, as there is one busy indicator. */
let running: LongWork | null = null;

/** Whether a command can't begin because of other work that goes on. Its user learns that. */
export function hasToWait(ui: EditorUi): boolean {
  if (ui.spinner.active) ui.alert(qzResources.get('workGoesOn'));
  return ui.spinner.active;
}

/**
 * Gives what long work makes, or rejects with `GivenUp`. Work that hasn't gone on for so many milliseconds fails, unless it may
 * wait for ever. While the page is busy, this doesn't count.
 */
export async function doLongWork<T>(
  { spinner }: EditorUi,
  message: string,
  make: () => Promise<T> | Steps<T>,
  patience = Number.POSITIVE_INFINITY,
): Promise<T> {
  if (!spinner.spin(document.body, qzResources.get(message))) throw new GivenUp();
  let reject = (_reason: unknown): void => {};
  const interruption = new Promise<never>((_resolve, rejectIt) => {
    reject = rejectIt;
  });
  const giveUp = (): void => {
    work.isGivenUp = true;
    reject(new GivenUp());
  };
  const work = { sliceStart: performance.now(), begin: 0, goal: 1, done: 0, silence: 0, isGivenUp: false, giveUp };
  running = work;
  const timer = setInterval(() => {
    spinner.showProgress(work.done, giveUp);
    work.silence += NEWS;
    if (work.silence >= patience) reject({ code: ERROR_TIMEOUT, message: qzResources.get('timeout') });
  }, NEWS);
  const begin = (): Promise<T> => {
    const made = make();
    return 'next' in made ? goThrough(made) : made;
  };
  try {
    return await Promise.race([interruption, painted().then(begin)]);
  } finally {
    clearInterval(timer);
    if (running === work) running = null;
    spinner.stop();
  }
}

/** Does long work and hands on what it has made. Failures are shown. */
export function runLongWork<T>(
  ui: EditorUi,
  message: string,
  make: () => Promise<T> | Steps<T>,
  use: (result: T) => void,
): void {
  doLongWork(ui, message, make)
    .then(use)
    .catch(error => {
      if (!(error instanceof GivenUp)) ui.handleError(error);
    });
}

/** For commands that end it, such as undo. */
export const giveUpLongWork = (): void => running?.giveUp();

/** What follows is a part of the running work, which leads up to this share of the whole. */
export function headFor(goal: number): void {
  if (!running) return;
  running.begin = running.done;
  running.goal = goal;
}

/** Tells how much of the present part is done, where others do it. */
export function tellShare(done: number, all = 1): void {
  if (!running) return;
  running.silence = 0;
  running.done = running.begin + ((running.goal - running.begin) * done) / all;
}

/**
 * Call between the steps of everything that may take long, with how much of the present part is done. It ends work that the
 * user has given up, and does nothing where nobody waits, as while a document saves itself.
 */
export async function goOn(done = 1, all = 1): Promise<void> {
  tellShare(done, all);
  const work = running;
  if (!work) return;
  if (performance.now() - work.sliceStart < SLICE) return;
  await rest();
  work.sliceStart = performance.now();
  if (work.isGivenUp) throw new GivenUp();
}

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

/** Waits for others as a part of the running work. What follows must not happen any more where the user has given that up. */
export async function unlessGivenUp<T>(making: Promise<T>): Promise<T> {
  const work = running;
  const result = await making;
  if (work?.isGivenUp) throw new GivenUp();
  return result;
}

/**
 * Hides the busy indicator that others have shown for what ends here, such as the saving of a file. Long work may have begun
 * meanwhile, which hides its own.
 */
export function endWaiting({ spinner }: EditorUi): void {
  if (!running) spinner.stop();
}
