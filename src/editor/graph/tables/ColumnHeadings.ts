import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { isAttached } from '../arranging/lanes';
import type { Graph } from '../Graph';

/** What belongs to a cell and not to the heading in it. */
const ownKeys = ['rowspan', 'colspan', qzConstants.STYLE_SWIMLANE_FILLCOLOR];

interface Heading {
  value: any;
  style: string | null;
}

/**
 * The headings of the columns in a swimlane table are titles of the cells in its first row. They stay at the top while
 * rows come and go: made before the change, and asked to `update` them after it.
 */
export class ColumnHeadings {
  private readonly headings: Heading[] = [];
  private readonly row: qzCell | undefined;
  private readonly depth: number = 0;

  constructor(
    private readonly graph: Graph,
    private readonly table: qzCell,
  ) {
    const [first, ...others] = this.getRows();
    if (!first || others.some(row => this.getDepth(row) > 0)) return;
    this.row = first;
    this.depth = this.getDepth(first);
    this.headings = this.getCells(first).map(cell => ({ value: cell.getValue(), style: cell.getStyle() }));
  }

  private getRows(): qzCell[] {
    return this.graph.model.getChildCells(this.table, true);
  }

  private getCells(row: qzCell): qzCell[] {
    return this.graph.model.getChildCells(row, true);
  }

  private getDepth(row: qzCell): number {
    return Math.max(0, ...this.getCells(row).map(cell => this.graph.getActualStartSize(cell, true).y));
  }

  /** Gives a cell another heading, or none, and leaves it everything else. */
  private setHeading(cell: qzCell, { value, style }: Heading): void {
    const { model } = this.graph;
    const own = this.graph.getCellStyle(cell, false);
    model.setStyle(
      cell,
      ownKeys.reduce((text, key) => qzUtils.setStyle(text, key, own[key] ?? null), style),
    );
    model.setValue(cell, value);
  }

  /** Makes room for headings in a row, or takes it away, while what lies below them stays there. */
  private moveContents(row: qzCell, distance: number): void {
    const { graph } = this;
    graph.resizeTablePart(row, 0, distance);
    graph.resizeTablePart(this.table, 0, distance);
    for (const child of this.getCells(row).flatMap(cell => cell.children ?? [])) {
      if (!isAttached(child)) graph.translateCell(child, 0, distance);
    }
  }

  /** Takes the headings out of a row that isn't the first one, or no longer. */
  private removeHeadings(row: qzCell, replacements: Heading[]): void {
    this.getCells(row).forEach((cell, i) => {
      const { value, style } = replacements[i] ?? { value: '', style: cell.getStyle() };
      this.setHeading(cell, { value, style: qzUtils.setStyle(style, qzConstants.STYLE_STARTSIZE, 0) });
    });
    this.moveContents(row, -this.depth);
  }

  update(): void {
    const [first, ...others] = this.getRows();
    if (!first || this.depth === 0) return;
    const replaced: Heading[] = [];
    if (first !== this.row) {
      const hadHeadings = this.getDepth(first) > 0;
      this.getCells(first).forEach((cell, i) => {
        replaced.push({ value: cell.getValue(), style: cell.getStyle() });
        if (this.headings[i]) this.setHeading(cell, this.headings[i]);
      });
      if (!hadHeadings) this.moveContents(first, this.depth);
    }
    // New rows are copies of those beside them.
    for (const row of others) if (this.getDepth(row) > 0) this.removeHeadings(row, row === this.row ? replaced : []);
  }
}
