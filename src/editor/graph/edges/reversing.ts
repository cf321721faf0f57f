import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { Graph } from '../Graph';

/** Style keys that say the same about the source and about the target. */
const endKeys = [
  ['exitX', 'entryX'],
  ['exitY', 'entryY'],
  ['exitDx', 'entryDx'],
  ['exitDy', 'entryDy'],
  ['exitPerimeter', 'entryPerimeter'],
  ['sourcePort', 'targetPort'],
  ['sourcePortConstraint', 'targetPortConstraint'],
  ['sourcePerimeterSpacing', 'targetPerimeterSpacing'],
];

/** Edges that point the other way. */
const reversing = feature<Graph>()({
  /** Lets source and target change places. The line stays where it is, with its labels; the arrows move. */
  reverseEdge(edge: qzCell): void {
    const { model } = this;
    const [source, target] = [model.getTerminal(edge, true), model.getTerminal(edge, false)];
    const style = this.getCurrentCellStyle(edge);
    transaction(model, () => {
      for (const [ofSource, ofTarget] of endKeys) {
        if (style[ofSource] === style[ofTarget]) continue;
        this.setCellStyles(ofSource, style[ofTarget] ?? null, [edge]);
        this.setCellStyles(ofTarget, style[ofSource] ?? null, [edge]);
      }
      model.setTerminal(edge, target, true);
      model.setTerminal(edge, source, false);
      const geometry = this.getCellGeometry(edge)?.clone();
      if (geometry) {
        geometry.points?.reverse();
        [geometry.sourcePoint, geometry.targetPoint] = [geometry.targetPoint, geometry.sourcePoint];
        model.setGeometry(edge, geometry);
      }
      for (const label of [edge, ...model.getChildVertices(edge)]) this.mirrorPlaceOnEdge(label);
    });
  },

  /** Places on an edge are counted from its source, and to the left of its direction. */
  mirrorPlaceOnEdge(label: qzCell): void {
    const geometry = this.getCellGeometry(label)?.clone();
    if (!geometry?.relative) return;
    geometry.x = 0 - geometry.x;
    geometry.y = 0 - geometry.y;
    this.model.setGeometry(label, geometry);
  },
});

type Reversing = typeof reversing;
declare module '../Graph' {
  interface Graph extends Reversing {}
}
extend(Graph, reversing);
