/*
 * Turns a graph into trees and places them side by side. `execute` hangs each box below the source
 * of its first incoming edge, and `orderBoxes` then cuts circles and lists parents before
 * children. That list is walked backwards to arrange branches from the bottom up, and forwards to
 * turn positions within a branch into positions in the chart. The model is changed only at the
 * end, so everything before that still reads the old geometry.
 */
import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzConstants } from '../util/qzConstants';
import type { qzGraph } from '../view/qzGraph';
import { releaseEnds } from './edgeStyles';
import { findLinks, getArrangedVertices, getParallels, type Link } from './links';
import { orderInLine } from './orderInLine';
import { type Arrangement, column, fishbone, hanger, linear, smart } from './orgChart/arrangements';
import { OrgBox, type Point } from './orgChart/OrgBox';
import { placeCells } from './placeCells';
import { qzGraphLayout } from './qzGraphLayout';

const DEFAULT_SPACING = 20;

/** Arranges vertices as an organisation chart: each below the one that the first edge to it comes from. */
export class qzOrgChartLayout extends qzGraphLayout {
  /**
   * These names are the keys of `arrangements`. Layout lists use numbers instead, which
   * `optimizers` translates by position.
   */
  static readonly BRANCH_OPT_LINEAR = 'branchOptimizerAllLinear';
  static readonly BRANCH_OPT_HANGER2 = 'branchOptimizerAllHanger2';
  static readonly BRANCH_OPT_HANGER4 = 'branchOptimizerAllHanger4';
  static readonly BRANCH_OPT_FISHBONE1 = 'branchOptimizerAllFishbone1';
  static readonly BRANCH_OPT_FISHBONE2 = 'branchOptimizerAllFishbone2';
  static readonly BRANCH_OPT_1COLUMN_L = 'branchOptimizerAllSingleColumnLeft';
  static readonly BRANCH_OPT_1COLUMN_R = 'branchOptimizerAllSingleColumnRight';
  static readonly BRANCH_OPT_SMART = 'branchOptimizerSmart';

  /** How what is below a box is arranged. */
  branchOptimizer: string;
  /**
   * Handed to the arrangements as the gap between levels, without its fraction: 12.7 counts as 12.
   */
  parentChildSpacing: number;
  /**
   * Also the gap between separate trees, which stand in one row.
   */
  siblingSpacing: number;
  /** Boxes that stand in a row or in a column below another one keep their order. */
  keepsOrder = false;

  /** `branchOptimizer` is a number, which layout lists hold: see `optimizers`. */
  constructor(
    graph: qzGraph,
    branchOptimizer?: number | string | null,
    parentChildSpacing?: number,
    siblingSpacing?: number,
  ) {
    super(graph);
    const code = Number.parseInt(String(branchOptimizer), 10);
    // Only a number picks an arrangement here: 7 or '7' gives the smart one. A missing value or
    // one of the names above parses to NaN, and a number outside the list finds nothing, so both
    // end at hanger 4. To use a name, set the property after construction.
    this.branchOptimizer = optimizers[code] ?? qzOrgChartLayout.BRANCH_OPT_HANGER4;
    // Zero and negative values count as not given and become 20.
    const toSpacing = (value = 0): number => (value > 0 ? value : DEFAULT_SPACING);
    this.parentChildSpacing = toSpacing(parentChildSpacing);
    this.siblingSpacing = toSpacing(siblingSpacing);
  }

  override execute(parent: qzCell, selection?: unknown): void {
    const model = this.graph.getModel();
    const vertices = getArrangedVertices(this, parent, selection);
    if (vertices.length === 0) return;
    const links = findLinks(this, vertices);
    /** What puts a vertex below another one. */
    const parentLinks = new Map<qzCell, Link>();
    // The map keeps the order of the vertices. It decides the order of children and tops, and
    // which box of a circle is met first.
    const boxes = new Map(
      vertices.map(cell => {
        const { width, height } = model.getGeometry(cell)!;
        return [cell, new OrgBox(cell, width, height)];
      }),
    );
    const tops: OrgBox[] = [];
    for (const [cell, box] of boxes) {
      // Later incoming edges do not count: with A to C listed before B to C, C hangs below A
      // alone. So a box is the child of at most one other, and the boxes form trees, apart from
      // circles.
      const link = links.get(cell)!.find(({ target }) => target === cell);
      if (!link) {
        tops.push(box);
        continue;
      }
      parentLinks.set(cell, link);
      boxes.get(link.source)!.children.push(box);
    }

    if (this.keepsOrder) {
      // Has to happen before `orderBoxes`, which takes over the order of the children, and before
      // `placeCells` changes the geometry that is read here.
      for (const box of boxes.values()) box.children = orderInLine(box.children, ({ cell }) => cell.geometry!);
    }
    // May add to `tops`, so the loop that places the trees has to come later.
    const ordered = this.orderBoxes(tops, boxes.values());
    const gaps = { level: Math.trunc(this.parentChildSpacing), sibling: Math.trunc(this.siblingSpacing) };
    const arrange = arrangements[this.branchOptimizer] ?? hanger(4);
    // Backwards, children come before their parents, so the branches below a box have their sizes
    // by the time the box itself is arranged. Boxes without children are left as they were
    // created.
    for (const box of ordered.toReversed()) if (box.children.length > 0) arrange(box, gaps);

    const places = new Map<qzCell, Point>();
    const routes = new Map<qzCell, Point[]>();
    const branches = new Map<OrgBox, Point>();
    let x = 0;
    for (const top of tops) {
      branches.set(top, { x, y: 0 });
      x += top.branchWidth + gaps.sibling;
    }
    for (const box of ordered) {
      const origin = branches.get(box)!;
      // `middle` is where the centre of the box lies within its branch. With a branch at 100, a
      // middle of 150 and a width of 80, the box starts at 210.
      places.set(box.cell, { x: origin.x + box.middle - box.width / 2, y: origin.y });
      for (const child of box.children) {
        // Children are relative to the branch of their parent. The origin of a parent is known by
        // now, since parents come first in `ordered`.
        branches.set(child, { x: origin.x + child.x, y: origin.y + child.y });
        const link = parentLinks.get(child.cell)!;
        // An edge with parallels gets no bends, or they could end up on the same line.
        const bends = getParallels(link, links).length > 0 ? [] : child.bends;
        routes.set(
          link.edge,
          bends.map(bend => ({ x: origin.x + bend.x, y: origin.y + bend.y })),
        );
      }
    }
    const edges = new Set([...links.values()].flat().map(({ edge }) => edge));
    // The remaining edges put nothing below anything: second incoming edges, for instance, or the
    // one that closes a circle. They get an empty route.
    for (const edge of edges) if (!routes.has(edge)) routes.set(edge, []);

    transaction(model, () => {
      placeCells(this, parent, { places, routes });
      releaseEnds(this, edges, links);
      this.graph.setCellStyles(qzConstants.STYLE_EDGE, qzConstants.EDGESTYLE_ORTHOGONAL, [...edges]);
    });
  }

  /**
   * Gives all boxes, each before those below it. Where edges lead in a circle, nobody is at the top: the first of the
   * circle is taken for that, and added to the tops.
   */
  private orderBoxes(tops: OrgBox[], boxes: Iterable<OrgBox>): OrgBox[] {
    // Doubles as the mark for visited boxes. Dropping children that are already in it cuts a
    // circle: for A to B to C to A, the walk starts at A, and C loses A as its child.
    const ordered = new Set<OrgBox>();
    const addBranch = (top: OrgBox): void => {
      const pending = [top];
      for (let box = pending.pop(); box; box = pending.pop()) {
        ordered.add(box);
        box.children = box.children.filter(child => !ordered.has(child));
        pending.push(...box.children);
      }
    };
    for (const top of tops) addBranch(top);
    // Whatever the tops did not reach is in a circle or hangs below one. `tops` is extended in
    // place, which is how `execute` learns of the new trees.
    for (const box of boxes) {
      if (ordered.has(box)) continue;
      tops.push(box);
      addBranch(box);
    }
    return [...ordered];
  }
}

/** The arrangements in the order of their numbers in layout lists. */
const optimizers = [
  qzOrgChartLayout.BRANCH_OPT_LINEAR,
  qzOrgChartLayout.BRANCH_OPT_HANGER2,
  qzOrgChartLayout.BRANCH_OPT_HANGER4,
  qzOrgChartLayout.BRANCH_OPT_FISHBONE1,
  qzOrgChartLayout.BRANCH_OPT_FISHBONE2,
  qzOrgChartLayout.BRANCH_OPT_1COLUMN_L,
  qzOrgChartLayout.BRANCH_OPT_1COLUMN_R,
  qzOrgChartLayout.BRANCH_OPT_SMART,
];

/**
 * Reads static fields of the class, so it has to stand below it. `execute` uses hanger 4 for a
 * name that is not listed here.
 */
const arrangements: Record<string, Arrangement> = {
  [qzOrgChartLayout.BRANCH_OPT_LINEAR]: linear,
  [qzOrgChartLayout.BRANCH_OPT_HANGER2]: hanger(2),
  [qzOrgChartLayout.BRANCH_OPT_HANGER4]: hanger(4),
  [qzOrgChartLayout.BRANCH_OPT_FISHBONE1]: fishbone(1),
  [qzOrgChartLayout.BRANCH_OPT_FISHBONE2]: fishbone(2),
  [qzOrgChartLayout.BRANCH_OPT_1COLUMN_L]: column('left'),
  [qzOrgChartLayout.BRANCH_OPT_1COLUMN_R]: column('right'),
  [qzOrgChartLayout.BRANCH_OPT_SMART]: smart,
};
