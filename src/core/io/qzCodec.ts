import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import { qzLog } from '../util/qzLog';
import { qzUtils } from '../util/qzUtils';
import './codecs';
import { qzCodecRegistry } from './qzCodecRegistry';
import type { qzObjectCodec } from './qzObjectCodec';

/**
 * Turns objects into XML elements and back. Each read or write takes a new codec, which knows by id what it has met.
 *
 * A cell names its parent and its terminals by id, and these may come later in the document. Then they are read
 * right away, but linked only when their own turn comes, so that siblings keep their order.
 */
export class qzCodec {
  /** New elements are made in it; readers pass the document of what they read. */
  document: Document;
  /** What was read or written, by id. */
  objects: Record<string, any> = Object.create(null);
  /** The elements of the document by id, collected when an id is first missed. */
  elements: Record<string, Element> | null = null;
  /** For the codecs of application changes: the window controller that the decoded changes act on. */
  ui: any;

  /** The cells that others referred to before their own turn came, by element. */
  private early = new Map<Element, qzCell>();
  /** The elements of early cells that have no content yet. */
  private unread = new Set<Element>();
  private reading = false;

  constructor(doc?: Document | null) {
    this.document = doc ?? qzUtils.createXmlDocument();
  }

  /** The object known under an id. Replace it on a codec to resolve references in a live model. */
  lookup(id: string): any {
    const element = this.elements?.[id];
    return (element && this.early.has(element) ? null : this.objects[id]) ?? null;
  }

  /** Resolves a reference: to what was read or is known, else to a cell that comes later in the document. */
  getObject(id: string): any {
    return this.objects[id] ?? this.lookup(id) ?? this.createEarly(id);
  }

  private createEarly(id: string): qzCell | null {
    const element = this.getElementById(id);
    if (element === null || this.getCellElement(element) === null) return null;
    // The cell's content is read later, not inside the reading of the referring cell: long chains would exhaust the
    // stack.
    const cell = this.getCellCodec(element).cloneTemplate();
    this.objects[id] = cell;
    this.early.set(element, cell);
    this.unread.add(element);
    return cell;
  }

  getElementById(id: string): Element | null {
    if (this.elements === null) {
      this.elements = Object.create(null);
      if (this.document.documentElement) this.addElement(this.document.documentElement);
    }
    return this.elements![id] ?? null;
  }

  addElement(node: Element): void {
    this.elements ??= Object.create(null) as Record<string, Element>;
    const rest = [node];
    for (let element = rest.pop(); element !== undefined; element = rest.pop()) {
      for (const child of qzUtils.getChildNodes(element)) rest.push(child);
      const id = element.getAttribute('id');
      if (!id) continue;
      if ((this.elements[id] ?? element) !== element) throw new Error(`${id}: Duplicate ID`);
      this.elements[id] = element;
    }
  }

  setAttribute(node: Element, name: string, value: any): void {
    if (value != null) node.setAttribute(name, String(value));
  }

  /** Replace it on a codec to leave objects out. */
  isObjectIgnored(_obj: any): boolean {
    return false;
  }

  encode(obj: any): Element | null {
    if (obj == null || this.isObjectIgnored(obj)) return null;
    if (typeof obj.nodeType === 'number') return qzUtils.importNode(this.document, obj, true);
    const codec = qzCodecRegistry.getCodec(obj.constructor);
    if (codec === null) {
      qzLog.warn(`qzCodec.encode: No codec for ${qzUtils.getFunctionName(obj.constructor)}`);
      return null;
    }
    if (obj.id != null) this.objects[obj.id] = obj;
    return codec.encode(this, obj);
  }

  /** Reads an element into the given object or a new one. */
  decode(node: Element | null | undefined, into?: any): any {
    if (node == null) return null;
    const codec = qzCodecRegistry.getCodec(node.nodeName);
    return codec === null ? null : this.read(codec, node, into);
  }

  /** The outermost read also reads the cells that are still without content. */
  private read(codec: qzObjectCodec, node: Element, into?: any): any {
    if (this.reading) return codec.decode(this, node, into);
    this.reading = true;
    try {
      const obj = codec.decode(this, node, into);
      // More may come while these are read
      for (const element of this.unread) this.getCellCodec(element).decode(this, element, this.early.get(element));
      return obj;
    } finally {
      this.unread.clear();
      this.reading = false;
    }
  }

  /** Appends the element of a cell and, side by side after it, those of its descendants. */
  encodeCell(cell: qzCell, node: Node, includeChildren = true): void {
    const rest = [cell];
    for (let next = rest.pop(); next !== undefined; next = rest.pop()) {
      const element = this.encode(next);
      if (element !== null) node.appendChild(element);
      if (includeChildren) for (const child of next.children?.toReversed() ?? []) rest.push(child);
    }
  }

  isCellCodec(codec: qzObjectCodec | null): codec is qzObjectCodec {
    return codec?.isCellCodec() ?? false;
  }

  /** The element that a cell codec reads: the given one, or the first in it when that wraps the cell. */
  getCellElement(node: Element): Element | null {
    const isCell = (element: Element) => this.isCellCodec(qzCodecRegistry.getCodec(element.nodeName));
    return isCell(node) ? node : (qzUtils.getChildNodes(node).find(isCell) ?? null);
  }

  private getCellCodec(node: Element): qzObjectCodec {
    return qzCodecRegistry.getCodec(this.getCellElement(node)?.nodeName ?? 'qzCell')!;
  }

  /** Reads the element of a cell and, unless told otherwise, links the cell with its parent and its terminals. */
  decodeCell(node: Node | null | undefined, restoreStructures = true): qzCell | null {
    if (node?.nodeType !== qzConstants.NODETYPE_ELEMENT) return null;
    const element = node as Element;
    let cell = this.early.get(element);
    this.early.delete(element);
    if (cell === undefined || this.unread.delete(element)) {
      cell = this.read(this.getCellCodec(element), element, cell) as qzCell;
    }
    if (restoreStructures) this.insertIntoGraph(cell);
    return cell;
  }

  /** Links a cell with the parent and the terminals that its fields name. */
  insertIntoGraph(cell: qzCell): void {
    const parent = cell.parent;
    const source = cell.getTerminal(true);
    const target = cell.getTerminal(false);
    cell.setTerminal(null, false);
    cell.setTerminal(null, true);
    cell.parent = null;

    if (parent === cell) throw new Error(`${parent.id}: Self Reference`);
    parent?.insert(cell);
    source?.insertEdge(cell, true);
    target?.insertEdge(cell, false);
  }
}
