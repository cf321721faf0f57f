import { qzUtils } from '../util/qzUtils';
import { DraftElement } from './DraftElement';
import { qzCodec } from './qzCodec';
import { xmlReferences } from './xmlReferences';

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

  createTextNode(text: string): Text {
    return text.replace(/[&<>]/g, character => xmlReferences[character]) as unknown as Text;
  }

  importNode(element: Element | DraftElement): Element {
    return (element instanceof DraftElement ? element.copy() : DraftElement.from(element)) as unknown as Element;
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

/** The text of the element that stands for an object. */
export function encodeAsText(object: unknown): string {
  const draft = new XmlDraft();
  const element = new qzCodec(draft as unknown as Document).encode(object);
  return element ? [...draft.getTexts(element)].join('') : '';
}
