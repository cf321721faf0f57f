// Hands requests on to the API of the cloud disk.
import http from 'node:http';
import https from 'node:https';
import { pipeline } from 'node:stream';

/** Cookies of the API hold for the domain of the application. */
const moveCookie = (cookie, domain) => cookie.replace(/;\s*domain=[^;]*/i, domain ? `; Domain=${domain}` : '');

/** What two ends of one connection agree about. Requests and answers go on without it. */
const ofConnection = ['connection', 'keep-alive', 'proxy-connection', 'te', 'trailer', 'upgrade', 'expect'];

const withoutConnection = headers =>
  Object.fromEntries(Object.entries(headers).filter(([name]) => !ofConnection.includes(name)));

/** `apiUrl` may have a path of its own, below which the requests go. */
export function createForwarder(apiUrl, cookieDomain) {
  const target = apiUrl ? new URL(apiUrl) : null;
  const { request: send } = target?.protocol === 'https:' ? https : http;

  const answer = (response, { statusCode, headers }) => {
    const answered = withoutConnection(headers);
    const cookies = answered['set-cookie'];
    if (cookies) answered['set-cookie'] = cookies.map(cookie => moveCookie(cookie, cookieDomain));
    response.writeHead(statusCode, answered);
  };

  return (request, response) => {
    const fail = () => {
      if (response.headersSent) response.destroy();
      else response.writeHead(502, { 'Content-Type': 'text/plain; charset=utf-8' }).end('The API cannot be reached.');
    };
    if (!target) {
      fail();
      return;
    }
    try {
      // Without steps to the folders above, which would lead out of the API
      const { pathname, search } = new URL(`http://${target.host}${request.url}`);
      const forwarded = send(target, {
        method: request.method,
        path: target.pathname.replace(/\/$/, '') + pathname + search,
        headers: { ...withoutConnection(request.headers), host: target.host, 'X-Module': 'Kestle' },
      });
      forwarded.on('response', received => {
        try {
          answer(response, received);
          pipeline(received, response, () => {});
        } catch {
          // The API may answer with what no server may send.
          forwarded.destroy();
          fail();
        }
      });
      // What the other protocol would be was never asked for.
      forwarded.on('upgrade', (_received, socket) => {
        socket.destroy();
        fail();
      });
      forwarded.on('error', fail);
      response.on('close', () => forwarded.destroy());
      request.pipe(forwarded);
    } catch {
      fail();
    }
  };
}
