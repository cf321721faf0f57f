import {
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { Change } from '../util/qzUndoableEdit';
import type { qzGraph } from './qzGraph';

/** For how long the view goes on at a time, in milliseconds. */
const PORTION = 50;

const cellChanges = [
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
];

/** Other changes, as of the page on view or by plug-ins, may concern more than the cells and their view. */
const isOfCell = (change: Change): boolean => cellChanges.some(type => change instanceof type);

/**
 * One edit, done in steps between which the page can answer its user. Until the last one it can be taken back, and nobody
 * is told of it: listeners learn of an edit that the view shows, as of any other. Whoever needs the model in between ends
 * the edit first, by `qzGraphModel.settle`.
 */
export class PatientEdit<T> {
  private readonly graph: qzGraph;
  private readonly steps: Generator<number, void>;
  private selected: qzCell[] = [];
  private failure: { error: unknown } | null = null;

  /** `change` does what belongs into the edit, and `show` what needs its result on the page. */
  constructor(graph: qzGraph, change: () => T, show: (result: T) => void) {
    this.graph = graph;
    this.steps = this.work(change, show);
  }

  /** Does the next step. Gives the share of the whole that is done, or null once all is. */
  advance(): number | null {
    const { model } = this.graph;
    model.restingEdit = null;
    if (this.failure) throw this.failure.error;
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

  /** Leaves everything as it was before the edit, unless that has ended. */
  takeBack(): void {
    const { graph } = this;
    const { model } = graph;
    const isResting = model.restingEdit === this;
    const { changes } = model.openEdit;
    if (isResting) {
      model.restingEdit = null;
      for (const change of changes.toReversed()) change.execute();
      model.openEdit = model.createUndoableEdit();
    }
    this.steps.return();
    if (!isResting) return;
    graph.followedChanges = null;
    graph.followChanges(changes);
    graph.view.validate();
    // What stands for the selection belonged to states that may have gone
    graph.clearSelection();
    graph.setSelectionCells(this.selected);
  }

  private *work(change: () => T, show: (result: T) => void): Generator<number, void> {
    const { graph } = this;
    const { model, view } = graph;
    this.selected = graph.getSelectionCells();
    let result: T;
    model.beginUpdate();
    try {
      result = change();
      const { changes } = model.openEdit;
      if (changes.length > 0 && changes.every(isOfCell)) {
        yield 0.3;
        model.completeOpenEdit();
        yield 0.4;
        graph.followedChanges = changes;
        graph.followChanges(changes);
        for (const share of view.validateAhead(PORTION)) yield 0.5 + 0.4 * share;
      }
    } finally {
      model.endUpdate();
    }
    show(result);
  }
}
