import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import type { Graph } from '../../../../../editor/graph';
import { goOn } from '../../../../../editor/ui/LongWork';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import type { VsdxShape } from '../../shape/VsdxShape';
import { ShapePageId } from '../../sheet/ShapePageId';
import { hasMembers, isFigure } from '../figures';
import { getGroupFrame, placeInGroup } from '../groupFrame';
import { toPixel } from '../toPixel';
import { qzVsdxCodec } from './qzVsdxCodec';

const hasOwnLabelCell = (shape: VsdxShape): boolean =>
  // Members would cover the label of their group.
  shape.isDisplacedLabel() || shape.isRotatedLabel() || hasMembers(shape);

/** Turns the shapes of a page into cells. */
const vertices = feature<qzVsdxCodec>()({
  async importPage(page: qzVsdxPage, graph: Graph, parent: qzCell, _isRoot: boolean): Promise<void> {
    this.layerNames = page.layers;
    this.hiddenLayers = page.hiddenLayers;
    this.gluedLines = new Set(page.getConnects().map(connect => connect.getFromSheet()));
    const pageId = page.getId();
    const pageHeight = page.getPageDimensions().y;
    const shapes = page.getShapes();
    let done = 0;
    // Many shapes are looked at twice
    const advance = (): Promise<void> => goOn(done++, 2 * shapes.size);
    for (const shape of shapes.values()) {
      await advance();
      this.addShape(graph, shape, parent, pageId, pageHeight);
    }
    // Edges wait until all shapes are there to which they can be glued.
    const glue = this.getGlue(page);
    for (const { id, value: edgeShape } of this.edgeShapeMap.getPage(pageId)) {
      await advance();
      const edgeParent = this.parentsMap.get(id)!;
      const ends = glue.get(edgeShape.getId());
      const edge = ends
        ? this.addConnectedEdge(graph, edgeParent, id, ends, pageHeight)
        : this.addUnconnectedEdge(graph, edgeParent, edgeShape, pageHeight);
      this.addLineMembers(graph, edge, edgeShape, pageId, pageHeight);
      this.addCellData(edge, edgeShape);
      edgeShape.styleMap.clear();
    }
    this.hideLayers(page, graph, parent);
  },

  addShape(graph: Graph, shape: VsdxShape, parent: qzCell, pageId: number, parentHeight: number): qzCell | null {
    const id = new ShapePageId(pageId, shape.getId());
    this.parentsMap.set(id, parent);
    if (!shape.isVertex() && (this.gluedLines.has(shape.getId()) || !isFigure(shape))) {
      shape.setShapeIndex(parent.getChildCount());
      this.edgeShapeMap.set(id, shape);
      return null;
    }
    this.vertexShapeMap.set(id, shape);
    const cell = hasMembers(shape)
      ? this.addGroup(graph, shape, parent, pageId, parentHeight)
      : this.addVertex(graph, shape, parent, pageId, parentHeight);
    if (cell) this.addCellData(cell, shape);
    // The cell has the style now. Those of all shapes would take more memory than the cells.
    shape.styleMap.clear();
    return cell;
  },

  addGroup(graph: Graph, shape: VsdxShape, parent: qzCell, pageId: number, parentHeight: number): qzCell {
    const group = this.addVertex(graph, shape, parent, pageId, parentHeight)!;
    // That of the cell is cut to whole pixels.
    const height = shape.getDimensions().y;
    this.groupHeights.set(group, height);
    for (const member of shape.getChildShapes()!.values()) this.addShape(graph, member, group, pageId, height);
    this.addLabelCell(graph, shape, group);
    return group;
  },

  /** Gives null for a shape of which nothing is to be seen. */
  addVertex(graph: Graph, shape: VsdxShape, parent: qzCell, pageId: number, parentHeight: number): qzCell | null {
    const isGroup = hasMembers(shape);
    const labelCell = hasOwnLabelCell(shape);
    // Reading the label adds to the style.
    const label = labelCell ? null : shape.getTextLabel();
    const size = shape.getDimensions();
    const style = shape.getStyleFromShape();
    style.set('html', '1');
    const hasGeometry = style.has('shape') || style.has('stencil');
    if (!hasGeometry || !style.has('fillColor')) style.set('fillColor', 'none');
    if (!hasGeometry) style.set('strokeColor', 'none');
    if (!hasGeometry || !style.has('gradientColor')) style.set('gradientColor', 'none');
    style.set('whiteSpace', 'wrap');
    // The background of a text is only as wide as its lines.
    if ((style.get('labelBackgroundColor') ?? 'none') !== 'none') style.delete('overflow');
    const origin = shape.getOriginPoint(parentHeight, true);
    if (!hasGeometry && !labelCell && label === null) return null;

    const styleText = qzVsdxUtils.getStyleString(style, '=');
    const [x, y, width, height] = [origin.x, origin.y, size.x, size.y].map(toPixel);
    const vertex = graph.insertVertex(parent, null, label, x, y, width, height, styleText);
    this.vertexMap.set(new ShapePageId(pageId, shape.getId()), vertex);
    placeInGroup(vertex, parent);
    shape.setLabelOffset(vertex, styleText);
    if (labelCell && !isGroup) this.addLabelCell(graph, shape, vertex);
    return vertex;
  },

  /** Turns the label with the groups around its shape, as the shape itself has been. */
  addLabelCell(graph: Graph, shape: VsdxShape, vertex: qzCell): void {
    const label = shape.createLabelSubShape(graph, vertex);
    const parent = vertex.getParent();
    if (label && parent) placeInGroup(label, vertex, getGroupFrame(parent));
  },
});

type Vertices = typeof vertices;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends Vertices {}
}
extend(qzVsdxCodec, vertices);
