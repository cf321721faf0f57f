import { defaults } from '../../compose';
import type { qzConnectionHandler } from '../../handler/qzConnectionHandler';
import type { qzGraphHandler } from '../../handler/qzGraphHandler';
import type { qzPanningHandler } from '../../handler/qzPanningHandler';
import type { qzPanningManager } from '../../handler/qzPanningManager';
import type { qzPopupMenuHandler } from '../../handler/qzPopupMenuHandler';
import type { qzSelectionCellsHandler } from '../../handler/qzSelectionCellsHandler';
import type { qzTooltipHandler } from '../../handler/qzTooltipHandler';
import { TargetPress } from '../../handler/TargetPress';
import { TouchWhileTyping } from '../../handler/TouchWhileTyping';
import type { qzCell } from '../../model/qzCell';
import type { qzGraphModel } from '../../model/qzGraphModel';
import type { qzPolyline } from '../../shape/qzPolyline';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzEventObject } from '../../util/qzEventObject';
import { type EventHandler, qzEventSource } from '../../util/qzEventSource';
import { qzImage } from '../../util/qzImage';
import type { qzImageBundle } from '../../util/qzImageBundle';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellEditor } from '../qzCellEditor';
import type { qzCellRenderer } from '../qzCellRenderer';
import type { qzGraphSelectionModel } from '../qzGraphSelectionModel';
import type { qzGraphView } from '../qzGraphView';
import type { qzLayoutManager } from '../qzLayoutManager';
import type { qzMultiplicity } from '../qzMultiplicity';
import type { qzStylesheet } from '../qzStylesheet';
import { collapsedIcon, expandedIcon, warningIcon } from './icons';

/** Receives every pointer event that the graph accepts. */
export interface GraphMouseListener {
  mouseDown(sender: any, event: qzMouseEvent): void;
  mouseMove(sender: any, event: qzMouseEvent): void;
  mouseUp(sender: any, event: qzMouseEvent): void;
}

type PointerListener = (event: any) => void;

/**
 * One diagram: its cells, how they are shown in a container, what the user may do with them and what is selected.
 *
 * The class holds the parts and the options; each concern's operations are in a file of their own beside it.
 */
export class qzGraph extends qzEventSource {
  /** The element that shows the diagram; none for a graph without a display. */
  container: HTMLElement | null = null;
  model: qzGraphModel;
  view: qzGraphView;
  stylesheet: qzStylesheet;
  selectionModel: qzGraphSelectionModel;
  cellRenderer: qzCellRenderer;
  /** Exists once the graph has a container. */
  cellEditor!: qzCellEditor;
  /** How shapes are drawn, one of the dialects of `qzConstants`. */
  dialect: string;
  graphModelChangeListener: EventHandler;

  // The interaction handlers exist as soon as the graph is constructed.
  tooltipHandler!: qzTooltipHandler;
  selectionCellsHandler!: qzSelectionCellsHandler;
  connectionHandler!: qzConnectionHandler;
  panningHandler!: qzPanningHandler;
  popupMenuHandler!: qzPopupMenuHandler;
  graphHandler!: qzGraphHandler;
  panningManager!: qzPanningManager;
  layoutManager: qzLayoutManager | null = null;

  /** Searched for the images that styles name by a key. */
  imageBundles: qzImageBundle[] = [];
  /** Rules for which cells may be connected, and how often. */
  multiplicities: qzMultiplicity[] = [];

  // The pointer gesture in progress
  mouseListeners: GraphMouseListener[] | null = null;
  isMouseDown = false;
  isMouseTrigger = false;
  isPenTrigger = false;
  targetPress = new TargetPress(this);
  touchWhileTyping = new TouchWhileTyping(this);
  lastEvent: Event | null = null;
  mouseMoveRedirect: PointerListener | null = null;
  mouseUpRedirect: PointerListener | null = null;
  lastMouseX = 0;
  lastMouseY = 0;
  currentPointerId: number | null = null;
  lastTouchTime = Number.NEGATIVE_INFINITY;

  /** How far the drawing is shown shifted while the user pans. */
  panDx = 0;
  panDy = 0;
  /** The part of the drawing that is shown shifted; set only while there is a shift. */
  shiftPreview1: SVGElement | HTMLElement | null = null;

  /** Where new cells go; none for the first layer. */
  defaultParent: qzCell | null = null;

  // Behaviour
  enabled!: boolean;
  /** How far the pointer may move or miss, in screen pixels, and still click or hit. */
  tolerance!: number;
  foldingEnabled!: boolean;
  swimlaneSelectionEnabled!: boolean;
  /** The container scrolls along with what is dragged near its border. */
  autoScroll!: boolean;
  /** The container's content grows along with what is dragged over its border. */
  autoExtend!: boolean;
  /** A newly shown diagram starts at its natural size and without translation. */
  resetViewOnRootChange!: boolean;

  // Labels and order
  htmlLabels!: boolean;
  labelsVisible!: boolean;
  /** The style key that gives the colour "swimlane" its value, read from the swimlane of a cell. */
  swimlaneIndicatorColorAttribute!: string;
  /** Edges are drawn behind all vertices. */
  keepEdgesInBackground!: boolean;

  // Grid and page
  gridEnabled!: boolean;
  /** In unscaled pixels. */
  gridSize!: number;
  pageVisible!: boolean;
  pageFormat!: qzRectangle;
  pageScale!: number;
  pageBreaksVisible!: boolean;
  pageBreakColor!: string;
  pageBreakDashed!: boolean;
  /** The smallest page on the screen, in pixels, that still shows its breaks. */
  minPageBreakDist!: number;
  horizontalPageBreaks: qzPolyline[] | null = null;
  verticalPageBreaks: qzPolyline[] | null = null;
  /** The container's content takes whole pages. */
  preferPageSize!: boolean;

  // Background
  /** Colour of the page; none for the default. */
  background!: string | null;
  /** No page is drawn behind the cells. */
  transparentBackground!: boolean;
  backgroundImage!: qzImage | null;

  // Size, zoom and scrolling
  /** Kept free around the diagram when it is fitted into its container. */
  border!: number;
  minimumGraphSize!: qzRectangle | null;
  /** The container takes the size of the diagram. */
  resizeContainer!: boolean;
  maximumContainerSize!: qzRectangle | null;
  zoomFactor!: number;
  minFitScale!: number | null;
  maxFitScale!: number | null;
  /** Zooming keeps the middle of the container in place instead of the origin. */
  centerZoom!: boolean;
  /** Dragging the canvas scrolls the container when it has scroll bars. */
  useScrollbarsForPanning!: boolean;

  // What the user may do with cells
  cellsLocked!: boolean;
  cellsCloneable!: boolean;
  cellsSelectable!: boolean;
  cellsDeletable!: boolean;
  exportEnabled!: boolean;
  importEnabled!: boolean;
  /** Cells dropped on an edge are inserted into it. */
  splitEnabled!: boolean;
  /** Edges may have loose ends. */
  allowDanglingEdges!: boolean;
  /** Copies of edges that are not valid, such as edges without a terminal, are kept. */
  cloneInvalidEdges!: boolean;

  // How containers hold their children
  extendParents!: boolean;
  extendParentsOnAdd!: boolean;
  extendParentsOnMove!: boolean;
  recursiveResize!: boolean;
  constrainChildren!: boolean;
  constrainRelativeChildren!: boolean;
  allowNegativeCoordinates!: boolean;
  /** Share of a child that may lie outside its parent where overlap is allowed. */
  defaultOverlap!: number;
  maximumGraphBounds!: qzRectangle | null;
  collapseToPreferredSize!: boolean;
  /** Edges lose their control points when a connected cell is resized. */
  resetEdgesOnResize!: boolean;

  // Icons and texts
  collapsedImage!: qzImage;
  expandedImage!: qzImage;
  warningImage!: qzImage;
  containsValidationErrorsResource!: string;
  collapseExpandResource!: string;

  /** Without a container the graph has no display: it holds, changes and writes cells. */
  constructor(
    container?: HTMLElement | null,
    model?: qzGraphModel | null,
    renderHint?: string | null,
    stylesheet?: qzStylesheet | null,
  ) {
    super();
    this.dialect = renderHint ?? qzConstants.DIALECT_SVG;
    this.model = model ?? this.createModel();
    this.stylesheet = stylesheet ?? this.createStylesheet();
    this.cellRenderer = this.createCellRenderer();
    this.selectionModel = this.createSelectionModel();
    this.view = this.createGraphView();
    this.graphModelChangeListener = (_sender, event) => this.graphModelChanged(event.getProperty('edit').changes);
    this.model.addListener(qzEvent.CHANGE, this.graphModelChangeListener);
    this.createHandlers?.();
    if (container) this.init(container);
  }

  /**
   * The graph is always the sender of its events: the field that an event source keeps for another sender
   * holds the element of a touch gesture here.
   */
  override fireEvent(event: qzEventObject, sender?: any): void {
    super.fireEvent(event, sender ?? this);
  }
}

const translated = qzClient.language !== 'none';

defaults(qzGraph, {
  enabled: true,
  tolerance: 4,
  foldingEnabled: true,
  swimlaneSelectionEnabled: true,
  autoScroll: true,
  autoExtend: true,
  resetViewOnRootChange: true,

  htmlLabels: false,
  labelsVisible: true,
  swimlaneIndicatorColorAttribute: qzConstants.STYLE_FILLCOLOR,
  keepEdgesInBackground: false,

  gridEnabled: true,
  gridSize: 10,
  pageVisible: false,
  pageFormat: qzConstants.PAGE_FORMAT_A4_PORTRAIT,
  pageScale: 1,
  pageBreaksVisible: false,
  pageBreakColor: '#8a94a3',
  pageBreakDashed: true,
  minPageBreakDist: 20,
  preferPageSize: false,

  background: null,
  transparentBackground: false,
  backgroundImage: null,

  border: 0,
  minimumGraphSize: null,
  resizeContainer: false,
  maximumContainerSize: null,
  zoomFactor: 1.2,
  minFitScale: 0.1,
  maxFitScale: 8,
  centerZoom: true,
  useScrollbarsForPanning: true,

  cellsLocked: false,
  cellsCloneable: true,
  cellsSelectable: true,
  cellsDeletable: true,
  exportEnabled: true,
  importEnabled: true,
  splitEnabled: true,
  allowDanglingEdges: true,
  cloneInvalidEdges: false,

  extendParents: true,
  extendParentsOnAdd: true,
  extendParentsOnMove: false,
  recursiveResize: false,
  constrainChildren: true,
  constrainRelativeChildren: false,
  allowNegativeCoordinates: true,
  defaultOverlap: 0.5,
  maximumGraphBounds: null,
  collapseToPreferredSize: true,
  resetEdgesOnResize: false,

  collapsedImage: new qzImage(collapsedIcon, 9, 9),
  expandedImage: new qzImage(expandedIcon, 9, 9),
  warningImage: new qzImage(warningIcon, 16, 16),
  containsValidationErrorsResource: translated ? 'containsValidationErrors' : '',
  collapseExpandResource: translated ? 'collapse-expand' : '',
});
