import type { Change } from '../util/qzUndoableEdit';
import {
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from './changes';
import type { qzCell } from './qzCell';
import type { qzGeometry } from './qzGeometry';

function keepFirst<T>(map: Map<qzCell, T>, cell: qzCell, value: T): void {
  if (!map.has(cell)) map.set(cell, value);
}

/** What cells were like before some changes, as far as these have touched them. */
export class FormerCells {
  readonly start: number;
  end: number;
  readonly geometries = new Map<qzCell, qzGeometry | null>();
  /** Null for what is new. Pasted cells may come out of a diagram of their own. */
  readonly parents = new Map<qzCell, qzCell | null>();
  readonly sources = new Map<qzCell, qzCell | null>();
  readonly targets = new Map<qzCell, qzCell | null>();
  readonly styles = new Map<qzCell, string | null>();
  readonly values = new Map<qzCell, any>();
  readonly visible = new Map<qzCell, boolean>();
  readonly collapsed = new Map<qzCell, boolean>();

  /** The parents before the first change of the edit; found when somebody asks for them. */
  private firstParents: Map<qzCell, qzCell | null> | null = null;

  /** The changes from the start on. */
  constructor(
    private changes: Change[],
    start = 0,
  ) {
    this.start = start;
    this.end = start;
    this.addNew(changes);
  }

  /** Takes the changes that have come since then. */
  addNew(changes: Change[]): void {
    this.firstParents = null;
    for (; this.end < changes.length; this.end++) this.add(changes[this.end]);
  }

  private add(change: Change): void {
    if (change instanceof qzGeometryChange) keepFirst(this.geometries, change.cell, change.previous);
    else if (change instanceof qzChildChange) keepFirst(this.parents, change.child, change.previous);
    else if (change instanceof qzTerminalChange) {
      keepFirst(change.source ? this.sources : this.targets, change.cell, change.previous);
    } else if (change instanceof qzStyleChange) keepFirst(this.styles, change.cell, change.previous);
    else if (change instanceof qzValueChange) keepFirst(this.values, change.cell, change.previous);
    else if (change instanceof qzVisibleChange) keepFirst(this.visible, change.cell, change.previous);
    else if (change instanceof qzCollapseChange) keepFirst(this.collapsed, change.cell, change.previous);
  }

  getGeometry(cell: qzCell): qzGeometry | null {
    const geometry = this.geometries.get(cell);
    return geometry === undefined ? cell.geometry : geometry;
  }

  getParent(cell: qzCell): qzCell | null {
    const parent = this.parents.get(cell);
    return parent === undefined ? cell.parent : parent;
  }

  getStyle(cell: qzCell): string | null {
    const style = this.styles.get(cell);
    return style === undefined ? cell.style : style;
  }

  /** True for what the edit has added, be it before these changes, and for all that came in it. */
  isNew(cell: qzCell): boolean {
    this.firstParents ??= this.findFirstParents();
    const parents = this.firstParents;
    let moved: qzCell | null = cell;
    while (moved && !parents.has(moved)) moved = moved.parent;
    return moved !== null && parents.get(moved) === null;
  }

  private findFirstParents(): Map<qzCell, qzCell | null> {
    const parents = new Map<qzCell, qzCell | null>();
    for (const change of this.changes) {
      if (change instanceof qzChildChange) keepFirst(parents, change.child, change.previous);
    }
    return parents;
  }

  /** True for a cell that had another width or height. */
  isResized(cell: qzCell): boolean {
    const [before, now] = [this.geometries.get(cell), cell.geometry];
    return before != null && now !== null && (before.width !== now.width || before.height !== now.height);
  }

  /** Lets somebody look at a cell as it was. */
  recall<T>(cell: qzCell, look: () => T): T {
    const { value, style, geometry } = cell;
    const { values, styles } = this;
    if (values.has(cell)) cell.value = values.get(cell);
    if (styles.has(cell)) cell.style = styles.get(cell)!;
    cell.geometry = this.getGeometry(cell);
    try {
      return look();
    } finally {
      Object.assign(cell, { value, style, geometry });
    }
  }
}
