import { qzCell } from '../../../../core/model/qzCell';
import { qzGeometry } from '../../../../core/model/qzGeometry';
import { qzConstants } from '../../../../core/util/qzConstants';
import type { Graph } from '../../../../editor/graph';
import { getLinkedPageId } from '../../../../editor/graph/links/linkKinds';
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

const paperId = 'paper of the page';
/** The cell that gives a page its colour. */
export const isPaper = ({ id }: qzCell): boolean => id === paperId;

/** As large as the sheets of paper that the page takes. */
function createPaper(graph: Graph, color: string): qzCell {
  const { x, y, width, height } = graph.getPageLayout();
  const sheet = graph.getPageSize();
  const box = [x * sheet.width, y * sheet.height, width * sheet.width, height * sheet.height];
  const cell = new qzCell('', new qzGeometry(...box), `fillColor=${color};strokeColor=none;`);
  cell.setVertex(true);
  cell.setId(paperId);
  return cell;
}

function createBackground(ui: EditorUi, graph: Graph, image: BackgroundImage): qzCell {
  const link = image.originalSrc ?? '';
  const page = link ? ui.getPageById(getLinkedPageId(link)) : null;
  const root = page && ui.updatePageRoot(page).root;
  const layer = new qzCell(page?.getName() ?? '', null, 'locked=1;');
  for (const cell of root ? copyShownCells(graph, root) : [createPicture(image)]) layer.insert(cell);
  return layer;
}

/** Packages know no colours of pages, and no pictures behind them. So these, or the page that is seen there, are layers. */
export function addBackgroundLayers(ui: EditorUi, graph: Graph): void {
  const { background, model } = graph;
  const image = graph.getBackgroundImage() as BackgroundImage | null;
  const layers = image?.width && image.height ? [createBackground(ui, graph, image)] : [];
  if (background && background !== qzConstants.NONE) {
    const paper = new qzCell('', null, 'locked=1;');
    paper.insert(createPaper(graph, background));
    layers.unshift(paper);
  }
  for (const [i, layer] of layers.entries()) model.add(model.getRoot(), layer, i);
}
