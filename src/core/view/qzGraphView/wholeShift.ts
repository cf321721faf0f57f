import type { DiagramPlace } from '../../canvas/modelUnits';
import { extend, feature } from '../../compose';
import { qzGeometryChange } from '../../model/changes';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { qzPoint } from '../../util/qzPoint';
import type { Change } from '../../util/qzUndoableEdit';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from './qzGraphView';

/** Whether the points of an edge, or those of its loose ends, have to move with the diagram. */
const hasOwnPoints = ({ geometry, source, target }: qzCell): boolean =>
  Boolean(geometry?.points?.length || (!source && geometry?.sourcePoint) || (!target && geometry?.targetPoint));

const isMovedBy = (distance: qzPoint, before: qzGeometry, after: qzGeometry): boolean => {
  const moved = before.clone();
  moved.translate(distance.x, distance.y);
  return moved.equals(after);
};

/** How far changes have moved all that is in some layers; null where they have done anything else. */
function findCommonShift(layers: qzCell[], changes: Change[]): qzPoint | null {
  const former = new Map<qzCell, qzGeometry | null>();
  for (const change of changes) {
    if (!(change instanceof qzGeometryChange) || former.has(change.cell)) return null;
    former.set(change.cell, change.previous);
  }
  let distance: qzPoint | null = null;
  let count = 0;
  for (const cell of layers.flatMap(layer => layer.children ?? [])) {
    const { geometry } = cell;
    const before = former.get(cell);
    if (!before || !geometry) {
      if (former.has(cell) || !cell.edge || hasOwnPoints(cell)) return null;
      continue;
    }
    count++;
    if (cell.vertex) distance ??= new qzPoint(geometry.x - before.x, geometry.y - before.y);
    // An edge may come first
    else if (!distance && !hasOwnPoints(cell)) continue;
    if (!distance || !isMovedBy(distance, before, geometry)) return null;
  }
  return count === former.size ? distance : null;
}

const liesInVertex = (cell: qzCell): boolean => {
  for (let next: qzCell | null = cell; next; next = next.parent) if (next.vertex) return true;
  return false;
};

/** A large diagram that moves as a whole looks as before in another place, so its drawing is only shown there. */
const wholeShift = feature<qzGraphView>()({
  /** Takes everything along where that is all that some changes have done. False if they have to be looked at one by one. */
  followShift(changes: Change[]): boolean {
    const root = this.graph.getModel().getRoot();
    if (!this.largeDrawing || this.currentRoot || !root) return false;
    const distance = findCommonShift(root.children ?? [], changes);
    // Lines run on whole units, which may lead them elsewhere otherwise
    if (!distance || !Number.isInteger(distance.x) || !Number.isInteger(distance.y)) return false;
    this.followPlace();
    this.drift = new qzPoint(this.drift.x + distance.x, this.drift.y + distance.y);
    this.shiftStatesInModel([...this.states.map.values(), ...this.hiddenStates], distance);
    return true;
  },

  /** To a state, its diagram has moved as if the view had done so. */
  shiftStatesInModel(states: qzCellState[], distance: qzPoint): void {
    const places = new Map<DiagramPlace, DiagramPlace>();
    const here: DiagramPlace = { scale: this.scale, translate: this.translate };
    const getFormerPlace = (place: DiagramPlace): DiagramPlace => {
      const { x, y } = place.translate;
      const former = places.get(place) ?? {
        scale: place.scale,
        translate: new qzPoint(x - distance.x, y - distance.y),
      };
      places.set(place, former);
      return former;
    };
    // Edges have theirs in common with what they lie in
    const origins = new Set<qzPoint>();
    for (const state of states) {
      const { cell, origin } = state;
      if (liesInVertex(cell) && !origins.has(origin)) {
        origins.add(origin);
        origin.x += distance.x;
        origin.y += distance.y;
      }
      if (this.unrouted.has(state)) continue;
      state.updateCachedBounds();
      state.leftAt = getFormerPlace(state.leftAt ?? here);
    }
    const { cellRenderer } = this.graph;
    for (const state of states) {
      if (state.control) cellRenderer.redrawControl(state);
      if (state.overlays) cellRenderer.redrawCellOverlays(state);
    }
  },
});

type WholeShift = typeof wholeShift;
declare module './qzGraphView' {
  interface qzGraphView extends WholeShift {}
}
extend(qzGraphView, wholeShift);
