import { extend, feature } from '../../../core/compose';
import { qzConnector } from '../../../core/shape/qzConnector';
import { qzImageShape } from '../../../core/shape/qzImageShape';
import { qzRectangleShape } from '../../../core/shape/qzRectangleShape';
import type { qzShape } from '../../../core/shape/qzShape';
import { qzSwimlane } from '../../../core/shape/qzSwimlane';
import type { qzCellState } from '../../../core/view/qzCellState';
import { isSameButForLook } from '../../../core/view/styleDifferences';
import { Graph } from '../Graph';

/** Edges that are drawn as an area. */
const filledEdges = ['arrow', 'wire', 'filledEdge', 'flexArrow', 'qzgraph.arrows2.wedgeArrow'];

/** The shape of a cell, for those who only ask of what kind it is: cells out of sight aren't painted for it. */
export const getKnownShape = (state: qzCellState): qzShape | null => {
  const { paintedShape, style, isBare, view } = state;
  if (!isBare) return state.shape;
  const isKnown = paintedShape?.style && isSameButForLook(paintedShape.style, style);
  return isKnown ? paintedShape : view.graph.cellRenderer.createShape(state);
};

/** Which settings make a difference for a cell as it is drawn: the format panel offers those. */
const stateTests = feature<Graph>()({
  isFillState(state: qzCellState): boolean {
    const { style, cell } = state;
    const isArea = this.model.isVertex(cell) || filledEdges.includes(style['shape']);
    return !this.isSpecialColor(style['fillColor']) && Number(style['lineShape']) !== 1 && isArea;
  },

  isGradientState(state: qzCellState): boolean {
    return this.isFillState(state) && !this.isSpecialColor(state.style['gradientColor']);
  },

  /** Pictures have a border of their own instead of lines. */
  isStrokeState({ style }: qzCellState): boolean {
    return !this.isSpecialColor(style['strokeColor']) && style['shape'] !== 'image';
  },

  isShadowState(state: qzCellState): boolean {
    return getKnownShape(state) !== null;
  },

  isRoundedState(state: qzCellState): boolean {
    const shape = getKnownShape(state);
    return shape instanceof qzConnector || shape?.isRoundable() === true;
  },

  isGlassState(state: qzCellState): boolean {
    const shape = getKnownShape(state);
    const isBox = shape instanceof qzRectangleShape || shape instanceof qzSwimlane;
    return isBox && !(shape instanceof qzImageShape);
  },

  isImageState(state: qzCellState): boolean {
    return state.style['shape'] === 'image' || this.getImage(state) !== null;
  },

  isLineJumpState(state: qzCellState): boolean {
    return getKnownShape(state) instanceof qzConnector && Number(state.style['curved']) !== 1;
  },

  isAutoSizeState({ cell }: qzCellState): boolean {
    return this.isAutoSizeCell(cell);
  },
});

type StateTests = typeof stateTests;
declare module '../Graph' {
  interface Graph extends StateTests {}
}
extend(Graph, stateTests);
