import { clearFontFlag, fontFlags, formats, type LabelFormat } from './elementFormats';
import { parseLabel, replaceElement, visitElements } from './labelContents';

type Clear = LabelFormat['clear'];

/** Elements that do more than break lines. */
export const FORMATTED = /<(?!\/|br\b)/i;

/** Lets an element of a label no longer say what its text looks like in one respect. */
export function clearElement(element: HTMLElement, clear: Clear): void {
  const tag = clear(element);
  if (element.getAttribute('style') === '') element.removeAttribute('style');
  if (tag) replaceElement(element, tag);
}

/** All that is taken out of labels when they are formatted as a whole. */
const clearings: Clear[] = [
  ...Array.from(
    fontFlags.values(),
    (flag): Clear =>
      element =>
        clearFontFlag(element, flag),
  ),
  ...Object.values(formats).map(({ clear }) => clear),
];

function clearLabel(label: string, clear: Clear): string {
  const content = parseLabel(label);
  visitElements(content, element => clearElement(element, clear));
  return content.innerHTML;
}

/**
 * Formats another text as somebody has formatted a label as a whole. Gives null if that isn't all that he has done: he may
 * have written something, or brought out single words.
 */
export function formatAlike(label: string, formatted: string, other: string): string | null {
  if (!FORMATTED.test(label)) return null;
  let rest = clearLabel(label, () => null);
  let result = other;
  for (const clear of clearings) {
    const cleared = clearLabel(rest, clear);
    if (cleared === rest || clearLabel(formatted, clear) !== formatted) continue;
    rest = cleared;
    result = clearLabel(result, clear);
  }
  return rest === formatted ? result : null;
}
