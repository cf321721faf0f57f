import { Graph } from '../graph';
import { PAGE_LINK } from '../graph/links/linkKinds';
import type { DiagramPage } from '../pages';

/** Where links to a page lead in a printed document. */
export const markPage = (firstSheet: Element, pageId: string): void => {
  firstSheet.id = `page/id,${pageId}`;
};

/** Labels can be laid out from the corner of the drawing. A link around one would reach from there over other links. */
function limitToLabel(link: Element): void {
  for (const label of link.getElementsByTagName('foreignObject')) {
    const { style } = label.firstElementChild as HTMLElement;
    const shift = (name: string, length: string): void =>
      label.setAttribute(name, String(Number(label.getAttribute(name)) + Number.parseFloat(length)));
    shift('x', style.marginLeft);
    shift('y', style.paddingTop);
    style.marginLeft = style.paddingTop = '0';
  }
}

/**
 * Lets the links of a printed document lead to its pages, in the form that PDF files take over. Links to pages that it
 * doesn't have, and those for actions of the editor, are none there: even an empty anchor leads to the first page.
 */
export function finishLinks(doc: Document, graph: Graph, pages: (DiagramPage | null)[]): void {
  const known = new Set(pages.map(page => PAGE_LINK + page?.getId()));
  for (const link of doc.body.getElementsByTagName('a')) {
    limitToLabel(link);
    for (const name of ['href', 'xlink:href']) {
      const href = link.getAttribute(name);
      if (href && graph.isCustomLink(href) && !known.has(href)) link.removeAttribute(name);
    }
  }
  Graph.rewritePageLinks(doc, true);
}
