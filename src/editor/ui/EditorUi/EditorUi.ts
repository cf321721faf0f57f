import { defaults } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzEventSource } from '../../../core/util/qzEventSource';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Format } from '../../format';
import type { HoverIcons } from '../../graph/gestures/HoverIcons';
import type { DiagramPage } from '../../pages/DiagramPage';
import type { Sidebar } from '../../sidebar';
import { Actions } from '../Actions';
import type { Dialog } from '../Dialog';
import type { Editor } from '../Editor';
import type { EditorKeyHandler } from '../EditorKeyHandler';
import type { Menubar } from '../Menubar';
import { Menus } from '../Menus';
import type { Toolbar } from '../Toolbar';
import type { PanelWidth } from './panelRoom';

/** What the editor knows of the file that holds the document; the application adds the rest. */
export interface DocumentFile {
  getTitle(): string | null;
  isModified(): boolean;
  isAutosaveOptional(): boolean;
  fileChanged(): void;
  getShadowPages(): DiagramPage[];
}

/**
 * The window around one editor: its containers, commands, keyboard, clipboard, dialogs and status. Later layers
 * replace its operations in place, so the constructor reaches every step through an operation of its own.
 *
 * Events: "styleChanged" with "keys", "values" and "cells", "formatWidthChanged".
 */
export class EditorUi extends qzEventSource {
  editor!: Editor;
  /** The element that holds the whole window: the page's body when the editor fills the page. */
  container!: HTMLElement;

  // The document; null until one is loaded

  /** The document's element, with attributes that nobody here knows. */
  fileNode: Element | null = null;
  pages: DiagramPage[] | null = null;
  /** The page whose cells the graph shows. */
  currentPage: DiagramPage | null = null;
  /** What the document is stored in; later layers set it. */
  currentFile: DocumentFile | null = null;
  /** Writes and reads single geometries. */
  codec!: qzCodec;

  // What the window is made of; the parts are null where they are not created

  actions!: Actions;
  menus!: Menus;
  menubar!: Menubar | null;
  toolbar!: Toolbar | null;
  sidebar!: Sidebar | null;
  format!: Format | null;
  keyHandler!: EditorKeyHandler | null;
  hoverIcons!: HoverIcons | null;
  menubarContainer!: HTMLElement;
  toolbarContainer!: HTMLElement;
  sidebarContainer!: HTMLElement;
  formatContainer!: HTMLElement;
  diagramContainer!: HTMLElement;
  footerContainer!: HTMLElement;
  hsplit!: HTMLElement;
  tabContainer!: HTMLElement | null;
  statusContainer!: HTMLElement | null;

  /** The settings of the tool for drawing freehand; null before the first time. */
  freehandWindow: any = null;

  // Sizes in pixels

  menubarHeight!: number;
  toolbarHeight!: number;
  footerHeight!: number;
  splitSize!: number;
  /** Width of the sidebar. */
  hsplitPosition!: number;
  /** Width of the format panel: 0 while it is hidden. */
  formatWidth!: number;
  /** The widths that panels get back once the window has room for them again. */
  closedForRoom: Partial<Record<PanelWidth, number>> = {};
  /** The width of the window for which panels have made room. */
  widthWithRoom = 0;

  formatEnabled!: boolean;
  /** A click on the split bar collapses the sidebar. */
  hsplitClickEnabled!: boolean;

  /** The visible area that the host page of an embedded editor tells. */
  embedViewport: { x: number; y: number; width: number; height: number } | null = null;

  /** Open dialogs, the oldest first, and the topmost one. */
  dialogs: Dialog[] | null = null;
  dialog: Dialog | null = null;

  destroyFunctions: (() => void)[] | null = [];

  constructor(editor: Editor, container?: HTMLElement | null, lightbox?: boolean) {
    super();
    this.editor = editor;
    this.container = container ?? document.body;
    this.codec = new qzCodec(qzUtils.createXmlDocument());
    this.initSettings(lightbox ?? false);
    this.spinner = this.createSpinner();
    this.actions = this.createActions();
    this.menus = this.createMenus();
    this.createDivs();
    this.createUi();
    editor.graph.init(this.diagramContainer);
    this.keyHandler = this.createKeyHandler();
    this.refresh();
    this.init();
    this.open();
  }

  /** Reads what must be known before anything is created. */
  initSettings(lightbox: boolean): void {
    this.editor.graph.lightbox = lightbox;
  }

  createActions(): Actions {
    return new Actions(this);
  }

  createMenus(): Menus {
    return new Menus(this);
  }
}

defaults(EditorUi, {
  menubar: null,
  toolbar: null,
  sidebar: null,
  format: null,
  keyHandler: null,
  tabContainer: null,
  statusContainer: null,
  menubarHeight: 36,
  toolbarHeight: 40,
  footerHeight: 0,
  splitSize: 8,
  hsplitPosition: 232,
  formatWidth: 240,
  formatEnabled: true,
  hsplitClickEnabled: true,
});
