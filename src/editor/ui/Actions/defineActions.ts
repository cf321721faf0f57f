import { wrap } from '../../../core/compose';
import type { Graph } from '../../graph';
import type { ActionFunction } from '../Action';
import type { EditorUi } from '../EditorUi';
import { Actions, type Command } from './Actions';

export type { Command } from './Actions';

/** What commands work with: their window, its graph, and the other commands. */
interface Workplace {
  ui: EditorUi;
  graph: Graph;
  actions: Actions;
}

/**
 * Adds a family of commands to every window. A function alone is a command without keys that is always available. A
 * command that is `null` doesn't exist in this window, since the part of the program that it needs isn't loaded; menus
 * and panels leave it out.
 */
export function defineActions(create: (workplace: Workplace) => Record<string, ActionFunction | Command | null>): void {
  wrap(
    Actions.prototype,
    'init',
    previous =>
      function () {
        previous.call(this);
        const ui = this.editorUi;
        for (const [key, command] of Object.entries(create({ ui, graph: ui.editor.graph, actions: this }))) {
          if (command) this.define(key, typeof command === 'function' ? { run: command } : command);
        }
      },
  );
}
