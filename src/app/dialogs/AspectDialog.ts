/*
 * Shows pages as small pictures and, for the page that is clicked, its layers as further ones.
 * Choosing a page rebuilds the list of layers and empties the selection, and clicks on layers fill
 * it again; the callback gets the page and the layer ids at the end. Each picture is a graph of
 * its own that this dialog must destroy, either when another page replaces the layers or when the
 * dialog closes. What the caller wants chosen beforehand is applied by clicking the items in code,
 * so it takes the same path as the user's clicks.
 */
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { createDialogButton, placeCancel } from '../../editor/ui/dialogParts';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** A page with some of its layers. */
interface Aspect {
  pageId: string | null;
  layerIds: string[];
}

/** Lets the user choose a page and layers of it by small pictures of them. */
export class AspectDialog {
  readonly container = document.createElement('div');
  /**
   * What was asked for at the start. It stays unchanged, while selectedPage and selectedLayers
   * follow the user.
   */
  private readonly aspect: Aspect;
  private readonly pagesContainer = document.createElement('div');
  private readonly layersContainer = document.createElement('div');
  private readonly okBtn: HTMLButtonElement;
  private selectedPage: string | null = null;
  private selectedItem: HTMLElement | null = null;
  private readonly selectedLayers = new Set<string>();
  private readonly pageGraphs: Graph[] = [];
  private layerGraphs: Graph[] = [];

  constructor(
    private readonly editorUi: EditorUi,
    pageId: string | null | undefined,
    layerIds: string[] | null | undefined,
    okFn: (aspect: Aspect) => void,
    cancelFn?: (() => void) | null,
  ) {
    // Without a page id the first page is taken; it remains null in a document without pages.
    this.aspect = { pageId: pageId ?? editorUi.pages?.[0]?.getId() ?? null, layerIds: layerIds ?? [] };
    this.container.className = 'geAspectDialog';
    this.addList('pages', this.pagesContainer);
    this.addList('layers', this.layersContainer);
    this.okBtn = createDialogButton(qzResources.get('ok'), () => {
      // Closing comes first, so a dialog that okFn opens isn't hidden by it.
      this.close();
      // A set keeps the order of insertion, so the ids come in the order in which the layers were
      // chosen, not in that of the page.
      okFn({ pageId: this.selectedPage, layerIds: [...this.selectedLayers] });
    });
    this.okBtn.classList.add('gePrimaryBtn');
    this.okBtn.disabled = true;
    const cancel = createDialogButton(qzResources.get('cancel'), () => {
      this.close(true);
      cancelFn?.();
    });
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(...placeCancel(cancel, this.okBtn));
    this.container.append(buttons);
  }

  /** Call it once the dialog is shown. */
  init(): void {
    const { editorUi } = this;
    const file = editorUi.getFileText({ form: 'xml' });
    if (editorUi.pages) {
      for (const page of editorUi.pages) {
        editorUi.updatePageRoot(page);
        this.addPage(page.getId(), page.getName() ?? '', page.node);
      }
    } else if (file) {
      // A document without a list of pages is shown as a single one. Its id is made up, so it is
      // chosen beforehand only if the caller asked for page "1".
      this.addPage('1', 'Page-1', new DOMParser().parseFromString(file, 'text/xml').documentElement);
    }
  }

  private close(isCancelled = false): void {
    // Covers the layers of the current page only; those of earlier pages were destroyed when the
    // page changed.
    for (const graph of [...this.pageGraphs, ...this.layerGraphs]) graph.destroy();
    this.editorUi.hideDialog(isCancelled);
  }

  private addList(key: string, list: HTMLElement): void {
    const title = document.createElement('h3');
    title.textContent = qzResources.get(key);
    list.className = 'geAspectDlgList';
    this.container.append(title, list);
  }

  private addItem(list: HTMLElement, caption: string): { item: HTMLButtonElement; preview: HTMLElement } {
    const item = document.createElement('button');
    item.type = 'button';
    item.className = 'geAspectDlgListItem';
    item.ariaPressed = 'false';
    const preview = document.createElement('div');
    const text = document.createElement('div');
    text.className = 'geAspectDlgListItemText';
    text.textContent = text.title = caption;
    item.append(preview, text);
    list.append(item);
    return { item, preview };
  }

  private mark(item: HTMLElement, isSelected: boolean): void {
    item.classList.toggle('geAspectDlgListItemSelected', isSelected);
    item.ariaPressed = String(isSelected);
  }

  private addPage(id: string, name: string, node: Element): void {
    const { item, preview } = this.addItem(this.pagesContainer, name);
    item.dataset.pageId = id;
    const graph = AspectDialog.createViewer(preview, node);
    this.pageGraphs.push(graph);
    item.addEventListener('click', () => {
      if (this.selectedItem) this.mark(this.selectedItem, false);
      this.mark(item, true);
      this.selectedItem = item;
      this.selectedPage = id;
      // The old layers must go before the new ones are added: addLayer may click an item at once,
      // which fills the selection and enables the button, and clearing afterwards would undo that.
      for (const layerGraph of this.layerGraphs) layerGraph.destroy();
      this.layersContainer.replaceChildren();
      this.selectedLayers.clear();
      this.okBtn.disabled = true;
      // The children of the model's root are the layers. They are read from the page's own
      // preview, which has already decoded them.
      this.layerGraphs = (graph.model.getChildren(graph.model.getRoot()) ?? []).map(layer => {
        const label = graph.convertValueToString(layer) || qzResources.get('background', null, 'Background');
        // The initial layers are chosen again whenever their page is clicked, so changes the user
        // made there don't survive a second click on it.
        const isChosen = id === this.aspect.pageId && this.aspect.layerIds.includes(layer.getId()!);
        return this.addLayer(layer.getId()!, label, node, isChosen);
      });
    });
    // The click also fills the list of layers, so the dialog opens with the wanted page and its
    // layers marked.
    if (id === this.aspect.pageId) item.click();
  }

  private addLayer(id: string, label: string, node: Element, isChosen: boolean): Graph {
    const { item, preview } = this.addItem(this.layersContainer, label);
    item.dataset.layerId = id;
    const { selectedLayers } = this;
    item.addEventListener('click', () => {
      const isSelected = !selectedLayers.has(id);
      if (isSelected) selectedLayers.add(id);
      else selectedLayers.delete(id);
      this.mark(item, isSelected);
      // At least one layer has to be chosen: removing the last one disables the button again.
      this.okBtn.disabled = selectedLayers.size === 0;
    });
    // Each layer gets a graph that decodes the whole page again and hides the other layers.
    const graph = AspectDialog.createViewer(preview, node, id);
    if (isChosen) item.click();
    return graph;
  }

  /** Shows a page, or one layer of it, as large as it fits. The node is that of the page or of its model. */
  static createViewer(
    container: HTMLElement,
    pageNode: Element,
    layerId?: string | null,
    defaultBackground = '#ffffff',
  ): Graph {
    container.addEventListener('contextmenu', event => event.preventDefault());
    container.style.userSelect = 'none';
    const graph = new Graph();
    Object.assign(graph, { transparentBackground: true, gridEnabled: false, gridVisible: false });
    graph.init(container);
    graph.setTooltips(false);
    graph.setEnabled(false);
    graph.setPanning(false);
    graph.centerZoom = true;
    // A node of another name is taken for a page whose model has to be parsed out first. If that
    // gives nothing, the caller still gets a graph that it can destroy.
    const node = pageNode.nodeName === 'qzGraphModel' ? pageNode : Editor.parseDiagramNode(pageNode);
    if (!node) return graph;
    const background = node.getAttribute('background');
    container.style.backgroundColor = background && background !== 'none' ? background : defaultBackground;

    // The cells are decoded into a separate model, so hiding layers here doesn't touch the open
    // document, and the graph receives the root only when the visibility is settled.
    const model = new qzGraphModel();
    new qzCodec(node.ownerDocument).decode(node, model);
    const root = model.getRoot();
    for (const layer of root?.children ?? []) layer.setVisible(!layerId || layer.getId() === layerId);
    graph.model.setRoot(root);
    const { view } = graph;
    const { width, height } = graph.getGraphBounds();
    const { clientWidth, clientHeight } = container;
    // An empty diagram has nothing to fit, and a container that isn't laid out yet has no size: a
    // scale of 0 would make the divisions below useless. The graph then stays unscaled, which is
    // why the dialog must be visible before init.
    if (!width || !height || !clientWidth || !clientHeight) return graph;
    // Shrinks but never enlarges. A diagram of 400 by 200 in a container of 100 by 100 gets min(1,
    // 0.25, 0.5) = 0.25.
    const scale = Math.min(1, clientWidth / width, clientHeight / height);
    const { x, y } = graph.getGraphBounds();
    // Centers the diagram in units before scaling. In that example the container is 100 / 0.25 =
    // 400 units wide and high, which leaves no margin at the sides and (400 - 200) / 2 = 100 units
    // above; subtracting x and y takes out the diagram's own offset.
    view.scaleAndTranslate(scale, (clientWidth / scale - width) / 2 - x, (clientHeight / scale - height) / 2 - y);
    return graph;
  }
}
