/**
 * What the page was started with. This module runs before all others of the editor: they read these globals while they
 * load.
 */

declare global {
  /** The page has usable local storage. */
  var isLocalStorage: boolean;
  /** The page runs in the desktop's own window. */
  var qzIsElectron: boolean;
  /** What a deployment sets before the editor loads. */
  var CORVANE_CONFIG: DeploymentConfig | undefined;
}

type Parameters = Record<string, string>;

interface DeploymentConfig {
  /** Start-up parameters that hold whatever the address says, such as those that switch storage services on. */
  parameters?: Parameters;
  /** Settings of the storage services, by mode. */
  services?: Record<string, Record<string, unknown>>;
}

/**
 * What this edition fixes, whatever the address says: the outside storage services are off unless the deployment
 * switches them on.
 */
const forced: Parameters = {
  sync: 'fast',
  picker: '0',
  gapi: '0',
  db: '0',
  od: '0',
  gh: '0',
  gl: '0',
  tr: '0',
  drive: '1',
  browser: '1',
  tavro: '1',
  dark: '0',
  isGoogleFontsEnabled: '0',
};

/** Values stay as they are written: their readers decode what needs it. */
export function parseQuery(query: string): Parameters {
  const parameters: Parameters = {};
  for (const part of query.replace(/^\?/, '').split('&')) {
    const split = part.indexOf('=');
    if (split > 0) parameters[part.slice(0, split)] = part.slice(split + 1);
  }
  return parameters;
}

/** The query that gives these parameters, whose values are ready for an address. */
export function toQuery(parameters: Parameters): string {
  const parts = Object.entries(parameters).map(([name, value]) => `${name}=${value}`);
  return parts.length ? `?${parts.join('&')}` : '';
}

/** An address can carry all parameters as JSON behind "#P", with the hash that is meant to stay. */
function parseHash(hash: string): Parameters | null {
  if (!hash.startsWith('#P')) return null;
  try {
    const { hash: remaining, ...parameters } = JSON.parse(decodeURIComponent(hash.slice(2)));
    // What stands there names the file to open.
    const name = remaining ? `#${remaining.replace(/^#/, '')}` : '';
    history.replaceState(null, '', location.pathname + location.search + name);
    // Numbers and flags are texts here, as in a query.
    const toText = (value: unknown): string => (typeof value === 'string' ? value : JSON.stringify(value));
    return Object.fromEntries(Object.entries(parameters).map(([name, value]) => [name, toText(value)]));
  } catch {
    return null;
  }
}

export const readParameters = (query: string, hash: string): Parameters => ({
  ...(parseHash(hash) ?? parseQuery(query)),
  ...forced,
  ...globalThis.CORVANE_CONFIG?.parameters,
});

function hasStorage(): boolean {
  if (urlParams.local === '1') return false;
  try {
    return typeof localStorage !== 'undefined' && localStorage !== null;
  } catch {
    return false;
  }
}

/** The start screen that the user has switched off in the settings stays away. */
function applyStartScreen(): void {
  if (!isLocalStorage) return;
  try {
    const record = localStorage.getItem(urlParams.sketch === '1' ? '.sketch-config' : '.corvane-config');
    if (record && JSON.parse(record).showStartScreen === false) urlParams.splash = '0';
  } catch {
    // A damaged record is mended when the settings are loaded.
  }
}

globalThis.urlParams = readParameters(location.search, location.hash);
globalThis.qzIsElectron = navigator.userAgent.toLowerCase().includes(' vexilo/');
globalThis.isLocalStorage = hasStorage();
applyStartScreen();
