import { qzSvgCanvas2D } from '../../canvas/qzSvgCanvas2D';
import { getLabelBox, isVertical, isWrapped } from '../../canvas/qzSvgCanvas2D/labelCss';
import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzText } from '../../shape/qzText';
import { getFontMetrics } from '../../util/measureText';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { getLineShift } from '../painting/sharpLines';
import type { qzCellState } from '../qzCellState';
import { qzCellEditor } from './qzCellEditor';

/** Distance of two lines of text in pixels; lines of plain labels stand on whole pixels. */
const getLineHeight = (label: qzText): number => {
  const height = label.size * qzConstants.LINE_HEIGHT;
  return label.isHtml() ? height : Math.round(height);
};

/** Larger words in a formatted label have higher lines, as in the label itself. */
const getCssLineHeight = (label: qzText): string => {
  const { ABSOLUTE_LINE_HEIGHT, LINE_HEIGHT } = qzConstants;
  return label.isHtml() && !ABSOLUTE_LINE_HEIGHT ? String(LINE_HEIGHT) : `${getLineHeight(label)}px`;
};

/** How far the text of a plain label, which is placed by its baseline, stands below that of an element. */
const getBaselineShift = (label: qzText): number => {
  if (label.isHtml()) return 0;
  const lineHeight = getLineHeight(label);
  const { ascent, descent } = getFontMetrics(label);
  const baseline = (lineHeight - ascent - descent) / 2 + ascent;
  if (label.valign === qzConstants.ALIGN_TOP || label.overflow === 'fill') return label.size - 1 - baseline;
  if (label.valign === qzConstants.ALIGN_BOTTOM) return lineHeight - 2 - baseline;
  return label.size / 2 - 1 + lineHeight / 2 - baseline;
};

/** The kinds of overflow whose text is exactly as wide as the label. */
const FIXED_WIDTHS = ['fill', 'width', 'block'];

interface TextBox {
  width: number;
  height: number;
  limit: number | null;
  wrap: boolean;
}

/**
 * The unscaled size that the label gives its text. A side of 1 stands for one that is as long as the text.
 * Text that is too high for `limit` stands as if it were only that high, so that its beginning shows.
 */
const getTextBox = (label: qzText, w: number, h: number, isGrowing: boolean): TextBox => {
  const { overflow, clipped, valign } = label;
  if (isGrowing) return { width: 1, height: 1, limit: Math.round(h), wrap: false };
  if (!label.isHtml()) return { width: 1, height: overflow === 'fill' ? h : 1, limit: null, wrap: false };
  const width = w + qzSvgCanvas2D.prototype.foreignObjectPadding;
  const isLimited = clipped || overflow === 'width' || (overflow === 'block' && valign === qzConstants.ALIGN_MIDDLE);
  const direction = label.getActualTextDirection();
  const wrap = isWrapped(w, h, label.wrap, direction);
  const box = getLabelBox(width, h, wrap, overflow, clipped, direction);
  if (!clipped && FIXED_WIDTHS.includes(overflow)) box.width = Math.round(width - 2);
  return { ...box, limit: isLimited ? Math.round(h) : null, wrap };
};

/** Labels that are smaller on the screen, in pixels, can't be read. */
const LEAST_SIZE = 5;
/** So large they are while they are typed. */
const LEGIBLE_SIZE = 11;

/** Makes the element of an edit look and stand like the label that it covers. */
const placement = feature<qzCellEditor>()({
  /** The scale of the text: that of the view, unless nobody could read there what he types. */
  getTextScale({ style }: qzCellState): number {
    const { scale } = this.graph.view;
    const size = qzUtils.getNumber(style, qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE);
    return size > 0 && size * scale < LEAST_SIZE ? LEGIBLE_SIZE / size : scale;
  },

  /** Whether the text is larger than its label, and so covers what is around that. */
  isEnlarged(state: qzCellState): boolean {
    return this.getTextScale(state) > this.graph.view.scale;
  },

  getBackgroundColor(_state: qzCellState): string | null {
    return null;
  },

  getBorderColor(_state: qzCellState): string | null {
    return null;
  },

  isHideLabel(_state: qzCellState): boolean {
    return true;
  },

  hideLabel(state: qzCellState): void {
    const node = this.textShape?.node;
    if (!node || !this.isHideLabel(state)) return;
    this.textNode = node;
    node.style.visibility = 'hidden';
  },

  /** Keeps the element over the label when the diagram or the view changed. Once the cell is gone, editing ends. */
  followLabel(): void {
    if (!this.editingCell || !this.textarea?.parentNode) return;
    const state = this.graph.view.getState(this.editingCell);
    if (!state) {
      this.graph.stopEditing(false);
      return;
    }
    if (state.text) this.textShape = state.text;
    this.hideLabel(state);
    this.updateTextAreaStyle(state);
    this.resize();
  },

  /** Gives the element the font and the colours of the label. */
  updateTextAreaStyle(state: qzCellState): void {
    const { cellRenderer } = this.graph;
    const label = state.text ?? cellRenderer.createTextShape(state, '', cellRenderer.getLabelDialect(state, ''));
    const direction = label.getActualTextDirection();
    const lines = [
      label.fontStyle & qzConstants.FONT_UNDERLINE && 'underline',
      label.fontStyle & qzConstants.FONT_STRIKETHROUGH && 'line-through',
    ];
    const element = this.textarea!;
    const border = this.getBorderColor(state) ?? label.border;
    element.dir = direction && !isVertical(direction) ? direction : '';
    Object.assign(element.style, {
      fontSize: `${label.size}px`,
      fontFamily: qzUtils.parseCssFontFamily(label.family),
      lineHeight: getCssLineHeight(label),
      fontWeight: label.fontStyle & qzConstants.FONT_BOLD ? 'bold' : 'normal',
      fontStyle: label.fontStyle & qzConstants.FONT_ITALIC ? 'italic' : 'normal',
      textDecoration: lines.filter(Boolean).join(' '),
      color: label.color ?? '',
      writingMode: isVertical(direction) ? direction : '',
      backgroundColor: this.getBackgroundColor(state) ?? label.background ?? '',
      borderColor: border ?? '',
      borderWidth: border ? '1px' : '',
    });
    this.showAlign((!isVertical(direction) && this.align) || label.align);
  },

  showAlign(align: string): void {
    this.textarea!.style.textAlign = align;
    // For the style sheet
    this.textarea!.dataset.align = align;
  },

  /** True for a cell whose right side stays where it is when the cell follows its text in size. */
  isGrowingLeft(_cell: qzCell): boolean {
    return false;
  },

  /** How much wider than its text a cell gets that follows it in size: about the middle of what the grid makes of it. */
  getSpareWidth(): number {
    const { graph } = this;
    return 4 + (graph.isGridEnabled() ? graph.gridSize / 2 : 0);
  },

  /** Places the element over the label and sizes it like the label, or like that of a cell that follows its text. */
  resize(): void {
    const state = this.editingCell && this.graph.view.getState(this.editingCell);
    const label = this.textShape;
    if (!state || !label || !this.textarea) return;
    const { scale } = this.graph.view;
    const textScale = this.getTextScale(state);
    const { minResize, rotateText } = this;
    const align = this.align ?? label.align;
    const margin = qzUtils.getAlignmentAsPoint(align, label.valign);
    const { cellRenderer, view } = this.graph;
    const lineShift = getLineShift(scale);
    const anchor = view.showBox(
      view.inModelUnits(() => cellRenderer.getLabelBounds(state, label, margin, !rotateText)),
    )!;
    const direction = label.getActualTextDirection();
    const rotation = rotateText ? label.getTextRotation() : 0;

    const isFixed = label.clipped || FIXED_WIDTHS.includes(label.overflow) || rotation !== 0 || isVertical(direction);
    const isGrowing = !isFixed && this.graph.isAutoSizeCell(state.cell);
    const width = anchor.width / scale;
    const box = getTextBox(label, width, anchor.height / scale, isGrowing);
    let shift = `${margin.x * 100}%`;
    if (isGrowing) {
      // At least the text that is there already fills it, so that this stays in place when it is merely opened
      const filled = Math.max(width - this.getSpareWidth(), label.boundingBox?.width ?? 0);
      shift = this.isGrowingLeft(state.cell)
        ? `min(${shift}, ${(1 + margin.x) * filled}px - 100%)`
        : `max(${shift}, ${margin.x * filled}px)`;
    }
    // Room for the caret must not move the text away from its anchor.
    const room = Math.max(0, minResize.height - getLineHeight(label));
    const roomAbove = -margin.y * room;
    // A word that is longer than the lines stands out on the sides that the alignment leaves it
    const isAsWideAsText = box.wrap && !isVertical(direction) && !FIXED_WIDTHS.includes(label.overflow);
    const isOpen = isAsWideAsText && !label.clipped;
    const rise = [`${margin.y * 100}%`];
    if (box.limit != null) rise.push(`${margin.y * box.limit - roomAbove}px`);

    Object.assign(this.textarea.style, {
      position: 'absolute',
      left: `${anchor.x + lineShift}px`,
      top: `${anchor.y + lineShift}px`,
      width: box.width > 1 && !isAsWideAsText ? `${box.width}px` : 'max-content',
      maxWidth: isAsWideAsText ? `${box.width}px` : '',
      // Lines of vertical text are wrapped by the height
      height: box.wrap && isVertical(direction) ? `${box.height}px` : '',
      minWidth: isOpen ? 'min-content' : `${Math.max(1, minResize.width)}px`,
      minHeight: box.height > 1 ? `${box.height}px` : '',
      boxSizing: 'content-box',
      padding: isVertical(direction) ? '' : `${roomAbove}px 0 ${room - roomAbove}px`,
      whiteSpace: box.wrap ? 'normal' : 'nowrap',
      wordWrap: box.wrap ? qzConstants.WORD_WRAP : '',
      transformOrigin: '0 0',
      transform:
        `scale(${textScale}) rotate(${rotation}deg) ` +
        `translate(${shift}, max(${rise})) translate(0, ${getBaselineShift(label)}px)`,
    });
    const element = this.textarea;
    const isEnlarged = this.isEnlarged(state);
    element.toggleAttribute('data-enlarged', isEnlarged);
    if (isAsWideAsText && !label.background && !label.border && !isEnlarged) {
      // Clicks beside the text reach it. A box around the text shows where it ends.
      const spare = Math.max(0, box.width - element.offsetWidth);
      element.style.paddingLeft = `${-margin.x * spare}px`;
      element.style.paddingRight = `${(1 + margin.x) * spare}px`;
    }
    this.bounds = new qzRectangle(
      anchor.x,
      anchor.y,
      element.offsetWidth * textScale,
      element.offsetHeight * textScale,
    );
  },

  /** Aligns the text for the rest of the edit; the cell gets the alignment with the text. */
  setAlign(align: string): void {
    this.showAlignment(align);
    this.resize();
    queueMicrotask(() => this.history?.record());
  },

  /** Shows an alignment that was chosen in this edit, or that of the cell. */
  showAlignment(align: string | null): void {
    const state = this.editingCell && this.graph.view.getState(this.editingCell);
    if (this.textarea && state) {
      const { STYLE_TEXT_DIRECTION, DEFAULT_TEXT_DIRECTION } = qzConstants;
      const direction = qzUtils.getValue(state.style, STYLE_TEXT_DIRECTION, DEFAULT_TEXT_DIRECTION);
      if (!isVertical(direction)) this.showAlign(align ?? this.textShape!.align);
    }
    this.align = align;
  },
});

type Placement = typeof placement;
declare module './qzCellEditor' {
  interface qzCellEditor extends Placement {}
}
extend(qzCellEditor, placement);
