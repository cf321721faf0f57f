import { qzEvent } from '../../../core/util/qzEvent';
import { HeldHandle } from '../HeldHandle';
import { hasCells } from './conditions';
import { defineActions } from './defineActions';

/** Leads to the handles that only a pointer could drag otherwise: the ends, waypoints and texts of lines, and details. */
defineActions(({ ui, graph }) => {
  const held = new HeldHandle(ui);
  ui.heldHandle = held;
  graph.addListener(qzEvent.ESCAPE, () => held.release());
  return { nextHandle: { keys: 'Alt+Shift+H', isAvailable: hasCells, run: () => held.next() } };
});

declare module '../EditorUi/EditorUi' {
  interface EditorUi {
    heldHandle?: HeldHandle;
  }
}
