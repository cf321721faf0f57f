/*
 * Turns the document's groups and states into cells, and tidies cells that are already in the
 * graph. createGroup gathers existing cells under a parent whose box encloses them, so the lookup
 * must be filled first, and it records in edgesGroups which lines belong to the group. For a state
 * it also leaves lucidLayerInfo, which toLayer depends on. The two normalize methods skip cells
 * that the model does not contain, and normalizeEdge needs the view to have drawn the edge as
 * well.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '../../../editor/graph';
import { getHolder, type LucidCell, type LucidObject, type Properties } from '../lucidTypes';
import { LucidConverter } from './LucidConverter';

const STATE_STYLE = 'container=1;collapsible=0;recursiveResize=0;';
const PAINT_MARGIN = 5;

/**
 * Endpoints are single objects and the other entries may be arrays, so flat brings them to one
 * level. A point may be wrapped in p. Entries without finite coordinates, missing ones among them,
 * drop out.
 */
const getLinePoints = (line: Properties): Properties[] => {
  const { Endpoint1, Endpoint2, ElbowPoints, ElbowControlPoints, BezierJoints, Joints } = line;
  return [Endpoint1, Endpoint2, ElbowPoints, ElbowControlPoints, BezierJoints, Joints]
    .flat()
    .map(entry => entry?.p ?? entry)
    .filter(point => Number.isFinite(point?.x) && Number.isFinite(point?.y));
};

/** Snaps to a twentieth. */
const snap = (value: number): number => Math.round(value * 20) / 20;

const groups = feature<LucidConverter>()({
  createGroup(
    object: LucidObject,
    lookup: Map<string, LucidCell>,
    edgesGroups: Map<string, qzCell>,
    blocksMap: Map<string, LucidObject>,
    _graph: Graph,
  ): LucidCell | undefined {
    try {
      const holder = object.Action?.Properties ?? object.Properties ?? object;
      const group: LucidCell = new qzCell('', new qzGeometry(), this.groupStyle);
      group.setVertex(true);
      group.zOrder = holder['ZOrder'];
      const members: LucidCell[] = [];
      const boxes: qzRectangle[] = [];
      for (const id of Object.keys(holder['Members'] ?? {})) {
        const member = lookup.get(id);
        const line = member ? undefined : blocksMap.get(id);
        // A member that already has a parent is skipped, so a cell never ends up in two groups. An
        // id without a cell is looked up as a line instead.
        if (member && !member.parent) {
          members.push(member);
          boxes.push(qzRectangle.fromRectangle(member.geometry!));
        } else if (line) {
          edgesGroups.set(id, group);
          // Line points are still in document units, hence the scale. As boxes of no size they
          // widen the group without adding a margin.
          for (const { x, y } of getLinePoints(getHolder(line))) {
            boxes.push(new qzRectangle(x * this.scale, y * this.scale, 0, 0));
          }
        }
      }
      if (!boxes.length) return undefined;
      // The order of the children decides what is painted on top. A missing zOrder counts as 0.
      members.sort((a, b) => (a.zOrder ?? 0) - (b.zOrder ?? 0));
      const x = Math.min(...boxes.map(box => box.x));
      const y = Math.min(...boxes.map(box => box.y));
      const right = Math.max(...boxes.map(box => box.x + box.width));
      const bottom = Math.max(...boxes.map(box => box.y + box.height));
      group.geometry = new qzGeometry(x, y, right - x, bottom - y);
      // Members move from absolute positions to ones relative to the group: with x = 40, a member
      // at 100 ends up at 60.
      members.forEach((member, i) => {
        group.insert(member, i);
        member.geometry!.x -= x;
        member.geometry!.y -= y;
      });
      if (holder['IsState']) {
        const { b, p, c } = holder['Restrictions'] ?? {};
        // A state counts as locked only when all three restrictions are set.
        group.lucidLayerInfo = {
          name: String(holder['Name'] ?? ''),
          visible: !holder['Hidden'],
          locked: !!(b && p && c),
        };
        group.style += STATE_STYLE;
      } else if (holder['Hidden']) group.visible = false;
      group.lucidchartObject = holder;
      return group;
    } catch (error) {
      console.warn(error);
      return undefined;
    }
  },

  /** Makes a layer of what the document calls a state. */
  toLayer(group: LucidCell, graph: Graph): void {
    // Name and position have to be read before the geometry is cleared below. The children get the
    // group's origin added back, which undoes the shift made in createGroup.
    const { name, visible, locked } = group.lucidLayerInfo!;
    const { x, y } = group.geometry!;
    for (const child of group.children ?? []) child.geometry?.translate(x, y);
    group.setVertex(false);
    group.geometry = null;
    group.value = name;
    group.style = locked ? 'locked=1;' : '';
    group.visible = visible;
    graph.model.add(graph.model.getRoot(), group);
  },

  // Puts labels that lie close to their edge back onto it, and evens out the connection points of
  // plain elbow lines.
  normalizeEdge(graph: Graph, cell: LucidCell): void {
    const { model, view } = graph;
    if (!cell.edge || !model.contains(cell)) return;
    const state = view.getState(cell);
    if (!state) return;
    if (state.paintBounds && cell.children) {
      const near = qzRectangle.fromRectangle(state.paintBounds);
      near.grow(PAINT_MARGIN);
      for (const label of cell.children) {
        const box = view.getState(label)?.paintBounds;
        // Only the top left corner of the label is tested against the grown bounds. A label
        // without bounds counts as near.
        const isFar =
          box && (box.x < near.x || box.y < near.y || box.x > near.x + near.width || box.y > near.y + near.height);
        if (!isFar || !label.geometry?.offset) continue;
        const geometry = label.geometry.clone();
        geometry.offset!.x = 0;
        geometry.offset!.y = 0;
        model.setGeometry(label, geometry);
      }
    }
    const { Shape, ElbowControlPoints, ElbowPoints } = cell.lucidchartObject ?? {};
    const keys = ['exitX', 'exitY', 'entryX', 'entryY'];
    // Elbows with points of their own keep their exact ends, and so do edges where one of the four
    // values is missing. For the others 0.52 becomes 0.5.
    if (Shape !== 'elbow' || ElbowControlPoints || ElbowPoints || keys.some(key => state.style[key] == null)) return;
    for (const key of keys) graph.setCellStyles(key, String(snap(Number(state.style[key]))), [cell]);
  },

  /** A shape that fills its group becomes the group. */
  normalizeGroup(graph: Graph, group: LucidCell): void {
    const { geometry, children } = group;
    // The style must still be the plain group style, which leaves out states, as createGroup has
    // appended STATE_STYLE to theirs.
    if (!group.vertex || !geometry || !children || group.style !== this.groupStyle || !graph.model.contains(group))
      return;
    const covers = children.filter(
      ({ vertex, geometry: box }) =>
        vertex && box && !box.x && !box.y && box.width === geometry.width && box.height === geometry.height,
    );
    if (covers.length === 1) this.removeCellFromParent(graph, covers[0]);
  },

  removeCellFromParent(graph: Graph, cell: qzCell): void {
    const { model } = graph;
    const parent = cell.parent!;
    // A parent with a label of its own stays as it is, since the label of the cell would replace
    // it.
    if (graph.convertValueToString(parent)) return;
    // Edges and children are copied before the loops, because moving them changes the lists being
    // walked.
    for (const edge of [...(cell.edges ?? [])]) {
      if (edge.source === cell) model.setTerminal(edge, parent, true);
      if (edge.target === cell) model.setTerminal(edge, parent, false);
    }
    const index = parent.getIndex(cell);
    // The children take the place of the cell in the stacking order. Their geometry is not
    // adjusted, which fits a cell that sits at 0, 0 in its parent.
    [...(cell.children ?? [])].forEach((child, i) => void model.add(parent, child, index + i));
    // The data of the shape, its link for one, come along with the label.
    if (cell.value instanceof Element) model.setValue(parent, cell.value);
    else graph.cellLabelChanged(parent, graph.convertValueToString(cell));
    model.setStyle(parent, `${cell.style ?? ''};container=1;collapsible=0;`);
    // Removal comes last, when the children, label and style have already gone over to the parent.
    model.remove(cell);
  },
});

type Groups = typeof groups;
declare module './LucidConverter' {
  interface LucidConverter extends Groups {}
}
extend(LucidConverter, groups);
