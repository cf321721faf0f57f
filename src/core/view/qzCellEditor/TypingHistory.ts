/** A place in the element: the way there, child by child, and the offset in the last node. */
type Place = number[];

interface TextState {
  content: Node[];
  align: string | null;
  /** What was selected when the text was last like this: anchor and focus. */
  selection: [Place, Place] | null;
}

/** What a text has besides its elements. */
interface TextOwner {
  align: string | null;
  showAlignment(align: string | null): void;
}

/** Kinds of input that go on with a step when they follow each other at the same place. */
const CONTINUED = ['insertText', 'deleteContentBackward', 'deleteContentForward'];

const MAX_STEPS = 200;

const isSamePlace = (one: Place | undefined, other: Place | undefined): boolean => String(one) === String(other);

/**
 * The steps of an edit for undo and redo. Browsers keep such steps too, but theirs know nothing of what commands change
 * in the elements themselves, such as the rows of a table, and some do nothing when they are taken back.
 */
export class TypingHistory {
  private states: TextState[];
  private index = 0;
  private readonly observer = new MutationObserver(() => this.record());
  /** What the user has typed since the last record. */
  private input: InputEvent | null = null;
  /** The input that made the latest step, while the next one may go on with it. */
  private lastInput: InputEvent | null = null;
  private caretAfterInput: Place | undefined;
  /** The latest step has more than blanks. */
  private hasWord = false;
  private readonly followSelection = (): void => {
    // What is still being composed is no step yet, and the latest one has another text
    if (this.input?.isComposing) return;
    const selection = this.readSelection();
    if (selection) this.states[this.index].selection = selection;
  };

  constructor(
    private readonly element: HTMLElement,
    private readonly owner: TextOwner,
  ) {
    this.states = [this.capture()];
    element.addEventListener('beforeinput', event => {
      const isUndo = event.inputType === 'historyUndo';
      if (isUndo || event.inputType === 'historyRedo') {
        event.preventDefault();
        this.go(isUndo ? -1 : 1);
      } else this.followSelection();
    });
    // Before all others that may change the text in turn
    const remember = (event: Event): void => {
      this.input = event as InputEvent;
    };
    element.addEventListener('input', remember, true);
    // Input methods and accents: what comes out counts as typed
    element.addEventListener('compositionend', ({ data }) => {
      this.input = new InputEvent('input', { inputType: 'insertText', data });
      this.record();
    });
    this.resume();
  }

  /** Goes on after `pause`. What has changed in between is one step. */
  resume(): void {
    this.observer.observe(this.element, { subtree: true, childList: true, characterData: true, attributes: true });
    document.addEventListener('selectionchange', this.followSelection);
    this.record();
  }

  pause(): void {
    this.record();
    this.observer.disconnect();
    document.removeEventListener('selectionchange', this.followSelection);
  }

  /** Whether there is something to take back, or a first word that is still being composed. */
  hasChanged(): boolean {
    this.record();
    return this.index > 0 || !this.isUnchanged();
  }

  /** Begins anew with the present text. */
  restart(): void {
    this.observer.takeRecords();
    this.states = [this.capture()];
    this.index = 0;
    this.lastInput = null;
  }

  /** Makes what has changed a step. */
  record(): void {
    const { input } = this;
    if (input?.isComposing) return;
    this.input = null;
    if (this.isUnchanged()) return;
    const isContinued = this.continuesStep(input);
    const state = this.capture();
    this.states.splice(this.index + 1);
    if (isContinued) this.states[this.index] = state;
    else this.states.push(state);
    if (this.states.length > MAX_STEPS) this.states.shift();
    this.index = this.states.length - 1;
    this.hasWord = (isContinued && this.hasWord) || /\S/.test(input?.data ?? '');
    this.lastInput = input;
    this.caretAfterInput = state.selection?.[1];
  }

  /** Takes steps back, or with a positive number makes them again. Gives false when there are none. */
  go(steps: number): boolean {
    this.record();
    const state = this.states[this.index + steps];
    if (!state) return false;
    this.index += steps;
    this.lastInput = null;
    this.element.replaceChildren(...state.content.map(node => node.cloneNode(true)));
    this.owner.showAlignment(state.align);
    this.select(state.selection);
    const inputType = steps < 0 ? 'historyUndo' : 'historyRedo';
    this.element.dispatchEvent(new InputEvent('input', { inputType, bubbles: true }));
    this.observer.takeRecords();
    this.input = null;
    return true;
  }

  /** Makes all steps again. Gives false when none was taken back. */
  goToEnd(): boolean {
    this.record();
    const steps = this.states.length - 1 - this.index;
    return steps > 0 && this.go(steps);
  }

  private capture(): TextState {
    const content = [...this.element.childNodes].map(node => node.cloneNode(true));
    return { content, align: this.owner.align, selection: this.readSelection() };
  }

  private isUnchanged(): boolean {
    const { content, align } = this.states[this.index];
    const { childNodes } = this.element;
    return (
      align === this.owner.align &&
      content.length === childNodes.length &&
      content.every((node, i) => node.isEqualNode(childNodes[i]))
    );
  }

  /** Each word that is typed is a step, and so is what one key deletes in one go. */
  private continuesStep(input: InputEvent | null): boolean {
    const { lastInput } = this;
    if (!input || input.inputType !== lastInput?.inputType || !CONTINUED.includes(input.inputType)) return false;
    const isNewWord = this.hasWord && /\s$/.test(lastInput.data ?? '') && /^\S/.test(input.data ?? '');
    return !isNewWord && isSamePlace(this.caretAfterInput, this.states[this.index].selection?.[1]);
  }

  readSelection(): TextState['selection'] {
    const selection = document.getSelection();
    const { anchorNode, focusNode } = selection ?? {};
    if (!this.element.contains(anchorNode ?? null) || !this.element.contains(focusNode ?? null)) return null;
    return [
      this.getPlace(anchorNode as Node, selection!.anchorOffset),
      this.getPlace(focusNode as Node, selection!.focusOffset),
    ];
  }

  private getPlace(node: Node, offset: number): Place {
    const place = [offset];
    for (let next = node; next !== this.element; next = next.parentNode!) {
      place.unshift([...next.parentNode!.childNodes].indexOf(next as ChildNode));
    }
    return place;
  }

  select(selection: TextState['selection']): void {
    if (!selection) return;
    const [anchor, focus] = selection.map(place => {
      const node = place.slice(0, -1).reduce<Node>((parent, index) => parent.childNodes[index] ?? parent, this.element);
      const length = node.nodeType === Node.TEXT_NODE ? node.nodeValue!.length : node.childNodes.length;
      return { node, offset: Math.min(place.at(-1)!, length) };
    });
    document.getSelection()?.setBaseAndExtent(anchor.node, anchor.offset, focus.node, focus.offset);
  }
}
