import { defaults } from '../../core/compose';
import type { qzGraphModel } from '../../core/model/qzGraphModel';
import type { StyleMap } from '../../core/types';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { qzCellState } from '../../core/view/qzCellState';
import { qzGraph } from '../../core/view/qzGraph';
import type { qzStylesheet } from '../../core/view/qzStylesheet';
import { cellStyleGroups, cellStyles, edgeStyles, textStyles } from './styles/styleKeys';
import { builtInThemes } from './styles/theme';

/** A font of the document that is not installed on the reader's machine. */
export interface ExternalFont {
  name: string;
  url: string;
}

/**
 * The editor's graph: a diagram with pages, automatic layouts, tables, links, placeholders and the styles that new
 * cells get. Every editor window, preview, export and thumbnail shows its diagram in one.
 *
 * The class holds the state; each concern's operations are in a file of their own beside it. Fields with a value are
 * those of the single graph. What themes, settings or plug-ins change for all graphs stands on the prototype.
 */
export class Graph extends qzGraph {
  // Class-wide settings

  /** Edges that cross others jump over them when their style says so. */
  static lineJumpsEnabled = true;
  /** Width of a line jump, in pixels. */
  static defaultJumpSize = 6;
  static minTableColumnWidth = 20;
  /** Whether the platform can read files that users pick or drop. */
  static fileSupport = typeof FileReader !== 'undefined' && typeof FileList !== 'undefined';
  /** Labels and tooltips are shown and edited in `diagramLanguage`, where a cell has them in it. */
  static translateDiagram = false;
  static diagramLanguage: string | null = null;

  /** The layout classes that layout lists may name. */
  static layoutNames: string[] = [];

  // Themes and colours

  /** Stylesheet descriptions by the name of their theme. */
  themes!: Record<string, Element> | null;
  defaultThemeName!: string;
  /** What the colour "default" stands for in fills, and in lines and text. */
  shapeBackgroundColor!: string;
  shapeForegroundColor!: string;
  defaultPageBackgroundColor!: string;
  defaultPageBorderColor!: string;
  /** The area around the page, or a canvas without its own colour, is painted in `diagramBackgroundColor`. */
  enableDiagramBackground!: boolean;
  diagramBackgroundColor!: string;

  // New documents and new cells

  defaultGridEnabled!: boolean;
  defaultPageVisible!: boolean;
  defaultScrollbars!: boolean;
  defaultMathEnabled!: boolean;
  /** The paper of new pages; none for the one that the user has chosen last. */
  defaultPageFormat!: qzGraph['pageFormat'] | null;
  defaultVertexStyle!: StyleMap;
  defaultEdgeStyle!: StyleMap;
  /** Font sizes of new cells; none for that of the stylesheet. */
  vertexFontSize!: number | null;
  edgeFontSize!: number | null;
  /** Length of the edges that a click on an arrow beside a shape draws. */
  defaultEdgeLength!: number;
  /** The styles that new cells get; they follow what the user changes. */
  currentVertexStyle: StyleMap;
  currentEdgeStyle: StyleMap;
  /** The theme-independent style of the document: "default-style2" or a legacy name. */
  currentStyle!: string;
  /** `pasteCellStyles` also passes the routing of edges on. */
  pasteEdgeStyle!: boolean;
  /** A cell that the user inserts with the mouse goes straight into label editing. */
  editAfterInsert!: boolean;
  connectionArrowsEnabled!: boolean;
  selectParentAfterDelete!: boolean;

  // Style keys, by what they are carried over to

  /** Keys of text and labels. */
  textStyles!: string[];
  /** Keys that pass between the current styles and cells. */
  cellStyles!: string[];
  /** Keys that only make sense together: a cell that sets one keeps all of its own. */
  cellStyleGroups!: string[][];
  /** Keys that only edges take. */
  edgeStyles!: string[];

  // The document's options

  /** Shown by itself, without the editor around it. */
  lightbox = false;

  mathEnabled!: boolean;
  shadowVisible!: boolean;
  extFonts: ExternalFont[] | null = null;
  /** Cells that carry one of these tags are not shown. */
  hiddenTags: string[] = [];

  // Page view, grid and zoom

  /** The grid is painted even while nothing snaps to it. */
  gridVisible!: boolean;
  scrollbars!: boolean;
  /** The content of the container grows and shrinks in steps of this many unscaled pixels. */
  scrollTileSize!: qzGraph['pageFormat'];
  /** Set while the canvas moves the view to make room for the diagram. */
  autoTranslate = false;
  /** The zoom that a running preview shows and that is still to be applied. */
  cumulativeZoomFactor = 1;

  // Text on labels, tooltips and links

  /** Finds placeholders in a text. */
  placeholderPattern!: RegExp;
  /** Attributes of user objects that tooltips leave out. */
  builtInProperties!: string[];
  globalVars: Record<string, string> | null = null;
  dateFormatCache: any = null;
  /** Which links open in a window of their own: "auto", "blank" or "self". */
  linkPolicy!: string;
  linkTarget!: string;
  linkRelation!: string;
  /** The address of the page that shows the diagram, without its anchor. */
  baseUrl: string | null = window.location.href.split('#')[0];

  // The drop shadow of the whole diagram

  /** Id of the shadow's filter, shared by the screen and by exports. */
  shadowId!: string;
  svgShadowBlur!: string;
  svgShadowSize!: string;
  svgShadowColor!: string;
  svgShadowOpacity!: string;

  // What is going on

  /** The tool for drawing freehand, once it is loaded. */
  freehand: any = null;
  /** The latest mouse event over the container; none while the pointer is elsewhere. */
  pointerEvent: MouseEvent | null = null;
  /** Running custom actions end at their next step. */
  stoppingCustomActions = false;
  /** Name of the keyframes of flowing edges; none before the first. */
  flowAnimationId: string | null = null;
  /** Where the first click of a double click was. */
  firstClickState: qzCellState | null = null;
  firstClickSource: Element | null = null;
  /** How often, and what, was pasted: each copy lands beside the one before. */
  pasteCounter = 0;
  lastPasteXml: string | null = null;
  /** The graph is no part of an editor window: there is no page machinery around it. */
  standalone!: boolean;

  /**
   * Without a container the graph has no display until `init`. A given stylesheet is shared with the graph that it
   * comes from; without one, the graph gets that of the current theme.
   */
  constructor(
    container?: HTMLElement | null,
    model?: qzGraphModel | null,
    renderHint?: string | null,
    stylesheet?: qzStylesheet | null,
    themes?: Record<string, Element> | null,
  ) {
    // The container waits until the graph's own fields are there, since everything that `init` runs may use them.
    super(null, model, renderHint, stylesheet);
    if (themes) this.themes = themes;
    if (!stylesheet) this.loadStylesheet();
    // Callers that only show a diagram switch these off.
    this.setTooltips(true);
    this.setConnectable(true);
    this.setPanning(true);
    this.currentVertexStyle = { ...this.defaultVertexStyle };
    this.currentEdgeStyle = { ...this.defaultEdgeStyle };
    if (container) this.init(container);
  }
}

defaults(Graph, {
  themes: builtInThemes,
  defaultThemeName: 'default-style2',
  shapeBackgroundColor: '#ffffff',
  shapeForegroundColor: '#000000',
  defaultPageBackgroundColor: '#ffffff',
  defaultPageBorderColor: '#ffffff',
  enableDiagramBackground: false,
  diagramBackgroundColor: '#f0f0f0',

  defaultGridEnabled: true,
  defaultPageVisible: true,
  defaultScrollbars: true,
  defaultMathEnabled: false,
  defaultPageFormat: null,
  defaultVertexStyle: {},
  defaultEdgeStyle: {
    edgeStyle: 'orthogonalEdgeStyle',
    rounded: '0',
    jettySize: 'auto',
    orthogonalLoop: '1',
  },
  vertexFontSize: null,
  edgeFontSize: null,
  defaultEdgeLength: 80,
  currentStyle: 'default-style2',
  pasteEdgeStyle: false,
  editAfterInsert: false,
  connectionArrowsEnabled: true,
  selectParentAfterDelete: false,

  mathEnabled: false,
  shadowVisible: false,

  gridVisible: false,
  scrollbars: true,
  scrollTileSize: new qzRectangle(0, 0, 400, 400),

  textStyles,
  cellStyles,
  cellStyleGroups,
  edgeStyles,

  builtInProperties: ['label', 'tooltip', 'tags', 'placeholders', 'placeholder', 'treeRoot'],
  linkPolicy: 'auto',
  linkTarget: '_blank',
  linkRelation: 'nofollow noopener noreferrer',

  shadowId: 'dropShadow',
  svgShadowBlur: '1.7',
  svgShadowSize: '3',
  svgShadowColor: '#3d4574',
  svgShadowOpacity: '0.4',

  standalone: false,
});
