import { extend, feature, wrap } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGraphModel } from '../../../core/model/qzGraphModel';
import { transaction } from '../../../core/model/transaction';
import { qzClient } from '../../../core/util/qzClient';
import { qzClipboard } from '../../../core/util/qzClipboard';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzGraph } from '../../../core/view/qzGraph';
import type { Graph } from '../../graph';
import { stepAside } from '../../graph/arranging/visibleCopies';
import { editedText } from '../EditorKeyHandler';
import { pastesByButton } from '../middleButton';
import { EditorUi } from './EditorUi';

/** The operations of the library, which know nothing of texts that are being edited. */
const cells = { cut: qzClipboard.cut, paste: qzClipboard.paste };

/** The commands for the text that is being edited. */
const textCommands = {
  copy: () => document.execCommand('copy'),
  // The browser runs no command within another one: its own "cut" would leave the text that is copied as it is. Where
  // nothing is selected, "delete" would take the letter before the caret.
  cut: () => !window.getSelection()?.isCollapsed && document.execCommand('copy') && document.execCommand('delete'),
  paste: (textarea: HTMLElement) => document.execCommand('paste') || pasteFromSystem(textarea),
};

/**
 * Pages may not paste by themselves, but ask for what is on the clipboard: the text editor gets it as if the keys had
 * been pressed.
 */
async function pasteFromSystem(textarea: HTMLElement): Promise<void> {
  const clipboardData = new DataTransfer();
  const items = await navigator.clipboard.read().catch(() => []);
  for (const item of items) {
    for (const type of item.types) {
      const content = await item.getType(type);
      if (type.startsWith('text/')) clipboardData.setData(type, await content.text());
      else clipboardData.items.add(new File([content], type.replace('/', '.'), { type }));
    }
  }
  const event = new ClipboardEvent('paste', { bubbles: true, cancelable: true });
  // Firefox takes no data for the event that it makes.
  Object.defineProperty(event, 'clipboardData', { value: clipboardData });
  textarea.dispatchEvent(event);
}

/** Runs a command on the text that is being edited; false when there is none. */
const runOnText = (graph: qzGraph, command: keyof typeof textCommands): boolean => {
  const { textarea } = (graph as Graph).cellEditor;
  if (!graph.isEditing() || !textarea) return false;
  textCommands[command](textarea);
  return true;
};

/** What was copied last, and its text once somebody has asked for it. Of what was cut, also where it was. */
let lastCopy: { model: qzGraphModel; isTypeset: boolean; xml?: string; cut?: { cell: qzCell; root: qzCell } } | null =
  null;

/** Puts all that is in a model on the clipboard of cells. `isTypeset` tells that its page shows formulas as such. */
export function keepCopies(model: qzGraphModel, isTypeset: boolean, xml?: string): void {
  lastCopy = { model, isTypeset, xml };
  qzClipboard.setCells([...(model.getRoot().getChildAt(0)?.children ?? [])]);
}

/** The text of cells in a model of their own, which tells whether their page shows formulas as such. */
export function writeCells(model: qzGraphModel, isTypeset: boolean): string {
  const xml = qzUtils.getXml(new qzCodec().encode(model));
  return isTypeset ? xml.replace('<qzGraphModel', '<qzGraphModel math="1"') : xml;
}

/** The text of the cells that `qzClipboard.copy` has copied last. Writing thousands of them takes long: all share it. */
export function getCopiedXml(): string {
  if (!lastCopy) return '';
  lastCopy.xml ??= writeCells(lastCopy.model, lastCopy.isTypeset);
  return lastCopy.xml;
}

/** Call when the cells that were copied last are cut. */
export function noteCut(graph: qzGraph, [cell]: qzCell[]): void {
  if (lastCopy && cell) lastCopy.cut = { cell, root: graph.model.getRoot() };
}

/** True while what was cut last is gone from the page on view: it comes back to its place, whatever lies there. */
export function isCutHere(graph: qzGraph): boolean {
  const cut = lastCopy?.cut;
  return cut?.root === graph.model.getRoot() && !graph.model.contains(cut.cell);
}

/** Keeps copies in a model of their own, where they have ids that nothing has to be mapped to when they are pasted. */
function copyCellsToClipboard(graph: Graph, selection?: qzCell[] | null): qzCell[] {
  const topmost = graph.model.getTopmostCells(selection ?? graph.getSelectionCells());
  // Copies lie above each other as the cells do, in whatever order these were selected.
  const copied = qzUtils.sortCells(graph.getExportableCells(topmost));
  keepCopies(graph.copyToModel(copied), graph.mathEnabled);
  qzClipboard.insertCount = 1;
  return copied;
}

const clipboard = feature<EditorUi>()({
  initClipboard(): void {
    const update = (): void => this.updatePasteActionStates();
    qzClipboard.cut = (graph, selection) => {
      const result = runOnText(graph, 'cut')
        ? []
        : cells.cut(graph, graph.getDeletableCells(selection ?? graph.getSelectionCells()));
      noteCut(graph, result);
      update();
      return result;
    };
    qzClipboard.copy = (graph, selection) => {
      if (runOnText(graph, 'copy')) return [];
      const result = copyCellsToClipboard(graph as Graph, selection);
      update();
      return result;
    };
    qzClipboard.paste = graph => {
      const pasteCells = (): qzCell[] | null => {
        const isBack = qzClipboard.insertCount === 0 && isCutHere(graph);
        const pasted = cells.paste(graph);
        if (pasted && !isBack) stepAside(graph as Graph, pasted);
        if (pasted && lastCopy?.isTypeset) this.typesetAdded(pasted);
        return pasted;
      };
      const result = runOnText(graph, 'paste') ? null : transaction(graph.model, pasteCells);
      update();
      return result;
    };
    const { cellEditor } = this.editor.graph;
    for (const name of ['startEditing', 'stopEditing'] as const) {
      wrap(cellEditor, name, previous => (...args: any[]) => {
        (previous as (...args: any[]) => void).apply(cellEditor, args);
        update();
      });
    }
    for (const name of ['cut', 'copy', 'paste'] as const) {
      const run = (event: ClipboardEvent): void => this.runClipboardAction(name, event);
      document.addEventListener(name, run);
      this.destroyFunctions?.push(() => document.removeEventListener(name, run));
    }
    update();
  },

  /** The keys for the clipboard come as events of the page. They mean the diagram unless something else has focus. */
  runClipboardAction(name: string, event: ClipboardEvent): void {
    const { graph } = this.editor;
    const target = event.target as Element;
    const isText = target.closest(`input, textarea, ${editedText}`);
    const isForDiagram = target === document.body || graph.container?.contains(target);
    const isSelectedText = name === 'copy' && document.getSelection()?.isCollapsed === false;
    if (!isForDiagram || isText || isSelectedText || event.defaultPrevented || this.dialog || graph.isEditing()) return;
    event.preventDefault();
    if (name === 'paste' && pastesByButton()) return;
    // The event brings what to paste, also where the command can't know whether there is anything, as in Firefox.
    const isPossible = name === 'paste' ? this.getSituation().canAdd : this.actions.get(name)?.isEnabled();
    if (isPossible) {
      this.useClipboard(name, event);
      if (name === 'copy') this.announce(qzResources.get('copiedToClipboard'));
    } else if (name === 'paste' && graph.isEnabled()) this.alert(qzResources.get('layerIsLocked'));
  },

  /** Copies, cuts or pastes cells for an event. Layers that know more formats use the data of the event. */
  useClipboard(name: string, _event: ClipboardEvent): void {
    this.actions.get(name)!.funct();
  },

  /** There is something to paste, as far as that can be known without asking the system. */
  updatePasteActionStates(): void {
    const { graph } = this.editor;
    const isReadable = !qzClient.IS_FF && typeof navigator.clipboard?.read === 'function';
    const canPaste = this.getSituation().canAdd && (isReadable || !qzClipboard.isEmpty());
    const isEnabled = graph.cellEditor.isContentEditing() || canPaste;
    for (const name of ['paste', 'pasteHere']) this.actions.get(name)?.setEnabled(isEnabled);
  },
});

type Clipboard = typeof clipboard;
declare module './EditorUi' {
  interface EditorUi extends Clipboard {}
}
extend(EditorUi, clipboard);
