import { qzGeometry } from '../../core/model/qzGeometry';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { rememberForTexts } from '../../core/util/rememberForTexts';
import { formatAlike } from '../graph/labels/sharedFormats';
import { cellStyleGroups, cellStyles } from '../graph/styles/styleKeys';
import { getNamedValue } from '../graph/styles/theme';

/**
 * What comes out when two people have changed the same thing of one cell, each in another respect: one its colour, the other
 * its font.
 */

/** Which version stays where both have changed the same in different ways: the own one, unless something else is said. */
export interface Preference<T> {
  prefersTheirs?: boolean;
  /**
   * The state from which an undo leads to the own one. What this undo is about becomes what it was, also where others have
   * done the same as the user. All else stays as they have it.
   */
  undone?: T;
}

type Fields = Map<string, string>;
type Field = string | undefined;

interface Rules {
  /** Combines what both have changed of a field; null where only one of them can stay. */
  combine?(name: string, before: Field, mine: Field, other: Field): string | null;
  /** Fields that were chosen to suit each other: where only one can stay, so do all of the same group. */
  getGroup(name: string): string;
}

function combineFields(
  [base, own, theirs]: Fields[],
  { prefersTheirs, undone }: Preference<Fields>,
  { combine, getGroup }: Rules,
): Fields {
  const isUndone = (name: string): boolean => !!undone && undone.get(name) !== own.get(name);
  const combineField = (name: string): Field | null => {
    const [before, mine, other] = [base.get(name), own.get(name), theirs.get(name)];
    if (other === before || other === mine) return mine;
    if (isUndone(name) && other === undone!.get(name)) return mine;
    return mine === before ? other : (combine?.(name, before, mine, other) ?? null);
  };
  const names = new Set([...own.keys(), ...base.keys(), ...theirs.keys()]);
  const combined = Array.from(names, (name): [string, Field | null] => [name, combineField(name)]);
  const contested = new Set(combined.filter(([, field]) => field === null).map(([name]) => getGroup(name)));
  const kept = new Set(undone ? [...names].filter(isUndone).map(getGroup) : prefersTheirs ? [] : contested);
  const result: Fields = new Map();
  for (const [name, both] of combined) {
    const group = getGroup(name);
    const field = contested.has(group) ? (kept.has(group) ? own : theirs).get(name) : both;
    if (field != null) result.set(name, field);
  }
  return result;
}

/** The name of a style, which stands before all keys, has an empty one. */
const NAME = '';

function readStyle(style: string | null): Fields {
  const parts = (style ?? '').split(';').filter(part => part !== '');
  return new Map(parts.map((part, i) => [i === 0 && !part.includes('=') ? NAME : part.split('=', 1)[0], part]));
}

/** What isn't about colours, texts and lines makes up the shape. */
const styleGroups = new Map([
  ...cellStyles.map((key): [string, string] => [key, key]),
  ...cellStyleGroups.flatMap(keys => keys.map((key): [string, string] => [key, keys[0]])),
]);
const getStyleGroup = (key: string): string => styleGroups.get(key) ?? 'shape';

/** What the styles that a cell names say about its font. */
const getNamedFontStyle = (style: Fields): number =>
  Math.max(0, ...[...style.values()].map(part => Number(getNamedValue(part, 'fontStyle') ?? 0)));

/** Bold, italic and the like share a number, but each is a respect of its own. */
function combineFontFlags([base, own, theirs, undone = own]: number[]): number {
  const both = base ^ ((own ^ base) | (theirs ^ base));
  const takenBack = (own ^ undone) & ~(theirs ^ undone);
  return (both & ~takenBack) | (own & takenBack);
}

/** Thousands of cells that both have changed share few styles. */
const combineStyleTexts = rememberForTexts(texts => {
  const [prefersTheirs, ...versions] = texts.split('\0').map(readStyle);
  const [base, own, , undone] = versions;
  const preference = versions.length > 3 ? { undone } : { prefersTheirs: prefersTheirs.size > 0 };
  const fields = combineFields(versions, preference, { getGroup: getStyleGroup });
  if (versions.some(version => version.has('fontStyle'))) {
    const usual = getNamedFontStyle(base);
    const flags = combineFontFlags(versions.map(version => Number(version.get('fontStyle')?.split('=')[1] ?? usual)));
    if (flags === usual && !own.has('fontStyle')) fields.delete('fontStyle');
    else fields.set('fontStyle', `fontStyle=${flags}`);
  }
  const isName = ([key]: [string, string]): number => Number(key === NAME);
  const parts = [...fields].sort((a, b) => isName(b) - isName(a));
  return parts.map(([, part]) => `${part};`).join('');
});

export function combineStyles(
  base: string | null,
  own: string | null,
  theirs: string | null,
  { prefersTheirs, undone = own }: Preference<string | null> = {},
): string | null {
  if (own === base && undone === own) return theirs;
  if (theirs === base || theirs === own) return own;
  const versions = [base, own, theirs, ...(undone === own ? [] : [undone])];
  return combineStyleTexts([prefersTheirs ? 'theirs' : '', ...versions.map(version => version ?? '')].join('\0'));
}

/** Stands for what an element is and holds: cells that have only a text have none. */
const CONTENT = '';

const isElement = (value: unknown): value is Element => qzUtils.isNode(value);

function readValue(value: unknown): Fields {
  if (!isElement(value)) return new Map(value == null ? [] : [['label', String(value)]]);
  const attributes = [...value.attributes].map(({ name, value }): [string, string] => [name, value]);
  return new Map([...attributes, [CONTENT, value.nodeName + value.innerHTML]]);
}

/** A text stays where the user has emptied the label, and has the format that one gave it while the other wrote. */
function combineLabels(before = '', mine = '', other = ''): string | null {
  if (mine === '') return other;
  return formatAlike(before, mine, other) ?? formatAlike(before, other, mine);
}

/** Values are texts, or elements that have further data of the cell, such as its link. */
export function combineValues(
  base: unknown,
  own: unknown,
  theirs: unknown,
  { prefersTheirs, undone }: Preference<unknown> = {},
): unknown {
  const preference = undone === undefined ? { prefersTheirs } : { undone: readValue(undone) };
  const fields = combineFields([base, own, theirs].map(readValue), preference, {
    combine: (name, ...fields) => (name === 'label' ? combineLabels(...fields) : null),
    getGroup: name => name,
  });
  const content = fields.get(CONTENT);
  if (content === undefined) return fields.get('label') ?? null;
  const origin = [own, theirs].find(value => readValue(value).get(CONTENT) === content) as Element;
  const value = origin.cloneNode(true) as Element;
  for (const name of value.getAttributeNames()) if (!fields.has(name)) value.removeAttribute(name);
  for (const [name, text] of fields) if (name !== CONTENT) value.setAttribute(name, text);
  return value;
}

type Aspect = (keyof qzGeometry)[];

const otherAspects: Aspect[] = [['points'], ['sourcePoint'], ['targetPoint'], ['offset'], ['alternateBounds']];

/** What of a geometry belongs together. */
const aspects: Aspect[] = [['x', 'y', 'relative'], ['width', 'height'], ...otherAspects];

/** One has made a row or a lane higher, while another has widened all. */
const aspectsOfParts: Aspect[] = [['x', 'y', 'relative'], ['width'], ['height'], ...otherAspects];

/** Most have no points and the like: numbers are compared at once. */
const isAlike = (a: qzGeometry, b: qzGeometry, aspect: Aspect): boolean =>
  aspect.every(name => a[name] === b[name] || (!!a[name] && JSON.stringify(a[name]) === JSON.stringify(b[name])));

/**
 * A table whose rows take more or less room than before: by so much for the user, and by so much for the others. It gets as
 * much higher or lower by both, while a size that they have chosen is one of two as anywhere.
 */
export function combineWithRows(
  [ownRows, theirRows]: number[],
  base: qzGeometry,
  own: qzGeometry,
  theirs: qzGeometry,
  preference?: Preference<qzGeometry>,
): qzGeometry {
  const add = (geometry: qzGeometry, rows: number): qzGeometry =>
    Object.assign(geometry.clone(), { height: Math.max(0, geometry.height + rows) });
  const combined = combineParts(base, add(own, -ownRows), add(theirs, -theirRows), preference);
  return add(combined, ownRows + theirRows);
}

type CombineGeometries = (
  base: qzGeometry,
  own: qzGeometry,
  theirs: qzGeometry,
  preference?: Preference<qzGeometry>,
) => qzGeometry;

export const combineGeometries: CombineGeometries = (...versions) => combineAspects(aspects, ...versions);
/** The size of a table's cell without those that it covers. */
const getOwnSize = ({ alternateBounds }: qzGeometry): qzGeometry | null =>
  alternateBounds && new qzGeometry(0, 0, alternateBounds.width, alternateBounds.height);

/** For what a layout places, such as rows and lanes, and for what has its size from these. */
export const combineParts: CombineGeometries = (base, own, theirs, { prefersTheirs, undone } = {}) => {
  const combine = (versions: qzGeometry[], former = undone): qzGeometry =>
    combineAspects(aspectsOfParts, versions[0], versions[1], versions[2], { prefersTheirs, undone: former });
  const result = combine([base, own, theirs]);
  const sizes = [base, own, theirs].map(getOwnSize).filter(size => size !== null);
  if (sizes.length < 3) return result;
  const { width, height } = combine(sizes, (undone && getOwnSize(undone)) ?? undefined);
  const { x, y } = own.alternateBounds!;
  return Object.assign(result.clone(), { alternateBounds: new qzRectangle(x, y, width, height) });
};

function combineAspects(
  aspects: Aspect[],
  base: qzGeometry,
  own: qzGeometry,
  theirs: qzGeometry,
  { prefersTheirs, undone }: Preference<qzGeometry> = {},
): qzGeometry {
  let result = own;
  for (const aspect of aspects) {
    if (isAlike(theirs, base, aspect) || isAlike(theirs, own, aspect)) continue;
    const isUndone = !!undone && !isAlike(undone, own, aspect);
    if (isUndone && isAlike(undone, theirs, aspect)) continue;
    const isPreferred = undone ? !isUndone : prefersTheirs;
    if (!isPreferred && !isAlike(own, base, aspect)) continue;
    if (result === own) result = own.clone();
    for (const name of aspect) Object.assign(result, { [name]: theirs[name] });
  }
  return result;
}
