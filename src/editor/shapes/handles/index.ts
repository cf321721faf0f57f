/*
 * Lets vertex and edge handlers show the handles that belong to a cell's shape. The registry
 * becomes a static of Graph, and both wrapped methods look there whenever a handler creates its
 * handles, so entries added later take effect as well.
 */
import { wrap } from '../../../core/compose';
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../../graph';
import { createHandle } from './createHandle';
import type { HandleFactory } from './families';
import { handleFactory } from './handleFactory';

const statics = { createHandle, handleFactory };
declare module '../../graph/Graph' {
  namespace Graph {
    let createHandle: (typeof statics)['createHandle'];
    /** The handles of shapes by the shapes' names; shape families add theirs. */
    let handleFactory: (typeof statics)['handleFactory'];
  }
}
Object.assign(Graph, statics);

/**
 * Only own keys count, so a shape called "constructor" doesn't yield an inherited function.
 */
const getFactory = (name: string): HandleFactory | null =>
  Object.hasOwn(Graph.handleFactory, name) ? Graph.handleFactory[name] : null;

/** The name of the shape in which a cell is drawn, which is a common one where its style names none that is known. */
const getShapeName = ({ style, view }: qzCellState, fallback: string): string => {
  const name = style[qzConstants.STYLE_SHAPE];
  const isKnown = view.graph.cellRenderer.getShape(name) !== null || qzStencilRegistry.getStencil(name) !== null;
  return isKnown ? name : fallback;
};

wrap(
  qzVertexHandler.prototype,
  'createCustomHandles',
  previous =>
    function () {
      const handles = previous.call(this);
      const { graph, state } = this;
      if (!graph.isCellRotatable(state.cell) || graph.isCellLocked(state.cell)) return handles;
      const { SHAPE_RECTANGLE, SHAPE_SWIMLANE } = qzConstants;
      const shape = getShapeName(state, SHAPE_RECTANGLE);
      // Swimlanes drawn as another shape keep their title handles; those drawn as a rectangle,
      // also for want of a known name, don't.
      const name = shape !== SHAPE_RECTANGLE && graph.isSwimlane(state.cell) ? SHAPE_SWIMLANE : shape;
      // Without an entry, a shape gets the rectangle's arc handle only if it can have round
      // corners.
      const factory = getFactory(name) ?? (state.shape?.isRoundable() ? getFactory(SHAPE_RECTANGLE) : null);
      const own = factory?.(state);
      return own ? [...(handles ?? []), ...own] : handles;
    },
);

wrap(
  qzEdgeHandler.prototype,
  'createCustomHandles',
  previous =>
    function () {
      const { state } = this;
      // Unlike on vertices, these replace the inherited handles, even when the list is empty.
      return getFactory(getShapeName(state, qzConstants.SHAPE_CONNECTOR))?.(state) ?? previous.call(this);
    },
);
