/*
 * Turns a path with markers, alone or in a group with a label, into an edge. The ends of the path
 * are matched with the cells converted so far, so shapes have to be in the shared map before their
 * arrows are converted. An end without a match gets a cell of its own, which is added to that map;
 * the edge itself is only returned. Bends come from the control points if the path is all curves,
 * otherwise from its corners.
 */
import type { ISvgElement } from './ISvgElement';
import type { KestleElement, Point, ProcessedElements } from './KestleElement';
import { findReferred } from './page/effects';
import { walkPath } from './path/walkPath';
import { SvgElement } from './SvgElement';
import { SvgText } from './SvgText';
import { SVGStyle } from './style';

/** An end connects to a shape that is nearer than this. */
const TOLERANCE = 20;

interface ArrowPoints {
  start: Point;
  end: Point;
  points: Point[];
}

const hasMarker = (element: ISvgElement): boolean => {
  const style = new SVGStyle(element);
  return style.hasStyle('marker-end') || style.hasStyle('marker-start');
};

/** How far a point is from the outline of a cell. */
function getDistance({ xPx: x, yPx: y }: Point, cell: KestleElement): number {
  const right = cell.xPx + cell.widthPx;
  const bottom = cell.yPx + cell.heightPx;
  const dx = Math.max(cell.xPx - x, 0, x - right);
  const dy = Math.max(cell.yPx - y, 0, y - bottom);
  // Outside, the straight way to the box counts; inside, the way to the nearest side. For a cell
  // of 100 by 50 at the origin, (110, 20) is 10 away and (50, 20) is 20. A point deep inside a
  // large frame is thus far from it and doesn't connect to it.
  if (dx || dy) return Math.hypot(dx, dy);
  return Math.min(x - cell.xPx, right - x, y - cell.yPx, bottom - y);
}

/** An entry of the edge's style that keeps an end where the drawing has it. */
function fixEnd(name: 'exit' | 'entry', { xPx, yPx }: Point, cell: KestleElement): string {
  // Cells without a size, such as those for loose ends, would lead to a division by zero.
  if (!cell.widthPx || !cell.heightPx) return '';
  // Shares of the cell's size: for a cell of 80 by 40 at (100, 50), the point (180, 60) gives 1
  // and 0.25. `Number` later drops the zeros that `toFixed` adds.
  const [x, y] = [(xPx - cell.xPx) / cell.widthPx, (yPx - cell.yPx) / cell.heightPx].map(share => share.toFixed(4));
  return `${name}X=${Number(x)};${name}Y=${Number(y)};${name}Perimeter=0`;
}

/** The points between the ends that bend an edge like a path of curves; none for a path with anything else. */
function getCurve(d: string): Point[] {
  // The first piece just sets the starting point. Of the rest, controls and ends are kept except
  // the very last end, where the edge's target is: two curves with two controls each give five
  // points.
  const pieces = [...walkPath(d)].slice(1);
  if (!pieces.every(({ type }) => type === 'curve')) return [];
  const points = pieces.flatMap(({ controls, end }) => [...controls, end]).slice(0, -1);
  return points.map(({ x, y }) => ({ xPx: x, yPx: y }));
}

/** Round marks, such as those that number the messages of a sequence, point nowhere. */
function getHead(path: ISvgElement, name: 'marker-start' | 'marker-end'): string {
  if (!new SVGStyle(path).hasStyle(name)) return 'none';
  return findReferred(path, name)?.querySelector('circle, ellipse') ? 'oval' : 'classic';
}

/** A path with an arrow head becomes an edge between the shapes that it touches. */
export class SvgArrow extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgArrow {
    return new SvgArrow(element, processedElements);
  }

  /**
   * A group counts as soon as one path in it has a marker, however deep that path is.
   */
  static isArrow(element: ISvgElement): boolean {
    const tagName = element.tagName.toLowerCase();
    if (tagName === 'path') return hasMarker(element);
    return tagName === 'g' && element.getElementsByTagName('path').some(hasMarker);
  }

  async convert(): Promise<KestleElement> {
    const { element } = this;
    const isPath = element.tagName.toLowerCase() === 'path';
    const path = isPath ? element : element.getElementsByTagName('path').find(hasMarker);
    const marker = (isPath ? null : element.querySelector('defs marker')) ?? this.findMarkerInDocument(element);
    if (!path || !marker) return this.createDefaultElement();

    const text = element.getElementsByTagName('text')[0];
    const label = text && (await SvgText.create(text, this.processedElements).convert());
    const points = this.parsePathToPoints(path.getAttribute('d') ?? '');
    if (!points) return this.createDefaultElement();
    const { start, end } = points;
    // Both ends are looked up before any cell for a loose end is made. Otherwise the end of an
    // arrow shorter than the tolerance could connect to the cell just made for its own start.
    const [from, to] = [start, end].map(point => this.findClosestElement(point));
    // A short arrow beside a shape isn't a way from it back to it.
    const isBeside = from === to && !points.points.length;
    // Either way the id is that of a cell in the map, which the lookups for `fixEnd` rely on.
    const source = (!isBeside && from) || this.createVirtualElement(start);
    const target = (!isBeside && to) || this.createVirtualElement(end);
    const curve = getCurve(path.getAttribute('d') ?? '');
    // Of two entries for a key, the later one counts.
    const style = [
      this.getArrowStyle(path, marker),
      'edgeStyle=none',
      curve.length && 'curved=1',
      fixEnd('exit', start, this.processedElements.get(source)!),
      fixEnd('entry', end, this.processedElements.get(target)!),
    ];
    // Width and height are differences and may be negative: an edge from x = 200 to x = 50 is -150
    // wide.
    return {
      ...super.createDefaultElement(),
      value: label?.value ?? '',
      style: style.filter(Boolean).join(';'),
      source,
      target,
      xPx: start.xPx,
      yPx: start.yPx,
      widthPx: end.xPx - start.xPx,
      heightPx: end.yPx - start.yPx,
      geometry: { sourcePoint: start, targetPoint: end, points: curve.length ? curve : points.points },
    };
  }

  override createDefaultElement(): KestleElement {
    return {
      ...super.createDefaultElement(),
      style: 'edgeStyle=orthogonalEdgeStyle',
      widthPx: 100,
      heightPx: 100,
      geometry: { sourcePoint: { xPx: 0, yPx: 0 }, targetPoint: { xPx: 100, yPx: 100 } },
    };
  }

  findMarkerInDocument(element: ISvgElement): ISvgElement | undefined {
    const style = new SVGStyle(element);
    const reference = style.getStyle('marker-end') || style.getStyle('marker-start') || '';
    const id = /url\(#([^)]+)\)/.exec(reference)?.[1];
    if (!id) return undefined;
    // Climbs to the topmost element first, since markers are often defined far from the path that
    // uses them.
    let top = element;
    for (let parent = top.parentElement; parent; parent = parent.parentElement) top = parent;
    return top.getElementsByTagName('*').find(candidate => candidate.getAttribute('id') === id);
  }

  /** Where the pieces of a path meet. */
  parsePathToPoints(d: string): ArrowPoints | undefined {
    const points = Array.from(walkPath(d), ({ end }): Point => ({ xPx: end.x, yPx: end.y }));
    if (points.length < 2) return undefined;
    // "M0 0 L50 0 L50 80" starts at (0, 0), ends at (50, 80) and has one point between them, (50,
    // 0).
    return { start: points[0], end: points.at(-1)!, points: points.slice(1, -1) };
  }

  findClosestElement(point: Point): string | undefined {
    let closest: string | undefined;
    let shortest = TOLERANCE;
    for (const cell of this.processedElements.values()) {
      // Edges are no targets for other edges; their source or target gives them away.
      if (cell.source || cell.target) continue;
      const distance = getDistance(point, cell);
      // Starting from the tolerance, a distance of exactly 20 is already too far. Of two cells
      // equally near, the one that came into the map first wins.
      if (distance >= shortest) continue;
      shortest = distance;
      closest = cell.id;
    }
    return closest;
  }

  /** An end that touches nothing is held by a cell without a size. */
  createVirtualElement({ xPx, yPx }: Point): string {
    // Takes the base class's cell, because the override here would give it a size of 100 by 100
    // and an edge's geometry.
    const cell: KestleElement = { ...super.createDefaultElement(), style: 'virtual', xPx, yPx };
    this.processedElements.set(cell.id, cell);
    return cell.id;
  }

  getArrowStyle(path: ISvgElement, marker: ISvgElement): string {
    const style = new SVGStyle(path);
    const hasEnd = style.hasStyle('marker-end');
    const hasStart = style.hasStyle('marker-start');
    const size = Math.min(
      Number.parseInt(marker.getAttribute('markerWidth') || '10', 10),
      Number.parseInt(marker.getAttribute('markerHeight') || '7', 10),
    );
    const stroke = style.getStyle('stroke');
    // The path's own styles come after the fixed entries and so replace those with the same key.
    // The sizes of the heads follow last, both taken from the one marker.
    return [
      'edgeStyle=orthogonalEdgeStyle',
      'rounded=0',
      'orthogonalLoop=1',
      'jettySize=auto',
      'html=1',
      `endArrow=${getHead(path, 'marker-end')}`,
      hasEnd ? 'endFill=1' : 'endFill=0',
      `startArrow=${getHead(path, 'marker-start')}`,
      hasStart ? 'startFill=1' : 'startFill=0',
      'strokeWidth=1',
      stroke && stroke !== 'none' && `strokeColor=${stroke}`,
      style.getKestleStyles(),
      hasEnd && `endSize=${size}`,
      hasStart && `startSize=${size}`,
    ]
      .filter(Boolean)
      .join(';');
  }
}
