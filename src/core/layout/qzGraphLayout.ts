import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { getLoops } from './links';

type Bounds = Pick<qzGeometry, 'x' | 'y' | 'width' | 'height'>;

/**
 * Base of all automatic layouts. A layout arranges the children of one cell, in the transaction of its caller.
 *
 * Containers are laid out again after every change inside them. So a second run must change nothing, and geometries
 * are only written where they differ: use the setters below.
 */
export class qzGraphLayout {
  graph: qzGraph;

  constructor(graph: qzGraph) {
    this.graph = graph;
  }

  /** What the second argument means is up to each layout. */
  execute(_parent: qzCell, _argument?: any): void {}

  /** True when the children stand in a row: while one of them is dragged, the others make room at each step. */
  isInOrder(): boolean {
    return false;
  }

  /** Told where the user dropped a cell: the pointer's place in the container of the graph. */
  moveCell(_cell: qzCell, _x: number, _y: number): void {}

  /** Told that the user gave a cell another size. */
  resizeCell(_cell: qzCell, _bounds: qzRectangle, _previous?: qzRectangle | null): void {}

  /** A setting of a cell for the layout. The edge and its direction are for layouts that ask about connections. */
  getConstraint(key: string, cell: qzCell, _edge?: qzCell | null, _source?: boolean): any {
    return this.graph.getCurrentCellStyle(cell)[key];
  }

  isVertexMovable(cell: qzCell): boolean {
    return this.graph.isCellMovable(cell);
  }

  isVertexIgnored(vertex: qzCell): boolean {
    const model = this.graph.getModel();
    return !model.isVertex(vertex) || !model.isVisible(vertex);
  }

  /** Edges that are hidden or have a loose end say nothing about which cells belong together. */
  isEdgeIgnored(edge: qzCell): boolean {
    const model = this.graph.getModel();
    return (
      !model.isEdge(edge) || !model.isVisible(edge) || !model.getTerminal(edge, true) || !model.getTerminal(edge, false)
    );
  }

  /** Fits groups around their children, which stay where they are on the page. */
  arrangeGroups(
    cells: qzCell[],
    border?: number,
    topBorder?: number,
    rightBorder?: number,
    bottomBorder?: number,
    leftBorder?: number,
  ): qzCell[] {
    return this.graph.updateGroupBounds(cells, border, true, topBorder, rightBorder, bottomBorder, leftBorder);
  }

  getVertexBounds(cell: qzCell): qzRectangle | null {
    return this.graph.getModel().getGeometry(cell);
  }

  /** Changes parts of a vertex's geometry, if the vertex may be moved. Its loops go with it. */
  setVertexBounds(cell: qzCell, bounds: Partial<Bounds>): void {
    const model = this.graph.getModel();
    const geometry = model.getGeometry(cell);
    const differs = Object.entries(bounds).some(([key, value]) => geometry?.[key as keyof typeof bounds] !== value);
    if (!geometry || !differs || !this.isVertexMovable(cell)) return;
    const changed = Object.assign(geometry.clone(), bounds);
    model.setGeometry(cell, changed);
    for (const loop of getLoops(this, cell)) {
      const points = model.getGeometry(loop)?.points;
      const move = ({ x, y }: qzPoint): qzPoint => new qzPoint(x + changed.x - geometry.x, y + changed.y - geometry.y);
      if (points) this.setEdgePoints(loop, points.map(move));
    }
  }

  /** Sets the control points of an edge, in the space of its parent; none lets the edge find its own way. */
  setEdgePoints(edge: qzCell, points: qzPoint[] | null): void {
    const model = this.graph.getModel();
    const changed = model.getGeometry(edge)?.clone();
    if (!changed || !this.graph.isCellMovable(edge)) return;
    changed.points = points;
    if (!changed.equals(model.getGeometry(edge))) model.setGeometry(edge, changed);
  }
}
