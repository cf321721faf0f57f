import type { qzShape } from '../shape/qzShape';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import type { qzCellState } from '../view/qzCellState';
import { HandlePicture } from './HandlePicture';

/** Handles are small, so as not to hide the shape, and can be grabbed a little beside them. */
const PRESS_ROOM = 2;

/**
 * Puts a handle of a cell above the diagram, with the others of its kind. Pointer events on it reach the graph as
 * events on the cell.
 */
export const showHandle = (shape: qzShape, state: qzCellState, cursor: string | null, kind: string): void => {
  if (shape instanceof HandlePicture) {
    shape.shapePointerEvents = true;
    shape.pressRoom = PRESS_ROOM;
  }
  const { view } = state;
  const { graph } = view;
  // A label that lies in the page beside the drawing would cover handles in the drawing.
  const covered = shape.isHtmlAllowed() && graph.container !== null && state.text?.node?.parentNode === graph.container;
  if (covered) {
    shape.bounds!.width -= 1;
    shape.bounds!.height -= 1;
    shape.dialect = qzConstants.DIALECT_STRICTHTML;
    shape.init(graph.container!);
  } else {
    const isSvg = graph.dialect === qzConstants.DIALECT_SVG;
    shape.dialect = isSvg ? qzConstants.DIALECT_SVG : qzConstants.DIALECT_MIXEDHTML;
    shape.init(view.getTargetPane(kind));
  }
  shape.node.setAttribute('class', 'qzHandle');
  qzEvent.redirectMouseEvents(shape.node, graph, state);
  if (cursor !== null && graph.isEnabled()) shape.setCursor(cursor);
};
