/*
 * Checks the English names that nameColor gives to plain, light and dark colours, written as hex
 * digits or as rgb().
 */
import { beforeEach, expect, test } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { texts } from '../../texts';
import { nameColor } from './nameColor';

beforeEach(() => {
  // Names come from these resources, so each key gets the second entry of its text.
  qzResources.resources = Object.fromEntries(Object.entries(texts).map(([key, [, english]]) => [key, english]));
});

test.each([
  ['#ffffff', 'White'],
  ['rgb(0, 0, 0)', 'Black'],
  ['#f4f6f8', 'Light grey'],
  ['#1f2933', 'Dark grey'],
  ['#ff0010', 'Red'],
  ['#a8541a', 'Dark orange'],
  ['#d5efda', 'Light green'],
  ['#4285e0', 'Blue'],
  ['#db5c9c', 'Pink'],
])('%s is called %s', (color, name) => {
  expect(nameColor(color)).toBe(name);
});
