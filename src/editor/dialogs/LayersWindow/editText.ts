import { qzEvent } from '../../../core/util/qzEvent';

/**
 * Lets the user change the text of an element in place, which `label` names for screen readers. Enter and leaving it
 * apply the text, Escape gives it up; `end` gets null when nothing has changed.
 */
export function editText(element: HTMLElement, label: string, end: (text: string | null) => void): void {
  const before = element.textContent;
  let isEnded = false;
  const finish = (isApplied: boolean): void => {
    if (isEnded) return;
    isEnded = true;
    const text = element.textContent.trim();
    end(isApplied && text !== before ? text : null);
  };
  element.contentEditable = 'plaintext-only';
  element.role = 'textbox';
  element.ariaLabel = label;
  element.addEventListener('blur', () => finish(true));
  element.addEventListener('keydown', event => {
    if (event.key !== 'Enter' && event.key !== 'Escape') return;
    qzEvent.consume(event);
    finish(event.key === 'Enter');
  });
  element.focus();
  document.getSelection()?.selectAllChildren(element);
}
