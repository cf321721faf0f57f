import { defaults } from '../compose';
import { clone } from '../util/utils/clone';
import type { qzCellOverlay } from '../view/qzCellOverlay';
import type { qzGeometry } from './qzGeometry';

/** Fields that tie a cell to its place in a diagram. A copy starts without them. */
const TIES = ['id', 'value', 'parent', 'source', 'target', 'children', 'edges', 'overlays'];

const isElement = (value: any): value is Element => value != null && value.nodeType === 1;

/**
 * A node of the diagram tree: the invisible root, a layer, a vertex or an edge.
 *
 * The operations here keep parents, children, terminals and edges in step, but announce and record nothing.
 * Cells of a diagram are changed through its model.
 */
export class qzCell {
  id: string | null = null;
  /** The label, or an XML element whose attributes hold the label and the properties of the cell. */
  value: any;
  geometry: qzGeometry | null;
  style: string | null;
  vertex = false;
  edge = false;
  connectable!: boolean;
  visible!: boolean;
  collapsed!: boolean;
  parent: qzCell | null = null;
  source: qzCell | null = null;
  target: qzCell | null = null;
  /** From back to front. */
  children!: qzCell[] | null;
  /** The edges that end here, each once. */
  edges: qzCell[] | null = null;
  /** Icons on top of the cell, for as long as the program runs: never written to files. */
  overlays!: qzCellOverlay[] | null;

  constructor(value?: any, geometry?: qzGeometry | null, style?: string | null) {
    this.value = value ?? null;
    this.geometry = geometry ?? null;
    this.style = style ?? null;
  }

  getId(): string | null {
    return this.id;
  }

  setId(id: string | null): void {
    this.id = id;
  }

  getValue(): any {
    return this.value;
  }

  setValue(value: any): void {
    this.value = value;
  }

  getGeometry(): qzGeometry | null {
    return this.geometry;
  }

  setGeometry(geometry: qzGeometry | null): void {
    this.geometry = geometry;
  }

  getStyle(): string | null {
    return this.style;
  }

  setStyle(style: string | null): void {
    this.style = style;
  }

  isVertex(): boolean {
    return this.vertex;
  }

  setVertex(vertex: boolean): void {
    this.vertex = vertex;
  }

  isEdge(): boolean {
    return this.edge;
  }

  isConnectable(): boolean {
    return this.connectable;
  }

  setConnectable(connectable: boolean): void {
    this.connectable = connectable;
  }

  isVisible(): boolean {
    return this.visible;
  }

  setVisible(visible: boolean): void {
    this.visible = visible;
  }

  isCollapsed(): boolean {
    return this.collapsed;
  }

  setCollapsed(collapsed: boolean): void {
    this.collapsed = collapsed;
  }

  getParent(): qzCell | null {
    return this.parent;
  }

  setParent(parent: qzCell | null): void {
    this.parent = parent;
  }

  getTerminal(isSource: boolean): qzCell | null {
    return isSource ? this.source : this.target;
  }

  /** Only sets the end of this edge; `insertEdge` of the terminal keeps both sides in step. */
  setTerminal(terminal: qzCell | null, isSource: boolean): qzCell | null {
    if (isSource) this.source = terminal;
    else this.target = terminal;
    return terminal;
  }

  getChildCount(): number {
    return this.children?.length ?? 0;
  }

  getIndex(child: qzCell): number {
    return this.children?.indexOf(child) ?? -1;
  }

  getChildAt(index: number): qzCell | null {
    return this.children?.[index] ?? null;
  }

  /** Takes the child from its previous parent and puts it at the index that it shall have, by default in front. */
  insert(child: qzCell, index?: number | null): qzCell {
    child.removeFromParent();
    child.setParent(this);
    this.children ??= [];
    this.children.splice(index ?? this.children.length, 0, child);
    return child;
  }

  remove(index: number): qzCell | null {
    const child = this.getChildAt(index);
    if (child !== null) {
      this.children!.splice(index, 1);
      child.setParent(null);
    }
    return child;
  }

  removeFromParent(): void {
    this.parent?.remove(this.parent.getIndex(this));
  }

  getEdgeCount(): number {
    return this.edges?.length ?? 0;
  }

  getEdgeIndex(edge: qzCell): number {
    return this.edges?.indexOf(edge) ?? -1;
  }

  getEdgeAt(index: number): qzCell | null {
    return this.edges?.[index] ?? null;
  }

  /** Connects an end of the edge to this cell: the source when the edge is outgoing. */
  insertEdge(edge: qzCell, isOutgoing: boolean): qzCell {
    edge.removeFromTerminal(isOutgoing);
    edge.setTerminal(this, isOutgoing);
    this.edges ??= [];
    if (!this.edges.includes(edge)) this.edges.push(edge);
    return edge;
  }

  /** Disconnects an end of the edge. A loop stays listed until both of its ends are gone. */
  removeEdge(edge: qzCell, isOutgoing: boolean): qzCell {
    edge.setTerminal(null, isOutgoing);
    const index = edge.getTerminal(!isOutgoing) === this ? -1 : this.getEdgeIndex(edge);
    if (index >= 0) this.edges!.splice(index, 1);
    return edge;
  }

  removeFromTerminal(isSource: boolean): void {
    this.getTerminal(isSource)?.removeEdge(this, isSource);
  }

  hasAttribute(name: string): boolean {
    return isElement(this.value) && this.value.hasAttribute(name);
  }

  getAttribute(name: string, defaultValue: any = null): any {
    return this.hasAttribute(name) ? this.value.getAttribute(name) : defaultValue;
  }

  /** Needs an element as the value. */
  setAttribute(name: string, value: string): void {
    if (isElement(this.value)) this.value.setAttribute(name, value);
  }

  /** A copy with its own value and geometry that belongs to no diagram yet. */
  clone(): this {
    const copy = clone(this, TIES);
    copy.setValue(this.cloneValue());
    return copy;
  }

  /** An independent copy of the value, or of this cell's own one. */
  cloneValue(value: any = this.getValue()): any {
    if (value === null || typeof value !== 'object') return value;
    return typeof value.clone === 'function' ? value.clone() : clone(value);
  }
}

// What few cells have otherwise
defaults(qzCell, { connectable: true, visible: true, collapsed: false, children: null, overlays: null });
