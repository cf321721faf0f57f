import { extend, feature } from '../../core/compose';
import { qzRubberband } from '../../core/handler/qzRubberband';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from './Graph';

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

  /** Selects what lies wholly in a region, with everything in it, or with Alt all that the region touches. */
  selectRegion(region: qzRectangle, event?: any): qzCell[] {
    const { x, y, width, height } = region;
    const touched = qzEvent.isAltDown(event) ? region : null;
    const cells = this.getCells(x, y, width, height, null, null, touched, null, true);
    this.selectCellsForEvent(cells, event);
    return cells;
  },
});

type Rubberband = typeof rubberband;
declare module './Graph' {
  interface Graph extends Rubberband {
    rubberband: qzRubberband;
    createHandlers: Rubberband['createHandlers'];
    destroyHandlers: Rubberband['destroyHandlers'];
    selectRegion: Rubberband['selectRegion'];
  }
}
extend(Graph, rubberband);
