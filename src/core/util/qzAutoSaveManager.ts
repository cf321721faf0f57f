import type { qzGraph } from '../view/qzGraph';
import { qzEvent } from './qzEvent';
import { qzEventSource } from './qzEventSource';

/** Turns the changes of a graph into occasional calls of `save`. It has no timer: only a change ever saves. */
export class qzAutoSaveManager extends qzEventSource {
  graph: qzGraph | null = null;

  /** Least seconds between two saves. */
  autoSaveDelay = 10;
  /** Least seconds between two saves once more than `autoSaveThreshold` changes have been ignored. */
  autoSaveThrottle = 2;
  autoSaveThreshold = 5;

  ignoredChanges = 0;
  /** Time of the last save in milliseconds. */
  lastSnapshot = 0;
  enabled = true;
  changeHandler: () => void;

  constructor(graph?: qzGraph | null) {
    super();
    this.changeHandler = () => {
      if (this.isEnabled()) this.graphModelChanged();
    };
    this.setGraph(graph ?? null);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(enabled: boolean): void {
    this.enabled = enabled;
  }

  setGraph(graph: qzGraph | null): void {
    this.graph?.model.removeListener(this.changeHandler);
    this.graph = graph;
    this.graph?.model.addListener(qzEvent.CHANGE, this.changeHandler);
  }

  /** To be replaced by whoever wants to save. */
  save(): void {}

  graphModelChanged(): void {
    const now = Date.now();
    const seconds = (now - this.lastSnapshot) / 1000;
    const isBurst = this.ignoredChanges > this.autoSaveThreshold;
    if (seconds >= this.autoSaveDelay || (isBurst && seconds >= this.autoSaveThrottle)) {
      this.save();
      this.lastSnapshot = now;
      this.ignoredChanges = 0;
    } else {
      this.ignoredChanges++;
    }
  }

  destroy(): void {
    this.setGraph(null);
  }
}
