import { textField } from './EditorKeyHandler';

/** Who types pauses no longer than this between two keys, in milliseconds. */
const LONGEST_PAUSE = 700;

const takesText = (target: EventTarget | null): target is HTMLElement =>
  target instanceof HTMLElement && (target.isContentEditable || target.matches(textField));

/** True for a key that adds to a text. */
export const isTextKey = ({ key, ctrlKey, metaKey, altKey, target }: KeyboardEvent): boolean => {
  if (ctrlKey || metaKey || altKey || !takesText(target)) return false;
  // In a field of one line, Enter is a command
  return key.length === 1 || key === 'Backspace' || (key === 'Enter' && !target.matches('input'));
};

/** Knows what the user is doing with the keyboard when something else happens in the window. */
export class KeyWatch {
  /** Where the key that is held down was pressed. */
  private pressTarget: EventTarget | null = null;
  private lastKey = Number.NEGATIVE_INFINITY;

  constructor() {
    window.addEventListener('keydown', this.onKeyDown, true);
    window.addEventListener('pointerdown', this.onPress, true);
  }

  /** True when the next key will be for what the user is at, whatever comes up meanwhile. */
  isInUse(): boolean {
    return performance.now() - this.lastKey < LONGEST_PAUSE;
  }

  destroy(): void {
    window.removeEventListener('keydown', this.onKeyDown, true);
    window.removeEventListener('pointerdown', this.onPress, true);
  }

  private readonly onKeyDown = (event: KeyboardEvent): void => {
    if (!event.repeat) this.pressTarget = event.target;
    else if (event.target !== this.pressTarget && !takesText(event.target)) {
      // The key has closed a field or a dialog. Held a moment longer, it is no command for what was behind that
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    this.lastKey = performance.now();
  };

  private readonly onPress = (): void => {
    this.lastKey = Number.NEGATIVE_INFINITY;
  };
}
