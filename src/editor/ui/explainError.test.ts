/*
 * Checks which text explainError picks for errors of the browser, of its engine and of services.
 */
import { expect, it } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { explainError } from './explainError';

// A TypeError can mean a failed download or a fault in code, and only its message tells which.
it.each<[error: unknown, key: string]>([
  [new DOMException('', 'QuotaExceededError'), 'storageFull'],
  [new TypeError('Failed to fetch'), 'notInOffline'],
  [new TypeError('Failed to fetch dynamically imported module: /js/a.js'), 'notInOffline'],
  [new TypeError('a is not a function'), 'unknownError'],
  [{ code: 404, message: 'File not found: 1a2b' }, 'fileNotFound'],
  [{ code: 503, message: 'Backend Error' }, 'serviceUnavailableOrBlocked'],
])('tells the reason of %o', (error, key) => {
  expect(explainError(error)).toBe(qzResources.get(key));
});
