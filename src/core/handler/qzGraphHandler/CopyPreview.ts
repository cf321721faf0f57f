import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import type { qzCellState } from '../../view/qzCellState';
import type { qzGraph } from '../../view/qzGraph';

/** Shows copies of cells while these stay where they are. */
export class CopyPreview {
  private pane: SVGGElement;

  constructor(graph: qzGraph, states: Map<qzCell, qzCellState>) {
    const { drawPane, overlayPane } = graph.view;
    const nodes = [...states.values()]
      .flatMap(state => [state.shape?.node, state.text?.node])
      .filter(node => node?.parentNode === drawPane) as Element[];
    this.pane = document.createElementNS(qzConstants.NS_SVG, 'g') as SVGGElement;
    this.pane.style.cssText = 'opacity:0.6;pointer-events:none';
    this.pane.append(...nodes.map(node => node.cloneNode(true)));
    for (const element of this.pane.querySelectorAll('[pointer-events]')) element.removeAttribute('pointer-events');
    overlayPane?.before(this.pane);
  }

  move(dx: number, dy: number): void {
    this.pane.setAttribute('transform', `translate(${dx},${dy})`);
  }

  destroy(): void {
    this.pane.remove();
  }
}
