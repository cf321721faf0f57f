import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { isSandboxed } from '../../../core/util/isSandboxed';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';
import { asksForWindow } from './asksForWindow';
import { PAGE_LINK } from './linkKinds';
import { toReadableAddress } from './readableAddress';

const XLINK = 'xlink:href';

/** Protocols that the browser shows itself. All others belong to programs, which need no window. */
const browserProtocols = new Set(['http:', 'https:', 'ftp:', 'file:', 'data:', 'blob:', 'about:']);

const getProtocol = (href: string): string | null => /^\s*([a-z][a-z\d+.-]*:)/i.exec(href)?.[1].toLowerCase() ?? null;

/** The end of names that are files beside the page rather than sites. */
const fileEndings =
  /\.(?:x?html?|php|aspx?|jsp|pdf|svg|png|jpe?g|gif|webp|txt|md|csv|json|xml|zip|docx?|xlsx?|pptx?|kestle)$/i;

/** True for the address of a site as people type it, without its protocol: "example.com/page". */
function isSite(href: string): boolean {
  const host = /^(?:[\p{L}\d-]+\.)+\p{L}{2,}(?=[:/?#]|$)/u.exec(href)?.[0];
  return host !== undefined && (href.startsWith('www.') || !fileEndings.test(host));
}

const isMailAddress = (href: string): boolean => /^[^\s@:/?#]+@(?:[\p{L}\d-]+\.)+\p{L}{2,}$/u.test(href);

/** The address that a browser understands: people leave out the protocol. Files beside the page stay what they are. */
export function completeAddress(href: string): string {
  if (isMailAddress(href)) return `mailto:${href}`;
  return isSite(href) ? `https://${href}` : href;
}

/** The beginning and the end of a text that is too long. */
const shorten = (text: string, length: number): string =>
  text.length > length ? `${text.slice(0, Math.round(length / 2))}...${text.slice(-Math.round(length / 4))}` : text;

/** A click or tap, as opposed to a gesture that asks for the context menu. */
const isFollowing = (event: any): boolean =>
  qzEvent.isTouchEvent(event) ||
  qzEvent.isMiddleMouseButton(event) ||
  (qzEvent.isLeftMouseButton(event) && !qzEvent.isPopupTrigger(event));

/** The links of cells and in their labels: what they are, where they lead and how they open. */
const links = feature<Graph>()({
  getLinkForCell(cell: qzCell | null | undefined): string | null {
    return Graph.sanitizeLink(cell?.getAttribute('link'));
  },

  setLinkForCell(cell: qzCell, link: string | null | undefined): void {
    this.setAttributeForCell(cell, 'link', link || null);
  },

  getLinkTargetForCell(cell: qzCell | null | undefined): string | null {
    return cell?.getAttribute('linkTarget') || null;
  },

  /** The link that a click on the cell follows: its own or that of the nearest cell around it. */
  getClickableLinkForCell(cell: qzCell | null | undefined): string | null {
    for (let owner = cell ?? null; owner; owner = this.model.getParent(owner)) {
      const link = this.getLinkForCell(owner);
      if (link) return link;
    }
    return null;
  },

  /** True for a text that users mean as a link when they drop or paste it. */
  isLink(text: string | null | undefined): boolean {
    return text != null && /^(?:(?:https?|ftp):\/\/|mailto:|data:(?:page|action)\/)\S+$/i.test(text.trim());
  },

  isRelativeUrl(href: string | null | undefined): boolean {
    return href != null && getProtocol(href) === null && !href.startsWith('//');
  },

  /** Relative links start from the page that shows the diagram, unless they name another site. */
  getAbsoluteUrl<T extends string | null | undefined>(href: T): T {
    if (!href || !this.isRelativeUrl(href)) return href;
    if (href.startsWith('#')) return ((this.baseUrl ?? '') + href) as T;
    const address = completeAddress(href);
    if (address !== href) return address as T;
    try {
      return new URL(href, document.baseURI).href as T;
    } catch {
      return href;
    }
  },

  /** True for links that are for other programs, such as those to mail addresses. */
  isExternalProtocol(href: string): boolean {
    const protocol = getProtocol(completeAddress(href));
    return protocol !== null && !browserProtocols.has(protocol);
  },

  /** Whether the link opens in a window of its own. Left to the graph, those that lead to other sites do. */
  isBlankLink(href: string): boolean {
    if (this.isExternalProtocol(href)) return false;
    if (this.linkPolicy !== 'auto') return this.linkPolicy === 'blank';
    const link = this.getAbsoluteUrl(href);
    return !URL.canParse(link) || new URL(link).host !== window.location.host;
  },

  /**
   * Opens a link and gives the window that shows it: this one when no other was needed, null when the other is
   * blocked or shares nothing with this one. `allowOpener` lets the opened page talk to this one.
   */
  openLink(href: string | null | undefined, target?: string | null, allowOpener = false): Window | null {
    const link = Graph.sanitizeLink(href);
    if (link === null) return window;
    const isTop = window === window.top;
    try {
      if (target === '_self' && !isTop) {
        window.location.href = link;
      } else if (target === '_top' && isTop && link.startsWith(`${this.baseUrl}#`)) {
        const anchor = link.slice(link.indexOf('#'));
        // The page only learns about an anchor that changes.
        if (window.location.hash === anchor) window.location.hash = '';
        window.location.hash = anchor;
      } else {
        // Windows that share nothing look as if they were refused, as they may be in such a frame.
        const isRestricted = isSandboxed();
        const features = allowOpener || isRestricted ? undefined : 'noopener,noreferrer';
        const opened = window.open(link, target || '_blank', features);
        if (!opened && isRestricted) this.fireEvent(new qzEventObject('linkRefused', 'link', link));
        if (opened && !allowOpener) opened.opener = null;
        return opened;
      }
    } catch {
      // Refused by the platform, which tells the user itself.
    }
    return window;
  },

  /** A link in a label was clicked. Where the cell can be edited the click is for the cell. */
  labelLinkClicked(state: qzCellState, element: Element, event: any): void {
    const read = (): string | null => element.getAttribute('href') ?? element.getAttribute(XLINK);
    if (read() !== Graph.sanitizeLink(read())) Graph.sanitizeNode(element);
    const href = read();
    if (!href || this.isCustomLink(href) || !isFollowing(event)) return;
    if (!this.isEnabled() || this.isCellLocked(state.cell)) {
      const target = this.isBlankLink(href) ? this.linkTarget : '_top';
      this.openLink(this.getAbsoluteUrl(href), asksForWindow(event) ? '_blank' : target);
    }
    qzEvent.consume(event);
  },

  /** What the link is called where it is shown to users. */
  getLinkTitle(href: string): string {
    return this.isCustomLink(href) ? this.getCustomLinkTitle(href) : toReadableAddress(href);
  },

  /** The link of a selected cell, for the hint beside it. */
  createLinkForHint(
    link: string | null | undefined,
    label?: string | null,
    associatedCell?: qzCell | null,
  ): HTMLAnchorElement {
    // An unsafe link gives way to one that does nothing when it is followed.
    const href = Graph.sanitizeLink(link) ?? 'javascript:void(0);';
    const isCustom = this.isCustomLink(href);
    const title = this.getLinkTitle(href);
    const element = document.createElement('a');
    element.rel = this.linkRelation;
    element.href = this.getAbsoluteUrl(href);
    element.title = shorten(title, 80);
    if (this.linkTarget) element.target = this.linkTarget;
    element.textContent = shorten(label || title, 40);
    if (isCustom) {
      qzEvent.addListener(element, 'click', event => {
        this.customLinkClicked(href, associatedCell);
        qzEvent.consume(event);
      });
    } else if (isSandboxed()) {
      element.addEventListener('click', event => {
        event.preventDefault();
        this.openLink(element.href, element.target);
      });
    }
    return element;
  },
});

const statics = {
  isPageLink(href: string | null | undefined): boolean {
    return href?.startsWith(PAGE_LINK) ?? false;
  },

  /** Makes links to pages anchors of the document. `removeNamespace` writes them as HTML has them. */
  rewritePageLinks(doc: Document, removeNamespace = false): void {
    for (const element of doc.getElementsByTagName('a')) {
      for (const name of ['href', XLINK]) {
        const link = element.getAttribute(name);
        if (link === null) continue;
        const isMoved = removeNamespace && name === XLINK;
        if (isMoved) element.removeAttribute(name);
        element.setAttribute(
          isMoved ? 'href' : name,
          Graph.isPageLink(link) ? `#${link.slice(link.indexOf(':') + 1)}` : link,
        );
      }
    }
  },
};

type Links = typeof links;
type Statics = typeof statics;
declare module '../Graph' {
  interface Graph extends Links {}
  namespace Graph {
    let isPageLink: Statics['isPageLink'];
    let rewritePageLinks: Statics['rewritePageLinks'];
  }
}
extend(Graph, links);
Object.assign(Graph, statics);
