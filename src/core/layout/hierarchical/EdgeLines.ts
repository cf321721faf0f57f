import type { qzCell } from '../../model/qzCell';
import { LABEL_GAP } from '../parallelLabels';
import type { qzHierarchicalLayout } from '../qzHierarchicalLayout';
import type { Slot } from './alignSlots';
import { assignTracks, joinLines } from './assignTracks';
import type { qzGraphHierarchyEdge } from './qzGraphHierarchyEdge';
import type { qzGraphHierarchyModel } from './qzGraphHierarchyModel';
import type { qzGraphHierarchyNode } from './qzGraphHierarchyNode';
import { type HierarchicalEdgeStyle, qzHierarchicalEdgeStyle } from './qzHierarchicalEdgeStyle';
import type { SideEnd } from './sideEnds';

/** Where a rank stands. */
interface Band {
  top: number;
  height: number;
  /** The height of the names above and below its vertices. */
  above: number;
  below: number;
}

export interface Point {
  x: number;
  y: number;
}

/** Lines that run together: parallel edges, or edges in both directions between neighbours. */
interface Strand {
  bundles: qzGraphHierarchyEdge[];
  /** The upper vertex, the ranks between and the lower vertex. */
  slots: Slot[];
  /** Whether the line leaves the upper and the lower vertex at their left or right side. */
  isAside: [boolean, boolean];
}

/** The way of an edge of the diagram. */
interface Line {
  edge: qzCell;
  bundle: qzGraphHierarchyEdge;
  strand: Strand;
  style: HierarchicalEdgeStyle;
  /** Where the line passes the slots. */
  xs: number[];
  /** How far it runs beside the middle of its strand. */
  offset: number;
  /** The ends at the upper and the lower vertex, where they can only be at the side. */
  sideEnds: (SideEnd | null)[];
}

/** A place where lines meet a vertex. */
interface Port {
  lines: Line[];
  width: number;
  /** Where the lines go to, or come from. */
  towards: number[];
  priority: number;
}

/** Length that an arrow needs in front of a vertex. */
const STUB = 20;
/** The same beside a vertex, where lines that pass stand at whole steps. */
const SIDE_STUB = 15;
const MAX_LABEL_SPACING = 20;
/** Edges end at least so far from the corners of a vertex. */
const MARGIN = 4;
const SAME = 1;

const isSame = (a: number, b: number): boolean => Math.abs(a - b) < SAME;
const isReversed = ({ bundles }: Strand): boolean => bundles.every(bundle => bundle.isReversed);
const span = ({ slots }: Strand): number => slots.length;

/** The edges of a layered layout between their vertices. */
export class EdgeLines {
  private layout: qzHierarchicalLayout;
  private rows: Slot[][];
  private maxRank: number;
  private lines: Line[] = [];
  /** Whether edges go out or come in at the sides of vertices. One side never has both. */
  private sides = new Map<Slot, Record<string, boolean>>();
  /** For each line the heights between the ranks at which it turns aside, as a number of tracks. */
  private tracks = new Map<Line, number[]>();
  /** Number of tracks below each rank. */
  private counts: number[] = [];
  /** The height of the tallest label below each rank. */
  private labels: number[] = [];

  constructor(layout: qzHierarchicalLayout, model: qzGraphHierarchyModel, rows: Slot[][]) {
    this.layout = layout;
    this.rows = rows;
    this.maxRank = model.maxRank;
    const strands = this.createStrands(model);
    // Loops have the first choice of sides, and outer ones make room for those inside them.
    const long = strands.filter(strand => span(strand) > 2);
    long.sort((a, b) => Number(isReversed(b)) - Number(isReversed(a)) || span(b) - span(a));
    for (const strand of long) this.chooseSides(strand);
    for (const strand of strands) this.addLines(strand);
    this.spreadEnds(strands);
    this.placeSideEnds();
    this.findTracks();
    this.measureLabels();
  }

  private rowOf(layer: number): Slot[] {
    return this.rows[this.maxRank - layer];
  }

  private createStrands(model: qzGraphHierarchyModel): Strand[] {
    const nodes = new Map<qzGraphHierarchyNode, Slot>();
    for (const slot of this.rows.flat()) if (slot.cell.isVertex()) nodes.set(slot.cell as qzGraphHierarchyNode, slot);
    const strands: Strand[] = [];
    for (const node of model.nodes) {
      const direct = new Map<qzGraphHierarchyNode, Strand>();
      for (const bundle of node.connectsAsSource) {
        const other = direct.get(bundle.target);
        if (other) {
          other.bundles.push(bundle);
          continue;
        }
        const slots = [nodes.get(node)!];
        for (let layer = bundle.maxRank - 1; layer > bundle.minRank; layer--) {
          slots.push(this.rowOf(layer)[bundle.getGeneralPurposeVariable(layer)]);
        }
        slots.push(nodes.get(bundle.target)!);
        const strand: Strand = { bundles: [bundle], slots, isAside: [false, false] };
        strands.push(strand);
        if (slots.length === 2) direct.set(bundle.target, strand);
      }
    }
    return strands;
  }

  /**
   * A long edge beside the main way leaves and enters its vertices from the side, if nothing stands there. If need be,
   * it moves outwards for that.
   */
  private chooseSides(strand: Strand): void {
    const { slots } = strand;
    const passing = slots.slice(1, -1);
    const ends = [slots[0], slots[slots.length - 1]];
    const isBeside = [!ends[0].below.includes(passing[0]), !ends[1].above.includes(passing[passing.length - 1])];
    if (isBeside[0] && isBeside[1]) {
      const side = passing[0].x < (ends[0].x + ends[1].x) / 2 ? -1 : 1;
      const reach = passing[0].width / 2;
      const x = Math.max(
        ...ends.map(end => side * end.x + end.width / 2 + STUB + reach),
        ...passing.map(slot => side * slot.x),
      );
      if (slots.every(slot => this.isFree(slot, side, side * x, reach))) for (const slot of passing) slot.x = side * x;
    }
    ends.forEach((end, i) => {
      const { x, width } = i === 0 ? passing[0] : passing[passing.length - 1];
      const side = x < end.x ? -1 : 1;
      const isClear = Math.abs(x - end.x) >= (end.width + width) / 2 + STUB / 2;
      if (!isBeside[i] || !isClear || !this.isFree(end, side, x, width / 2)) return;
      const leaves = (i === 0) !== isReversed(strand);
      const taken = this.sides.get(end) ?? {};
      if ((taken[side] ?? leaves) !== leaves) return;
      this.sides.set(end, { ...taken, [side]: leaves });
      strand.isAside[i] = true;
    });
  }

  /** Whether a slot's neighbour on one side leaves room for lines that pass at some place. */
  private isFree(slot: Slot, side: number, x: number, reach: number): boolean {
    const next = this.rowOf(slot.layer)[slot.index + side];
    const spacing = next?.cell.isEdge() ? this.layout.parallelEdgeSpacing : STUB / 2;
    return !next || side * (next.x - x) >= next.width / 2 + reach + spacing;
  }

  private addLines(strand: Strand): void {
    const { bundles, slots, isAside } = strand;
    const edges = bundles.flatMap(bundle => bundle.edges.map(edge => ({ edge, bundle })));
    // Lines that run aslant meet their vertices anywhere, however far apart they are halfway.
    const bendsFreely =
      slots.length === 2 &&
      edges.every(({ edge }) => this.layout.getEdgeStyle(edge) === qzHierarchicalEdgeStyle.POLYLINE);
    const offsets = spread(
      edges.length,
      this.getSpacing(
        edges.map(({ edge }) => edge),
        slots.length === 2,
      ),
      bendsFreely ? Number.POSITIVE_INFINITY : Math.min(slots[0].ownWidth, slots.at(-1)!.ownWidth),
    );
    edges.forEach(({ edge, bundle }, i) => {
      const xs = slots.map(slot => slot.x + offsets[i]);
      if (isAside[0]) xs[0] = xs[1];
      if (isAside[1]) xs[xs.length - 1] = xs[xs.length - 2];
      const sideEnds = [0, 1].map(end => {
        const isSource = (end === 0) !== bundle.isReversed;
        return this.layout.getSideEnd(edge, isSource, slots.at(-end)!.cell.getCoreCell()!, end === 0);
      });
      const style = this.layout.getEdgeStyle(edge);
      this.lines.push({ edge, bundle, strand, xs, offset: offsets[i], style, sideEnds });
    });
  }

  /** Parallel lines leave room for each other's labels: all that they need between neighbours, otherwise a little. */
  private getSpacing(edges: qzCell[], isDirect: boolean): number {
    const { parallelEdgeSpacing } = this.layout;
    if (edges.length === 1) return parallelEdgeSpacing;
    const labels = edges.map(edge => this.layout.getLabelExtent(edge).width).filter(width => width > 0);
    const wanted = labels.length > 1 ? Math.max(...labels) + LABEL_GAP : MAX_LABEL_SPACING;
    const room = labels.length === 0 ? 0 : isDirect ? wanted : Math.min(MAX_LABEL_SPACING, wanted);
    return Math.max(parallelEdgeSpacing, room);
  }

  /** Gives the lines that meet a vertex from above or below their places there. */
  private spreadEnds(strands: Strand[]): void {
    const linesOf = new Map<Strand, Line[]>(strands.map(strand => [strand, []]));
    for (const line of this.lines) linesOf.get(line.strand)!.push(line);
    for (const end of [0, 1]) {
      const ports = new Map<Slot, Map<unknown, Port>>();
      for (const strand of strands) {
        if (strand.isAside[end]) continue;
        const slot = strand.slots.at(-end)!;
        const lines = linesOf.get(strand)!.filter(line => !line.sideEnds[end]);
        if (lines.length === 0) continue;
        // Single edges leave a vertex together, and arrive together. Others have a place of their own.
        const key = lines.length > 1 ? strand : isReversed(strand);
        const own = ports.get(slot) ?? new Map<unknown, Port>();
        ports.set(slot, own);
        const port = own.get(key) ?? { lines: [], width: 0, towards: [], priority: isReversed(strand) ? 0 : 1 };
        own.set(key, port);
        for (const line of lines) port.lines.push(line);
        port.width = Math.abs(lines[0].offset) * 2;
        const towards = strand.slots.at(end === 0 ? 1 : -2)!.x;
        port.towards.push(towards);
        // What runs straight keeps the middle.
        if (isSame(towards, slot.x)) port.priority = 2;
      }
      for (const [slot, own] of ports) if (own.size > 1) this.placePorts(slot, [...own.values()], end);
    }
  }

  /** Puts ports side by side, around the middle of the most important one. */
  private placePorts(slot: Slot, ports: Port[], end: number): void {
    const mean = (xs: number[]): number => xs.reduce((a, b) => a + b) / xs.length;
    ports.sort((a, b) => mean(a.towards) - mean(b.towards));
    const xs = [0];
    ports.slice(1).forEach((port, i) => {
      xs.push(xs[i] + (ports[i].width + port.width) / 2 + this.layout.parallelEdgeSpacing);
    });
    const middle = xs[ports.indexOf(ports.reduce((a, b) => (b.priority > a.priority ? b : a)))];
    const reach = Math.max(...ports.map((port, i) => Math.abs(xs[i] - middle) + port.width / 2));
    const scale = Math.min(1, Math.max(0, slot.ownWidth / 2 - MARGIN) / reach);
    ports.forEach((port, i) => {
      for (const line of port.lines) line.xs[end * (line.xs.length - 1)] += (xs[i] - middle) * scale;
    });
  }

  /** Leads lines that can't leave their vertex above or below past it, what begins nearer to the next rank first. */
  private placeSideEnds(): void {
    const groups = new Map<string, { line: Line; end: number; x: number; side: number; depth: number }[]>();
    for (const line of this.lines) {
      for (const [end, sideEnd] of line.sideEnds.entries()) {
        if (!sideEnd) continue;
        const slot = line.strand.slots.at(-end)!;
        const towards = line.strand.slots.at(end === 0 ? 1 : -2)!.x < slot.x ? -1 : 1;
        const side = sideEnd.sides.includes(towards) ? towards : sideEnd.sides[0];
        const key = `${slot.id} ${side}`;
        const group = groups.get(key) ?? [];
        groups.set(key, group);
        group.push({ line, end, x: slot.x + side * (slot.ownWidth / 2 + SIDE_STUB), side, depth: sideEnd.depth });
      }
    }
    for (const group of groups.values()) {
      group.sort((a, b) => a.end - b.end || b.depth - a.depth);
      group.forEach(({ line, end, x, side }, i) => {
        line.xs[end * (line.xs.length - 1)] = x + side * i * this.layout.parallelEdgeSpacing;
      });
    }
  }

  private findTracks(): void {
    const gaps: { line: Line; step: number; from: number; to: number }[][] = this.rows.map(() => []);
    for (const line of this.lines) {
      this.tracks.set(line, []);
      if (line.style !== qzHierarchicalEdgeStyle.ORTHOGONAL) continue;
      const top = this.maxRank - line.bundle.maxRank;
      for (let step = 0; step < line.xs.length - 1; step++) {
        const [from, to] = [line.xs[step], line.xs[step + 1]];
        if (!isSame(from, to)) gaps[top + step].push({ line, step, from, to });
      }
    }
    this.counts = gaps.map(turns => {
      const nets = joinLines(turns);
      const { tracks, count } = assignTracks(nets);
      nets.forEach((net, i) => {
        for (const { line, step } of net.lines) this.tracks.get(line)![step] = tracks[i] - (count - 1) / 2;
      });
      return count;
    });
  }

  /** Only between neighbouring ranks can labels lack room. */
  private measureLabels(): void {
    this.labels = this.rows.map(() => 0);
    for (const { edge, strand } of this.lines) {
      if (strand.slots.length > 2) continue;
      const row = this.maxRank - strand.slots[0].layer;
      this.labels[row] = Math.max(this.labels[row], this.layout.getLabelExtent(edge).height);
    }
  }

  private getTrackSpacing(row: number): number {
    return Math.max(this.layout.parallelEdgeSpacing, Math.min(MAX_LABEL_SPACING, this.labels[row]));
  }

  /** The places of the ranks from above, with room for names and for the edges between them. */
  getBands(): Band[] {
    let top = 0;
    return this.rows.map((row, i) => {
      const vertices = row.flatMap(({ cell }) => (cell.isVertex() ? cell.getCoreCell()! : []));
      const names = vertices.map(vertex => this.layout.getNameExtent(vertex));
      const height = Math.max(0, ...vertices.map(vertex => this.layout.getExtent(vertex).height));
      const above = Math.max(0, ...names.map(name => name.above));
      const below = Math.max(0, ...names.map(name => name.below));
      const band = { top: top + above, height, above, below };
      const turns = 2 * STUB + (this.counts[i] - 1) * this.getTrackSpacing(i);
      const spacing = this.layout.getRankSpacing(this.maxRank - i);
      top += above + height + below + Math.max(spacing, turns, this.labels[i] > 0 ? this.labels[i] + 2 * STUB : 0);
      return band;
    });
  }

  getRoutes(bands: Band[]): { edge: qzCell; isReversed: boolean; points: Point[] }[] {
    return this.lines.map(line => {
      const { edge, bundle, style } = line;
      const points =
        style === qzHierarchicalEdgeStyle.ORTHOGONAL
          ? this.getCorners(line, bands)
          : style === qzHierarchicalEdgeStyle.POLYLINE
            ? this.getBends(line, bands)
            : [];
      return { edge, isReversed: bundle.isReversed, points: bundle.isReversed ? points.reverse() : points };
    });
  }

  private getCorners(line: Line, bands: Band[]): Point[] {
    const { xs, offset } = line;
    const { slots } = line.strand;
    const isAside = line.strand.isAside.map((isStrandAside, end) => isStrandAside && !line.sideEnds[end]);
    const top = this.maxRank - line.bundle.maxRank;
    const middle = (row: number): number => bands[row].top + bands[row].height / 2;
    const between = (row: number): number => getMiddleBetween(bands[row], bands[row + 1]);
    const points: Point[] = [];
    // Parallel lines stay apart around corners.
    const outwards = offset * Math.sign(slots[1].x - slots[0].x);
    if (isAside[0]) points.push({ x: xs[0], y: middle(top) - outwards });
    for (const [step, track] of this.tracks.get(line)!.entries()) {
      if (track === undefined) continue;
      const y = between(top + step) + track * this.getTrackSpacing(top + step);
      points.push({ x: xs[step], y }, { x: xs[step + 1], y });
    }
    if (isAside[1]) points.push({ x: xs[xs.length - 1], y: middle(top + slots.length - 1) + outwards });
    // A straight line needs a point only if it runs beside the middle.
    if (points.length === 0 && !isSame(xs[0], slots[0].x)) points.push({ x: xs[0], y: between(top) });
    return points;
  }

  private getBends(line: Line, bands: Band[]): Point[] {
    const { xs } = line;
    const { slots } = line.strand;
    const top = this.maxRank - line.bundle.maxRank;
    if (slots.length === 2) {
      const y = getMiddleBetween(bands[top], bands[top + 1]);
      return isSame(xs[0], slots[0].x) ? [] : [{ x: (xs[0] + xs[1]) / 2, y }];
    }
    const points: Point[] = [];
    for (let step = 1; step < slots.length - 1; step++) {
      const band = bands[top + step];
      if (step === 1 || !isSame(xs[step], xs[step - 1])) points.push({ x: xs[step], y: band.top });
      if (step === slots.length - 2 || !isSame(xs[step], xs[step + 1])) {
        points.push({ x: xs[step], y: band.top + band.height });
      }
    }
    return points;
  }
}

const getMiddleBetween = (upper: Band, lower: Band): number =>
  (upper.top + upper.height + upper.below + lower.top - lower.above) / 2;

/** Places for a number of lines side by side, around the middle. */
function spread(count: number, spacing: number, room: number): number[] {
  const step = count > 1 ? Math.min(spacing, Math.max(0, room - 2 * MARGIN) / (count - 1)) : 0;
  return Array.from({ length: count }, (_, i) => (i - (count - 1) / 2) * step);
}
