import { getKeyCode } from '../util/getKeyCode';
import { qzClient } from '../util/qzClient';
import { qzEvent } from '../util/qzEvent';
import type { qzGraph } from '../view/qzGraph';

export type KeyFunction = (event: KeyboardEvent) => void;

const ESCAPE = 27;

/** Runs commands for keys that are pressed while the diagram has the user's attention. */
export class qzKeyHandler {
  graph: qzGraph | null;
  target: EventTarget;
  enabled = true;

  /** Functions by key code. */
  normalKeys: Record<number, KeyFunction> = {};
  shiftKeys: Record<number, KeyFunction> = {};
  controlKeys: Record<number, KeyFunction> = {};
  controlShiftKeys: Record<number, KeyFunction> = {};

  /** How many repeats of the held key were left out before the one that is acted on. */
  missedRepeats = 0;
  private commandEnd = 0;

  keydownHandler: (event: KeyboardEvent) => void;

  constructor(graph: qzGraph, target: EventTarget = document.documentElement) {
    this.graph = graph;
    this.target = target;
    this.keydownHandler = event => this.keyDown(event);
    qzEvent.addListener(target, 'keydown', this.keydownHandler);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  bindKey(code: number, run: KeyFunction): void {
    this.normalKeys[code] = run;
  }

  bindShiftKey(code: number, run: KeyFunction): void {
    this.shiftKeys[code] = run;
  }

  bindControlKey(code: number, run: KeyFunction): void {
    this.controlKeys[code] = run;
  }

  bindControlShiftKey(code: number, run: KeyFunction): void {
    this.controlShiftKeys[code] = run;
  }

  /** The key for commands of the system. */
  isControlDown(event: KeyboardEvent): boolean {
    return qzClient.IS_MAC ? event.metaKey : event.ctrlKey;
  }

  /** What a key does; null for nothing. */
  getFunction(event: KeyboardEvent): KeyFunction | null {
    if (event.altKey) return null;
    const isShift = qzEvent.isShiftDown(event);
    const keys = this.isControlDown(event)
      ? isShift
        ? this.controlShiftKeys
        : this.controlKeys
      : isShift
        ? this.shiftKeys
        : this.normalKeys;
    return keys[getKeyCode(event)] ?? null;
  }

  /** False for keys that are meant for something else in the page, such as a text field. */
  isGraphEvent(event: KeyboardEvent): boolean {
    const { graph } = this;
    const source = qzEvent.getSource(event) as Node;
    const element = source instanceof Element ? source : null;
    if (element === document.body || element === document.documentElement) return true;
    if (graph?.cellEditor?.textarea?.contains(source)) return true;
    return graph?.container?.contains(source) === true && !element?.matches('input, textarea, select');
  }

  /** Whether there is something to do for keys: the diagram can be changed. */
  isGraphActive(): boolean {
    return this.graph?.isEnabled() === true;
  }

  isEnabledForEvent(event: KeyboardEvent): boolean {
    return this.isGraphActive() && !qzEvent.isConsumed(event) && this.isGraphEvent(event) && this.enabled;
  }

  /** While a label is edited, the keys belong to its text. */
  isEventIgnored(_event: KeyboardEvent): boolean {
    return this.graph?.isEditing() === true;
  }

  keyDown(event: KeyboardEvent): void {
    if (!this.isEnabledForEvent(event)) return;
    if (event.keyCode === ESCAPE) {
      this.escape(event);
      return;
    }
    const run = this.isEventIgnored(event) ? null : this.getFunction(event);
    if (!run) return;
    if (this.isOutdated(event)) this.missedRepeats++;
    else {
      if (!event.repeat) this.missedRepeats = 0;
      run(event);
      this.missedRepeats = 0;
      this.commandEnd = performance.now();
    }
    qzEvent.consume(event);
  }

  /**
   * A held key can repeat faster than a large diagram follows. What waited for the last command is left out, or the work
   * would go on long after the key is up.
   */
  private isOutdated(event: KeyboardEvent): boolean {
    return event.repeat && event.timeStamp < this.commandEnd;
  }

  /** Gives up the gesture or the edited text. */
  escape(event: KeyboardEvent): void {
    this.graph?.escape(event);
  }

  destroy(): void {
    qzEvent.removeListener(this.target, 'keydown', this.keydownHandler);
    this.graph = null;
  }
}
