/** Parts of the browser that are switched off. */
const features = [
  'Translate',
  'MediaRouter',
  'OptimizationHints',
  'AutofillServerCommunication',
  'DialMediaRouteProvider',
  'GlobalMediaControls',
  // Scripts that arrive this way are compiled anew at every start, although the browser keeps them compiled.
  'BackgroundResourceFetch',
];

/** The browser serves as a window system only: nothing of its own shows up and nothing of it calls out. */
const quiet = [
  '--no-first-run',
  '--no-default-browser-check',
  '--disable-sync',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-default-apps',
  '--disable-extensions',
  '--disable-search-engine-choice-screen',
  '--disable-backgrounding-occluded-windows',
  '--password-store=basic',
  '--use-mock-keychain',
  `--disable-features=${features.join()}`,
];

/** Browsers refuse to run sandboxed as root; everybody else keeps the sandbox. */
const forRoot = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];

export const browserFlags = [...quiet, ...forRoot];
