import fs from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';

/**
 * For working on the pages: a server shows them with their scripts as they stand in the sources, and shows them anew
 * when a source, a style or a text has changed. `entries` has the sources by the names of the built scripts.
 */
export function sourcePages(entries: Record<string, string>): Plugin {
  return {
    name: 'source-pages',
    apply: 'serve',
    configureServer(server) {
      const folder = server.config.publicDir;
      server.middlewares.use(async (request, response, next) => {
        const { pathname } = new URL(request.url ?? '', 'http://page');
        const file = path.join(folder, pathname === '/' ? 'index.html' : pathname);
        if (!file.startsWith(folder + path.sep) || path.extname(file) !== '.html' || !fs.existsSync(file)) {
          next();
          return;
        }
        const page = fs
          .readFileSync(file, 'utf8')
          .replace(/src="js\/([^"]+)\.js"/g, (script, name) => (entries[name] ? `src="/${entries[name]}"` : script));
        response.setHeader('Content-Type', 'text/html').end(await server.transformIndexHtml(pathname, page));
      });
      // Texts and styles are no modules, so the server doesn't know who shows them.
      server.watcher.on('change', file => {
        if (file.startsWith(folder + path.sep) || file.endsWith('.json')) server.ws.send({ type: 'full-reload' });
      });
    },
  };
}
