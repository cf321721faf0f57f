import { isTyped } from './fieldTexts';

const focusable = 'input, select, button, [tabindex]';

/** What stays the same when a control is built anew. */
const describe = ({ tagName, title, ariaLabel, textContent, className }: HTMLElement): string =>
  [tagName, ariaLabel ?? '', title || textContent, className.split(' ')[0]].join('|');

/**
 * Remembers where the keyboard is in an element whose controls are about to be replaced, with the text that is being
 * typed there. Null when it is elsewhere.
 */
export function takeFocus(container: HTMLElement): { restore(container: HTMLElement, withText: boolean): void } | null {
  const { activeElement } = document;
  if (!(activeElement instanceof HTMLElement) || !container.contains(activeElement)) return null;
  const find = (root: HTMLElement): HTMLElement[] =>
    [...root.querySelectorAll<HTMLElement>(focusable)].filter(element => describe(element) === description);
  const description = describe(activeElement);
  const index = find(container).indexOf(activeElement);
  const input = activeElement instanceof HTMLInputElement && activeElement.type === 'text' ? activeElement : null;
  const typed = input && isTyped(input) ? input.value : null;
  const caret = input && [input.selectionStart, input.selectionEnd];

  return {
    restore(root, withText) {
      const element = find(root)[index];
      if (!element) return;
      element.focus({ preventScroll: true });
      if (!withText || !caret || !(element instanceof HTMLInputElement)) return;
      if (typed !== null) element.value = typed;
      element.setSelectionRange(caret[0], caret[1]);
    },
  };
}
