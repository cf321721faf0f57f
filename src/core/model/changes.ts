import type { Change } from '../util/qzUndoableEdit';
import { qzUtils } from '../util/qzUtils';
import { connect, disconnect, returnEdge } from './connections';
import type { qzCell } from './qzCell';
import type { qzGeometry } from './qzGeometry';
import type { qzGraphModel } from './qzGraphModel';

/*
 * Every change applies what its "previous" field holds and keeps there what it replaced, so that executing it again
 * takes it back. The other field of the pair names the state in effect.
 *
 * All arguments are optional: files are decoded into empty changes.
 */

/** Others may have removed the cell since: then nobody sees what becomes of it. */
const isSeen = ({ model, cell }: { model: qzGraphModel; cell: qzCell }): boolean => model.isInDocument(cell);

export class qzRootChange implements Change {
  model: qzGraphModel;
  root: qzCell;
  previous: qzCell;

  constructor(model?: qzGraphModel, root?: qzCell) {
    this.model = model!;
    this.root = root!;
    this.previous = root!;
  }

  execute(): void {
    this.root = this.previous;
    this.previous = this.model.rootChanged(this.previous);
  }
}

/** The siblings between which the cells of these changes stood. */
const formerSiblings = new WeakMap<qzChildChange, [behind: qzCell | null, before: qzCell | null]>();

/** Inserts, moves or, without a parent, removes a cell. */
export class qzChildChange implements Change {
  model: qzGraphModel;
  child: qzCell;
  parent: qzCell | null;
  previous: qzCell | null;
  index: number;
  previousIndex: number;

  constructor(model?: qzGraphModel, parent?: qzCell | null, child?: qzCell, index?: number) {
    this.model = model!;
    this.child = child!;
    this.parent = this.previous = parent ?? null;
    this.index = this.previousIndex = index ?? 0;
  }

  execute(): void {
    const { model, child } = this;
    if (this.isLost()) {
      [this.parent, this.previous] = [this.previous, this.parent];
      [this.index, this.previousIndex] = [this.previousIndex, this.index];
      return;
    }
    const wasInside = model.contains(child);
    const { parent } = child;
    const previousIndex = parent?.getIndex(child) ?? 0;

    this.parent = this.previous;
    this.index = this.findIndex(previousIndex);
    formerSiblings.set(this, [
      model.getChildAt(parent, previousIndex - 1),
      model.getChildAt(parent, previousIndex + 1),
    ]);
    this.previous = model.parentForCellChanged(child, this.parent, this.index);
    this.previousIndex = previousIndex;

    const isInside = model.contains(child);
    if (wasInside && !isInside) disconnect(model.getDescendants(child), this.previous);
    else if (!wasInside && isInside) connect(model.getDescendants(child));
  }

  /** Others have removed a cell that was only moved: taking that back must not bring it in again. */
  private isLost(): boolean {
    const isMove = formerSiblings.has(this) && this.parent !== null && this.previous !== null;
    return isMove && this.child.parent === null;
  }

  hasEffect(): boolean {
    const { model, child, previous } = this;
    const { parent } = child;
    if (this.isLost() || (!model.isInDocument(child) && !model.isInDocument(previous))) return false;
    const index = parent?.getIndex(child) ?? 0;
    return previous !== parent || (parent !== null && this.findIndex(index) !== index);
  }

  /**
   * Where the cell belongs next, which has this index now. Others may have added or removed siblings since it stood there:
   * so it goes by those that it had, not by its old index.
   */
  private findIndex(present: number): number {
    const { child, previous, previousIndex } = this;
    const siblings = formerSiblings.get(this);
    if (!siblings || !previous?.children) return previousIndex;
    const count = previous.getChildCount();
    const own = child.parent === previous ? present : count;
    const [behind, before] = siblings;
    // Searching all siblings for each of thousands of cells takes long
    if (behind === previous.getChildAt(previousIndex > own ? previousIndex : previousIndex - 1)) return previousIndex;
    const find = (sibling: qzCell | null): number => {
      const index = sibling ? previous.getIndex(sibling) : -1;
      return index > own ? index - 1 : index;
    };
    const [start, end] = [find(behind) + 1, find(before)];
    return start || (end < 0 ? Math.min(previousIndex, count) : end);
  }
}

/** Where the edges of these changes were among those of their former terminals. */
const formerPlaces = new WeakMap<qzTerminalChange, number>();

/** Connects an end of an edge or, without a terminal, makes it loose. */
export class qzTerminalChange implements Change {
  model: qzGraphModel;
  cell: qzCell;
  terminal: qzCell | null;
  previous: qzCell | null;
  /** Which end it is: the source or the target. */
  source: boolean;

  constructor(model?: qzGraphModel, cell?: qzCell, terminal?: qzCell | null, source = false) {
    this.model = model!;
    this.cell = cell!;
    this.terminal = this.previous = terminal ?? null;
    this.source = source;
  }

  execute(): void {
    const { cell, source } = this;
    const place = formerPlaces.get(this) ?? -1;
    formerPlaces.set(this, cell.getTerminal(source)?.getEdgeIndex(cell) ?? -1);
    this.terminal = this.previous;
    this.previous = this.model.terminalForCellChanged(cell, this.terminal, source);
    if (this.terminal) returnEdge(this.terminal, cell, place);
  }

  hasEffect(): boolean {
    return isSeen(this) && this.previous !== this.cell.getTerminal(this.source);
  }
}

export class qzValueChange implements Change {
  model: qzGraphModel;
  cell: qzCell;
  value: any;
  previous: any;

  constructor(model?: qzGraphModel, cell?: qzCell, value?: any) {
    this.model = model!;
    this.cell = cell!;
    this.value = this.previous = value ?? null;
  }

  execute(): void {
    this.value = this.previous;
    this.previous = this.model.valueForCellChanged(this.cell, this.value);
  }

  hasEffect(): boolean {
    const { previous } = this;
    const { value } = this.cell;
    const isSame =
      previous === value || (qzUtils.isNode(value) && qzUtils.isNode(previous) && value.isEqualNode(previous));
    return isSeen(this) && !isSame;
  }
}

export class qzStyleChange implements Change {
  model: qzGraphModel;
  cell: qzCell;
  style: string | null;
  previous: string | null;

  constructor(model?: qzGraphModel, cell?: qzCell, style?: string | null) {
    this.model = model!;
    this.cell = cell!;
    this.style = this.previous = style ?? null;
  }

  execute(): void {
    this.style = this.previous;
    this.previous = this.cell.getStyle();
    this.cell.setStyle(this.style);
  }

  hasEffect(): boolean {
    return isSeen(this) && this.previous !== this.cell.getStyle();
  }
}

export class qzGeometryChange implements Change {
  model: qzGraphModel;
  cell: qzCell;
  geometry: qzGeometry | null;
  previous: qzGeometry | null;

  constructor(model?: qzGraphModel, cell?: qzCell, geometry?: qzGeometry | null) {
    this.model = model!;
    this.cell = cell!;
    this.geometry = this.previous = geometry ?? null;
  }

  execute(): void {
    this.geometry = this.previous;
    this.previous = this.cell.getGeometry();
    this.cell.setGeometry(this.geometry);
  }

  hasEffect(): boolean {
    const { previous, cell } = this;
    return isSeen(this) && previous !== cell.geometry && !previous?.equals(cell.geometry);
  }
}

export class qzCollapseChange implements Change {
  model: qzGraphModel;
  cell: qzCell;
  collapsed: boolean;
  previous: boolean;

  constructor(model?: qzGraphModel, cell?: qzCell, collapsed = false) {
    this.model = model!;
    this.cell = cell!;
    this.collapsed = this.previous = collapsed;
  }

  execute(): void {
    this.collapsed = this.previous;
    this.previous = this.cell.isCollapsed();
    this.cell.setCollapsed(this.collapsed);
  }

  hasEffect(): boolean {
    return isSeen(this) && this.previous !== this.cell.isCollapsed();
  }
}

export class qzVisibleChange implements Change {
  model: qzGraphModel;
  cell: qzCell;
  visible: boolean;
  previous: boolean;

  constructor(model?: qzGraphModel, cell?: qzCell, visible = false) {
    this.model = model!;
    this.cell = cell!;
    this.visible = this.previous = visible;
  }

  execute(): void {
    this.visible = this.previous;
    this.previous = this.cell.isVisible();
    this.cell.setVisible(this.visible);
  }

  hasEffect(): boolean {
    return isSeen(this) && this.previous !== this.cell.isVisible();
  }
}

/** Sets an attribute of the cell's value, which must be an element, or removes it when the value is null. */
export class qzCellAttributeChange implements Change {
  model: qzGraphModel;
  cell: qzCell;
  attribute: string;
  value: string | null;
  previous: string | null;

  constructor(model?: qzGraphModel, cell?: qzCell, attribute?: string, value?: string | null) {
    this.model = model!;
    this.cell = cell!;
    this.attribute = attribute!;
    this.value = this.previous = value ?? null;
  }

  execute(): void {
    this.value = this.previous;
    this.previous = this.cell.getAttribute(this.attribute);
    if (this.value === null) this.cell.value.removeAttribute(this.attribute);
    else this.cell.setAttribute(this.attribute, this.value);
  }
}
