import {
  qzCellAttributeChange,
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from '../../core/model/changes';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import type { EditorUi } from '../ui/EditorUi';
import { takesText } from '../ui/KeyWatch';
import { letterCommands } from '../ui/letterFormats';
import type { BaseFormatPanel } from './BaseFormatPanel';
import { createTabRow } from './createTabRow';
import { isSameSelection } from './isSameSelection';
import { takeFocus } from './keptFocus';
import { findTab, getSituation, type Situation, tabs } from './tabs';

/** What changes nothing but cells. */
const cellChanges: ReadonlySet<unknown> = new Set([
  qzCellAttributeChange,
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
]);

/**
 * The panel that shows and edits the selection, or the diagram while nothing is selected. It keeps nothing of the
 * document: whatever changes there builds it anew.
 */
export class Format {
  /** Asks for a new panel; the listener of everything that the panel tells about. */
  readonly update: () => void;
  /** Themes that have no other way to hide the panel let it show a button for that. */
  showCloseButton = true;

  /** The tab that the user has last chosen in each situation. */
  readonly chosenTabs: Record<Situation, string> = { diagram: 'diagram', cells: 'style', text: 'text' };
  /** Shapes are distributed with equal gaps instead of equally far middles, until the user says otherwise. */
  hasEqualGaps = false;
  /** The open tab. */
  panel: BaseFormatPanel | null = null;
  private shownTab = '';
  private shownSituation: Situation | null = null;
  private readonly content = document.createElement('div');
  /** How far the content is scrolled. Asked for while the panel is built anew, the page would lay itself out for it. */
  private scrollTop = 0;
  /** What was selected in a label that was being edited when the user came to the panel. */
  private textSelection: Range[] | null = null;
  private lettersOn: boolean[] = [];

  /** The panel no longer shows how things are. */
  isStale = false;
  /** A button of the panel is pressed, and must stay until it is released. */
  private isPressed = false;
  private presses = 0;
  private isRebuilding = false;
  /** The browser is about to lead the keyboard from one field to the next, which has to be there still. */
  private isMovingFocus = false;

  /** Gives the picture of a menu entry the look of an icon, for example mirrored. */
  static processMenuIcon<T extends HTMLElement>(elt: T, transform?: string | null): T {
    const image = elt.querySelector('img');
    if (image) {
      image.className = 'geIcon geAdaptiveAsset';
      Object.assign(image.style, { padding: '0', margin: '0 0 0 2px', transform: transform ?? '' });
    }
    return elt;
  }

  constructor(
    readonly editorUi: EditorUi,
    readonly container: HTMLElement,
  ) {
    this.update = () => this.refresh();
    container.classList.add('geFormat');
    this.content.className = 'geFormatContent';
    this.content.addEventListener('scroll', () => {
      this.scrollTop = this.content.scrollTop;
    });
    container.addEventListener(
      'pointerdown',
      () => {
        const { cellEditor } = editorUi.editor.graph;
        if (document.activeElement === cellEditor.textarea) this.saveTextSelection();
        this.holdWhilePressed();
      },
      true,
    );
    container.addEventListener(
      'keydown',
      event => {
        if (event.key !== 'Tab') return;
        this.isMovingFocus = true;
        setTimeout(() => {
          this.isMovingFocus = false;
        });
      },
      true,
    );
    // A field that goes away with the former panel loses the keyboard, but nobody has left it.
    for (const name of ['blur', 'change']) {
      container.addEventListener(
        name,
        event => {
          if (this.isRebuilding) event.stopPropagation();
        },
        true,
      );
    }
  }

  init(): void {
    const { editorUi, update } = this;
    const { editor } = editorUi;
    const { graph } = editor;
    graph.getSelectionModel().addListener(qzEvent.CHANGE, update);
    graph.model.addListener(qzEvent.CHANGE, (_sender: unknown, event: qzEventObject) => {
      if (this.tellsAbout(event.getProperty('edit').changes)) update();
    });
    for (const name of [qzEvent.EDITING_STARTED, qzEvent.EDITING_STOPPED, qzEvent.ROOT, 'viewStateChanged']) {
      graph.addListener(name, update);
    }
    graph.view.addListener('unitChanged', update);
    editor.addListener('autosaveChanged', update);
    for (const name of ['styleChanged', 'darkModeChanged', 'lockedChanged']) editorUi.addListener(name, update);
    // The window isn't shown without it
    this.isStale = true;
    requestAnimationFrame(() => this.refreshIfStale());
  }

  /** The panel of the diagram shows the page and its options, which cells have no part in. */
  private tellsAbout(changes: Change[]): boolean {
    return this.shownSituation !== 'diagram' || !changes.every(change => cellChanges.has(change.constructor));
  }

  /** Builds the panel anew, once for all that changes together. */
  refresh(): void {
    if (this.isStale) return;
    this.isStale = true;
    const build = (): void => this.refreshIfStale();
    if (this.isMovingFocus) setTimeout(build);
    else queueMicrotask(build);
  }

  private refreshIfStale(): void {
    if (this.isStale && !this.isPressed && this.editorUi.editor) this.immediateRefresh();
  }

  immediateRefresh(): void {
    const { editorUi, container, panel: previous } = this;
    const isSame = previous !== null && isSameSelection(previous.selection, editorUi.getSelectionState());
    if (!isSame) this.leaveField();
    const focus = takeFocus(container);
    this.isRebuilding = true;
    try {
      previous?.destroy();
      this.build();
      focus?.restore(container, isSame);
      // What was pressed there may have gone with what it was for.
      if (focus && document.activeElement === document.body) this.focusDiagram();
    } finally {
      this.isRebuilding = false;
      // What leaving the field has changed is shown already.
      this.isStale = false;
    }
  }

  private build(): void {
    const { editorUi, content } = this;
    const selection = editorUi.getSelectionState();
    const situation = getSituation(editorUi);
    const offered = tabs[situation].filter(({ isOffered }) => isOffered?.(selection) ?? true);
    const tab = findTab(offered, this.chosenTabs[situation]);
    const close = this.showCloseButton ? () => editorUi.toggleFormatPanel(false) : null;
    const choose = (name: string): void => {
      this.chosenTabs[situation] = name;
      this.immediateRefresh();
    };
    const { scrollTop } = this;
    content.replaceChildren();
    this.container.replaceChildren(createTabRow(offered, tab, close, choose), content);
    this.panel = new tab.Panel(this, editorUi, content);
    this.panel.init();
    this.nameSections();
    if (scrollTop > 0 && tab.name === this.shownTab) content.scrollTop = scrollTop;
    else this.scrollTop = 0;
    this.shownTab = tab.name;
    this.shownSituation = situation;
  }

  /** Fields have short names, such as "Left": the title of their section tells which distance that is. */
  private nameSections(): void {
    for (const section of this.content.querySelectorAll('.geFormatSection')) {
      const [title, ...others] = section.querySelectorAll('.geFormatTitle');
      if (!title || others.length > 0) continue;
      section.role = 'group';
      section.ariaLabel = title.textContent;
    }
  }

  /** Applies what is being typed: it is meant for the cells that were selected meanwhile, and for no others. */
  leaveField(): void {
    const { activeElement } = document;
    const isField = takesText(activeElement) || activeElement instanceof HTMLSelectElement;
    if (!isField || !this.container.contains(activeElement)) return;
    activeElement.blur();
    this.editorUi.editor.graph.container?.focus({ preventScroll: true });
  }

  /** Leaves the panel for the label that is being edited, or for the canvas. */
  focusDiagram(): void {
    const { graph } = this.editorUi.editor;
    // Applying what was typed may end the editing of the label.
    (document.activeElement as HTMLElement | null)?.blur();
    const isEditing = graph.isEditing();
    const target = isEditing ? graph.cellEditor.textarea : graph.container;
    target?.focus({ preventScroll: true });
    // The browser has put the cursor at the start of the label.
    if (isEditing) this.restoreTextSelection();
  }

  /** Gives the keyboard back to the label that is being edited, for a button that changes its text. */
  returnToText(): void {
    const isEditing = this.editorUi.editor.graph.isEditing();
    if (isEditing && this.container.contains(document.activeElement)) this.focusDiagram();
  }

  saveTextSelection(): void {
    this.textSelection = this.editorUi.editor.graph.cellEditor.saveSelection();
    this.lettersOn = letterCommands.map(name => document.queryCommandState(name));
  }

  /** Selects the text again that was selected before the user came to the panel, if it is still being edited. */
  restoreTextSelection(): void {
    const { cellEditor } = this.editorUi.editor.graph;
    const isEdited = ({ startContainer }: Range): boolean => !!cellEditor.textarea?.contains(startContainer);
    if (!this.textSelection?.some(isEdited)) return;
    cellEditor.restoreSelection(this.textSelection);
    if (!cellEditor.isContentEditing() || !window.getSelection()?.isCollapsed) return;
    for (const [i, name] of letterCommands.entries()) {
      if (document.queryCommandState(name) !== this.lettersOn[i]) document.execCommand(name);
    }
  }

  /** Moves parts of the text, which alone would take them out of what is selected. */
  moveText(move: () => void): void {
    const ranges = this.textSelection ?? [];
    const ends = ranges.map(({ startContainer, startOffset, endContainer, endOffset }) => {
      return { startContainer, startOffset, endContainer, endOffset };
    });
    move();
    for (const [i, { startContainer, startOffset, endContainer, endOffset }] of ends.entries()) {
      if (startContainer.nodeType === Node.TEXT_NODE) ranges[i].setStart(startContainer, startOffset);
      if (endContainer.nodeType === Node.TEXT_NODE) ranges[i].setEnd(endContainer, endOffset);
    }
  }

  private holdWhilePressed(): void {
    this.isPressed = true;
    const press = ++this.presses;
    const names = ['pointerup', 'pointercancel', 'pointermove', 'change'];
    const release = (event: Event): void => {
      if (event instanceof PointerEvent && event.type === 'pointermove' && event.buttons !== 0) return;
      for (const name of names) window.removeEventListener(name, release, true);
      const end = (next?: KeyboardEvent): void => {
        if (next && this.container.contains(next.target as Node)) return;
        window.removeEventListener('keydown', end, true);
        // Who clicks fast has pressed the button again.
        if (press !== this.presses) return;
        this.isPressed = false;
        this.refreshIfStale();
      };
      // The click comes after this event. On a busy machine, a key that selects other cells and the next press come before
      // the timer.
      window.addEventListener('keydown', end, true);
      setTimeout(end);
    };
    for (const name of names) window.addEventListener(name, release, true);
  }
}
