import { qzResources } from '../../core/util/qzResources';
import { createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { ctrlKey } from '../../editor/ui/shortcuts';

/** Commands by the menu or the area they belong to, in the order in which people look for them. */
const groups: Record<string, string[]> = {
  file: ['new', 'open', 'save', 'saveAs', 'print'],
  edit: [
    ...[
      'undo',
      'redo',
      'cut',
      'copy',
      'paste',
      'duplicate',
      'delete',
      'selectAll',
      'selectNone',
      'addToSelection',
      'findReplace',
    ],
    ...['editData', 'editStyle', 'editLink', 'goToLinks', 'editTooltip', 'lockUnlock'],
  ],
  view: [
    'zoomIn',
    'zoomOut',
    'resetView',
    'fitWindow',
    'fitPage',
    'toggleShapes',
    'format',
    'outline',
    'layers',
    'tags',
  ],
  arrange: [
    ...['toFront', 'toBack', 'bringForward', 'sendBackward', 'group', 'ungroup', 'turn', 'autosize'],
    ...['enterGroup', 'exitGroup', 'collapse', 'expand', 'connectShapes', 'nextHandle', 'clearWaypoints'],
  ],
  text: ['bold', 'italic', 'underline', 'superscript', 'subscript', 'link'],
  style: ['copyStyle', 'pasteStyle', 'copySize', 'pasteSize', 'copyData', 'pasteData', 'setAsDefaultStyle'],
  pages: ['previousPage', 'nextPage'],
};

/** Keys that do something without a command of their own, by when they do it and by what they do. */
const arrows = '←↑→↓';
const gestures: Record<string, Record<string, string>> = {
  withSelection: {
    editLabel: 'F2',
    moveSelection: arrows,
    moveByGrid: `Shift+${arrows}`,
    resizeSelection: `${ctrlKey}+${arrows}`,
    connectNewShape: `Alt+Shift+${arrows}`,
    selectNextShape: 'Tab',
  },
  inTrees: {
    addChildNode: 'Tab',
    addSiblingNode: 'Enter, Shift+Enter',
    addParentNode: 'Shift+Tab',
    goToNextNode: arrows,
  },
  withPalettes: {
    insertShape: 'Enter',
    connectNewShape: 'Alt+Enter',
    replaceSelected: 'Shift+Enter',
  },
  whileTyping: {
    keepText: `${ctrlKey}+Enter, Shift+Tab`,
    discardText: 'Escape',
  },
  withoutSelection: {
    scrollCanvas: arrows,
    switchPage: `${ctrlKey}+${arrows}`,
    shiftPage: `Shift+${arrows}`,
  },
  aroundWindow: {
    goToMenus: 'F10',
    goToPanels: 'F10, Tab',
    goToCanvas: 'Escape',
  },
};

/** All keys of the editor at a glance. */
export class ShortcutsDialog {
  readonly container = document.createElement('div');

  constructor(private readonly editorUi: EditorUi) {
    this.container.className = 'geShortcutsDialog';
    this.container.append(createDialogTitle(qzResources.get('keyboardShortcuts')));
    const columns = document.createElement('div');
    for (const [group, names] of Object.entries(groups)) columns.append(this.createGroup(group, this.findKeys(names)));
    for (const [group, keys] of Object.entries(gestures)) {
      const rows = Object.entries(keys).map(([name, key]): [string, string] => [qzResources.get(name), key]);
      columns.append(this.createGroup(group, rows));
    }
    this.container.append(columns);
  }

  private findKeys(names: string[]): [label: string, key: string][] {
    const actions = names.map(name => this.editorUi.actions.get(name)).filter(action => action?.shortcut);
    return actions.map(action => [action!.label.replace('...', ''), action!.shortcut!]);
  }

  private createGroup(title: string, keys: [label: string, key: string][]): HTMLElement {
    const table = document.createElement('table');
    const caption = table.createCaption();
    caption.textContent = qzResources.get(title);
    for (const [label, key] of keys) {
      const row = table.insertRow();
      row.insertCell().textContent = label;
      const sign = document.createElement('kbd');
      sign.textContent = key;
      row.insertCell().append(sign);
    }
    return table;
  }
}
