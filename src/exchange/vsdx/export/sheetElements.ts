import { CONVERSION_FACTOR, XMLNS } from './names';

export type CellValue = number | string;

export function createElement(doc: XMLDocument, name: string, attributes: Record<string, CellValue> = {}): Element {
  const element = doc.createElementNS(XMLNS, name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, String(value));
  return element;
}

export const createCell = (doc: XMLDocument, name: string, value: CellValue, formula?: string | null): Element =>
  // 0 + value, since a negative zero is a zero
  createElement(doc, 'Cell', {
    N: name,
    V: typeof value === 'number' ? 0 + value : value,
    ...(formula ? { F: formula } : {}),
  });

/** A length in units of the diagram. */
export const createLengthCell = (doc: XMLDocument, name: string, value: number, formula?: string | null): Element =>
  createCell(doc, name, value / CONVERSION_FACTOR, formula);

/** Cells may stand only once in a shape: a later value takes the place of the earlier one. */
export function setCell(shape: Element, cell: Element): void {
  const name = cell.getAttribute('N');
  let earlier = shape.firstElementChild;
  while (earlier && (earlier.getAttribute('N') !== name || earlier.nodeName !== 'Cell')) {
    earlier = earlier.nextElementSibling;
  }
  if (earlier) earlier.replaceWith(cell);
  else shape.append(cell);
}

export const setCells = (shape: Element, cells: Record<string, CellValue>): void => {
  for (const [name, value] of Object.entries(cells)) {
    setCell(shape, createCell(shape.ownerDocument, name, value));
  }
};

const order = ['Cell', 'Section', 'Text', 'ForeignData', 'Shapes'];

/** Brings what was written in the order of painting into the order that the format prescribes. */
export function sortChildren(shape: Element): void {
  const children = [...shape.children];
  shape.append(...order.flatMap(name => children.filter(child => child.nodeName === name)));
}
