/*
 * Draws an organisation chart from the rows found in an object, leaving the layout to OrgChart,
 * which builds into a group created here.
 */
import { extend, feature } from '../../../core/compose';
import type { Graph } from '../../../editor/graph';
import { getHolder, type LucidObject, toPixels } from '../lucidTypes';
import { findRows, OrgChart } from '../OrgChart';
import { LucidConverter } from './LucidConverter';

const orgCharts = feature<LucidConverter>()({
  /** Builds a chart out of its data. False when the object has none, and is just a shape. */
  createOrgChart(object: LucidObject, graph: Graph): boolean {
    const properties = getHolder(object);
    // Rows are looked up before anything is inserted, so a false result leaves the graph
    // untouched.
    const rows = findRows(properties);
    if (!rows.length) return false;
    const { x, y, w, h } = properties['BoundingBox'];
    const box = [toPixels(x), toPixels(y), toPixels(w), toPixels(h)] as const;
    const group = graph.insertVertex(null, null, '', ...box, this.groupStyle);
    // The object's id starts the prefix handed to the chart.
    new OrgChart(this, graph, group, `${object.id}-`, rows, properties['DefaultStyle'] ?? {}).build();
    return true;
  },
});

type OrgCharts = typeof orgCharts;
declare module './LucidConverter' {
  interface LucidConverter extends OrgCharts {}
}
extend(LucidConverter, orgCharts);
