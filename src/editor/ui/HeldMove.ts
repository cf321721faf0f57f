import { ChangePreview } from '../../core/handler/ChangePreview';
import type { qzCell } from '../../core/model/qzCell';
import type { EditorUi } from './EditorUi/EditorUi';
import { interruptions, workOnCells } from './workOnCells';

/** To move more cells takes longer than until the key repeats. */
const MANY = 1000;
/** With more of them in sight, their frames alone show where they are going. */
const MANY_IN_SIGHT = 300;

/** Whatever else the user does may depend on where the cells are, and not every release of a key is told to the window. */
const endings = [...interruptions, 'keyup', 'wheel', 'blur'];

/**
 * Very many cells on their way while an arrow key is held down. Those in sight are shown there at once. The diagram follows
 * when the key is up, or before anybody else reads or changes it.
 */
class HeldMove {
  private x = 0;
  private y = 0;
  private readonly preview: ChangePreview;
  private readonly seen: qzCell[];
  private readonly listening = new AbortController();

  constructor(
    private readonly ui: EditorUi,
    cells: qzCell[],
    private readonly step: number | null,
    private readonly isRepeated: boolean,
  ) {
    const { graph } = ui.editor;
    const { model, view } = graph;
    model.settle();
    this.preview = new ChangePreview(graph);
    const seen = view.getCellStates(cells).filter(state => view.largeDrawing?.queue.isInSight(state));
    this.seen = seen.length < MANY_IN_SIGHT ? seen.map(({ cell }) => cell) : [];
    const end = (event: Event): void => {
      if (event.type === 'keyup') this.release();
      else if (!(event instanceof KeyboardEvent && event.repeat)) this.finish();
    };
    for (const type of endings) {
      window.addEventListener(type, end, { capture: true, signal: this.listening.signal });
    }
  }

  goOn(x: number, y: number): void {
    const { graph } = this.ui.editor;
    const { model, view } = graph;
    this.x += x;
    this.y += y;
    const [dx, dy] = [this.x, this.y].map(distance => distance * (this.step ?? 1));
    // The preview changes the diagram for a moment, which would end this
    model.restingEdit = null;
    if (this.seen.length > 0) this.preview.show(() => graph.moveCells(this.seen, dx, dy));
    model.restingEdit = this;
    graph.selectionCellsHandler.shiftFrames(dx * view.scale, dy * view.scale);
  }

  private end(): void {
    this.ui.editor.graph.model.restingEdit = null;
    this.listening.abort();
    this.preview.end();
  }

  private release(): void {
    this.end();
    const { ui } = this;
    const { graph, undoManager } = ui.editor;
    const before = undoManager.history.at(-1);
    workOnCells(
      ui,
      graph.getSelectionCells(),
      () => ui.shiftSelection(this.x, this.y, this.step),
      () => {
        ui.joinNudges(before, this.isRepeated);
        this.showResult();
      },
    );
  }

  finish(): void {
    this.end();
    this.ui.nudge(this.x, this.y, this.step, false, this.isRepeated);
    this.showResult();
  }

  /** Where something holds all cells, no change brings back what was shown. */
  private showResult(): void {
    const { view, selectionCellsHandler } = this.ui.editor.graph;
    view.validate();
    selectionCellsHandler.shiftFrames(0, 0);
  }

  /** It has a single step. */
  advance(): void {
    this.finish();
  }
}

/** Moves the selected cells by steps of an arrow key. */
export function moveByKey(ui: EditorUi, x: number, y: number, step: number | null, isRepeated: boolean): void {
  const { graph } = ui.editor;
  const { restingEdit } = graph.model;
  if (restingEdit instanceof HeldMove) restingEdit.goOn(x, y);
  else {
    const cells = graph.getMovableCells(graph.getSelectionCells());
    if (cells.length < MANY) ui.nudge(x, y, step, false, isRepeated);
    else new HeldMove(ui, cells, step, isRepeated).goOn(x, y);
  }
}
