import { wrap } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraph } from '../../core/view/qzGraph';
import { Graph } from '../../editor/graph';
import '../../editor/pages/viewState';
import { shareSwipes } from '../swipes';
import { ButtonRow } from './ButtonRow';
import { LinkListener } from './LinkListener';
import { readDiagram, unpack } from './readDiagram';

/** Room for the scroll bar below a diagram that is too wide. */
const scrollBarHeight = 18;

/** What differs from one place of the script to another. */
export const embedSettings = {
  /** Where pictures that styles name without an address come from. */
  host: '.',
  /** Typesets the formulas in the nodes. */
  renderMath: (_nodes: Element[]): void => {},
};

/** For all graphs of the page. */
qzGraph.prototype.getImageFromBundles = (key: string | null): string | null => {
  if (!key) return null;
  return /^(https?:\/\/|data:image)/.test(key) ? key : `${embedSettings.host}/${key.replace(/^\//, '')}`;
};

/** Draws a diagram into an element of any page, with its links and a few buttons. */
export class EmbeddedDiagram {
  readonly graph: Graph;
  private file: Element | null = null;

  constructor(private readonly container: HTMLElement) {
    // What is moved or zoomed must not cover the page.
    if (getComputedStyle(container).overflow === 'visible') container.style.overflow = 'hidden';
    const graph = new Graph();
    this.graph = graph;
    graph.isViewer = () => true;
    graph.resetViewOnRootChange = false;
    graph.transparentBackground = true;
    graph.init(container);
    graph.setEnabled(false);
    graph.setConnectable(false);
    graph.maxFitScale = 1;
    shareSwipes(graph);
    graph.doResizeContainer = (_width, height) => {
      const most = graph.maximumContainerSize?.height ?? Number.POSITIVE_INFINITY;
      container.style.height = `${Math.ceil(Math.min(height + 1, most) + scrollBarHeight)}px`;
    };
    wrap(graph, 'getGlobalVariable', previous => name => this.getGlobalVariable(name) ?? previous.call(graph, name));
  }

  getGlobalVariable(name: string): string | number | null {
    const pages = this.file?.getElementsByTagName('diagram');
    if (name === 'page') return pages?.[0]?.getAttribute('name') || 'Page-1';
    if (name === 'pagenumber') return 1;
    return name === 'pagecount' ? (pages?.length ?? 1) : null;
  }

  /** Shows the diagram of a text, which the page itself may hold packed; tells in its place why that doesn't work. */
  showText(text: string, url = ''): void {
    try {
      if (!text) throw new Error();
      const { model, file } = readDiagram(url ? text : unpack(text));
      this.file = file;
      this.show(model);
    } catch (error) {
      const { message } = error as Error;
      this.container.textContent = `Cannot load ${url || 'the diagram'}${message && `: ${message}`}`;
    }
  }

  async load(url: string): Promise<void> {
    try {
      this.showText(await (await fetch(url)).text(), url);
    } catch (error) {
      this.container.textContent = `Cannot load ${url}: ${(error as Error).message}`;
    }
  }

  private show(model: Element): void {
    const { graph, container } = this;
    const isOn = (name: string): boolean => model.getAttribute(name) !== '0';
    graph.resizeContainer = isOn('resize') || !container.style.height;
    new qzCodec(model.ownerDocument).decode(model, graph.model);
    this.graphAdded(model);
    if (isOn('links')) graph.addMouseListener(new LinkListener(graph, model.getAttribute('highlight')));
    const { panningHandler } = graph;
    if (isOn('pan')) panningHandler.isPanningTrigger = () => true;
    else panningHandler.setPanningEnabled(false);
    this.addButtons(isOn('zoom'), Graph.sanitizeLink(model.getAttribute('edit')));
  }

  private graphAdded(node: Element): void {
    const { graph, container } = this;
    const image = graph.parseBackgroundImage(node.getAttribute('backgroundImage'));
    if (image) {
      graph.setBackgroundImage(image);
      graph.view.validateBackgroundImage();
    }
    const border = Number.parseInt(node.getAttribute('border') ?? '', 10) || 0;
    if (node.getAttribute('fit') !== '0') {
      graph.fit(border);
      // Lines between two pixels would look blurred.
      const { scale, translate } = graph.view;
      graph.view.setTranslate(Math.round(translate.x * scale) / scale, Math.round(translate.y * scale) / scale);
    } else if (node.hasAttribute('x0')) {
      const [x, y] = ['x0', 'y0'].map(name => Number.parseFloat(node.getAttribute(name) ?? '') || 0);
      graph.view.setTranslate(border - x, border - y);
    }
    if (node.getAttribute('math') === '1') this.addMathGraph();
    for (const link of container.querySelectorAll('a[href^="#"][target="_blank"]')) link.removeAttribute('target');
  }

  private addMathGraph(): void {
    this.graph.mathEnabled = true;
    embedSettings.renderMath([this.container]);
  }

  private addButtons(canZoom: boolean, editLink: string | null): void {
    const { graph, container } = this;
    const row = new ButtonRow();
    const { scale, translate } = graph.view;
    const [x, y] = [translate.x, translate.y];
    if (canZoom) {
      row.addButton('+', () => graph.zoomIn());
      row.addButton('−', () => graph.zoomOut());
      row.addButton('⟲', () => graph.view.scaleAndTranslate(scale, x, y));
    }
    if (editLink) row.addButton('✎', () => graph.openLink(editLink, '_blank'));
    row.buttons.hidden = true;
    container.append(row.buttons);
    // Fingers count as mice that stay where they have tapped
    container.addEventListener('mouseenter', () => {
      row.buttons.hidden = false;
    });
    container.addEventListener('mouseleave', () => {
      row.buttons.hidden = true;
    });
  }
}
