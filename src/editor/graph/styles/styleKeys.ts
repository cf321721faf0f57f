/**
 * Style keys by what takes part when looks pass between cells: when new cells follow the user's latest choices, when
 * a style is copied, and when a shape is replaced.
 */

export const textStyles = [
  'fontFamily',
  'fontSource',
  'fontSize',
  'fontColor',
  'fontStyle',
  'textOpacity',
  'textShadow',
];

export const edgeStyles = [
  'edgeStyle',
  'elbow',
  'curved',
  'jettySize',
  'orthogonalLoop',
  'jumpStyle',
  'jumpSize',
  'startArrow',
  'startFill',
  'startSize',
  'endArrow',
  'endFill',
  'endSize',
  'sourcePerimeterSpacing',
  'targetPerimeterSpacing',
  'flowAnimation',
  'flowAnimationDuration',
  'flowAnimationTimingFunction',
  'flowAnimationDirection',
];

const fillStyles = ['fillColor', 'fillOpacity', 'gradientColor', 'gradientDirection'];
export const sketchStyles = [
  'comic',
  'sketch',
  'fillWeight',
  'hachureGap',
  'hachureAngle',
  'jiggle',
  'disableMultiStroke',
  'disableMultiStrokeFill',
  'fillStyle',
  'curveFitting',
  'simplification',
  'comicStyle',
];

/** Where a text stands in its shape. The distances belong to the sides that it leans against. */
export const alignmentStyles = [
  'align',
  'verticalAlign',
  'spacing',
  'spacingTop',
  'spacingLeft',
  'spacingBottom',
  'spacingRight',
];

export const cellStyles = [
  ...textStyles,
  ...fillStyles,
  ...sketchStyles,
  ...edgeStyles,
  'strokeColor',
  'strokeWidth',
  'strokeOpacity',
  'dashed',
  'dashPattern',
  'fixDash',
  'opacity',
  'rounded',
  'arcSize',
  'absoluteArcSize',
  'shadow',
  'shadowColor',
  'shadowOpacity',
  'shadowOffsetX',
  'shadowOffsetY',
  'shadowBlur',
  'glass',
  ...alignmentStyles,
  'labelBackgroundColor',
  'labelBorderColor',
];

/** A cell that sets one key of a group keeps its own values for all of them: they were chosen to suit each other. */
export const cellStyleGroups = [
  // Text has to stay readable on its fill.
  [...fillStyles, 'fontColor'],
  sketchStyles,
  ['fontFamily', 'fontSource'],
  alignmentStyles,
  ['dashed', 'dashPattern', 'fixDash'],
  ['rounded', 'arcSize', 'absoluteArcSize'],
  ['startArrow', 'startFill', 'startSize'],
  ['endArrow', 'endFill', 'endSize'],
  ['edgeStyle', 'elbow', 'curved'],
  ['shadow', 'shadowColor', 'shadowOpacity', 'shadowOffsetX', 'shadowOffsetY', 'shadowBlur'],
];
