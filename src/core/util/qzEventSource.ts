import type { qzEventObject } from './qzEventObject';

export type EventHandler = (sender: any, event: qzEventObject) => void;

interface Listener {
  name: string;
  handler: EventHandler;
  removed: boolean;
}

/** Base of every object that announces named events. */
export class qzEventSource {
  /** In the order in which they were added. The list is replaced, never changed, since `fireEvent` may be walking it. */
  eventListeners: Listener[] | null = null;

  /** Announced as the sender in place of this object. */
  eventSource: any;

  constructor(eventSource: any = null) {
    this.setEventSource(eventSource);
  }

  setEventSource(source: any): void {
    this.eventSource = source;
  }

  addListener(name: string, handler: EventHandler): void {
    this.eventListeners = [...(this.eventListeners ?? []), { name, handler, removed: false }];
  }

  /** Removes the handler from every event that it was added for. */
  removeListener(handler: EventHandler): void {
    if (this.eventListeners === null) return;
    this.eventListeners = this.eventListeners.filter(listener => {
      if (listener.handler === handler) listener.removed = true;
      return !listener.removed;
    });
  }

  /**
   * Calls the listeners of the event's name. Listeners may come and go meanwhile: one that removes itself doesn't
   * make the next one miss the event, and one that was removed isn't called any more.
   */
  fireEvent(event: qzEventObject, sender?: any): void {
    if (this.eventListeners === null) return;
    const from = sender ?? this.eventSource ?? this;
    for (const listener of this.eventListeners) {
      if (listener.name === event.getName() && !listener.removed) listener.handler(from, event);
    }
  }
}
