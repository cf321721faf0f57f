/*
 * Translates single SVG style properties into entries of a cell's style. A table maps a property
 * to its converter, and one property may give several entries or none; transforms are handed on to
 * convertTransform. Properties outside the table give an empty list, so callers can flatten the
 * results without a check.
 */
import { convertTransform } from './transforms';

/** An entry of a cell's style. */
export interface KestleStyle {
  name: string;
  value: string | number;
}

type Convert = (value: string) => KestleStyle[];

/** References to gradients and patterns are no colours that cells know. */
const toColor =
  (name: string, key: string): Convert =>
  value =>
    value.includes('url(')
      ? [{ name, value }]
      : [
          { name, value },
          { name: key, value },
        ];

/**
 * parseFloat ignores a unit behind the number, so "2px" gives 2. The factor turns shares into
 * percent: an opacity of 0.5 becomes 50. Unreadable text gives no entry.
 */
const toNumber =
  (name: string, factor = 1): Convert =>
  value => {
    const number = Number.parseFloat(value);
    return Number.isNaN(number) ? [] : [{ name, value: number * factor }];
  };

/** What cells can show of each property. */
const properties: Record<string, Convert> = {
  transform: convertTransform,
  'vertical-align': value => [{ name: 'verticalAlign', value }],
  fill: toColor('fill', 'fillColor'),
  stroke: toColor('stroke', 'strokeColor'),
  'stroke-width': toNumber('strokeWidth'),
  'stroke-dasharray': value =>
    /\d/.test(value)
      ? [
          { name: 'dashed', value: 1 },
          { name: 'fixDash', value: 1 },
          { name: 'dashPattern', value: value.replace(/[\s,]+/g, ' ').trim() },
        ]
      : [],
  opacity: toNumber('opacity', 100),
  'fill-opacity': toNumber('fillOpacity', 100),
  'stroke-opacity': toNumber('strokeOpacity', 100),
};

export const convertSvgStyleToKestleStyle = (name: string, value: string): KestleStyle[] =>
  Object.hasOwn(properties, name) ? properties[name](value) : [];
