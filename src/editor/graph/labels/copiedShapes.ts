import { convertHtmlToText } from '../../../core/util/convertHtmlToText';

const encodedDiagram = /^%3Cqz(GraphModel|file)/;

function readLabel(element: Element): string {
  const label = element.getAttribute('value') ?? element.getAttribute('label') ?? '';
  const style = element.getAttribute('style') ?? element.firstElementChild?.getAttribute('style') ?? '';
  return (/(^|;)html=1/.test(style) ? convertHtmlToText(label) : label).trim();
}

function readDiagram(xml: string): string[] {
  const { documentElement } = new DOMParser().parseFromString(xml, 'text/xml');
  return [...documentElement.querySelectorAll('[value], [label]')].map(readLabel);
}

const copiedBoard = /^\s*\{\s*"isProtected"\s*:/;

/** The texts on a board of another program. */
function readBoard(text: string): string[] {
  const objects: any[] = JSON.parse(text).data.objects;
  return objects.map(object => convertHtmlToText(String(object?.widgetData?.json?.text ?? '')).trim());
}

/** Copied shapes lie on the clipboard as encoded markup. In a text they mean their own texts; null for other contents. */
export function readTextsOfShapes(text: string): string | null {
  const isBoard = copiedBoard.test(text);
  if (!isBoard && !encodedDiagram.test(text)) return null;
  try {
    const labels = isBoard ? readBoard(text) : readDiagram(decodeURIComponent(text));
    return labels.filter(label => label !== '').join('\n');
  } catch {
    return null;
  }
}
