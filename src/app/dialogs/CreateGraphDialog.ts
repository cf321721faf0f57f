/*
 * Runs a small graph of its own inside a dialog and copies the result into the diagram of the
 * editor. `show` opens the dialog and then calls `init`, which creates the graph and its layout,
 * so the other methods depend on it. Changes to the shapes go through `executeLayout`, which
 * applies them together with the layout, animates the moves and fits the view. New shapes come
 * from `grow`, reached by the button on a shape or by a key; changed labels come back through
 * `fitText`. Closing the dialog destroys the graph, so `insert` copies the cells first.
 */
import { wrap } from '../../core/compose';
import type { qzGraphLayout } from '../../core/layout/qzGraphLayout';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzImage } from '../../core/util/qzImage';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzCellOverlay } from '../../core/view/qzCellOverlay';
import { qzEffects } from '../../core/view/qzEffects';
import { createDialogGraph } from '../../editor/dialogs/createDialogGraph';
import type { Graph } from '../../editor/graph';
import { findFreePlace } from '../../editor/sidebar/insertion/freePlace';
import { createDialogButton, createDialogTitle, placeCancel } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { layoutGroups } from '../../editor/ui/Menus/arrangingMenus';

const VERTEX_STYLE = 'whiteSpace=wrap;html=1;';
/**
 * The size of a new shape, and the least that `fitText` gives to one.
 */
const [WIDTH, HEIGHT] = [100, 40];
/** On both sides of a text together. */
const TEXT_MARGIN = 8;
const CONNECT_SIZE = 26;
const connectSvg =
  `<svg xmlns="http://www.w3.org/2000/svg" width="${CONNECT_SIZE}" height="${CONNECT_SIZE}" viewBox="0 0 26 26">` +
  '<circle cx="13" cy="13" r="10" fill="#1f6fd0" stroke="#fff" stroke-width="2"/>' +
  '<path d="M13 8v10M8 13h10" stroke="#fff" stroke-width="2" stroke-linecap="round"/></svg>';

/** Edges leave the routes of flows to the layout; everywhere else they are straight. */
const edgeStyles: Record<string, string> = {
  horizontalFlow: 'edgeStyle=orthogonalEdgeStyle;rounded=1;html=1;',
  verticalFlow: 'edgeStyle=orthogonalEdgeStyle;rounded=1;html=1;',
};
const STRAIGHT_STYLE = 'html=1;';

/** Builds a small diagram that arranges itself: each shape has a button that adds the next one. */
export class CreateGraphDialog {
  /**
   * The SVG has to be encoded: a bare `#` of its colours would end the data in the URL and begin a
   * fragment.
   */
  static connectImage = new qzImage(`data:image/svg+xml,${encodeURIComponent(connectSvg)}`, CONNECT_SIZE, CONNECT_SIZE);

  readonly container = document.createElement('div');
  /**
   * Set by `init`, as is `layout`; nothing that uses them may run before it.
   */
  graph!: Graph;
  private readonly area = document.createElement('div');
  private layout!: qzGraphLayout;

  constructor(
    private readonly editorUi: EditorUi,
    title: string,
    private readonly type: string,
  ) {
    this.container.className = 'geCreateGraphDialog';
    // Lets a plain `div` take the keyboard focus, without which `onKeyDown` would get no keys from
    // it.
    this.area.tabIndex = 0;
    const hint = document.createElement('p');
    hint.className = 'geDialogHint';
    hint.textContent = qzResources.get('createGraphHint');
    const insert = createDialogButton(qzResources.get('insertDiagram'), () => this.insert());
    insert.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(...placeCancel(cancel, insert));
    // Takes off three dots at the end, as titles of menu items have: `Tree...` becomes `Tree`.
    this.container.append(createDialogTitle(title.replace(/\.\.\.$/, '')), this.area, hint, buttons);
  }

  /** Opens the dialog. Escape would lose what is built, so it asks first. */
  static show(ui: EditorUi, title: string, type: string): void {
    const dialog = new CreateGraphDialog(ui, title, type);
    ui.openDialog(dialog.container, {
      width: 620,
      height: 420,
      closable: false,
      // After Escape, false keeps the dialog open while the question is shown. Agreeing hides it
      // again without `isEsc`, and this time the code below cleans up the graph.
      onClose: (_cancel, isEsc) => {
        if (isEsc) {
          ui.ask(qzResources.get('areYouSure'), { ok: () => ui.hideDialog(true), isRisky: true });
          return false;
        }
        dialog.graph.container?.remove();
        dialog.graph.destroy();
      },
    });
    ui.dialog!.giveUp = () => ui.hideDialog(true, true);
    dialog.init();
  }

  /** Call it once the dialog is shown. */
  init(): void {
    const graph = createDialogGraph(this.editorUi, this.area);
    this.graph = graph;
    // Only the layout moves the shapes.
    graph.graphHandler.moveEnabled = false;
    graph.isCellResizable = () => false;
    graph.isCellRotatable = () => false;
    // Merges the groups into one object, so that `type` finds its layout whichever group it is in.
    const description = Object.assign({}, ...layoutGroups)[this.type];
    this.layout = graph.createLayouts([description])[0] as qzGraphLayout;
    const { cellRenderer } = graph;
    wrap(cellRenderer, 'installCellOverlayListeners', previous => (state, overlay, shape) => {
      previous.call(cellRenderer, state, overlay, shape);
      // Passes the press on as an event of the overlay itself, which is what `addVertex` listens
      // for to add the next shape.
      shape.node.addEventListener('pointerdown', event =>
        overlay.fireEvent(new qzEventObject('pointerdown', 'event', event, 'state', state)),
      );
    });
    wrap(graph, 'labelChanged', previous => (cell, value, event) => {
      const changed = previous.call(graph, cell, value, event);
      // Runs after the original method, so that the new label is what gets measured. Labels of
      // edges don't change any size.
      if (cell.vertex) this.fitText(cell);
      return changed;
    });
    this.area.addEventListener('keydown', event => this.onKeyDown(event));
    // The editor of the label had the keyboard, and it is gone.
    graph.addListener(qzEvent.EDITING_STOPPED, () =>
      setTimeout(() => {
        // The delay lets the focus settle. If it went to a field or to another label meanwhile, it
        // isn't the body that has it, and it stays there.
        if (document.activeElement === document.body) this.area.focus();
      }),
    );
    // Without animation the shapes are placed before this returns, so the selection below finds
    // them ready. The root is added first, as the layout starts at the first vertex.
    this.executeLayout(
      () => {
        const root = this.addVertex(null);
        this.addVertex(root);
        this.addVertex(root);
      },
      null,
      false,
    );
    graph.setSelectionCell(this.getVertices()[0]);
    this.area.focus();
  }

  private getVertices(): qzCell[] {
    return this.graph.getChildVertices(this.graph.getDefaultParent());
  }

  private addVertex(previous: qzCell | null): qzCell {
    const { graph, type } = this;
    // A new shape starts on top of the one it follows, so the animation shows it coming out of
    // there. The first one starts at 0, 0.
    const { x, y } = previous?.geometry ?? { x: 0, y: 0 };
    const vertex = graph.insertVertex(null, null, qzResources.get('text'), x, y, WIDTH, HEIGHT, VERTEX_STYLE);
    if (previous) graph.insertEdge(null, null, '', previous, vertex, edgeStyles[type] ?? STRAIGHT_STYLE);
    const overlay = new qzCellOverlay(
      CreateGraphDialog.connectImage,
      qzResources.get('addShape'),
      null,
      null,
      null,
      'pointer',
    );
    overlay.addListener('pointerdown', () => this.grow(vertex));
    graph.addCellOverlay(vertex, overlay);
    return vertex;
  }

  /** Adds a shape behind another one; its text can be typed at once. */
  private grow(vertex: qzCell): void {
    // A label still being edited is finished first, before the graph changes and another editor
    // opens.
    this.graph.stopEditing(false);
    let added: qzCell;
    this.executeLayout(
      () => {
        added = this.addVertex(vertex);
      },
      () => {
        // Waits for the animation, so that the editor of the label opens where the shape has ended
        // up.
        this.graph.setSelectionCell(added);
        this.graph.startEditingAtCell(added);
      },
    );
  }

  /** Longer texts wrap between their words; the shape grows with them, and the others make room. */
  private fitText(vertex: qzCell): void {
    const { graph } = this;
    // A copy, because the comparison below needs the old geometry unchanged, and the model has to
    // see the new one as a change to record it.
    const geometry = vertex.geometry!.clone();
    geometry.width = Math.max(WIDTH, graph.getPreferredSizeForCell(vertex, 0, true)!.width);
    // Measures the height at the width just chosen, less the margin: a shape 100 wide is measured
    // for a text 92 wide. A result below 40 is raised to 40.
    const wrapped = graph.getPreferredSizeForCell(vertex, geometry.width - TEXT_MARGIN, true)!;
    geometry.height = Math.max(HEIGHT, wrapped.height);
    // A text that needs no other size causes no layout and no animation.
    if (!geometry.equals(vertex.geometry)) this.executeLayout(() => graph.model.setGeometry(vertex, geometry));
  }

  /** Runs the layout after a change and shows how the shapes move to their places; then goes on with `post`. */
  executeLayout(change?: (() => void) | null, post?: (() => void) | null, animate = true): void {
    const { graph } = this;
    const { model } = graph;
    // The change and the layout share one transaction, so the animation gets the changes of both.
    // The open edit is taken from inside, while it is still the current one.
    const { changes } = transaction(model, () => {
      change?.();
      this.layout.execute(graph.getDefaultParent(), this.getVertices()[0]);
      return model.openEdit;
    });
    const finish = (): void => {
      // The dialog may have been closed meanwhile.
      if (!graph.container?.isConnected) return;
      this.fit();
      post?.();
    };
    // With animation, `post` runs some time after this method has returned; without it, before.
    if (animate) qzEffects.animateChanges(graph, changes, finish);
    else finish();
  }

  /** Shows everything, in the middle. */
  private fit(): void {
    const { view } = this.graph;
    const { clientWidth, clientHeight } = this.area;
    const { x, y, width, height } = view.getGraphBounds();
    // Turns the bounds from the view back into those of the model. At a scale of 0.5 and a shift
    // of 10, an x of 100 is 100 / 0.5 - 10 = 190.
    const [left, top] = [x / view.scale - view.translate.x, y / view.scale - view.translate.y];
    const [w, h] = [width / view.scale, height / view.scale];
    const margin = 2 * CONNECT_SIZE;
    // The tighter side decides, and small diagrams aren't enlarged past 1. For 800 by 200 in an
    // area of 600 by 300, the margin of 52 leaves 548 / 800 = 0.685 and 248 / 200 = 1.24, so 0.685
    // is used.
    const scale = Math.min(1, (clientWidth - margin) / w, (clientHeight - margin) / h);
    // Half of the free space goes before the diagram. At a scale of 1, with an area 600 wide, a
    // width of 300 and a left edge at 20, the shift is 150 - 20 = 130, which puts the edge at 150.
    view.scaleAndTranslate(scale, (clientWidth / scale - w) / 2 - left, (clientHeight / scale - h) / 2 - top);
  }

  private onKeyDown(event: KeyboardEvent): void {
    const { graph } = this;
    // While a label is edited, the keys belong to its text.
    if (event.defaultPrevented || graph.isEditing()) return;
    const selected = graph.getSelectionCell();
    if (event.key === 'Insert' && selected?.vertex) this.grow(selected);
    else if ((event.key === 'Enter' || event.key === 'F2') && selected) graph.startEditingAtCell(selected);
    else if (event.key === 'Delete' || event.key === 'Backspace') this.removeSelected();
    else if (event.key.startsWith('Arrow')) this.selectNext(event.key === 'ArrowLeft' || event.key === 'ArrowUp');
    else return;
    // Reached by the handled keys alone; the rest have returned above and keep their usual effect.
    // Listeners further out don't get the handled ones.
    event.preventDefault();
    event.stopPropagation();
  }

  private selectNext(backwards: boolean): void {
    const vertices = this.getVertices();
    const index = vertices.indexOf(this.graph.getSelectionCell()!) + (backwards ? -1 : 1);
    // Wraps at both ends. With 3 shapes, 3 % 3 is 0, the first, and -1 % 3 stays -1, which `at`
    // reads as the last.
    this.graph.setSelectionCell(vertices.at(index % vertices.length)!);
  }

  /** One shape stays, for the others to begin at. */
  private removeSelected(): void {
    const { graph } = this;
    // Worked out before the removal. When all shapes are selected, nothing is left and nothing
    // gets removed, so the layout still has a first vertex.
    const left = this.getVertices().filter(cell => !graph.isCellSelected(cell));
    if (!left.length) return;
    this.executeLayout(
      () => graph.removeCells(graph.getSelectionCells()),
      () => graph.setSelectionCell(left[0]),
    );
  }

  /** Puts what was built into the middle of the diagram. */
  private insert(): void {
    this.graph.stopEditing(false);
    // This `graph` is the diagram in the editor; `this.graph` is the one in the dialog.
    const { graph } = this.editorUi.editor;
    const cells = this.graph.getChildCells(this.graph.getDefaultParent());
    const bounds = this.graph.getBoundingBoxFromGeometry(cells, true)!;
    const { x, y } = findFreePlace(graph, new qzRectangle(0, 0, bounds.width, bounds.height), true);
    const inserted = transaction(graph.model, () => {
      // Moves the cells by the distance between the two places: bounds that begin at -50 and a
      // free place at 200 give 250.
      const copies = graph.importCells(cells, x - bounds.x, y - bounds.y, graph.getDefaultParent());
      graph.fireEvent(new qzEventObject('cellsInserted', 'cells', copies));
      return copies;
    });
    // Comes after the import, since closing destroys the graph that the cells belong to.
    this.editorUi.hideDialog();
    graph.selectAndShow(inserted);
  }
}
