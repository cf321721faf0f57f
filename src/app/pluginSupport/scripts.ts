import { App } from '../App';
import { addScript } from '../loadScript';
import { loadPlugins } from './loading';
import { pluginRegistry } from './registry';

/** How scripts of plug-ins and of pages around the editor load further ones. */

type AddScript = (
  src: string,
  onLoad?: (() => void) | null,
  id?: string | null,
  dataAppKey?: string | null,
  noWrite?: boolean | null,
  onError?: ((message: string, event: unknown) => void) | null,
) => void;

declare global {
  /** Adds a script to the page, as far as the page's content policy lets it run. `noWrite` changes nothing. */
  var qzscript: AddScript;
  /** Adds a script without waiting for it. */
  var qzinclude: (src: string) => void;
  /** Adds a meta element before all that the page has. */
  var qzmeta: (name: string | null, content: string, httpEquiv?: string | null) => void;
}

globalThis.qzscript = (src, onLoad, id, dataAppKey, _noWrite, onError) => {
  const attributes = { defer: 'true', ...(id && { id }), ...(dataAppKey && { 'data-app-key': dataAppKey }) };
  addScript(src, attributes).then(
    () => onLoad?.(),
    (error: Error) => {
      if (onError) onError(error.message, error.cause);
      else console.error(error.message);
    },
  );
};

globalThis.qzinclude = src => qzscript(src);

globalThis.qzmeta = (name, content, httpEquiv) => {
  const meta = document.createElement('meta');
  if (name) meta.name = name;
  meta.content = content;
  if (httpEquiv) meta.httpEquiv = httpEquiv;
  const first = document.querySelector('meta');
  if (first) first.before(meta);
  else document.head.append(meta);
};

const statics = {
  /** Names that `loadPlugins` knows, with the places of their scripts below `PLUGINS_BASE_PATH`. */
  pluginRegistry,
  loadPlugins,
  /** Calls `onload` once all scripts have run, or `onerror` for each that is missing. */
  loadScripts(scripts: string[], onload?: () => void, onerror?: (error: Error) => void): void {
    let missing = scripts.length;
    for (const src of scripts) {
      const finish = (): void => {
        missing--;
        if (missing === 0) onload?.();
      };
      qzscript(src, finish, null, null, null, message => onerror?.(new Error(message)));
    }
  },
};

type Statics = typeof statics;
declare module '../App/App' {
  namespace App {
    let pluginRegistry: Statics['pluginRegistry'];
    let loadPlugins: Statics['loadPlugins'];
    let loadScripts: Statics['loadScripts'];
  }
}
Object.assign(App, statics);
