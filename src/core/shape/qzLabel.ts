import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzConstants } from '../util/qzConstants';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { readNumber } from '../util/readNumber';
import { qzRectangleShape } from './qzRectangleShape';

/** Where a part of that size lies in a length, by its alignment. */
const align = (start: number, length: number, size: number, spacing: number, alignment: string): number => {
  if (alignment === qzConstants.ALIGN_CENTER || alignment === qzConstants.ALIGN_MIDDLE) {
    return start + (length - size) / 2;
  }
  const atEnd = alignment === qzConstants.ALIGN_RIGHT || alignment === qzConstants.ALIGN_BOTTOM;
  return atEnd ? start + length - size - spacing : start + spacing;
};

/** A rectangle with a picture beside its label, and where the graph asks for one, a small second shape. */
export class qzLabel extends qzRectangleShape {
  /** The default width and height of the picture. */
  imageSize!: number;
  /** Distance of the picture from the border. */
  spacing!: number;
  /** Width and height of the small second shape. */
  indicatorSize!: number;

  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    this.paintImage(c, x, y, w, h);
    this.paintIndicator(c, x, y, w, h);
    super.paintForeground(c, x, y, w, h);
  }

  paintImage(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (!this.image) return;
    const box = this.getImageBounds(x, y, w, h);
    const clipPath = qzUtils.getValue(this.style, qzConstants.STYLE_CLIP_PATH, null);
    c.image(box.x, box.y, box.width, box.height, this.image, false, false, false, clipPath);
  }

  getImageBounds(x: number, y: number, w: number, h: number): qzRectangle {
    const { style, imageSize } = this;
    const width = readNumber(style, qzConstants.STYLE_IMAGE_WIDTH, imageSize);
    const height = readNumber(style, qzConstants.STYLE_IMAGE_HEIGHT, imageSize);
    const spacing = readNumber(style, qzConstants.STYLE_SPACING, 0) + this.spacing;
    const horizontal = qzUtils.getValue(style, 'imageAlign', qzConstants.ALIGN_LEFT);
    const vertical = qzUtils.getValue(style, 'imageVerticalAlign', qzConstants.ALIGN_MIDDLE);
    return new qzRectangle(
      align(x, w, width, spacing, horizontal),
      align(y, h, height, spacing, vertical),
      width,
      height,
    );
  }

  /** The second shape stands in the lower right corner. */
  paintIndicator(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (!this.indicator) return;
    const { indicatorSize: size, spacing } = this;
    c.save();
    c.setFillColor(this.indicatorColor ?? this.stroke);
    this.indicator.paintVertexShape(c, x + w - size - spacing, y + h - size - spacing, size, size);
    c.restore();
  }
}

defaults(qzLabel, { imageSize: 24, spacing: 4, indicatorSize: 10 });
