import { extend, feature } from '../../compose';
import { qzChildChange, qzGeometryChange, qzStyleChange, qzValueChange } from '../../model/changes';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import type { Change } from '../../util/qzUndoableEdit';
import { originOfChildren, placeOnCanvas } from '../../view/qzGraph/canvasPlace';
import { tryChanges } from '../ChangePreview';
import { qzGraphHandler } from './qzGraphHandler';

/** What a release would change. */
export interface AfterDrop {
  places: Map<qzCell, qzGeometry>;
  /** Texts and styles, such as headings that stay at the top while rows change places. */
  looks: Map<qzCell, { value: any; style: string | null }>;
  /** The sizes of dragged cells that get another look. */
  sizes: Map<qzCell, qzGeometry>;
  /** What holds the dragged cells then. */
  parents: Map<qzCell, qzCell | null>;
}

/** What else changes its place when the dragged cells are dropped. */
const makingRoom = feature<qzGraphHandler>()({
  /**
   * The places that a release would give to cells, in the parents that they have now: lanes and rows make room for
   * others or close up behind them, containers grow, and what comes into one stays inside. Dragged lanes and rows follow
   * the pointer instead.
   */
  findPlacesAfterDrop(dx: number, dy: number, stays: boolean): AfterDrop {
    const { graph, target } = this;
    const model = graph.getModel();
    const cells = this.cells!;
    const parents = new Map(cells.map(cell => [cell, model.getParent(cell)]));
    const result: AfterDrop = { places: new Map(), looks: new Map(), sizes: new Map(), parents: new Map(parents) };
    const { places } = result;
    const destination = target ?? (stays ? null : graph.getDefaultParent());
    if (model.isEdge(target)) return result;
    if (destination) for (const cell of cells) result.parents.set(cell, destination);
    if (!destination && !cells.some(cell => this.isArranged(cell))) return result;
    // Trees and the like are only arranged anew once the cells are there
    if ([target, ...parents.values()].some(container => this.isInFreeLayout(container))) return result;

    const free = cells.filter(cell => model.isVertex(cell) && !this.isArranged(cell));
    const look = (changes: Change[]): void => {
      this.collectLooks(changes, result);
      for (const cell of cells) result.parents.set(cell, model.getParent(cell));
      for (const cell of this.getCellsMakingRoom(changes)) places.set(cell, cell.geometry!.clone());
      for (const cell of free) {
        const geometry = graph.getCellGeometry(cell);
        if (!geometry || geometry.relative) continue;
        const place = placeOnCanvas(graph, cell, geometry);
        const origin = originOfChildren(graph, parents.get(cell)!);
        const shown = geometry.clone();
        shown.x = place.x - origin.x;
        shown.y = place.y - origin.y;
        places.set(cell, shown);
      }
    };
    // Where each of several cells goes is looked up in the view
    if (model.isLayer(destination) || graph.isSharingDrop(cells, destination)) this.moved?.rewind();
    tryChanges(graph, () => graph.moveCells(cells, dx, dy, false, destination, this.lastEvent), look);
    return result;
  },

  /** Looks that change come with the room that they need, also in what is dragged. */
  collectLooks(changes: Change[], { places, looks, sizes }: AfterDrop): void {
    for (const change of changes) {
      if (!(change instanceof qzValueChange || change instanceof qzStyleChange) || change.cell.edge) continue;
      looks.set(change.cell, { value: change.cell.value, style: change.cell.style });
    }
    if (looks.size === 0) return;
    for (const change of changes) {
      if (!(change instanceof qzGeometryChange) || !change.cell.vertex || !this.isCellMoving(change.cell)) continue;
      (this.cells!.includes(change.cell) ? sizes : places).set(change.cell, change.cell.geometry!.clone());
    }
  },

  /** True for a lane, a row or whatever else gets its place from the layout of its container. */
  isArranged(cell: qzCell): boolean {
    const { graph } = this;
    return graph.layoutManager?.hasLayout(graph.getModel().getParent(cell)) === true;
  },

  /** True for a container, or what is in one, whose layout finds places for all its cells by itself. */
  isInFreeLayout(container: qzCell | null): boolean {
    const { layoutManager } = this.graph;
    for (let cell = container; cell; cell = cell.getParent()) {
      const layout = layoutManager?.hasLayout(cell) ? layoutManager.getLayout(cell) : null;
      if (layout && !layout.isInOrder?.()) return true;
    }
    return false;
  },

  /** What changes of the model have moved or resized, apart from the dragged cells and the edges that follow these. */
  getCellsMakingRoom(changes: Change[]): Set<qzCell> {
    const elsewhere = new Set(changes.flatMap(change => (change instanceof qzChildChange ? [change.child] : [])));
    const isFollowing = ({ source, target }: qzCell): boolean =>
      [source, target].some(terminal => terminal && this.isCellMoving(terminal));
    const changed = changes.flatMap(change => (change instanceof qzGeometryChange ? [change.cell] : []));
    return new Set(
      changed.filter(cell => cell.geometry && !this.isCellMoving(cell) && !elsewhere.has(cell) && !isFollowing(cell)),
    );
  },
});

type MakingRoom = typeof makingRoom;
declare module './qzGraphHandler' {
  interface qzGraphHandler extends MakingRoom {}
}
extend(qzGraphHandler, makingRoom);
