// Hands requests on to the API of the cloud disk.
import http from 'node:http';
import https from 'node:https';
import { pipeline } from 'node:stream';

/** Cookies of the API hold for the domain of the application. */
const moveCookie = (cookie, domain) => cookie.replace(/;\s*domain=[^;]*/i, domain ? `; Domain=${domain}` : '');

/** `apiUrl` may have a path of its own, below which the requests go. */
export function createForwarder(apiUrl, cookieDomain) {
  const target = apiUrl ? new URL(apiUrl) : null;
  return (request, response) => {
    const fail = () => {
      if (response.headersSent) response.destroy();
      else response.writeHead(502, { 'Content-Type': 'text/plain; charset=utf-8' }).end('The API cannot be reached.');
    };
    if (!target) {
      fail();
      return;
    }
    const { connection, ...headers } = request.headers;
    const forwarded = (target.protocol === 'https:' ? https : http).request(target, {
      method: request.method,
      path: target.pathname.replace(/\/$/, '') + request.url,
      headers: { ...headers, host: target.host, 'X-Module': 'Kestle' },
    });
    forwarded.on('response', answer => {
      const { connection: _hop, ...answered } = answer.headers;
      const cookies = answered['set-cookie'];
      if (cookies) answered['set-cookie'] = cookies.map(cookie => moveCookie(cookie, cookieDomain));
      response.writeHead(answer.statusCode, answer.statusMessage, answered);
      pipeline(answer, response, () => {});
    });
    forwarded.on('error', fail);
    response.on('close', () => forwarded.destroy());
    request.pipe(forwarded);
  };
}
