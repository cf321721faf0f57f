import { extend, feature } from '../../compose';
import { measureTextWidth } from '../../util/measureText';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { qzText } from './qzText';

/** The area that a label covers, which handles, clicks and the bounds of the diagram go by. */
const boundingBox = feature<qzText>()({
  /** Only reads from the page: call it after all labels have been painted, or each one costs a layout. */
  updateBoundingBox(): void {
    this.boundingBox = null;
    if (this.unrotatedBoundingBox) this.unrotatedBoundingBox = null;
    const { bounds, margin, scale } = this;
    if (!this.enableBoundingBox || !this.node || !bounds || !this.checkBounds()) return;

    const size = this.getTextSize();
    const width = size ? (size.x + this.textWidthPadding) * scale : bounds.width;
    const height = size ? size.y * scale : bounds.height;
    // Text that is too high for its block begins at the top of it.
    const rise = this.overflow === 'block' && margin.y === -0.5 ? Math.min(height, bounds.height) : height;
    const box = new qzRectangle(bounds.x + margin.x * width, bounds.y + margin.y * rise, width, height);
    // The canvas sets plain text one font size high; the tails of its letters reach further down.
    if (size && !this.clipped && !this.isHtml()) box.height += Math.round(this.size / 5 - 1) * scale;
    const rotation = this.getTextRotation();
    if (rotation) {
      this.unrotatedBoundingBox = box;
      this.boundingBox = qzUtils.getBoundingBox(box, rotation, new qzPoint(bounds.x, bounds.y));
    } else this.boundingBox = box;
  },

  /** The unscaled size of the painted text, or null for a label that counts as large as its box. */
  getTextSize(): qzPoint | null {
    if (this.ignoreStringSize || this.overflow === 'fill') return null;
    if (this.clipped && this.ignoreClippedStringSize && this.isInsideCell()) return null;

    const content = this.isHtml() ? this.getContentNode() : null;
    if (this.isHtml() && !content) return null;
    const size = this.getPlainTextSize(content) ?? this.measureContent(content!);
    if (this.clipped && this.bounds) {
      size.x = Math.min(size.x, this.bounds.width / this.scale);
      size.y = Math.min(size.y, this.bounds.height / this.scale);
    }
    return size;
  },

  /** The size of the elements of the label, measured again only when it can have changed. */
  measureContent(content: HTMLElement): qzPoint {
    const { width, height } = this.bounds!;
    // Elements may have been added after painting, by the typesetting of formulas for example.
    const count = content.getElementsByTagName('*').length;
    const key = `${Math.round(width / this.scale)} ${Math.round(height / this.scale)} ${count}`;
    if (this.measuredFor !== key) {
      this.offsetWidth = content.offsetWidth;
      this.offsetHeight = content.offsetHeight;
      // In a hidden container there is no size yet
      this.measuredFor = this.offsetWidth > 0 ? key : null;
    }
    return new qzPoint(this.offsetWidth, this.offsetHeight);
  },

  isInsideCell(): boolean {
    const { STYLE_LABEL_POSITION, STYLE_VERTICAL_LABEL_POSITION, ALIGN_CENTER, ALIGN_MIDDLE } = qzConstants;
    return (
      (this.style?.[STYLE_LABEL_POSITION] ?? ALIGN_CENTER) === ALIGN_CENTER &&
      (this.style?.[STYLE_VERTICAL_LABEL_POSITION] ?? ALIGN_MIDDLE) === ALIGN_MIDDLE
    );
  },

  /** Computes the size of a text without markup, or null when only the page knows it. */
  getPlainTextSize(content: HTMLElement | null): qzPoint | null {
    const value = String(this.value);
    const lineHeight = this.size * qzConstants.LINE_HEIGHT;
    if (!content) {
      const lines = value.split('\n');
      const height = this.size + (lines.length - 1) * Math.round(lineHeight);
      return new qzPoint(measureTextWidth(lines, this), height);
    }
    const sizedByBox = this.overflow === 'width' || this.overflow === 'block';
    if (sizedByBox || content.firstElementChild || /[<&\n]/.test(value) || this.textDirection) return null;
    const width = measureTextWidth([value.replace(/\s+/g, ' ').trim()], this);
    // Near the border of the box the text may wrap after all.
    if (this.wrap && width > this.bounds!.width / this.scale - 2) return null;
    const border = this.border ? 2 : 0;
    return new qzPoint(width + border, lineHeight + border);
  },
});

type BoundingBox = typeof boundingBox;
declare module './qzText' {
  interface qzText extends BoundingBox {}
}
extend(qzText, boundingBox);
