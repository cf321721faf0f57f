import { defaults } from '../../core/compose';
import type { qzDragSource } from '../../core/handler/qzDragSource';
import type { qzCell } from '../../core/model/qzCell';
import type { StyleMap } from '../../core/types';
import { Graph } from '../graph';
import { cellStyles } from '../graph/styles/styleKeys';
import type { EditorUi } from '../ui/EditorUi';
import type { LibraryReference } from './shownTitles';

/** Makes the item of an entry, a new one each time. */
export interface EntryFunction {
  (content?: HTMLElement): HTMLElement;
  /** Where the entry belongs. */
  parentLibraries?: LibraryReference[];
}

/** The title of each palette and the element around its content, by id. */
export type PaletteMap = Record<string, HTMLElement[]>;

/**
 * The shapes at the left of the window: palettes of ready-made cells that are dragged or clicked into the diagram, and
 * a search for them.
 *
 * Opening a window only adds the titles of the palettes. Items are made when a palette opens, and what the search and
 * the look-up of libraries know is gathered when somebody asks.
 */
export class Sidebar {
  /** The libraries that are shown until the user chooses some. */
  static defaultEntries = 'general;misc;advanced;basic;arrows;flowchart;uml';

  editorUi: EditorUi;
  /** The window's element for the sidebar. */
  container: HTMLElement;
  /** Scrolls the palettes. */
  wrapper: HTMLElement;
  /** Draws the small pictures, one after the other; empty between them. Null after `destroy`. */
  graph: Graph;

  // Palettes

  palettes: PaletteMap = Object.create(null);
  /** Palettes that are to be open from the start are filled at once. */
  expandLibraries!: boolean;
  collapsedImage!: string;
  expandedImage!: string;
  /** Libraries of the user stay below the built-in ones. */
  appendCustomLibraries!: boolean;

  // Items, in pixels

  thumbWidth!: number;
  thumbHeight!: number;
  /** Around the picture, and again between its border and the drawn cells. */
  thumbBorder!: number;
  thumbPadding!: number;
  /** Items have their title below the picture. */
  sidebarTitles!: boolean;
  sidebarTitleSize!: number;
  /** Height of the button below the palettes. */
  moreShapesHeight!: number;
  defaultImageWidth!: number;
  defaultImageHeight!: number;
  /** How pictures differ from the stylesheet; what is dropped doesn't. */
  initialDefaultVertexStyle!: StyleMap;
  initialDefaultEdgeStyle!: StyleMap;

  // The large picture beside an item under the pointer

  enableTooltips!: boolean;
  showTooltips!: boolean;
  /** Milliseconds. */
  tooltipDelay!: number;
  tooltipBorder!: number;
  tooltip: HTMLElement | null = null;
  /** The timer until it appears. */
  thread: number | null = null;
  /** The item that it belongs to. A clicked item takes its place, so that it doesn't come back at once. */
  currentElt: Element | null = null;

  // Search

  /** The entries by the words and sound-alike forms by which they are found. Null switches the search off. */
  taglist: Record<string, { entries: EntryFunction[] }> | null = Object.create(null);
  /** The entries by the name that users see. */
  localizedShapeByName = new Map<string, EntryFunction[]>();
  /** The library of the entries that are being registered, or of the item that is being made. */
  currentSearchEntryLibrary: LibraryReference | null = null;
  /** Keys that don't tell shapes apart. */
  ignoredStyles!: string[];
  /** Stencils are found through entries of their palettes; otherwise through an index made beforehand. */
  addStencilsToIndex!: boolean;
  /** Extra words for stencils, by package and by package and name. */
  shapetags: Record<string, string> | null = null;
  /** Collects what stencil palettes offer, for the one who makes the index. */
  createdSearchIndex: SearchIndexRecord[] | null = null;

  /** The entries in the list of tags. */
  taggedEntries = new WeakSet<EntryFunction>();
  /** Gets the cells of an item instead of the item being made. */
  itemRecorder: ((cells: qzCell[]) => void) | null = null;
  /** The libraries that offer a shape, by the part of its style that tells which shape it is. */
  libraryByStyle = new Map<string, LibraryReference[]>();
  /** The entries whose styles have yet to be learnt for that, with their libraries. */
  unknownStyles = new Map<EntryFunction, LibraryReference>();
  /** What is still to be registered, and whether it belongs to the palettes that `refresh` builds again. */
  laterWork = new Map<() => unknown, boolean>();
  /** True while the palettes are built, and for the entries that come from there. */
  isBuilding = false;
  /** True while they are built for the first time, for a window that nobody has seen yet. */
  isOpening = false;
  builtEntries = new Set<EntryFunction>();

  /** The item that is being dragged. */
  activeDragSource: qzDragSource | null = null;

  // Listeners, until `destroy`

  escapeListener: (() => void) | null = null;
  pointerUpHandler: ((event: Event) => void) | null = null;
  pointerDownHandler: ((event: Event) => void) | null = null;
  pointerMoveHandler: ((event: Event) => void) | null = null;
  pointerOutHandler: ((event: Event) => void) | null = null;

  constructor(editorUi: EditorUi, container: HTMLElement) {
    this.editorUi = editorUi;
    this.container = container;
    this.wrapper = this.createWrapper();
    this.graph = Graph.createOffscreenGraph(editorUi.editor.graph.getStylesheet());
    document.body.append(this.graph.container!);
    this.addListeners();
    container.append(this.wrapper, this.createMoreShapes());
    this.build();
  }

  /** A copy of a cell for a palette, with another value where one is given. */
  cloneCell(cell: qzCell, value?: any): qzCell {
    const copy = cell.clone();
    if (value != null) copy.value = value;
    return copy;
  }
}

/** A shape of a stencil set that is found without loading the set. */
export interface SearchIndexRecord {
  style: string;
  w: number | string;
  h: number | string;
  tags?: string;
  id?: string;
  lib?: string;
}

/** How a shape looks and where its label stands. */
const ignoredStyles = [
  ...cellStyles,
  ...['html', 'whiteSpace', 'overflow', 'spacing', 'spacingTop', 'spacingBottom', 'spacingLeft', 'spacingRight'],
  ...['labelPosition', 'verticalLabelPosition', 'horizontal', 'textDirection', 'labelPadding'],
  ...['rotation', 'direction', 'flipH', 'flipV', 'aspect', 'points', 'outlineConnect', 'pointerEvents'],
  ...['editable', 'movable', 'resizable', 'rotatable', 'deletable', 'connectable', 'cloneable', 'collapsible'],
];

defaults(Sidebar, {
  expandLibraries: true,
  appendCustomLibraries: true,
  thumbWidth: 38,
  thumbHeight: 38,
  thumbBorder: 2,
  thumbPadding: 0,
  sidebarTitles: false,
  sidebarTitleSize: 10,
  moreShapesHeight: 44,
  defaultImageWidth: 80,
  defaultImageHeight: 80,
  initialDefaultVertexStyle: {},
  initialDefaultEdgeStyle: {},
  enableTooltips: true,
  showTooltips: true,
  tooltipDelay: 500,
  tooltipBorder: 12,
  addStencilsToIndex: true,
  ignoredStyles,
});
