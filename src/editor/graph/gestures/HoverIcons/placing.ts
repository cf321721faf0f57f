import { extend, feature } from '../../../../core/compose';
import { isCovered } from '../../../../core/handler/pressOrder';
import { qzVertexHandler } from '../../../../core/handler/qzVertexHandler';
import { icons } from '../../../../core/util/look';
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzRectangle } from '../../../../core/util/qzRectangle';
import { qzUtils } from '../../../../core/util/qzUtils';
import type { qzCellState } from '../../../../core/view/qzCellState';
import type { Graph } from '../../Graph';
import { getSeenCenter } from '../seenCenter';
import { HoverIcons } from './HoverIcons';

/** Distance between the shape, with its handles, and the arrows. */
const GAP = 8;

/** How far an arrow may go from its usual place to where no handle covers it. */
const STEPS_ASIDE = [0, 8, 16, 24, 32];

/** Places in the box of an arrow that tell whether a handle lies on it, as shares of its size. */
const PROBES = [
  [0.5, 0.5],
  [0.2, 0.2],
  [0.8, 0.2],
  [0.2, 0.8],
  [0.8, 0.8],
];

/**
 * True for an arrow that takes presses from another shape. Of what the vertex lies on, only titles count, since they
 * are pressed to select and rename it. The free room in a container beside it doesn't count either: tasks lie close
 * to the next lane.
 */
function coversShape(graph: Graph, area: qzRectangle, state: qzCellState): boolean {
  const { model, view } = graph;
  const isTitleBelow = (lane: qzCellState): boolean =>
    PROBES.some(([across, down]) => {
      const x = area.x + area.width * across;
      const y = area.y + area.height * down;
      return qzUtils.contains(lane, x, y) && !graph.hitsSwimlaneContent(lane.cell, x, y);
    });
  return view.stateIndex.getStatesIn(area).some(other => {
    if (other === state || !model.isVertex(other.cell)) return false;
    if (model.isAncestor(other.cell, state.cell)) return graph.isSwimlane(other.cell) && isTitleBelow(other);
    const box = qzUtils.getBoundingBox(other, other.style[qzConstants.STYLE_ROTATION]) ?? other;
    const isBelow =
      qzUtils.contains(box, state.x, state.y) && qzUtils.contains(box, state.x + state.width, state.y + state.height);
    const isRoom =
      graph.isContainer(other.cell) && !graph.isCellCollapsed(other.cell) && !graph.isStackChild(state.cell);
    const label = other.labelBox;
    return (
      !isBelow && ((!isRoom && qzUtils.intersects(box, area)) || (label != null && qzUtils.intersects(label, area)))
    );
  });
}

/** How far a name beside a vertex reaches on the side where it would lie below an arrow. */
function getNameBeside(state: qzCellState, half: number): Record<'left' | 'top' | 'right' | 'bottom', number> {
  const none = { left: Infinity, top: Infinity, right: -Infinity, bottom: -Infinity };
  const name = state.labelBox;
  if (!name) return none;
  const [centerX, centerY] = [name.getCenterX(), name.getCenterY()];
  if (Math.abs(centerX - state.getCenterX()) < name.width / 2 + half) {
    if (centerY < state.y) return { ...none, top: name.y };
    if (centerY > state.y + state.height) return { ...none, bottom: name.y + name.height };
  }
  if (Math.abs(centerY - state.getCenterY()) < name.height / 2 + half) {
    if (centerX < state.x) return { ...none, left: name.x };
    if (centerX > state.x + state.width) return { ...none, right: name.x + name.width };
  }
  return none;
}

/** Where the arrows are: beside their vertex, its handles and its name. */
const placing = feature<HoverIcons>()({
  /** Puts the arrows beside the vertex and its handles. */
  repaint(): void {
    const { graph, currentState } = this;
    this.bbox = null;
    if (!currentState) return;
    const box = qzUtils.getBoundingBox(currentState, currentState.style[qzConstants.STYLE_ROTATION]) ?? currentState;
    const { x, y, width, height } = box;
    const handler = graph.selectionCellsHandler.getHandler(currentState.cell);
    const padding =
      handler instanceof qzVertexHandler && handler.isHandlesVisible() ? handler.getHandlePadding() : null;
    // Handles of a turned vertex can lie where an arrow would be: it gives way to them.
    const place = (arrow: HTMLElement, left: number, top: number, outwards: [number, number]): void => {
      const isHandleOn = (distance: number): boolean =>
        PROBES.some(([across, down]) =>
          isCovered(graph, 'arrow', {
            x: left + outwards[0] * distance + 2 * half * across,
            y: top + outwards[1] * distance + 2 * half * down,
          }),
        );
      const distance = STEPS_ASIDE.find(step => !isHandleOn(step)) ?? 0;
      arrow.style.left = `${Math.round(left + outwards[0] * distance)}px`;
      arrow.style.top = `${Math.round(top + outwards[1] * distance)}px`;
      if (arrow.isConnected && coversShape(graph, this.getArea(arrow), currentState)) arrow.remove();
    };
    // The padding of the arrows may reach into the gap
    const { width: size } = icons.arrowUp;
    const half = size / 2 + this.tolerance;
    const near = GAP - this.tolerance;
    const dx = near + (padding?.x ?? 0);
    const dy = near + (padding?.y ?? 0);
    const { x: centerX, y: centerY } = getSeenCenter(graph, box);
    const name = getNameBeside(currentState, half);
    place(this.arrowUp, centerX - half, Math.min(y - dy, name.top) - 2 * half, [0, -1]);
    place(this.arrowDown, centerX - half, Math.max(y + height + dy, name.bottom), [0, 1]);
    place(this.arrowLeft, Math.min(x - dx, name.left) - 2 * half, centerY - half, [-1, 0]);
    place(this.arrowRight, Math.max(x + width + dx, name.right), centerY - half, [1, 0]);
    this.bbox = this.computeBoundingBox();
  },

  /** Where an arrow was put. Its style tells that without a layout of the page. */
  getArea({ style }: HTMLElement): qzRectangle {
    const [x, y, width, height] = [style.left, style.top, style.width, style.height].map(Number.parseFloat);
    return new qzRectangle(x, y, width + 2 * this.tolerance, height + 2 * this.tolerance);
  },

  /** The area of the vertex and of all arrows that are shown. */
  computeBoundingBox(): qzRectangle | null {
    const { currentState } = this;
    const isEdge = currentState !== null && this.graph.model.isEdge(currentState.cell);
    let result = currentState && !isEdge ? qzRectangle.fromRectangle(currentState) : null;
    this.visitNodes(arrow => {
      if (!arrow.parentNode) return;
      const area = this.getArea(arrow);
      if (result) result.add(area);
      else result = area;
    });
    return result;
  },
});

type Placing = typeof placing;
declare module './HoverIcons' {
  interface HoverIcons extends Placing {}
}
extend(HoverIcons, placing);
