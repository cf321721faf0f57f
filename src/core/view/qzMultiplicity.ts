import type { qzCell } from '../model/qzCell';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from './qzGraph';

/** A rule for the connections of one kind of cell. Kinds are the names of the elements that cells have as values. */
export class qzMultiplicity {
  /** The rule is about the source of an edge, otherwise about its target. */
  source: boolean;
  type: string;
  /** Narrows the kind to values with this attribute, and to this value of it. */
  attr: string | null;
  value: string | null;
  min: number;
  /** "n" for no limit. */
  max: number | 'n';
  /** The kinds that the other end must have, or must not have. */
  validNeighbors: string[];
  validNeighborsAllowed: boolean;
  countError: string;
  typeError: string;

  constructor(
    source: boolean,
    type: string,
    attr: string | null,
    value: string | null,
    min: number | null,
    max: number | 'n' | null,
    validNeighbors: string[] | null,
    countError: string,
    typeError: string,
    validNeighborsAllowed = true,
  ) {
    this.source = source;
    this.type = type;
    this.attr = attr;
    this.value = value;
    this.min = min ?? 0;
    this.max = max ?? 'n';
    this.validNeighbors = validNeighbors ?? [];
    this.countError = countError;
    this.typeError = typeError;
    this.validNeighborsAllowed = validNeighborsAllowed;
  }

  /**
   * What forbids one more edge between the terminals, null for nothing. The counts are those of the connections
   * that exist without it.
   */
  check(
    graph: qzGraph,
    source: qzCell | null,
    target: qzCell | null,
    outgoing: number,
    incoming: number,
  ): string | null {
    const [terminal, neighbor] = this.source ? [source, target] : [target, source];
    if (!this.appliesTo(graph, terminal)) return null;
    const errors: string[] = [];
    if (this.max !== 'n' && (this.source ? outgoing : incoming) >= this.max) errors.push(this.countError);
    if (this.validNeighbors.length > 0 && !this.isValidNeighbor(graph, neighbor)) errors.push(this.typeError);
    return errors.length > 0 ? errors.join('\n') : null;
  }

  /** What is wrong with the number of connections that a cell has, null for nothing. */
  checkCount(graph: qzGraph, cell: qzCell, outgoing: number, incoming: number): string | null {
    if (!this.appliesTo(graph, cell)) return null;
    const count = this.source ? outgoing : incoming;
    return count < this.min || (this.max !== 'n' && count > this.max) ? this.countError : null;
  }

  private appliesTo(graph: qzGraph, terminal: qzCell | null): boolean {
    const value = graph.getModel().getValue(terminal);
    if (!qzUtils.isNode(value, this.type)) return false;
    return (
      !this.attr ||
      (value.hasAttribute(this.attr) && (this.value ?? value.getAttribute(this.attr)) === value.getAttribute(this.attr))
    );
  }

  private isValidNeighbor(graph: qzGraph, neighbor: qzCell | null): boolean {
    const value = graph.getModel().getValue(neighbor);
    return this.validNeighbors.some(type => qzUtils.isNode(value, type)) === this.validNeighborsAllowed;
  }
}
