/*
 * Gathers the styling of one element in its `style` attribute, so that readers of styles need to
 * look in a single place. Children are not visited; callers go through them on their own.
 */
import type { ISvgElement } from '../ISvgElement';
import { SVGStyle } from './SVGStyle';

/** Attributes that say the same as a declaration of their name. */
export const SVG_STYLE_ATTRIBUTES = [
  ...['alignment-baseline', 'baseline-shift', 'clip', 'clip-path', 'clip-rule', 'color', 'color-interpolation'],
  ...['color-interpolation-filters', 'color-profile', 'color-rendering', 'cursor', 'direction', 'display'],
  ...['dominant-baseline', 'enable-background', 'fill', 'fill-opacity', 'fill-rule', 'filter', 'flood-color'],
  ...['flood-opacity', 'font-family', 'font-size', 'font-size-adjust', 'font-stretch', 'font-style', 'font-variant'],
  ...['font-weight', 'glyph-orientation-horizontal', 'glyph-orientation-vertical', 'image-rendering', 'kerning'],
  ...['letter-spacing', 'lighting-color', 'marker-end', 'marker-mid', 'marker-start', 'mask', 'opacity', 'overflow'],
  ...['pointer-events', 'shape-rendering', 'stop-color', 'stop-opacity', 'stroke', 'stroke-dasharray'],
  ...['stroke-dashoffset', 'stroke-linecap', 'stroke-linejoin', 'stroke-miterlimit', 'stroke-opacity'],
  ...['stroke-width', 'text-anchor', 'text-decoration', 'text-rendering', 'transform', 'unicode-bidi'],
  ...['vector-effect', 'visibility', 'word-spacing', 'writing-mode'],
];

/** Moves presentation attributes into the `style` attribute, where the converters read everything. */
export function unifyStyle(element: ISvgElement): void {
  // Reads the declarations that are already there, which stay unless an attribute of the same name
  // replaces them: fill="red" beside "fill: blue" ends as "fill:red".
  const style = new SVGStyle(element);
  for (const name of SVG_STYLE_ATTRIBUTES) {
    const value = element.getAttribute(name);
    // Only a missing attribute is skipped. An empty one is moved as well, so stroke="" becomes
    // "stroke:".
    if (value === null) continue;
    style.setStyle(name, value);
    // setStyle has already written the value into `style`, so nothing is lost by removing the
    // attribute now.
    element.removeAttribute(name);
  }
}
