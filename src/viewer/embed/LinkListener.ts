/*
 * Turns presses and releases on a graph into followed links, and marks the linked cell under the
 * pointer. A press, or a move without a pressed button, picks the cell whose link counts; a drag
 * beyond the graph's tolerance drops that link again. The release follows what is left after
 * clearing the marks, so the outcome depends on the order of press, moves and release.
 */
import { qzCellHighlight } from '../../core/handler/qzCellHighlight';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzMouseEvent } from '../../core/util/qzMouseEvent';
import { qzUtils } from '../../core/util/qzUtils';
import type { qzCellState } from '../../core/view/qzCellState';
import { Graph } from '../../editor/graph';

/** Follows the links of cells that are clicked, but not of those from which the diagram is dragged. */
export class LinkListener {
  currentState: qzCellState | null = null;
  currentLink: string | null = null;
  startX = 0;
  startY = 0;
  private readonly highlight: qzCellHighlight | null;

  constructor(
    private readonly graph: Graph,
    highlight?: string | null,
  ) {
    this.highlight = highlight ? new qzCellHighlight(graph, highlight, 4) : null;
    graph.addListener(qzEvent.ESCAPE, () => this.clear());
  }

  mouseDown(_sender: unknown, me: qzMouseEvent): void {
    this.startX = me.getGraphX();
    this.startY = me.getGraphY();
    // Fingers come without a move before.
    this.updateState(me);
  }

  mouseMove(_sender: unknown, me: qzMouseEvent): void {
    const { graph } = this;
    if (!graph.isMouseDown) {
      this.updateState(me);
      return;
    }
    // The longer of the two ways counts: 3 across and 7 down make 7. A drag drops only the link;
    // the state and its highlight stay until the release.
    const distance = Math.max(Math.abs(me.getGraphX() - this.startX), Math.abs(me.getGraphY() - this.startY));
    if (this.currentLink !== null && distance > graph.getTolerance(me.getEvent())) this.currentLink = null;
  }

  private updateState(me: qzMouseEvent): void {
    const { currentState: state, graph } = this;
    const x = me.getGraphX();
    const y = me.getGraphY();
    // While the pointer is within the bounds of the current state and over no other one, no cell
    // has to be looked up.
    if (state && (me.getState() === state || !me.getState()) && qzUtils.contains(state, x, y)) return;
    const next = graph.view.getState(graph.getCellAt(x, y));
    if (next === state) return;
    this.clear();
    if (next) this.activate(next);
  }

  mouseUp(_sender: unknown, me: qzMouseEvent): void {
    // clear() empties currentLink, so it has to be read before.
    const link = this.currentLink;
    this.clear();
    if (!link) return;
    // The graph would follow it as well.
    me.consume();
    if (link.startsWith('#')) location.hash = link;
    else if (Graph.sanitizeLink(link)) this.graph.openLink(link, '_blank');
  }

  activate(state: qzCellState): void {
    this.currentState = state;
    this.currentLink = this.graph.getLinkForCell(state.cell);
    if (this.currentLink === null) return;
    this.graph.container!.style.cursor = 'pointer';
    this.highlight?.highlight(state);
  }

  clear(): void {
    this.graph.container!.style.cursor = '';
    this.currentState = null;
    this.currentLink = null;
    this.highlight?.hide();
  }
}
