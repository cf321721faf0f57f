let idCount = 0;

/** Makes the text of elements the name of another one, or what is told after its name. */
function refer(element: Element, attribute: 'aria-labelledby' | 'aria-describedby', texts: Element[]): void {
  for (const text of texts) text.id ||= `geText${++idCount}`;
  element.setAttribute(attribute, texts.map(text => text.id).join(' '));
}

const hasName = (field: HTMLInputElement): boolean =>
  !!(field.ariaLabel || field.labels?.length || field.hasAttribute('aria-labelledby'));

/**
 * Tells screen readers what sighted people see at once: what a dialog is about, what it says and which label belongs to
 * a field. A dialog without a heading has the name of its first field, or of the page inside of it. It has to be in the page by now: before, browsers
 * know no labels.
 */
export function nameDialog(frame: HTMLElement): void {
  for (const row of frame.querySelectorAll('.geDialogRow')) {
    const fields = [...row.querySelectorAll<HTMLInputElement>('input, select, textarea')];
    for (const field of fields)
      if (!hasName(field) && row.firstElementChild) refer(field, 'aria-labelledby', [row.firstElementChild]);
  }
  const heading = frame.querySelector('h1, h2, h3, .geDialogTitle');
  const message = frame.querySelector('.geErrorMessage');
  const fields = [...frame.querySelectorAll<HTMLInputElement>('input, select, textarea')];
  const field = fields.find(({ offsetParent }) => offsetParent !== null);
  const name = heading ?? message;
  // What is typed into a field belongs to its label as long as somebody refers to that.
  const fieldName = field?.labels?.[0]?.textContent || field?.ariaLabel;
  if (name) refer(frame, 'aria-labelledby', [name]);
  else frame.ariaLabel = fieldName || frame.querySelector('iframe')?.title || frame.textContent;
  if (message && message !== name) refer(frame, 'aria-describedby', [message]);
}
