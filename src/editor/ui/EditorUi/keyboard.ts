import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzClient } from '../../../core/util/qzClient';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { getStackLayout } from '../../graph/arranging/layouts';
import type { Step } from '../../graph/containers/Container';
import { indentText } from '../../graph/labels/indentText';
import { EditorKeyHandler } from '../EditorKeyHandler';
import { KeyWatch } from '../KeyWatch';
import { EditorUi } from './EditorUi';

const [TAB, ENTER, ESCAPE, SPACE] = [9, 13, 27, 32];

/** Elements that have nothing to do with keys after a click. */
const clickable = 'button, a, [role="button"], [role="tab"], [type="checkbox"], [type="radio"]';

/** Some languages have wide spaces, or others with AltGr. */
const isSpace = ({ charCode }: KeyboardEvent): boolean =>
  /\s/.test(String.fromCharCode(charCode)) && charCode !== ENTER;

/** Whether the text selection stands in an item of a list. */
function isInList(): boolean {
  const node = document.getSelection()?.anchorNode;
  const element = node instanceof Element ? node : node?.parentElement;
  return !!element?.closest('li');
}

const keyboard = feature<EditorUi>()({
  createKeyHandler(): EditorKeyHandler {
    const setSpace = (event: KeyboardEvent): void => {
      if (event.code === 'Space' || event.keyCode === SPACE) this.isSpaceDown = event.type === 'keydown';
    };
    // The window that has the keyboard by then gets the release of the key.
    const release = (): void => {
      this.isSpaceDown = false;
    };
    document.addEventListener('keydown', setSpace);
    document.addEventListener('keyup', setSpace);
    window.addEventListener('blur', release);
    const keyWatch = new KeyWatch();
    this.keyWatch = keyWatch;
    this.destroyFunctions?.push(() => {
      document.removeEventListener('keydown', setSpace);
      document.removeEventListener('keyup', setSpace);
      window.removeEventListener('blur', release);
      keyWatch.destroy();
    });
    return new EditorKeyHandler(this);
  },

  /**
   * A press on the canvas gives it the keyboard, also where the graph leaves the browser nothing to do. So does the end
   * of a label's editing, unless something else in the page has taken the keyboard.
   */
  letCanvasTakeFocus(): void {
    const { graph } = this.editor;
    const { container } = graph;
    if (!container) return;
    container.tabIndex = 0;
    container.addEventListener('pointerdown', event => {
      const isField = (event.target as Element).closest('input, textarea, select, button, [contenteditable="true"]');
      // A finger hasn't ended the typing yet, and two won't
      if (!isField && !graph.isEditing()) container.focus({ preventScroll: true });
    });
    // At once, since the next key may wait already: Tab would leave the canvas, and what follows it would be lost.
    graph.addListener(qzEvent.EDITING_STOPPED, () => {
      if (document.activeElement === document.body && !graph.isEditing()) container.focus({ preventScroll: true });
    });
  },

  /**
   * In a frame of another page, a press takes the keyboard from there, or from the next editor: browsers leave it where
   * what is pressed lets them do nothing, as menus and tools do.
   */
  letFrameTakeFocus(): void {
    const takeFocus = (): void => {
      if (!document.hasFocus()) window.focus();
    };
    window.addEventListener('pointerdown', takeFocus, true);
    this.destroyFunctions?.push(() => window.removeEventListener('pointerdown', takeFocus, true));
  },

  /**
   * Buttons and checkboxes beside the canvas that are clicked don't keep the keyboard: the next key is meant for the
   * diagram. Fields keep it, and so does whatever is pressed with the keyboard, until Escape.
   */
  letPanelsReturnFocus(): void {
    for (const panel of [this.sidebarContainer, this.formatContainer, this.tabContainer, this.statusContainer]) {
      panel?.addEventListener('click', event => {
        if (event.detail === 0) return;
        // What was clicked may have gone, as page tabs do.
        const isOver = (): boolean => {
          const focused = document.activeElement;
          return focused === document.body || panel.contains(focused?.closest(clickable) ?? null);
        };
        // On a busy machine, the next key comes before any timer.
        if (isOver()) this.returnFocusNow();
        // What takes the keyboard after this event, such as the box of a clicked label.
        setTimeout(() => {
          if (this.editor && isOver()) this.returnFocus();
        });
      });
    }
    // What was pressed by a key may have gone with what it did, as the button that closes a library has.
    const findLostFocus = (event: MouseEvent): void => {
      if (event.detail > 0) return;
      setTimeout(() => {
        if (this.editor && document.activeElement === document.body) this.returnFocus();
      });
    };
    this.container.addEventListener('click', findLostFocus, { capture: true });
    // What Escape closes or gives up there comes first, and says so.
    this.container.addEventListener('keydown', event => {
      const target = event.target as Element;
      if (event.key !== 'Escape' || event.defaultPrevented || this.dialogs?.length) return;
      if (target !== this.container && !this.diagramContainer.contains(target)) this.returnFocus();
    });
  },

  /**
   * Moves the selected cells, or resizes them, by a step in a direction. What a held key does is one step of the
   * history.
   */
  nudge(dx: number, dy: number, step: number | null, resize = false, isRepeated = false): void {
    const { graph, undoManager } = this.editor;
    const before = undoManager.history.at(-1);
    // Devices of a rack can only go on by whole units
    const parents = new Set(graph.getSelectionCells().map(({ parent }) => parent));
    const unit = parents.size === 1 ? getStackLayout(graph, [...parents][0])?.gridSize : null;
    const distance = Math.max(step ?? 1, unit ?? 0);
    if (resize) this.resizeSelection(dx * distance, dy * distance);
    else if (!this.shiftPieces({ x: dx, y: dy })) {
      graph.moveCells(graph.getMovableCells(graph.getSelectionCells()), dx * distance, dy * distance);
    }
    this.showSelectedCell();
    const after = undoManager.history.at(-1);
    if (isRepeated && before && after && before === this.lastNudge) {
      // Where something holds the cells, there is no new step.
      if (before !== after) this.joinEdits(before, after);
      return;
    }
    this.lastNudge = after === before ? null : (after ?? null);
  },

  /** Selected lanes, rows and members of a class change places with their neighbours. False where something else is selected. */
  shiftPieces(step: Step): boolean {
    const { graph } = this.editor;
    const pieces = new Set(graph.getMovableCells(graph.getSelectionCells()));
    const [container, ...others] = new Set(Array.from(pieces, ({ parent }) => parent));
    if (!container || others.length > 0) return false;
    return transaction(graph.model, () => graph.asContainer(container).shiftPieces(pieces, step));
  },

  resizeSelection(dx: number, dy: number): void {
    const { graph } = this.editor;
    const resized = graph
      .getResizableCells(graph.model.getTopmostCells(graph.getSelectionCells()))
      .filter((cell: qzCell) => graph.model.isVertex(cell));
    transaction(graph.model, () => {
      for (const cell of resized) {
        const geometry = graph.getCellGeometry(cell);
        if (!geometry) continue;
        // Keys go by what is seen: a shape that lies on its side gets wider by its height
        const [wider, higher] = Math.abs(graph.getCellRotation(cell)) % 180 === 90 ? [dy, dx] : [dx, dy];
        // What has no size can't be seen or pressed any more
        const grow = (length: number, by: number): number => (by ? Math.max(1, length + by) : length);
        graph.setCellSize(cell, { width: grow(geometry.width, wider), height: grow(geometry.height, higher) });
      }
    });
  },

  /** Keys lead to cells that no pointer has gone to, and out of sight. */
  showSelectedCell(): void {
    const { graph } = this.editor;
    if (graph.getSelectionCount() === 1) graph.scrollCellToVisible(graph.getSelectionCell()!);
  },

  /** Escape, when there is nothing to give up. */
  leaveCanvas(): void {
    this.editor.graph.clearSelection();
  },

  onKeyDown(event: KeyboardEvent): void {
    const { graph } = this.editor;
    if (event.keyCode !== TAB || !graph.isEnabled() || event.ctrlKey || event.defaultPrevented) return;
    if (graph.isEditing()) this.editTab(event);
    else {
      if (event.altKey) graph.selectParentCell();
      else graph.selectCell(!event.shiftKey);
      this.showSelectedCell();
      if (graph.isSelectionEmpty()) this.announce(qzResources.get('emptyPage'));
    }
    event.preventDefault();
    event.stopPropagation();
  },

  /** Tab in a label: indents lists and selected text, types a tab, or ends the editing with Shift. */
  editTab(event: KeyboardEvent): void {
    const { cellEditor } = this.editor.graph;
    const isRichText = cellEditor.isContentEditing();
    const isNested = isRichText && (cellEditor.isTextSelected() || isInList());
    if (event.altKey || (!isNested && event.shiftKey)) this.editor.graph.stopEditing(false);
    else if (isNested) indentText(cellEditor.textarea!, event.shiftKey ? 'outdent' : 'indent');
    else cellEditor.insertTab(isRichText ? null : 4);
  },

  /** Typing on a selected cell replaces its label. */
  onKeyPress(event: KeyboardEvent): void {
    const { graph } = this.editor;
    // The space bar holds the canvas for the pointer, where the browser would turn the page. After an accent, it writes that.
    if (isSpace(event) && !graph.isEditing()) event.preventDefault();
    if (!this.isImmediateEditingEvent(event) || !this.findTypedCell(event)) return;
    // On a Mac, Alt writes signs such as @ and ł
    const isCommand = event.ctrlKey || event.metaKey || (event.altKey && !qzClient.IS_MAC);
    if (!event.charCode || event.charCode === ESCAPE || isCommand) return;
    graph.escape();
    graph.startEditing(event, String.fromCharCode(event.charCode));
    event.preventDefault();
  },

  /** The cell whose label typing replaces now. */
  findTypedCell(event?: KeyboardEvent): qzCell | null {
    const { graph } = this.editor;
    if (!graph.isEnabled() || graph.isEditing() || graph.isSelectionEmpty()) return null;
    // A selected table or row is edited in its first cell: the text there isn't what the user wants to replace.
    const selected = graph.getSelectedLabelCell()!;
    const edited = graph.getStartEditingCell(selected, event);
    const isWanted = edited === selected || !graph.getLabel(edited);
    return isWanted && graph.isCellEditable(edited) ? edited : null;
  },

  /** The space bar moves the canvas, and Enter is a command. */
  isImmediateEditingEvent(event: KeyboardEvent): boolean {
    return !isSpace(event) && event.key !== 'Enter';
  },

  /** Duplicates the selection; of a table, whole rows. */
  ctrlEnter(): void {
    const { graph } = this.editor;
    if (!graph.isEnabled()) return;
    try {
      const cells = graph
        .getSelectionCells()
        .map((cell: qzCell) => (graph.isTableCell(cell) ? graph.model.getParent(cell)! : cell));
      graph.setSelectionCells(graph.duplicateCells([...new Set(cells)], false));
    } catch (error) {
      this.handleError(error);
    }
  },
});

type Keyboard = typeof keyboard;
declare module './EditorUi' {
  interface EditorUi extends Keyboard {
    /** The edit of the last arrow key, which a held key goes on with. */
    lastNudge: qzUndoableEdit | null;
    keyWatch: KeyWatch | null;
    /** The names of commands by key code, for keys that are pressed with Alt. Plug-ins may add theirs. */
    altShiftActions: Record<number, string>;
    ctrlAltActions: Record<number, string>;
    ctrlAltShiftActions: Record<number, string>;
  }
}
extend(EditorUi, keyboard);
Object.assign(EditorUi.prototype, {
  lastNudge: null,
  keyWatch: null,
  altShiftActions: {},
  ctrlAltActions: {},
  ctrlAltShiftActions: {},
});
