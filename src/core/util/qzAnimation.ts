import { qzEvent } from './qzEvent';
import { qzEventObject } from './qzEventObject';
import { qzEventSource } from './qzEventSource';

/** Calls a step again and again until it is stopped, then fires `DONE` once. */
export class qzAnimation extends qzEventSource {
  /** Milliseconds between two steps. */
  delay: number;
  private timer: ReturnType<typeof setInterval> | null = null;
  private isDone = false;

  constructor(delay = 30) {
    super();
    this.delay = delay;
  }

  startAnimation(): void {
    if (this.timer !== null) return;
    this.isDone = false;
    this.timer = setInterval(() => {
      try {
        this.updateAnimation();
      } catch (error) {
        // Whoever waits for the end, such as an open transaction, must not wait for ever
        this.stopAnimation();
        throw error;
      }
    }, this.delay);
  }

  /** A step. */
  updateAnimation(): void {
    this.fireEvent(new qzEventObject(qzEvent.EXECUTE));
  }

  stopAnimation(): void {
    if (this.timer !== null) clearInterval(this.timer);
    this.timer = null;
    if (this.isDone) return;
    this.isDone = true;
    this.fireEvent(new qzEventObject(qzEvent.DONE));
  }
}
