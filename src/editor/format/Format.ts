import { qzEvent } from '../../core/util/qzEvent';
import type { EditorUi } from '../ui/EditorUi';
import type { BaseFormatPanel } from './BaseFormatPanel';
import { createTabRow } from './createTabRow';
import { isSameSelection } from './isSameSelection';
import { takeFocus } from './keptFocus';
import { findTab, getSituation, type Situation, tabs } from './tabs';

/**
 * The panel that shows and edits the selection, or the diagram while nothing is selected. It keeps nothing of the
 * document: whatever changes there builds it anew, at most once for each frame.
 */
export class Format {
  /** Asks for a new panel; the listener of everything that the panel tells about. */
  readonly update: () => void;
  /** Themes that have no other way to hide the panel let it show a button for that. */
  showCloseButton = true;

  /** The tab that the user has last chosen in each situation. */
  readonly chosenTabs: Record<Situation, string> = { diagram: 'diagram', cells: 'style', text: 'text' };
  /** The open tab. */
  panel: BaseFormatPanel | null = null;
  private shownTab = '';
  private readonly content = document.createElement('div');

  /** The panel no longer shows how things are. */
  isStale = false;
  /** A button of the panel is pressed, and must stay until it is released. */
  private isPressed = false;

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
    container.addEventListener('pointerdown', () => this.holdWhilePressed(), true);
  }

  init(): void {
    const { editorUi, update } = this;
    const { editor } = editorUi;
    const { graph } = editor;
    graph.getSelectionModel().addListener(qzEvent.CHANGE, update);
    graph.model.addListener(qzEvent.CHANGE, update);
    for (const name of [qzEvent.EDITING_STARTED, qzEvent.EDITING_STOPPED, qzEvent.ROOT]) {
      graph.addListener(name, update);
    }
    graph.view.addListener('unitChanged', update);
    editor.addListener('autosaveChanged', update);
    for (const name of ['styleChanged', 'darkModeChanged', 'lockedChanged']) editorUi.addListener(name, update);
    this.refresh();
  }

  /** Builds the panel anew before the next frame is shown. */
  refresh(): void {
    if (this.isStale) return;
    this.isStale = true;
    requestAnimationFrame(() => this.refreshIfStale());
  }

  private refreshIfStale(): void {
    if (this.isStale && !this.isPressed && this.editorUi.editor) this.immediateRefresh();
  }

  immediateRefresh(): void {
    this.isStale = false;
    const { editorUi, container, panel: previous } = this;
    const isSame = previous !== null && isSameSelection(previous.selection, editorUi.getSelectionState());
    // What was typed is meant for the cells that were selected then.
    if (!isSame) this.applyTypedText();
    const focus = takeFocus(container);
    const { scrollTop } = this.content;
    this.clear();

    const situation = getSituation(editorUi);
    const offered = tabs[situation].filter(tab => tab.isOffered?.(editorUi.getSelectionState()) ?? true);
    const tab = findTab(offered, this.chosenTabs[situation]);
    this.content.replaceChildren();
    const row = createTabRow(
      offered,
      tab,
      this.showCloseButton ? () => editorUi.toggleFormatPanel(false) : null,
      name => {
        this.chosenTabs[situation] = name;
        this.immediateRefresh();
      },
    );
    container.replaceChildren(row, this.content);
    this.panel = new tab.Panel(this, editorUi, this.content);
    this.panel.init();
    if (scrollTop > 0 && tab.name === this.shownTab) this.content.scrollTop = scrollTop;
    this.shownTab = tab.name;
    focus?.restore(container, isSame);
    // What the panel itself has just applied is shown already.
    this.isStale = false;
  }

  private applyTypedText(): void {
    const { activeElement } = document;
    if (activeElement instanceof HTMLInputElement && this.container.contains(activeElement)) activeElement.blur();
  }

  private clear(): void {
    this.panel?.destroy();
    this.panel = null;
  }

  private holdWhilePressed(): void {
    if (this.isPressed) return;
    this.isPressed = true;
    const names = ['pointerup', 'pointercancel', 'pointermove', 'change'];
    const release = (event: Event): void => {
      if (event instanceof PointerEvent && event.type === 'pointermove' && event.buttons !== 0) return;
      for (const name of names) window.removeEventListener(name, release, true);
      // The click comes after this event.
      setTimeout(() => {
        this.isPressed = false;
        this.refreshIfStale();
      });
    };
    for (const name of names) window.addEventListener(name, release, true);
  }
}
