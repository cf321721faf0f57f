import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { Editor } from '../../editor/ui/Editor';
import { writeCells } from '../../editor/ui/EditorUi/clipboard';
import type { App } from '../App/App';
import { getImageStyle } from './entryItems';
import { readLibrary } from './libraryText';

/** "my_icon.png" is "my icon". */
export const getTitleOfFile = (name: string): string =>
  name.slice(0, Math.max(0, name.lastIndexOf('.'))).replaceAll('_', ' ');

/**
 * An entry with copies of the cells; null when they take no room. `place` is where they lie and how large they are, by
 * default what their geometries say.
 */
export function createCellsEntry(
  graph: Graph,
  cells: qzCell[],
  place?: qzRectangle | null,
  title?: string | null,
  isTypeset = graph.mathEnabled,
): ShapeRecord | null {
  const model = graph.copyToModel(graph.model.getTopmostCells(cells));
  const copies = model.getRoot().getChildAt(0)?.children ?? [];
  const visible = copies.filter(copy => copy.visible);
  const bounds = place ?? graph.getBoundingBoxFromGeometry(visible, true);
  if (!bounds) return null;
  for (const copy of copies) copy.geometry?.translate(-bounds.x, -bounds.y);
  const text = writeCells(model, isTypeset);
  const entry: ShapeRecord = {
    xml: Editor.defaultCompressed ? Graph.compress(text) : text,
    w: bounds.width,
    h: bounds.height,
  };
  if (title != null) entry.title = title;
  return entry;
}

/** An entry with an image as a shape. */
export function createImageCellEntry(
  app: App,
  data: string,
  width: number,
  height: number,
  title: string | null,
): ShapeRecord {
  const style = `${getImageStyle(app.sidebar!, data, 'fixed')};`;
  const cell = new qzCell('', new qzGeometry(0, 0, width, height), style);
  cell.vertex = true;
  return createCellsEntry(app.editor.graph, [cell], new qzRectangle(0, 0, width, height), title)!;
}

/** What a text holds for libraries: the entries of another one, or the pages of a diagram. */
export function readEntries(app: App, data: string, mimeType: string | null): ShapeRecord[] {
  const text = (mimeType === 'application/pdf' && Editor.extractGraphModelFromPdf(data)) || data;
  const root = qzUtils.parseXml(text).documentElement;
  if (root.nodeName === 'qzlibrary') return readLibrary(text).entries;
  const document = app.editor.extractGraphModel(root, true);
  if (!document) throw new Error(qzResources.get('notADiagramFile'));
  const { graph } = app.editor;
  const pages = Array.from(document.getElementsByTagName('diagram'), page => Editor.parseDiagramNode(page));
  return (document.nodeName === 'qzfile' ? pages : [document]).flatMap(node => {
    const layers = node ? app.stringToLayers(qzUtils.getXml(node)) : [];
    const cells = layers.flatMap(layer => (layer.visible && layer.children) || []);
    const bounds = graph.getBoundingBoxFromGeometry(cells, true);
    // The cells stay where they are on the page
    const place = bounds && new qzRectangle(0, 0, bounds.width, bounds.height);
    return (place && createCellsEntry(graph, cells, place, null, node!.getAttribute('math') === '1')) ?? [];
  });
}
