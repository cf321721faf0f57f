/*
 * Offers the generated artwork to Vite in two ways, both from the map of file names and creating
 * functions that `getArtworkFiles` returns. A build calls each function and emits the result as an
 * asset, while the development server calls just the one whose file is requested. The file names
 * have to be paths without a leading slash, since both ways use them as they are.
 */
import type { Plugin } from 'vite';
import { getArtworkFiles } from './artwork/index.ts';

/** Puts the pictures and stencils of the icon libraries next to the pages. */
export function artworkFiles(): Plugin {
  return {
    name: 'artwork-files',
    generateBundle() {
      // Here the whole collection is made, so an error in any one drawing stops the build.
      for (const [fileName, create] of getArtworkFiles()) {
        this.emitFile({ type: 'asset', fileName, source: create() });
      }
    },
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        // Turns the requested address into a key of the map: "/img/a%20b.svg?x=1" becomes "img/a
        // b.svg". The base address only serves to parse a path that has no host; its name has no
        // effect.
        const file = decodeURIComponent(new URL(request.url ?? '', 'http://page').pathname.slice(1));
        const create = getArtworkFiles().get(file);
        // What isn't artwork goes on to the server's other handlers; without this call such
        // requests would hang.
        if (!create) next();
        else response.setHeader('Content-Type', file.endsWith('.svg') ? 'image/svg+xml' : 'text/xml').end(create());
      });
    },
  };
}
