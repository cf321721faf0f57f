import { wrap } from '../../../core/compose';
import type { Graph } from '../../graph';
import type { ActionFunction } from '../Action';
import type { EditorUi } from '../EditorUi';
import { Actions } from './Actions';

/** A command that switches something on and off. Menus show whether it is on. */
export interface Toggle {
  run: ActionFunction;
  isSelected: () => boolean;
}

/** What commands work with: their window, its graph, and the other commands. */
interface Workplace {
  ui: EditorUi;
  graph: Graph;
  actions: Actions;
}

/**
 * Adds a family of commands to every window. A command that is `null` doesn't exist in this window, since the part of
 * the program that it needs isn't loaded; menus and panels leave it out.
 */
export function defineActions(create: (workplace: Workplace) => Record<string, ActionFunction | Toggle | null>): void {
  wrap(
    Actions.prototype,
    'init',
    previous =>
      function () {
        previous.call(this);
        const ui = this.editorUi;
        for (const [key, command] of Object.entries(create({ ui, graph: ui.editor.graph, actions: this }))) {
          if (!command) continue;
          if (typeof command === 'function') {
            this.addAction(key, command);
            continue;
          }
          const action = this.addAction(key, command.run);
          action.setToggleAction(true);
          action.setSelectedCallback(command.isSelected);
        }
      },
  );
}

/** True while cells can be added: the diagram can be edited and the layer on which the user works isn't locked. */
export const canAddCells = (graph: Graph): boolean =>
  graph.isEnabled() && !graph.isCellLocked(graph.getDefaultParent());
