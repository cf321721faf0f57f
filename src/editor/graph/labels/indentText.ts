const INDENTED = 'margin: 0 0 0 40px; border: none; padding: 0px;';

/** Moves the selected lines of a label that is being edited to the right with "indent", and back with "outdent". */
export function indentText(editor: HTMLElement, command: 'indent' | 'outdent'): void {
  const known = new Set(editor.querySelectorAll('blockquote'));
  document.execCommand(command);
  // Firefox makes plain quotes, which are narrower on both sides and have gaps above and below.
  for (const quote of editor.querySelectorAll('blockquote')) {
    if (!known.has(quote) && !quote.hasAttribute('style')) quote.style.cssText = INDENTED;
  }
}
