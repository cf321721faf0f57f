/*
 * Turns an element of the page and its configuration into a working viewer: the options are read,
 * the element is prepared, a graph that can't be edited is built in it, and the diagram is loaded.
 * The graph's methods are wrapped or replaced on that one instance, so that links, background,
 * bounds, folding and panning go through the viewer. The wrappers look up the pages and the
 * current page when they are called, and so follow whatever page is shown. Graph, editor and
 * wrappers have to be in place before the diagram is set, because drawing the first page uses
 * them.
 */
import { extend, feature, wrap } from '../../core/compose';
import { findTarget } from '../../core/handler/pressOrder';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { getLinkedPageId } from '../../editor/graph/links/linkKinds';
import type { BackgroundImage } from '../../editor/graph/pages/backgroundImages';
import { whenStencilsComeLate } from '../../editor/graph/styles/stencils';
import { Editor } from '../../editor/ui/Editor';
import { isDarkPlace, watchPageColors } from '../darkPages';
import { shareSwipes } from '../swipes';
import { GraphViewer } from './GraphViewer';
import { forgetChosenLengths, replaceViewer } from './replacing';

/**
 * The graph draws into a div of its own, since the viewer's element also holds other parts, such
 * as the stop that addKeyboard appends.
 */
function createGraph(element: HTMLElement): Graph {
  const container = document.createElement('div');
  container.className = 'qzViewerDiagram';
  element.append(container);
  const graph = new Graph();
  graph.isViewer = () => true;
  graph.transparentBackground = true;
  graph.resetViewOnRootChange = false;
  graph.init(container);
  (graph.view.getOverlayPane() as Element).classList.add('qzViewerOverlay');
  graph.setEnabled(false);
  graph.setConnectable(false);
  graph.gridEnabled = false;
  graph.autoScroll = false;
  return graph;
}

const initialization = feature<GraphViewer>()({
  init(element: HTMLElement, xmlNode: Element | null): void {
    const config = this.graphConfig;
    // Comparing with true means that a string such as "true" leaves these options off, while the
    // lightbox stays on unless it is exactly false.
    this.autoCrop = config['auto-crop'] === true;
    this.autoOrigin = config['auto-origin'] === true;
    this.responsive = config.responsive === true;
    this.showTitleAsTooltip = config['title-tooltip'] === true;
    this.lightboxClickEnabled = config.lightbox !== false;
    // Splitting an empty text gives one empty string, which the filter drops, so a missing toolbar
    // setting yields an empty list and no toolbar.
    this.toolbarItems = (config.toolbar ?? '').split(/\s+/).filter(Boolean);
    this.layersEnabled = this.toolbarItems.includes('layers');
    this.tagsEnabled = this.toolbarItems.includes('tags');

    replaceViewer(element);
    forgetChosenLengths(element);
    const { style } = element;
    // What the page itself has set must be recorded before setXmlNode runs: setGraphXml and
    // positionGraph write sizes to the same style, and these would then pass for the page's own.
    this.widthIsEmpty = !style.width;
    this.heightIsEmpty = !style.height;
    this.initialWidth = style.width;
    // Absolutely positioned parts inside count from the nearest positioned ancestor, which has to
    // be this element. A position that the page has chosen is kept.
    if (getComputedStyle(element).position === 'static') style.position = 'relative';
    element.classList.add('qzViewer');
    element.classList.toggle('qzViewerResponsive', this.responsive);
    // Style rules of the document don't reach into a shadow tree, so each shadow root gets its
    // own, once for all viewers in it.
    const root = element.getRootNode();
    if (root instanceof ShadowRoot && !root.querySelector('.qzViewerRules')) GraphViewer.initCss(root);
    this.updateDarkMode();
    if (config['dark-mode'] === undefined) watchPageColors(element, () => this.updateDarkMode());

    // From here on the viewer may stay without graph and editor, which is why methods such as
    // setGraphXml and positionGraph return early when they are missing.
    if (GraphViewer.blockedAncestorFrames()) {
      element.textContent = qzResources.get('blockedFrame');
      return;
    }
    const graph = createGraph(element);
    graph.border = this.border;
    whenStencilsComeLate(() => graph.refresh());
    this.graph = graph;
    this.editor = this.createEditor(graph);
    this.connectGraph(graph);
    this.leaveWhenReplaced();
    this.addClickHandler(graph, this.lightbox);
    if (xmlNode) this.setXmlNode(xmlNode);
    if (this.toolbarItems.length) this.addToolbar();
    this.updateTitle(config.title);
    // Comes last, so that the size it remembers is the one after the diagram has been placed, and
    // the observer's first call finds no change.
    this.addSizeHandler();
  },

  // A configured value wins, even false; the surroundings count only where there is none. The
  // first call comes before there is a toolbar.
  updateDarkMode(): void {
    const { element, toolbar } = this;
    if (!element) return;
    this.darkMode = this.graphConfig['dark-mode'] ?? isDarkPlace(element);
    element.classList.toggle('geDarkMode', this.darkMode);
    // A toolbar inside of the element is dark with it.
    toolbar?.classList.toggle('geDarkMode', this.darkMode && !element.contains(toolbar));
  },

  /** Reads documents into the graph with their options, as far as they matter to readers. */
  createEditor(graph: Graph): Editor {
    const editor = new Editor(true, null, null, graph);
    // The later properties override those of the document: grid and scrollbars are off whatever it
    // says. Folding needs both the document's consent and a nav option that isn't false.
    editor.readGraphState = node => {
      const state = graph.createViewState(node);
      const foldingEnabled = state.foldingEnabled && this.graphConfig.nav !== false;
      graph.setViewState({ ...state, foldingEnabled, gridEnabled: false, scrollbars: false });
      graph.cellRenderer.forceControlClickHandler = foldingEnabled;
    };
    return editor;
  },

  connectGraph(graph: Graph): void {
    // The viewer's own variables come first; null hands the name on to the graph.
    wrap(graph, 'getGlobalVariable', previous => name => this.getPageVariable(name) ?? previous.call(graph, name));

    // A background that links to a page of this document is replaced by a picture of that page.
    // The link is kept as originalSrc, so the page can be found again when the same image is set
    // once more. If no such page exists, the index is −1, no model results and the image passes
    // unchanged.
    wrap(graph, 'setBackgroundImage', previous => (image: BackgroundImage | null) => {
      const link = image?.originalSrc ?? image?.src;
      const page = Graph.isPageLink(link) ? this.diagrams[this.getIndexById(getLinkedPageId(link!))] : null;
      const model = page && Editor.parseDiagramNode(page);
      previous.call(
        graph,
        model ? Object.assign(this.getImageForGraphModel(model), { originalSrc: link ?? undefined }) : image,
      );
    });

    // Counts the background image as part of the diagram. With a scale of 2, a translation of 10
    // and an image at 5 that is 100 wide, it begins at (10 + 5) * 2 = 30 and is 200 wide. Empty
    // bounds aren't added, as their mere position could stretch the result. Writing to a clone
    // leaves the graph's own rectangle as it was.
    wrap(graph, 'getGraphBounds', previous => () => {
      const bounds = previous.call(graph);
      const image = graph.backgroundImage;
      if (!image) return bounds;
      const { scale, translate } = graph.view;
      const behind = bounds.clone();
      behind.x = (translate.x + (image.x ?? 0)) * scale;
      behind.y = (translate.y + (image.y ?? 0)) * scale;
      behind.width = image.width * scale;
      behind.height = image.height * scale;
      if (bounds.width > 0 || bounds.height > 0) behind.add(bounds);
      return behind;
    });

    // Gives true even after an error or for an unknown page, so beforeLink consumes the event and
    // the browser doesn't follow the link itself.
    graph.customLinkClicked = (link, cell) => {
      try {
        if (Graph.isPageLink(link)) {
          if (!this.selectPageById(getLinkedPageId(link)))
            alert(qzResources.get('pageNotFound', null, 'Page not found'));
          // A page begins above the window when its link stood far down
          else if (this.element!.getBoundingClientRect().top < 0) this.element!.scrollIntoView();
        } else {
          // The clone keeps the old numbers for the comparison. The diagram moves to the corner
          // only if the link has changed its bounds, for instance by hiding cells.
          const before = graph.getGraphBounds().clone();
          graph.handleCustomLink(link, cell);
          if (!before.equals(graph.getGraphBounds())) this.crop();
        }
      } catch (error) {
        alert((error as Error).message);
      }
      return true;
    };

    // A diagram that is higher than the window moves with the page
    wrap(graph, 'scrollCellToVisible', previous => (cell, isCentered) => {
      previous.call(graph, cell, isCentered);
      // With "nearest", nothing scrolls when the cell is in sight already. A cell that isn't drawn
      // has no state and is passed over.
      graph.view.getState(cell)?.shape?.node?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    });

    // What is unfolded may need more room than the element has
    wrap(graph, 'foldCells', previous => (...parameters) => {
      const cells = previous.apply(graph, parameters);
      // A scale that the reader has chosen is left alone.
      if (this.isPannable() && !this.isZoomed()) this.resetPlace();
      return cells;
    });

    if (this.responsive) {
      // Takes the place of the graph's own handling, so fitDrawing has to fire the size event
      // itself.
      graph.sizeDidChange = () => this.fitDrawing(graph);
      // Readers can't move the diagram or change its scale.
      graph.container!.style.touchAction = 'manipulation';
    } else if (!this.lightbox) {
      shareSwipes(graph);
    }

    // Readers move the diagram with whatever button they have.
    const { panningHandler } = graph;
    // Besides the usual trigger, a press pans when it hits no target and part of the diagram lies
    // outside of the element.
    wrap(panningHandler, 'isPanningTrigger', previous => me => {
      return previous.call(panningHandler, me) || (!findTarget(graph, me) && this.isPannable());
    });
  },

  // The current page counts from 0, the variables from 1: a first page with a missing or empty
  // name is "Page-1". A document without pages still has a page count of 1.
  getPageVariable(name: string): string | number | null {
    const { diagrams, currentPage } = this;
    switch (name) {
      case 'page':
        return diagrams[currentPage]?.getAttribute('name') || `Page-${currentPage + 1}`;
      case 'pagenumber':
        return currentPage + 1;
      case 'pagecount':
        return diagrams.length || 1;
      case 'filename':
        return this.graphConfig.filename ?? null;
      default:
        return null;
    }
  },

  updateTitle(title = '', tooltip?: string | null): void {
    if (this.showTitleAsTooltip && this.graph?.container) this.graph.container.title = tooltip || title;
    if (!this.filename) return;
    this.filename.textContent = title;
    this.filename.title = tooltip || title;
  },

  notify(name: string): void {
    this.fireEvent(new qzEventObject(name));
  },
});

type Initialization = typeof initialization;
declare module './GraphViewer' {
  interface GraphViewer extends Initialization {}
}
extend(GraphViewer, initialization);
