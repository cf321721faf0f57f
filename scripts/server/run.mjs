// npm run serve: the web edition of the editor beside the API of its cloud disk, under one address.
import fs from 'node:fs';
import http from 'node:http';
import https from 'node:https';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from '../program-parts.mjs';
import { root, setUp } from '../setup.mjs';

const folder = path.join(root, 'dist', 'webapp');
// Installations may have only what they run.
if (!fs.existsSync(path.join(folder, 'index.html'))) {
  setUp();
  build();
}
const { createApplication } = await import('./createApplication.mjs');

const port = 3005;
const here = path.dirname(fileURLToPath(import.meta.url));

/** What an installation sets; variables that are there already count more. */
const settings = path.join(process.env.KESTLE_CONFIGURATION ?? here, 'settings.env');
if (fs.existsSync(settings)) process.loadEnvFile(settings);
const { API_URL = '', COOKIE_URL = '', IS_LOCAL_DEV } = process.env;
console.log('API_URL:', API_URL);
console.log('COOKIE_URL:', COOKIE_URL);

const application = createApplication({ folder, apiUrl: API_URL, cookieDomain: COOKIE_URL });

const listen = message => http.createServer(application).listen(port, () => console.log(message));

function listenSecurely() {
  try {
    const [key, cert] = ['key.pem', 'cert.pem'].map(name => fs.readFileSync(path.join(here, 'devCerts', name)));
    const address = `https://localhost:${port}`;
    https
      .createServer({ key, cert }, application)
      .listen(port, () => console.log(`Secure server is running on ${address}`));
  } catch (error) {
    console.error('Error setting up HTTPS server:', error.message);
    console.log('Falling back to HTTP server');
    listen(`Server is running on http://localhost:${port}`);
  }
}

if (IS_LOCAL_DEV) listenSecurely();
else listen(`Server running on port ${port}`);
