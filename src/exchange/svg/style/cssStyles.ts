/** A CSS declaration. */
export interface CssStyle {
  name: string;
  value: string;
}

/**
 * The origin is present only when a turn names its own centre, so callers write a second
 * declaration in that case alone.
 */
export interface TransformResult {
  transform: string;
  transformOrigin?: string;
}

const lengths = new Set([
  ...['font-size', 'line-height', 'letter-spacing', 'word-spacing', 'text-indent', 'border-width', 'stroke-width'],
  ...['margin', 'padding', 'width', 'height'],
]);

/** Lengths without a unit are pixels, which CSS wants to be told. */
export const addUnitIfNeeded = (name: string, value: string): string =>
  /[a-z%]$/i.test(value) || value === '0' || !lengths.has(name) ? value : `${value}px`;

/**
 * Matches a turn with three arguments separated by commas, such as "rotate(30, 10, 20)", which
 * becomes "rotate(30deg)" with the origin "10px 20px". CSS rotate() takes no centre, hence the
 * split.
 */
const turnAbout = /rotate\s*\(([\d.-]+)\s*,\s*([\d.-]+)\s*,\s*([\d.-]+)\s*\)/g;

/** Angles without a unit are degrees; the centre of a turn stands beside the transform. */
export function addTransformUnits(text: string): TransformResult {
  // Set from inside the replace callback below, so it has its value only after the replacement has
  // run. The second replacement leaves finished turns alone, because "deg" does not fit its
  // pattern for a bare number.
  let transformOrigin: string | undefined;
  const transform = text
    .replace(turnAbout, (_match, angle, x, y) => {
      transformOrigin = `${x}px ${y}px`;
      return `rotate(${angle}deg)`;
    })
    .replace(/(rotate|skewX|skewY)\s*\(([\d.-]+)\)/g, '$1($2deg)');
  return transformOrigin ? { transform, transformOrigin } : { transform };
}

/**
 * Words such as "bold" are no numbers and pass unchanged. Numbers fall into three steps: 300
 * becomes lighter, 650 normal and 700 bold.
 */
function toFontWeight(value: string): string {
  const weight = Number.parseInt(value, 10);
  if (Number.isNaN(weight)) return value;
  if (weight < 400) return 'lighter';
  return weight >= 700 ? 'bold' : 'normal';
}

const textAligns: Record<string, string> = { middle: 'center', end: 'right' };

const verticalAligns: Record<string, string> = {
  hanging: 'top',
  'text-before-edge': 'top',
  middle: 'middle',
  central: 'middle',
  'text-after-edge': 'bottom',
  ideographic: 'bottom',
};

/**
 * Asks for own keys only, so that a value such as "constructor" gets the fallback and not
 * something inherited from Object.prototype.
 */
const lookUp = (table: Record<string, string>, key: string, other: string): string =>
  Object.hasOwn(table, key) ? table[key] : other;

/** A number from 0 to 1, which drawings may tell in percent. */
export const readOpacity = (value = '1'): number => Number.parseFloat(value) / (value.trim().endsWith('%') ? 100 : 1);

/**
 * An unreadable value gives no declaration at all, while "50%" gives 0.5. `fill-opacity` comes
 * through here too and takes the name `opacity`, which is why getHtmlStyles multiplies values of
 * that name.
 */
const toOpacity = (value: string): CssStyle[] => {
  const opacity = readOpacity(value);
  return Number.isNaN(opacity) ? [] : [{ name: 'opacity', value: String(opacity) }];
};

const toVerticalAlign = (value: string): CssStyle[] => [
  { name: 'vertical-align', value: lookUp(verticalAligns, value, 'baseline') },
];

/** Properties that CSS has under another name or with other values. */
const properties: Record<string, (value: string) => CssStyle[]> = {
  'font-weight': value => [{ name: 'font-weight', value: toFontWeight(value) }],
  'text-anchor': value => [{ name: 'text-align', value: lookUp(textAligns, value, 'left') }],
  // The colour of letters is their fill in SVG but `color` in CSS, which has no "none";
  // transparent stands in for it.
  fill: value => [{ name: 'color', value: value === 'none' ? 'transparent' : value }],
  opacity: toOpacity,
  'fill-opacity': toOpacity,
  'baseline-shift': value => [{ name: 'vertical-align', value }],
  'dominant-baseline': toVerticalAlign,
  'alignment-baseline': toVerticalAlign,
  transform(value) {
    const { transform, transformOrigin } = addTransformUnits(value);
    const declaration = { name: 'transform', value: transform };
    return transformOrigin ? [declaration, { name: 'transform-origin', value: transformOrigin }] : [declaration];
  },
  // "none" has to switch off the whole border, since it is no colour that `border-color` would
  // accept.
  stroke: value => [value === 'none' ? { name: 'border', value } : { name: 'border-color', value }],
  'stroke-width': value => [{ name: 'border-width', value: addUnitIfNeeded('stroke-width', value) }],
};

export const convertSvgStyleToCssStyle = (name: string, value: string): CssStyle[] =>
  Object.hasOwn(properties, name) ? properties[name](value) : [{ name, value: addUnitIfNeeded(name, value) }];
