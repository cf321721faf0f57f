import fs from 'node:fs/promises';
import path from 'node:path';
import type { Session } from './debuggingPipe';

/** The address of the program's own pages: a secure and stable origin, so the page's storage lasts between runs. */
export const ORIGIN = 'https://editor.localhost';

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

interface PausedRequest {
  requestId: string;
  request: { url: string };
  resourceType: string;
}

/** Answers with content that does not lie below the served folder, or with null. */
export type Intercept = (pathname: string) => Promise<Buffer | null>;

/** Serves a folder as the program's origin to every page of a browser, without a network port. */
export async function servePages(browser: Session, folder: string, intercept?: Intercept): Promise<void> {
  const root = path.resolve(folder);
  const read = async (pathname: string): Promise<Buffer> => {
    const file = path.join(root, pathname);
    if (!file.startsWith(root + path.sep)) throw new Error(`${pathname} lies outside the pages`);
    return (await intercept?.(pathname)) ?? fs.readFile(file);
  };
  browser.on('Fetch.requestPaused', async ({ requestId, request }: PausedRequest) => {
    try {
      // Documents name pictures by whatever address they like, also by ones that cannot be decoded.
      const pathname = decodeURIComponent(new URL(request.url).pathname);
      const body = await read(pathname);
      const type = contentTypes[path.extname(pathname)] ?? 'application/octet-stream';
      browser.post('Fetch.fulfillRequest', {
        requestId,
        responseCode: 200,
        responseHeaders: [{ name: 'Content-Type', value: type }],
        body: body.toString('base64'),
      });
    } catch {
      browser.post('Fetch.fulfillRequest', { requestId, responseCode: 404 });
    }
  });
  await browser.send('Fetch.enable', { patterns: [{ urlPattern: `${ORIGIN}/*` }] });
}
