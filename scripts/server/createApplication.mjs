import sirv from 'sirv';
import { createForwarder } from './forwarding.mjs';

/** Answers with the files of the web application, and with the API's answers to all other requests. */
export function createApplication({ folder, apiUrl, cookieDomain }) {
  const serveFile = sirv(folder, { etag: true });
  const forward = createForwarder(apiUrl, cookieDomain);
  return (request, response) => {
    // Files are read; what is sent is for the API, whatever its path.
    if (request.method === 'GET' || request.method === 'HEAD')
      serveFile(request, response, () => forward(request, response));
    else forward(request, response);
  };
}
