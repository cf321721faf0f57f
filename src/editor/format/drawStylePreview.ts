/*
 * Draws a small sample of a style scheme and returns it as SVG text. A picture is looked up first
 * by stylesheet, then by dark mode and scheme; only when there is none does `draw` set up a
 * temporary graph on the page, insert a shape and a line, and copy the drawing. That graph shares
 * the stylesheet of the source but gets its colours from its own `getCellStyle`.
 */
import { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import type { StyleMap } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { qzResources } from '../../core/util/qzResources';
import type { qzStylesheet } from '../../core/view/qzStylesheet';
import { Graph } from '../graph';
import { Editor } from '../ui/Editor';
import type { StyleScheme } from './StyleScheme';

const [width, height] = [98, 80];
const margin = 8;

/** Keys that a scheme starts from anew, whatever the user has chosen for new cells. */
const defaultStyles = ['fillColor', 'strokeColor', 'fontColor', 'gradientColor', 'labelBackgroundColor'];

const vertexStyle = 'strokeWidth=2;';
const edgeStyle = 'edgeStyle=orthogonalEdgeStyle;rounded=0;orthogonalLoop=1;jettySize=auto;endSize=5;strokeWidth=2;';

/** Drawing a graph takes too long to do it for each scheme whenever the panel is built. */
const drawn = new WeakMap<qzStylesheet, Map<string, string>>();

/** A shape and a line in the colours of a scheme, as SVG text. */
export function drawStylePreview(graph: Graph, scheme: StyleScheme): string {
  const stylesheet = graph.getStylesheet();
  const pictures = drawn.get(stylesheet) ?? new Map<string, string>();
  drawn.set(stylesheet, pictures);
  // The scheme goes in by content, so equal schemes share a picture even when they are different
  // objects. A change within the same stylesheet object isn't part of the key and doesn't cause a
  // new drawing.
  const key = JSON.stringify([Editor.isDarkMode(), scheme]);
  const picture = pictures.get(key) ?? draw(graph, scheme);
  pictures.set(key, picture);
  return picture;
}

function draw(source: Graph, scheme: StyleScheme): string {
  const background = scheme.graph?.background ?? (Editor.isDarkMode() ? '#2a252f' : '#f1f3f4');
  const container = document.createElement('div');
  // Text is measured on the page.
  container.style.cssText = `position:absolute;visibility:hidden;width:${width}px;height:${height}px`;
  document.body.append(container);
  const graph = new Graph(container, null, null, source.getStylesheet());
  try {
    graph.shapeBackgroundColor = background;
    graph.shapeForegroundColor = source.shapeForegroundColor;
    graph.resetViewOnRootChange = false;
    graph.foldingEnabled = false;
    graph.gridEnabled = false;
    graph.autoScroll = false;
    graph.setTooltips(false);
    graph.setConnectable(false);
    graph.setPanning(false);
    graph.setEnabled(false);
    // Has to be in place before the cells are inserted. Later steps win: the cell's style, the
    // stylesheet's default colours, the common colours of the scheme, then those for a line or a
    // shape.
    graph.getCellStyle = (cell, resolve = true) => {
      // Asked for unresolved, since post-processing must see the colours of the scheme; it runs
      // once, at the end. The copy keeps the assignments below out of the object that was
      // returned.
      const style = { ...source.getCellStyle.call(graph, cell, false) };
      const isEdge = graph.model.isEdge(cell);
      const { stylesheet } = graph;
      const usual = isEdge ? stylesheet.getDefaultEdgeStyle() : stylesheet.getDefaultVertexStyle();
      for (const name of defaultStyles) style[name] = usual[name];
      mergeScheme(style, scheme.commonStyle);
      mergeScheme(style, isEdge ? scheme.edgeStyle : scheme.vertexStyle);
      return resolve ? graph.postProcessCellStyle(cell, style) : style;
    };
    insertCells(graph);
    const svg = graph.view.copyDrawing();
    svg.removeAttribute('style');
    const bounds = graph.getGraphBounds();
    const [x, y] = [bounds.x - margin, bounds.y - margin];
    // The margin counts on both sides: bounds 70 wide give a box of 70 + 2 * 8 = 86 that begins 8
    // further left.
    svg.setAttribute('viewBox', `${x} ${y} ${bounds.width + 2 * margin} ${bounds.height + 2 * margin}`);
    svg.style.background = background;
    return svg.outerHTML;
  } finally {
    // Also runs when drawing fails, so that no hidden container is left on the page.
    graph.destroy();
    container.remove();
  }
}

/** Colours of areas only replace others: what has no fill gets none. */
function mergeScheme(style: StyleMap, colors: StyleMap = {}): void {
  for (const [key, value] of Object.entries(colors)) {
    const isArea = key === 'fillColor' || key === 'strokeColor';
    // With `fillColor` 'none' in the style, a scheme's fill is dropped, while its `fontColor` is
    // taken in any case.
    if (!isArea || (style[key] != null && style[key] !== qzConstants.NONE)) style[key] = value;
  }
}

function insertCells(graph: Graph): void {
  // The geometry is changed in place after the line is inserted; within one transaction, the view
  // is updated only when it is complete.
  transaction(graph.model, () => {
    const shape = graph.insertVertex(null, null, qzResources.get('shape'), 14, 8, 70, 36, vertexStyle);
    const edge = graph.insertEdge(null, null, qzResources.get('connector'), shape, shape, edgeStyle);
    const geometry = edge.getGeometry() ?? new qzGeometry();
    geometry.relative = true;
    // The line leads from the shape back to itself. The shape ends at y = 8 + 36 = 44, so a point
    // at 66 pulls the loop out below it.
    geometry.points = [new qzPoint(32, 66)];
    geometry.offset = new qzPoint(0, 8);
  });
}
