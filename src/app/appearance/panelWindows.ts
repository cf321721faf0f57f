import { extend, feature, wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { WrapperWindow } from '../../editor/ui/WrapperWindow';

const MARGIN = 10;
/** The same at the right, beside the scrollbar. The bar above ends there too. */
const MARGIN_RIGHT = 24;
/** Room that the boxes of the sketching window take at the top and at the left. */
const BOX_HEIGHT = 64;
const COLUMN_WIDTH = 64;
const MINIMIZED_WIDTH = 140;
/** Narrower and lower windows are mostly covered by open panels. */
const ROOMY = { width: 1200, height: 708 };
/** Panels that were open don't come back over a document in a window that is narrower. */
const WIDTH_TO_REOPEN = 1000;

/** Takes panels from the sides of the window, if they are still there. */
function undock(ui: EditorUi, ...panels: HTMLElement[]): void {
  const docked = panels.filter(panel => panel.parentNode === ui.container);
  for (const panel of docked) panel.remove();
  if (docked.length) ui.refresh(false);
}

/** Leaves only a short title bar of a minimised window, at the right end of where the window was. */
function shortenWhenMinimized({ window }: WrapperWindow): void {
  const { div, title } = window;
  let width = div.offsetWidth;
  const setWidth = (next: number): void => {
    const right = window.getX() + div.offsetWidth;
    div.style.width = `${next}px`;
    window.setLocation(Math.max(0, right - next), window.getY());
    window.fit();
  };
  window.addListener(qzEvent.MINIMIZE, () => {
    width = div.offsetWidth;
    setWidth(MINIMIZED_WIDTH);
  });
  window.addListener(qzEvent.NORMALIZE, () => setWidth(width));
  title.addEventListener('dblclick', ({ target }) => {
    if (!window.buttons.contains(target as Node)) window.toggleMinimized();
  });
}

/** The panels of the classic window in windows of their own, for other themes and for plug-ins. */
const panelWindows = feature<EditorUi>()({
  createPanelWindow(
    panel: HTMLElement,
    title: string,
    place: [x: number, y: number, width: number, height: number],
    minimumSize: [width: number, height: number],
  ): WrapperWindow {
    panel.removeAttribute('style');
    const wrapper = new WrapperWindow(this, qzResources.get(title), ...place, content => content.append(panel));
    const { window } = wrapper;
    window.minimumSize = new qzRectangle(0, 0, ...minimumSize);
    window.addListener(qzEvent.SHOW, () => {
      // It ends with the canvas, above the tabs of the pages. These come with the document, after the panels.
      const room = this.diagramContainer.getBoundingClientRect().bottom - window.getY() - MARGIN;
      const { offsetWidth, offsetHeight } = window.div;
      if (!window.minimized && offsetHeight > room) window.setSize(offsetWidth, room);
      window.fit();
    });
    window.setVisible(false);
    // Tab leads through it on the way to the canvas.
    if (this.container === document.body) this.diagramContainer.before(window.div);
    return wrapper;
  },

  /** Opens at the right side of the canvas. */
  createFormatWindow(): void {
    if (this.formatWindow) return;
    undock(this, this.formatContainer);
    const [width, height] = [240, 566];
    const { right } = this.diagramContainer.getBoundingClientRect();
    const x = Math.max(MARGIN, right - width - MARGIN_RIGHT);
    const place = [x, this.getPanelTop(), width, height] as const;
    this.formatWindow = this.createPanelWindow(this.formatContainer, 'format', [...place], [240, 80]);
    shortenWhenMinimized(this.formatWindow);
  },

  /** Opens at the left side of the canvas, beside the column of shapes where there is one. */
  createShapesWindow(): void {
    if (this.sidebarWindow) return;
    undock(this, this.hsplit, this.sidebarContainer);
    const [width, height] = [EditorUi.prototype.hsplitPosition, 650];
    const { left } = this.diagramContainer.getBoundingClientRect();
    const x = left + (Editor.currentTheme === 'sketch' ? COLUMN_WIDTH : MARGIN);
    const panel = document.createElement('div');
    panel.className = 'geShapesPanel';
    this.createShapesPanel(panel);
    this.sidebarContainer.removeAttribute('style');
    const place = [x, this.getPanelTop(), width, height] as const;
    this.sidebarWindow = this.createPanelWindow(panel, 'shapes', [...place], [90, 90]);
  },

  /** Below what stands over the canvas. */
  getPanelTop(): number {
    const { top } = this.diagramContainer.getBoundingClientRect();
    return top + (Editor.currentTheme === 'sketch' ? BOX_HEIGHT : MARGIN);
  },

  /** Fills an element with the shapes, and buttons for libraries below them. */
  createShapesPanel(container: HTMLElement): void {
    const buttons = document.createElement('div');
    buttons.className = 'gePanelButtons';
    if (Editor.enableCustomLibraries && (urlParams.embed !== '1' || urlParams.libraries === '1')) {
      for (const name of ['newLibrary', 'openLibrary']) {
        const action = this.actions.get(name);
        if (!action) continue;
        const button = document.createElement('button');
        button.type = 'button';
        button.textContent = button.title = qzResources.get(name);
        button.addEventListener('click', event => action.funct(event, event));
        buttons.append(button);
      }
    }
    container.append(this.sidebarContainer, buttons);
  },

  /** Puts the panels to the sides of the window, or into closed windows of their own. */
  floatPanels(isFloating: boolean): void {
    undock(this, this.hsplit, this.sidebarContainer, this.formatContainer);
    this.formatWindow?.destroy();
    this.sidebarWindow?.destroy();
    this.formatWindow = this.sidebarWindow = null;
    if (isFloating) {
      this.createFormatWindow();
      this.createShapesWindow();
    } else {
      this.toolbarContainer.after(this.sidebarContainer);
      this.diagramContainer.before(this.formatContainer, this.hsplit);
    }
  },

  /** Panels in windows are closed at first. Only sketches start with the format panel, as far as there is room. */
  openFirstPanels(): void {
    if (!this.formatWindow) return;
    this.toggleShapesPanel(false);
    this.toggleFormatPanel(false);
    if (Editor.currentTheme !== 'sketch' || urlParams.embedInline === '1') return;
    const { window: panel } = this.formatWindow;
    panel.setVisible(true);
    if (window.innerWidth < ROOMY.width || window.innerHeight < ROOMY.height) panel.toggleMinimized();
  },
});

type PanelWindows = typeof panelWindows;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends PanelWindows {
    formatWindow: WrapperWindow | null;
    sidebarWindow: WrapperWindow | null;
    /** Windows of panels that are closed only because there is no document. */
    waitingPanels: WrapperWindow[];
  }
}
extend(EditorUi, panelWindows);
Object.assign(EditorUi.prototype, { formatWindow: null, sidebarWindow: null, waitingPanels: [] });

/** The commands for the panels mean their windows where they have some. */
for (const [isVisible, toggle, field] of [
  ['isFormatPanelVisible', 'toggleFormatPanel', 'formatWindow'],
  ['isShapesPanelVisible', 'toggleShapesPanel', 'sidebarWindow'],
] as const) {
  wrap(
    EditorUi.prototype,
    isVisible,
    previous =>
      function () {
        return this[field]?.window.isVisible() ?? previous.call(this);
      },
  );
  wrap(
    EditorUi.prototype,
    // Both have the same parameters, which the union of the two names doesn't tell.
    toggle as 'toggleFormatPanel',
    previous =>
      function (visible) {
        const panel = this[field]?.window;
        if (!panel) previous.call(this, visible);
        else if (visible ?? !panel.isVisible()) panel.showContent();
        else panel.setVisible(false);
      },
  );
}

wrap(
  EditorUi.prototype,
  'getFreeRight',
  previous =>
    function () {
      const panel = this.formatWindow?.window;
      return panel?.isVisible() ? panel.getX() : previous.call(this);
    },
);

/** Without a document there is nothing that the panels could be for. */
wrap(
  EditorUi.prototype,
  'setDiagramVisible',
  previous =>
    function (visible) {
      previous.call(this, visible);
      const panels = [this.formatWindow, this.sidebarWindow].filter(panel => panel !== null);
      if (!visible) {
        const open = panels.filter(panel => panel.window.isVisible());
        if (open.length) this.waitingPanels = open;
        for (const panel of open) panel.window.setVisible(false);
        return;
      }
      if (window.innerWidth >= WIDTH_TO_REOPEN) {
        for (const panel of this.waitingPanels) if (panels.includes(panel)) panel.window.setVisible(true);
      }
      this.waitingPanels = [];
    },
);
