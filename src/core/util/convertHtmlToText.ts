import { qzUtils } from './qzUtils';

/** What a reader sees of the markup. Nothing in it is run or loaded. */
export function convertHtmlToText(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  return qzUtils.extractTextWithWhitespace(body.childNodes);
}
