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
  // Else a bar across the first window warns of the flag that leads to the program's pages (`startPageServer`).
  '--test-type',
  `--disable-features=${features.join()}`,
];

/** Taskbars list windows by their class: without one of their own, these would be among the browser's. */
const windowClass = '--class=Kestle';

/** Browsers refuse to run sandboxed as root; everybody else keeps the sandbox. */
const forRoot = process.getuid?.() === 0 ? ['--no-sandbox'] : [];

export const browserFlags = [...quiet, windowClass, ...forRoot];
