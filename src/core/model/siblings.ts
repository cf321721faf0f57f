import type { qzCell } from './qzCell';

/** In a list of so many children, what follows one that comes or goes takes long to move. */
const LONG = 1000;
/** For fewer changes, it isn't worth taking the list apart. */
const MANY = 50;
const PIECE = 200;

/** The children of a cell in pieces: what follows one that comes or goes moves only in its piece. */
class Siblings {
  private readonly pieces: qzCell[][] = [];
  /** The piece in which the last one was found: mostly, the next one is near. */
  private last = 0;
  length: number;

  constructor(private readonly children: qzCell[]) {
    this.length = children.length;
    for (let start = 0; start < this.length; start += PIECE) this.pieces.push(children.slice(start, start + PIECE));
  }

  /** The piece in which an index lies, and where it does there. What comes behind all belongs to the last piece. */
  private find(index: number): [piece: number, index: number] {
    let [piece, rest] = [0, index];
    while (piece < this.pieces.length - 1 && rest >= this.pieces[piece].length) rest -= this.pieces[piece++].length;
    return [piece, rest];
  }

  at(index: number): qzCell | undefined {
    const [piece, rest] = this.find(index);
    return this.pieces[piece][rest];
  }

  indexOf(child: qzCell): number {
    const { pieces, last } = this;
    for (let i = 0; i < pieces.length; i++) {
      const piece = (last + i) % pieces.length;
      const index = pieces[piece].indexOf(child);
      if (index < 0) continue;
      this.last = piece;
      return pieces.slice(0, piece).reduce((sum, { length }) => sum + length, index);
    }
    return -1;
  }

  insert(child: qzCell, index: number): void {
    const [place, rest] = this.find(index);
    const piece = this.pieces[place];
    piece.splice(rest, 0, child);
    this.length++;
    if (piece.length > 2 * PIECE) this.pieces.splice(place + 1, 0, piece.splice(PIECE));
  }

  remove(index: number): void {
    const [piece, rest] = this.find(index);
    this.pieces[piece].splice(rest, 1);
    this.length--;
  }

  /** Brings the list of the cell itself up to date. */
  join(): void {
    const { children } = this;
    let length = 0;
    for (const piece of this.pieces) for (const child of piece) children[length++] = child;
    children.length = length;
  }
}

/** The lists that are in pieces by now, while `relocateMany` runs. */
let divided: Map<qzCell, Siblings> | null = null;

/** The children of a cell, where they are in pieces. */
export function getSiblings(parent: qzCell): Siblings | null {
  if (!divided) return null;
  const known = divided.get(parent);
  if (known || !parent.children || parent.children.length < LONG) return known ?? null;
  const siblings = new Siblings(parent.children);
  divided.set(parent, siblings);
  return siblings;
}

/** To be called before the lists of a cell, and of all in it, are read meanwhile. */
export function joinSiblings(branch: qzCell): void {
  if (!divided?.size || !branch.children) return;
  for (const [parent, siblings] of divided) {
    let cell: qzCell | null = parent;
    while (cell && cell !== branch) cell = cell.parent;
    if (!cell) continue;
    siblings.join();
    divided.delete(parent);
  }
}

/** Lets others, who know nothing of this, read and change cells meanwhile. */
export function withWholeLists<T>(work: () => T): T {
  if (!divided) return work();
  const lists = divided;
  for (const siblings of lists.values()) siblings.join();
  divided = null;
  try {
    return work();
  } finally {
    divided = lists;
    lists.clear();
  }
}

/**
 * For work that adds, moves or removes that many cells one after the other: where they have thousands of siblings, it takes a
 * fraction of the time. It has to ask for children by `getIndex` and the like, since the lists themselves are out of date
 * until it ends.
 */
export function relocateMany<T>(count: number, work: () => T): T {
  if (divided || count < MANY) return work();
  divided = new Map();
  try {
    return work();
  } finally {
    for (const siblings of divided.values()) siblings.join();
    divided = null;
  }
}
