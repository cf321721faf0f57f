import { CONVERSION_FACTOR, XMLNS } from './names';
import type { SheetDocument, SheetElement } from './SheetDocument';

export type CellValue = number | string;

export function createElement(
  doc: SheetDocument,
  name: string,
  attributes: Record<string, CellValue> = {},
): SheetElement {
  const element = doc.createElementNS(XMLNS, name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, String(value));
  return element;
}

export const createCell = (doc: SheetDocument, name: string, value: CellValue, formula?: string | null): SheetElement =>
  // 0 + value, since a negative zero is a zero
  createElement(doc, 'Cell', {
    N: name,
    V: typeof value === 'number' ? 0 + value : value,
    ...(formula ? { F: formula } : {}),
  });

/** A length in units of the diagram. */
export const createLengthCell = (
  doc: SheetDocument,
  name: string,
  value: number,
  formula?: string | null,
): SheetElement => createCell(doc, name, value / CONVERSION_FACTOR, formula);

/** Cells may stand only once in a shape: a later value takes the place of the earlier one. */
export function setCell(shape: SheetElement, cell: SheetElement): void {
  const name = cell.getAttribute('N');
  const earlier = [...shape.children].find(child => child.nodeName === 'Cell' && child.getAttribute('N') === name);
  if (earlier) earlier.replaceWith(cell);
  else shape.append(cell);
}

export const setCells = (shape: SheetElement, cells: Record<string, CellValue>): void => {
  for (const [name, value] of Object.entries(cells)) {
    setCell(shape, createCell(shape.ownerDocument, name, value));
  }
};

/** The value of a row that holds a text: without its unit, it could be taken for a number. */
export const createTextValue = (doc: SheetDocument, text: string): SheetElement =>
  createElement(doc, 'Cell', { N: 'Value', V: text, U: 'STR' });

const order = ['Cell', 'Section', 'Text', 'ForeignData', 'Shapes'];

/** Brings what was written in the order of painting into the order that the format prescribes. */
export function sortChildren(shape: SheetElement): void {
  const children = [...shape.children];
  shape.append(...order.flatMap(name => children.filter(child => child.nodeName === name)));
}
