type Consumer = (data: string, filename?: string | null, temp?: boolean, file?: Blob) => void;

/**
 * Hands a document over to whoever asks for it, whichever of the two comes first: from the open dialog to its window,
 * or from a window to the one that it opens. Both find it as the page's `openFile`.
 */
export class OpenFile {
  private consumer: Consumer | null = null;
  private document: Parameters<Consumer> | null = null;

  /** `done` ends the hand-over; it learns whether the user has cancelled it. */
  constructor(private readonly done?: ((cancel?: boolean) => void) | null) {}

  setConsumer(consumer: Consumer | null): void {
    this.consumer = consumer;
    this.handOver();
  }

  /** `file` is the one on this device from which the data comes. */
  setData(data: string, filename?: string | null, temp?: boolean, file?: Blob): void {
    this.document = [data, filename, temp, file];
    this.handOver();
  }

  error(message: string): void {
    this.cancel(true);
    window.alert(message);
  }

  cancel(cancel?: boolean): void {
    this.done?.(cancel);
  }

  private handOver(): void {
    const { consumer, document } = this;
    if (!consumer || !document) return;
    this.document = null;
    this.cancel(false);
    consumer(...document);
  }
}
