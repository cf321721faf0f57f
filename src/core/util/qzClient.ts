import { version } from '../../../package.json';

const agent = navigator.userAgent;
const platform = navigator.platform;
const is = (pattern: RegExp): boolean => pattern.test(agent);

/** What the program runs on, found out once at the start. */
export const qzClient = {
  VERSION: version,

  // Engines
  IS_IE: is(/MSIE|Trident/),
  IS_IE11: is(/Trident\/7/),
  IS_EDGE: is(/Edge\//),
  IS_FF: is(/Firefox\//),
  IS_GC: is(/Chrome\//) && !is(/Edge\//),
  IS_SF: is(/AppleWebKit\//) && !is(/Chrome\/|Edge\//),
  IS_OT: is(/Presto\//),
  IS_EM: false,

  // Systems
  IS_IOS: is(/iPad|iPhone|iPod/) || (platform === 'MacIntel' && navigator.maxTouchPoints > 1),
  IS_ANDROID: is(/Android/),
  IS_MAC: platform.startsWith('Mac'),
  IS_WIN: platform.startsWith('Win'),
  IS_LINUX: platform.startsWith('Linux'),
  IS_CHROMEOS: is(/\bCrOS\b/),
  IS_CHROMEAPP: false,

  // Abilities
  IS_POINTER: 'PointerEvent' in window,
  IS_TOUCH: navigator.maxTouchPoints > 0,
  IS_SVG: true,
  /** Labels must not be drawn as HTML inside SVG. Also switched on by the application for a while. */
  NO_FO: false,

  /** Code of the language that the texts are shown in. */
  language: 'ru',

  /** Where the library's own files and pictures lie. */
  basePath: '.',
  imageBasePath: 'images',

  /** Adds a link, such as a style sheet or a font, to the head of the page. */
  link(rel: string, href: string, doc?: Document | null, id?: string | null): void {
    const target = doc ?? document;
    const link = target.createElement('link');
    link.rel = rel;
    link.href = href;
    if (id) link.id = id;
    target.head.append(link);
  },

  isBrowserSupported(): boolean {
    return qzClient.IS_SVG;
  },
};
