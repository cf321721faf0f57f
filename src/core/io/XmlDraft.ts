import { qzUtils } from '../util/qzUtils';
import { DraftElement } from './DraftElement';

/** The length of a piece of text, in characters. */
const PIECE = 0x10000;

/**
 * Makes elements that are only to be written as text. The browser takes several times as long for its own, most of the
 * time of writing a large diagram.
 */
export class XmlDraft {
  createElement(name: string): Element {
    return new DraftElement(name) as unknown as Element;
  }

  importNode(element: Element): Element {
    return (element as unknown as DraftElement).copy() as unknown as Element;
  }

  /**
   * The same text that the browser has for an element of its own, without the characters that no parser accepts. It
   * comes in pieces, since that of a large diagram would take tens of megabytes.
   */
  *getTexts(element: Element): Iterable<string> {
    let text = '';
    const rest: (DraftElement | string)[] = [element as unknown as DraftElement];
    for (let next = rest.pop(); next !== undefined; next = rest.pop()) {
      if (typeof next === 'string') text += next;
      else {
        text += next.getStart();
        rest.push(next.getEnd());
        for (const child of next.children.toReversed()) rest.push(child);
      }
      if (text.length < PIECE) continue;
      yield qzUtils.zapGremlins(text);
      text = '';
    }
    yield qzUtils.zapGremlins(text);
  }
}
