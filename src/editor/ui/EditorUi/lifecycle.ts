import { extend, feature, wrap } from '../../../core/compose';
import { askOnLeaving } from '../../../core/util/askOnLeaving';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { qzUtils } from '../../../core/util/qzUtils';
import { ComposedText } from '../ComposedText';
import { debounce } from '../debounce';
import { EditorUi } from './EditorUi';
import { readScrollPlace } from './scrolling';
import { runStartSteps } from './startSteps';

/** Runs `task` whenever the operation of the object has run. */
const after = <T extends object>(target: T, name: keyof T, task: () => void): void =>
  wrap<any, any>(
    target,
    name,
    previous =>
      function (...args) {
        const result = previous.apply(this, args);
        task();
        return result;
      },
  );

/** Changes may fail, such as those of plug-ins. The history has done everything else by then. */
const runSafely = (step: () => void): void => {
  try {
    step();
  } catch (error) {
    console.error(error);
  }
};

const lifecycle = feature<EditorUi>()({
  /** Commands and containers exist by now. */
  init(): void {
    if (!this.editor.graph.standalone) this.connectGraph();
    runStartSteps(this);
  },

  connectGraph(): void {
    const { graph } = this.editor;
    this.hoverIcons = this.createHoverIcons();
    if (urlParams['shape-picker'] !== '0') this.installShapePicker();
    graph.container?.addEventListener('scroll', () => {
      graph.tooltipHandler.hide();
      graph.connectionHandler.constraintHandler.reset();
    });
    graph.addListener(qzEvent.ESCAPE, () => {
      graph.tooltipHandler.hide();
      // Also one that the first of two fingers has begun and not drawn yet
      graph.getRubberband()?.cancel();
    });
    this.letCanvasTakeFocus();
    this.letPanelsReturnFocus();
    this.letFrameTakeFocus();
    ComposedText.install(this);
    graph.container?.addEventListener('keydown', event => this.onKeyDown(event));
    graph.container?.addEventListener('keypress', event => this.onKeyPress(event));
    this.watchSelectionState();
    this.followStyleChanges();
    this.editDataForLabels();
    this.followLabelEditor();
    this.followNewTexts();
    this.guardTextSelection();
    this.addUndoListener();
    this.addBeforeUnloadListener();
    this.followWindowSize();

    const update = (): void => this.updateActionStates();
    graph.getSelectionModel().addListener(qzEvent.CHANGE, update);
    graph.model.addListener(qzEvent.CHANGE, update);
    after(graph, 'setDefaultParent', update);
    graph.addListener('linkRefused', (_sender: unknown, event: any) =>
      this.alert(qzResources.get('linkRefused', [event.getProperty('link')])),
    );
    graph.addListener('textRefused', () => this.alert(qzResources.get('textTooLong')));
    graph.showLinkDialog = this.showLinkDialog.bind(this);
    graph.editLink = this.actions.get('editLink')?.funct;
    update();
    this.initClipboard();
    this.initCanvas();
    this.format?.init();
  },

  /** Keeps the commands in step with the history and with label editing. */
  addUndoListener(): void {
    const update = (): void => this.updateActionStates();
    const { undoManager, graph } = this.editor;
    for (const name of [qzEvent.UNDO, qzEvent.REDO, qzEvent.CLEAR]) undoManager.addListener(name, update);
    // The other commands have followed the change itself
    undoManager.addListener(qzEvent.ADD, () => this.updateHistoryStates());
    // Nothing has changed but what is shown
    graph.view.addListener(qzEvent.UNDO, update);
    graph.addListener(qzEvent.EDITING_STARTED, () => {
      this.editsBeforeTyping = undoManager.indexOfNextAdd;
    });
    after(graph.cellEditor, 'startEditing', update);
    after(graph.cellEditor, 'stopEditing', update);
    update();
  },

  /** Panels follow at once. The canvas, whose margins depend on its size, does so less often: it validates its cells. */
  followWindowSize(): void {
    const { container } = this.editor.graph;
    let shown = container && readScrollPlace(container);
    container?.addEventListener('scroll', () => {
      if (!this.placeBeforeResize) shown = readScrollPlace(container);
    });
    const updateCanvas = debounce(() => {
      this.editor?.graph.sizeDidChange();
      this.placeBeforeResize = null;
      if (this.waitsForRoom) this.editor.fireEvent(new qzEventObject('resetGraphView'));
      shown = container && readScrollPlace(container);
    }, 150);
    const layOut = (): void => {
      this.placeBeforeResize ??= shown;
      this.windowResized();
      updateCanvas();
    };
    window.addEventListener('resize', layOut);
    this.destroyFunctions?.push(() => window.removeEventListener('resize', layOut));
  },

  /** Runs whenever the browser's window has another size. */
  windowResized(): void {
    this.makeRoomForCanvas();
    this.refresh(false);
  },

  /** Asks before a window with unsaved changes is left. */
  addBeforeUnloadListener(): void {
    this.destroyFunctions?.push(askOnLeaving(() => this.editor.modified));
  },

  /** Shows the canvas, and takes over the diagram for which another window opened this one. */
  open(): void {
    const { editor } = this;
    try {
      if (window.opener) this.takeOver(window.opener);
    } catch {
      // The opener belongs to another site.
    }
    editor.graph.view.validate();
    editor.graph.sizeDidChange();
    editor.fireEvent(new qzEventObject('resetGraphView'));
  },

  takeOver(opener: any): void {
    const { editor } = this;
    opener.openFile?.setConsumer((xml: string, filename?: string) => {
      try {
        editor.setGraphXml(qzUtils.parseXml(xml).documentElement);
        editor.setModified(false);
        editor.undoManager.clear();
        if (filename) {
          editor.setFilename(filename);
          this.updateDocumentTitle();
        }
      } catch (error) {
        this.handleError(error);
      }
    });
  },

  updateDocumentTitle(): void {
    document.title = this.editor.getOrCreateFilename();
  },

  /** Gives up a drag or a command that hasn't ended. While a label is edited, undoes the typing first. */
  undo(): void {
    const { graph, undoManager } = this.editor;
    if (graph.isMouseDown) {
      graph.escape();
      return;
    }
    if (this.giveUpCommand) {
      this.giveUpCommand();
      return;
    }
    const { cellEditor } = graph;
    if (cellEditor.history?.go(-1)) return;
    if (cellEditor.codeViewMode) {
      cellEditor.toggleViewMode();
      return;
    }
    const { indexOfNextAdd } = undoManager;
    const goOnTyping = cellEditor.rememberEdit();
    const isSinceThen = indexOfNextAdd > this.editsBeforeTyping;
    const lastEdit = undoManager.history.at(-1);
    const isTextUndone = cellEditor.history?.goToEnd();
    // A value or a text that is being typed is the last step
    this.format?.leaveField();
    graph.stopEditing(false);
    // Who presses the key once too often can still make the text again
    if (isTextUndone && undoManager.history.at(-1) !== lastEdit) runSafely(() => undoManager.undo());
    // A new text without words has gone already
    if (undoManager.indexOfNextAdd >= indexOfNextAdd) runSafely(() => undoManager.undo());
    if (isSinceThen) goOnTyping();
  },

  /** While a label is edited, only what was typed there is made again. */
  redo(): void {
    const { graph, undoManager } = this.editor;
    if (graph.isEditing()) graph.cellEditor.history?.go(1);
    else runSafely(() => undoManager.redo());
  },

  /** Makes two edits at the end of the history one. */
  joinEdits(first: qzUndoableEdit, second: qzUndoableEdit): void {
    first.changes.push(...second.changes);
    this.forgetLastEdit();
  },

  /** Takes the last edit back for good. */
  dropLastEdit(): void {
    this.forgetLastEdit()?.undo();
  },

  forgetLastEdit(): qzUndoableEdit | undefined {
    const { undoManager } = this.editor;
    const edit = undoManager.history.pop();
    undoManager.indexOfNextAdd = undoManager.history.length;
    return edit;
  },

  /** The address of the page with all start-up parameters. */
  getUrl(pathname?: string): string {
    const path = pathname ?? location.pathname;
    const parameters = Object.entries(urlParams).map(([key, value]) => `${key}=${value}`);
    if (!parameters.length) return path;
    return path + (path.indexOf('?') > 0 ? '&' : '?') + parameters.join('&');
  },

  destroy(): void {
    for (const task of this.destroyFunctions ?? []) task();
    this.destroyFunctions = null;
    for (const part of [this.toolbar, this.sidebar, this.keyHandler]) part?.destroy();
    this.editor.destroy();
    const containers = [
      this.menubarContainer,
      this.toolbarContainer,
      this.sidebarContainer,
      this.formatContainer,
      this.diagramContainer,
      this.footerContainer,
      this.hsplit,
      this.tabContainer,
    ];
    for (const container of containers) container?.remove();
    Object.assign(this, { editor: null, menubar: null, toolbar: null, sidebar: null, keyHandler: null });
  },
});

type Lifecycle = typeof lifecycle;
declare module './EditorUi' {
  interface EditorUi extends Lifecycle {
    /** Set while a command is at work that will change the diagram later: undo and another page give it up. */
    giveUpCommand: (() => void) | null;
    /** How many edits there were when the label was opened that is being edited. */
    editsBeforeTyping: number;
  }
}
extend(EditorUi, lifecycle);
Object.assign(EditorUi.prototype, { giveUpCommand: null, editsBeforeTyping: 0 });
