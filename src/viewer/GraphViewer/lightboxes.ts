import edit from '@tabler/icons/outline/pencil.svg?raw';
import close from '@tabler/icons/outline/x.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { iconUri } from '../../editor/ui/pictures';
import { GraphViewer } from './GraphViewer';
import type { ToolbarButton, ViewerConfig } from './ViewerConfig';

const largestFit = 2;
const wheelStep = 1.1;

const lightboxes = feature<GraphViewer>()({
  /** Opens the larger view: in this page or, from within a frame, in a window of its own. */
  showLightbox(editable?: boolean | null, closable?: boolean | null, target?: string | null): void {
    if (this.graphConfig.lightbox === 'open' || window.self !== window.top) {
      if (this.lightboxWindow && !this.lightboxWindow.closed) this.lightboxWindow.focus();
      else this.openLightboxWindow(editable ?? this.graphConfig.editable ?? true, closable ?? true, target ?? 'blank');
    } else {
      this.showLocalLightbox();
    }
  },

  openLightboxWindow(editable: boolean, closable: boolean, target: string): void {
    const { graphConfig: config, currentPage } = this;
    const isDevelopment = urlParams.dev === '1';
    const parameters = {
      client: 1,
      target,
      ...(editable && { edit: config.edit || '_blank' }),
      ...(closable && { close: 1 }),
      ...(this.layersEnabled && { layers: 1 }),
      ...(this.tagsEnabled && { tags: {} }),
      ...(config.nav !== false && { nav: 1 }),
      ...(config.highlight && { highlight: config.highlight.slice(1) }),
      ...(currentPage > 0 && { page: currentPage }),
      ...(isDevelopment && { dev: '1' }),
    };
    const host = new URL(GraphViewer.lightboxHost, document.baseURI).href.replace(/\/$/, '');
    if (!this.lightboxListener) {
      this.lightboxListener = ({ data, source }: MessageEvent) => {
        if (data !== 'ready' || !source || source !== this.lightboxWindow) return;
        this.lightboxWindow!.postMessage(this.xml, new URL(host).origin);
      };
      window.addEventListener('message', this.lightboxListener);
    }
    this.lightboxWindow = window.open(`${host}/#P${encodeURIComponent(JSON.stringify(parameters))}`);
  },

  /** Covers the page with a viewer of the same diagram. */
  showLocalLightbox(): void {
    const { graphConfig: config, darkMode, xmlNode } = this;
    const cover = document.createElement('div');
    cover.className = 'qzViewerLightbox';
    cover.classList.toggle('geDarkMode', darkMode);
    cover.tabIndex = -1;
    const element = document.createElement('div');
    element.style.cssText = 'width:100%;height:100%';
    cover.append(element);

    const focused = document.activeElement as HTMLElement | null;
    const { overflow } = document.body.style;
    const destroy = (): void => {
      viewer.closeMenus();
      viewer.graph?.destroy();
      cover.remove();
      document.body.style.overflow = overflow;
      focused?.focus?.({ preventScroll: true });
    };

    const link = config.editable === false ? null : Graph.sanitizeLink(config.edit);
    const buttons: Record<string, ToolbarButton> = {
      ...(link &&
        link !== '_blank' && { edit: { title: qzResources.get('edit'), image: iconUri(edit, 24, '#000'), url: link } }),
      close: { title: qzResources.get('close'), image: iconUri(close, 24, '#000'), handler: destroy },
    };
    const items = this.toolbarItems.filter(item => ['layers', 'tags'].includes(item));
    const largerConfig: ViewerConfig = {
      ...{ title: config.title, highlight: config.highlight, target: config.target, nav: config.nav },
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
    if (viewer.graph && this.graph) viewer.showLayers(viewer.graph, this.graph);

    cover.addEventListener('keydown', event => {
      if (event.key === 'Escape') destroy();
    });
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
    cover.focus({ preventScroll: true });
  },
});

type Lightboxes = typeof lightboxes;
declare module './GraphViewer' {
  interface GraphViewer extends Lightboxes {
    /** Answers the larger view when it asks for the diagram. */
    lightboxListener: ((event: MessageEvent) => void) | null;
  }
}
extend(GraphViewer, lightboxes);
