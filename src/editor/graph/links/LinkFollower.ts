/*
 * Turns pointer and keyboard input on a view-only graph into followed links, with a pointer cursor
 * and an optional highlight as feedback. Hovering, pressing and keyboard focus all lead to
 * `activate`, which stores the cell, its absolute link and its target, and `clear` drops them
 * again. Releasing the button, or Enter on a focused cell, hands the stored link to `follow`,
 * which opens it unless the event has been consumed. The press position and scroll offsets kept by
 * `mouseDown` let later events tell a click from a drag or a scroll.
 */
import { findTarget } from '../../../core/handler/pressOrder';
import { qzCellHighlight } from '../../../core/handler/qzCellHighlight';
import type { qzCell } from '../../../core/model/qzCell';
import { convertHtmlToText } from '../../../core/util/convertHtmlToText';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';
import { asksForWindow } from './asksForWindow';

/** Called before a link is followed; it may consume the event to take its place. */
export type BeforeClick = (event: any, link?: string | null, cell?: qzCell | null) => void;

const HIGHLIGHT_WIDTH = 4;

/** Follows the links of cells in a graph that is only looked at. */
export class LinkFollower {
  /** The cell with a link that the pointer is on. */
  currentState: qzCellState | null = null;
  /**
   * Absolute form of the link; null means that a release has nothing to follow.
   */
  currentLink: string | null = null;
  currentTarget: string | null = null;
  /**
   * Null without a colour or with 'none', hence the optional calls on it.
   */
  highlight: qzCellHighlight | null;
  startX = 0;
  startY = 0;
  scrollLeft = 0;
  scrollTop = 0;
  private readonly container: HTMLElement;
  private readonly cursor: string;

  constructor(
    private readonly graph: Graph,
    highlight: string | null | undefined,
    private readonly beforeClick?: BeforeClick | null,
    private readonly onClick?: ((event: any) => void) | null,
  ) {
    this.container = graph.container!;
    // Read before anything here changes the cursor, as `clear` restores this value.
    this.cursor = this.container.style.cursor;
    this.highlight =
      highlight && highlight !== qzConstants.NONE ? new qzCellHighlight(graph, highlight, HIGHLIGHT_WIDTH) : null;
    graph.addListener(qzEvent.ESCAPE, () => this.clear());
    graph.addListener(qzEvent.SIZE, () => this.addTabStops());
    this.addTabStops();
  }

  /** Cells with links are reached with the keyboard too, those of large diagrams once they have been seen. */
  private addTabStops(): void {
    const { graph } = this;
    for (const state of graph.view.getCellStates(Object.values(graph.model.cells ?? {}))) {
      const node = state.paintedShape?.node;
      const link = graph.getLinkForCell(state.cell);
      // The role doubles as a mark: this runs again on every SIZE event, and a marked node must
      // not get its listeners twice.
      if (!node || !link || node.getAttribute('role') === 'link') continue;
      node.setAttribute('role', 'link');
      node.setAttribute('tabindex', '0');
      node.setAttribute('aria-label', convertHtmlToText(graph.getLabel(state.cell)).trim() || link);
      node.addEventListener('focus', () => {
        // Browsers frame what is pressed in a drawing, too
        node.style.outline = node.matches(':focus-visible') ? '' : 'none';
        this.activate(state);
      });
      node.addEventListener('blur', () => {
        // The press that takes the focus away may be on another link
        if (!graph.isMouseDown) this.clear();
      });
      node.addEventListener('keydown', event => {
        if (!(event instanceof KeyboardEvent) || event.key !== 'Enter') return;
        event.preventDefault();
        // Repeated although focus did it already, since pointer moves or Escape may have cleared
        // the link while the node kept the focus.
        this.activate(state);
        if (this.currentLink !== null) this.follow(this.currentLink, new qzMouseEvent(event, state));
      });
    }
  }

  mouseDown(_sender: unknown, me: qzMouseEvent): void {
    this.startX = me.getGraphX();
    this.startY = me.getGraphY();
    this.scrollLeft = this.container.scrollLeft;
    this.scrollTop = this.container.scrollTop;
    // Must come before the update: if the press lands on a link that was not hovered, `activate`
    // replaces 'move' with 'pointer'.
    if (this.currentLink === null && this.container.style.overflow === 'auto') this.container.style.cursor = 'move';
    this.updateCurrentState(me);
  }

  mouseMove(_sender: unknown, me: qzMouseEvent): void {
    if (this.graph.isMouseDown) {
      // A drag loses its link here, so the release that ends it follows nothing.
      if (this.currentLink !== null && this.getDistance(me) > this.graph.getTolerance(me.getEvent())) this.clear();
      return;
    }
    // A link in a label shows its own cursor and leads elsewhere.
    if (this.graph.isLabelLinkEvent(me)) {
      this.clear();
      return;
    }
    const { currentState: state } = this;
    if (state && this.currentLink !== null) {
      this.graph.tooltipHandler?.reset(me, true, state);
      // Another state on top, such as a child, leads to a new search even within the bounds.
      const isOver = me.getState() === null || me.getState() === state;
      const [x, y] = [me.getGraphX(), me.getGraphY()];
      if (isOver && qzUtils.contains(state, x, y)) return;
    }
    this.updateCurrentState(me);
    // Leaving one cell ends the wait for any tooltip.
    this.graph.tooltipHandler?.reset(me, true, this.currentState);
  }

  mouseUp(_sender: unknown, me: qzMouseEvent): void {
    const event = me.getEvent();
    const isClick =
      qzEvent.isTouchEvent(event) ||
      ((qzEvent.isLeftMouseButton(event) || qzEvent.isMiddleMouseButton(event)) && !qzEvent.isPopupTrigger(event));
    const isForCells = isClick && !findTarget(this.graph, me) && !this.graph.isLabelLinkEvent(me);
    const isHeard = isForCells && !this.hasScrolled(event);
    // Kept in a variable because `clear` empties the field, while the check for `onClick` below
    // still needs it. `follow` has to run before `clear` too, as it reads the current cell and
    // target.
    const link = this.currentLink;
    if (isHeard && link !== null) this.follow(link, me);
    this.clear();
    if (!isHeard || link !== null || me.isConsumed()) return;
    // A distance equal to the tolerance is too far here, though it does not drop a link in
    // `mouseMove`: with a tolerance of 4, moving by 4 still follows a link but never reaches
    // `onClick`.
    const hasStayed = this.getDistance(me) < this.graph.getTolerance(event);
    if (hasStayed && !this.graph.showTappedTooltip(me)) this.onClick?.(event);
  }

  private follow(link: string, me: qzMouseEvent): void {
    const { graph } = this;
    const event = me.getEvent();
    const isBlank = graph.isBlankLink(link);
    if (graph.isCustomLink(link) || !isBlank) this.beforeClick?.(event, link, this.currentState?.cell);
    // Checked after the callback, which can consume the event to keep the link from opening.
    if (!me.isConsumed() && !qzEvent.isConsumed(event)) {
      const target = asksForWindow(event) ? '_blank' : isBlank ? graph.linkTarget : '_top';
      // The cell's own target wins, even over a middle click or a held modifier key.
      graph.openLink(link, this.currentTarget ?? target);
      me.consume();
    }
  }

  private hasScrolled(event: Event): boolean {
    const tolerance = this.graph.getTolerance(event);
    return (
      Math.abs(this.scrollLeft - this.container.scrollLeft) >= tolerance ||
      Math.abs(this.scrollTop - this.container.scrollTop) >= tolerance
    );
  }

  /** How far the pointer is from where it was pressed. */
  private getDistance(me: qzMouseEvent): number {
    // The larger of both axes counts: 3 across and 4 down give 4, not 5.
    return Math.max(Math.abs(this.startX - me.getGraphX()), Math.abs(this.startY - me.getGraphY()));
  }

  private updateCurrentState(me: qzMouseEvent): void {
    const state = this.findLinkedState(me);
    // Without this, each move within a cell would hide its highlight and tooltip.
    if (state === this.currentState) return;
    this.clear();
    if (state) this.activate(state);
  }

  /** The cell under the pointer or one around it that has a link. */
  private findLinkedState(me: qzMouseEvent): qzCellState | null {
    const { graph } = this;
    const state = me.getState();
    if (state && graph.getLinkForCell(state.cell)) return state;
    const hasNoLink = (other: qzCellState): boolean => !graph.getLinkForCell(other.cell);
    const cell = graph.findCellAt(me.getGraphX(), me.getGraphY(), { ignore: hasNoLink });
    // A linked cell that merely lies beneath the one under the pointer doesn't count; it has to
    // contain it. Over empty canvas, where there is no state, whatever linked cell is found is
    // taken.
    if (!cell || (state && !graph.model.isAncestor(cell, state.cell))) return null;
    return graph.view.getState(cell);
  }

  private activate(state: qzCellState): void {
    this.currentState = state;
    this.currentLink = this.graph.getAbsoluteUrl(this.graph.getLinkForCell(state.cell));
    if (this.currentLink === null) return;
    this.currentTarget = this.graph.getLinkTargetForCell(state.cell);
    this.container.style.cursor = 'pointer';
    this.highlight?.highlight(state);
  }

  /**
   * Harmless when nothing is active, so callers need not check first.
   */
  clear(): void {
    this.container.style.cursor = this.cursor;
    this.currentState = null;
    this.currentLink = null;
    this.currentTarget = null;
    this.highlight?.hide();
    this.graph.tooltipHandler?.hide();
  }
}
