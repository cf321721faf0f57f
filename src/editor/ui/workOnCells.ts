import { qzChildChange } from '../../core/model/changes';
import { areOfCells } from '../../core/model/executeAll';
import type { qzCell } from '../../core/model/qzCell';
import { LEAVING } from '../../core/util/askOnLeaving';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import type { Change } from '../../core/util/qzUndoableEdit';
import type { Steps } from '../../core/util/steps';
import { PatientEdit } from '../../core/view/PatientEdit';
import { PatientReplay } from '../../core/view/PatientReplay';
import { debug } from '../debug';
import type { EditorUi } from './EditorUi/EditorUi';
import { beginLongWork, GivenUp, painted, userEvents, workBusily } from './LongWork';

/** With more cells, most that changes all of them takes up to a second or longer. */
export const MANY_CELLS = 3000;

/** With more cells, it takes up to a second or longer to copy all of them, or to show them anew. */
const MANY_AT_ONCE = 10_000;

/** What begins something else, which may count on what is done by now, and what keeps a window from working on. */
export const interruptions = [...userEvents, LEAVING, 'visibilitychange'];
/** Keys that belong to the next one. */
export const silentKeys = ['Shift', 'Control', 'Alt', 'Meta'];

/** How much shorter a diagram is in a compressed page, at least. */
export const PACKED = 7;

/** About how many cells the text of a diagram holds. */
export const estimateCells = ({ length }: { length: number }): number => length / 350;

/** How many cells there are, with all that they hold. */
function countWithContents(cells: qzCell[]): number {
  const waiting = [...cells];
  let count = 0;
  while (waiting.length > 0) {
    count++;
    for (const child of waiting.pop()!.children ?? []) waiting.push(child);
  }
  return count;
}

/** About how many cells changes are about: what is added or removed takes along all that it holds. */
const countChanged = (changes: Change[]): number =>
  changes.length +
  countWithContents(changes.flatMap(change => (change instanceof qzChildChange ? (change.child ?? []) : [])));

/**
 * Changes cells as one edit, and shows the result. Where it is about very many, the busy indicator tells how far that is,
 * and the user can give it up. Give the cells themselves where all that they hold is moved, copied or removed with them.
 * Who goes on working meanwhile finds it done: on a busy page, the next key may have been pressed already. `changeInSteps`
 * is for changes that take long before there is anything to show.
 */
export function workOnCells<T>(
  ui: EditorUi,
  cells: number | qzCell[],
  change: () => T,
  show: (result: T) => void = () => {},
  message = 'working',
  changeInSteps?: () => Steps<T>,
): void {
  const count = typeof cells === 'number' ? cells : countWithContents(cells);
  const isLong = count >= MANY_CELLS && beginPatiently(ui, message);
  if (isLong) workPatiently(ui, new PatientEdit(ui.editor.graph, change, show, changeInSteps));
  else ui.tryAndHandle(() => show(change()));
}

/** A command that does so with what is selected. */
export const onSelection = (ui: EditorUi, change: (cells: qzCell[]) => unknown) => (): void => {
  const cells = ui.editor.graph.getSelectionCells();
  workOnCells(ui, cells, () => change(cells));
};

/** Does work that will change cells in known ways, once the view shows them so. */
export function showExpected(ui: EditorUi, changes: Change[], work: () => void): StepwiseWork {
  const { graph } = ui.editor;
  const edit = Object.assign(graph.model.createUndoableEdit(), { changes, undone: true });
  return new PatientReplay(graph, edit, () => graph.followTogether(work));
}

/** Lets the history take its next step, the same way. */
export function replayEdit(ui: EditorUi, step: 'undo' | 'redo'): void {
  const { graph, undoManager } = ui.editor;
  const { history, indexOfNextAdd } = undoManager;
  const last = history[indexOfNextAdd - 1];
  const edit = step === 'undo' ? last : history[indexOfNextAdd];
  const replay = (): void => undoManager[step]();
  // A redo may begin by going back to the page of its edit
  const isHere = step === 'undo' || !last?.ignoreEdit;
  const isOfMany = isHere && edit && countChanged(edit.changes) >= MANY_CELLS && areOfCells(edit.changes);
  const isLong = isOfMany && beginPatiently(ui, 'working');
  if (isLong) workPatiently(ui, new PatientReplay(graph, edit, replay));
  else replay();
}

/** Work in steps of which nobody learns before the last one is done. */
export interface StepwiseWork {
  /** Does the next step. Gives the share of the whole that is done, or null once all is. */
  advance(): number | null;
  /** Does all that is left. */
  finish(): void;
  /** Leaves everything as it was before. */
  takeBack(): void;
  /** It is given up when the page is left: nobody needs its result any more. */
  endsWithPage?: boolean;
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
    if (event.type === LEAVING && edit.endsWithPage) {
      work.giveUp();
      return;
    }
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

/** Steps that each give the share of the whole that is done. What they change, they change with the last one. */
class Sequence implements StepwiseWork {
  constructor(private readonly steps: Generator<number, void>) {}

  advance(): number | null {
    const { done, value } = this.steps.next();
    return done ? null : value;
  }

  finish(): void {
    while (this.advance() !== null);
  }

  takeBack(): void {
    this.steps.return();
  }
}

/** The share of the whole that is done once a preparation is over. */
const PREPARED = 0.6;

/**
 * Steps that change nothing, and what can be done once they have found out what it needs: at once, or by further work in
 * steps.
 */
export class Preparation implements StepwiseWork {
  private isOver = false;
  private rest: StepwiseWork | null = null;

  constructor(
    private readonly steps: Generator<number, void>,
    private readonly goOn: () => StepwiseWork | null,
    private readonly giveUp: () => void,
  ) {}

  advance(): number | null {
    if (this.rest) {
      const share = this.rest.advance();
      return share && PREPARED + (1 - PREPARED) * share;
    }
    if (this.isOver) return null;
    const share = this.prepare();
    if (share !== null) return PREPARED * share;
    this.isOver = true;
    this.rest = this.goOn();
    return this.rest && PREPARED;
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
    this.rest?.takeBack();
    this.giveUp();
  }
}

/** Does work that only reads the cells. With very many, the user sees how far it is, and can give it up. */
export function workInSteps(ui: EditorUi, count: number, steps: Generator<number, void>): void {
  const work = new Sequence(steps);
  if (count >= MANY_AT_ONCE && beginPatiently(ui, 'working')) void workPatiently(ui, work);
  else ui.tryAndHandle(() => work.finish());
}

/** Does what can't pause. With very many cells, the window tells that it is busy. */
export function workAtOnce(ui: EditorUi, count: number, work: () => void): void {
  if (count < MANY_AT_ONCE) work();
  else workBusily(ui, 'working', work);
}

/** Shows the whole page anew, as in other colours, the same way. */
export const showAnew = (ui: EditorUi, change: () => void): void =>
  workAtOnce(ui, Object.keys(ui.editor.graph.model.cells ?? {}).length, change);
