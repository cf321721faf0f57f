import { EventEmitter } from 'node:events';
import { expect, it, vi } from 'vitest';
import type { Session } from './debuggingPipe';
import { ORIGIN, servePages } from './pageServer';

it('answers for addresses out of documents that lead nowhere', async () => {
  const post = vi.fn();
  const browser = Object.assign(new EventEmitter(), { send: async () => {}, post });
  await servePages(browser as unknown as Session, import.meta.dirname);
  for (const address of ['%E0.png', '..%2Fmain%2Findex.ts']) {
    browser.emit('Fetch.requestPaused', { requestId: address, request: { url: `${ORIGIN}/${address}` } });
    const answer = { requestId: address, responseCode: 404 };
    await vi.waitFor(() => expect(post).toHaveBeenLastCalledWith('Fetch.fulfillRequest', answer));
  }
});
