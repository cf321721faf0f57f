import edit from '@tabler/icons/outline/pencil.svg?raw';
import close from '@tabler/icons/outline/x.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { iconUri } from '../../editor/pictures';
import { GraphViewer } from './GraphViewer';
import type { ToolbarButton, ViewerConfig } from './ViewerConfig';

const largestFit = 2;
const wheelStep = 1.1;
/** The larger view lies above whatever pages keep at their top, its menus above it, and tooltips above all. */
const zIndex = 2_147_483_000;

const lightboxes = feature<GraphViewer>()({
  /** Opens the larger view: in this page or, from within a frame, in a window of its own. */
  showLightbox(editable?: boolean | null, closable?: boolean | null, target?: string | null): void {
    const isWindow = this.graphConfig.lightbox === 'open' || window.self !== window.top;
    if (isWindow && GraphViewer.lightboxHost) {
      if (this.lightboxWindow && !this.lightboxWindow.closed) this.lightboxWindow.focus();
      else this.openLightboxWindow(editable ?? this.graphConfig.editable ?? true, closable ?? true, target ?? 'blank');
      // Many frames may not open windows
      if (this.lightboxWindow) return;
    }
    this.showLocalLightbox();
  },

  openLightboxWindow(editable: boolean, closable: boolean, target: string): void {
    const { graphConfig: config, currentPage } = this;
    this.lightboxWindow = this.openEditor({
      lightbox: 1,
      target,
      ...(editable && { edit: config.edit || '_blank' }),
      ...(closable && { close: 1 }),
      ...(this.layersEnabled && { layers: 1 }),
      ...(this.tagsEnabled && { tags: {} }),
      ...(config.nav !== false && { nav: 1 }),
      ...(config.highlight && { highlight: config.highlight.slice(1) }),
      ...(currentPage > 0 && { page: currentPage }),
    });
  },

  /** Opens the editor's page with this diagram, which it gets when it asks for it. */
  openEditor(parameters: Record<string, unknown>): Window | null {
    const host = new URL(GraphViewer.lightboxHost, document.baseURI).href.replace(/\/$/, '');
    const all = { client: 1, ...parameters, ...(urlParams.dev === '1' && { dev: '1' }) };
    const opened = window.open(`${host}/#P${encodeURIComponent(JSON.stringify(all))}`);
    window.addEventListener('message', ({ data, source }) => {
      if (data === 'ready' && source && source === opened) opened.postMessage(this.xml, new URL(host).origin);
    });
    return opened;
  },

  /** Leads to where the page says that its diagram is edited, or to the editor with a copy. */
  createEditButton(): Record<string, ToolbarButton> {
    const { edit: place, editable } = this.graphConfig;
    const isCopy = place === '_blank';
    const url = isCopy ? null : Graph.sanitizeLink(place);
    if (editable === false || !(isCopy ? GraphViewer.lightboxHost : url)) return {};
    const look = { title: qzResources.get(isCopy ? 'editCopy' : 'edit'), image: iconUri(edit, 24, '#000') };
    return { edit: isCopy ? { ...look, handler: () => void this.openEditor({}) } : { ...look, url: url! } };
  },

  /** Covers the page with a viewer of the same diagram. */
  showLocalLightbox(): void {
    const { graphConfig: config, darkMode, xmlNode } = this;
    const cover = document.createElement('div');
    cover.className = 'qzViewerLightbox';
    cover.style.zIndex = String(zIndex);
    cover.classList.toggle('geDarkMode', darkMode);
    cover.tabIndex = -1;
    cover.role = 'dialog';
    cover.ariaModal = 'true';
    cover.ariaLabel = config.title ?? config.filename ?? qzResources.get('fullscreen');
    const element = document.createElement('div');
    element.style.cssText = 'width:100%;height:100%';
    cover.append(element);

    const focused = document.activeElement as HTMLElement | null;
    const { overflow } = document.body.style;
    const destroy = (): void => {
      document.removeEventListener('keydown', closeByKey, true);
      place.disconnect();
      viewer.closeMenus();
      viewer.graph?.destroy();
      cover.remove();
      document.body.style.overflow = overflow;
      // The toolbar above the diagram has gone meanwhile.
      (focused?.isConnected ? focused : this.element)?.focus({ preventScroll: true });
    };

    const buttons: Record<string, ToolbarButton> = {
      ...this.createEditButton(),
      close: { title: qzResources.get('close'), image: iconUri(close, 24, '#000'), handler: destroy },
    };
    const items = this.toolbarItems.filter(item => ['layers', 'tags'].includes(item));
    const largerConfig: ViewerConfig = {
      ...{
        title: config.title,
        filename: config.filename,
        highlight: config.highlight,
        target: config.target,
        nav: config.nav,
      },
      page: this.currentPage,
      zoom: largestFit,
      toolbar: ['pages', 'zoom', ...items, ...Object.keys(buttons)].join(' '),
      'toolbar-nohide': true,
      'toolbar-buttons': buttons,
      'dark-mode': false,
    };
    this.hideToolbar();
    document.body.append(cover);
    document.body.style.overflow = 'hidden';
    const viewer = new GraphViewer(element, xmlNode, largerConfig, { destroy });
    viewer.toolbarZIndex = zIndex;
    if (viewer.graph) viewer.graph.tooltipHandler.zIndex = zIndex + 2;
    if (viewer.graph && this.graph) viewer.showLayers(viewer.graph, this.graph);

    // Many sites lead to their next page without loading it: the diagram goes, and its larger view with it
    const place = new ResizeObserver(() => {
      if (!this.element?.isConnected) destroy();
    });
    if (this.element?.isConnected) place.observe(this.element);

    // Menus lie beside the cover and may have the focus.
    const closeByKey = ({ key }: KeyboardEvent): void => {
      if (key !== 'Escape') return;
      if (!viewer.getOpenMenu()) {
        destroy();
        return;
      }
      viewer.closeMenus();
      cover.focus({ preventScroll: true });
    };
    document.addEventListener('keydown', closeByKey, true);
    element.addEventListener(
      'wheel',
      event => {
        event.preventDefault();
        const { left, top } = element.getBoundingClientRect();
        const factor = event.deltaY < 0 ? wheelStep : 1 / wheelStep;
        viewer.zoomBy(factor, event.clientX - left, event.clientY - top);
      },
      { passive: false },
    );
    this.keepFocus(cover);
    cover.focus({ preventScroll: true });
  },
});

type Lightboxes = typeof lightboxes;
declare module './GraphViewer' {
  interface GraphViewer extends Lightboxes {}
}
extend(GraphViewer, lightboxes);
