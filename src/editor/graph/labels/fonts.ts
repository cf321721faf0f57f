import { extend, feature, wrap } from '../../../core/compose';
import type { StyleMap } from '../../../core/types';
import { guid } from '../../../core/util/guid';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';
import { drawingSettings } from '../drawingSettings';
import { type ExternalFont, Graph } from '../Graph';

interface LoadedFont extends ExternalFont {
  elt: HTMLElement;
}

/** Says in the markup of a label where its font comes from. */
export const FONT_SOURCE = 'data-font-src';

/** Fonts that are there anyway, and that the interface itself uses. */
const ownFonts = new Set(['helvetica', 'arial', 'sans-serif']);

/** A text as CSS writes it, so that it cannot end before its end. */
const toCssString = (text: string): string =>
  `"${text.replace(/["\\]/g, '\\$&').replace(/[\n\r\f]/g, found => `\\${found.charCodeAt(0).toString(16)} `)}"`;

/** A secure page loads nothing from an insecure address itself; where there is a proxy, that does it. */
const getSecureAddress = (url: string): string => {
  const proxy = (globalThis as { PROXY_URL?: string }).PROXY_URL;
  return proxy && url.startsWith('http:') ? `${proxy}?url=${encodeURIComponent(url)}` : url;
};

/** The first family of a CSS font list, without its quotes. */
const getFirstFamily = (family: string): string =>
  family
    .split(',')[0]
    .trim()
    .replace(/^(["'])(.*)\1$/, '$2');

/** Fonts that the system doesn't have. They are loaded into the page once, for every graph in it. */
const fonts = feature<Graph>()({
  /** The fonts of the document and those that were loaded since the window opened. */
  getCustomFonts(): ExternalFont[] {
    const loaded = Object.values(Graph.customFontElements).map(({ name, url }) => ({ name, url }));
    return [...(this.extFonts ?? []), ...loaded];
  },

  /** Gives the text selected in the label editor a font. */
  setFont(name: string, url?: string | null): void {
    Graph.addFont(name, url);
    // The command wraps the text in elements that only its result can be found by.
    const mark = guid();
    document.execCommand('fontname', false, mark);
    const marked = [...(this.cellEditor.textarea?.getElementsByTagName('font') ?? [])].filter(
      element => element.getAttribute('face') === mark,
    );
    for (const element of marked) {
      element.setAttribute('face', name);
      if (url) element.setAttribute('data-font-src', url);
      else element.removeAttribute('data-font-src');
    }
    if (marked.length === 0) document.execCommand('fontname', false, name);
  },
});

const statics = {
  /** Loaded fonts by their name in lower case. */
  customFontElements: Object.create(null) as Record<string, LoadedFont>,

  /** Style sheets for the addresses of fonts that come with the program. */
  fontMapping: Object.create(null) as Record<string, string>,

  /** True for the address of a style sheet with fonts, false for that of a font. */
  isCssFontUrl(url: string): boolean {
    return Graph.isGoogleFontUrl(url) || /\.css(?:[?#]|$)/i.test(url);
  },

  isGoogleFontUrl(url: string): boolean {
    const [styleSheets] = drawingSettings.GOOGLE_FONTS.split('?');
    return url.startsWith(styleSheets);
  },

  /** The address from which the style sheet of a font is loaded. */
  rewriteGoogleFontUrl(url: string): string {
    return url;
  },

  /** An element that loads a font when it is added to a page. */
  createFontElement(name: string, url: string): HTMLElement {
    const css = Object.hasOwn(Graph.fontMapping, url) ? Graph.fontMapping[url] : null;
    if (css === null && Graph.isCssFontUrl(url)) {
      const link = document.createElement('link');
      link.rel = 'stylesheet';
      link.type = 'text/css';
      link.setAttribute('charset', 'UTF-8');
      link.href = Graph.rewriteGoogleFontUrl(url);
      return link;
    }
    const style = document.createElement('style');
    style.textContent = css ?? `@font-face {\nfont-family: ${toCssString(name)};\nsrc: url(${toCssString(url)});\n}`;
    return style;
  },

  /** Loads a font. The callback hears when there is nothing more to wait for, also after a failure. */
  addFont(name: string, url?: string | null, callback?: (() => void) | null): string {
    const key = (name ?? '').toLowerCase();
    const known = Graph.customFontElements[key];
    if (!key || !url || ownFonts.has(key) || known?.url === url) {
      callback?.();
      return name;
    }
    known?.elt.remove();
    delete Graph.customFontElements[key];
    const elt = Graph.createFontElement(name, getSecureAddress(url));
    Graph.customFontElements[key] = { name, url, elt };
    if (callback && elt.nodeName === 'LINK') {
      elt.addEventListener('load', callback, { once: true });
      elt.addEventListener('error', callback, { once: true });
    } else {
      callback?.();
    }
    document.head?.append(elt);
    return name;
  },

  /** Loads the fonts that the elements of a label name. */
  processFontAttributes(element: Element): void {
    for (const styled of element.querySelectorAll<HTMLElement>('[data-font-src]')) {
      const name = styled.localName === 'font' ? styled.getAttribute('face') : getFirstFamily(styled.style.fontFamily);
      if (name) Graph.addFont(name, styled.getAttribute('data-font-src'));
    }
  },

  /** Loads the font that a cell's style names. */
  processFontStyle<T extends StyleMap | null | undefined>(style: T): T {
    const source = style?.['fontSource'];
    if (source != null && style?.['fontFamily'] != null) {
      try {
        Graph.addFont(style['fontFamily'], decodeURIComponent(source));
      } catch {
        // The text is shown in another font.
      }
    }
    return style;
  },
};

type Fonts = typeof fonts;
type Statics = typeof statics;
declare module '../Graph' {
  interface Graph extends Fonts {}
  namespace Graph {
    let customFontElements: Statics['customFontElements'];
    let fontMapping: Statics['fontMapping'];
    let isCssFontUrl: Statics['isCssFontUrl'];
    let isGoogleFontUrl: Statics['isGoogleFontUrl'];
    let rewriteGoogleFontUrl: Statics['rewriteGoogleFontUrl'];
    let createFontElement: Statics['createFontElement'];
    let addFont: Statics['addFont'];
    let processFontAttributes: Statics['processFontAttributes'];
    let processFontStyle: Statics['processFontStyle'];
  }
}
extend(Graph, fonts);
Object.assign(Graph, statics);

// Fonts are asked for as soon as something that is shown names them.
wrap(
  Graph.prototype,
  'postProcessCellStyle',
  previous =>
    function (cell, style) {
      return Graph.processFontStyle(previous.call(this, cell, style));
    },
);
wrap(
  qzCellRenderer.prototype,
  'redrawLabelShape',
  previous =>
    function (label) {
      previous.call(this, label);
      if (label.node && String(label.value).includes(FONT_SOURCE)) Graph.processFontAttributes(label.node);
    },
);
