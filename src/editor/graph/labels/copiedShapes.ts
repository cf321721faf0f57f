import { convertHtmlToText } from '../../../core/util/convertHtmlToText';

const encodedDiagram = /^%3Cqz(GraphModel|file)/;

function readLabel(element: Element): string {
  const label = element.getAttribute('value') ?? element.getAttribute('label') ?? '';
  const style = element.getAttribute('style') ?? element.firstElementChild?.getAttribute('style') ?? '';
  return (/(^|;)html=1/.test(style) ? convertHtmlToText(label) : label).trim();
}

/** Copied shapes lie on the clipboard as encoded markup. In a text they mean their own texts; null for other contents. */
export function readTextsOfShapes(text: string): string | null {
  if (!encodedDiagram.test(text)) return null;
  try {
    const { documentElement } = new DOMParser().parseFromString(decodeURIComponent(text), 'text/xml');
    const labels = [...documentElement.querySelectorAll('[value], [label]')].map(readLabel);
    return labels.filter(label => label !== '').join('\n');
  } catch {
    return null;
  }
}
