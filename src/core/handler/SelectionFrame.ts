import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzRectangleShape } from '../shape/qzRectangleShape';
import { band } from '../util/look';
import { qzConstants } from '../util/qzConstants';
import type { qzRectangle } from '../util/qzRectangle';
import { readNumber } from '../util/readNumber';
import type { qzCellState } from '../view/qzCellState';

/** How wide the outline of a vertex is shown. */
export const getOutlineWidth = ({ style, view }: qzCellState): number => {
  const isDrawn = (style[qzConstants.STYLE_STROKECOLOR] ?? qzConstants.NONE) !== qzConstants.NONE;
  return isDrawn ? readNumber(style, qzConstants.STYLE_STROKEWIDTH, 1) * view.scale : 0;
};

/**
 * The frame of a selected vertex: a translucent band beside the outline, so that the outline's colour and dashes can be
 * seen while they are changed. A thin line that nobody sees lies on the outline and takes the pointer.
 */
export class SelectionFrame extends qzRectangleShape {
  bandOpacity = band.opacity;
  /** Width of the outline on the screen. */
  outlineWidth = 0;
  /** The band lies within the outline, where further cells touch it from outside. */
  isInside = false;

  constructor(bounds: qzRectangle, stroke: string) {
    super(bounds, null, stroke, 1);
  }

  override paintBackground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.setStrokeAlpha(0);
    super.paintBackground(c, x, y, w, h);

    const distance = (this.outlineWidth + band.width) / 2 + band.gap;
    const outset = this.isInside ? -Math.min(distance, w / 2, h / 2) : distance;
    // Lines of an even width lie between the pixels, those of an odd width on them.
    const shift = Math.round(this.outlineWidth) % 2 === 0 ? -0.5 : 0;
    c.pointerEvents = false;
    c.setStrokeAlpha(this.bandOpacity);
    c.setStrokeWidth(band.width);
    c.rect(x - outset + shift, y - outset + shift, w + 2 * outset, h + 2 * outset);
    c.stroke();
    // Style sheets for high contrast make it opaque.
    const isSelected = this.bandOpacity !== band.opacityOfParent;
    if (isSelected) this.node.lastElementChild?.setAttribute('class', 'qzSelectionBand');
  }
}
