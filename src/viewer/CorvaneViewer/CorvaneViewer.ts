/*
 * Shows a diagram for reading in a container of a wiki page and adapts the container to it. The
 * constructor settles language, texts and buttons; `show` then creates the graph and the editor,
 * so methods that use either have to wait for it. The diagram comes from a document that was
 * handed over or from a request to `loadUrl`, and both ways meet in `setGraphXml`. The editor's
 * "resetGraphView" event leads to `resetGraphView`, which fits the view or sizes the container.
 */
import { qzClient } from '../../core/util/qzClient';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEventSource } from '../../core/util/qzEventSource';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import '../../editor/pages/viewState';
import { Editor, NotADiagramError } from '../../editor/ui/Editor';
import { shareSwipes } from '../swipes';
import type { CorvaneViewerButton } from './CorvaneViewerButton';
import { createButtons } from './createButtons';
import type { DiagramResponse, ReaderOptions } from './ReaderOptions';
import { createSpinner } from './spinner';
import { addToolbarButton, installToolbar } from './toolbar';

/** Loads the reader's texts without changing how the rest of the page finds its own. */
function loadTexts(path: string): void {
  // Both settings belong to the whole page, so they are kept here and put back even if `add`
  // throws. They are back as soon as `add` returns, so it has to use them before that.
  const { extension, isLanguageSupported } = qzResources;
  qzResources.extension = '.txt';
  qzResources.isLanguageSupported = language => language === 'de';
  try {
    qzResources.add(path);
  } finally {
    Object.assign(qzResources, { extension, isLanguageSupported });
  }
}

const toLength = (value: number | string | null | undefined): number | null => {
  // "640px" gives 640. Null, an empty string, "auto", zero and negative numbers all give null,
  // which leaves the size to the diagram.
  const length = Number.parseFloat(String(value ?? ''));
  return length > 0 ? length : null;
};

/** Shows a diagram that is attached to a page of a wiki, in that page or in the larger view that the wiki opens. */
export class CorvaneViewer extends qzEventSource {
  id: string;
  options: ReaderOptions;
  /** Room for the toolbar below the diagram, in pixels. */
  paddingBottom: number;
  buttons: CorvaneViewerButton[];
  gridImage = '';
  graph!: Graph;
  editor!: Editor;
  filename: string | null = null;
  graphXmlString: string | null = null;
  xmlDoc: Document | null = null;
  /** Where the diagram lies at first. */
  initialX = 0;
  initialY = 0;

  constructor(
    public diagramName: string,
    attachmentId: string,
    public ceoId: string,
    readerOpts?: ReaderOptions | null,
    public lightbox = false,
    public graphDocument: Document | null = null,
    /** Given in the wiki's cloud. */
    public connect?: boolean,
  ) {
    super();
    this.id = attachmentId;
    this.options = readerOpts ?? {};
    this.paddingBottom = connect ? 0 : 30;
    // The address of the page counts only where `connect` was passed at all, even as false. A
    // `loc` of "de-AT" gives "de".
    const pageLanguage = connect === undefined ? null : urlParams.loc?.split('-')[0];
    // The language from the options wins over that of the page. Everything but "de" becomes "en",
    // including no language at all.
    qzClient.language = (this.options.language ?? pageLanguage) === 'de' ? 'de' : 'en';
    if (this.options.resourcePath) loadTexts(this.options.resourcePath);
    // This has to follow `loadTexts`, because the labels are looked up while the buttons are
    // created.
    this.buttons = createButtons(this);
  }

  show(container: HTMLElement): void {
    const graph = new Graph();
    this.graph = graph;
    (graph as Graph & { id?: string }).id = this.id;
    // The listener and the changed `readGraphState` have to be in place before a diagram is set,
    // or its first display would miss them.
    this.init(graph, container);
    // A document that was handed over needs no request. If it holds no diagram, the error leaves
    // `show` before the toolbar is added, while `loadGraph` turns the same error into a message.
    if (this.graphDocument) this.setGraphXml(this.graphDocument.documentElement);
    else this.loadGraph(this.diagramName, this.ceoId);
    if (this.options.viewerToolbar) this.renderButtons(this.installToolbar());
  }

  /** The diagram is only looked at. */
  private init(graph: Graph, container: HTMLElement): void {
    graph.isViewer = () => true;
    graph.resetViewOnRootChange = false;
    graph.transparentBackground = true;
    graph.init(container);
    graph.setEnabled(false);
    graph.setConnectable(false);
    graph.addClickHandler(null);
    graph.panningHandler.isPanningTrigger = () => true;
    shareSwipes(graph);
    this.editor = new Editor(true, null, null, graph);
    // The state still comes from the diagram's node, but grid and scrollbars are spread last, so
    // they stay off whatever the file says.
    this.editor.readGraphState = node => {
      graph.setViewState({ ...graph.createViewState(node), gridEnabled: false, scrollbars: false });
    };
    this.editor.addListener('resetGraphView', () => this.resetGraphView());
  }

  setGraphXml(node: Element): void {
    const { editor } = this;
    // Malformed XML doesn't throw when it is parsed but yields a document that describes the
    // error, so that is looked for first.
    const file = Editor.extractParserError(node) ? null : editor.extractGraphModel(node, true);
    if (!file) throw new NotADiagramError(node);
    editor.setGraphXml(editor.extractGraphModel(file));
  }

  loadGraph(_diagramName: string, _ceoId: string): void {
    const container = this.graph.container!;
    const spinner = createSpinner(container);
    try {
      qzUtils.get(
        this.options.loadUrl!,
        request => {
          // The spinner goes before the answer is judged, so it doesn't turn beside a failure
          // message.
          spinner.stop();
          // An answer without a status counts as 0, which is outside of 200 to 299 and so a
          // failure.
          const status = request.getStatus() ?? 0;
          if (status < 200 || status > 299) {
            this.showFailure(`${qzResources.get('error', null, 'Error')} ${status}`);
            return;
          }
          try {
            // The `try` covers the display as well as the parsing, so a `NotADiagramError` from
            // `setGraphXml` also ends up as a message.
            this.showResponse(JSON.parse(request.getText()));
          } catch (error) {
            // Wikis answer with a page when the reader has to sign in again.
            const isNoAnswer = error instanceof SyntaxError;
            this.showFailure(isNoAnswer ? qzResources.get('cannotOpenFile') : (error as Error).message);
          }
        },
        () => spinner.stop(),
      );
    } catch {
      spinner.stop();
    }
  }

  private showResponse({ xml, filename }: DiagramResponse): void {
    this.graphXmlString = xml;
    this.filename = filename;
    this.xmlDoc = qzUtils.parseXml(xml);
    this.setGraphXml(this.xmlDoc.documentElement);
    // Set only after the diagram could be shown. A later `show` then draws it without a request,
    // while a failed answer leaves the field as it was.
    this.graphDocument = this.xmlDoc;
  }

  /** Leaves a narrow strip with a message in place of the diagram. */
  private showFailure(message: string): void {
    this.showWarning(message);
    const { style } = this.graph.container!;
    Object.assign(style, { border: this.getBorder(), backgroundColor: '#ffffff', height: '20px' });
  }

  private getBorder(): string {
    return this.options.border ? '1px solid #DDDDDD' : '';
  }

  /** Adapts the container to the diagram that has just been loaded. */
  resetGraphView(): void {
    const { graph } = this;
    const container = graph.container!;
    graph.pageBreaksVisible = false;
    graph.preferPageSize = false;
    graph.pageVisible = false;
    const { background } = graph;
    // The graph itself is transparent, so the container carries the colour, white if the diagram
    // names none.
    container.style.backgroundColor = !background || background === qzConstants.NONE ? '#ffffff' : background;
    if (this.lightbox) {
      // Small diagrams keep their size in the larger view; only those that are too large are
      // scaled.
      graph.maxFitScale = 1;
      graph.fit(20);
      return;
    }
    // A container in a hidden part of the page has no size, and neither has an empty one whose
    // height is still zero. Both are measured in the body, except where `connect` is set.
    const isMeasurable = container.offsetWidth > 0 && container.offsetHeight > 0;
    if (this.connect || isMeasurable) this.updateSize();
    else this.measureInBody(() => this.updateSize());
  }

  private updateSize(): void {
    const { graph, options } = this;
    const container = graph.container!;
    graph.centerZoom = graph.panningHandler.isPanningEnabled();
    const bounds = graph.getGraphBounds();
    const [fixedWidth, fixedHeight] = [toLength(options.width), toLength(options.height)];
    const width = fixedWidth ?? bounds.width + 2;
    // Bounds of 400 by 200 without fixed sizes give 402 by 202; a fixed width of 200 gives a
    // height of 101. An empty diagram has no width to divide by and gets a height of 1.
    const height = fixedHeight ?? (bounds.width ? (width * bounds.height) / bounds.width : 0) + 1;
    Object.assign(container.style, {
      width: `${Math.ceil(width)}px`,
      height: `${Math.ceil(height)}px`,
      maxWidth: '100%',
      border: this.getBorder(),
    });
    // Without a fixed size the container already follows the diagram, so there is nothing to fit
    // into.
    if (options.zoomToFit && (fixedWidth !== null || fixedHeight !== null)) {
      graph.fit();
      return;
    }
    this.translateOrigin();
    // Read after the move, since the button for the whole diagram returns to this place.
    this.initialX = graph.view.translate.x;
    this.initialY = graph.view.translate.y;
  }

  /** Moves the diagram into the corner of its container. */
  private translateOrigin(): void {
    const { view } = this.graph;
    const { x, y } = view.getGraphBounds();
    const { scale, translate } = view;
    // Bounds are in pixels of the screen, the translation in units of the diagram, hence the
    // division. With scale 2, x 50 and translation 10, the result is 10 − 25 + 1 = −14, which puts
    // the left edge at 2 pixels, one unit from the border.
    view.setTranslate(Math.floor(translate.x - x / scale) + 1, Math.floor(translate.y - y / scale) + 1);
  }

  /** Texts have no size in a part of the page that isn't shown, as behind a tab. */
  private measureInBody(update: () => void): void {
    const container = this.graph.container!;
    // Noted before the move, because appending the container to the body takes it out of its old
    // place.
    const { parentNode, nextSibling } = container;
    const { position, visibility } = container.style;
    Object.assign(container.style, { position: 'absolute', visibility: 'hidden' });
    document.body.append(container);
    try {
      // Labels that were laid out while hidden have to be drawn again before the bounds can be
      // trusted to include them.
      this.graph.refresh();
      update();
    } finally {
      // The container returns even if `update` throws. `update` has to finish its measuring at
      // once, as the size is lost again after this.
      parentNode?.insertBefore(container, nextSibling);
      Object.assign(container.style, { position, visibility });
    }
  }

  countVisibleButtons(): number {
    // The toolbar's width is computed from this number, so it has to count the same buttons that
    // `renderButtons` adds.
    return this.buttons.filter(({ visible }) => visible).length;
  }

  installToolbar(): HTMLElement {
    return installToolbar(this);
  }

  renderButtons(toolbar: HTMLElement): void {
    for (const button of this.buttons) if (button.visible) this.addToolbarButton(toolbar, button);
  }

  addToolbarButton(toolbar: HTMLElement, button: CorvaneViewerButton): HTMLElement {
    return addToolbarButton(toolbar, button);
  }

  createSpinner(container: HTMLElement): { stop(): void } {
    // `loadGraph` calls the imported function itself, so overriding this method doesn't change the
    // spinner seen while loading.
    return createSpinner(container);
  }

  showWarning(message: string): void {
    const line = document.createElement('div');
    line.style.cssText =
      'position:absolute;left:0;top:0;right:0;overflow:hidden;margin:2px;color:gray;font-size:12px;' +
      'text-align:center;white-space:nowrap;opacity:0.5';
    line.textContent = message;
    // The line goes beside the container, not into it, so it isn't part of the drawing. Being set
    // as text, markup in a message shows as it is. Each call adds another line.
    this.graph.container!.parentElement?.append(line);
  }
}
