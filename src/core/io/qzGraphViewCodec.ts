/*
 * Writes one element for the view with its scale and graph bounds, then nests an element for each
 * shown cell below the current root, or below the model's root if none is set. The recursion
 * follows the cell tree, so children stand inside their parent's element, after its style. The
 * starting root itself gets no element.
 */
import type { qzCell } from '../model/qzCell';
import { qzGraphView } from '../view/qzGraphView';
import { qzStyleRegistry } from '../view/qzStyleRegistry';
import type { qzCodec } from './qzCodec';
import { qzObjectCodec } from './qzObjectCodec';

/**
 * What a view shows, for programs that draw it without the rules of this one: every cell with its place on the
 * screen, the route of an edge and the resolved style. It can not be read back.
 */
export class qzGraphViewCodec extends qzObjectCodec {
  constructor() {
    // The prototype is enough as template, since registration needs only its constructor and
    // encode compares no fields with it.
    super(qzGraphView.prototype, [], [], {}, 'qzGraphView');
  }

  override encode(enc: qzCodec, view: qzGraphView): Element {
    const node = enc.document.createElement(this.getName());
    const { x, y, width, height } = view.getGraphBounds();
    this.setAttributes(enc, node, { scale: view.scale, x, y, width, height });
    const root = view.currentRoot ?? view.graph.model.getRoot();
    if (root) this.encodeChildren(enc, view, root, node);
    return node;
  }

  private encodeChildren(enc: qzCodec, view: qzGraphView, parent: qzCell, node: Element): void {
    for (const cell of parent.children ?? []) {
      const state = view.getState(cell);
      // A cell without a state is left out together with all its descendants.
      if (!state) continue;
      const child = node.appendChild(enc.document.createElement(cell.isEdge() ? 'edge' : 'vertex'));
      const { x, y, width, height } = state;
      // Null or undefined values leave their attribute out; a route through (10, 20) and (30, 20)
      // gives points="10,20 30,20".
      this.setAttributes(enc, child, {
        id: cell.getId(),
        x,
        y,
        width,
        height,
        points: state.absolutePoints?.map(point => `${point.x},${point.y}`).join(' '),
        label: view.graph.getLabel(cell),
      });
      const style = child.appendChild(enc.document.createElement('style'));
      for (const [key, value] of Object.entries(state.style)) {
        const entry = style.appendChild(enc.document.createElement('add'));
        this.setAttributes(enc, entry, {
          as: key,
          value: typeof value === 'function' ? qzStyleRegistry.getName(value) : value,
        });
      }
      this.encodeChildren(enc, view, cell, child);
    }
  }

  private setAttributes(enc: qzCodec, node: Element, attributes: Record<string, any>): void {
    for (const [name, value] of Object.entries(attributes)) enc.setAttribute(node, name, value);
  }

  override decode(): null {
    return null;
  }
}
