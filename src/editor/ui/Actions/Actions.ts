import { qzResources } from '../../../core/util/qzResources';
import { Action, type ActionFunction } from '../Action';
import type { EditorUi } from '../EditorUi';
import { getShortcut } from '../shortcuts';

/**
 * All commands of a window by name. Menus, toolbar, keys and panels reach a command only through its name, so a later
 * layer adds or replaces one by registering it again.
 */
export class Actions {
  actions: Record<string, Action> = Object.create(null);
  /** The floating windows that commands have opened; null before the first time. */
  outlineWindow: any = null;
  layersWindow: any = null;

  constructor(readonly editorUi: EditorUi) {
    this.init();
  }

  /** Registers the editor's commands; each family of commands adds its own, see `defineActions`. */
  init(): void {}

  /** A name that ends in "..." is registered without the dots and labelled with them: the command asks for more. */
  addAction(
    key: string,
    funct: ActionFunction,
    enabled?: boolean,
    iconCls?: string | null,
    shortcut?: string | null,
  ): Action {
    const asksForMore = key.endsWith('...');
    const name = asksForMore ? key.slice(0, -3) : key;
    const label = qzResources.get(name) + (asksForMore ? '...' : '');
    return this.put(name, new Action(label, funct, enabled, iconCls, shortcut ?? getShortcut(name)));
  }

  put(name: string, action: Action): Action {
    this.actions[name] = action;
    return action;
  }

  get(name: string): Action | undefined {
    return this.actions[name];
  }
}
