import { expect, it } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { explainError } from './explainError';

it.each<[error: unknown, key: string]>([
  [new DOMException('', 'QuotaExceededError'), 'storageFull'],
  [new TypeError('Failed to fetch'), 'notInOffline'],
  [new TypeError('Failed to fetch dynamically imported module: /js/a.js'), 'notInOffline'],
  [new TypeError('a is not a function'), 'unknownError'],
])('tells the reason of %o', (error, key) => {
  expect(explainError(error)).toBe(qzResources.get(key));
});
