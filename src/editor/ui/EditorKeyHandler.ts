import { type KeyFunction, qzKeyHandler } from '../../core/handler/qzKeyHandler';
import type { qzCell } from '../../core/model/qzCell';
import { qzClient } from '../../core/util/qzClient';
import type { Action } from './Action';
import type { EditorUi } from './EditorUi';

const directions: Record<number, [name: 'west' | 'north' | 'east' | 'south', x: number, y: number]> = {
  37: ['west', -1, 0],
  38: ['north', 0, -1],
  39: ['east', 1, 0],
  40: ['south', 0, 1],
};

const [TAB, B, F, I, K, S, U, Y, Z] = [9, 66, 70, 73, 75, 83, 85, 89, 90];
const [COMMA, PERIOD, PLUS, MINUS] = [188, 190, 107, 109];
const [MENU, F10] = [93, 121];
/** What text fields have no use for: new documents, opening, printing and saving. */
const DOCUMENT_KEYS = [78, 79, 80, S];

/** Fields whose text is edited with the keys and menus of the platform. */
export const textField = 'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea';

/** Other elements whose text is being edited. */
export const editedText = '[contenteditable]:not([contenteditable="false"])';

/** The keys of an editor window: they run commands by name, and move the selected cells. */
export class EditorKeyHandler extends qzKeyHandler {
  constructor(private readonly ui: EditorUi) {
    super(ui.editor.graph);
    for (const { code, control, alt, shift, action } of ui.actions.getKeyBindings()) {
      if (alt) this.getAltActions(control, shift)![code] ??= action;
      else this.bindAction(code, control, action, shift);
    }
    this.bindControlKey(13, () => ui.ctrlEnter());
    this.bindKey(MENU, () => ui.openContextMenu());
    this.bindShiftKey(F10, () => ui.openContextMenu());
  }

  /** Commands that are disabled leave the key to the page. */
  bindAction(code: number, control: boolean, key: string, isShift = false): void {
    const run: KeyFunction = () => {
      const action = this.ui.actions.get(key);
      if (action?.isEnabled()) this.run(action);
    };
    if (control && isShift) this.bindControlShiftKey(code, run);
    else if (control) this.bindControlKey(code, run);
    else if (isShift) this.bindShiftKey(code, run);
    else this.bindKey(code, run);
  }

  private run(action: Action): void {
    const focused = document.activeElement;
    action.funct();
    // What takes the keyboard tells of itself
    if (document.activeElement === focused) this.ui.tellCommand?.(action);
  }

  private getAltActions(control: boolean, shift: boolean): Record<number, string> | null {
    if (control) return shift ? this.ui.ctrlAltShiftActions : this.ui.ctrlAltActions;
    return shift ? this.ui.altShiftActions : null;
  }

  /** Documents that are only read are still printed, saved elsewhere and searched. Commands that edit are disabled then. */
  override isGraphActive(): boolean {
    const { editor } = this.ui;
    return !editor.isChromelessView() || editor.editable || super.isGraphActive();
  }

  /**
   * Commands also work from panels, menus and floating windows, whose own keys come without Control. Text fields have
   * keys with Control too, but none for documents.
   */
  override isGraphEvent(event: KeyboardEvent): boolean {
    if (this.ui.dialog) return false;
    if (super.isGraphEvent(event)) return true;
    const { target } = event;
    if (!(target instanceof HTMLElement) || !this.isControlDown(event)) return false;
    const isField = !DOCUMENT_KEYS.includes(event.keyCode) && (target.isContentEditable || target.matches(textField));
    return !isField && (this.ui.container.contains(target) || target.closest('.qzWindow') !== null);
  }

  /** While a label is edited, these keys still run commands on its text. */
  override isEventIgnored(event: KeyboardEvent): boolean {
    const { keyCode: code, shiftKey: shift } = event;
    const control = this.isControlDown(event);
    const isRichText = this.ui.editor.graph.cellEditor.isContentEditing();
    const isOwnEngine = qzClient.IS_FF || qzClient.IS_SF;
    const isAllowed =
      (code === TAB && shift) ||
      (control && [...DOCUMENT_KEYS, Z].includes(code)) ||
      // Who searches or sets a link types on at once: without a dialog, that would take the place of the label.
      (control && !shift && [Y, COMMA, PERIOD, U, F, K].includes(code)) ||
      (control && [B, I].includes(code) && (!isRichText || isOwnEngine)) ||
      ((control || shift) && [PLUS, MINUS].includes(code) && (isRichText || isOwnEngine));
    return !isAllowed && super.isEventIgnored(event);
  }

  /** What the key gives up first: a gesture, a tool, or something that is open. */
  private isBusy(): boolean {
    const { editor, currentMenu } = this.ui;
    const { graph } = editor;
    const isInGesture =
      graph.isMouseDown || graph.connectionHandler.isConnecting() || this.ui.heldHandle?.isHeld() === true;
    return isInGesture || graph.freehand?.isDrawing() || this.ui.isShapePickerVisible() || currentMenu !== null;
  }

  override escape(event: KeyboardEvent): void {
    const isBusy = this.isBusy();
    super.escape(event);
    if (!isBusy) this.ui.leaveCanvas();
  }

  override getFunction(event: KeyboardEvent): KeyFunction | null {
    const { graph } = this.ui.editor;
    if (!graph.isEnabled()) return super.getFunction(event);
    const control = this.isControlDown(event);
    const { altKey: alt, shiftKey: shift, keyCode } = event;
    // Combinations with Alt always act, whatever is selected.
    const name = alt && this.getAltActions(control, shift)?.[keyCode];
    const action = name && this.ui.actions.get(name);
    if (action) return () => this.run(action);

    // Also gives up what would be the first step.
    if (keyCode === Z && control && !shift && graph.isMouseDown) return () => graph.escape();

    const direction = directions[keyCode];
    const { heldHandle } = this.ui;
    if (direction && !alt && !control && heldHandle?.isHeld()) {
      return () => heldHandle.drag(direction[1], direction[2], shift);
    }
    if (!direction || graph.isSelectionEmpty()) return super.getFunction(event);
    const cell = graph.getSelectionCell()!;
    if (alt && shift && !control && graph.model.isVertex(cell)) return () => this.connect(cell, direction[0], event);
    return () => {
      const [, x, y] = direction;
      const steps = 1 + this.missedRepeats;
      this.ui.nudge(x * steps, y * steps, shift ? graph.gridSize : null, control, event.repeat);
    };
  }

  /** Draws a connected copy in the direction of the arrow key, also where another shape lies: a command connects that. */
  private connect(cell: qzCell, direction: string, event: KeyboardEvent): void {
    const { graph } = this.ui.editor;
    const cells = graph.connectNext(cell, direction, { event, isNew: true });
    if (!cells.length) return;
    const [first] = cells;
    const isOnlyEdge = cells.length === 1 && graph.model.isEdge(first);
    const selected = isOnlyEdge ? graph.model.getTerminal(first, false) : cells.at(-1);
    if (!selected) return;
    graph.selectAndShow([selected]);
    this.ui.hoverIcons?.update(graph.view.getState(selected));
  }
}
