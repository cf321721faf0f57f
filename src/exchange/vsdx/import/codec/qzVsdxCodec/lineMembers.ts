/*
 * Adds the child shapes of a line as labels of its edge. Each one is first placed in the box of
 * the line, then turned and moved into the coordinates of the edge's parent, where the anchors are
 * too, and at last tied to the nearest anchor. The edge must already have its parent and end
 * points.
 */
import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import type { Graph } from '../../../../../editor/graph';
import type { VsdxShape } from '../../shape/VsdxShape';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { Utils } from '../../Utils';
import { getAnchors, placeAlong } from '../lineAnchors';
import { qzVsdxCodec } from './qzVsdxCodec';

/** What lies along a line, such as the numbers at the ends of an association, goes with it. */
const lineMembers = feature<qzVsdxCodec>()({
  addLineMembers(graph: Graph, edge: qzCell, line: VsdxShape, pageId: number, pageHeight: number): void {
    const anchors = getAnchors(graph, edge);
    const [width, height] = [line.getOwnLength(names.WIDTH), line.getOwnLength(names.HEIGHT)];
    const origin = line.getOriginPoint(this.groupHeights.get(edge.getParent()!) ?? pageHeight, true);
    for (const member of line.getChildShapes()?.values() ?? []) {
      const cell = member.isVertex() ? this.addShape(graph, member, edge, pageId, height) : null;
      const geometry = cell?.getGeometry();
      if (!geometry) continue;
      // Texts stay level when their line is turned.
      Utils.rotatedGeometry(geometry, line.getRotation(), width / 2, height / 2);
      // The turn comes before this, because its centre is measured from the corner of the line's
      // own box.
      geometry.translate(origin.x, origin.y);
      // With anchors at x 0, 50 and 100 on y 0, a 20 by 20 text at (85, 0) has its centre at (95,
      // 10), so it goes to place 1 with the offset (-15, 0).
      placeAlong(geometry, anchors);
    }
  },
});

type LineMembers = typeof lineMembers;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends LineMembers {}
}
extend(qzVsdxCodec, lineMembers);
