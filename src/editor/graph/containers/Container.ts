import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { followBorders, isFrame, keepAroundContents } from '../arranging/frames';
import { dragBorder } from '../arranging/poolBorders';
import type { Graph } from '../Graph';
import { pasteIntoFrame } from './pastedShapes';
import { deepenBesideContent, type TitleSide } from './titles';

/** One piece to the left, to the right, up or down. */
export interface Step {
  x: number;
  y: number;
}

/**
 * A cell as the container of others. Each kind of container is a class that answers here what it takes, where something
 * new goes, and what follows from a change. This one stands for everything in which things lie where they were put:
 * frames, groups, lanes, and shapes that hold something.
 */
export class Container {
  constructor(
    protected readonly graph: Graph,
    readonly cell: qzCell,
  ) {}

  /** Whether a layout arranges the contents. */
  get isArranged(): boolean {
    return false;
  }

  /** Whether things stay about where they were put: then what comes to lie in here belongs here. */
  get keepsPlaces(): boolean {
    return !this.isArranged;
  }

  /** Whether pieces share the room, each where its turn comes, such as fields, rows and lanes. All else lies in these. */
  get isDivided(): boolean {
    return false;
  }

  /** Whether the contents are parts of this thing, which have no place of their own. */
  get holdsRows(): boolean {
    return this.isDivided;
  }

  /** Whether cells can be dropped here. */
  accepts(_cells: qzCell[]): boolean {
    return true;
  }

  /** Gets ready for cells that are about to come in. Gives what comes in fact. */
  receive(cells: qzCell[]): qzCell[] {
    return cells;
  }

  /** Gets larger where cells that are about to come in would be pressed onto each other, or onto what is there. */
  makeRoomFor(_cells: qzCell[], _dx: number, _dy: number): void {}

  /** Whether a free cell that lies on one of the pieces is meant as another one. */
  takesBeside(_cell: qzCell, _piece: qzCell): boolean {
    return false;
  }

  /** The container that takes what is dropped at a point of this one. */
  passOn(_cells: qzCell[], _x: number, _y: number): qzCell | null {
    return null;
  }

  /** The same for what is dropped on one of the pieces. */
  passOnFrom(_piece: qzCell, _cells: qzCell[], _x: number, _y: number): qzCell | null {
    return null;
  }

  /** Moves some of the pieces by one place in a direction. False where things have no turns, but lie where they were put. */
  shiftPieces(_pieces: ReadonlySet<qzCell>, _step: Step): boolean {
    return false;
  }

  /**
   * Takes copies that are pasted while this container, or one of its pieces, is selected. Gives the cells to select, or null
   * when the copies have nothing to do with it.
   */
  takePasted(cells: qzCell[], selected: qzCell): qzCell[] | null {
    return this.cell === selected && this.keepsPlaces ? pasteIntoFrame(this.graph, selected, cells) : null;
  }

  /** The piece that follows another one in a direction. */
  getNextPiece(_piece: qzCell, _step: Step): qzCell | null {
    return null;
  }

  /** Where copies of some of the contents go; null for in front of everything. */
  protected findPlaceOfCopies(_originals: Iterable<qzCell>): number | null {
    return null;
  }

  /** Adds copies of some of the contents, by their originals, where new ones go, or else right in front of these. */
  addCopies(copies: ReadonlyMap<qzCell, qzCell>, isAppended: boolean): void {
    let end = this.findPlaceOfCopies(copies.keys());
    for (const [original, copy] of copies) {
      this.graph.model.add(this.cell, copy, isAppended ? end : this.cell.getIndex(original) + 1);
      if (end !== null) end++;
    }
    this.settleCopies([...copies.values()]);
  }

  /** Finds places for copies that have come in and lie where their originals do, or near these. */
  settleCopies(_copies: readonly qzCell[]): void {}

  /** Answers when cells have come in, and before a layout arranges them. */
  entered(_cells: qzCell[]): void {}

  /** Answers when somebody has given one of the contents another size. */
  pieceResized(_piece: qzCell, _former: FormerCells): void {}

  /** Answers when somebody has given the container another size. */
  resized(before: qzGeometry, former: FormerCells): void {
    const { graph, cell } = this;
    if (!isFrame(graph, cell)) return;
    keepAroundContents(graph, cell, before, former);
    followBorders(graph, cell, before, former);
  }

  /** Whether the contents begin where the title on this side ends, so that they follow it in both directions. */
  isBesideTitle(_side: TitleSide): boolean {
    return false;
  }

  /** Gives the title another depth. The contents make way, or come closer. */
  deepenTitle(side: TitleSide, depth: number, growth: number): void {
    deepenBesideContent(this.graph, this.cell, side, depth, growth);
  }

  /** Makes the container larger at the right or at the bottom. */
  grow(side: 'right' | 'bottom', growth: number): void {
    dragBorder(this.graph, this.cell, side, growth);
  }
}
