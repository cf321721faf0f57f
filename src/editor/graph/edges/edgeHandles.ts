/*
 * Gives the end handles of edges pictures that show how each end is attached. Default pictures are
 * set on the handler classes, and the wrapped createHandleShape asks getEndImage for one whenever
 * it makes the handle of an end. Importing the module is enough to put this in place.
 */
import { defaults, wrap } from '../../../core/compose';
import { HandlePicture } from '../../../core/handler/HandlePicture';
import { qzConstraintHandler } from '../../../core/handler/qzConstraintHandler';
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import { icons } from '../../../core/util/look';
import type { qzImage } from '../../../core/util/qzImage';

/** Pictures for handles at the ends of edges; those of the target end begin with "end". */
interface EndImages {
  endHandleImage: qzImage | null;
  terminalHandleImage: qzImage | null;
  endTerminalHandleImage: qzImage | null;
  fixedHandleImage: qzImage | null;
  endFixedHandleImage: qzImage | null;
}

declare module '../../../core/handler/qzEdgeHandler/qzEdgeHandler' {
  interface qzEdgeHandler extends EndImages {}
}
defaults(qzEdgeHandler, {
  endHandleImage: icons.handle,
  terminalHandleImage: icons.connectedEnd,
  endTerminalHandleImage: icons.connectedEnd,
  fixedHandleImage: icons.fixedEnd,
  endFixedHandleImage: icons.fixedEnd,
});

defaults(qzConstraintHandler, { pointImage: icons.connectionPoint });

/** The picture tells whether the end hangs loose, floats on a shape or is pinned to one of its points. */
const getEndImage = (handler: qzEdgeHandler, isTarget: boolean): qzImage | null => {
  const { graph, state } = handler;
  // The view asks for "is source", hence the negation here and in the calls below.
  const terminal = state.getVisibleTerminalState(!isTarget);
  if (!terminal) return isTarget ? handler.endHandleImage : handler.handleImage;
  const constraint = graph.getConnectionConstraint(state, terminal, !isTarget);
  // A constraint without a point, or one that yields no place on the shape, counts as floating.
  const isPinned = constraint?.point != null && graph.getConnectionPoint(terminal, constraint) !== null;
  if (isPinned) return isTarget ? handler.endFixedHandleImage : handler.fixedHandleImage;
  return isTarget ? handler.endTerminalHandleImage : handler.terminalHandleImage;
};

wrap(
  qzEdgeHandler.prototype,
  'createHandleShape',
  previous =>
    function (index, virtual, target) {
      // Index 0 is the source end. Bends in between get null and, like ends whose picture is null,
      // keep the handle of the previous method.
      const image = index === 0 || target ? getEndImage(this, target === true) : null;
      return image ? new HandlePicture(image) : previous.call(this, index, virtual, target);
    },
);
