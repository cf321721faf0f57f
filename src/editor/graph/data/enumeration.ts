import { qzImageExport } from '../../../core/canvas/qzImageExport';
import { extend, feature, wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzText } from '../../../core/shape/qzText';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';
import type { qzCellState } from '../../../core/view/qzCellState';
import { qzGraphView } from '../../../core/view/qzGraphView';

declare module '../../../core/view/qzCellState' {
  interface qzCellState {
    /** The badge with the cell's number. */
    secondLabel?: qzText | null;
  }
}

/** The shown cells with a badge, by view. Nearly all diagrams have none. */
const numbered = new WeakMap<qzGraphView, Set<qzCellState>>();

const getText = (value: unknown): string => {
  try {
    return decodeURIComponent(String(value ?? ''));
  } catch {
    // A lone percent sign
    return String(value);
  }
};

/** Badges that number cells, in the order in which they are drawn unless a cell has a text of its own for it. */
const enumeration = feature<qzGraphView>()({
  createEnumerationValue(state: qzCellState): string {
    const text = getText(state.style['enumerateValue']) || ++this.enumerationState;
    const css = 'padding:2px;border:1px solid gray;background:yellow;border-radius:2px;';
    return `<div style="${css}">${qzUtils.htmlEntities(String(text))}</div>`;
  },

  /** Makes or removes the badge, as the style says. */
  updateEnumerationLabel(state: qzCellState): void {
    const wanted = Number(state.style?.['enumerate']) === 1;
    if (wanted && !state.secondLabel) {
      const label = new qzText('', new qzRectangle(), qzConstants.ALIGN_LEFT, qzConstants.ALIGN_BOTTOM);
      label.size = 12;
      label.dialect = qzConstants.DIALECT_STRICTHTML;
      state.secondLabel = label;
      this.graph.cellRenderer.initializeLabel(state, label);
    } else if (!wanted && state.secondLabel) {
      state.secondLabel.destroy();
      state.secondLabel = null;
    }
  },

  redrawEnumerationState(state: qzCellState): void {
    this.updateEnumerationLabel(state);
    const label = state.secondLabel;
    if (!label) return;
    const { scale } = this;
    const isVertex = this.graph.model.isVertex(state.cell);
    const corner = { x: state.x + state.width - 4 * scale, y: state.y + 4 * scale };
    const anchor = isVertex ? corner : this.getPoint(state, this.graph.getCellGeometry(state.cell));
    if (!anchor) return;
    const bounds = new qzRectangle(anchor.x, anchor.y);
    const value = this.createEnumerationValue(state);
    if (bounds.equals(label.bounds) && label.value === value && label.scale === scale) return;
    Object.assign(label, { bounds, value, scale });
    label.redraw();
  },

  /** The shown cells with a badge. */
  getNumberedStates(): qzCellState[] {
    return [...(numbered.get(this) ?? [])];
  },

  /** Numbers all badges again: a new or a moved cell changes the numbers of others. */
  redrawEnumeration(): void {
    const states = numbered.get(this);
    if (!states?.size) return;
    this.enumerationState = 0;
    const visit = (cell: qzCell): void => {
      const state = this.getState(cell);
      if (state && states.has(state)) this.redrawEnumerationState(state);
      cell.children?.forEach(visit);
    };
    const root = this.currentRoot ?? this.graph.model.getRoot();
    if (root) this.inModelUnits(() => visit(root));
  },
});

type Enumeration = typeof enumeration;
declare module '../../../core/view/qzGraphView/qzGraphView' {
  interface qzGraphView extends Enumeration {}
}
extend(qzGraphView, enumeration);

wrap(
  qzGraphView.prototype,
  'validateBackground',
  previous =>
    function () {
      previous.call(this);
      this.redrawEnumeration();
    },
);

/** Each numbered cell counts for the numbers of those behind it. */
wrap(
  qzGraphView.prototype,
  'canBeBare',
  previous =>
    function (state) {
      return Number(state.style['enumerate']) !== 1 && !state.secondLabel && previous.call(this, state);
    },
);

/** The badge is there before the cell gets its place in the painting order. */
wrap(
  qzCellRenderer.prototype,
  'redraw',
  previous =>
    function (state, force, rendering) {
      previous.call(this, state, force, rendering);
      if (!state.shape || rendering === false) return;
      const { view } = state;
      if (!state.secondLabel && Number(state.style['enumerate']) !== 1) return;
      view.updateEnumerationLabel(state);
      const states = numbered.get(view) ?? new Set();
      numbered.set(view, states);
      if (state.secondLabel) states.add(state);
      else states.delete(state);
    },
);

wrap(
  qzCellRenderer.prototype,
  'getShapesForState',
  previous =>
    function (state) {
      const shapes = previous.call(this, state);
      return state.secondLabel ? [...shapes, state.secondLabel] : shapes;
    },
);

wrap(
  qzCellRenderer.prototype,
  'destroy',
  previous =>
    function (state) {
      previous.call(this, state);
      if (!state.secondLabel) return;
      state.secondLabel.destroy();
      state.secondLabel = null;
      numbered.get(state.view)?.delete(state);
    },
);

/** Pictures, prints and PDF files have the badges too. */
wrap(
  qzImageExport.prototype,
  'drawCellState',
  previous =>
    function (state, canvas) {
      previous.call(this, state, canvas);
      if (state.secondLabel) this.doDrawShape(state.secondLabel, canvas);
    },
);
