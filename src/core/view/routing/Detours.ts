import type { qzCell } from '../../model/qzCell';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { qzGraphView } from '../qzGraphView';
import { type Line, Lines } from './Lines';
import { roundLength } from './roundLength';

/**
 * Each way around steps has to be compared with the lines beside it. Where there are more, all stay as they are: few
 * diagrams have so many that anybody reads line by line.
 */
const MAX_DETOURS = 300;
/** Lines may meet for a moment. */
const MIN_LENGTH = 10;

interface Try {
  way: qzPoint[];
  covered: string;
}

const isRelated = (a: qzCell, b: qzCell): boolean =>
  [a.source, a.target].some(end => end && (end === b.source || end === b.target));

/**
 * The edges that take a way around the steps of flows. They run beside shapes, where others run too, so they make way for
 * all lines that they would cover: nobody could tell which leads where. Of two ways around, the edge with the later id
 * makes way. So what they look like follows from the diagram alone.
 */
export class Detours {
  private readonly view: qzGraphView;
  private readonly edges = new Set<qzCell>();
  /** The first ways of those that have been compared, in units of the drawing. */
  private readonly ways = new Map<qzCell, qzPoint[]>();
  /**
   * Those that have another way now, since the first one covered a line. As long as all ways that they have tried would
   * cover the same, the search would end the same.
   */
  private readonly moved = new Map<qzCell, Try[]>();
  /** Where all edges run; null while there are no ways around steps, or too many. */
  private lines: Lines | null = null;
  private moving: { edge: qzCell; tries: Try[] } | null = null;

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /** Call when an edge has found its way. */
  note(edge: qzCell, isDetour: boolean): void {
    if (this.moving) return;
    this.forget(edge);
    if (isDetour) this.edges.add(edge);
  }

  clear(): void {
    this.edges.clear();
    this.ways.clear();
    this.moved.clear();
    this.lines = null;
  }

  /** True for the edge that makes way just now. */
  isMoving(edge: qzCell | undefined): boolean {
    return edge !== undefined && edge === this.moving?.edge;
  }

  /** Leads detours past the lines that they cover. Call when all edges have their ways; tells which have another one now. */
  separate(): qzCell[] {
    const { view, ways, moved } = this;
    this.updateLines();
    const isPossible = this.lines !== null;
    const edges = [...(isPossible ? this.edges : moved.keys())].filter(edge => view.getState(edge)?.absolutePoints);
    for (const edge of edges) ways.set(edge, ways.get(edge) ?? this.toDrawing(view.getState(edge)!));
    edges.sort((a, b) => (a.id! < b.id! ? -1 : 1));
    return edges.filter(edge => {
      const tries = moved.get(edge);
      if (isPossible && tries?.every(({ way, covered }) => this.describeCovered(edge, way) === covered)) return false;
      const isCovering = isPossible && this.findCovered(edge, ways.get(edge)!).length > 0;
      return (isCovering || tries !== undefined) && this.lead(edge, isCovering);
    });
  }

  areTooMany(): boolean {
    return this.edges.size > MAX_DETOURS && this.count() > MAX_DETOURS;
  }

  isAnyInSight(): boolean {
    const { view } = this;
    return [...this.edges].some(edge => {
      const state = view.getState(edge);
      return state !== null && view.largeDrawing?.queue.isInSight(view.getKnownBounds(state));
    });
  }

  private describeCovered(edge: qzCell, way: qzPoint[]): string {
    return this.findCovered(edge, way)
      .map(({ x, y, width, height }) => [x, y, width, height].join(' '))
      .join();
  }

  /** Finds the way of an edge anew, past other lines or not. Tells whether that is another way than before. */
  private lead(edge: qzCell, isMakingWay: boolean): boolean {
    const { view, moved } = this;
    const state = view.getState(edge)!;
    const before = state.absolutePoints;
    const way = this.ways.get(edge)!;
    // Nobody knows any more what the first way covers once there are too many
    const tries: Try[] = isMakingWay ? [{ way, covered: this.describeCovered(edge, way) }] : [];
    this.moving = isMakingWay ? { edge, tries } : null;
    state.invalid = true;
    view.placed.delete(state);
    view.placeLater(state, () => view.validateCellState(edge, false));
    // One that nobody sees finds its way only now that it is asked for that
    const next = this.toDrawing(state);
    this.moving = null;
    this.lines?.put(edge, next);
    if (isMakingWay) moved.set(edge, tries);
    else this.ways.set(edge, way);
    return JSON.stringify(state.absolutePoints) !== JSON.stringify(before);
  }

  /** The pieces of other lines, in units of the drawing, that a way would cover which the edge tries as it makes way. */
  tryWay(way: qzPoint[]): qzRectangle[] {
    const { edge, tries } = this.moving!;
    tries.push({ way, covered: this.describeCovered(edge, way) });
    return this.findCovered(edge, way);
  }

  /** Each piece has the whole length of the other line: a way shouldn't run on right behind its end. */
  private findCovered(edge: qzCell, way: qzPoint[]): qzRectangle[] {
    const isBefore = ({ edge: cell }: Line): boolean =>
      !isRelated(cell, edge) && !(this.edges.has(cell) && cell.id! > edge.id!);
    const pieces = this.lines!.findCovered(edge, way, MIN_LENGTH)
      .filter(({ other }) => isBefore(other))
      .map(({ line: { isLevel, across }, other: { low, high } }) =>
        isLevel ? new qzRectangle(low, across, high - low, 0) : new qzRectangle(across, low, 0, high - low),
      );
    // In the order of their places: that of the changes so far mustn't decide between two ways
    return pieces.sort((a, b) => a.x - b.x || a.y - b.y || a.width - b.width || a.height - b.height);
  }

  /** The number of those that are shown. More than can be compared needn't be counted after each change. */
  private count(): number {
    let count = 0;
    for (const edge of this.edges) {
      const state = this.view.findState(edge);
      if (!state) this.forget(edge);
      else if (this.view.getState(edge) && state.absolutePoints && ++count > MAX_DETOURS) break;
    }
    return count;
  }

  /** Call when edges have been painted anew. */
  updateLines(): void {
    const { view } = this;
    const count = this.count();
    if (count === 0 || count > MAX_DETOURS) {
      this.lines = null;
      return;
    }
    const changed = this.lines ? view.repainted : view.states.map.values();
    this.lines ??= new Lines();
    for (const state of changed) if (state.cell.edge) this.lines.put(state.cell, this.toDrawing(state));
  }

  /** Call when edges change while others have yet to find their ways: where they run is looked up once all have one. */
  forgetLines(): void {
    this.lines = null;
  }

  /** Call when an edge is hidden for now. */
  hide(edge: qzCell): void {
    this.lines?.remove(edge);
  }

  /** Call when an edge is no longer shown. */
  remove(edge: qzCell): void {
    this.forget(edge);
    this.lines?.remove(edge);
  }

  private forget(edge: qzCell): void {
    this.edges.delete(edge);
    this.ways.delete(edge);
    this.moved.delete(edge);
  }

  private toDrawing({ absolutePoints }: qzCellState): qzPoint[] {
    const { scale } = this.view;
    const translate = this.view.translate;
    return (absolutePoints ?? []).map(
      ({ x, y }) => new qzPoint(roundLength(x / scale - translate.x), roundLength(y / scale - translate.y)),
    );
  }
}
