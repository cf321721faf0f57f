import { defaults, extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import './urls';

/** Media types of font files by their format in a style sheet or their extension, in the order of the check. */
const fontTypes: [hints: string[], extension: string, type: string][] = [
  [['svg'], 'svg', 'image/svg+xml'],
  [['otf', 'embedded-opentype'], 'otf', 'application/x-font-opentype'],
  [['woff'], 'woff', 'application/font-woff'],
  [['woff2'], 'woff2', 'application/font-woff2'],
  [['eot'], 'eot', 'application/vnd.ms-fontobject'],
  [['sfnt'], 'sfnt', 'application/font-sfnt'],
];

function getFontType(url: string, hint: string | null): string {
  const extension = /\.([a-z0-9]+)(?:\?|$)/i.exec(url)?.[1].toLowerCase();
  const found = fontTypes.find(([hints, end]) => (hint && hints.includes(hint)) || end === extension);
  return found?.[2] ?? 'application/x-font-ttf';
}

/** A style sheet, cut where it names addresses. */
interface CssAddress {
  /** Null where the text names none after all. */
  url: string | null;
  format: string | null;
  /** The address is that of another style sheet. */
  isImport: boolean;
  /** From the bracket behind the address to the next one. */
  rest: string;
}

function splitCss(css: string): { start: string; addresses: CssAddress[] } {
  const [start, ...parts] = css.split('url(');
  const addresses = parts.map((part, index) => {
    const end = part.indexOf(')');
    const isImport = /@import\s*$/.test(index ? parts[index - 1] : start);
    if (end <= 0) return { url: null, format: null, isImport, rest: part };
    const rest = part.slice(end);
    const format = /format\(([^)]*)\)/.exec(rest)?.[1];
    const url = Editor.trimCssUrl(part.slice(0, end));
    return { url, format: format ? Editor.trimCssUrl(format) : null, isImport, rest };
  });
  return { start, addresses };
}

const replaceAddresses = (css: string, replace: (url: string) => string): string => {
  const { start, addresses } = splitCss(css);
  return start + addresses.map(({ url, rest }) => `url(${url === null ? rest : `"${replace(url)}"${rest}`}`).join('');
};

const hasAllFonts = (css: string): boolean =>
  splitCss(css).addresses.every(({ url }) => url === null || url.startsWith('data:'));

/** Keeps an address from ending before its end. */
const encodeBrackets = (url: string): string =>
  url.replace(/["'()\\\s]/g, found => `%${found.charCodeAt(0).toString(16).padStart(2, '0')}`);

/** Fonts that systems don't have, for the window and for what is exported from it. */
const fonts = feature<Editor>()({
  /** Relative addresses of fonts would lead nowhere from an exported file. */
  absoluteCssFonts<T extends string | null | undefined>(css: T): T | string {
    if (!css) return css;
    const base = document.getElementsByTagName('base')[0]?.getAttribute('href');
    const folder = location.pathname.slice(0, location.pathname.lastIndexOf('/') + 1);
    const toAbsolute = (url: string): string => {
      if (!this.graph.isRelativeUrl(url)) return url;
      if (base) return base + url;
      return `${location.protocol}//${location.hostname}${url.startsWith('/') ? '' : folder}${url}`;
    };
    return replaceAddresses(css, toAbsolute);
  },

  /** Prepares the configured fonts for exports. */
  loadFonts(then?: (() => void) | null): void {
    if (!this.fontCss || (this.resolvedFontCss && hasAllFonts(this.resolvedFontCss))) {
      then?.();
      return;
    }
    this.embedCssFonts(this.fontCss, css => {
      this.resolvedFontCss = css;
      then?.();
    });
  },

  /** Puts the font files that a style sheet names into it. Those that cannot be loaded keep their address. */
  embedCssFonts(css: string, then: (css: string) => void): void {
    this.cachedFonts ??= Object.create(null) as Record<string, string>;
    const cache = this.cachedFonts;
    const load = (url: string, format: string | null): Promise<void> =>
      new Promise(resolve => {
        this.mapFontUrl(getFontType(url, format), url, (type, address) => {
          const keep = (data: string): void => {
            cache[url] = data;
            resolve();
          };
          const forget = (): void => {
            // The next picture tries again.
            delete cache[url];
            resolve();
          };
          this.loadUrl(address, keep, forget, true, true, `data:${type};charset=utf-8;base64,`);
        });
      });
    const pending: Promise<void>[] = [];
    for (const { url, format, isImport } of splitCss(css).addresses) {
      if (url === null || isImport || url in cache) continue;
      cache[url] = url;
      if (!url.startsWith('data:')) pending.push(load(url, format));
    }
    Promise.all(pending).then(() => then(replaceAddresses(css, url => cache[url] ?? url)));
  },

  /** Style sheets with the fonts of a diagram in them, by default of that on view; nothing when it has none. */
  embedExtFonts(callback: (css?: string) => void, graph?: Pick<Graph, 'getCustomFonts'>): void {
    const custom = (graph ?? this.graph).getCustomFonts();
    if (!custom.length) {
      callback();
      return;
    }
    this.cachedGoogleFonts ??= this.createGoogleFontCache();
    const cache = this.cachedGoogleFonts;
    const chunks: string[] = [];
    const load = (url: string): Promise<void> =>
      new Promise(resolve => {
        const add = (css: string): void => {
          chunks.push(`${css}\n`);
          resolve();
        };
        const keep = (css: string): void => {
          cache[url] = css;
          add(css);
        };
        const address = Graph.rewriteGoogleFontUrl(url);
        const refer = (): void => add(`@import url(${encodeBrackets(url)});`);
        this.loadUrl(address, keep, refer, false, true, undefined, true);
      });
    const pending: Promise<void>[] = [];
    for (const { name, url } of custom) {
      if (!Graph.isCssFontUrl(url)) chunks.push(`${Graph.createFontElement(name, url).textContent}\n`);
      else if (url in cache) chunks.push(`${cache[url]}\n`);
      else pending.push(load(url));
    }
    Promise.all(pending).then(() => this.embedCssFonts(chunks.join(''), callback));
  },

  /** Adds a style sheet, by default the configured fonts by their addresses, to an SVG document. */
  addFontCss(svgRoot: Element, css?: string | null): void {
    const text = css ?? this.absoluteCssFonts(this.fontCss);
    if (!text) return;
    const defs = qzUtils.getSvgDefs(svgRoot);
    const lines = text.split('\n');
    const isImport = (line: string): boolean => line.startsWith('@import');
    // Imports only count at the beginning of a style sheet.
    for (const group of [lines.filter(isImport), lines.filter(line => !isImport(line))]) {
      if (!group.length) continue;
      const style = qzUtils.createElementNs(svgRoot.ownerDocument, qzConstants.NS_SVG, 'style');
      style.setAttribute('type', 'text/css');
      qzUtils.setTextContent(style, group.join('\n'));
      defs.appendChild(style);
    }
  },

  /** Every font file passes here before it is loaded: plug-ins may send it elsewhere. */
  mapFontUrl(type: string, url: string, then: (type: string, url: string) => void): void {
    then(type, url);
  },

  createGoogleFontCache(): Record<string, string> {
    return Object.create(null);
  },
});

const statics = {
  /** The address in the brackets of a CSS url(). */
  trimCssUrl(text: string): string {
    return text.trim().replace(/^(["'])(.*)\1$/, '$2');
  },

  /** Gives the window the fonts of the configuration. */
  configureFontCss(css?: string | null): void {
    if (!css) return;
    Editor.prototype.fontCss = css;
    const script = document.getElementsByTagName('script')[0];
    if (!script?.parentNode) return;
    const style = document.createElement('style');
    style.setAttribute('type', 'text/css');
    style.textContent = css;
    script.before(style);
    for (const { url } of splitCss(css).addresses) {
      if (url === null) continue;
      const link = document.createElement('link');
      const attributes = { rel: 'preload', href: url, as: 'font', crossorigin: '' };
      for (const [name, value] of Object.entries(attributes)) link.setAttribute(name, value);
      script.before(link);
    }
  },
};

/** Puts all fonts that a picture may need into it. What cannot be loaded is left out. */
export async function inlineFonts(
  editor: Editor,
  svgRoot: Element,
  fonts = editor.graph.getCustomFonts(),
): Promise<void> {
  try {
    await new Promise<void>(resolve => editor.loadFonts(resolve));
    if (editor.resolvedFontCss) editor.addFontCss(svgRoot, editor.resolvedFontCss);
    const css = await new Promise<string | undefined>(resolve =>
      editor.embedExtFonts(resolve, { getCustomFonts: () => fonts }),
    );
    if (css) editor.addFontCss(svgRoot, css);
  } catch (error) {
    console.warn(error);
  }
}

type Fonts = typeof fonts;
type Statics = typeof statics;
declare module '../../../editor/ui/Editor/Editor' {
  interface Editor extends Fonts {
    /** The style sheet with the fonts of the configuration, the same for all editors of the window. */
    fontCss: string | null;
    /** The same with the font files in it. */
    resolvedFontCss: string | null;
    /** Font files by their address; the address itself while they load or when that failed. */
    cachedFonts: Record<string, string> | null;
    /** Style sheets of web fonts by their address. */
    cachedGoogleFonts: Record<string, string> | null;
  }
  namespace Editor {
    let trimCssUrl: Statics['trimCssUrl'];
    let configureFontCss: Statics['configureFontCss'];
  }
}
extend(Editor, fonts);
Object.assign(Editor, statics);
defaults(Editor, { fontCss: null, resolvedFontCss: null, cachedFonts: null, cachedGoogleFonts: null });
