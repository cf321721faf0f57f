import { generateId } from '../ids';
import type { KestleElement } from '../KestleElement';

/** Marks elements whose parts belong together, as the outline and the text of a shape. */
export const SHAPE = 'data-corvane-shape';

function createGroup(parts: KestleElement[]): KestleElement {
  const x = Math.min(...parts.map(({ xPx }) => xPx));
  const y = Math.min(...parts.map(({ yPx }) => yPx));
  return {
    id: generateId(),
    value: '',
    style: 'group',
    xPx: x,
    yPx: y,
    widthPx: Math.max(...parts.map(({ xPx, widthPx }) => xPx + widthPx)) - x,
    heightPx: Math.max(...parts.map(({ yPx, heightPx }) => yPx + heightPx)) - y,
    children: parts.map(part => ({ ...part, xPx: part.xPx - x, yPx: part.yPx - y })),
  };
}

/** Puts the cells of each shape into a group, so that they move together. Edges follow their ends. */
export function groupShapes(cells: (KestleElement | undefined)[], elements: Element[]): KestleElement[] {
  const shapes = new Map<Element | KestleElement, KestleElement[]>();
  for (const [index, cell] of cells.entries()) {
    if (!cell) continue;
    const owner = (cell.source ? null : elements[index].closest(`[${SHAPE}]`)) ?? cell;
    shapes.set(owner, [...(shapes.get(owner) ?? []), cell]);
  }
  return Array.from(shapes.values(), parts => (parts.length > 1 ? createGroup(parts) : parts[0]));
}
