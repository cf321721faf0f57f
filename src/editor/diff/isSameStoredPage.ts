import type { DiagramPage } from '../pages/DiagramPage';

const hasAttributesOf = (a: Element, b: Element): boolean =>
  a.attributes.length === b.attributes.length &&
  [...a.attributes].every(({ name, value }) => b.getAttribute(name) === value);

const isBlank = (node: Node): boolean => node.nodeType === Node.TEXT_NODE && !node.nodeValue!.trim();

/** Line breaks between elements don't count: programs write documents in different forms. */
const isSameContent = (a: Node, b: Node): boolean => {
  if (a.isEqualNode(b)) return true;
  const children = [...a.childNodes].filter(child => !isBlank(child));
  const others = [...b.childNodes].filter(child => !isBlank(child));
  return (
    children.length > 0 &&
    children.length === others.length &&
    children.every((child, i) => {
      const other = others[i];
      if (child.nodeName !== other.nodeName) return false;
      return (
        child.isEqualNode(other) || (hasAttributesOf(child as Element, other as Element) && isSameContent(child, other))
      );
    })
  );
};

/**
 * True for pages that nobody has decoded yet and whose elements hold the same. Most pages of a document are alike in
 * two versions of it, and decoding takes much longer than this. It may miss some: their cells tell that they are the same.
 */
export function isSameStoredPage(a: DiagramPage, b: DiagramPage): boolean {
  return a.root === null && b.root === null && isSameContent(a.node, b.node);
}
