import { qzSvgCanvas2D } from '../../canvas/qzSvgCanvas2D';
import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzLabel } from '../../shape/qzLabel';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from './qzGraph';

/** A length from a style; one that doesn't read as a number counts as missing. */
function length(style: StyleMap, key: string, fallback: number): number {
  const value = Number.parseFloat(style[key]);
  return Number.isFinite(value) ? value : fallback;
}

/** The size of the text that a cell shows, without any room around it; null if it shows none. */
export function measureLabel(graph: qzGraph, state: qzCellState, textWidth: number | null): qzRectangle | null {
  const { cell, style } = state;
  const label = graph.cellRenderer.getLabelValue(state);
  if (label === null || label === '') return null;
  let text = String(label);
  let wrapWidth = textWidth;
  if (!graph.isHtmlLabel(cell)) text = qzUtils.htmlEntities(text, false);
  else if (wrapWidth) wrapWidth += qzSvgCanvas2D.prototype.foreignObjectPadding;
  return qzUtils.getSizeForString(
    text.replace(/\n/g, '<br>'),
    Number(style[qzConstants.STYLE_FONTSIZE]) || qzConstants.DEFAULT_FONTSIZE,
    style[qzConstants.STYLE_FONTFAMILY],
    wrapWidth,
    style[qzConstants.STYLE_FONTSTYLE],
    graph.getTypesetter(text),
  );
}

/** Sizes that follow from what a cell shows. */
const preferredSize = feature<qzGraph>()({
  /** Where labels show something else than their text, such as formulas, this turns the one into the other. */
  getTypesetter(_text: string): ((element: HTMLElement) => void) | null {
    return null;
  },

  /**
   * The size that fits the label, the image and the folding icon of a vertex. The label wraps at `textWidth`, at 0
   * after each word.
   */
  getPreferredSizeForCell(
    cell: qzCell | null,
    textWidth: number | null = null,
    gridEnabled?: boolean,
  ): qzRectangle | null {
    if (!cell || this.getModel().isEdge(cell)) return null;
    const state = this.getView().createState(cell);
    const { style } = state;

    const spacing = 2 * length(style, qzConstants.STYLE_SPACING, 2);
    let extraWidth =
      spacing + length(style, qzConstants.STYLE_SPACING_LEFT, 2) + length(style, qzConstants.STYLE_SPACING_RIGHT, 2);
    let extraHeight =
      spacing + length(style, qzConstants.STYLE_SPACING_TOP, 2) + length(style, qzConstants.STYLE_SPACING_BOTTOM, 2);

    const hasImage = this.getImage(state) != null || style[qzConstants.STYLE_IMAGE] != null;
    if (hasImage && style[qzConstants.STYLE_SHAPE] === qzConstants.SHAPE_LABEL) {
      const { imageSize } = qzLabel.prototype;
      if (style[qzConstants.STYLE_VERTICAL_ALIGN] === qzConstants.ALIGN_MIDDLE) {
        extraWidth += length(style, qzConstants.STYLE_IMAGE_WIDTH, imageSize);
      }
      if (style[qzConstants.STYLE_ALIGN] !== qzConstants.ALIGN_CENTER) {
        extraHeight += length(style, qzConstants.STYLE_IMAGE_HEIGHT, imageSize);
      }
    }
    const icon = this.getFoldingImage(state);
    if (icon) extraWidth += icon.width + 8;

    const size = measureLabel(this, state, textWidth);
    if (!size) return new qzRectangle(0, 0, 4 * this.gridSize, 4 * this.gridSize);
    let width = size.width + extraWidth;
    let height = size.height + extraHeight;
    if (Number(style[qzConstants.STYLE_HORIZONTAL] ?? 1) === 0) [width, height] = [height, width];
    if (gridEnabled ?? this.isGridEnabled()) {
      width = this.snap(width + this.gridSize / 2);
      height = this.snap(height + this.gridSize / 2);
    }
    return new qzRectangle(0, 0, width, height);
  },

  /** Gives a cell its preferred size. It stays large enough for its children unless they are ignored. */
  updateCellSize(cell: qzCell, ignoreChildren = false): qzCell {
    transaction(this.getModel(), () => this.cellSizeUpdated(cell, ignoreChildren));
    return cell;
  },

  cellSizeUpdated(cell: qzCell, ignoreChildren = false): void {
    const size = this.getPreferredSizeForCell(cell);
    if (!size || !this.getCellGeometry(cell)) return;
    const children = ignoreChildren || this.isCellCollapsed(cell) ? [] : this.getChildVertices(cell);
    const inner = this.getBoundingBoxFromGeometry(children.filter(child => !this.getCellGeometry(child)?.relative));
    if (inner) {
      const title = this.getActualStartSize(cell, true);
      size.width = Math.max(size.width, inner.x + inner.width + title.width);
      size.height = Math.max(size.height, inner.y + inner.height + title.height);
    }
    this.setCellSize(cell, size, false);
  },

  /** Sizes a cell, and with `recurse` first everything inside it, where the style asks for automatic size. */
  autoSizeCell(cell: qzCell, recurse = true): void {
    const model = this.getModel();
    transaction(model, () => {
      if (recurse) for (const child of model.getChildren(cell) ?? []) this.autoSizeCell(child);
      if (model.isVertex(cell) && this.isAutoSizeCell(cell)) this.updateCellSize(cell);
    });
  },
});

type PreferredSize = typeof preferredSize;
declare module './qzGraph' {
  interface qzGraph extends PreferredSize {}
}
extend(qzGraph, preferredSize);
