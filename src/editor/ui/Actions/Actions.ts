import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import { Action, type ActionFunction } from '../Action';
import type { EditorUi } from '../EditorUi';
import { type KeyBinding, readKeys, showKeys } from '../shortcuts';
import { type Condition, hasCells, type Situation } from './conditions';

/**
 * All that belongs to a command, except for its text, which has its name as key, and its place in the menus. It does one
 * of two things, `run` or `change`; a later layer leaves both out where it changes only the rest of a command.
 */
export interface Command {
  run?: ActionFunction;
  /**
   * For all that works on the selected cells. It gets those that can be changed, so locked ones stay as they are, and isn't
   * called without any. The event is there for its modifier keys.
   */
  change?: (cells: qzCell[], event?: any) => unknown;
  /**
   * As they are shown, such as "Ctrl+Shift+S". The first ones stand in menus and tooltips. With Alt, they run the command
   * also while menus don't offer it, as far as it has what it needs. No window opens with two commands for the same keys:
   * the error names the other one. `ShortcutsDialog` lists keys for users.
   */
  keys?: string | string[];
  /** Keys that something else listens to, such as the page's own clipboard: they are only shown. */
  shownKeys?: string;
  /** When menus, buttons and keys offer the command. Without it, `change` needs a cell, and `run` is always available. */
  isAvailable?: Condition;
  /**
   * What the command does nothing without, whoever runs it: a menu, any key, a button, another command or a plug-in. Only
   * for one that can do more than menus offer: for all others, it is `isAvailable`.
   */
  needs?: Condition;
  /** Menus leave out what the window doesn't offer. */
  isOffered?: Condition;
  /** For what is switched on and off: menus show whether it is on. */
  isSelected?: () => boolean;
  /** Explains the command to users who press the sign behind it. */
  help?: () => void;
}

/**
 * All commands of a window by name. Menus, toolbar, keys and panels reach a command only through its name, so a later
 * layer adds or replaces one by registering it again. Its keys and conditions stay then, unless the layer has others.
 */
export class Actions {
  actions: Record<string, Action> = Object.create(null);
  /** The floating windows that commands have opened; null before the first time. */
  outlineWindow: any = null;
  layersWindow: any = null;

  private readonly commands = new Map<string, Omit<Command, 'run' | 'change' | 'isSelected' | 'help'>>();

  constructor(readonly editorUi: EditorUi) {
    this.init();
  }

  /** Registers the editor's commands; each family of commands adds its own, see `defineActions`. */
  init(): void {}

  /** A name that ends in "..." is registered without the dots and labelled with them: the command asks for more. */
  addAction(
    key: string,
    funct: ActionFunction,
    enabled?: boolean | null,
    iconCls?: string | null,
    shortcut?: string | null,
  ): Action {
    const asksForMore = key.endsWith('...');
    const name = asksForMore ? key.slice(0, -3) : key;
    const label = qzResources.get(name) + (asksForMore ? '...' : '');
    return this.put(name, new Action(label, funct, enabled, iconCls, shortcut ?? this.getShortcut(name)));
  }

  put(name: string, action: Action): Action {
    this.actions[name] = action;
    return action;
  }

  get(name: string): Action | undefined {
    return this.actions[name];
  }

  define(key: string, { run, change, isSelected, help, ...command }: Command): Action | undefined {
    const name = key.replace(/\.\.\.$/, '');
    this.commands.set(name, { ...(change && { isAvailable: hasCells }), ...this.commands.get(name), ...command });
    const action = run || change ? this.addAction(key, this.createFunction(name, run, change)) : this.get(name);
    if (!action) return undefined;
    action.shortcut = this.getShortcut(name);
    if (isSelected) {
      action.setToggleAction(true);
      action.setSelectedCallback(isSelected);
    }
    if (help) action.help = help;
    return action;
  }

  /** What a command does, unless it has to refuse. */
  private createFunction(name: string, run: Command['run'], change: Command['change']): ActionFunction {
    return (trigger, evt) => {
      const situation = this.editorUi.getSituation();
      const { isAvailable, needs = isAvailable } = this.commands.get(name)!;
      if (needs && !needs(situation)) return undefined;
      if (!change) return run!(trigger, evt);
      return hasCells(situation) ? change(situation.cells, trigger ?? evt) : undefined;
    };
  }

  /** What menus and tooltips show for a command. */
  private getShortcut(name: string): string | null {
    const { keys = [], shownKeys } = this.commands.get(name) ?? {};
    const shown = shownKeys ?? [keys].flat()[0];
    return shown === undefined ? null : showKeys(shown);
  }

  /** The keys of all commands. Of two with the same keys, one would never run: that throws. */
  getKeyBindings(): KeyBinding[] {
    const names = new Map<string, string>();
    for (const [name, { keys = [] }] of this.commands) {
      for (const text of [keys].flat()) {
        if (names.has(text))
          throw new Error(`The commands "${names.get(text)}" and "${name}" have the same keys: ${text}`);
        names.set(text, name);
      }
    }
    return Array.from(names, ([text, name]) => readKeys(text, name));
  }

  /** Brings all commands, or some, in line with the situation. Only real changes reach menus and buttons. */
  update(situation: Situation, names: Iterable<string> = this.commands.keys()): void {
    for (const name of names) {
      const { isAvailable, isOffered } = this.commands.get(name)!;
      const action = this.get(name);
      if (!action) continue;
      if (isAvailable) action.setEnabled(isAvailable(situation));
      if (isOffered) action.visible = isOffered(situation);
    }
  }
}
