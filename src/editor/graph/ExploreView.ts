/*
 * Lets the user walk through a diagram from cell to cell in an overlay with a graph of its own.
 * Each load, from the constructor or a click, reads neighbours and edges from the source graph and
 * puts copies of them into the overlay's graph in one transaction; the resulting model change
 * starts the animation. When the movement ends, parallel edges are spread and labels come back.
 * The `referenceCell` of a copy leads back to the source, where a click looks up the next
 * neighbours. Importing the module also puts `exploreFromCell` on `Graph`.
 */
import { wrap } from '../../core/compose';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import { qzClient } from '../../core/util/qzClient';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzEventObject } from '../../core/util/qzEventObject';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { qzEffects } from '../../core/view/qzEffects';
import { pictures } from '../pictures';
import { layoutClasses } from './arranging/layoutClasses';
import { drawingSettings } from './drawingSettings';
import { Graph } from './Graph';

interface ExploreConfig {
  /** How many neighbours are shown at once. */
  pageSize?: number;
  /** The smallest radius of the circle that they stand on. */
  minSize?: number;
}

declare module '../../core/model/qzCell' {
  interface qzCell {
    /** The cell of the explored diagram that this copy stands for. */
    referenceCell?: qzCell | null;
    /** On the first copy: the identifier of the cell that the exploration began with. */
    sourceCellId?: string | null;
  }
}

/** Edges run straight from the centre, so what fixed their route in the diagram goes. */
const routeKeys = ['exitX', 'exitY', 'exitDx', 'exitDy', 'entryX', 'entryY', 'entryDx', 'entryDy', 'curved'];

/**
 * Changes the edge directly, past the model, so it has to run before the copy is added, as in
 * `connect`.
 */
const straighten = (edge: qzCell): void => {
  let { style } = edge;
  for (const key of routeKeys) style = qzUtils.setStyle(style, key, null);
  edge.style = qzUtils.setStyle(style, 'noEdgeStyle', 1);
  if (edge.geometry) edge.geometry.points = null;
};

/**
 * Shows a cell with its neighbours around it, over the whole window. A click on a neighbour makes it the centre. The
 * explored diagram stays as it is: everything that is shown is a copy.
 */
export class ExploreView {
  readonly container = document.createElement('div');
  readonly graph: Graph;
  /** The cell in the centre. */
  rootCell: qzCell;
  private readonly pageSize: number;
  private readonly minSize: number;
  private page = 0;
  /** Stands for the neighbours that the circle has no room for. */
  private more: qzCell | null = null;
  private isAnimating = false;
  /**
   * Being a field, it is the same function object when the listener is added and when it is
   * removed.
   */
  private readonly keyHandler = (event: KeyboardEvent): void => {
    if (event.key === 'Escape') this.close();
  };

  constructor(
    private readonly source: Graph,
    private readonly start: qzCell,
    config: ExploreConfig = {},
  ) {
    this.pageSize = config.pageSize ?? 8;
    this.minSize = config.minSize ?? 180;
    // The container comes first: the graph takes its background colour and is shown in it, and
    // `addStart` measures it, which needs it in the document.
    this.createContainer();
    this.graph = this.createGraph();
    this.rootCell = this.addStart();
    // Listens only once the start cell is in, so that adding it isn't animated, but before the
    // first `load`, whose movement is.
    this.graph.model.addListener(qzEvent.CHANGE, (_sender: unknown, event: qzEventObject) =>
      this.animate(event.getProperty('edit').changes),
    );
    this.load(this.rootCell);
  }

  close(): void {
    document.removeEventListener('keydown', this.keyHandler);
    this.graph.destroy();
    this.container.remove();
    // Goes back to the cell that the exploration began with, not to the last centre.
    this.source.scrollCellToVisible(this.start);
  }

  private createContainer(): void {
    const background = drawingSettings.darkMode ? drawingSettings.darkColor : '#ffffff';
    this.container.style.cssText =
      `position: absolute; left: 0; top: 0; width: 100%; height: 100%; z-index: 2; overflow: hidden; ` +
      `background-color: ${background};`;
    const button = document.createElement('button');
    button.type = 'button';
    button.style.cssText =
      'position: absolute; right: 10px; top: 10px; z-index: 1; display: flex; align-items: center; gap: 6px; ' +
      'padding: 4px 8px; border: 0; border-radius: 6px; background: none; color: inherit; font: inherit; cursor: pointer;';
    const icon = new Image(20, 20);
    icon.src = pictures.close;
    icon.alt = '';
    button.append(qzResources.get('close'), icon);
    button.addEventListener('click', () => this.close());
    this.container.append(button);
    document.body.append(this.container);
    document.addEventListener('keydown', this.keyHandler);
  }

  private createGraph(): Graph {
    const { source } = this;
    // Gets no container yet, so that the settings and overrides below are in place when `init`
    // runs. They are set on this graph only; the prototype's values for other graphs stay.
    const graph = new Graph(null, null, null, source.getStylesheet());
    Object.assign(graph, {
      shapeForegroundColor: source.shapeForegroundColor,
      shapeBackgroundColor: source.shapeBackgroundColor,
      defaultPageBackgroundColor: this.container.style.backgroundColor,
      keepEdgesInBackground: true,
      foldingEnabled: false,
      gridEnabled: false,
      gridVisible: false,
      pageVisible: false,
    });
    graph.setEnabled(false);
    graph.setPanning(false);
    graph.isCellResizable = () => false;
    graph.getCursorForCell = cell => (graph.model.isVertex(cell) ? 'pointer' : null);
    wrap(graph, 'click', previous => me => {
      const cell = this.getShownCell(me.getCell());
      // `more` is null when all neighbours fit on one page, and so is the cell of a click on the
      // background. The second test keeps these two from matching.
      if (cell === this.more && cell) this.load(this.rootCell, this.page + 1);
      else if (cell && cell !== this.rootCell && this.source.getEdges(cell.referenceCell!).length > 0) this.load(cell);
      else previous.call(graph, me);
    });
    graph.init(this.container);
    return graph;
  }

  /** The copy that a part of it was clicked in; only whole copies stand for cells of the diagram. */
  private getShownCell(clicked: qzCell | null): qzCell | null {
    let cell = clicked;
    while (cell && !cell.referenceCell && cell !== this.more) cell = cell.parent;
    return cell?.edge ? null : cell;
  }

  private copy(cells: qzCell[], mapping: Record<string, qzCell> = {}): qzCell[] {
    // Descendants are cloned too but get no `referenceCell`, so `getShownCell` climbs past them to
    // the whole copy.
    const copies = this.source.cloneCells(cells, true, mapping);
    cells.forEach((cell, i) => {
      copies[i].referenceCell = cell;
    });
    return copies;
  }

  private addStart(): qzCell {
    const { container, graph } = this;
    const [copy] = this.copy([this.start]);
    copy.sourceCellId = this.start.id;
    const geometry = copy.geometry!;
    // Can be set directly, since the copy isn't in the model yet. `load` then moves it to the
    // middle.
    geometry.x = (container.scrollWidth - geometry.width) / 2;
    geometry.y = container.scrollHeight / 3 - geometry.height / 2;
    return transaction(graph.model, () => graph.addCell(copy));
  }

  /** Makes a vertex the centre and shows a page of its neighbours. */
  load(cell: qzCell, page = 0): void {
    const { container, graph, source } = this;
    const { model } = graph;
    const reference = cell.referenceCell!;
    const edges = source.getConnections(reference);
    const neighbours = source.getOpposites(edges, reference).filter(neighbour => source.view.getState(neighbour));
    // At least one page, since without neighbours the remainder below would be NaN.
    const pages = Math.max(1, Math.ceil(neighbours.length / this.pageSize));
    // Wraps round after the last page: 20 neighbours at 8 a page make 3 pages, the last with 4,
    // and asking for page 3 gives page 0 again.
    this.page = page % pages;
    const shown = neighbours.slice(this.page * this.pageSize, (this.page + 1) * this.pageSize);
    const x = container.scrollWidth / 2;
    const y = container.scrollHeight / 2;
    this.rootCell = cell;

    // Labels would be laid out anew in every step of the movement.
    graph.labelsVisible = false;
    // One transaction, so that `animate` gets the removal, the new cells and the movement
    // together.
    transaction(model, () => {
      const vertices = this.copy(shown);
      this.more = pages > 1 ? this.createMore() : null;
      if (this.more) vertices.push(this.more);
      graph.removeCells(
        graph.getChildVertices(graph.getDefaultParent()).filter(vertex => vertex !== cell),
        true,
      );
      // New cells start stacked in the middle. The way out to the circle goes through `moveTo`, so
      // that the model records it as a change to animate.
      for (const { geometry } of vertices) {
        geometry!.x = x - geometry!.width / 2;
        geometry!.y = y - geometry!.height / 2;
      }
      graph.addCells(vertices);
      // `more` was pushed last, so the indexes of `shown` and `vertices` agree.
      this.connect(edges, new Map([[reference, cell], ...shown.map((vertex, i) => [vertex, vertices[i]] as const)]));

      const { width, height } = cell.geometry!;
      this.moveTo(cell, x - width / 2, y - height / 3);
      // A window of 1200 by 800 gives 800 / 2.5 - 80 = 240. With a height of 600 it would be 160,
      // so the default minimum of 180 holds.
      const radius = Math.max(this.minSize, Math.min(container.scrollWidth, container.scrollHeight) / 2.5 - 80);
      vertices.forEach((vertex, i) => {
        // The first vertex stands below the centre, since y grows downwards, and the others follow
        // counterclockwise: of four, the second is on the right.
        const angle = (i * 2 * Math.PI) / vertices.length;
        const { geometry } = vertex;
        this.moveTo(vertex, geometry!.x + radius * Math.sin(angle), geometry!.y + radius * Math.cos(angle));
      });
    });
  }

  private moveTo(vertex: qzCell, x: number, y: number): void {
    // A clone, because changing the geometry in place would leave the model no old position to
    // tell from the new one.
    const geometry = vertex.geometry!.clone();
    geometry.x = x;
    geometry.y = y;
    this.graph.model.setGeometry(vertex, geometry);
  }

  /**
   * Has no `referenceCell`; clicks recognise it by its identity with `more`. `load` sets its
   * position.
   */
  private createMore(): qzCell {
    const cell = new qzCell(qzResources.get('moreNeighbours'), new qzGeometry(0, 0, 110, 30));
    cell.style = 'rounded=1;dashed=1;fillColor=none;';
    cell.vertex = true;
    return cell;
  }

  /** Adds copies of the edges between cells that are shown. */
  private connect(edges: qzCell[], shown: Map<qzCell, qzCell>): void {
    const { model } = this.source;
    for (const edge of edges) {
      const from = shown.get(model.getTerminal(edge, true)!);
      const to = shown.get(model.getTerminal(edge, false)!);
      // The neighbour at the other end may be on another page and so have no copy here.
      if (!from || !to) continue;
      const [copy] = this.copy([edge]);
      straighten(copy);
      this.graph.addCell(copy, null, null, from, to);
    }
  }

  private animate(changes: readonly object[]): void {
    // Spreading the edges can change the model again. The flag is lowered only after that, so no
    // second animation starts from it.
    if (this.isAnimating) return;
    this.isAnimating = true;
    qzEffects.animateChanges(this.graph, changes, () => {
      // The view may have been closed during the movement; its destroyed graph is then left alone.
      if (this.container.isConnected) {
        this.spreadParallelEdges();
        this.graph.labelsVisible = true;
        this.graph.tooltipHandler.hide();
        this.graph.refresh();
      }
      this.isAnimating = false;
    });
  }

  private spreadParallelEdges(): void {
    const Layout = layoutClasses.get('qzParallelEdgeLayout');
    if (!Layout) return;
    const layout = new Layout(this.graph) as any;
    // Taken before the override below, which would otherwise call itself.
    const { layout: spread } = layout;
    layout.layout = (group: qzCell[]) => {
      // More edges stand closer together: 50 for two, 35 for five, and 30 from six on.
      layout.spacing = Math.min(60, Math.max(30, 60 - 5 * group.length));
      spread.call(layout, group);
    };
    layout.execute(this.graph.getDefaultParent());
  }
}

const statics = {
  /** Opens a view on a cell and its neighbours, which the user closes. */
  exploreFromCell(sourceGraph: Graph, selectionCell: qzCell, config?: ExploreConfig | null): void {
    if (qzClient.isBrowserSupported()) new ExploreView(sourceGraph, selectionCell, config ?? {});
    else qzUtils.error('Browser is not supported!', 200, false);
  },
};

type Statics = typeof statics;
/**
 * Gives the type checker what `Object.assign` below adds at run time; the two belong together.
 */
declare module './Graph' {
  namespace Graph {
    let exploreFromCell: Statics['exploreFromCell'];
  }
}
Object.assign(Graph, statics);
