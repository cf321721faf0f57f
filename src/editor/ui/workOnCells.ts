import { LEAVING } from '../../core/util/askOnLeaving';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { debug } from '../debug';
import type { EditorUi } from './EditorUi/EditorUi';
import { beginLongWork, GivenUp, painted, userEvents } from './LongWork';

/** What begins something else, which may count on what is done by now, and what keeps a window from working on. */
const interruptions = [...userEvents, LEAVING, 'visibilitychange'];
/** Keys that belong to the next one. */
export const silentKeys = ['Shift', 'Control', 'Alt', 'Meta'];

/** Work in steps of which nobody learns before the last one is done. */
export interface StepwiseWork {
  /** Does the next step. Gives the share of the whole that is done, or null once all is. */
  advance(): number | null;
  /** Does all that is left. */
  finish(): void;
  /** Leaves everything as it was before. */
  takeBack(): void;
}

/** Shows the busy indicator for work in steps. False where that has to be done at once. */
export const beginPatiently = (ui: EditorUi, message: string): boolean =>
  ui.editor.graph.model.transactionDepth === 0 && ui.spinner.spin(document.body, qzResources.get(message));

export async function workPatiently(ui: EditorUi, edit: StepwiseWork): Promise<void> {
  const { spinner } = ui;
  const listening = new AbortController();
  const giveUp = (): void => {
    listening.abort();
    spinner.stop();
    edit.takeBack();
  };
  const work = beginLongWork(spinner, giveUp);
  const interrupt = (event: Event): void => {
    if (event.target instanceof Node && spinner.container.contains(event.target)) return;
    if (event instanceof KeyboardEvent) {
      if (silentKeys.includes(event.key)) return;
      // A key that is held down would do the same once more
      if (event.repeat) {
        qzEvent.consume(event);
        return;
      }
      if (spinner.isGivenUpBy(event)) {
        qzEvent.consume(event);
        work.giveUp();
        return;
      }
    }
    listening.abort();
    edit.finish();
    // Gone by now, its button can't take the keyboard from whoever presses Tab
    if (!work.isOver()) spinner.stop();
  };
  for (const type of interruptions)
    window.addEventListener(type, interrupt, { capture: true, signal: listening.signal });
  try {
    await painted();
    for (let done = edit.advance(); done !== null; done = edit.advance()) await work.goOn(done);
  } catch (error) {
    if (!(error instanceof GivenUp)) ui.handleError(error);
  } finally {
    listening.abort();
    if (!work.isOver()) spinner.stop();
  }
}

/** Steps that change nothing, and what can be done at once when they have found out what it needs. */
export class Preparation implements StepwiseWork {
  private isOver = false;

  constructor(
    private readonly steps: Generator<number, void>,
    private readonly goOn: () => void,
    private readonly giveUp: () => void,
  ) {}

  advance(): number | null {
    if (this.isOver) return null;
    const share = this.prepare();
    if (share !== null) return share;
    this.isOver = true;
    this.goOn();
    return null;
  }

  private prepare(): number | null {
    try {
      return this.steps.next().value ?? null;
    } catch (error) {
      // What goes on without it meets the same, and tells what is wrong
      debug('Preparation', error);
      return null;
    }
  }

  finish(): void {
    while (this.advance() !== null);
  }

  takeBack(): void {
    this.isOver = true;
    this.steps.return();
    this.giveUp();
  }
}
