/*
 * Turns a cell's geometry into the origin, rectangle and label offset of its state. The origin
 * starts from that of the parent and takes in the cell's own geometry. Vertices then go on to the
 * parent's rotation and the side of their label, while edges get their route at once unless it is
 * postponed. A parent has to be done before its children, since they read its origin, unscaled
 * size and centre from its state.
 */
import { extend, feature } from '../../compose';
import type { qzGeometry } from '../../model/qzGeometry';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from './qzGraphView';

/** Where cells lie. The view works in the units of the model meanwhile, with a scale of 1. */
const cellGeometry = feature<qzGraphView>()({
  updateCellState(state: qzCellState): void {
    // Before the state gets other points and boxes than they have
    this.forgetLateRoute(state);
    state.updateCachedBounds();
    state.absoluteOffset = null;
    // Everything below adds to the origin, so it starts at zero each time; otherwise a second
    // update would move the cell again.
    state.origin = new qzPoint();

    // The current root keeps the origin 0, 0, and its children don't add it, so they are placed as
    // the top level.
    if (state.cell !== this.currentRoot) {
      const parent = this.getState(state.cell.parent);
      if (parent && parent.cell !== this.currentRoot) {
        state.origin.x += parent.origin.x;
        state.origin.y += parent.origin.y;
      }
      const childOffset = this.graph.getChildOffsetForCell(state.cell);
      if (childOffset) {
        state.origin.x += childOffset.x;
        state.origin.y += childOffset.y;
      }
      const geometry = this.graph.getCellGeometry(state.cell);
      if (geometry) this.updateBounds(state, parent, geometry);
      else state.setRect(state.origin.x, state.origin.y, 0, 0);
    }
  },

  updateBounds(state: qzCellState, parent: qzCellState | null, geometry: qzGeometry): void {
    const isEdge = this.graph.getModel().isEdge(state.cell);
    // Has to come before setRect, which takes the origin as the corner. An edge keeps the origin
    // it got from its parent, whatever x and y its geometry has.
    if (!isEdge) this.addGeometryToOrigin(state, parent, geometry);
    state.setRect(state.origin.x, state.origin.y, geometry.width, geometry.height);
    state.unscaledWidth = geometry.width;
    state.unscaledHeight = geometry.height;
    if (!isEdge) this.updateVertexState(state, geometry);
    else if (!this.postponeRoute(state)) this.updateEdgeState(state, geometry);
  },

  addGeometryToOrigin(state: qzCellState, parent: qzCellState | null, geometry: qzGeometry): void {
    const { origin } = state;
    const offset = geometry.offset ?? this.EMPTY_POINT;
    // Here the offset only goes to absoluteOffset and leaves the cell in place, while a share of a
    // parent vertex has it added to the origin below.
    if (!geometry.relative || !parent) {
      if (offset.x || offset.y) state.absoluteOffset = new qzPoint(offset.x, offset.y);
      origin.x += geometry.x;
      origin.y += geometry.y;
    } else if (this.graph.getModel().isEdge(parent.cell)) {
      const point = this.getPoint(parent, geometry);
      if (!point) return;
      // The parent's origin is already in there and mustn't count twice: with 100 from the parent
      // and a point at 250, 100 + (250 - 100) gives 250.
      origin.x += point.x - parent.origin.x;
      origin.y += point.y - parent.origin.y;
    } else {
      // With x = 0.5, a parent 200 wide and an offset of -10, the cell starts 90 to the right of
      // its parent's origin.
      origin.x += geometry.x * (parent.unscaledWidth ?? 0) + offset.x;
      origin.y += geometry.y * (parent.unscaledHeight ?? 0) + offset.y;
    }
  },

  updateVertexState(state: qzCellState, _geometry: qzGeometry): void {
    this.turnWithParent(state);
    this.updateVertexLabelOffset(state);
  },

  /** What is fixed to a share of its parent's size stays there when the parent is turned. */
  turnWithParent(state: qzCellState): void {
    const parent = this.getState(state.cell.parent);
    if (!parent?.cell.vertex || !this.graph.getCellGeometry(state.cell)?.relative) return;
    const degrees = qzUtils.getNumber(parent.style, qzConstants.STYLE_ROTATION, 0);
    if (degrees === 0) return;
    const angle = qzUtils.toRadians(degrees);
    const middle = { x: state.getCenterX(), y: state.getCenterY() };
    const centre = { x: parent.getCenterX(), y: parent.getCenterY() };
    const turned = qzUtils.getRotatedPoint(middle, Math.cos(angle), Math.sin(angle), centre);
    // Only the centre goes around; the rectangle keeps its size. At 90 degrees around 100, 100, a
    // centre at 150, 100 comes to 100, 150, so the cell moves by -50, 50. The origin moves along,
    // so that children of this cell follow.
    state.x += turned.x - middle.x;
    state.y += turned.y - middle.y;
    state.origin.x += turned.x - middle.x;
    state.origin.y += turned.y - middle.y;
  },

  /** Moves the label of a vertex from inside the shape to the side that its style asks for. */
  updateVertexLabelOffset(state: qzCellState): void {
    const { style } = state;
    let [x, y] = [0, 0];
    const position = qzUtils.getValue(style, qzConstants.STYLE_LABEL_POSITION, qzConstants.ALIGN_CENTER);
    const labelWidth = qzUtils.getValue(style, qzConstants.STYLE_LABEL_WIDTH, null);
    const width = labelWidth === null ? state.width : labelWidth * this.scale;
    if (position === qzConstants.ALIGN_LEFT) {
      // To the left the label's own width counts, to the right that of the shape, so that the two
      // touch at the border.
      x -= width;
    } else if (position === qzConstants.ALIGN_RIGHT) {
      x += state.width;
    } else if (position === qzConstants.ALIGN_CENTER) {
      const align = qzUtils.getValue(style, qzConstants.STYLE_ALIGN, qzConstants.ALIGN_CENTER);
      const share = align === qzConstants.ALIGN_CENTER ? 0.5 : align === qzConstants.ALIGN_RIGHT ? 1 : 0;
      // Matters only where the style sets a label width. A label of 160 on a shape of 100 moves
      // left by 30 when centred and by 60 when aligned right, which makes the right borders meet.
      x -= (width - state.width) * share;
    }

    const vertical = qzUtils.getValue(style, qzConstants.STYLE_VERTICAL_LABEL_POSITION, qzConstants.ALIGN_MIDDLE);
    if (vertical === qzConstants.ALIGN_TOP) y -= state.height;
    else if (vertical === qzConstants.ALIGN_BOTTOM) y += state.height;
    if (x === 0 && y === 0) return;
    state.absoluteOffset.x += x;
    state.absoluteOffset.y += y;
  },
});

type CellGeometry = typeof cellGeometry;
declare module './qzGraphView' {
  interface qzGraphView extends CellGeometry {}
}
extend(qzGraphView, cellGeometry);
