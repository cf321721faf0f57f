import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { INPUT_METHOD_KEY } from '../../core/util/inputMethod';
import { qzEvent } from '../../core/util/qzEvent';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../graph';
import type { EditorUi } from './EditorUi';

/** Takes text for an element that is no field. Not all browsers have it. */
interface TextInput extends EventTarget {
  readonly text: string;
  updateText(start: number, end: number, text: string): void;
  updateSelection(start: number, end: number): void;
  updateControlBounds(bounds: DOMRect): void;
  updateSelectionBounds(bounds: DOMRect): void;
}
declare const EditContext: (new () => TextInput) | undefined;

/** Input methods begin the next syllable right after one, in milliseconds. */
const LONGEST_GAP = 100;

/** Languages that are mostly written with an input method. */
const composedLanguages = /^(ja|ko|vi|zh)\b/;
/**
 * What accents and the letter after them become: é, or both as in "'s". Keyboards of most languages have such keys. Some
 * accents, such as ˇ, count as letters of no script.
 */
const accentedLetter = /^[\p{P}\p{S}ˆˇ]?[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\p{P}\p{S}ˆˇ]?$/u;
/** Tells in the page's storage, which may be closed, that the user has one. */
const STORED = '.usesInputMethod';

function isExpected(): boolean {
  if (navigator.languages.some(name => composedLanguages.test(name))) return true;
  try {
    return localStorage.getItem(STORED) !== null;
  } catch {
    return false;
  }
}

function expectFromNowOn(): void {
  try {
    localStorage.setItem(STORED, '1');
  } catch {
    // The next window will learn it anew
  }
}

/**
 * Typing on a selected cell by an input method. These write only where text is taken, so the canvas does that for their
 * users. What is being composed shows as the label already. Its editor opens after that: an input method loses what it has
 * begun when the focus moves.
 */
export class ComposedText {
  private readonly graph: Graph;
  private readonly container: HTMLElement & { editContext?: TextInput | null };
  private readonly input: TextInput;
  /** The cell that is typed on. */
  private cell: qzCell | null = null;
  private isComposing = false;
  private timer = 0;

  /** Begins with the first sign of an input method: browsers have more work with a canvas that takes text. */
  static install(ui: EditorUi): void {
    if (typeof EditContext === 'undefined' || !ui.editor.graph.container) return;
    const begin = (): unknown => new ComposedText(ui, new EditContext!());
    if (isExpected()) begin();
    else {
      const learn = ({ data }: CompositionEvent): void => {
        if (accentedLetter.test(data)) return;
        ui.container.removeEventListener('compositionend', learn);
        expectFromNowOn();
        begin();
      };
      ui.container.addEventListener('compositionend', learn);
    }
  }

  private constructor(
    private readonly ui: EditorUi,
    input: TextInput,
  ) {
    this.graph = ui.editor.graph;
    this.container = this.graph.container!;
    this.input = input;
    this.container.classList.add('geTakesText');
    // Touching the canvas opens no keyboard on the screen
    this.container.inputMode = 'none';
    this.takeText();
    input.addEventListener('compositionstart', () => {
      this.isComposing = true;
      clearTimeout(this.timer);
    });
    input.addEventListener('textupdate', () => this.follow());
    input.addEventListener('compositionend', () => {
      this.isComposing = false;
      this.follow();
    });
    this.container.addEventListener('keydown', event => this.onKeyDown(event), true);
    this.container.addEventListener('blur', () => this.finish());
    // Input methods ask for a caret as well. The end of a label's editing removes it
    document.addEventListener('selectionchange', this.keepCaret);
    ui.destroyFunctions?.push(() => document.removeEventListener('selectionchange', this.keepCaret));
    this.graph.selectionModel.addListener(qzEvent.CHANGE, () => {
      this.finish();
      this.takeText();
    });
    this.graph.addListener(qzEvent.START_EDITING, () => this.takeText(false));
    this.graph.addListener(qzEvent.EDITING_STOPPED, () => this.takeText());
    wrap(this.graph.cellRenderer, 'getLabelValue', previous => state => {
      if (state.cell !== this.cell || !this.cell) return previous.call(this.graph.cellRenderer, state);
      return this.getLabel();
    });
  }

  /** While a text is composed, the space bar asks for suggestions. Other keys are for the editor of the label. */
  private onKeyDown(event: KeyboardEvent): void {
    if (!this.cell) return;
    if (this.isComposing && event.keyCode === INPUT_METHOD_KEY) {
      event.stopPropagation();
      return;
    }
    this.finish();
    const editor = this.graph.cellEditor.textarea;
    if (!editor) return;
    event.stopPropagation();
    if (!editor.dispatchEvent(new KeyboardEvent(event.type, event))) event.preventDefault();
  }

  private getLabel(): string {
    const { text } = this.input;
    return this.cell && this.graph.isMarkupLabel(this.cell) ? qzUtils.htmlEntities(text, false) : text;
  }

  /** While a label is edited, browsers would take the canvas around it for the text. */
  private takeText(isWanted = !this.graph.isEditing()): void {
    const next = isWanted ? this.input : null;
    if ((this.container.editContext ?? null) !== next) this.container.editContext = next;
    this.keepCaret();
  }

  private readonly keepCaret = (): void => {
    const { container } = this;
    const selection = document.getSelection();
    if (!selection || selection.rangeCount > 0 || !container.editContext || document.activeElement !== container)
      return;
    selection.collapse(container, 0);
  };

  private clear(): void {
    this.input.updateText(0, this.input.text.length, '');
    this.input.updateSelection(0, 0);
  }

  /** Shows what has been written so far. */
  private follow(): void {
    clearTimeout(this.timer);
    this.cell ??= this.input.text.trim() ? this.ui.findTypedCell() : null;
    if (this.cell) this.showLabel(this.cell);
    if (this.isComposing) return;
    if (this.cell) this.timer = window.setTimeout(() => this.finish(), LONGEST_GAP);
    else this.clear();
  }

  private showLabel(cell: qzCell): void {
    const state = this.graph.view.getState(cell);
    if (!state) return;
    this.graph.cellRenderer.redrawLabel(state, true);
    // The suggestions of the input method come beside it
    const bounds = (state.text?.node ?? state.shape?.node)?.getBoundingClientRect();
    if (!bounds) return;
    this.input.updateControlBounds(bounds);
    this.input.updateSelectionBounds(bounds);
  }

  /** Hands the text over to the editor of the label. Who has gone on to something else finds it in the diagram. */
  private finish(): void {
    const { cell, graph, container } = this;
    if (!cell && !this.isComposing) return;
    clearTimeout(this.timer);
    const { text } = this.input;
    const label = this.getLabel();
    this.cell = null;
    this.clear();
    if (this.isComposing && document.activeElement === container) {
      // The input method begins anew for what is selected now
      container.blur();
      container.focus({ preventScroll: true });
    }
    if (!cell) return;
    this.showLabel(cell);
    if (document.activeElement === container && this.ui.findTypedCell() === cell) {
      graph.escape();
      // Who has erased all of it may press Backspace once more, which is for the old text then and not for the cell
      graph.startEditingAtCell(cell, null, text.trim() ? text : null);
    } else if (text.trim() && graph.model.contains(cell)) graph.labelChanged(cell, label);
  }
}
