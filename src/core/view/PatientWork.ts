import { qzChildChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { Change } from '../util/qzUndoableEdit';
import type { qzGraph } from './qzGraph';

/** For how long the view goes on at a time, in milliseconds. */
const PORTION = 50;
/** The share of showing new cells that is done once they have their places. */
const VALIDATED = 0.4;

/**
 * Changes a diagram in steps between which the page can answer its user. Until the last one all can be taken back, and
 * nobody is told of it: listeners learn of changes that the view shows, as of any others. Whoever needs the model in between
 * ends the work first, by `qzGraphModel.settle`.
 */
export abstract class PatientWork {
  private readonly steps: Generator<number, void>;
  private readonly selected: qzCell[];
  private hasBegun = false;
  private failure: { error: unknown } | null = null;

  constructor(protected readonly graph: qzGraph) {
    this.selected = graph.getSelectionCells();
    this.steps = this.workUnseen();
  }

  /** What changes is painted at the end: the browser would show each step, and take longer for that than the work does. */
  private *workUnseen(): Generator<number, void> {
    const paintAgain = this.graph.view.largeDrawing?.queue.hold();
    try {
      yield* this.work();
    } finally {
      paintAgain?.();
    }
  }

  /** Gives the share of the whole that is done after each step. */
  protected abstract work(): Generator<number, void>;

  /** Brings the model back to what it was before, at the latest when the steps end. Gives what has changed by that. */
  protected abstract revert(): Change[];

  /** Does the next step. Gives the share of the whole that is done, or null once all is. */
  advance(): number | null {
    const { model } = this.graph;
    // Something else may have begun since the end
    if (model.restingEdit === this) model.restingEdit = null;
    if (this.failure) throw this.failure.error;
    this.hasBegun = true;
    const { done, value } = this.steps.next();
    if (done) return null;
    model.restingEdit = this;
    return value;
  }

  /** Does all that is left. The next `advance` tells what has failed: this one may be called by others. */
  finish(): void {
    try {
      while (this.advance() !== null);
    } catch (error) {
      this.failure = { error };
    }
  }

  /** Leaves everything as it was before, unless the work has ended. */
  takeBack(): void {
    const { graph } = this;
    const { model } = graph;
    const isResting = model.restingEdit === this;
    if (isResting) model.restingEdit = null;
    const changes = isResting ? this.revert() : [];
    this.steps.return();
    if (this.hasBegun && !isResting) return;
    // Before the first step, the view may still show the preview of a gesture that leads here
    this.showFormer(changes);
    // What stands for the selection belonged to states that may have gone
    graph.clearSelection();
    graph.setSelectionCells(this.selected);
  }

  /** Lets the view show the cells as they are without the changes that it has shown ahead. */
  protected showFormer(changes: Change[]): void {
    this.graph.followedChanges = null;
    this.graph.followChanges(changes);
    this.graph.view.validate();
  }

  /** Lets the view show executed changes, of which nobody else knows yet, up to a share of the whole. */
  protected *showAhead(changes: Change[], begin: number, goal: number): Generator<number, void> {
    const { graph } = this;
    const { view } = graph;
    graph.followedChanges = changes;
    graph.followChanges(changes);
    yield begin;
    const { model } = graph;
    // What is pasted or imported comes out of another diagram
    const addsCells = changes.some(change => change instanceof qzChildChange && !model.contains(change.previous));
    const validated = addsCells ? begin + (goal - begin) * VALIDATED : goal;
    for (const share of view.validateAhead(PORTION)) yield begin + (validated - begin) * share;
    for (const share of view.largeDrawing?.queue.paintAhead(PORTION) ?? [])
      yield validated + (goal - validated) * share;
  }
}
