import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import { getPaintedText, setPaintedText } from '../../shapes/paintedTexts';
import type { Match, Query } from './createQuery';
import { LabelText } from './LabelText';

/** A cell that matches, and where in its label. A match in a property has no place. */
export interface Found {
  cell: qzCell;
  match: Match | null;
}

interface Replacements {
  count: number;
  /** The length of the text at the end of the label that wasn't searched, since there were enough matches before it. */
  rest: number;
  /** How many matches stay: those in locked shapes, and in properties that the label shows. */
  kept: number;
}

/** Finds a text in the labels of a graph's cells, and replaces it there. */
export class CellSearch {
  constructor(
    private readonly query: Query,
    /** Cells also match by their properties. */
    private readonly withProperties: boolean,
  ) {}

  /** The label of a cell as it is searched. */
  getText(graph: Graph, cell: qzCell): string {
    const painted = getPaintedText(graph, cell);
    return (painted === null ? this.readLabel(graph, cell, graph.getLabel(cell)) : new LabelText(painted, false)).text;
  }

  /** What users have written in a cell, with its markup. */
  getSource(graph: Graph, cell: qzCell): string {
    return getPaintedText(graph, cell) ?? graph.convertValueToString(cell);
  }

  /** The next match in the label of a cell. */
  findInCell(graph: Graph, cell: qzCell, from = 0): Found | null {
    const match = this.query(this.getText(graph, cell), from);
    return match && { cell, match };
  }

  /** The first match behind a cell, or `isWrapped`, when there is none, the first one of all. */
  findNext(graph: Graph, last: qzCell | null): { found: Found | null; isWrapped: boolean } {
    const { model } = graph;
    let first: Found | null = null;
    let isBehind = last === null;
    for (const cell of model.getDescendants(model.getRoot())) {
      const found: Found | null = isBehind || !first ? this.test(graph, cell) : null;
      if (found && isBehind) return { found, isWrapped: false };
      first ??= found;
      isBehind ||= cell === last;
    }
    return { found: first, isWrapped: true };
  }

  /** Shapes and lines that are shown. */
  private isSearched({ model, view }: Graph, cell: qzCell): boolean {
    return cell.value != null && (model.isVertex(cell) || model.isEdge(cell)) && !!view.getState(cell);
  }

  /** The first match that isn't shown. */
  findHidden(graph: Graph): Found | null {
    const { model, view } = graph;
    const cells = model.getDescendants(model.getRoot()).filter(cell => cell.value != null && !view.getState(cell));
    for (const cell of cells) {
      const found = cell.vertex || cell.edge ? this.match(graph, cell) : null;
      if (found) return found;
    }
    return null;
  }

  /** Whether so many cells match, be they shown or not. */
  hasMatches(graph: Graph, count = 1): boolean {
    const { model } = graph;
    let left = count;
    return model
      .getDescendants(model.getRoot())
      .some(cell => cell.value != null && this.match(graph, cell) !== null && --left === 0);
  }

  private test(graph: Graph, cell: qzCell): Found | null {
    return this.isSearched(graph, cell) ? this.match(graph, cell) : null;
  }

  private match(graph: Graph, cell: qzCell): Found | null {
    return this.findInCell(graph, cell) ?? (this.withProperties && this.testMeta(cell) ? { cell, match: null } : null);
  }

  private testMeta({ value }: qzCell): boolean {
    if (!qzUtils.isNode(value)) return false;
    return [...value.attributes].some(
      ({ name, value: text }) => name !== 'label' && this.query(new LabelText(text, false).text) !== null,
    );
  }

  private readLabel(graph: Graph, cell: qzCell, label: string): LabelText {
    return new LabelText(label, graph.isMarkupLabel(cell));
  }

  /** How many matches the label shows. Those that come from properties are not in the text that users write. */
  private countShown(graph: Graph, cell: qzCell): number {
    const text = this.getText(graph, cell);
    let count = 0;
    for (let match = this.query(text, 0); match && match[0] < match[1]; match = this.query(text, match[1])) count++;
    return count;
  }

  /**
   * Replaces matches in the label of a cell, from `from` on and at most `count`. What stands for a property in the
   * label stays.
   */
  replaceInLabel(
    graph: Graph,
    cell: qzCell,
    replacement: string,
    from = 0,
    count = Number.POSITIVE_INFINITY,
  ): Replacements {
    if (!this.isSearched(graph, cell)) return { count: 0, rest: 0, kept: 0 };
    if (!graph.isCellEditable(cell)) return { count: 0, rest: 0, kept: this.countShown(graph, cell) };
    const source = this.getSource(graph, cell);
    const isPainted = getPaintedText(graph, cell) !== null;
    const label = isPainted ? new LabelText(source, false) : this.readLabel(graph, cell, source);
    const placeholders: Match[] =
      !isPainted && graph.isReplacePlaceholders(cell)
        ? [...label.text.matchAll(graph.placeholderPattern)].map(({ 0: text, index }) => [index, index + text.length])
        : [];

    const matches: Match[] = [];
    // Positions are those of the label that is shown.
    let position = isPainted || source === graph.getLabel(cell) ? from : 0;
    while (matches.length < count) {
      const match = this.query(label.text, position);
      if (!match || match[0] === match[1]) break;
      const hit = placeholders.find(([start, end]) => start < match[1] && match[0] < end);
      if (!hit) matches.push(match);
      position = Math.max(match[1], hit?.[1] ?? 0);
    }
    const rest = matches.length < count ? 0 : label.text.length - position;
    const kept = rest === 0 && placeholders.length > 0 ? this.countShown(graph, cell) - matches.length : 0;
    // From the end, so that the places of the others stay right.
    const replaced = matches.reverse().filter(([start, end]) => label.replace(start, end, replacement)).length;
    if (replaced > 0 && isPainted) setPaintedText(graph, cell, label.getLabel());
    else if (replaced > 0) graph.labelChanged(cell, label.getLabel());
    return { count: replaced, rest, kept: Math.max(0, kept) };
  }
}
