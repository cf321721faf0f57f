/** A colour of the board as one of a style. */
export const colorNum2Hex = (color: unknown): string => {
  const number = Number(color);
  // A missing colour becomes NaN here and so "none", as do fractions and negative numbers.
  if (!Number.isInteger(number) || number < 0) return 'none';
  // Keeps the lower 24 bits and fills up with zeros: 255 is "ff" and becomes "#0000ff".
  return `#${(number & 0xffffff).toString(16).padStart(6, '0')}`;
};

/**
 * Undefined means that the value is of no use; the key is then left out, and a default can still
 * apply.
 */
type Read = (value: unknown) => string | number | undefined;

const color: Read = value => {
  if (typeof value === 'number') return colorNum2Hex(value);
  return typeof value === 'string' && /^#[\da-f]{3,8}$/i.test(value) ? value : undefined;
};
/**
 * Number turns both an empty text and null into 0, so they are ruled out first.
 */
const number: Read = value =>
  value !== '' && value !== null && Number.isFinite(Number(value)) ? Number(value) : undefined;
/**
 * Opacity is a share on the board and a percentage in a style: 0.25 gives 25.
 */
const percent: Read = value => {
  const share = number(value);
  return share === undefined ? undefined : Math.round(Number(share) * 100);
};
/**
 * A semicolon would end the entry early. "OpenSans" becomes "Open Sans".
 */
const font: Read = value =>
  typeof value === 'string' ? value.replace(/[;"']/g, '').replace(/([a-z])([A-Z])/g, '$1 $2') : undefined;
/**
 * Keys are compared as text, so 0 and "0" find the same entry.
 */
const choice =
  (values: Readonly<Record<string, string | number>>): Read =>
  value =>
    Object.hasOwn(values, String(value)) ? values[String(value)] : undefined;

/**
 * An end that isn't in the table still gets an arrowhead, "classic"; just 0 and "none" leave it
 * bare.
 */
const arrow: Read = value => {
  if (value === 0 || value === 'none') return 'none';
  return choice({ oval: 'oval', filled_triangle: 'block', arrow: 'open', diamond: 'diamond' })(value) ?? 'classic';
};

/** The fields of a style, in short and in full, with the style key that each of them sets. */
const styleFields: readonly (readonly [fields: string, key: string, read: Read])[] = [
  ['bc sbc backgroundColor fillColor', 'fillColor', color],
  ['bco backgroundOpacity fillOpacity', 'fillOpacity', percent],
  ['brc lc borderColor lineColor strokeColor', 'strokeColor', color],
  ['bro borderOpacity', 'strokeOpacity', percent],
  ['brw t borderWidth lineThickness strokeWidth', 'strokeWidth', number],
  ['brs ls borderStyle lineStyle strokeStyle', 'dashed', choice({ 0: 1, 1: 1, dashed: 1, dotted: 1 })],
  ['brs ls borderStyle lineStyle strokeStyle', 'dashPattern', choice({ 0: '1 3', dotted: '1 3' })],
  ['tc textColor color', 'fontColor', color],
  ['fs fontSize', 'fontSize', number],
  ['ffn fontFamily', 'fontFamily', font],
  [
    'ta textAlign',
    'align',
    choice({ l: 'left', c: 'center', r: 'right', left: 'left', center: 'center', right: 'right' }),
  ],
  [
    'tav textAlignVertical',
    'verticalAlign',
    choice({ t: 'top', m: 'middle', b: 'bottom', top: 'top', middle: 'middle', bottom: 'bottom' }),
  ],
  ['a_start lineStartStyle startStrokeCap', 'startArrow', arrow],
  ['a_end lineEndStyle endStrokeCap', 'endArrow', arrow],
  ['lt lineType', 'edgeStyle', choice({ 1: 'orthogonalEdgeStyle', elbowed: 'orthogonalEdgeStyle' })],
  ['lt lineType', 'curved', choice({ 2: 1, curved: 1 })],
];

export type Styles = Map<string, string | number>;

/** The style keys that a widget or a line sets itself. */
export function parseStyles(record: { style?: unknown }): Styles {
  const styles: Styles = new Map();
  // Damaged JSON throws here, and the importer then leaves out the whole widget or line.
  const style = typeof record.style === 'string' ? JSON.parse(record.style) : record.style;
  if (typeof style !== 'object' || style === null) return styles;
  for (const [fields, key, read] of styleFields) {
    // The first name that the style has decides, even if its value turns out unusable; the later
    // names aren't tried then.
    const field = fields.split(' ').find(name => Object.hasOwn(style, name));
    const value = field && read(style[field]);
    if (value !== undefined && value !== '') styles.set(key, value);
  }
  return styles;
}

/** Adds the keys that the style doesn't have yet. */
export function buildStyleString(style: string, styles: Styles): string {
  // What the style already sets wins. The semicolon put in front lets its first key be found like
  // the others, and only whole keys match.
  const missing = [...styles].filter(([key]) => !`;${style}`.includes(`;${key}=`));
  // Entries are appended directly, so a style that isn't empty has to end in a semicolon.
  return style + missing.map(([key, value]) => `${key}=${value};`).join('');
}
