import { extend, feature } from '../../compose';
import type { Change } from '../../util/qzUndoableEdit';
import { qzChildChange, qzTerminalChange } from '../changes';
import type { qzCell } from '../qzCell';
import { getCentre } from './edgeParents';
import { qzGraphModel } from './qzGraphModel';

const lostEnds = feature<qzGraphModel>()({
  /**
   * To be called when undo or redo has run changes: they may have connected edges to cells that others have removed since.
   * Such an edge ends where the cell was, or at the one that others have in its place. The geometry itself learns of that,
   * since the history still has it.
   */
  settleLostEnds(changes: Change[]): void {
    const cells = new Set<qzCell>();
    for (const change of changes) {
      if (change instanceof qzTerminalChange) cells.add(change.cell);
      else if (change instanceof qzChildChange) for (const cell of this.getDescendants(change.child)) cells.add(cell);
    }
    for (const edge of cells) {
      if (!edge.edge || !this.contains(edge)) continue;
      for (const isSource of [true, false]) {
        const end = edge.getTerminal(isSource);
        if (!end || this.contains(end)) continue;
        const present = this.getCell(end.getId());
        if (present) present.insertEdge(edge, isSource);
        else {
          edge.geometry?.setTerminalPoint(getCentre(end, edge.parent), isSource);
          edge.removeFromTerminal(isSource);
        }
      }
    }
  },
});

type LostEnds = typeof lostEnds;
declare module './qzGraphModel' {
  interface qzGraphModel extends LostEnds {}
}
extend(qzGraphModel, lostEnds);
