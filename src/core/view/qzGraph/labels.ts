import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import type { qzImage } from '../../util/qzImage';
import { qzResources } from '../../util/qzResources';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellOverlay } from '../qzCellOverlay';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from './qzGraph';

/** What is shown on and over a cell besides its shape: its label, its icons and its tooltip. */
const labels = feature<qzGraph>()({
  /** The text that the cell shows as its label. Its style may hide it. */
  getLabel(cell: qzCell | null | undefined): string {
    if (!cell || !this.labelsVisible || Number(this.getCurrentCellStyle(cell)['noLabel']) === 1) return '';
    return this.convertValueToString(cell);
  },

  /** The text form of a cell's value. An element counts by its name. */
  convertValueToString(cell: qzCell): string {
    const value = this.model.getValue(cell);
    if (value == null) return '';
    return qzUtils.isNode(value) ? value.nodeName : String(value);
  },

  /** The text that the editor of a label starts with. */
  getEditingValue(cell: qzCell, _event?: Event | null): string {
    return this.convertValueToString(cell);
  },

  /** Sets the text that the user has typed as the cell's label. */
  labelChanged(cell: qzCell, value: any, _event?: Event | null): qzCell {
    this.model.beginUpdate();
    try {
      this.cellLabelChanged(cell, value, this.isAutoSizeCell(cell));
    } finally {
      this.model.endUpdate();
    }
    return cell;
  },

  /** Stores a new label, and fits the cell to it when asked. */
  cellLabelChanged(cell: qzCell, value: any, autoSize?: boolean): void {
    this.model.beginUpdate();
    try {
      this.model.setValue(cell, value);
      if (autoSize) this.cellSizeUpdated(cell, false);
    } finally {
      this.model.endUpdate();
    }
  },

  /** True for a cell whose size follows its label. */
  isAutoSizeCell(cell: qzCell): boolean {
    return String(this.getCurrentCellStyle(cell)['autosize']) === '1';
  },

  /** True for a cell whose label is laid out by the page. Only such labels can hold markup or wrap. */
  isHtmlLabel(cell: qzCell): boolean {
    return this.isHtmlLabels() || String(this.getCurrentCellStyle(cell)['html']) === '1' || this.isWrapping(cell);
  },

  isWrapping(cell: qzCell): boolean {
    return this.getCurrentCellStyle(cell)[qzConstants.STYLE_WHITE_SPACE] === 'wrap';
  },

  isLabelClipped(cell: qzCell): boolean {
    return this.getCurrentCellStyle(cell)[qzConstants.STYLE_OVERFLOW] === 'hidden';
  },

  /** Labels of edges can be dragged along and away from the line; those of vertices stay in their place. */
  isLabelMovable(cell: qzCell): boolean {
    return !this.isCellLocked(cell) && this.model.isEdge(cell);
  },

  getVerticalAlign(state: qzCellState): string {
    return state.style[qzConstants.STYLE_VERTICAL_ALIGN] ?? qzConstants.ALIGN_MIDDLE;
  },

  /** Name of a small shape that is shown inside the cell's own. */
  getIndicatorShape(state: qzCellState): string | null {
    return state.style['indicatorShape'] ?? null;
  },

  /** Address of the image that the cell shows. */
  getImage(state: qzCellState): string | null {
    return state.style[qzConstants.STYLE_IMAGE] ?? null;
  },

  /** The icon that folds or unfolds the cell. */
  getFoldingImage(state: qzCellState | null | undefined): qzImage | null {
    if (!state || !this.foldingEnabled || this.model.isEdge(state.cell)) return null;
    const collapsed = this.isCellCollapsed(state.cell);
    if (!this.isCellFoldable(state.cell, !collapsed)) return null;
    return collapsed ? this.collapsedImage : this.expandedImage;
  },

  getCellOverlays(cell: qzCell): qzCellOverlay[] | null {
    return cell.overlays ?? null;
  },

  /** The tooltip for an element that belongs to a cell: that of its icon when the pointer is on one. */
  getTooltip(state: qzCellState | null, node: Node | null): string | Node | null {
    if (!state) return null;
    if (state.control?.node?.contains(node)) {
      return qzResources.get(this.collapseExpandResource);
    }
    for (const overlay of this.getCellOverlays(state.cell) ?? []) {
      if (state.overlays?.get(overlay)?.node?.contains(node)) return overlay.toString();
    }
    return this.getTooltipForCell(state.cell);
  },

  getTooltipForCell(cell: qzCell): string | Node {
    return this.convertValueToTooltip(cell) ?? '';
  },

  /** The tooltip that a cell's value holds. Plain values hold none. */
  convertValueToTooltip(_cell: qzCell): string | null {
    return null;
  },
});

type Labels = typeof labels;
declare module './qzGraph' {
  interface qzGraph extends Labels {}
}
extend(qzGraph, labels);
