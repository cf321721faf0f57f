/** Turns the styles and transforms of SVG elements into those of cells. */

export { addTransformUnits, addUnitIfNeeded, type CssStyle, convertSvgStyleToCssStyle, readOpacity } from './cssStyles';
export { convertSvgStyleToKestleStyle, type KestleStyle } from './kestleStyles';
export { SVGStyle } from './SVGStyle';
export { splitFont } from './splitFont';
export { calculateRotationOffset, convertTransform, parseTransform } from './transforms';
export { SVG_STYLE_ATTRIBUTES, unifyStyle } from './unifyStyle';
