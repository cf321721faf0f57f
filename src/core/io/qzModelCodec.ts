import { qzCell } from '../model/qzCell';
import { qzGraphModel } from '../model/qzGraphModel';
import { qzUtils } from '../util/qzUtils';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

/** Layers and plain containers, unlike what is drawn. */
const isStructure = (cell: qzCell): boolean => !cell.isVertex() && !cell.isEdge();

/** Adds a cell and everything below it to the set. */
const collect = (top: qzCell, cells: Set<qzCell>): void => {
  const rest = [top];
  for (let cell = rest.pop(); cell !== undefined; cell = rest.pop()) {
    if (cells.has(cell)) continue;
    cells.add(cell);
    if (cell.children) rest.push(...cell.children);
  }
};

/**
 * Makes one sound tree of the cells of a document and returns its root, the first cell that names no parent. No cell
 * gets lost: those without a parent, with an unknown one or in a circle of parents go to the first layer.
 */
const createTree = (cells: qzCell[], top: Set<qzCell>): qzCell => {
  const root = cells.find(cell => top.has(cell) && isStructure(cell)) ?? new qzCell();
  const reached = new Set<qzCell>();
  collect(root, reached);

  const adopt = (parent: qzCell, cell: qzCell): void => {
    if (reached.has(cell)) return;
    parent.insert(cell);
    collect(cell, reached);
  };
  // What isn't drawn itself can only have been a layer
  for (const cell of cells) if (cell.parent === null && isStructure(cell)) adopt(root, cell);
  const lost = cells.filter(cell => !reached.has(cell));
  if (lost.length > 0) {
    const layer = root.children?.find(isStructure) ?? root.insert(new qzCell());
    for (const cell of lost) adopt(layer, cell);
  }

  // Ends at the edge itself or at something that is no cell of this model stay loose
  for (const cell of cells) {
    for (const isSource of [true, false]) {
      const terminal = cell.getTerminal(isSource);
      if (terminal && (terminal === cell || !reached.has(terminal))) cell.removeFromTerminal(isSource);
    }
  }
  return root;
};

/** A model: an element "root" with the cells side by side, each naming its parent. */
export class qzModelCodec extends qzObjectCodec {
  constructor() {
    super(new qzGraphModel(), [], [], {}, 'qzGraphModel');
  }

  override encode(enc: qzCodec, obj: qzGraphModel): Element {
    const node = enc.document.createElement(this.getName());
    const root = node.appendChild(enc.document.createElement('root'));
    enc.encodeCell(obj.getRoot()!, root);
    return node;
  }

  /** Nothing changes in the given model when the reading fails. */
  override decode(dec: qzCodec, node: Element, into?: qzGraphModel): qzGraphModel {
    const element = qzUtils.getChildNodes(node).find(child => child.nodeName === 'root');
    if (element === undefined) return into ?? new qzGraphModel();

    const top = new Set<qzCell>();
    const cells = qzUtils.getChildNodes(element).map(child => {
      const cell = dec.decodeCell(child)!;
      if (!dec.getCellElement(child)?.hasAttribute('parent')) top.add(cell);
      return cell;
    });
    const root = cells.length > 0 ? createTree(cells, top) : null;
    if (into === undefined || into === null) return new qzGraphModel(root);
    into.setRoot(root ?? into.createRoot());
    return into;
  }
}
