import { qzResources } from '../../core/util/qzResources';
import { parseDocument } from '../parseDocument';
import { GraphViewer } from './GraphViewer';
import { replaceViewer } from './replacing';
import type { ViewerConfig } from './ViewerConfig';
import viewerCss from './viewer.css?inline';

declare global {
  /** What the page's elements show. Codes for other pages bring this script along, so that it may run several times. */
  var shownDiagrams: WeakMap<Element, string | null> | undefined;
}

/** Tells in place of the diagram what is wrong with it, and whose address that concerns. */
function showFailure(element: HTMLElement, error: unknown, url?: string): void {
  const { message } = error as Error;
  element.textContent = url ? `${message}: ${url}` : message;
  console.error(element.textContent, element, error);
}

/** One damaged diagram keeps no other from being shown. */
function showingFailures(element: HTMLElement, work: () => void, url?: string): void {
  try {
    work();
  } catch (error) {
    showFailure(element, error, url);
  }
}

function parseConfig(data: string): ViewerConfig {
  try {
    return JSON.parse(data);
  } catch (error) {
    throw new Error(`data-qzgraph: ${(error as Error).message}`);
  }
}

const statics = {
  /** Sites that may not show diagrams in frames of their own, by the ends of their addresses. */
  blockedHosts: [] as string[],

  /** Puts a viewer into every element of a class that has none for its diagram. */
  processElements(classname = 'qzgraph'): void {
    globalThis.shownDiagrams ??= new WeakMap();
    for (const element of GraphViewer.getElementsByClassName(classname)) {
      const data = element.getAttribute('data-qzgraph');
      if (globalThis.shownDiagrams.get(element) === data) continue;
      globalThis.shownDiagrams.set(element, data);
      element.textContent = '';
      replaceViewer(element);
      showingFailures(element, () => GraphViewer.createViewerForElement(element));
    }
  },

  /** A list that stays as it is while the page changes. */
  getElementsByClassName(classname: string): HTMLElement[] {
    return [...document.getElementsByClassName(classname)] as HTMLElement[];
  },

  createViewerForElement(element: HTMLElement, callback?: ((viewer: GraphViewer) => void) | null): void {
    const data = element.getAttribute('data-qzgraph');
    if (!data) return;
    const config = parseConfig(data);
    const { url } = config;
    const create = (xml: string): void => {
      const viewer = new GraphViewer(element, parseDocument(xml).documentElement, config);
      callback?.(viewer);
    };
    if (!url) {
      create(config.xml ?? '');
      return;
    }
    // The page may have another diagram for the element by the time this one comes
    const ifWanted = (show: () => void): void => {
      if ((element.getAttribute('data-qzgraph') ?? data) === data) show();
    };
    GraphViewer.getUrl(
      url,
      text => ifWanted(() => showingFailures(element, () => create(text), url)),
      () => ifWanted(() => showFailure(element, new Error(qzResources.get('cannotOpenFile')), url)),
    );
  },

  /** The text at an address, at once when the page has brought it along. */
  getUrl(url: string, onload: (text: string) => void, onerror?: ((error: unknown) => void) | null): void {
    if (Object.hasOwn(GraphViewer.cachedUrls, url)) {
      onload(GraphViewer.cachedUrls[url]);
      return;
    }
    const request = new XMLHttpRequest();
    request.open('GET', url);
    request.onload = () => onload(request.responseText);
    request.onerror = event => onerror?.(event);
    request.send();
  },

  /** One of the frames around this page belongs to a site that may not show diagrams. */
  blockedAncestorFrames(): boolean {
    try {
      const { ancestorOrigins, hostname } = location;
      if (!hostname) return false;
      return [...ancestorOrigins].some(origin => GraphViewer.blockedHosts.some(host => origin.endsWith(host)));
    } catch {
      return false;
    }
  },

  /** Adds the rules for viewers to the page, or to the shadow of an element, which those of the page don't reach. */
  initCss(place: HTMLElement | ShadowRoot = document.head): void {
    const style = document.createElement('style');
    style.className = 'qzViewerRules';
    style.textContent = viewerCss;
    place.appendChild(style);
  },
};

type Statics = typeof statics;
declare module './GraphViewer' {
  namespace GraphViewer {
    let blockedHosts: Statics['blockedHosts'];
    let processElements: Statics['processElements'];
    let getElementsByClassName: Statics['getElementsByClassName'];
    let createViewerForElement: Statics['createViewerForElement'];
    let getUrl: Statics['getUrl'];
    let blockedAncestorFrames: Statics['blockedAncestorFrames'];
    let initCss: Statics['initCss'];
  }
}
Object.assign(GraphViewer, statics);
