import type { qzCell } from '../../core/model/qzCell';
import type { Graph } from '../../editor/graph';

/** The class of lines that flow: a pattern of dashes runs along them. */
const FLOWING = 'qzEdgeFlow';
const DASHES = '8';

export type FlowStatus = 'start' | 'stop' | 'toggle';

/** Called once for each page that shows flowing lines. */
export function addFlowStyle(): void {
  if (document.getElementById(FLOWING)) return;
  const style = document.createElement('style');
  style.id = FLOWING;
  style.textContent = `
    .${FLOWING} { animation: ${FLOWING} 0.5s linear infinite; }
    @keyframes ${FLOWING} { to { stroke-dashoffset: -16; } }`;
  document.head.append(style);
}

/** The visible line of an edge. The first path of its drawing is the wider one that takes clicks. */
function getLine(graph: Graph, cell: qzCell): SVGPathElement | null {
  const node = graph.model.isEdge(cell) ? graph.view.getState(cell)?.shape?.node : null;
  return node?.querySelectorAll('path')[1] ?? null;
}

/** Lets edges flow or stand still. It is how they are shown just now, not a change of the diagram. */
export function toggleFlowAnim(graph: Graph, cells: qzCell[], status: FlowStatus = 'toggle'): void {
  for (const cell of cells) {
    const line = getLine(graph, cell);
    if (!line) continue;
    const isFlowing = line.getAttribute('class') === FLOWING;
    const hasOwnDashes = Number(graph.getCurrentCellStyle(cell)['dashed']) === 1;
    if (status === 'stop' || (status === 'toggle' && isFlowing)) {
      line.removeAttribute('class');
      if (!hasOwnDashes) line.removeAttribute('stroke-dasharray');
    } else if (status === 'start' || status === 'toggle') {
      line.setAttribute('class', FLOWING);
      if (!hasOwnDashes) line.setAttribute('stroke-dasharray', DASHES);
    }
  }
}
