import fs from 'node:fs';
import type { Plugin } from 'vite';
import { getArtworkFiles } from './artwork/index.ts';

const MODULE = 'virtual:picture-names';

/** The paths of all pictures of the icon libraries, for tests: asking for each picture takes too long. */
export function pictureNames(): Plugin {
  return {
    name: 'picture-names',
    resolveId: id => (id === MODULE ? `\0${MODULE}` : undefined),
    load(id) {
      if (id !== `\0${MODULE}`) return undefined;
      const stored = fs.readdirSync('webapp/img', { recursive: true, encoding: 'utf8' });
      const paths = stored.map(file => `img/${file.replaceAll('\\', '/')}`);
      return `export default ${JSON.stringify([...paths, ...getArtworkFiles().keys()])}`;
    },
  };
}
