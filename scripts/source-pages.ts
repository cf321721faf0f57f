import fs from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';

const texts = path.resolve('src/texts');

/** Pages that load anew after a change ask nobody about unsaved work. */
const leaveSilently = `<head>
    <script>addEventListener('beforeunload', event => event.stopImmediatePropagation())</script>`;

/**
 * For working on the pages: a server shows them with scripts that it bundles anew when a source has changed, and loads
 * them again then, as after a change of a style or a text.
 */
export function sourcePages(): Plugin {
  return {
    name: 'source-pages',
    apply: 'serve',
    config: () => ({
      experimental: { bundledDev: true },
      build: {
        rolldownOptions: {
          // Scripts that are bundled when the page asks for them would run their modules in another order.
          experimental: { devMode: { lazy: false } },
          checks: { sourcemapBroken: false },
        },
      },
    }),
    configureServer(server) {
      const folder = server.config.publicDir;
      server.middlewares.use(async (request, response, next) => {
        const { pathname } = new URL(request.url ?? '', 'http://page');
        const file = path.join(folder, pathname === '/' ? 'index.html' : pathname);
        if (!file.startsWith(folder + path.sep) || path.extname(file) !== '.html' || !fs.existsSync(file)) {
          next();
          return;
        }
        // The scripts are bundled anew only for pages that are open
        await server.environments.client.bundledDev?.prepareOutputForPageLoad();
        const page = fs
          .readFileSync(file, 'utf8')
          .replaceAll('src="js/', 'src="/assets/')
          .replace('<head>', leaveSilently);
        response.setHeader('Content-Type', 'text/html').end(await server.transformIndexHtml(pathname, page));
      });
      // Texts, pages and styles are no modules, so the server doesn't know who shows them.
      server.watcher.add(texts).on('change', file => {
        if ([folder, texts].some(place => file.startsWith(place + path.sep))) server.ws.send({ type: 'full-reload' });
      });
    },
  };
}
