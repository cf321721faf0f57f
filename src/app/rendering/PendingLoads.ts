import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { isSuccess } from '../formats/resources/urls';

/** How long a style sheet of web fonts may take, in milliseconds. */
const styleSheetTimeout = 10_000;

/** The addresses between the brackets behind each marker, such as "url(". */
function findAddresses(css: string, marker: string): string[] {
  const parts = css.split(marker).slice(1);
  return parts.filter(part => part.includes(')')).map(part => Editor.trimCssUrl(part.slice(0, part.indexOf(')'))));
}

function preload(url: string, kind: 'style' | 'font'): HTMLLinkElement {
  const link = document.createElement('link');
  link.rel = 'preload';
  link.as = kind;
  link.href = url;
  // Browsers load fonts without cookies; another way of loading would load them twice.
  if (kind === 'font') link.crossOrigin = 'anonymous';
  document.head.append(link);
  return link;
}

/** What was asked for since the page has loaded, by address. It loads once, however many exports use it. */
const cssPreload = new Set<string>();
const fontPreload = new Set<string>();

/**
 * Counts what a drawing still waits for: images, fonts and the style sheets that name them. Whatever never answers is
 * given up after a while and is missing in the export.
 */
export class PendingLoads {
  /** How long an image or a font may take, in milliseconds. */
  static timeout = 20_000;

  /** One count belongs to the renderer, until it has drawn everything. */
  private waitCounter = 1;
  private readonly imageCache = new Map<string, HTMLImageElement>();
  /** The addresses of images that have not come. */
  readonly missing = new Set<string>();
  private finish!: () => void;
  /** Resolves when nothing is left to wait for. */
  readonly finished = new Promise<void>(resolve => {
    this.finish = resolve;
  });

  decrementWaitCounter(): void {
    this.waitCounter--;
    if (this.waitCounter < 1) this.finish();
  }

  /** Takes one count and returns what releases it, once, however often it is called. */
  private addWait(): () => void {
    this.waitCounter++;
    let isOpen = true;
    const release = (): void => {
      if (!isOpen) return;
      isOpen = false;
      clearTimeout(timer);
      this.decrementWaitCounter();
    };
    const timer = setTimeout(release, PendingLoads.timeout);
    return release;
  }

  waitForImages(tagName: string, attributeName: string): void {
    for (const element of document.body.getElementsByTagName(tagName)) {
      const source = element.getAttribute(attributeName);
      if (!source || this.imageCache.has(source)) continue;
      const loader = new Image();
      const release = this.addWait();
      loader.onerror = release;
      loader.onload = () => {
        this.missing.delete(loader.src);
        release();
      };
      loader.src = source;
      this.missing.add(loader.src);
      this.imageCache.set(source, loader);
    }
  }

  /** Waits for the fonts that the style sheets inside an element import. */
  waitForGoogleFontImports(element: Element): void {
    for (const style of element.getElementsByTagName('style')) {
      for (const url of findAddresses(style.textContent ?? '', '@import url(')) this.processGoogleFontCss(url);
    }
  }

  /** Waits for a style sheet of the web font service and for the fonts that it names. Others are not waited for. */
  processGoogleFontCss(url: string): void {
    if (!Graph.isGoogleFontUrl(url) || cssPreload.has(url)) return;
    cssPreload.add(url);
    preload(url, 'style');
    const release = this.addWait();
    qzUtils.get(
      url,
      request => {
        if (isSuccess(request)) this.waitForFonts(request.getText() ?? '');
        release();
      },
      release,
      false,
      styleSheetTimeout,
      release,
    );
  }

  waitForFonts(css: string): void {
    for (const url of findAddresses(css, 'url(')) this.waitForFont(url);
  }

  waitForFont(url: string): void {
    if (fontPreload.has(url)) return;
    fontPreload.add(url);
    const link = preload(url, 'font');
    link.onload = link.onerror = this.addWait();
  }
}
