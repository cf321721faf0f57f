/*
 * Exercises calls in both directions between editor and host, reading from `sent` what would have
 * been posted. Outgoing calls are queued until the channel opens, and their callbacks are found
 * again by `callbackId`. Incoming calls are looked up by name, then checked for their origin, and
 * answered with either `resp` or `error`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { hostChannel } from './hostChannel';

let app: App;
let sent: any[];
beforeEach(() => {
  app = openApplication();
  sent = [];
  vi.spyOn(hostChannel, 'post').mockImplementation(message => void sent.push(JSON.parse(message)));
  // The prototype's arrays are shared, so without fresh ones ids would go on from an earlier test
  // instead of starting at 0.
  Object.assign(app, { remoteWin: null, remoteInvokeQueue: [], remoteInvokeCallbacks: [] });
});
afterEach(() => {
  vi.restoreAllMocks();
  app.destroy();
});

test('calls wait for the host, and each takes one answer', () => {
  const answers: unknown[][] = [];
  for (const name of ['first', 'second'])
    app.remoteInvoke(name, [], null, (...values) => answers.push(values), vi.fn());
  expect(sent).toEqual([]);
  app.openRemoteChannel();
  expect(sent.map(call => [call.funtionName, call.msgMarkers.callbackId])).toEqual([
    ['first', 0],
    ['second', 1],
  ]);
  const answer = { event: 'remoteInvokeResponse', msgMarkers: { callbackId: 1 }, resp: [1, 2] } as const;
  app.handleRemoteInvokeResponse({ ...answer, resp: [1, 2] });
  expect(answers).toEqual([[1, 2]]);
  // The first answer has emptied slot 1, though the slot itself stays so that later ids don't
  // shift.
  expect(() => app.handleRemoteInvokeResponse({ ...answer, resp: [3] })).toThrow('No callback for 1');
});

test('hosts are told why a conversion has failed', () => {
  // An `Error` turns into `{}` as JSON, so its message has to be copied into the answer.
  vi.spyOn(app, 'importGraphML').mockImplementation((_text, _done, fail) => fail?.(new Error('No graph')));
  const call = { event: 'remoteInvoke', funtionName: 'importGraphML', functionArgs: [''] } as const;
  app.handleRemoteInvoke({ ...call, functionArgs: [''] }, 'https://example.com');
  expect(sent.at(-1).error.errResp).toEqual({ message: 'No graph' });
});

test('hosts call only what is listed, from where it is allowed', () => {
  app.remoteInvokableFns = { getServiceName: { isAsync: false, allowedDomains: ['example.com'] } };
  const call = (funtionName: string, origin: string): unknown => {
    app.handleRemoteInvoke({ event: 'remoteInvoke', funtionName, msgMarkers: { callbackId: 5 } }, origin);
    const { resp, error } = sent.at(-1);
    return resp ?? error.errResp;
  };
  expect(call('getServiceName', 'https://example.com')).toEqual(['Kestle']);
  for (const origin of ['http://example.com', 'https://example.com:8080', 'https://evil-example.com']) {
    expect(call('getServiceName', origin)).toBe('Invalid Call: getServiceName is not allowed.');
  }
  // Every object inherits `constructor`, and `destroy` is a method of the application; neither is
  // an own key of the list, which is what counts.
  for (const name of ['constructor', 'destroy']) {
    expect(call(name, 'https://example.com')).toBe(`Invalid Call: ${name} is not found.`);
  }
});
