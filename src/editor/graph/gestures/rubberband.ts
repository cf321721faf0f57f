import { extend, feature, wrap } from '../../../core/compose';
import { qzRubberband } from '../../../core/handler/qzRubberband';
import type { qzCell } from '../../../core/model/qzCell';
import { qzClient } from '../../../core/util/qzClient';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/**
 * Leaves out the labels of edges that weren't found themselves. Selected with a shape, they would move once with the end
 * of their edge and once by themselves, and copies of them would belong to nothing.
 */
function withoutStrayLabels(cells: qzCell[]): qzCell[] {
  const found = new Set(cells);
  const others = cells.filter(({ vertex, parent }) => !(vertex && parent?.edge && !found.has(parent)));
  return others.length ? others : cells;
}

/** Every graph of the editor selects by a rubber band. */
const rubberband = feature<Graph>()({
  createHandlers(): void {
    super.createHandlers();
    // After all others, so that it gets what nobody else wants
    this.rubberband = new qzRubberband(this);
  },

  destroyHandlers(): void {
    this.rubberband.destroy();
    super.destroyHandlers();
  },

  getRubberband(): qzRubberband {
    return this.rubberband;
  },

  /**
   * Selects what lies wholly in a region, with everything in it, or with Alt all that the region touches. Locked layers
   * are only the background for that.
   */
  selectRegion(region: qzRectangle, event?: any): qzCell[] {
    const { x, y, width, height } = region;
    const touched = qzEvent.isAltDown(event) ? region : null;
    const isOutOfReach = ({ cell }: qzCellState): boolean => this.isInLockedLayer(cell);
    const cells = withoutStrayLabels(this.getCells(x, y, width, height, null, null, touched, isOutOfReach, true));
    this.selectCellsForEvent(cells, event);
    return cells;
  },
});

type Rubberband = typeof rubberband;
declare module '../Graph' {
  interface Graph extends Rubberband {
    rubberband: qzRubberband;
    createHandlers: Rubberband['createHandlers'];
    destroyHandlers: Rubberband['destroyHandlers'];
    selectRegion: Rubberband['selectRegion'];
  }
}
extend(Graph, rubberband);

/** Some platforms can't draw a band with the usual keys or presses. */
wrap(
  qzRubberband.prototype,
  'isForceRubberbandEvent',
  previous =>
    function (me) {
      const event = me.getEvent();
      if (previous.call(this, me) || (qzClient.IS_CHROMEOS && qzEvent.isShiftDown(event))) return true;
      const isTouchOnEmpty = qzEvent.isTouchEvent(event) && !me.getState();
      return qzClient.IS_FF && qzClient.IS_WIN && isTouchOnEmpty && qzUtils.hasScrollbars(this.graph.container);
    },
);
