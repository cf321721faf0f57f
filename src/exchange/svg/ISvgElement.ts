/** What the converters see of an element, in a page as in a process without one. */
export interface ISvgElement {
  readonly tagName: string;
  getAttribute(name: string): string | null;
  setAttribute(name: string, value: string): void;
  removeAttribute(name: string): void;
  querySelector(selectors: string): ISvgElement | null;
  querySelectorAll(selectors: string): ISvgElement[];
  getElementsByTagName(name: string): ISvgElement[];
  /**
   * Nodes as the page has them, not wrapped: an element among them must go through `toISvgElement`
   * before it is treated like the others.
   */
  readonly childNodes: ArrayLike<ChildNode>;
  readonly children: ISvgElement[];
  readonly textContent: string;
  readonly style: CSSStyleDeclaration | undefined;
  readonly outerHTML: string;
  readonly parentElement: ISvgElement | null;
  cloneNode(deep?: boolean): ISvgElement;
}

/**
 * Copies the list, so loops over the result aren't disturbed when the drawing changes meanwhile.
 */
const toList = (elements: Iterable<Element> | ArrayLike<Element>): ISvgElement[] => Array.from(elements, toISvgElement);

/**
 * Each call makes a new wrapper, so two wrappers of one element are not equal by `===`; compare an
 * attribute such as an id instead. Changes go straight to the wrapped element, and every wrapper
 * of it sees them.
 */
export function toISvgElement(element: Element): ISvgElement {
  return {
    tagName: element.tagName,
    getAttribute: name => element.getAttribute(name),
    setAttribute: (name, value) => element.setAttribute(name, value),
    removeAttribute: name => element.removeAttribute(name),
    querySelector(selectors) {
      const found = element.querySelector(selectors);
      return found && toISvgElement(found);
    },
    querySelectorAll: selectors => toList(element.querySelectorAll(selectors)),
    getElementsByTagName: name => toList(element.getElementsByTagName(name)),
    childNodes: element.childNodes,
    style: (element as SVGElement).style,
    // Elements change, and these cost as much as all that is in one.
    get children() {
      return toList(element.children);
    },
    get textContent() {
      return element.textContent ?? '';
    },
    get outerHTML() {
      return element.outerHTML;
    },
    get parentElement() {
      // Null above the topmost element, which is what ends a climb through the parents.
      return element.parentElement && toISvgElement(element.parentElement);
    },
    cloneNode: deep => toISvgElement(element.cloneNode(deep) as Element),
  };
}
