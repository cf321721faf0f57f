import type { qzGeometry } from '../../core/model/qzGeometry';
import { qzUtils } from '../../core/util/qzUtils';

/**
 * What comes out when two people have changed the same thing of one cell, each in another respect: one its colour, the other
 * its font. Where both have changed the same in different ways, the result is null, or has the own one if `keepsOwn` is set.
 */

type Fields = Map<string, string>;

function combineFields(base: Fields, own: Fields, theirs: Fields, keepsOwn: boolean): Fields | null {
  const result = new Map(own);
  for (const name of new Set([...base.keys(), ...theirs.keys()])) {
    const [before, mine, other] = [base.get(name), own.get(name), theirs.get(name)];
    if (other === before || other === mine) continue;
    if (mine !== before) {
      if (keepsOwn) continue;
      return null;
    }
    if (other === undefined) result.delete(name);
    else result.set(name, other);
  }
  return result;
}

/** The name of a shape, which stands before all keys, has an empty one. */
function readStyle(style: string | null): Fields {
  const parts = (style ?? '').split(';').filter(part => part !== '');
  return new Map(parts.map((part, i) => [i === 0 && !part.includes('=') ? '' : part.split('=', 1)[0], part]));
}

export function combineStyles(
  base: string | null,
  own: string | null,
  theirs: string | null,
  keepsOwn = false,
): string | null {
  if (own === base) return theirs;
  const fields = combineFields(readStyle(base), readStyle(own), readStyle(theirs), keepsOwn);
  if (!fields) return null;
  const isName = ([key]: [string, string]): number => Number(key === '');
  const parts = [...fields].sort((a, b) => isName(b) - isName(a));
  return parts.map(([, part]) => `${part};`).join('');
}

/** Stands for what an element is and holds: cells that have only a text have none. */
const CONTENT = '';

const isElement = (value: unknown): value is Element => qzUtils.isNode(value);

function readValue(value: unknown): Fields {
  if (!isElement(value)) return new Map(value == null ? [] : [['label', String(value)]]);
  const attributes = [...value.attributes].map(({ name, value }): [string, string] => [name, value]);
  return new Map([...attributes, [CONTENT, value.nodeName + value.innerHTML]]);
}

/** Values are texts, or elements that have further data of the cell, such as its link. */
export function combineValues(base: unknown, own: unknown, theirs: unknown, keepsOwn = false): unknown {
  const fields = combineFields(readValue(base), readValue(own), readValue(theirs), keepsOwn);
  if (!fields) return null;
  const content = fields.get(CONTENT);
  if (content === undefined) return fields.get('label') ?? null;
  const origin = [own, theirs].find(value => readValue(value).get(CONTENT) === content) as Element;
  const value = origin.cloneNode(true) as Element;
  for (const name of value.getAttributeNames()) if (!fields.has(name)) value.removeAttribute(name);
  for (const [name, text] of fields) if (name !== CONTENT) value.setAttribute(name, text);
  return value;
}

/** What of a geometry belongs together. */
const aspects: (keyof qzGeometry)[][] = [
  ['x', 'y', 'relative'],
  ['width', 'height'],
  ['points'],
  ['sourcePoint'],
  ['targetPoint'],
  ['offset'],
  ['alternateBounds'],
];

/** Most have no points and the like: numbers are compared at once. */
const isAlike = (a: qzGeometry, b: qzGeometry, aspect: (keyof qzGeometry)[]): boolean =>
  aspect.every(name => a[name] === b[name] || (!!a[name] && JSON.stringify(a[name]) === JSON.stringify(b[name])));

export function combineGeometries(
  base: qzGeometry,
  own: qzGeometry,
  theirs: qzGeometry,
  keepsOwn = false,
): qzGeometry | null {
  let result = own;
  for (const aspect of aspects) {
    if (isAlike(theirs, base, aspect) || isAlike(theirs, own, aspect)) continue;
    if (!isAlike(own, base, aspect)) {
      if (keepsOwn) continue;
      return null;
    }
    if (result === own) result = own.clone();
    for (const name of aspect) Object.assign(result, { [name]: theirs[name] });
  }
  return result;
}
