import { defaults } from '../../compose';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzEventSource } from '../../util/qzEventSource';
import { type Change, qzUndoableEdit } from '../../util/qzUndoableEdit';
import { qzUtils } from '../../util/qzUtils';
import {
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzRootChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from '../changes';
import { qzCell } from '../qzCell';
import type { qzGeometry } from '../qzGeometry';
import { Completion, type Rule } from '../rules';
import { transaction } from '../transaction';

/** How often containers are laid out for one edit, while rules find that more follows from it. */
const MOST_LAYOUTS = 3;

/** Beyond this, adding 1 to a number soon gives the same number again. */
const LARGEST_ID = 2 ** 52;

/**
 * The cells of one page: a root, its layers and everything in them.
 *
 * Whatever changes a diagram that is shown goes through here. Every change is executed at once and collected in an
 * edit, which is announced when the outermost transaction ends: to the view, the history, the file.
 */
export class qzGraphModel extends qzEventSource {
  root!: qzCell;

  /** Every cell that has an id. A map without a prototype, since ids come from files. */
  cells: Record<string, qzCell> | null = null;

  /** The number for the next new id. */
  nextId = 0;

  /** Stands in front of new ids, so that pages and windows never create the same ones. */
  prefix!: string;

  /** Whether cells without an id get one. */
  createIds!: boolean;

  /** Whether edges move to the nearest common ancestor of their terminals. */
  maintainEdgeParent!: boolean;

  transactionDepth = 0;

  /** Collects the changes of the open transaction. */
  openEdit: qzUndoableEdit;

  /** What completes each finished edit. */
  rules: Rule[] = [];

  private isAnnouncing = false;

  constructor(root?: qzCell | null) {
    super();
    this.openEdit = this.createUndoableEdit();
    this.rootChanged(root ?? this.createRoot());
  }

  /** A root with one layer. */
  createRoot(): qzCell {
    const root = new qzCell();
    root.insert(new qzCell());
    return root;
  }

  /** Resets the model to an empty page. */
  clear(): void {
    this.setRoot(this.createRoot());
  }

  // Transactions

  createUndoableEdit(): qzUndoableEdit {
    const edit = new qzUndoableEdit(this);
    edit.notify = () => {
      try {
        if (edit.undone || edit.redone) this.completeReplay(edit);
      } finally {
        for (const name of [qzEvent.CHANGE, qzEvent.NOTIFY]) {
          this.fireEvent(new qzEventObject(name, 'edit', edit, 'changes', edit.changes));
        }
      }
    };
    return edit;
  }

  beginUpdate(): void {
    this.transactionDepth++;
  }

  /** Announces what has changed when it closes the outermost transaction. Call it also when the work has thrown. */
  endUpdate(): void {
    this.transactionDepth--;
    if (this.transactionDepth > 0 || this.isAnnouncing) return;

    // Listeners may change the model too. What they change is announced after the edit that they were told about,
    // never in between, so that the history has the edits in the order in which they were made.
    this.isAnnouncing = true;
    try {
      while (!this.openEdit.isEmpty()) this.announceEdit();
    } finally {
      this.isAnnouncing = false;
    }
  }

  /** A listener that fails must not leave the view or the history behind the model. */
  private announceEdit(): void {
    const edit = this.openEdit;
    try {
      this.completeEdit(edit);
    } finally {
      this.openEdit = this.createUndoableEdit();
      try {
        edit.notify();
      } finally {
        this.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
      }
    }
  }

  /** Lets all that follows from an edit join it: from the rules, from layouts, and from what these have changed. */
  completeEdit(edit: qzUndoableEdit, layouts = true): void {
    const completion = new Completion(this.rules, edit);
    completion.run();
    if (!layouts) return;
    let rounds = 0;
    do {
      this.fireEvent(new qzEventObject(qzEvent.BEFORE_UNDO, 'edit', edit));
      rounds++;
    } while (completion.run() && rounds < MOST_LAYOUTS);
  }

  /** What listeners change here is an edit of its own, also when a transaction has been opened for the next one. */
  private announceFirstChange(): void {
    const { transactionDepth } = this;
    this.transactionDepth = 0;
    try {
      this.fireEvent(new qzEventObject(qzEvent.BEFORE_EDIT));
    } finally {
      this.transactionDepth = transactionDepth;
    }
  }

  /** Applies a change, which becomes part of the open transaction or else an edit of its own. */
  execute(change: Change): void {
    if (this.openEdit.isEmpty() && this.openEdit.isSignificant()) this.announceFirstChange();
    transaction(this, () => {
      change.execute();
      this.openEdit.add(change);
    });
  }

  // Updates

  setRoot(root: qzCell): qzCell {
    this.execute(new qzRootChange(this, root));
    return root;
  }

  /** Inserts a cell, or moves it, to the index that it shall have; by default in front of its siblings. */
  add(parent: qzCell | null, child: qzCell | null, index?: number | null): qzCell | null {
    if (parent === null || child === null || this.isAncestor(child, parent)) return child;
    const isReordered = child.getParent() === parent;
    const formerLayer = this.getLayer(child);
    transaction(this, () => {
      const last = parent.getChildCount() - (isReordered ? 1 : 0);
      this.execute(new qzChildChange(this, parent, child, index ?? last));
      if (this.maintainEdgeParent && !isReordered) this.updateEdgeParents(child, formerLayer);
    });
    return child;
  }

  remove(cell: qzCell | null): qzCell | null {
    if (cell !== null) this.execute(new qzChildChange(this, null, cell));
    return cell;
  }

  /** Connects an end of an edge; without a terminal, the end becomes loose. */
  setTerminal(edge: qzCell, terminal: qzCell | null, isSource: boolean): qzCell | null {
    transaction(this, () => {
      this.execute(new qzTerminalChange(this, edge, terminal, isSource));
      if (this.maintainEdgeParent) this.updateEdgeParent(edge, this.root);
    });
    return terminal;
  }

  setValue(cell: qzCell, value: any): any {
    this.execute(new qzValueChange(this, cell, value));
    return value;
  }

  /** Takes a new geometry: a changed clone, never the cell's own one. */
  setGeometry(cell: qzCell, geometry: qzGeometry | null): qzGeometry | null {
    if (!geometry?.equals(this.getGeometry(cell))) this.execute(new qzGeometryChange(this, cell, geometry));
    return geometry;
  }

  setStyle(cell: qzCell, style: string | null): string | null {
    if (style !== this.getStyle(cell)) this.execute(new qzStyleChange(this, cell, style));
    return style;
  }

  setCollapsed(cell: qzCell, collapsed: boolean): boolean {
    if (collapsed !== this.isCollapsed(cell)) this.execute(new qzCollapseChange(this, cell, collapsed));
    return collapsed;
  }

  setVisible(cell: qzCell, visible: boolean): boolean {
    if (visible !== this.isVisible(cell)) this.execute(new qzVisibleChange(this, cell, visible));
    return visible;
  }

  // What changes call while they execute. Nothing here is recorded.

  /** Returns the replaced root. */
  rootChanged(root: qzCell): qzCell {
    const previous = this.root;
    this.root = root;
    this.nextId = 0;
    this.cells = null;
    this.cellAdded(root);
    return previous;
  }

  /** Moves a cell or, without a parent, takes it out of the tree. Returns the former parent. */
  parentForCellChanged(cell: qzCell, parent: qzCell | null, index?: number): qzCell | null {
    const previous = this.getParent(cell);
    const wasInside = this.contains(cell);
    if (parent !== null) parent.insert(cell, index);
    else cell.removeFromParent();

    const isInside = this.contains(cell);
    if (isInside && !wasInside) this.cellAdded(cell);
    else if (wasInside && !isInside) this.cellRemoved(cell);
    return previous;
  }

  /** Returns the former terminal. */
  terminalForCellChanged(edge: qzCell, terminal: qzCell | null, isSource: boolean): qzCell | null {
    const previous = this.getTerminal(edge, isSource);
    if (terminal !== null) terminal.insertEdge(edge, isSource);
    else edge.removeFromTerminal(isSource);
    return previous;
  }

  /** Returns the replaced value. */
  valueForCellChanged(cell: qzCell, value: any): any {
    const previous = cell.getValue();
    cell.setValue(value);
    return previous;
  }

  // Ids

  createId(_cell?: qzCell): string {
    return this.prefix + this.nextId++;
  }

  /** Registers a cell and everything in it. A cell without an id, or with that of another cell, gets a new one. */
  cellAdded(cell: qzCell | null): void {
    if (cell === null) return;
    this.cells ??= Object.create(null) as Record<string, qzCell>;

    let id = cell.getId();
    if (id == null && this.createIds) id = this.createId(cell);
    if (id != null) {
      while ((this.cells[id] ?? cell) !== cell) id = this.createId(cell);
      cell.setId(id);
      this.cells[id] = cell;

      const number = qzUtils.isNumeric(id) ? Number(id) : 0;
      if (Number.isInteger(number) && number <= LARGEST_ID) this.nextId = Math.max(this.nextId, number);
    }
    for (const child of cell.children ?? []) this.cellAdded(child);
  }

  /** Forgets a cell and everything in it. */
  cellRemoved(cell: qzCell | null): void {
    if (cell === null) return;
    for (const child of cell.children ?? []) this.cellRemoved(child);
    const id = cell.getId();
    if (id != null && this.getCell(id) === cell) delete this.cells![id];
  }
}

defaults(qzGraphModel, { prefix: '', createIds: true, maintainEdgeParent: true });
