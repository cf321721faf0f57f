/*
 * Turns the labels of nodes, table parts and edges into cell values or child cells with styles.
 * addLabels sorts them: the first visible text of a node becomes the node's own value, further
 * ones and those of edges become child vertices. Edge labels take two passes. While the edge is
 * read, its label gets a place relative to the straight line between the ends of the path and the
 * mark adjustIt; relocateLabels later replaces that place, once the view knows how the edge runs.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzCell as Cell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import {
  type CellStyle,
  type DataRecord,
  type DataValue,
  findRecord,
  findText,
  type PathPoint,
  toNumber,
  toRecords,
} from '../dataRecords';
import { getLabelBox, getPlace, setPlace } from '../labelPlaces';
import { qzGraphMlConstants as names } from '../qzGraphMlConstants';
import { findStyleObject } from '../styleObjects';
import { graphicsLabel, styledLabel } from '../tables/labelMappings';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/** A label whose place is still a share of the straight line between the ends of its edge. */
type MarkedGeometry = qzGeometry & { adjustIt?: boolean };

/**
 * The label is a vertex of its own inside the cell, and since it isn't connectable, edges can't be
 * attached to it.
 */
const addLabelCell = (parent: qzCell, value: string, geometry: qzGeometry, style: string): void => {
  const cell = new Cell(value, geometry, style);
  cell.setVertex(true);
  cell.setConnectable(false);
  parent.insert(cell);
};

/** Where a label stands: the share of the way between the ends of the path, and the distance to the right of it. */
const toRatio = (point: PathPoint, path: PathPoint[]): [ratio: number, distance: number] => {
  // For a path from (0,0) to (100,0) the point (50,20) gives the ratio 0.5 and the distance 20.
  // With y growing downwards, a positive distance is on the right of the way.
  const [start, end] = [path[0], path.at(-1)!];
  const [dx, dy] = [end.x - start.x, end.y - start.y];
  const length = Math.hypot(dx, dy);
  // Ends at the same point give no direction to measure along, and dividing by the length would
  // yield NaN.
  if (!length) return [0.5, 0];
  const [x, y] = [point.x - start.x, point.y - start.y];
  return [(x * dx + y * dy) / length ** 2, (y * dx - x * dy) / length];
};

/** The point that a label names by a segment of the path, the share of the way on it and the distance from it. */
const findOnPath = (parameter: DataRecord, path: PathPoint[]): PathPoint => {
  // The path needs at least two points, which addEdgeLabel checks. Segments outside the path are
  // clamped: segment 5 of a path with three points becomes 1, its last one.
  const last = path.length - 2;
  const index = Math.min(Math.max(Math.trunc(toNumber(parameter['segment'])), 0), last);
  const [start, end] = [path[index], path[index + 1]];
  const ratio = toNumber(parameter['ratio'], 0.5);
  // A position other than left or right gives 0, so the label sits on the line whatever its
  // distance is.
  const side = { left: -1, right: 1 }[String(parameter['position'])] ?? 0;
  const distance = toNumber(parameter['distance']) * side;
  const length = Math.hypot(end.x - start.x, end.y - start.y) || 1;
  // On the path (0,0), (100,0), (100,100), segment 1 with ratio 0.25 and distance 10 to the left
  // gives (110,25): the way leads down there, so left is towards larger x.
  return {
    x: start.x + ratio * (end.x - start.x) - (distance * (end.y - start.y)) / length,
    y: start.y + ratio * (end.y - start.y) + (distance * (end.x - start.x)) / length,
  };
};

const labels = feature<qzGraphMlCodec>()({
  getLabelText(label: DataRecord): string {
    // An empty text doesn't end the search, the next path is tried.
    const text = ['Text', 'Text.#text', '#text'].map(path => findText(label, path)).find(Boolean) ?? '';
    if (text === '{x:Null}') return '';
    if (/^\s*<html/i.test(text)) return Graph.sanitizeHtml(text);
    // Escaping has to come before the line breaks are turned into tags, or those tags would be
    // escaped as well.
    return qzUtils.htmlEntities(text.trim(), false, false).replaceAll('\n', '<br>');
  },

  getLabelStyle(label: DataRecord, style: CellStyle): void {
    const object = findStyleObject(findRecord(label, names.STYLE));
    if (object) this.mapObject(object.record, styledLabel, style);
    else this.mapObject(label, graphicsLabel, style);
  },

  /**
   * Adds the labels of a node, an edge or a part of a table. The first one of a node is its own, others are cells in it;
   * those of edges are cells, since they keep their places so.
   */
  addLabels(cell: qzCell, value: DataValue, style: CellStyle, _graph?: Graph, path?: PathPoint[]): void {
    // A record can wrap the real labels in a member; without that member it is taken as a label
    // itself.
    const list = toRecords(value).flatMap(record => toRecords(record[names.Y_LABEL] ?? record));
    for (const label of list) {
      const text = findText(label, 'visible') === 'false' ? '' : this.getLabelText(label);
      // Hidden and empty labels are skipped before the node's value is looked at, so when the
      // first label is hidden, the second one becomes the node's own.
      if (!text) continue;
      if (cell.edge) this.addEdgeLabel(cell, label, text, path);
      else if (cell.value) this.addNodeLabel(cell, label, text);
      else {
        // The label's style goes into the style of the node itself. The caller must therefore turn
        // that style into text only after this call, and the cell needs its geometry before it.
        cell.value = text;
        this.getLabelStyle(label, style);
        setPlace(getPlace(label, cell.geometry!), style);
      }
    }
  },

  addNodeLabel(cell: qzCell, label: DataRecord, text: string): void {
    const { width, height } = cell.geometry!;
    const box = getLabelBox(label);
    const style: CellStyle = {
      html: 1,
      strokeColor: 'none',
      fillColor: 'none',
      align: 'center',
      verticalAlign: 'middle',
    };
    this.getLabelStyle(label, style);
    // Without a box the label covers the whole node, and its place is expressed by alignment in
    // the style instead.
    if (!box) setPlace(getPlace(label, { width, height }), style);
    const geometry = box ? new qzGeometry(box.x, box.y, box.width, box.height) : new qzGeometry(0, 0, width, height);
    addLabelCell(cell, text, geometry, `text;${this.styleMap2Str(style)}`);
  },

  addEdgeLabel(edge: qzCell, label: DataRecord, text: string, path: PathPoint[] = []): void {
    const style: CellStyle = { html: 1, align: 'center', verticalAlign: 'middle', resizable: 0 };
    this.getLabelStyle(label, style);
    const parameter =
      findRecord(label, 'y:ModelParameter.y:SmartEdgeLabelModelParameter') ??
      findRecord(label, 'LayoutParameter.y:SmartEdgeLabelModelParameter');
    const box = getLabelBox(label);
    // Relative geometry counts from -1 at the start of the edge to 1 at its end, so a ratio of
    // 0.25 becomes -0.5 and the default 0.5 becomes 0, the middle. This stays the final place if
    // no path, or neither parameter nor box, is given.
    const geometry: MarkedGeometry = new qzGeometry(2 * toNumber(parameter?.['Ratio'], 0.5) - 1, 0, 0, 0);
    geometry.relative = true;
    if (path.length > 1 && (parameter || box)) {
      // A box counts from the first point of the path, and its centre is what gets placed.
      const point = parameter
        ? findOnPath(parameter, path)
        : { x: path[0].x + box!.x + box!.width / 2, y: path[0].y + box!.y + box!.height / 2 };
      // Until relocateLabels runs, x and y hold a share from 0 to 1 and a distance, not the usual
      // relative coordinates. The mark tells the two meanings apart.
      [geometry.x, geometry.y] = toRatio(point, path);
      geometry.adjustIt = true;
    }
    addLabelCell(edge, text, geometry, `edgeLabel;${this.styleMap2Str(style)}`);
  },

  /** Turns the places of edge labels into those along the real way of the edge, which is known by now. */
  relocateLabels(graph: Graph): void {
    const { model, view } = graph;
    for (const cell of Object.values(model.cells!)) {
      const marked = (cell.edge ? (cell.children ?? []) : []).filter(
        label => (label.geometry as MarkedGeometry | null)?.adjustIt,
      );
      const state = marked.length ? view.getState(cell) : null;
      const points = state?.absolutePoints?.filter(point => point != null);
      for (const label of marked) {
        // The change is made on a copy, so that the model receives a new geometry rather than one
        // already altered in place.
        const geometry: MarkedGeometry = label.geometry!.clone();
        const [ratio, distance] = [geometry.x, geometry.y];
        // Without the mark a second run leaves the label alone, which matters because x and y have
        // their usual meaning from here on.
        geometry.adjustIt = undefined;
        // An edge without a state or with fewer than two points leaves its labels in the middle.
        geometry.x = 0;
        geometry.y = 0;
        if (state && points && points.length > 1) {
          const [start, end] = [points[0], points.at(-1)!];
          const [dx, dy] = [end.x - start.x, end.y - start.y];
          const length = Math.hypot(dx, dy) || 1;
          // This undoes toRatio, but with the ends that the view has found. Between (0,0) and
          // (200,0), the ratio 0.5 and distance 20 give (100,20), which the view then expresses
          // relative to the edge.
          const point = view.getRelativePoint(
            state,
            start.x + ratio * dx - (distance * dy) / length,
            start.y + ratio * dy + (distance * dx) / length,
          );
          geometry.x = point.x;
          geometry.y = point.y;
        }
        model.setGeometry(label, geometry);
      }
    }
  },
});

type Labels = typeof labels;
/**
 * Merging the interface only tells the type checker about the methods; the extend call below hands
 * them to the class when the module is loaded.
 */
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Labels {}
}
extend(qzGraphMlCodec, labels);
