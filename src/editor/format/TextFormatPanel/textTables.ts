/*
 * Gives the text panel a section for an HTML table inside the label that is being edited.
 * `showTextTable` looks up the table and cell around an element and keeps them in `textTable`; the
 * buttons read that field when they are pressed, not when they are built. Changes to rows and
 * columns go through `edits` and then call `updateTextState`, while borders and padding are set on
 * the elements directly. The methods join `TextFormatPanel` when this module is loaded, so it has
 * to be imported for that effect.
 */
import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import { FilenameDialog } from '../../ui/FilenameDialog';
import { TextFormatPanel } from './TextFormatPanel';

/** The table in the text that holds the cursor, and its cell. */
interface TextTable {
  table: HTMLTableElement;
  cell: HTMLTableCellElement | null;
}

type Edit = (graph: Graph, place: { table: HTMLTableElement; row: HTMLTableRowElement; column: number }) => void;

/**
 * Each name is at once the key of the edit, that of the button's text and, in lower case, the end
 * of its sprite class. A new edit therefore needs an entry here and in `groups`.
 */
const edits: Record<string, Edit> = {
  insertColumnBefore: (graph, { table, column }) => graph.insertColumn(table, column),
  insertColumnAfter: (graph, { table, column }) => graph.insertColumn(table, column + 1),
  deleteColumn: (_graph, { table, column }) => {
    // A row with fewer cells has nothing at this index and stays as it is.
    for (const row of [...table.rows]) row.cells[column]?.remove();
    // Without its last column a table would remain as an empty shell in the text, so it goes as a
    // whole.
    if (!table.rows[0]?.cells.length) table.remove();
  },
  // The index counts within the row's own section, such as a `tbody`: for a row at 2, this one
  // passes 2 and the next edit 3.
  insertRowBefore: (graph, { table, row }) => graph.insertRow(table, row.sectionRowIndex),
  insertRowAfter: (graph, { table, row }) => graph.insertRow(table, row.sectionRowIndex + 1),
  deleteRow: (_graph, { table, row }) => {
    row.remove();
    if (table.rows.length === 0) table.remove();
  },
};
const groups = [
  ['insertColumnBefore', 'insertColumnAfter', 'deleteColumn'],
  ['insertRowBefore', 'insertRowAfter', 'deleteRow'],
];

const textTables = feature<TextFormatPanel>()({
  /** The section for the table at the cursor; hidden elsewhere. */
  addTextTables(): void {
    const panel = this.createPanel();
    const { toolbar, editor } = this.editorUi;
    const row = this.createRow();
    for (const names of groups) {
      const group = document.createElement('div');
      group.className = 'geButtonGroup';
      for (const name of names) {
        const run = (): void => {
          // Read at the time of the press, because the cursor may have moved to another cell since
          // the panel was built.
          const cell = this.textTable?.cell;
          const tableRow = cell?.parentElement as HTMLTableRowElement | undefined;
          if (!cell || !tableRow) return;
          edits[name](editor.graph, { table: this.textTable!.table, row: tableRow, column: cell.cellIndex });
          // The edit may have removed the very cell or table that `textTable` holds, so the state
          // is brought up to date afterwards.
          this.updateTextState();
        };
        toolbar!.addButton(`geSprite-${name.toLowerCase()}`, qzResources.get(name), run, group);
      }
      this.styleButtons([...group.children] as HTMLElement[]);
      row.append(group);
    }
    const look = document.createElement('div');
    look.className = 'geButtonGroup';
    const pickBorder = (event: MouseEvent): void => this.pickTableBorder(event.shiftKey);
    toolbar!.addButton('geSprite-strokecolor', qzResources.get('borderColor'), pickBorder, look);
    toolbar!.addButton('geSprite-fit', qzResources.get('spacing'), () => this.askForCellPadding(), look);
    this.styleButtons([...look.children] as HTMLElement[]);
    panel.append(this.createTitle(qzResources.get('table')), row, this.createRow(look));
    // Stays hidden until `showTextTable` finds a table.
    panel.hidden = true;
    this.textTableSection = panel;
    this.container.append(panel);
  },

  // The search goes up from `element` and ends at the editor's own element. Without a table
  // `textTable` becomes null, which turns the other methods into no-ops.
  showTextTable(element: HTMLElement): void {
    const { graph } = this.editorUi.editor;
    const stop = graph.cellEditor.textarea;
    const find = (name: string): HTMLElement | null => graph.getParentByName(element, name, stop);
    const table = find('TABLE') as HTMLTableElement | null;
    this.textTable = table && { table, cell: (find('TD') ?? find('TH')) as HTMLTableCellElement | null };
    if (this.textTableSection) this.textTableSection.hidden = !table;
  },

  /** Colours the borders of the cell at the cursor, or of the whole table. */
  pickTableBorder(isWhole: boolean): void {
    if (!this.textTable) return;
    const { table, cell } = this.textTable;
    // Settled before the picker opens, so a later move of the cursor doesn't change what gets the
    // colour.
    const target = isWhole || !cell ? table : cell;
    const { borderColor } = getComputedStyle(table);
    // The computed value can hold several colours, one for each side that differs. Each `rgb(...)`
    // is converted by itself, and one that can't be converted stays as it was.
    const present = borderColor.replace(/rgb\([^)]*\)/g, color => qzUtils.rgba2hex(color) ?? color);
    this.editorUi.pickColor(present, color => {
      // Inline borders from earlier choices are cleared first; the target gets its new one only
      // after that, or it could be wiped out again.
      this.editorUi.editor.graph.processElements(target, element => {
        element.style.border = '';
      });
      // An empty colour and `NONE` both mean that the border is taken away.
      const hasColor = !!color && color !== qzConstants.NONE;
      if (hasColor) target.setAttribute('border', '1');
      else target.removeAttribute('border');
      target.style.border = hasColor ? `1px solid ${color}` : '';
      target.style.borderCollapse = hasColor ? 'collapse' : '';
    });
  },

  askForCellPadding(): void {
    if (!this.textTable) return;
    const { table } = this.textTable;
    const { cellEditor } = this.editorUi.editor.graph;
    // The dialog takes the focus from the label, so its selection is kept here and brought back on
    // closing, whether or not a value was applied.
    const selection = cellEditor.saveSelection();
    const apply = (value: string): void => {
      // An empty answer removes the attribute, while '0' is kept as a value of its own.
      if (value) table.setAttribute('cellPadding', value);
      else table.removeAttribute('cellPadding');
    };
    const present = table.getAttribute('cellPadding') ?? '0';
    const [button, label] = [qzResources.get('apply'), qzResources.get('spacing')];
    const dialog = new FilenameDialog(this.editorUi, present, button, apply, label);
    this.editorUi.openDialog(dialog.container, { width: 300, onClose: () => cellEditor.restoreSelection(selection) });
    dialog.init();
  },
});

type TextTables = typeof textTables;
declare module './TextFormatPanel' {
  // This merging tells only the compiler about the methods; `extend` below is what adds them to
  // the class at run time.
  interface TextFormatPanel extends TextTables {
    textTable?: TextTable | null;
    textTableSection?: HTMLElement;
  }
}
extend(TextFormatPanel, textTables);
