import { extend, feature } from '../../../core/compose';
import type { DropHandler, qzDragSource } from '../../../core/handler/qzDragSource';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzPoint } from '../../../core/util/qzPoint';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { Sidebar } from '../Sidebar';
import { typesetPicture } from '../typesetItems';
import { ItemDragSource } from './ItemDragSource';

type Maybe<T> = T | null | undefined;

/** Items of more cells are shown as a frame while they are dragged. */
const MAX_DRAWN = 200;

const dragging = feature<Sidebar>()({
  createDragSource(
    elt: HTMLElement,
    dropHandler: DropHandler,
    preview: HTMLElement,
    cells: qzCell[],
    _bounds?: Maybe<qzRectangle>,
    _startEditing?: Maybe<boolean>,
  ): qzDragSource {
    return new ItemDragSource(this, elt, dropHandler, preview, cells);
  },

  /** The size of an item in the diagram. What it looks like is drawn when the drag begins. */
  createDragPreview(width: number, height: number): HTMLElement {
    const preview = document.createElement('div');
    preview.className = 'geDragPreview';
    preview.style.position = 'absolute';
    preview.style.width = `${width}px`;
    preview.style.height = `${height}px`;
    return preview;
  },

  /** Draws the cells as they will look in the diagram. */
  drawDragPreview(preview: HTMLElement, cells: qzCell[], size: qzPoint, scale: number): void {
    const { graph } = this;
    if (graph.includeDescendants(cells).length > MAX_DRAWN) return;
    const diagram = this.editorUi.editor.graph;
    const copies = graph.cloneCells(cells);
    graph.pasteCellStyles(graph.includeDescendants(copies), diagram.currentVertexStyle, diagram.currentEdgeStyle);
    const background = diagram.shapeBackgroundColor;
    this.drawThumb(copies, preview, { width: size.x, height: size.y, background, border: 0, scale });
    // The diagram gets the preview right away
    queueMicrotask(() => typesetPicture(this.editorUi, cells, preview));
  },
});

type Dragging = typeof dragging;
declare module '../Sidebar' {
  interface Sidebar extends Dragging {}
}
extend(Sidebar, dragging);
