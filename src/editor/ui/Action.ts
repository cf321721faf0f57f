import { qzEventObject } from '../../core/util/qzEventObject';
import { qzEventSource } from '../../core/util/qzEventSource';

/**
 * What a command does. Menus pass the event that opened them and the click; keys, the status bar and other commands
 * pass nothing.
 */
export type ActionFunction = (trigger?: any, evt?: any) => unknown;

/** A user command. Fires "stateChanged" when it is enabled or disabled. */
export class Action extends qzEventSource {
  funct: ActionFunction;
  visible = true;
  /** A toggle shows a check mark in menus while `isSelected` is true. */
  toggleAction = false;
  selectedCallback: () => boolean = () => false;
  /** What explains the command: menus and panels show a help sign behind it. */
  help: (() => void) | null = null;
  enabled: boolean;

  constructor(
    public label: string,
    funct: ActionFunction,
    /** Plug-ins pass null for what they leave open. */
    enabled?: boolean | null,
    public iconCls: string | null = null,
    /** Shown beside the label; the key itself is bound in the key handler. */
    public shortcut: string | null = null,
  ) {
    super();
    this.enabled = enabled ?? true;
    this.funct = this.createFunction(funct);
  }

  /** For subclasses that wrap what commands do. */
  createFunction(funct: ActionFunction): ActionFunction {
    return funct;
  }

  setEnabled(value: boolean): void {
    if (this.enabled === value) return;
    this.enabled = value;
    this.fireEvent(new qzEventObject('stateChanged'));
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setToggleAction(value: boolean): void {
    this.toggleAction = value;
  }

  setSelectedCallback(funct: () => boolean): void {
    this.selectedCallback = funct;
  }

  isSelected(): boolean {
    return this.selectedCallback();
  }
}
