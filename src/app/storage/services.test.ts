/*
 * Checks which storage services a window may use, by stubbing the globals that `isServiceOn` reads
 * and listing the clients that remain.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { readParameters } from '../start/startParameters';
import { isServiceOn, storageServices } from './services';

const listOn = (): string[] =>
  storageServices.filter(service => isServiceOn({ ...service, loadClient: vi.fn() })).map(({ client }) => client);

// Removes the stubbed parameters, settings and desktop flag, so that a later test starts without
// them.
afterEach(() => {
  vi.unstubAllGlobals();
});

it('only a deployment switches services on, never an address', () => {
  const outside = (): string[] => listOn().filter(client => client !== 'holdBay');
  vi.stubGlobal('urlParams', readParameters('?gapi=1&tr=1', ''));
  expect(outside()).toEqual([]);
  vi.stubGlobal('CORVANE_CONFIG', { parameters: { gapi: '1', tr: '1' } });
  vi.stubGlobal('urlParams', readParameters('', ''));
  expect(outside()).toEqual(['drive', 'trello']);
  vi.stubGlobal('qzIsElectron', true);
  expect(listOn()).toEqual([]);
});
