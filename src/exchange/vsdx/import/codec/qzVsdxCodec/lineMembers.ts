import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import { qzPoint } from '../../../../../core/util/qzPoint';
import { qzCellState } from '../../../../../core/view/qzCellState';
import type { qzGraphView } from '../../../../../core/view/qzGraphView';
import type { Graph } from '../../../../../editor/graph';
import type { VsdxShape } from '../../shape/VsdxShape';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { Utils } from '../../Utils';
import { qzVsdxCodec } from './qzVsdxCodec';

const getMiddle = (view: qzGraphView, route: qzPoint[]): qzPoint | null => {
  const state = new qzCellState();
  state.absolutePoints = route;
  view.updateEdgeBounds(state);
  return view.getPoint(state);
};

/** What lies along a line, such as the numbers at the ends of an association, goes with it. */
const lineMembers = feature<qzVsdxCodec>()({
  addLineMembers(graph: Graph, edge: qzCell, line: VsdxShape, pageId: number, pageHeight: number): void {
    const { sourcePoint, targetPoint, points } = edge.getGeometry()!;
    const middle = getMiddle(graph.view, [sourcePoint!, ...(points ?? []), targetPoint!]);
    const anchors: [number, qzPoint | null][] = [
      [-1, sourcePoint],
      [0, middle],
      [1, targetPoint],
    ];
    const getSize = (name: string): number => line.getScreenNumericalValue(line.getShapeNode(name));
    const [width, height] = [getSize(names.WIDTH), getSize(names.HEIGHT)];
    const origin = line.getOriginPoint(this.groupHeights.get(edge.getParent()!) ?? pageHeight, true);
    for (const member of line.getChildShapes()?.values() ?? []) {
      const cell = member.isVertex() ? this.addShape(graph, member, edge, pageId, height) : null;
      const geometry = cell?.getGeometry();
      if (!geometry) continue;
      // Texts stay level when their line is turned.
      Utils.rotatedGeometry(geometry, line.getRotation(), width / 2, height / 2);
      const x = origin.x + geometry.x;
      const y = origin.y + geometry.y;
      const getDistance = (point: qzPoint): number =>
        Math.hypot(x + geometry.width / 2 - point.x, y + geometry.height / 2 - point.y);
      const [place, anchor] = anchors.reduce((best, other) =>
        other[1] && getDistance(other[1]) < getDistance(best[1]!) ? other : best,
      );
      geometry.x = place;
      geometry.y = 0;
      geometry.relative = true;
      geometry.offset = new qzPoint(Math.round(x - anchor!.x), Math.round(y - anchor!.y));
    }
  },
});

type LineMembers = typeof lineMembers;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends LineMembers {}
}
extend(qzVsdxCodec, lineMembers);
