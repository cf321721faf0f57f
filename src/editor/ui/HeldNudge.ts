import { ChangePreview } from '../../core/handler/ChangePreview';
import type { qzCell } from '../../core/model/qzCell';
import { qzPoint } from '../../core/util/qzPoint';
import type { qzCellState } from '../../core/view/qzCellState';
import type { Graph } from '../graph';
import type { EditorUi } from './EditorUi/EditorUi';
import { interruptions, workOnCells } from './workOnCells';

/** To move or resize more cells takes longer than until the key repeats. */
const MANY = 1000;
/** With more of them in sight, their frames alone show where they are going. */
const MANY_IN_SIGHT = 300;

/** Whatever else the user does may depend on where the cells are, and not every release of a key is told to the window. */
const endings = [...interruptions, 'keyup', 'wheel', 'blur'];

interface Nudge {
  /** Null for the usual one. */
  step: number | null;
  isResize: boolean;
  /** The key goes on with what it has done before. */
  isRepeated: boolean;
}

/**
 * Those of the cells that are in sight, and those where lines in sight begin and end: lines would run another way if these
 * stayed behind.
 */
function findSeen({ view }: Graph, cells: qzCell[]): qzCell[] {
  const all = new Set(cells);
  const seen = new Set<qzCell>();
  for (const { cell } of view.largeDrawing?.queue.getStatesInSight() ?? []) {
    for (const start of [cell, cell.source, cell.target]) {
      for (let next = start; next; next = next.parent) if (all.has(next)) seen.add(next);
    }
  }
  return [...seen];
}

/**
 * Very many cells that an arrow key moves or resizes while it is held down. Those in sight show that at once. The diagram
 * follows when the key is up, or before anybody else reads or changes it.
 */
class HeldNudge {
  private x = 0;
  private y = 0;
  private readonly preview: ChangePreview;
  private readonly seen: qzCell[];
  /** Where the selected ones in sight were before. */
  private readonly places: { state: qzCellState; x: number; y: number }[];
  private readonly listening = new AbortController();

  constructor(
    private readonly ui: EditorUi,
    cells: qzCell[],
    private readonly nudge: Nudge,
  ) {
    const { graph } = ui.editor;
    graph.model.settle();
    this.preview = new ChangePreview(graph);
    const seen = findSeen(graph, cells);
    const isShown = seen.length < MANY_IN_SIGHT;
    this.seen = isShown ? seen : [];
    this.places = graph.view
      .getCellStates(isShown ? graph.getSelectionCells() : [])
      .filter(state => state.cell.vertex && graph.view.largeDrawing?.queue.isInSight(state))
      .map(state => ({ state, x: state.x, y: state.y }));
    const end = (event: Event): void => {
      if (event.type === 'keyup') this.release();
      else if (!(event instanceof KeyboardEvent && event.repeat)) this.finish();
    };
    for (const type of endings) {
      window.addEventListener(type, end, { capture: true, signal: this.listening.signal });
    }
  }

  goOn(x: number, y: number): void {
    const { ui, seen, nudge } = this;
    const { graph } = ui.editor;
    const { model, view, selectionCellsHandler } = graph;
    this.x += x;
    this.y += y;
    const [dx, dy] = [this.x, this.y].map(distance => distance * (nudge.step ?? 1));
    const change = (): unknown => (nudge.isResize ? ui.resizeSelection(dx, dy, seen) : graph.moveCells(seen, dx, dy));
    // The preview changes the diagram for a moment, which would end this
    model.restingEdit = null;
    if (seen.length > 0) this.preview.show(change);
    model.restingEdit = this;
    const distance = new qzPoint(dx * view.scale, dy * view.scale);
    selectionCellsHandler.shiftFrames(nudge.isResize || this.isAnyHeldBack(distance) ? null : distance);
  }

  /** Containers and locks hold cells, but not their frames. */
  private isAnyHeldBack({ x, y }: qzPoint): boolean {
    return this.places.some(({ state, ...from }) => Math.hypot(state.x - from.x - x, state.y - from.y - y) > 0.5);
  }

  private end(): void {
    this.ui.editor.graph.model.restingEdit = null;
    this.listening.abort();
    this.preview.end();
  }

  private release(): void {
    this.end();
    const { ui, nudge } = this;
    const { graph, undoManager } = ui.editor;
    const before = undoManager.history.at(-1);
    workOnCells(
      ui,
      graph.getSelectionCells(),
      () => ui.shiftSelection(this.x, this.y, nudge.step, nudge.isResize),
      () => {
        ui.joinNudges(before, nudge.isRepeated);
        this.showResult();
      },
    );
  }

  finish(): void {
    this.end();
    const { step, isResize, isRepeated } = this.nudge;
    this.ui.nudge(this.x, this.y, step, isResize, isRepeated);
    this.showResult();
  }

  /** Where something holds all cells, no change brings back what was shown. */
  private showResult(): void {
    const { view, selectionCellsHandler } = this.ui.editor.graph;
    view.validate();
    selectionCellsHandler.restoreFrames();
  }

  /** It has a single step. */
  advance(): void {
    this.finish();
  }
}

/** Moves or resizes the selected cells by steps of an arrow key. */
export function nudgeByKey(ui: EditorUi, x: number, y: number, nudge: Nudge): void {
  const { graph } = ui.editor;
  const { restingEdit } = graph.model;
  if (restingEdit instanceof HeldNudge) restingEdit.goOn(x, y);
  else {
    const cells = graph.getMovableCells(graph.getSelectionCells());
    if (cells.length < MANY) ui.nudge(x, y, nudge.step, nudge.isResize, nudge.isRepeated);
    else new HeldNudge(ui, cells, nudge).goOn(x, y);
  }
}
