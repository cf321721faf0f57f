/*
 * Paints a picture in one of two ways: onto a canvas, or as an HTML img element inside the shape's
 * node. State from the style is read in apply, which must run before painting for the style's
 * background, border and clip path to count on the canvas. The HTML way reads background and
 * border from the style again. Without a picture, the canvas way falls back to the plain
 * rectangle.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzConstants } from '../util/qzConstants';
import type { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import { qzRectangleShape } from './qzRectangleShape';

/** A picture. The colours of the style don't paint it: it has a background and a border of its own. */
export class qzImageShape extends qzRectangleShape {
  preserveImageAspect!: boolean;
  imageBackground!: string | null;
  imageBorder!: string | null;
  /** A CSS clip path that crops the picture. */
  clipPath!: string | null;

  constructor(
    bounds?: qzRectangle | null,
    image?: string | null,
    fill?: string | null,
    stroke?: string | null,
    strokewidth?: number,
  ) {
    super(bounds, fill, stroke, strokewidth);
    this.image = image ?? null;
  }

  override apply(state: qzCellState): void {
    super.apply(state);
    // These are cleared after the inherited apply, so that no colour it has set remains. The
    // picture's own background and border are kept in separate fields.
    this.fill = null;
    this.stroke = null;
    this.gradient = null;
    const { style } = this;
    // Without a style the fields keep their present values, at first the defaults from the
    // prototype.
    if (!style) return;
    this.preserveImageAspect = qzUtils.getNumber(style, qzConstants.STYLE_IMAGE_ASPECT, 1) === 1;
    this.imageBackground = qzUtils.getValue(style, qzConstants.STYLE_IMAGE_BACKGROUND, null);
    this.imageBorder = qzUtils.getValue(style, qzConstants.STYLE_IMAGE_BORDER, null);
    this.clipPath = qzUtils.getValue(style, qzConstants.STYLE_CLIP_PATH, null);
    // Names of older files
    this.flipH ||= qzUtils.getNumber(style, 'imageFlipH', 0) === 1;
    // The older names can only switch a flip on: with both flipV and imageFlipV set to 1, the
    // picture is flipped once, not turned back.
    this.flipV ||= qzUtils.getNumber(style, 'imageFlipV', 0) === 1;
  }

  /** The address of the picture to paint. */
  getImageDataUri(): string | null {
    return this.image;
  }

  override isRoundable(): boolean {
    return false;
  }

  /**
   * The img element gets a fixed width and height and would be stretched to them, so HTML is ruled
   * out when the aspect must be kept.
   */
  override isHtmlAllowed(): boolean {
    return !this.preserveImageAspect;
  }

  override augmentBoundingBox(box: qzRectangle): void {
    super.augmentBoundingBox(box);
    // The border is centred on the edge of the box, so half its width lies outside: width 2 at
    // scale 2 adds 2 on each side. The inherited method looks at the stroke, which apply has
    // cleared, and not at this border.
    if (this.imageBorder) box.grow((this.strokewidth * this.scale) / 2);
  }

  /** Without a line around it, a picture lies on the pixels of the screen: between them, all of it would be blurred. */
  override getSvgScreenOffset(outputScale?: number): number {
    return this.image && !this.imageBorder ? 0 : super.getSvgScreenOffset(outputScale);
  }

  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (!this.image) {
      this.paintBackground(c, x, y, w, h);
      return;
    }
    if (this.imageBackground) {
      c.setFillColor(this.imageBackground);
      c.setStrokeColor(this.imageBorder);
      c.rect(x, y, w, h);
      c.fillAndStroke();
    }
    c.image(x, y, w, h, this.getImageDataUri()!, this.preserveImageAspect, false, false, this.clipPath);
    // The picture covers the inner half of a line drawn earlier with the background, so the border
    // is drawn after it. The shadow is switched off first, or the line would cast one of its own.
    if (this.imageBorder) {
      c.setShadow(false);
      c.setStrokeColor(this.imageBorder);
      c.rect(x, y, w, h);
      c.stroke();
    }
  }

  override redrawHtmlShape(): void {
    const node = this.node as unknown as HTMLElement;
    const { x, y, width, height } = this.bounds!;
    node.style.left = `${Math.round(x)}px`;
    node.style.top = `${Math.round(y)}px`;
    node.style.width = `${Math.max(0, Math.round(width))}px`;
    node.style.height = `${Math.max(0, Math.round(height))}px`;
    // Each redraw builds a new img element, so the previous one has to go first or they would pile
    // up.
    node.replaceChildren();
    if (!this.image) {
      this.setTransparentBackgroundImage(this.node);
      return;
    }
    node.style.backgroundColor = qzUtils.getValue(this.style, qzConstants.STYLE_IMAGE_BACKGROUND, '');
    node.style.borderColor = qzUtils.getValue(this.style, qzConstants.STYLE_IMAGE_BORDER, '');
    node.style.backgroundImage = '';

    const image = document.createElement('img');
    image.setAttribute('border', '0');
    image.style.position = 'absolute';
    image.src = this.getImageDataUri()!;
    image.style.width = node.style.width;
    image.style.height = node.style.height;
    if (this.opacity < 100) image.style.opacity = String(this.opacity / 100);
    // Parts that are 0 or false are filtered out. With rotation 90 and flipH this gives
    // "rotate(90deg) scaleX(-1)"; CSS applies the right one first, so the picture is mirrored and
    // then turned.
    const transform = [
      this.rotation && `rotate(${this.rotation}deg)`,
      this.flipH && 'scaleX(-1)',
      this.flipV && 'scaleY(-1)',
    ];
    image.style.transform = transform.filter(Boolean).join(' ');
    node.appendChild(image);
  }
}

defaults(qzImageShape, { preserveImageAspect: true, imageBackground: null, imageBorder: null, clipPath: null });
