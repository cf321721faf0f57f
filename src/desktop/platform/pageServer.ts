import { randomUUID } from 'node:crypto';
import { readFile, stat } from 'node:fs/promises';
import http from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import { hashedName } from '../../../scripts/served-files.mjs';
import type { Session } from './debuggingPipe';

const host = 'editor.localhost';

/** The address of the program's own pages: a secure and stable origin, so the page's storage lasts between runs. */
export const ORIGIN = `http://${host}`;

/**
 * What a window shows until it goes on to the program's page. As a page of the same origin it starts the process that
 * will run the editor.
 */
export const BLANK_PAGE = `${ORIGIN}/`;
const blankContent = '<!doctype html><title>Kestle</title>';

const contentTypes: Record<string, string> = {
  '.css': 'text/css',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.mjs': 'text/javascript; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.xml': 'text/xml; charset=utf-8',
};

const getContentType = (pathname: string): string => contentTypes[path.extname(pathname)] ?? 'application/octet-stream';

const getLifetime = (pathname: string): string =>
  hashedName.test(pathname) ? 'max-age=31536000, immutable' : 'no-cache';

/** What a page that has died won't fetch any more is dropped after this time, in milliseconds. */
const fetchingTime = 300_000;

/** Contents that wait for a page, by their addresses. */
const parcels = new Map<string, string>();

/** Lets a page fetch a JSON text, once: nobody else learns its address. Large ones come much faster so. */
export function offerOnce(content: string): string {
  const address = `/once/${randomUUID()}`;
  parcels.set(address, content);
  setTimeout(() => parcels.delete(address), fetchingTime).unref();
  return address;
}

/**
 * Serves the program's pages to its browsers through a port that only this computer reaches. Over it browsers keep the
 * scripts in compiled form, which they don't for what the debugging pipe brings them. Everybody on the computer can
 * read what lies in the folder: nothing of the user's does.
 *
 * Returns the flags with which a browser finds the server under the program's origin.
 */
export async function startPageServer(folder: string): Promise<string[]> {
  const root = path.resolve(folder);
  const server = http.createServer(async (request, response) => {
    try {
      // Pages of the web may know the port, but not this name.
      if (request.headers.host !== host || request.method !== 'GET') throw new Error('No page of the program asks so');
      // Documents name pictures by whatever address they like, also by ones that cannot be decoded.
      const pathname = decodeURIComponent(new URL(request.url ?? '', ORIGIN).pathname);
      if (pathname === '/') {
        response.writeHead(200, { 'Content-Type': contentTypes['.html'] }).end(blankContent);
        return;
      }
      const parcel = parcels.get(pathname);
      if (parcel !== undefined) {
        parcels.delete(pathname);
        response.writeHead(200, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' }).end(parcel);
        return;
      }
      const file = path.join(root, pathname);
      if (!file.startsWith(root + path.sep)) throw new Error(`${pathname} lies outside the pages`);
      const { mtimeMs, size } = await stat(file);
      const version = `"${mtimeMs.toString(36)}-${size.toString(36)}"`;
      const headers = {
        'Content-Type': getContentType(pathname),
        'Cache-Control': getLifetime(pathname),
        ETag: version,
      };
      if (request.headers['if-none-match'] === version) {
        response.writeHead(304, headers).end();
        return;
      }
      const content = await readFile(file);
      response.writeHead(200, headers).end(content);
    } catch {
      response.writeHead(404).end();
    }
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(0, '127.0.0.1', resolve);
  });
  server.unref();
  const { port } = server.address() as AddressInfo;
  return [`--host-resolver-rules=MAP ${host}:80 127.0.0.1:${port}`];
}

interface PausedRequest {
  requestId: string;
  request: { url: string };
}

/** Files of the user that pages load like their own. */
export interface UserFiles {
  /** The paths of these files, where "*" stands for anything. */
  patterns: string[];
  /** The content, or null for what only the program has. */
  read(pathname: string): Promise<Buffer | null>;
}

/** Answers one page, or all of a browser, for the user's files, which don't leave the program on any other way. */
export async function serveUserFiles(session: Session, { patterns, read }: UserFiles): Promise<void> {
  session.on('Fetch.requestPaused', async ({ requestId, request }: PausedRequest) => {
    try {
      const pathname = decodeURIComponent(new URL(request.url).pathname);
      const body = await read(pathname);
      if (!body) {
        session.post('Fetch.continueRequest', { requestId });
        return;
      }
      session.post('Fetch.fulfillRequest', {
        requestId,
        responseCode: 200,
        responseHeaders: [{ name: 'Content-Type', value: getContentType(pathname) }],
        body: body.toString('base64'),
      });
    } catch {
      session.post('Fetch.fulfillRequest', { requestId, responseCode: 404 });
    }
  });
  await session.send('Fetch.enable', { patterns: patterns.map(pattern => ({ urlPattern: ORIGIN + pattern })) });
}
