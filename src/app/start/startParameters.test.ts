import { expect, test } from 'vitest';
import { readParameters } from './startParameters';

test('parameters in the hash are texts, as in a query', () => {
  const hash = `#P${encodeURIComponent(JSON.stringify({ client: 1, tags: {}, edit: '_blank' }))}`;
  expect(readParameters('?client=0&lang=en', hash)).toMatchObject({ client: '1', tags: '{}', edit: '_blank' });
  expect(readParameters('?client=1', '#Pdamaged').client).toBe('1');
});
