import type { qzCell } from '../model/qzCell';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { getArrangedVertices } from './links';
import { joinBoxes } from './parts';
import { growParent, type Place } from './placeCells';
import { qzCompositeLayout } from './qzCompositeLayout';

/** Room between what has been arranged and all else. */
const MARGIN = 20;

/** With more pairs than this, all that has been arranged counts as one box. */
const MAX_PAIRS = 2500;

/** The shortest way to the right or downwards to where boxes cover none of the others. */
function findWayOut(boxes: qzRectangle[], others: qzRectangle[]): Place {
  const isFree = ({ x, y }: Place): boolean =>
    !boxes.some(box => {
      const place = new qzRectangle(box.x + x, box.y + y, box.width, box.height);
      return others.some(other => qzUtils.intersects(other, place));
    });
  const ways = boxes.flatMap(box =>
    others.flatMap(other => [
      { x: other.x + other.width + MARGIN - box.x, y: 0 },
      { x: 0, y: other.y + other.height + MARGIN - box.y },
    ]),
  );
  return ways
    .filter(({ x, y }) => x + y > 0)
    .sort((a, b) => a.x + a.y - b.x - b.y)
    .find(isFree)!;
}

/**
 * Runs layouts that know nothing of the vertices that they aren't to arrange. Where the result would cover some of these, it
 * goes beside them. What lay on each other before may stay so, such as a background below all.
 */
export class qzBesideOthersLayout extends qzCompositeLayout {
  protected override prepare(parent: qzCell, selection: unknown): () => void {
    const { graph } = this;
    const model = graph.getModel();
    const all = getArrangedVertices(this, parent);
    const arranged = new Set(getArrangedVertices(this, parent, selection));
    if (arranged.size === all.length) return () => {};
    const getBox = (cell: qzCell): qzRectangle => model.getGeometry(cell)!;
    const former = [...arranged].map(getBox);
    const others = all
      .filter(cell => !arranged.has(cell))
      .map(getBox)
      .filter(other => !former.some(box => qzUtils.intersects(box, other)));
    return () => {
      const boxes = [...arranged].map(getBox);
      if (![...arranged].every(cell => this.isVertexMovable(cell))) return;
      if (!boxes.some(box => others.some(other => qzUtils.intersects(box, other)))) return;
      const isMany = boxes.length * others.length > MAX_PAIRS;
      const { x, y } = findWayOut(isMany ? [joinBoxes(boxes)] : boxes, others);
      const isArranged = (end: qzCell | null): boolean => end !== null && (arranged.has(end) || isArranged(end.parent));
      const edges = graph.getChildEdges(parent).filter(edge => isArranged(edge.source) && isArranged(edge.target));
      graph.cellsMoved([...arranged, ...edges], x, y);
      growParent(this, parent);
    };
  }
}
