/** What can be switched on at a caret for the letters that are typed next. The browser forgets it with the keyboard. */
export const letterCommands = ['bold', 'italic', 'underline', 'subscript', 'superscript'];

/** Says that a format was chosen for the letters that are typed next: the browser tells of changed text only. */
const FORMAT_CHOSEN = 'letterformat';

const caretEvents = ['input', 'touchend', 'mouseup', 'keyup', FORMAT_CHOSEN];

/** Calls back when the caret in an edited label has moved or what it writes looks different, until the label is closed. */
export function watchCaret(textarea: HTMLElement, update: () => void): void {
  let isPending = false;
  const updateSoon = (): void => {
    if (isPending) return;
    isPending = true;
    // The selection changes after the event.
    setTimeout(() => {
      isPending = false;
      update();
    });
  };
  for (const name of caretEvents) textarea.addEventListener(name, updateSoon);
  updateSoon();
}

/** Switches a format of the selected text or, at the caret, of what is typed next. */
export function toggleLetterFormat(textarea: HTMLElement, command: string): void {
  document.execCommand(command, false);
  textarea.dispatchEvent(new Event(FORMAT_CHOSEN));
}
