import { toISvgElement } from '../ISvgElement';
import type { KestleElement, ProcessedElements } from '../KestleElement';
import { SvgArrow } from '../SvgArrow';
import { SvgArtwork } from '../SvgArtwork';
import type { SvgElement } from '../SvgElement';
import { SvgImage } from '../SvgImage';
import { SvgPath } from '../SvgPath';
import { SvgText } from '../SvgText';
import { settleTransform } from './figures';
import { groupShapes } from './groupShapes';
import { preparePage } from './preparePage';

const kinds = { path: SvgPath, text: SvgText, image: SvgImage, g: SvgArtwork };

/** The cells of a page, from the back to the front. Arrows come last to be converted: they look for shapes to touch. */
export async function convertPage(root: Element): Promise<KestleElement[]> {
  const processed: ProcessedElements = new Map();
  const cells: (KestleElement | undefined)[] = [];
  const arrows: [index: number, arrow: SvgArrow][] = [];
  const elements = preparePage(root);
  for (const [index, node] of elements.entries()) {
    const element = toISvgElement(node);
    if (node.localName === 'path' && SvgArrow.isArrow(element)) {
      const arrow = SvgArrow.create(element, processed);
      // A path whose arrow head is missing or "none" is still a line.
      if (arrow.findMarkerInDocument(element)) {
        settleTransform(node);
        arrows.push([index, arrow]);
        continue;
      }
    }
    const converter: SvgElement = kinds[node.localName as keyof typeof kinds].create(element, processed);
    const cell = await converter.convert();
    cells[index] = cell;
    if (cell) processed.set(cell.id, cell);
  }
  const known = new Set(processed.keys());
  for (const [index, arrow] of arrows) cells[index] = await arrow.convert();
  const ends = [...processed.values()].filter(({ id }) => !known.has(id));
  return [...ends, ...groupShapes(cells, elements)];
}
