import type { qzCell } from '../../model/qzCell';
import type { qzGraphView } from './qzGraphView';

/** So few cells are looked for among their siblings one by one. */
const FEW = 30;
/** Fewer siblings than this are soon gone through. */
const MANY = 500;

/** True while it takes less to go through all outdated cells than through the children of a cell. */
const isRare = ({ outdated }: qzGraphView, children: qzCell[]): boolean =>
  outdated.size <= FEW && children.length >= MANY;

/**
 * Visits the children of a cell that a validation has to look into, in their order. A visit may mark others. Layers of
 * large diagrams have thousands, of which a change concerns a few.
 */
export function visitOutdated(view: qzGraphView, cell: qzCell, visit: (child: qzCell, index: number) => void): void {
  const { children } = cell;
  if (!children?.length) return;
  const places = new Map<qzCell, number>();
  const findNext = (from: number): number => {
    let next = children.length;
    for (const child of view.outdated) {
      if (child.parent !== cell) continue;
      const place = places.get(child) ?? children.indexOf(child);
      places.set(child, place);
      if (place >= from && place < next) next = place;
    }
    return next;
  };
  for (let i = 0; i < children.length; i++) {
    if (isRare(view, children)) i = findNext(i);
    else if (!view.outdated.has(children[i])) continue;
    if (i < children.length) visit(children[i], i);
  }
}

export function hasOutdatedChild(view: qzGraphView, cell: qzCell): boolean {
  const children = cell.children ?? [];
  if (!isRare(view, children)) return children.some(child => view.outdated.has(child));
  for (const child of view.outdated) if (child.parent === cell) return true;
  return false;
}
