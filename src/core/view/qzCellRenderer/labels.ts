import { extend, feature } from '../../compose';
import type { qzText } from '../../shape/qzText';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { qzCellRenderer } from './qzCellRenderer';

/** Whether the label lies over its cell, not beside it. */
const isInsideCell = ({ style }: qzCellState): [horizontally: boolean, vertically: boolean] => [
  qzUtils.getValue(style, qzConstants.STYLE_LABEL_POSITION, qzConstants.ALIGN_CENTER) === qzConstants.ALIGN_CENTER,
  qzUtils.getValue(style, qzConstants.STYLE_VERTICAL_LABEL_POSITION, qzConstants.ALIGN_MIDDLE) ===
    qzConstants.ALIGN_MIDDLE,
];

/** The label of a state: when it exists, how it looks and where it stands. */
const labels = feature<qzCellRenderer>()({
  getLabelValue(state: qzCellState): any {
    return state.view.graph.getLabel(state.cell);
  },

  getTextScale(state: qzCellState): number {
    return state.view.scale;
  },

  /** HTML labels are painted as markup in every dialect, all others never are. */
  getLabelDialect(state: qzCellState, value: any): string {
    const { graph } = state.view;
    if (graph.isHtmlLabel(state.cell) || qzUtils.isNode(value)) return qzConstants.DIALECT_STRICTHTML;
    return graph.dialect === qzConstants.DIALECT_STRICTHTML ? qzConstants.DIALECT_MIXEDHTML : graph.dialect;
  },

  /** A new label with the settings of the state's style, not placed and not shown yet. */
  createTextShape(state: qzCellState, value: any, dialect: string): qzText {
    const { graph } = state.view;
    const { style, cell } = state;
    const text = new this.defaultTextShape(
      value,
      new qzRectangle(),
      style[qzConstants.STYLE_ALIGN] ?? qzConstants.ALIGN_CENTER,
      graph.getVerticalAlign(state),
      style[qzConstants.STYLE_FONTCOLOR],
      style[qzConstants.STYLE_FONTFAMILY],
      style[qzConstants.STYLE_FONTSIZE],
      style[qzConstants.STYLE_FONTSTYLE],
      style[qzConstants.STYLE_SPACING],
      style[qzConstants.STYLE_SPACING_TOP],
      style[qzConstants.STYLE_SPACING_RIGHT],
      style[qzConstants.STYLE_SPACING_BOTTOM],
      style[qzConstants.STYLE_SPACING_LEFT],
      style[qzConstants.STYLE_HORIZONTAL],
      style[qzConstants.STYLE_LABEL_BACKGROUNDCOLOR],
      style[qzConstants.STYLE_LABEL_BORDERCOLOR],
      graph.isWrapping(cell) && graph.isHtmlLabel(cell),
      graph.isLabelClipped(cell),
      style[qzConstants.STYLE_OVERFLOW],
      style[qzConstants.STYLE_LABEL_PADDING],
      style[qzConstants.STYLE_TEXT_DIRECTION] ?? qzConstants.DEFAULT_TEXT_DIRECTION,
    );
    Object.assign(text, { opacity: qzUtils.getNumber(style, qzConstants.STYLE_TEXT_OPACITY, 100), dialect });
    text.style = style;
    text.state = state;
    return text;
  },

  /** Creates the label's node. Where SVG can't hold HTML, the labels of the page lie over the drawing. */
  initializeLabel(state: qzCellState, label: qzText): void {
    const { graph } = state.view;
    const isBesideDrawing = qzClient.NO_FO && label.isHtml() && graph.container != null;
    label.init(isBesideDrawing ? graph.container! : this.getPane(state));
    this.routeEvents(state, label);
  },

  /** Creates, updates or removes the state's label. Nothing is measured here: see `updateBoundingBox` of the label. */
  redrawLabel(state: qzCellState, force: boolean): void {
    state.view.inModelUnits(() => this.updateLabel(state, force));
  },

  updateLabel(state: qzCellState, force: boolean): void {
    const value = this.getLabelValue(state);
    const dialect = this.getLabelDialect(state, value);
    const isEmpty = value == null || value === '';
    if (state.text && (isEmpty || state.text.dialect !== dialect)) {
      state.text.destroy();
      state.text = null;
    }
    if (isEmpty) return;

    let changed = force;
    if (!state.text) {
      state.text = this.createTextShape(state, value, dialect);
      this.resolveColor(state, 'color', qzConstants.STYLE_FONTCOLOR);
      this.initializeLabel(state, state.text);
      changed = true;
    } else if (this.isLabelRestyled(state, state.text)) {
      state.text.apply(state);
      this.resolveColor(state, 'color', qzConstants.STYLE_FONTCOLOR);
      changed = true;
    }

    const label = state.text;
    const bounds = this.getLabelBounds(state, label);
    const scale = this.getTextScale(state);
    if (!changed && label.value === value && label.scale === scale && bounds.equals(label.bounds)) return;
    label.value = value;
    label.scale = scale;
    label.bounds = bounds;
    this.redrawLabelShape(label);
  },

  /** Whether the label may look otherwise in the style of its state. */
  isLabelRestyled(state: qzCellState, label: qzText): boolean {
    return this.checkPlaceholderStyles(state) || this.isStyleChanged(state, label);
  },

  redrawLabelShape(label: qzText): void {
    this.paintShape(label.state!, label);
  },

  /**
   * The box in which the label is placed: its size, and as x and y the point where the text is anchored.
   * The margin stands for another horizontal alignment than the label's own.
   */
  getLabelBounds(
    state: qzCellState,
    label?: qzText | null,
    margin?: qzPoint | null,
    disableRotation: boolean = false,
  ): qzRectangle {
    const text = (label ?? state.text)!;
    const { graph, scale } = state.view;
    const inverted = !disableRotation && text.isPaintBoundsInverted();
    const isEdge = graph.model.isEdge(state.cell);
    const offset = isEdge ? state.absoluteOffset : (state.givenOffset ?? state.view.EMPTY_POINT);
    let bounds = new qzRectangle(offset.x, offset.y, 0, 0);

    if (isEdge) {
      const spacing = text.getSpacing(false, margin);
      const geometry = graph.getCellGeometry(state.cell);
      bounds.x += spacing.x * scale;
      bounds.y += spacing.y * scale;
      if (geometry) {
        bounds.width = Math.max(0, geometry.width * scale);
        bounds.height = Math.max(0, geometry.height * scale);
      }
    } else {
      if (inverted) bounds.setRect(offset.y, offset.x, 0, 0);
      bounds.x += state.x;
      bounds.y += state.y;
      // Alignment of HTML needs a box of some size, which must be the same at every zoom: exports take the label from here.
      bounds.width = Math.max(scale, state.width);
      bounds.height = Math.max(scale, state.height);
    }
    if (inverted) {
      const turn = (state.width - state.height) / 2;
      bounds.setRect(bounds.x + turn, bounds.y - turn, bounds.height, bounds.width);
    }
    if (state.shape && isInsideCell(state).every(Boolean)) bounds = state.shape.getLabelBounds(bounds);

    const width = qzUtils.getValue(state.style, qzConstants.STYLE_LABEL_WIDTH, null);
    if (width != null) bounds.width = Number(width) * scale;
    if (!isEdge) this.rotateLabelBounds(state, bounds, text, margin, disableRotation);
    return bounds;
  },

  /** Moves the position of a vertex's label box to the anchor of the text, which turns with the vertex. */
  rotateLabelBounds(
    state: qzCellState,
    bounds: qzRectangle,
    label: qzText,
    margin?: qzPoint | null,
    disableRotation: boolean = false,
  ): void {
    const { scale } = state.view;
    const { x, y } = margin ?? label.margin;
    bounds.x -= x * bounds.width;
    bounds.y -= y * bounds.height;

    // Labels that fill their box have no room around them.
    if (label.overflow !== 'fill' && label.overflow !== 'width') {
      const spacing = label.getSpacing(false, margin);
      const [insideX, insideY] = isInsideCell(state);
      const hasWidth = qzUtils.getValue(state.style, qzConstants.STYLE_LABEL_WIDTH, null) != null;
      bounds.x += spacing.x * scale;
      bounds.y += spacing.y * scale;
      if (insideX && !hasWidth) {
        bounds.width = Math.max(0, bounds.width - (label.spacingLeft + label.spacingRight) * scale);
      }
      if (insideY) bounds.height = Math.max(0, bounds.height - (label.spacingTop + label.spacingBottom) * scale);
    }

    const rotation = disableRotation ? 0 : label.getTextRotation();
    if (rotation === 0) return;
    const angle = (rotation * Math.PI) / 180;
    const center = new qzPoint(state.getCenterX(), state.getCenterY());
    const anchor = qzUtils.getRotatedPoint(new qzPoint(bounds.x, bounds.y), Math.cos(angle), Math.sin(angle), center);
    bounds.x = anchor.x;
    bounds.y = anchor.y;
  },
});

type Labels = typeof labels;
declare module './qzCellRenderer' {
  interface qzCellRenderer extends Labels {}
}
extend(qzCellRenderer, labels);
