import { toISvgElement } from '../ISvgElement';
import { generateId } from '../ids';
import { computePathBoundingBox } from '../path/pathBoundingBox';
import { walkPath } from '../path/walkPath';
import { SVGStyle } from '../style';
import { SHAPE } from './groupShapes';
import { isBitmap } from './images';
import { toMatrix } from './matrix';
import { contains, getPaintedBox, intersect, isEmpty } from './paintedBox';

/** Pages with more pictures than this keep a browser busy for seconds. */
const mostPictures = 400;
/** Fewer neighbours than this are left apart there. */
const fewestToJoin = 20;

const getStyle = (element: Element): SVGStyle => new SVGStyle(toISvgElement(element));

/** Whether a part of a prepared drawing can be shown within a larger picture: texts, arrows and shapes stay themselves. */
function isPaint(part: Element): boolean {
  if (part.closest(`[${SHAPE}]`)) return false;
  const style = getStyle(part);
  if (part.localName === 'path') return !style.hasStyle('marker-end') && !style.hasStyle('marker-start');
  if (part.localName === 'g') return true;
  return part.localName === 'image' && !style.hasStyle('transform') && isBitmap(part);
}

const isBlended = (part: Element): boolean => (getStyle(part).getStyle('mix-blend-mode') ?? 'normal') !== 'normal';

function join(parts: Element[]): Element {
  const group = parts[0].ownerDocument.createElementNS(parts[0].namespaceURI, 'g');
  parts[0].replaceWith(group);
  group.append(...parts);
  return group;
}

/** Makes one picture of each row of neighbours that has to be one. */
function joinRows(parts: Element[], isOne: (row: Element[]) => boolean): Element[] {
  const rows: Element[][] = [];
  let isOpen = false;
  for (const part of parts) {
    const isNext = isPaint(part);
    if (isNext && isOpen) rows.at(-1)!.push(part);
    else rows.push([part]);
    isOpen = isNext;
  }
  return rows.flatMap(row => (row.length > 1 && isOne(row) ? [join(row)] : row));
}

/** Colours that mix with those below them do so within one picture only. */
export const joinBlended = (parts: Element[]): Element[] => joinRows(parts, row => row.slice(1).some(isBlended));

/** A drawing of very many figures is an illustration, not a diagram. */
export const joinMany = (parts: Element[]): Element[] =>
  parts.filter(isPaint).length > mostPictures ? joinRows(parts, row => row.length >= fewestToJoin) : parts;

/** Whether a clip path is an upright rectangle: what lies in its box isn't cut then. */
function isRectangle({ children }: Element): boolean {
  const [path, ...others] = children;
  if (!path || others.length) return false;
  const [, b, c] = toMatrix(getStyle(path).getStyle('transform') ?? '');
  const d = path.getAttribute('d') ?? '';
  const { minX, minY, maxX, maxY } = computePathBoundingBox(d);
  const isCorner = (x: number, y: number): boolean => (x === minX || x === maxX) && (y === minY || y === maxY);
  return (
    !b &&
    !c &&
    [...walkPath(d)].every(
      ({ type, start, end }) =>
        type === 'move' ||
        (type !== 'curve' && type !== 'arc' && isCorner(end.x, end.y) && (start.x === end.x || start.y === end.y)),
    )
  );
}

/** Cuts the parts of a group out along a clip path that has the units of the page. */
export function cutOut(parts: Element[], clip: Element): Element[] {
  const id = generateId();
  clip.setAttribute('id', id);
  const areas = Array.from(clip.children, child => getPaintedBox(toISvgElement(child)));
  const isPlain = isRectangle(clip);
  return parts.flatMap(part => {
    if (!isPaint(part)) return [part];
    const box = getPaintedBox(toISvgElement(part));
    if (areas.every(area => isEmpty(intersect(area, box)))) return [];
    if (isPlain && contains(areas[0], box)) return [part];
    const cut = join([part]);
    getStyle(cut).setStyle('clip-path', `url(#${id})`);
    return [cut];
  });
}
