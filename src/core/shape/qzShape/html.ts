/*
 * Shows a shape as an absolutely positioned div that is styled from the shape's fields, without a
 * canvas. `redraw` empties a node outside the SVG namespace and calls `redrawHtmlShape`. Bounds
 * must come before colours, since the colour step overwrites the border width.
 */
import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import { qzShape, type ShapeNode } from './qzShape';

const isColor = (color: string | null): color is string => color != null && color !== qzConstants.NONE;

/** A plain rectangle as an HTML element: handles and selection frames outside the drawing. */
const html = feature<qzShape>()({
  createHtml(_container?: Element): ShapeNode {
    const node = document.createElement('div');
    // The left and top set in `updateHtmlBounds` have no effect on an unpositioned element.
    node.style.position = 'absolute';
    return node;
  },

  redrawHtmlShape(): void {
    this.updateHtmlBounds(this.node);
    this.updateHtmlFilters(this.node);
    this.updateHtmlColors(this.node);
  },

  updateHtmlBounds(node: ShapeNode): void {
    const { x, y, width, height } = this.bounds!;
    const { style } = node;
    let border = Math.ceil(this.strokewidth * this.scale);
    style.borderWidth = `${Math.max(1, border)}px`;
    style.overflow = 'hidden';
    // The border is centred on the edge of the bounds. With x 10, width 100 and a border of 2,
    // left is 9; in standards mode the width is 98, and the two borders extend the box to 111.
    style.left = `${Math.round(x - border / 2)}px`;
    style.top = `${Math.round(y - border / 2)}px`;
    // In standards mode the border lies outside of the size.
    if (node.ownerDocument.compatMode === 'CSS1Compat') border = -border;
    // CSS ignores negative lengths, so a box smaller than its border is held at 0.
    style.width = `${Math.round(Math.max(0, width + border))}px`;
    style.height = `${Math.round(Math.max(0, height + border))}px`;
  },

  updateHtmlFilters(node: ShapeNode): void {
    node.style.opacity = this.opacity < 100 ? String(this.opacity / 100) : '';
    // The node is laid out in screen pixels, so the shadow takes the view's scale.
    node.style.filter = this.isShadowEnabled() ? this.createDropShadow(this.getShadowStyle(), this.scale) : '';
  },

  updateHtmlColors(node: ShapeNode): void {
    const { style } = node;
    if (isColor(this.stroke)) {
      style.borderColor = this.stroke;
      if (this.isDashed) style.borderStyle = 'dashed';
      else if (this.strokewidth > 0) style.borderStyle = 'solid';
      style.borderWidth = `${Math.max(1, Math.ceil(this.strokewidth * this.scale))}px`;
    } else style.borderWidth = '0px';

    if (!this.outline && isColor(this.fill)) {
      style.backgroundColor = this.fill;
      style.backgroundImage = isColor(this.gradient) ? this.getHtmlGradient(this.fill, this.gradient) : 'none';
    } else if (this.pointerEvents) style.backgroundColor = 'transparent';
    else this.setTransparentBackgroundImage(node);
  },

  /** The gradient turns with the direction of the shape. */
  getHtmlGradient(fill: string, gradient: string): string {
    const directions = ['east', 'south', 'west', 'north'];
    // A name that is not in the list gives -1, which is raised to 0 and counts as east.
    const turn = Math.max(0, directions.indexOf(this.direction ?? 'east'));
    const own = Math.max(0, directions.indexOf(this.gradientDirection ?? 'south'));
    // Indices count clockwise quarter turns from east, which is 90deg in CSS. Without any
    // direction, 0 + 1 gives 180deg, from top to bottom; a shape facing south gives 1 + 1, so
    // 270deg, towards the west.
    return `linear-gradient(${qzUtils.mod(turn + own, 4) * 90 + 90}deg, ${fill}, ${gradient})`;
  },

  /** An element with a background takes pointer events even where nothing is seen of it. */
  setTransparentBackgroundImage(node: ShapeNode): void {
    node.style.backgroundImage = 'linear-gradient(transparent, transparent)';
  },
});
type Html = typeof html;
declare module './qzShape' {
  interface qzShape extends Html {}
}
extend(qzShape, html);
