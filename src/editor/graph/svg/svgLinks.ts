import { extend, feature } from '../../../core/compose';
import { Graph } from '../Graph';
import { completeAddress } from '../links/links';

const XLINK = 'xlink:href';
/** Does nothing when it is followed; viewers take an empty address for that of the file. */
const INERT = 'javascript:void(0);';

const getHref = (link: Element): string | null => link.getAttribute('href') ?? link.getAttribute(XLINK);

const setHref = (link: Element, href: string): void => {
  link.setAttribute('href', href);
  if (link.hasAttribute(XLINK)) link.setAttribute(XLINK, href);
};

/** The links in finished SVG. */
const svgLinks = feature<Graph>()({
  /** Lets clicks on links do nothing. */
  disableSvgLinks(node: Element, visit?: ((link: SVGAElement) => void) | null): void {
    for (const link of node.querySelectorAll<SVGAElement>('a')) {
      if (getHref(link) != null) {
        link.style.pointerEvents = 'none';
        setHref(link, '');
      }
      visit?.(link);
    }
  },

  /**
   * Lets links to the web lead there as in the editor, and says where they open. Custom links only work in the editor, so
   * they can be removed.
   */
  updateSvgLinks(node: Element, target?: string | null, removeCustom = false): void {
    for (const link of node.querySelectorAll('a')) {
      const written = getHref(link);
      if (written == null) continue;
      const href = completeAddress(written);
      if (href !== written) setHref(link, href);
      if (link.getAttribute('target') != null) continue;
      if (target && /^https?:\/\//.test(href)) link.setAttribute('target', target);
      else if (removeCustom && this.isCustomLink(href)) setHref(link, INERT);
    }
  },
});

type SvgLinks = typeof svgLinks;
declare module '../Graph' {
  interface Graph extends SvgLinks {}
}
extend(Graph, svgLinks);
