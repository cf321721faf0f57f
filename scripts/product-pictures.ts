import type { Plugin } from 'vite';
import { googleIcons } from './artwork/googleIcons.ts';
import { createTwoTone } from './artwork/twoTone.ts';

const MODULE = 'virtual:product-pictures';

/**
 * Pictures that cells carry in their styles, so that palettes need them as texts. They are a module of the program,
 * which is made of icons like the pictures that have files.
 */
export function productPictures(): Plugin {
  return {
    name: 'product-pictures',
    resolveId: id => (id === MODULE ? `\0${MODULE}` : undefined),
    load(id) {
      if (id !== `\0${MODULE}`) return undefined;
      const pictures = Array.from(googleIcons, ([name, icon]) => [name.toLowerCase(), createTwoTone(icon)]);
      return `export default ${JSON.stringify(Object.fromEntries(pictures))}`;
    },
  };
}
