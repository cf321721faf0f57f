import { qzResources } from '../../../core/util/qzResources';
import { Action, type ActionFunction } from '../Action';
import type { EditorUi } from '../EditorUi';
import { type KeyBinding, readKeys, showKeys } from '../shortcuts';
import type { Condition, Situation } from './conditions';

/** All that belongs to a command, except for its text, which has its name as key, and its place in the menus. */
export interface Command {
  /** A later layer leaves it out where it changes only the rest of a command. */
  run?: ActionFunction;
  /** As they are shown, such as "Ctrl+Shift+S". The first ones stand in menus and tooltips. */
  keys?: string | string[];
  /** Keys that something else listens to, such as the page's own clipboard: they are only shown. */
  shownKeys?: string;
  /** Without it, the command is always available. */
  isAvailable?: Condition;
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

  private readonly commands = new Map<string, Omit<Command, 'run' | 'isSelected' | 'help'>>();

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

  define(key: string, { run, isSelected, help, ...command }: Command): Action | undefined {
    const name = key.replace(/\.\.\.$/, '');
    this.commands.set(name, { ...this.commands.get(name), ...command });
    const action = run ? this.addAction(key, run) : this.get(name);
    if (!action) return undefined;
    action.shortcut = this.getShortcut(name);
    if (isSelected) {
      action.setToggleAction(true);
      action.setSelectedCallback(isSelected);
    }
    if (help) action.help = help;
    return action;
  }

  /** What menus and tooltips show for a command. */
  private getShortcut(name: string): string | null {
    const { keys = [], shownKeys } = this.commands.get(name) ?? {};
    const shown = shownKeys ?? [keys].flat()[0];
    return shown === undefined ? null : showKeys(shown);
  }

  /** The keys of all commands. */
  getKeyBindings(): KeyBinding[] {
    return [...this.commands].flatMap(([name, { keys = [] }]) => [keys].flat().map(text => readKeys(text, name)));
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
