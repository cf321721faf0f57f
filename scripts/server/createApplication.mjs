import sirv from 'sirv';
import { createForwarder } from './forwarding.mjs';

/** Answers with the files of the web application, and with the API's answers to all other requests. */
export function createApplication({ folder, apiUrl, cookieDomain }) {
  // Diagrams in pages of other sites read their stencils here. Nothing of this is secret.
  const setHeaders = response => response.setHeader('Access-Control-Allow-Origin', '*');
  const serveFile = sirv(folder, { etag: true, setHeaders });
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
    serveFile(request, response, () => {
      request.headers = headers;
      forward(request, response);
    });
  };
}
