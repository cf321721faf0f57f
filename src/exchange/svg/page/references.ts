import { readLength } from './lengths';
import { multiply } from './matrix';
import type { Prepare } from './Setting';

/** References within references could go on for ever. */
const deepest = 8;
const mostCopies = 10_000;

const getTarget = (element: Element): string =>
  (element.getAttribute('href') ?? element.getAttribute('xlink:href') ?? '').slice(1);

/** What the drawing refers to, as it is before anything has been prepared. */
function copyTargets(root: Element): Map<string, Element> {
  const wanted = new Set(Array.from(root.getElementsByTagName('use'), getTarget));
  const targets = new Map<string, Element>();
  for (const element of root.getElementsByTagName('*')) {
    const id = element.getAttribute('id');
    if (id && wanted.has(id) && !targets.has(id)) targets.set(id, element.cloneNode(true) as Element);
  }
  return targets;
}

/** A symbol is a drawing of its own, as large as the reference says. */
function createCopy(target: Element, reference: Element): Element {
  if (target.localName !== 'symbol' && target.localName !== 'svg') return target.cloneNode(true) as Element;
  const drawing = reference.ownerDocument.createElementNS(reference.namespaceURI, 'svg');
  for (const { name, value } of target.attributes) if (name !== 'xmlns') drawing.setAttribute(name, value);
  for (const name of ['width', 'height']) {
    const length = reference.getAttribute(name);
    if (length) drawing.setAttribute(name, length);
  }
  drawing.append(...Array.from(target.childNodes, node => node.cloneNode(true)));
  return drawing;
}

/** Puts a copy of what it refers to into the place of each `use`. */
export function createReferences(root: Element, prepare: Prepare): Prepare {
  const targets = copyTargets(root);
  let copies = 0;
  return (element, setting) => {
    const target = targets.get(getTarget(element));
    if (!target || setting.depth >= deepest || ++copies > mostCopies) return [];
    const copy = createCopy(target, element);
    element.replaceWith(copy);
    const [x, y] = ['x', 'y'].map(name => readLength(element, name, setting.viewport));
    return prepare(copy, {
      ...setting,
      matrix: multiply(setting.matrix, [1, 0, 0, 1, x, y]),
      depth: setting.depth + 1,
    });
  };
}
