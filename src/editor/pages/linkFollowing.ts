import { extend, feature, wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../graph';
import { getLinkedPageId } from '../graph/links/linkKinds';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { atStart } from '../ui/EditorUi/startSteps';
import type { DiagramPage } from './DiagramPage';

/** The page behind a link such as "data:page/id,abc"; null when it is gone. */
const findPage = (ui: EditorUi, link: string): DiagramPage | null => ui.getPageById(getLinkedPageId(link));

const isClick = (event: any): boolean => qzEvent.isTouchEvent(event) || !qzEvent.isPopupTrigger(event);

const linkFollowing = feature<EditorUi>()({
  /** What a link that acts inside the diagram is called. */
  getCustomLinkTitle(href: string): string {
    return this.editor.graph.getCustomLinkTitle(href);
  },

  /** Shows the page that a link leads to, or runs its actions. Throws for a link that can't be followed. */
  handleCustomLink(href: string, cell?: qzCell | null): void {
    if (!Graph.isPageLink(href)) {
      // The graph's own operation: windows replace what it is called by.
      this.editor.graph.handleCustomLink(href, cell);
      return;
    }
    const page = findPage(this, href);
    if (!page) throw new Error(qzResources.get('pageNotFound', null, 'Page not found'));
    this.selectPage(page);
  },
});

type LinkFollowing = typeof linkFollowing;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends LinkFollowing {}
}
extend(EditorUi, linkFollowing);

/** Lets the links in a window's diagram lead to its pages, and shows the user what is wrong with them. */
function connectLinks(ui: EditorUi): void {
  const { graph } = ui.editor;

  wrap(
    graph,
    'getLinkTitle',
    previous => href =>
      Graph.isPageLink(href)
        ? (findPage(ui, href)?.getName() ?? qzResources.get('pageNotFound'))
        : previous.call(graph, href),
  );

  graph.customLinkClicked = (link, cell) => {
    try {
      const before = graph.getGraphBounds().clone();
      ui.handleCustomLink(link, cell);
      if (ui.chromelessResize && !before.equals(graph.getGraphBounds())) {
        ui.chromelessResize();
        if (cell && graph.model.contains(cell)) graph.scrollCellToVisible(cell);
      }
      return true;
    } catch (error) {
      ui.handleError(error);
      return false;
    }
  };

  wrap(graph, 'addClickHandler', previous => (highlight, beforeClick, onClick) => {
    const follow = (event: any, link?: string | null, cell?: qzCell | null): void => {
      // Links in labels are told only by their elements.
      const href = link ?? (qzEvent.getSource(event) as Element).closest?.('a')?.getAttribute('href');
      if (href && graph.isCustomLink(href) && isClick(event) && graph.customLinkClicked(href, cell)) {
        qzEvent.consume(event);
      }
      beforeClick?.(event, link, cell);
    };
    previous.call(graph, highlight, follow, onClick);
  });

  wrap(graph, 'labelLinkClicked', previous => (state, element, event) => {
    const href = element.getAttribute('href');
    if (!href || !graph.isCustomLink(href) || !isClick(event)) {
      previous.call(graph, state, element, event);
      return;
    }
    // A click on a cell that can be edited is for the cell.
    if (!graph.isEnabled() || graph.isCellLocked(state.cell)) {
      graph.customLinkClicked(href, state.cell);
      graph.getRubberband()?.reset();
    }
    qzEvent.consume(event);
  });
}

atStart({ run: ui => connectLinks(ui) });
