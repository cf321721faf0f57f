/*
 * Builds a CSS drop-shadow() string from a shape's style and keeps the node's filter in step with
 * it. `paint` runs `updateSvgFilters` with the canvas scale, while `configureCanvas` and the HTML
 * output call the same two builders with scales of their own.
 */
import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import { qzShape } from './qzShape';

/** Offsets and blur in unscaled pixels, the opacity as a percentage. */
interface ShadowStyle {
  dx: number;
  dy: number;
  blur: number;
  color: string;
  opacity: number;
}

const round = (value: number): number => Math.round(value * 100) / 100;

/** Shadows, which are CSS filters on the node. */
const effects = feature<qzShape>()({
  isShadowEnabled(): boolean {
    return this.isShadow;
  },

  // The default opacity is multiplied by 100 to match the percentage in the style, which
  // `createDropShadow` divides by 100 again.
  getShadowStyle(): ShadowStyle {
    const { style } = this;
    return {
      dx: qzUtils.getNumber(style, qzConstants.STYLE_SHADOW_OFFSET_X, qzConstants.SHADOW_OFFSET_X),
      dy: qzUtils.getNumber(style, qzConstants.STYLE_SHADOW_OFFSET_Y, qzConstants.SHADOW_OFFSET_Y),
      blur: qzUtils.getNumber(style, qzConstants.STYLE_SHADOW_BLUR, qzConstants.SHADOW_BLUR),
      color: qzUtils.getValue(style, qzConstants.STYLE_SHADOWCOLOR, qzConstants.SHADOWCOLOR),
      opacity: qzUtils.getNumber(style, qzConstants.STYLE_SHADOW_OPACITY, qzConstants.SHADOW_OPACITY * 100),
    };
  },

  createDropShadow({ dx, dy, blur, color, opacity }: ShadowStyle, scale: number): string {
    // At scale 1.5 an offset of 2.25 becomes 3.375 and is written as 3.38px.
    const lengths = [dx, dy, blur].map(length => `${round(length * scale)}px`).join(' ');
    return `drop-shadow(${lengths} ${qzUtils.hex2rgba(color, opacity / 100)})`;
  },

  updateSvgFilters(scale: number): void {
    const filter = this.isShadowEnabled() ? this.createDropShadow(this.getShadowStyle(), scale) : '';
    // Most shapes never have a shadow. Asking the node's style would already cost them something.
    if (!filter && !this.hasFilter) return;
    // An empty string removes the filter, and `hasFilter` then lets later repaints without a
    // shadow return early.
    this.node.style.filter = filter;
    this.hasFilter = filter !== '';
  },
});
type Effects = typeof effects;
declare module './qzShape' {
  interface qzShape extends Effects {}
}
extend(qzShape, effects);
