import { qzGeometryChange, qzStyleChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import type { Change } from '../util/qzUndoableEdit';
import type { qzGraph } from '../view/qzGraph';

/**
 * Makes changes for real, lets somebody look at the result and takes them back at once, so that nobody else learns of
 * them. All that follows from them joins in, unless the work has seen to that itself.
 */
export function tryChanges(
  { model }: qzGraph,
  work: () => void,
  look: (changes: Change[]) => void,
  isComplete = false,
): void {
  const { openEdit } = model;
  const trial = model.createUndoableEdit();
  trial.significant = false;
  model.openEdit = trial;
  model.beginUpdate();
  try {
    work();
    if (!isComplete) model.completeEdit(trial);
    look(trial.changes);
  } finally {
    for (const change of trial.changes.toReversed()) change.execute();
    model.openEdit = openEdit;
    model.endUpdate();
  }
}

/** Where changes that were taken back have put cells. */
const getPlaces = (changes: Change[]): Map<qzCell, qzGeometry> =>
  new Map(
    changes.flatMap(change =>
      change instanceof qzGeometryChange && change.previous ? [[change.cell, change.previous]] : [],
    ),
  );

/** Graphs whose views paint a preview now. */
const painting = new WeakSet<qzGraph>();

/**
 * Shows what changes of the model would look like. A gesture that previews the same work that its release does can't
 * promise anything else than it keeps.
 */
export class ChangePreview {
  graph: qzGraph;
  private shown: Change[] = [];
  /** Shows the same again. */
  private repeat: () => void = () => {};

  constructor(graph: qzGraph) {
    this.graph = graph;
  }

  isActive(): boolean {
    return this.shown.length > 0;
  }

  /** True while the view paints any preview. What it shows then doesn't stand for the state of the model. */
  get isPainting(): boolean {
    return painting.has(this.graph);
  }

  /**
   * Replaces what was shown before. Cells that `mayRest` accepts aren't painted anew, nor what is in them, where the last
   * preview has put them already.
   */
  show(work: () => void, isComplete = false, mayRest: (cell: qzCell) => boolean = () => false): void {
    this.repeat = () => this.show(work, isComplete, mayRest);
    const look = (changes: Change[]): void => {
      const before = this.shown;
      this.shown = changes;
      const places = getPlaces(before);
      const isResting = (change: Change): boolean =>
        change instanceof qzGeometryChange &&
        mayRest(change.cell) &&
        places.get(change.cell)?.equals(change.cell.geometry) === true;
      this.paint([...before, ...changes].filter(change => !isResting(change)));
    };
    try {
      tryChanges(this.graph, work, look, isComplete);
    } finally {
      this.restoreStyles();
    }
  }

  /** Marks what is shown as out of date: the next validation of the view brings back what the model holds. */
  end(): void {
    const { shown } = this;
    this.shown = [];
    for (const change of shown) this.graph.processChange(change);
  }

  /** Lets somebody look at what the model holds, between two frames. */
  pause<T>(look: () => T): T {
    if (!this.isActive()) return look();
    this.end();
    this.graph.view.validate();
    try {
      return look();
    } finally {
      this.repeat();
    }
  }

  private paint(changes: Change[]): void {
    painting.add(this.graph);
    try {
      for (const change of changes) this.graph.processChange(change);
      this.graph.view.validate();
    } finally {
      painting.delete(this.graph);
    }
  }

  /** The styles of the states serve as the cells' current styles, also while another one is seen. */
  private restoreStyles(): void {
    for (const change of this.shown) {
      const state = change instanceof qzStyleChange ? this.graph.view.getState(change.cell) : null;
      if (state) state.style = this.graph.getCellStyle(state.cell);
    }
  }
}
