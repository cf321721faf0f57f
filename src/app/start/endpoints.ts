import { qzClient } from '../../core/util/qzClient';
import './startParameters';

/** Addresses of services and folders. Whoever deploys the editor may set them before it loads. */

declare global {
  var CORVANE_BASE_URL: string;
  var CORVANE_SERVER_URL: string;
  /** The script that exported web pages load to show their diagrams. Without an address, they carry it. */
  var CORVANE_VIEWER_URL: string;
  var CORVANE_LIGHTBOX_URL: string;
  var CORVANE_LOG_URL: string;
  var CORVANE_GITLAB_URL: string | undefined;
  var CORVANE_GITLAB_ID: string | undefined;
  var CORVANE_PUBLIC_BUILD: boolean;
  var PLANT_URL: string;
  /** Relays changes that aren't saved yet, pointers and selections between windows that have a file open. */
  var RT_WEBSOCKET_URL: string;
  /** Announces changes that others have saved. */
  var RT_NOTICES_URL: string;
  /** Takes these announcements and keeps the differences between saved versions for a while. */
  var RT_CACHE_URL: string;
  /** Lets windows find ways to each other without the relay; a host name, with its port unless that is 3478. */
  var RT_STUN_SERVER: string;
  /**
   * Answers questions about diagrams. It takes and gives JSON as services for chat completions do; their keys belong on
   * this server, not into the page.
   */
  var CHAT_URL: string;
  /** The name of the language model that is asked. */
  var CHAT_MODEL: string;
  /** Writes Mermaid texts for diagrams that users describe. */
  var GENERATE_URL: string;
  /** Shows diagrams as gadgets in pages of sites. */
  var GADGET_URL: string;
  /** The folder of the scripts that typeset formulas. */
  var VOVO_DORO_DIV: string;
  var PLUGINS_BASE_PATH: string;
  /** The folder of the templates for new diagrams. */
  var TEMPLATE_PATH: string;
  var uiTheme: string | undefined;
  var qzLanguageMap: Record<string, string>;
}

/** The folder of the editor, which need not be that of the site. */
const home = new URL('.', location.href).href;

const presets = {
  CORVANE_PUBLIC_BUILD: true,
  CORVANE_BASE_URL: '.',
  CORVANE_SERVER_URL: '.',
  // Other computers don't reach the pages of the desktop program.
  CORVANE_VIEWER_URL: qzIsElectron ? '' : `${home}js/viewer.js`,
  CORVANE_LIGHTBOX_URL: home,
  CORVANE_LOG_URL: '',
  PLANT_URL: 'REPLACE_WITH_YOUR_PLANTUML_SERVER',
  RT_WEBSOCKET_URL: '',
  RT_NOTICES_URL: '',
  RT_CACHE_URL: '',
  RT_STUN_SERVER: '',
  CHAT_URL: '',
  GENERATE_URL: '',
  GADGET_URL: '',
  CHAT_MODEL: '',
  VOVO_DORO_DIV: 'math/es5',
  PLUGINS_BASE_PATH: '.',
  TEMPLATE_PATH: 'templates',
  qzLanguageMap: { ru: 'Русский', en: 'English' },
};
for (const [name, value] of Object.entries(presets)) {
  const global = globalThis as Record<string, unknown>;
  global[name] ??= value;
}

/** Addresses in parameters may come without a protocol. */
const toAddress = (parameter: string): string => {
  const address = decodeURIComponent(parameter);
  return /^https?:\/\//.test(address) ? address : `http://${address}`;
};
if (urlParams.export) globalThis.EXPORT_URL = toAddress(urlParams.export);
if (urlParams.gitlab) globalThis.CORVANE_GITLAB_URL = toAddress(urlParams.gitlab);
if (urlParams['gitlab-id']) globalThis.CORVANE_GITLAB_ID = urlParams['gitlab-id'];

/** Narrow windows get the simple theme where the full one has no room. */
function chooseTheme(): string | undefined {
  if (urlParams.extAuth === '1') return 'sketch';
  let theme = urlParams.ui;
  if (!theme && isLocalStorage && urlParams.lightbox !== '1') {
    try {
      theme = JSON.parse(localStorage.getItem('.corvane-config') ?? '{}').ui;
    } catch {
      theme = '';
    }
  }
  const isSmall = window.innerWidth <= 1024 || qzClient.IS_ANDROID || qzClient.IS_IOS;
  return (theme === 'null' || theme === 'atlas') && isSmall ? 'simple' : theme || undefined;
}
globalThis.uiTheme ??= chooseTheme();
