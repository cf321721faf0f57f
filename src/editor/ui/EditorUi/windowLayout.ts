import { extend, feature } from '../../../core/compose';
import { qzPoint } from '../../../core/util/qzPoint';
import { makeTabStop } from '../../../core/util/tabStop';
import { EditorUi } from './EditorUi';

/** The part of the window that stays free of the sidebar, however narrow the window is. */
const minDiagramWidth = 40;

function createDiv(className: string): HTMLElement {
  const element = document.createElement('div');
  element.className = className;
  return element;
}

const setPixels = (element: HTMLElement, sizes: Record<string, number>): void => {
  for (const [name, value] of Object.entries(sizes)) element.style.setProperty(name, `${value}px`);
};

/** The tab key would lead through a panel that is closed, too: it only has no width. */
const placePanel = (panel: HTMLElement, place: { width: number } & Record<string, number>): void => {
  setPixels(panel, place);
  panel.style.visibility = place.width > 0 ? '' : 'hidden';
};

const windowLayout = feature<EditorUi>()({
  createDivs(): void {
    this.menubarContainer = createDiv('geMenubarContainer');
    this.toolbarContainer = createDiv('geToolbarContainer');
    this.sidebarContainer = createDiv('geSidebarContainer');
    this.formatContainer = createDiv('geSidebarContainer geFormatContainer');
    this.diagramContainer = createDiv('geDiagramContainer');
    this.footerContainer = createDiv('geFooterContainer');
    this.hsplit = createDiv('geHsplit');
    setPixels(this.menubarContainer, { top: 0, left: 0, right: 0 });
    setPixels(this.toolbarContainer, { left: 0, right: 0 });
    setPixels(this.diagramContainer, { right: this.formatWidth });
    setPixels(this.footerContainer, { left: 0, right: 0, bottom: 0 });
    setPixels(this.hsplit, { width: this.splitSize });
    if (this.editor.chromeless) this.diagramContainer.style.border = 'none';
    else this.tabContainer = this.createTabContainer();
  },

  createTabContainer(): HTMLElement | null {
    const container = createDiv('geTabContainer');
    makeTabStop(container, '.geTab');
    return container;
  },

  /**
   * Fills the containers, in the order in which Tab leads through them. The canvas is last, since Tab selects shapes
   * there.
   */
  createUi(): void {
    if (this.editor.chromeless) {
      this.container.append(this.diagramContainer);
      return;
    }
    this.createMenubar();
    this.container.append(this.toolbarContainer);
    this.sidebar = this.createSidebar(this.sidebarContainer);
    if (this.sidebar) this.container.append(this.sidebarContainer);
    if (this.tabContainer) this.container.append(this.tabContainer);
    this.format = this.formatEnabled ? this.createFormat(this.formatContainer) : null;
    if (this.format) this.container.append(this.formatContainer);
    const footer = this.createFooter();
    if (footer) {
      this.footerContainer.append(footer);
      this.container.append(this.footerContainer);
    }
    this.container.append(this.diagramContainer);
    this.toolbar = this.createToolbar(createDiv('geToolbar'));
    if (this.toolbar) this.toolbarContainer.append(this.toolbar.container);
    else this.toolbarContainer.remove();
    if (this.sidebar) {
      this.container.append(this.hsplit);
      this.addSplitHandler(this.hsplit, true, 0, value => {
        this.hsplitPosition = value;
        this.refresh();
      });
    }
    this.makeRoomForCanvas();
  },

  createMenubar(): void {
    this.menubar = this.menus.createMenubar(createDiv('geMenubar'));
    this.menubarContainer.append(this.menubar.container);
    this.statusContainer = this.createStatusContainer();
    this.menubar.container.append(this.statusContainer);
    const showStatus = (): void => {
      if (this.editor) this.setStatusText(this.editor.getStatus());
    };
    this.editor.addListener('statusChanged', showStatus);
    showStatus();
    this.container.append(this.menubarContainer);
  },

  /** The palettes on the left; later layers bring them. */
  createSidebar(_container: HTMLElement): any {
    return null;
  },

  /** The panel on the right; later layers bring it. */
  createFormat(_container: HTMLElement): any {
    return null;
  },

  createFooter(): HTMLElement | null {
    return null;
  },

  /** Themes shift the canvas with it. */
  getDiagramContainerOffset(): qzPoint {
    return new qzPoint(0, 0);
  },

  /** Places the rows at the top of the window and tells how much room they take. Themes have others. */
  layOutBars(): number {
    let height = 0;
    if (this.menubar) {
      setPixels(this.menubarContainer, { height: this.menubarHeight });
      height += this.menubarHeight;
    }
    if (this.toolbar) {
      setPixels(this.toolbarContainer, { top: this.menubarHeight, height: this.toolbarHeight });
      height += this.toolbarHeight;
    }
    return height > 0 ? height + 1 : 0;
  },

  /** Lays the window out anew. Panels that themes have put into windows of their own take no room. */
  refresh(sizeDidChange = true): void {
    const { footerHeight } = this;
    const sidebarWidth = Math.max(
      0,
      Math.min(this.hsplitPosition, this.container.clientWidth - this.splitSize - minDiagramWidth),
    );
    const isDocked = (panel: HTMLElement): boolean => panel.parentNode === this.container;
    const top = this.layOutBars();
    const formatWidth = this.format && isDocked(this.formatContainer) ? this.formatWidth : 0;
    const left = isDocked(this.hsplit) ? sidebarWidth : 0;

    if (isDocked(this.sidebarContainer)) {
      placePanel(this.sidebarContainer, { top, left: 0, width: sidebarWidth, bottom: footerHeight });
    }
    if (isDocked(this.formatContainer)) {
      placePanel(this.formatContainer, { top, right: 0, width: formatWidth, bottom: footerHeight });
    }
    this.formatContainer.style.display = this.format ? '' : 'none';
    const panel = document.activeElement?.closest<HTMLElement>('.geSidebarContainer');
    if (panel?.style.visibility === 'hidden') this.returnFocus();
    setPixels(this.footerContainer, { height: footerHeight, bottom: 0 });
    this.footerContainer.style.display = footerHeight === 0 ? 'none' : '';

    let tabHeight = 0;
    if (this.tabContainer) {
      setPixels(this.tabContainer, { left, right: formatWidth, bottom: footerHeight });
      tabHeight = this.tabContainer.clientHeight;
      this.checkTabScrollerOverflow();
    }
    setPixels(this.hsplit, { top, left: sidebarWidth, bottom: this.tabContainer?.offsetHeight ?? footerHeight });
    const offset = this.getDiagramContainerOffset();
    setPixels(this.diagramContainer, {
      left: left + offset.x,
      top: top + offset.y,
      right: formatWidth,
      bottom: footerHeight + tabHeight,
    });
    if (sizeDidChange) this.editor.graph.sizeDidChange();
  },

  /** Shows or hides what helps with page tabs that don't all fit. */
  checkTabScrollerOverflow(): void {},
});

type WindowLayout = typeof windowLayout;
declare module './EditorUi' {
  interface EditorUi extends WindowLayout {}
}
extend(EditorUi, windowLayout);
