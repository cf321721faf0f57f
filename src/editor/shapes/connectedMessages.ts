import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { qzCellState } from '../../core/view/qzCellState';
import { Graph } from '../graph';
import { getSeenCenter } from '../graph/gestures/seenCenter';
import { getReach } from './messages';

/** Leads a new message level at a height of the page, if both life lines stand there. */
function leadAt(graph: Graph, message: qzCell, height: number): void {
  const { source, target, parent, geometry } = message;
  const [from, to] = [source?.geometry, target?.geometry];
  const isBeside = source?.parent === parent && target?.parent === parent;
  if (!from || !to || !isBeside || graph.getCurrentCellStyle(message)['edgeStyle'] !== 'orthogonalEdgeStyle') return;
  const y = Math.round(height - (graph.view.getState(parent)?.origin.y ?? 0));
  if (y <= to.y || y >= to.y + to.height) return;
  const led = geometry!.clone();
  led.points = [new qzPoint((from.getCenterX() + to.getCenterX()) / 2, y)];
  graph.model.setGeometry(message, led);
}

/** A click on the arrow beside a long life line, or a key, makes a message where one works, not at the middle of that line. */
wrap(
  Graph.prototype,
  'connectVertex',
  previous =>
    function (source, ...others) {
      const state = this.view.getState(source);
      const place = state && getReach(state)?.lifeLine === source ? getSeenCenter(this, state) : null;
      if (!place || place.y === state!.getCenterY()) return previous.call(this, source, ...others);
      const { scale, translate } = this.view;
      return transaction(this.model, () => {
        const cells = previous.call(this, source, ...others);
        if (cells.length > 0) leadAt(this, cells[0], place.y / scale - translate.y);
        return cells;
      });
    },
);

/** Life lines stand side by side: one that is in the way of a new one is the next, however far it is. */
wrap(
  Graph.prototype,
  'findNeighbour',
  previous =>
    function (source, place) {
      const found = previous.call(this, source, place);
      const state = this.view.getState(source);
      if (found || !state || getReach(state)?.lifeLine !== source) return found;
      const { scale, translate, stateIndex } = this.view;
      const corner = [(place.x + translate.x) * scale, (place.y + translate.y) * scale] as const;
      const area = new qzRectangle(...corner, place.width * scale, place.height * scale);
      const isOther = (other: qzCellState): boolean => other !== state && getReach(other)?.lifeLine === other.cell;
      const next = stateIndex.getStatesIn(area).find(isOther);
      if (!next) return null;
      const { x, y, width, height } = next;
      return previous.call(
        this,
        source,
        new qzRectangle(x / scale - translate.x, y / scale - translate.y, width / scale, height / scale),
      );
    },
);
