import { expect, test } from 'vitest';
import { BoxIndex } from './BoxIndex';
import { qzRectangle } from './qzRectangle';

test.each([1, 9])('finds what is left after %i of ten things have gone at once', count => {
  const index = new BoxIndex<{ box: qzRectangle }>();
  // The first one covers so many squares that all searches look at it
  const things = Array.from({ length: 10 }, (_, i) => ({
    box: new qzRectangle(1000 * i, 0, i === 0 ? 10_000 : 900, 50),
  }));
  for (const thing of things) index.add(thing);
  index.deleteAll(things.slice(0, count));
  expect([...index.find(new qzRectangle(0, 0, 10_000, 50))]).toEqual(things.slice(count));
});
