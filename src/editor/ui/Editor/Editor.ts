import { defaults } from '../../../core/compose';
import type { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventObject } from '../../../core/util/qzEventObject';
import { qzEventSource } from '../../../core/util/qzEventSource';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzUndoManager } from '../../../core/util/qzUndoManager';
import type { Graph } from '../../graph';

type Listener = (sender: unknown, event: qzEventObject) => void;

/**
 * The document of one window: its graph, its history, its name and whether it has unsaved changes.
 *
 * Events: "statusChanged", "resetGraphView" when another document takes the place of the shown one.
 */
export class Editor extends qzEventSource {
  /** Counts the untitled documents of this page, for their names. */
  static pageCounter = 1;
  /** "Save" writes into the browser's storage instead of a server. */
  static useLocalStorage = false;
  /** How long a passing status text stays, in milliseconds. */
  static updateStatusInterval = 3000;

  /** Margins around a diagram that is fitted into the window: left, top, right and bottom as x, y, width and height. */
  static fitWindowBorders: qzRectangle | null = null;

  /** A viewer without menus, toolbar and panels. */
  chromeless!: boolean;
  graph: Graph;
  editable: boolean;
  undoManager: qzUndoManager;
  /** Records an edit; replaceable, and looked up for every change. */
  undoListener!: Listener;
  /** Marks the document modified; replaceable, and looked up for every change. */
  graphChangeListener: Listener;
  /** The text in the status bar, as HTML, and what a click on its active part does. */
  status = '';
  statusFunction: (() => void) | null = null;
  /** The canvas grows with the diagram, and starts below `initialTopSpacing` pixels of room. */
  extendCanvas!: boolean;
  initialTopSpacing!: number;
  filename: string | null = null;
  modified!: boolean;

  constructor(
    chromeless?: boolean | null,
    themes?: Record<string, Element> | null,
    model?: qzGraphModel | null,
    graph?: Graph | null,
    editable?: boolean | null,
  ) {
    super();
    if (chromeless != null) this.chromeless = chromeless;
    this.initStencilRegistry();
    this.graph = graph ?? this.createGraph(themes ?? null, model ?? null);
    this.editable = editable ?? !chromeless;
    this.undoManager = this.createUndoManager();
    this.graphChangeListener = (_sender, event) => {
      if (!event?.getProperty('edit')?.ignoreEdit) this.setModified(true);
    };
    const { model: document } = this.graph;
    document.addListener(qzEvent.CHANGE, (sender: unknown, event: qzEventObject) =>
      this.graphChangeListener(sender, event),
    );
    this.graph.resetViewOnRootChange = false;
    this.init();
  }

  /** Runs at the end of the construction; later layers add to it. */
  init(): void {}

  /** For later layers, before the graph exists. */
  initStencilRegistry(): void {}

  destroy(): void {
    this.graph.destroy();
  }

  isChromelessView(): boolean {
    return this.chromeless;
  }

  setModified(value: boolean): void {
    this.modified = value;
  }
}

defaults(Editor, { chromeless: false, modified: false, extendCanvas: true, initialTopSpacing: 0 });
