import { once } from 'node:events';
import fs from 'node:fs';
import http from 'node:http';
import os from 'node:os';
import path from 'node:path';
import { expect, it } from 'vitest';
import { offerOnce, startPageServer } from './pageServer';

it('serves what lies in the folder, under its own name only, and answers for any address', async () => {
  const parent = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-pages-'));
  fs.mkdirSync(path.join(parent, 'pages'));
  fs.writeFileSync(path.join(parent, 'pages', 'a.txt'), 'page');
  fs.writeFileSync(path.join(parent, 'secret.txt'), 'secret');
  fs.mkdirSync(path.join(parent, 'pages', 'js'));
  for (const name of ['app.a1b2-_d4.js', 'vsdx-importer.js']) fs.writeFileSync(path.join(parent, 'pages/js', name), '');
  const [flag] = await startPageServer(path.join(parent, 'pages'));
  // The system picks the port, so it is read from the digits that end the flag.
  const port = Number(/:(\d+)$/.exec(flag)![1]);
  const get = async (address: string, headers: Record<string, string>): Promise<http.IncomingMessage> => {
    const [response] = await once(http.get({ port, host: '127.0.0.1', path: address, headers }), 'response');
    // Discards the body, as an unread one would hold its connection open.
    response.resume();
    return response;
  };
  const host = 'editor.localhost';
  const { statusCode, headers } = await get('/a.txt?version=1', { host });
  expect(statusCode).toBe(200);
  expect((await get('/a.txt', { host, 'if-none-match': headers.etag! })).statusCode).toBe(304);
  const lifetimes = { 'app.a1b2-_d4.js': 'max-age=31536000, immutable', 'vsdx-importer.js': 'no-cache' };
  for (const [name, lifetime] of Object.entries(lifetimes)) {
    expect((await get(`/js/${name}`, { host })).headers['cache-control'], name).toBe(lifetime);
  }
  // In turn: an address that fails to decode, one whose "%2F" becomes a slash only after URL
  // parsing and so climbs to the parent folder, a missing file, and a folder, which can't be read
  // as a file.
  for (const address of ['/%E0.png', '/..%2Fsecret.txt', '/missing', '/js/']) {
    expect((await get(address, { host })).statusCode, address).toBe(404);
  }
  expect((await get('/a.txt', { host: `localhost:${port}` })).statusCode).toBe(404);
  const parcel = offerOnce('{}');
  // The awaits run in order, so the second request finds the parcel already taken.
  const answers = [await get(parcel, { host }), await get(parcel, { host })];
  expect(answers.map(({ statusCode }) => statusCode)).toEqual([200, 404]);
  fs.rmSync(parent, { recursive: true });
});
