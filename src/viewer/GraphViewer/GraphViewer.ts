import { defaults } from '../../core/compose';
import { qzEventSource } from '../../core/util/qzEventSource';
import type { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../../editor/graph';
import type { Editor } from '../../editor/ui/Editor';
import type { ViewerConfig } from './ViewerConfig';

/** A place of the view to which it can return. */
interface ViewPlace {
  translate: qzPoint;
  scale: number;
}

/** The larger view that a viewer is part of. */
export interface Lightbox {
  destroy(): void;
}

/**
 * Shows a diagram in an element of any web page, to be looked at: with its pages, layers and links, a toolbar and a
 * larger view.
 *
 * Events: "xmlNodeChanged" when it has got another diagram, "pageChanged" when it shows another page.
 */
export class GraphViewer extends qzEventSource {
  /** Texts of diagrams by their addresses. A page that fills it saves the viewers their requests. */
  static cachedUrls: Record<string, string> = {};
  /** The address of the editor, which shows diagrams in windows of their own; empty where there is none. */
  static lightboxHost = '.';

  /** Space around the diagram in pixels. */
  border!: number;
  toolbarHeight!: number;
  toolbarZIndex!: number;
  minToolbarWidth!: number;

  graphConfig: ViewerConfig;
  graph: Graph | null = null;
  editor: Editor | null = null;
  xml: string | null = null;
  xmlNode: Element | null = null;
  xmlDocument: Document | null = null;
  /** The pages of the file; none for a diagram without any. */
  diagrams: Element[] = [];
  currentPage = 0;

  autoCrop = false;
  autoOrigin = false;
  responsive = false;
  darkMode = false;
  showTitleAsTooltip = false;
  lightboxClickEnabled = false;
  toolbarItems: string[] = [];
  layersEnabled = false;
  tagsEnabled = false;

  /** Whether the page leaves the size of the element to the viewer, and its width at the start. */
  widthIsEmpty = true;
  heightIsEmpty = true;
  initialWidth = '';
  /** Where the view returns to, and where it was before layers moved it. */
  initialViewState: ViewPlace | null = null;
  originalViewState: ViewPlace | null = null;

  /** Its signal ends what listens to the element. */
  readonly listening = new AbortController();

  /** The element that shows the title. */
  filename: HTMLElement | null = null;
  toolbar: HTMLElement | null = null;
  lightboxWindow: Window | null = null;

  constructor(
    readonly element: HTMLElement | null,
    xmlNode?: Element | null,
    graphConfig?: ViewerConfig | null,
    /** Only the viewer inside of a larger view has this. */
    readonly lightbox: Lightbox | null = null,
  ) {
    super();
    this.graphConfig = graphConfig ?? {};
    if (element) this.init(element, xmlNode ?? null);
  }
}

defaults(GraphViewer, { border: 8, toolbarHeight: 30, toolbarZIndex: 999, minToolbarWidth: 100 });
