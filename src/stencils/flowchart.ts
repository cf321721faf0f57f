/*
 * Draws a document sheet on top of an actor base class and registers it. The stored wave size is a
 * share of the height.
 */
import { qzActor } from '../core/shape/qzActor';
import { clamp, drawnShape, fillAndStroke, registerFamily } from '../editor/shapes/drawing';

/** A sheet with round upper corners and a wave below. */
export class qzShapeFlowchartDocument2 extends drawnShape(
  {
    defaults: { size: 0.5 },
    // With h = 100 and size 0.5, d is 50: the sides end at 75 and the wave swings between about 52
    // and 98, inside the shape.
    lengths: ({ size }, _w, h) => ({ d: h * clamp(size, 0, 1) }),
    paint: [
      fillAndStroke(`M(w − 5, 0) A(5, 5, 0, 0, 1 → w, 5) L(w, h − d/2)
        Q(0.75w, h − 1.4d, 0.5w, h − d/2) Q(0.25w, h + 0.4d, 0, h − d/2) L(0, 5) A(5, 5, 0, 0, 1 → 5, 0) Z`),
    ],
    points: '(0.25, 0) (0.5, 0) (0.75, 0) (0, 0.25) (0, 0.5) (0, 0.75) (1, 0.25) (1, 0.5) (1, 0.75)',
    handles: [{ at: '(0.75w, h − d)', set: { size: ({ y, h }) => clamp((h - y) / h, 0, 1) }, isExact: true }],
    properties: { size: { dispName: 'Wave Size', min: 0, max: 1, defVal: 0.25 } },
  },
  qzActor,
) {}

registerFamily('qzgraph.flowchart', { document2: qzShapeFlowchartDocument2 });
