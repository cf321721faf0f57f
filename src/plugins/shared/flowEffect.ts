import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import type { qzShape } from '../../core/shape/qzShape';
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
    @media not (prefers-reduced-motion: reduce) {
      @keyframes ${FLOWING} { to { stroke-dashoffset: -16; } }
    }`;
  document.head.append(style);
}

/** The lines that flow: they are drawn anew when the edge changes its place, size or look. */
const flowing = new WeakSet<qzShape>();

function updateLine(shape: qzShape): void {
  const line = shape.getFlowAnimationPath();
  const hasOwnDashes = Number(shape.style?.['dashed']) === 1;
  if (flowing.has(shape)) {
    line?.setAttribute('class', FLOWING);
    if (!hasOwnDashes) line?.setAttribute('stroke-dasharray', DASHES);
  } else {
    line?.removeAttribute('class');
    if (!hasOwnDashes) line?.removeAttribute('stroke-dasharray');
  }
}

function start(shape: qzShape): void {
  flowing.add(shape);
  updateLine(shape);
  if (Object.hasOwn(shape, 'afterPaint')) return;
  wrap(shape, 'afterPaint', previous => canvas => {
    previous.call(shape, canvas);
    if (flowing.has(shape)) updateLine(shape);
  });
}

/** Lets edges flow or stand still. It is how they are shown just now, not a change of the diagram. */
export function toggleFlowAnim(graph: Graph, cells: qzCell[], status: FlowStatus = 'toggle'): void {
  for (const cell of cells) {
    const shape = graph.model.isEdge(cell) ? graph.view.getState(cell)?.shape : null;
    if (!shape) continue;
    const isFlowing = flowing.has(shape);
    if (isFlowing && status !== 'start') {
      flowing.delete(shape);
      updateLine(shape);
    } else if (!isFlowing && status !== 'stop') {
      start(shape);
    }
  }
}
