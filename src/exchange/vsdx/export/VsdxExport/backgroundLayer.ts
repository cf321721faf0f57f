import { qzCell } from '../../../../core/model/qzCell';
import { qzGeometry } from '../../../../core/model/qzGeometry';
import type { Graph } from '../../../../editor/graph';
import type { BackgroundImage } from '../../../../editor/graph/pages/backgroundImages';
import type { EditorUi } from '../../../../editor/ui/EditorUi/EditorUi';

/** Cells of a page that others show behind their own, as these see it: with all layers that are on view. */
function copyShownCells(graph: Graph, root: qzCell): qzCell[] {
  const layers = (root.children ?? []).filter(layer => layer.isVisible());
  return graph.model.cloneCells(layers).flatMap(layer => [...(layer.children ?? [])]);
}

function createPicture({ src, x, y, width, height }: BackgroundImage): qzCell {
  const address = src.replace(/^(data:[^,]*?);base64,/, '$1,').replaceAll(';', '%3B');
  const style = `shape=image;imageAspect=0;image=${address};`;
  const cell = new qzCell('', new qzGeometry(x ?? 0, y ?? 0, width, height), style);
  cell.setVertex(true);
  return cell;
}

/** Packages have no pictures behind a page. So its picture, or the page that is seen there, is its lowest layer. */
export function addBackgroundLayer(ui: EditorUi, graph: Graph): void {
  const image = graph.getBackgroundImage() as BackgroundImage | null;
  if (!image?.width || !image.height) return;
  const link = image.originalSrc ?? '';
  const page = link ? ui.getPageById(link.slice(link.indexOf(',') + 1)) : null;
  const root = page && ui.updatePageRoot(page).root;
  const layer = new qzCell(page?.getName() ?? '', null, 'locked=1;');
  for (const cell of root ? copyShownCells(graph, root) : [createPicture(image)]) layer.insert(cell);
  graph.model.add(graph.model.getRoot(), layer, 0);
}
