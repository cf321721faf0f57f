import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { hasSelection } from './conditions';
import { defineActions } from './defineActions';

/**
 * Selects several cells without a pointer, since Tab selects one alone: the command takes each of them in. They stay
 * together until the user does something with them or presses Escape.
 */
defineActions(({ ui, graph }) => {
  /** The last one comes first, since Tab goes on from there. */
  let collected: qzCell[] = [];
  const forget = (): void => {
    collected = [];
  };
  graph.addListener(qzEvent.ESCAPE, forget);
  graph.model.addListener(qzEvent.CHANGE, forget);

  return {
    addToSelection: {
      keys: 'Alt+Shift+M',
      isAvailable: hasSelection,
      run: () => {
        collected = [...new Set([...graph.getSelectionCells(), ...collected])];
        graph.setSelectionCells(collected);
        // Of the first one, the selection has nothing new to tell
        if (collected.length === 1) ui.announce(qzResources.get('selectedShapes', [1]));
      },
    },
  };
});
