/*
 * Runs the application on real local ports, in front of small servers that play the API. The tests
 * share one temporary folder of files, which grows as they run, while each starts its own
 * application and, where it needs one, its own API. Ordinary requests go through `fetch`;
 * malformed ones are written to a socket as raw text.
 */
import fs from 'node:fs';
import http, { type RequestListener, type Server } from 'node:http';
import net, { type AddressInfo } from 'node:net';
import os from 'node:os';
import path from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, expect, test } from 'vitest';
import { createApplication } from './createApplication.mjs';

const servers: Server[] = [];
const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-server-'));
afterAll(() => {
  for (const server of servers) server.close();
  fs.rmSync(folder, { recursive: true });
});

async function start(listener: RequestListener): Promise<string> {
  const server = http.createServer(listener);
  servers.push(server);
  // Port 0 lets the system choose a free port, which can be read only once the server listens.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

test('files come from the application, everything else from the API under the same address', async () => {
  fs.writeFileSync(path.join(folder, 'index.html'), 'the editor');
  fs.writeFileSync(path.join(folder, 'engine.wasm'), '');
  const apiUrl = await start(async (request, response) => {
    const body = await text(request);
    response.setHeader('Set-Cookie', ['id=1; Domain=api.example; Path=/', 'plain=2']);
    const { method, url, headers } = request;
    response.end([method, url, headers['x-module'], headers.host, body].join(' '));
  });
  const address = await start(createApplication({ folder, apiUrl: `${apiUrl}/v1`, cookieDomain: 'app.example' }));

  expect(await (await fetch(address)).text()).toBe('the editor');
  expect((await fetch(`${address}/engine.wasm`)).headers.get('content-type')).toBe('application/wasm');
  const answer = await fetch(`${address}/files?q=1`, { method: 'POST', body: 'content' });
  // The path shows how the parts join: "/v1" from the API's address, then "/files?q=1" from the
  // request. The host is the API's, not the application's.
  expect(await answer.text()).toBe(`POST /v1/files?q=1 Kestle ${new URL(apiUrl).host} content`);
  expect(answer.headers.getSetCookie()).toEqual(['id=1; Domain=app.example; Path=/', 'plain=2']);
});

test('a new build is served at once, and files that never change are asked for once', async () => {
  const address = await start(createApplication({ folder, apiUrl: '', cookieDomain: '' }));
  fs.mkdirSync(path.join(folder, 'js'));
  // The first name has eight characters between its dots, with "-" and "_" among them, so it
  // counts as hashed. The second doesn't, and the application sets no lifetime for it: "no-cache"
  // comes from sirv.
  const lifetimes = { 'app.a1b2-_d4.js': 'max-age=31536000, immutable', 'editor.js': 'no-cache' };
  for (const [name, lifetime] of Object.entries(lifetimes)) {
    // The files appear after the application was created, so they are found only if it looks for
    // them at each request.
    fs.writeFileSync(path.join(folder, 'js', name), '');
    const { status, headers } = await fetch(`${address}/js/${name}`);
    expect([status, headers.get('cache-control')]).toEqual([200, lifetime]);
  }
});

test('an API that cannot be reached is an error for this request only', async () => {
  const address = await start(createApplication({ folder, apiUrl: 'http://127.0.0.1:1', cookieDomain: '' }));
  expect((await fetch(`${address}/files`)).status).toBe(502);
  // The second request shows that the server is still running after the first failure.
  expect((await fetch(`${address}/files`)).status).toBe(502);
});

/** What a server says to a text that no well-behaved client would send. */
async function ask(address: string, head: string): Promise<string> {
  const socket = net.connect(Number(new URL(address).port), '127.0.0.1');
  // `fetch` would tidy up such paths and refuse some of these headers. "Connection: close" makes
  // the server end the connection, without which reading the text would not finish.
  socket.write(`${head}\r\nHost: app\r\nConnection: close\r\n\r\n`);
  return text(socket);
}

// The ranges are dropped before files are served. "Trailer" and "Upgrade" belong to one connection
// and are left out when forwarding; Node would refuse to send "Trailer" with a request that isn't
// chunked.
test.each(['Range: bytes=9-1', 'Range: bytes=-1', 'Trailer: x', 'Upgrade: websocket'])(
  'a request with "%s" is answered like any other',
  async header => {
    fs.writeFileSync(path.join(folder, 'index.html'), 'the editor');
    const apiUrl = await start((_request, response) => response.end('from the API'));
    const address = await start(createApplication({ folder, apiUrl, cookieDomain: '' }));
    expect(await ask(address, `GET / HTTP/1.1\r\n${header}`)).toContain('the editor');
    expect(await ask(address, `GET /files HTTP/1.1\r\n${header}`)).toContain('from the API');
  },
);

// `URL` resolves each of these to "/secret" before the API's path is put in front, which gives
// "/base/secret". It reads "%2e%2e" as ".." and a backslash as a slash.
test.each(['/../../secret', '/%2e%2e/a/../secret', '/..\\secret'])('%s stays below the path of the API', async url => {
  const apiUrl = await start((request, response) => response.end(request.url));
  const address = await start(createApplication({ folder, apiUrl: `${apiUrl}/base/`, cookieDomain: '' }));
  expect(await ask(address, `GET ${url} HTTP/1.1`)).toMatch(/\s\/base\/secret/);
});

// The first two succeed because the trailer header is dropped and the status text isn't passed on.
// `writeHead` throws for a status below 100, and a 101 arrives as an upgrade; both become a 502.
test.each([
  ['200 OK\r\nTrailer: x\r\nContent-Length: 2\r\n\r\nok', 200],
  ['200 \x01\r\nContent-Length: 2\r\n\r\nok', 200],
  ['099 Odd\r\n\r\n', 502],
  ['101 Switching\r\nConnection: upgrade\r\nUpgrade: x\r\n\r\n', 502],
])('an API that answers %j ends no other request', async (answer, status) => {
  // A plain socket server can send answers that Node's HTTP server would refuse to write. It isn't
  // in `servers`, so the test closes it itself.
  const api = net.createServer(socket => socket.once('data', () => socket.end(`HTTP/1.1 ${answer}`)));
  await new Promise<void>(resolve => api.listen(0, '127.0.0.1', resolve));
  const apiUrl = `http://127.0.0.1:${(api.address() as AddressInfo).port}`;
  const address = await start(createApplication({ folder, apiUrl, cookieDomain: '' }));
  expect((await fetch(`${address}/files`)).status).toBe(status);
  api.close();
});
