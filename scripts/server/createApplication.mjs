import sirv from 'sirv';
import { hashedName } from '../served-files.mjs';
import { createForwarder } from './forwarding.mjs';

/** Answers with the files of the web application, and with the API's answers to all other requests. */
export function createApplication({ folder, apiUrl, cookieDomain }) {
  const setHeaders = (response, pathname) => {
    // Diagrams in pages of other sites read their stencils here. Nothing of this is secret.
    response.setHeader('Access-Control-Allow-Origin', '*');
    if (hashedName.test(pathname)) response.setHeader('Cache-Control', 'max-age=31536000, immutable');
  };
  // In its mode for development, it looks for files when they are asked for: a new build takes the place of the former one.
  const serveFile = sirv(folder, { dev: true, etag: true, gzip: true, setHeaders });
  const forward = createForwarder(apiUrl, cookieDomain);
  return (request, response) => {
    // Files are read; what is sent is for the API, whatever its path.
    if (request.method !== 'GET' && request.method !== 'HEAD') {
      forward(request, response);
      return;
    }
    const { headers } = request;
    const { range, ...others } = headers;
    // Who asks for a part of a file gets all of it: the files are small, and not every part is there.
    request.headers = others;
    // A file can be gone by the time when it is read.
    response.on('pipe', source => source.on('error', () => response.destroy()));
    try {
      serveFile(request, response, () => {
        // Scripts of a build that is gone
        if (hashedName.test(request.url)) {
          response.writeHead(404).end();
          return;
        }
        request.headers = headers;
        forward(request, response);
      });
    } catch {
      response.destroy();
    }
  };
}
