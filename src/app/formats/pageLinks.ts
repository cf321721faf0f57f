import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { Graph } from '../../editor/graph';
import { parseLabel } from '../../editor/graph/labels/labelContents';
import { ACTION_LINK, getLinkedPageId, PAGE_LINK } from '../../editor/graph/links/linkKinds';
import type { BackgroundImage } from '../../editor/graph/pages/backgroundImages';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

/** New page ids by the old ones. */
type PageMapping = Record<string, string>;

const lookUp = (mapping: PageMapping, id: string): string | null => (Object.hasOwn(mapping, id) ? mapping[id] : null);

/** Pages that come into a document get new ids: the links to them follow. */
const pageLinks = feature<EditorUi>()({
  /** The rewritten link, or null for one whose page did not come along. */
  updatePageLink(mapping: PageMapping, link: string): string | null {
    if (Graph.isPageLink(link)) {
      const id = lookUp(mapping, getLinkedPageId(link));
      return id && PAGE_LINK + id;
    }
    return link.startsWith(ACTION_LINK) ? this.updateActionLink(mapping, link) : link;
  },

  updateActionLink(mapping: PageMapping, link: string): string {
    try {
      const action = JSON.parse(link.slice(ACTION_LINK.length));
      if (!action.actions) return link;
      for (const step of action.actions) {
        if (!step.open || !Graph.isPageLink(step.open)) continue;
        const id = lookUp(mapping, getLinkedPageId(step.open));
        if (id) step.open = PAGE_LINK + id;
        else if (!this.getPageById(getLinkedPageId(step.open))) delete step.open;
      }
      return ACTION_LINK + JSON.stringify(action);
    } catch {
      return link;
    }
  },

  updatePageLinksForCell(mapping: PageMapping, cell: qzCell): void {
    const { graph } = this.editor;
    const link = graph.getLinkForCell(cell);
    const updated = link && this.updatePageLink(mapping, link);
    if (updated !== link) graph.setLinkForCell(cell, updated);
    const mayHoldLinks = /<a\b/i.test(graph.convertValueToString(cell));
    if (mayHoldLinks && graph.isMarkupLabel(cell)) this.updatePageLinksInLabel(mapping, cell);
    for (const child of cell.children ?? []) this.updatePageLinksForCell(mapping, child);
  },

  updatePageLinksInLabel(mapping: PageMapping, cell: qzCell): void {
    const { graph } = this.editor;
    // The label is read as it is stored, since placeholders have to stay.
    const content = parseLabel(graph.convertValueToString(cell));
    const anchors = content.querySelectorAll('a[href]');
    for (const anchor of anchors) {
      const href = this.updatePageLink(mapping, anchor.getAttribute('href')!);
      if (href) anchor.setAttribute('href', href);
      else anchor.removeAttribute('href');
    }
    if (anchors.length) graph.labelChanged(cell, content.innerHTML);
  },

  /** A page that shows another one behind its cells has the link as address until that one was drawn. */
  updateBackgroundPageLink(mapping: PageMapping, image: Partial<BackgroundImage> | null | undefined): void {
    const link = image?.originalSrc ?? image?.src;
    if (!link || !Graph.isPageLink(link)) return;
    const id = lookUp(mapping, getLinkedPageId(link));
    if (id) image!.originalSrc = PAGE_LINK + id;
  },

  /** Links of imported cells to pages that the document has keep pointing there. */
  addLocalPagesToMapping(mapping: PageMapping): void {
    for (const page of this.pages ?? []) {
      if (!Object.hasOwn(mapping, page.getId())) mapping[page.getId()] = page.getId();
    }
  },
});

type PageLinks = typeof pageLinks;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends PageLinks {}
}
extend(EditorUi, pageLinks);
