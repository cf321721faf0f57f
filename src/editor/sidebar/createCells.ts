/*
 * Builds cells from the plain templates of palette entries in two passes. The first creates the
 * cells depth first, puts children into their parents and notes named vertices and edges. The
 * second ties the edges to their ends, so an edge may name a vertex that comes later or sits at
 * another depth.
 */
import { copyElement } from '../../core/io/elementValue';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import type { CellTemplate, EdgeTemplate, Point, VertexTemplate } from './paletteTypes';

const toPoint = ([x, y]: Point): qzPoint => new qzPoint(x, y);

/** The label alone, or an element with the properties of the cell and its label. */
function createValue({ value, attributes }: CellTemplate): string | Element {
  if (!attributes) return value ?? '';
  const element = copyElement(qzUtils.createXmlDocument().createElement('object'), false);
  for (const [name, text] of Object.entries(attributes)) element.setAttribute(name, text);
  // An empty label is still set; only a missing one leaves the attribute out.
  if (value !== undefined) element.setAttribute('label', value);
  return element;
}

function createVertex(template: VertexTemplate): qzCell {
  const { at, anchor, offset, size } = template;
  const [x, y] = anchor ?? at ?? [0, 0];
  const geometry = new qzGeometry(x, y, ...size);
  // The presence of an anchor decides, not its value: [0, 0] is relative too, and `at` is then
  // ignored.
  geometry.relative = anchor !== undefined;
  if (offset) geometry.offset = toPoint(offset);
  const cell = new qzCell(createValue(template), geometry, template.style);
  cell.vertex = true;
  cell.connectable = template.connectable ?? true;
  return cell;
}

function createEdge(template: EdgeTemplate): qzCell {
  // The position is that of the label, so the size stays zero.
  const geometry = new qzGeometry(...(template.labelAt ?? [0, 0]), 0, 0);
  geometry.relative = true;
  geometry.points = template.points?.map(toPoint) ?? null;
  const cell = new qzCell(createValue(template), geometry, template.edge);
  cell.edge = true;
  return cell;
}

/** New cells from their description, with everything inside them and connected with one another. */
export function createCells(templates: readonly CellTemplate[]): qzCell[] {
  const vertices = new Map<string, qzCell>();
  const edges: [qzCell, EdgeTemplate][] = [];

  const create = (template: CellTemplate): qzCell => {
    const isEdge = 'edge' in template;
    const cell = isEdge ? createEdge(template) : createVertex(template);
    // Names are kept for vertices only, so no edge can end at another edge. Of two vertices with
    // the same name, the later one counts.
    if (isEdge) edges.push([cell, template]);
    else if (template.name !== undefined) vertices.set(template.name, cell);
    for (const child of template.children ?? []) cell.insert(create(child));
    return cell;
  };
  const cells = templates.map(create);

  for (const [edge, { from, to }] of edges) {
    for (const [end, isSource] of [
      [from, true],
      [to, false],
    ] as const) {
      // With `from: 'a', to: [80, 0]` the source is the vertex named "a" and the target a fixed
      // point.
      if (typeof end !== 'string') edge.geometry!.setTerminalPoint(toPoint(end), isSource);
      else if (vertices.has(end)) vertices.get(end)!.insertEdge(edge, isSource);
      else throw new Error(`An edge refers to "${end}", which is no vertex of its entry`);
    }
  }
  return cells;
}
