/*
 * Decides what a click in the graph does: follow a link, run a custom one, or open the larger view
 * from the background. The graph calls one function before a link is followed and another for
 * clicks on the background. Inside a larger view, ui is the handle that closes it.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import type { Graph } from '../../editor/graph';
import { asksForWindow } from '../../editor/graph/links/asksForWindow';
import { GraphViewer, type Lightbox } from './GraphViewer';

const links = feature<GraphViewer>()({
  /** Lets a graph follow its links; in a larger view, those that stay in this window close it. */
  addClickHandler(graph: Graph, ui?: Lightbox | null): void {
    const { highlight, target } = this.graphConfig;
    if (target) graph.linkPolicy = target;

    const beforeLink = (event: any, href?: string | null, cell?: qzCell | null): void => {
      const source = qzEvent.getSource(event) as Element | null;
      const link = href ?? source?.closest?.('a')?.getAttribute('href') ?? null;
      const isCustom = graph.isCustomLink(link);
      // Links that open elsewhere leave the larger view open, since this window keeps its page.
      const isElsewhere = !!link && (graph.isExternalProtocol(link) || graph.isBlankLink(link) || asksForWindow(event));
      if (ui && link && !isCustom && !isElsewhere) {
        // The link is followed first.
        setTimeout(() => ui.destroy());
        return;
      }
      // A touch counts even where it would also trigger a popup menu. When the handler gives
      // false, the event goes on unconsumed.
      if (link && isCustom && (qzEvent.isTouchEvent(event) || !qzEvent.isPopupTrigger(event))) {
        if (!graph.customLinkClicked(link, cell)) return;
        window.getSelection()?.removeAllRanges();
        qzEvent.consume(event);
      } else if (ui && !link) {
        qzEvent.consume(event);
      }
    };

    const clickBackground = (event: any): void => {
      // With a toolbar configured, a tap on the background doesn't open the larger view. A larger
      // view never opens another.
      const isForToolbar = qzEvent.isTouchEvent(event) && this.toolbarItems.length > 0;
      if (ui || !this.lightboxClickEnabled || isForToolbar) return;
      try {
        this.showLightbox();
      } catch (error) {
        alert((error as Error).message);
      }
    };

    graph.addClickHandler(highlight, beforeLink, clickBackground);
  },
});

type Links = typeof links;
declare module './GraphViewer' {
  interface GraphViewer extends Links {}
}
extend(GraphViewer, links);
