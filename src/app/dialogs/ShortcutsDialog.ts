/*
 * Shows the keyboard shortcuts in one table per group. The groups hold names of commands, whose
 * label and keys are looked up in the editor's actions when the dialog is built, and pairs for
 * keys with a text of their own. The constructor goes through the groups, createGroup() makes a
 * table of each, and findKeys() turns an entry into a label and its keys or drops it. The tables
 * are not updated afterwards, so a changed shortcut shows up in the next dialog.
 */
import { qzResources } from '../../core/util/qzResources';
import { createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { ctrlKey } from '../../editor/ui/shortcuts';

const arrows = '←↑→↓';

/** A command, or what keys do without one: its text and the keys. A command may have another text here, too. */
type Entry = string | [text: string, keysOrCommand: string];

/** By the menu, the area or the situation that they belong to, in the order in which people look for them. */
const groups: Record<string, Entry[]> = {
  file: ['new', 'open', 'save', 'saveAs', 'print'],
  edit: [
    ...['undo', 'redo', 'cut', 'copy', 'copyAsImage', 'paste', 'duplicate', 'delete', 'deleteAll', 'deleteLabels'],
    ...['selectAll', 'selectNone', 'selectVertices', 'selectEdges', 'addToSelection', 'findReplace'],
    ...['editData', 'editStyle', 'editLink', 'goToLinks', 'editTooltip', 'editConnectionPoints', 'lockUnlock'],
  ],
  view: [
    ...['zoomIn', 'zoomOut', 'resetView', 'fitWindow', 'fitPage'],
    ...['toggleShapes', 'format', 'outline', 'layers', 'tags', 'connectionArrows', 'connectionPoints'],
  ],
  arrange: [
    ...['toFront', 'toBack', 'bringForward', 'sendBackward', 'group', 'ungroup', 'turn', 'autosize'],
    ...['enterGroup', 'exitGroup', 'home', 'collapse', 'expand', 'connectShapes', 'nextHandle', 'clearWaypoints'],
  ],
  text: ['bold', 'italic', 'underline', 'superscript', 'subscript', 'link'],
  style: ['copyStyle', 'pasteStyle', 'copySize', 'pasteSize', 'copyData', 'pasteData', 'setAsDefaultStyle'],
  pages: ['previousPage', 'nextPage'],
  withSelection: [
    ['editLabel', 'edit'],
    ['moveSelection', arrows],
    ['moveByGrid', `Shift+${arrows}`],
    ['resizeSelection', `${ctrlKey}+${arrows}`],
    ['connectNewShape', `Alt+Shift+${arrows}`],
    ['selectNextShape', 'Tab'],
  ],
  inTrees: [
    ['addChildNode', 'Tab'],
    ['addSiblingNode', 'Enter, Shift+Enter'],
    ['addParentNode', 'Shift+Tab'],
    ['goToNextNode', arrows],
    ...['selectChildren', 'selectDescendants', 'selectSiblings', 'selectParent'],
  ],
  withPalettes: [
    ['insertShape', 'Enter'],
    ['connectNewShape', 'Alt+Enter'],
    ['replaceSelected', 'Shift+Enter'],
  ],
  whileTyping: [
    ['keepText', `${ctrlKey}+Enter, Shift+Tab`],
    ['discardText', 'Escape'],
  ],
  withoutSelection: [
    ['scrollCanvas', arrows],
    ['switchPage', `${ctrlKey}+${arrows}`],
    ['shiftPage', `Shift+${arrows}`],
  ],
  aroundWindow: [
    ['goToMenus', 'F10'],
    ['goToPanels', 'F10, Tab'],
    ['goToCanvas', 'Escape'],
  ],
};

/** All keys of the editor at a glance. */
export class ShortcutsDialog {
  readonly container = document.createElement('div');

  constructor(private readonly editorUi: EditorUi) {
    this.container.className = 'geShortcutsDialog';
    this.container.append(createDialogTitle(qzResources.get('keyboardShortcuts')));
    const columns = document.createElement('div');
    // Object.entries() keeps the order in which the groups are written above, so moving a group
    // there moves its table.
    for (const [group, entries] of Object.entries(groups)) columns.append(this.createGroup(group, entries));
    this.container.append(columns);
  }

  /** Nothing for commands that this window doesn't have, or that have no keys in it. */
  private findKeys(entry: Entry): [label: string, keys: string] | null {
    const { actions } = this.editorUi;
    // The second part of a pair is first looked up as a command: "edit" brings the shortcut of
    // that command under the text "editLabel". If there is no such command or it has no shortcut,
    // the part itself is shown, as meant for "Tab" or "F10". A pair is therefore never dropped,
    // unlike a plain name.
    if (typeof entry !== 'string') return [qzResources.get(entry[0]), actions.get(entry[1])?.shortcut ?? entry[1]];
    const action = actions.get(entry);
    // Labels of commands that open a dialog may end in three dots, which say nothing in a list of
    // keys: "Print..." would read "Print".
    return action?.shortcut ? [action.label.replace('...', ''), action.shortcut] : null;
  }

  /**
   * The title is the key of the group, and serves as the key of its translated text as well. A new
   * group needs a text under that name.
   */
  private createGroup(title: string, entries: Entry[]): HTMLElement {
    const table = document.createElement('table');
    const caption = table.createCaption();
    caption.textContent = qzResources.get(title);
    // Entries without keys are taken out before the rows are made, so the table has no empty
    // cells.
    for (const [label, key] of entries.map(entry => this.findKeys(entry)).filter(found => found !== null)) {
      const row = table.insertRow();
      row.insertCell().textContent = label;
      const sign = document.createElement('kbd');
      sign.textContent = key;
      row.insertCell().append(sign);
    }
    return table;
  }
}
