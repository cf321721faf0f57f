import { INPUT_METHOD_KEY, isCommandWhileComposing } from '../../core/util/inputMethod';
import { textField } from './EditorKeyHandler';

/** Who types pauses no longer than this between two keys, in milliseconds. */
const LONGEST_PAUSE = 700;

/** Elements of the page around a frame are of other classes. */
const isElement = (target: EventTarget | null): target is HTMLElement => target !== null && 'matches' in target;

export const takesText = (target: EventTarget | null): target is HTMLElement =>
  isElement(target) && (target.isContentEditable || target.matches(textField));

/** True for a key in a text that is no command, as Escape is, and Enter in a field of one line. */
const isPartOfTyping = ({ key, ctrlKey, metaKey, altKey, target }: KeyboardEvent): boolean => {
  if (ctrlKey || metaKey || altKey || !takesText(target)) return false;
  return key !== 'Escape' && (key !== 'Enter' || !target.matches('input'));
};

/** True for a key that adds to a text. */
export const isTextKey = (event: KeyboardEvent): boolean =>
  isPartOfTyping(event) && (event.key.length === 1 || ['Backspace', 'Enter'].includes(event.key));

/** Keys that lead from one element to the next, as in menus. */
const leadingKeys = /^(Arrow|Tab$|Page|Home$|End$)/;

/** Letters go on where they have begun a text, and other keys in a field that was built anew. */
const goesOn = (event: KeyboardEvent): boolean => {
  const { key, target, ctrlKey, metaKey } = event;
  if (leadingKeys.test(key) && !ctrlKey && !metaKey) return true;
  if (isTextKey(event) && key.length === 1) return true;
  return key !== 'Enter' && target instanceof Element && target.matches(textField);
};

/**
 * True for a key of an input method, such as one for Japanese: Enter takes its suggestion, and Escape gives it up. Some
 * browsers tell so by the old key code only. The space bar begins nothing: on the canvas, it holds that for the pointer.
 */
const isForInputMethod = (event: KeyboardEvent): boolean => {
  const { isComposing, keyCode, code, target } = event;
  if (isComposing) return !isCommandWhileComposing(event);
  return keyCode === INPUT_METHOD_KEY && (code !== 'Space' || takesText(target));
};

/** What the user does with the pointer. Files come from other windows, where nobody hears them being pressed. */
const presses = ['pointerdown', 'drop'];

/** Knows what the user is doing with the keyboard when something else happens in the window. */
export class KeyWatch {
  /** Where the key that is held down was pressed. */
  private pressTarget: EventTarget | null = null;
  private lastKey = Number.NEGATIVE_INFINITY;
  /** What the user did last was a key that is no command, but belongs to a text. */
  isTyping = false;

  constructor() {
    window.addEventListener('keydown', this.onKeyDown, true);
    for (const type of presses) window.addEventListener(type, this.onPress, true);
  }

  /**
   * True when the next key will be for what the user is at, whatever comes up meanwhile. What has a text field may be what his
   * last command has asked for: then he goes on there.
   */
  isInUse(hasTextField: boolean): boolean {
    return (this.isTyping || !hasTextField) && performance.now() - this.lastKey < LONGEST_PAUSE;
  }

  destroy(): void {
    window.removeEventListener('keydown', this.onKeyDown, true);
    for (const type of presses) window.removeEventListener(type, this.onPress, true);
  }

  private readonly onKeyDown = (event: KeyboardEvent): void => {
    if (isForInputMethod(event)) event.stopImmediatePropagation();
    else if (!event.repeat) this.pressTarget = event.target;
    else if (event.target !== this.pressTarget && !goesOn(event)) {
      // The key has closed a field or a dialog, or opened a label. Held a moment longer, it is no command for what has the
      // keyboard now
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    this.lastKey = performance.now();
    this.isTyping = isPartOfTyping(event);
  };

  private readonly onPress = (): void => {
    this.lastKey = Number.NEGATIVE_INFINITY;
    this.isTyping = false;
  };
}
