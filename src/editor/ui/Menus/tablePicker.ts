import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import { insertMarkup } from '../../graph/labels/insertingText';
import { findFreePlace } from '../../sidebar/insertion/freePlace';
import { Menus } from './Menus';

const START_SIZE = 5;
const LARGEST_SIZE = 20;

/** Below this width of the window, the menu often opens at its border, where the grid can't grow any more. */
const NARROW_WINDOW = 1100;

/** What the menu has around the grid. */
const FRAME_SIZE = 16;

/** What arrow keys add to the rows and columns. */
const steps: Record<string, [rows: number, columns: number]> = {
  ArrowDown: [1, 0],
  ArrowUp: [-1, 0],
  ArrowRight: [0, 1],
  ArrowLeft: [0, -1],
};

type Insert = (rows: number, columns: number, event: Event) => void;

/** A grid on which the pointer chooses how many rows and columns a table gets. It grows with the choice. */
class TablePicker {
  readonly container = document.createElement('div');
  private readonly table = document.createElement('table');
  private readonly label = document.createElement('div');
  private rows = 0;
  private columns = 0;

  constructor(private readonly insert: Insert) {
    this.container.className = 'geInsertTable';
    this.table.className = 'geInsertTablePicker';
    this.label.className = 'geInsertTableSize';
    this.label.role = 'status';
    this.container.append(this.table, this.label);
    this.grow(START_SIZE, innerWidth < NARROW_WINDOW ? 2 * START_SIZE : START_SIZE);
    this.mark(0, 0);
    // A finger can't point before it chooses: the first tap on a cell only marks it, unless it goes on over the grid.
    let isChosen = false;
    let pressed: number | null = null;
    this.table.addEventListener('pointerover', event => {
      isChosen = this.hover(event) || qzEvent.isMouseEvent(event) || event.pointerId === pressed;
    });
    this.table.addEventListener('pointerdown', event => {
      event.stopPropagation();
      pressed = event.pointerId;
      const target = event.target as Element;
      // Or the first cell would get all that the finger does
      if (target.hasPointerCapture(pressed)) target.releasePointerCapture(pressed);
    });
    this.table.addEventListener('pointerup', event => {
      const cell = isChosen ? this.getCell(event) : null;
      if (cell) this.insert((cell.parentNode as HTMLTableRowElement).rowIndex + 1, cell.cellIndex + 1, event);
    });
  }

  /** Arrow keys choose the size, Enter takes it. False for keys that lead on through the menu. */
  handleKey(event: KeyboardEvent): boolean {
    const { rows, columns } = this;
    if (event.key === 'Enter' || event.key === ' ') {
      if (rows) this.insert(rows, columns, event);
      else this.choose(1, 1);
      return true;
    }
    const [down, right] = steps[event.key] ?? [0, 0];
    const isInside = rows + down > 0 && columns + right > 0;
    if (!(down || right) || (rows && !isInside)) return false;
    if (rows) this.choose(Math.min(rows + down, LARGEST_SIZE), Math.min(columns + right, LARGEST_SIZE));
    else this.choose(1, 1);
    return true;
  }

  private choose(rows: number, columns: number): void {
    this.grow(rows + 1, columns + 1);
    this.mark(rows, columns);
    this.table.rows[rows - 1].cells[columns - 1].scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }

  private getCell(event: Event): HTMLTableCellElement | null {
    return (event.target as Element).closest('td');
  }

  /** True when the cell under the pointer was marked already. */
  private hover(event: PointerEvent): boolean {
    const cell = this.getCell(event);
    if (!cell) return false;
    const row = (cell.parentNode as HTMLTableRowElement).rowIndex;
    const isMarked = cell.classList.contains('geMarked');
    const step = qzEvent.isMouseEvent(event) ? 2 : 4;
    this.grow(row + step, cell.cellIndex + step);
    this.mark(row + 1, cell.cellIndex + 1);
    qzEvent.consume(event);
    return isMarked;
  }

  private grow(rows: number, columns: number): void {
    const { table } = this;
    const rowCount = Math.min(LARGEST_SIZE, Math.max(rows, table.rows.length));
    const columnCount = Math.min(LARGEST_SIZE, Math.max(columns, table.rows[0]?.cells.length ?? 0));
    while (table.rows.length < rowCount) table.insertRow();
    for (const row of table.rows) while (row.cells.length < columnCount) row.insertCell();
    if (table.isConnected) this.keepInWindow();
  }

  /** At the window's border, the grid scrolls: if its menu made way, the pointer would be over another cell. */
  private keepInWindow(): void {
    const { table, label } = this;
    const { left, top } = table.getBoundingClientRect();
    table.style.maxWidth = `${innerWidth - left - FRAME_SIZE}px`;
    table.style.maxHeight = `${innerHeight - top - FRAME_SIZE - 2 * label.offsetHeight}px`;
  }

  private mark(rows: number, columns: number): void {
    Object.assign(this, { rows, columns });
    this.label.textContent = rows ? `${columns}x${rows}` : '\u00a0';
    for (const row of this.table.rows) {
      for (const cell of row.cells) {
        cell.classList.toggle('geMarked', row.rowIndex < rows && cell.cellIndex < columns);
      }
    }
  }
}

const tablePicker = feature<Menus>()({
  /** Adds the grid as an item that the menu stays open for while the size is chosen. */
  addTablePicker(menu: qzPopupMenu, insert: Insert, parent?: any): void {
    const item = menu.addItem('', null, null, parent);
    const picker = new TablePicker((rows, columns, event) => {
      menu.hideMenu();
      insert(rows, columns, event);
      menu.fireEvent(new qzEventObject('chosen'));
    });
    const cell = document.createElement('td');
    cell.colSpan = 3;
    cell.append(picker.container);
    item.className = 'geInsertTableItem';
    item.ariaLabel = qzResources.get('table');
    item.replaceChildren(cell);
    menu.rowKeys.set(item, event => picker.handleKey(event));
  },

  /** Inserts a table of cells; `insertFn` makes it, by default without a title. */
  addInsertTableItem(
    menu: qzPopupMenu,
    insertFn?: ((event: Event, rows: number, columns: number) => qzCell) | null,
    parent?: any,
  ): void {
    const { graph } = this.editorUi.editor;
    const insert: Insert = (rows, columns, event) => {
      const table = insertFn?.(event, rows, columns) ?? graph.createTable(rows, columns);
      const geometry = table.getGeometry()!;
      const place = findFreePlace(graph, new qzRectangle(0, 0, geometry.width, geometry.height));
      geometry.x = place.x;
      geometry.y = place.y;
      transaction(graph.model, () => {
        graph.addCell(table);
        graph.fireEvent(new qzEventObject('cellsInserted', 'cells', graph.model.getDescendants(table)));
      });
      graph.selectAndShow([table]);
    };
    this.addTablePicker(menu, insert, parent);
  },

  /** The same for wherever the user works: in a label that is being edited, the table becomes a part of the text. */
  addInsertTableCellItem(menu: qzPopupMenu, parent?: any): void {
    const { graph } = this.editorUi.editor;
    if (!graph.cellEditor.isContentEditing()) {
      this.addInsertTableItem(menu, null, parent);
      return;
    }
    const selection = graph.cellEditor.saveSelection();
    this.addTablePicker(
      menu,
      (rows, columns) => {
        const { textarea } = graph.cellEditor;
        if (!textarea) return;
        const known = new Set(textarea.querySelectorAll('table'));
        const row = `<tr>${'<td><br></td>'.repeat(columns)}</tr>`;
        // Where the label has a width, the first text would leave no room for the other columns
        const layout = getComputedStyle(textarea).whiteSpace === 'nowrap' ? '' : 'table-layout:fixed;';
        const style = `border-collapse:collapse;${layout}`;
        textarea.focus();
        graph.cellEditor.restoreSelection(selection);
        insertMarkup(textarea, `<table border="1" width="100%" style="${style}">${row.repeat(rows)}</table>`);
        const added = [...textarea.querySelectorAll('table')].find(table => !known.has(table));
        if (added) getSelection()?.collapse(added.querySelector('td'), 0);
      },
      parent,
    );
  },
});

type TablePickers = typeof tablePicker;
declare module './Menus' {
  interface Menus extends TablePickers {}
}
extend(Menus, tablePicker);
