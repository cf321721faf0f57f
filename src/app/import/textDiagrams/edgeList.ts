/*
 * Draws one shape for each distinct name and an edge for each line with an arrow. Lines share
 * shapes through a map, so a name that comes up again reuses its shape. All shapes start at the
 * same place, and the layout at the end spreads them out.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { arrange } from '../../layouts/arrange';

const [MIN_WIDTH, HEIGHT] = [80, 40];
const [shapeStyle, lineStyle] = ['whiteSpace=wrap;html=1;', 'edgeStyle=orthogonalEdgeStyle;rounded=1;html=1;'];

/** Draws what lines such as "a->b" and "a->label->b" connect. A line with one name is a shape of its own. */
export function drawEdges(graph: Graph, text: string): void {
  const shapes = new Map<string, qzCell>();
  const getShape = (name: string): qzCell => {
    let shape = shapes.get(name);
    if (!shape) {
      shape = graph.insertVertex(null, null, qzUtils.htmlEntities(name), 0, 0, MIN_WIDTH, HEIGHT, shapeStyle);
      const preferred = graph.getPreferredSizeForCell(shape)?.width ?? 0;
      // Ten units are added before rounding up to a full ten: a preferred width of 83 gives 100.
      shape.geometry!.width = Math.max(MIN_WIDTH, Math.ceil((preferred + 10) / 10) * 10);
      shapes.set(name, shape);
    }
    return shape;
  };
  transaction(graph.model, () => {
    for (const line of text.split('\n').map(entry => entry.trim())) {
      if (!line || line.startsWith(';')) continue;
      const parts = line.split('->').map(part => part.trim());
      const source = getShape(parts[0]);
      // Whatever stands between the first and last part is the label, so "a->b->c->d" joins a and
      // d with "b->c".
      const label = qzUtils.htmlEntities(parts.slice(1, -1).join('->'));
      if (parts.length > 1) graph.insertEdge(null, null, label, source, getShape(parts.at(-1)!), lineStyle);
    }
  });
  arrange(graph, 'verticalFlow');
}
