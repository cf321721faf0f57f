import { qzGeometryChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import { LEAVING } from '../util/askOnLeaving';
import { qzAnimation } from '../util/qzAnimation';
import { qzEvent } from '../util/qzEvent';
import { qzPoint } from '../util/qzPoint';
import { wantsLessMotion } from '../util/wantsLessMotion';
import type { qzCellState } from './qzCellState';
import { qzCellStatePreview } from './qzCellStatePreview';
import type { qzGraph } from './qzGraph';

/** How far cells have been moved, from the geometry before the first of the changes to the present one. */
const getMoves = (changes: readonly object[]): Map<qzCell, qzPoint> => {
  const moves = new Map<qzCell, qzPoint>();
  for (const change of changes) {
    if (!(change instanceof qzGeometryChange) || moves.has(change.cell)) continue;
    const { cell, previous } = change;
    const geometry = cell.getGeometry();
    if (!cell.isVertex() || !geometry || !previous || geometry.relative || previous.relative) continue;
    moves.set(cell, new qzPoint(geometry.x - previous.x, geometry.y - previous.y));
  }
  return moves;
};

/** What a glide doesn't outlast: who acts means the diagram as it will be. */
const interruptions = ['pointerdown', 'keydown', LEAVING];

/**
 * Lets cells glide from where they were to where changes have put them: by default those of the open transaction, which
 * has to stay open until `DONE` then. It ends at once when the user or anything else goes on with the diagram.
 */
export class qzMorphing extends qzAnimation {
  graph: qzGraph;
  /** The greatest number of steps. */
  steps: number;
  step = 0;
  /** A step covers the rest of the way divided by this, so that larger values move more softly. */
  ease: number;
  /** Null for all cells that were moved. */
  cells: qzCell[] | null = null;
  private moves: Map<qzCell, qzPoint> | null = null;
  /** The share of the way that is left. */
  private rest = 1;

  constructor(graph: qzGraph, steps?: number | null, ease?: number | null, delay?: number) {
    steps ??= 12;
    ease ??= 4;
    super(delay);
    this.graph = graph;
    this.steps = wantsLessMotion() ? 1 : steps;
    this.ease = ease;
  }

  /** The changes that have moved the cells. */
  getChanges(): readonly object[] {
    return this.graph.model.openEdit.changes;
  }

  override startAnimation(): void {
    super.startAnimation();
    for (const name of interruptions) window.addEventListener(name, this.finish, true);
    this.graph.model.addListener(qzEvent.BEFORE_EDIT, this.finish);
    this.graph.model.addListener(qzEvent.CHANGE, this.finish);
  }

  override stopAnimation(): void {
    for (const name of interruptions) window.removeEventListener(name, this.finish, true);
    this.graph.model.removeListener(this.finish);
    super.stopAnimation();
  }

  /** Shows all cells where they belong. */
  readonly finish = (): void => {
    this.step = this.steps;
    this.updateAnimation();
  };

  updateAnimation(): void {
    this.moves ??= getMoves(this.getChanges());
    this.step++;
    this.rest = this.step >= this.steps ? 0 : this.rest * (1 - 1 / Math.max(1, this.ease));

    const preview = new qzCellStatePreview(this.graph);
    for (const cell of this.cells ?? this.moves.keys()) this.animateCell(cell, preview);
    this.show(preview);
    if (preview.isEmpty() || this.step >= this.steps) this.stopAnimation();
  }

  show(preview: qzCellStatePreview): void {
    preview.show();
  }

  /** A cell moves by itself unless it moves with one that holds it. */
  private animateCell(cell: qzCell, preview: qzCellStatePreview): void {
    const { view } = this.graph;
    for (let parent = cell.getParent(); parent !== null; parent = parent.getParent()) {
      if (this.stopRecursion(view.getState(parent), this.moves!.get(parent))) return;
    }
    const state = view.getState(cell);
    const move = this.moves!.get(cell);
    if (!state || !move || (move.x === 0 && move.y === 0)) return;
    preview.moveState(state, -move.x * this.rest * view.scale, -move.y * this.rest * view.scale);
  }

  /** True when a cell moves and so takes along what is in it. */
  stopRecursion(_state?: qzCellState | null, delta?: { x: number; y: number } | null): boolean {
    return delta != null && (delta.x !== 0 || delta.y !== 0);
  }
}
