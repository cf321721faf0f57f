/*
 * Checks that runs of commas and blanks leave no empty tags.
 */
import { expect, test } from 'vitest';
import { readTypedTags } from './typedTags';

test('commas between typed tags belong to none of them', () => {
  expect(readTypedTags(' urgent, paid,late  ,done ')).toEqual(['urgent', 'paid', 'late', 'done']);
});
