/*
 * Clones the drawn nodes of cells into a translucent pane, shifts that pane as a whole, and
 * removes it at the end.
 */
import type { qzCell } from '../../model/qzCell';
import type { qzCellState } from '../../view/qzCellState';
import type { qzGraph } from '../../view/qzGraph';

/** Shows copies of cells while these stay where they are. */
export class CopyPreview {
  private graph: qzGraph;
  private pane: SVGGElement;

  constructor(graph: qzGraph, states: Map<qzCell, qzCellState>) {
    // Must come before the nodes are collected, since shapes out of sight may not be painted yet.
    graph.view.paintAll();
    const nodes = [...states.values()]
      .flatMap(state => [state.shape?.node, state.text?.node])
      .filter(node => node && graph.view.isInDrawing(node)) as Element[];
    this.graph = graph;
    this.pane = graph.view.createPaneAbove();
    this.pane.style.cssText = 'opacity:0.6;pointer-events:none';
    this.pane.append(...nodes.map(node => node.cloneNode(true)));
    // An attribute on a clone would override the value inherited from the pane.
    for (const element of this.pane.querySelectorAll('[pointer-events]')) element.removeAttribute('pointer-events');
  }

  move(dx: number, dy: number): void {
    const { scale } = this.graph.view;
    // At scale 2, a dx of 30 becomes 15.
    this.pane.setAttribute('transform', `translate(${dx / scale},${dy / scale})`);
  }

  destroy(): void {
    this.graph.view.removePaneAbove(this.pane);
  }
}
