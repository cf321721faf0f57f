/** A request on its way. */
interface Sending {
  /** The share of it that has left the page. */
  getShare(): number;
  /** Unless all of it has left by then, the main process does nothing. */
  giveUp(): void;
}

/** The page's way to the main process, which installs `desktop` before any script of the page runs. */
interface DesktopBridge {
  request(
    record: Record<string, unknown>,
    success?: (data: any) => void,
    error?: (message: string, e?: any) => void,
  ): Sending;
  registerMsgListener(channel: string, handler: (payload: any) => void): void;
  listenOnce(channel: string, handler: (payload: any) => void): void;
  sendMessage(channel: string, payload?: unknown): void;
}

declare global {
  var desktop: DesktopBridge;
}

/** Asks the main process for an operation; a bare name is one without arguments. */
export function requestSync<T = any>(record: string | Record<string, unknown>): Promise<T> {
  const request = typeof record === 'string' ? { action: record } : record;
  return new Promise((resolve, reject) => {
    desktop.request(request, resolve, (message, error) => reject(error ?? message));
  });
}

/** Takes the outcomes of the running exports, by their channel. */
const receivers = new Map<string, (payload: any) => void>();

function receive(channel: string, receiver: (payload: any) => void): void {
  if (!receivers.has(channel)) {
    desktop.registerMsgListener(channel, payload => receivers.get(channel)!(payload));
  }
  receivers.set(channel, receiver);
}

/** The latest export; the next one begins when it is over, since outcomes don't say to which export they belong. */
let latest: Promise<void> = Promise.resolve();

/** An export by the main process, with the shape of the editor's HTTP requests. */
export class qzDesktopRequest {
  /** The exported file as Base64 text. */
  response: string | null = null;
  hasError = false;
  /** The share that is done. */
  progress = 0;
  /** The addresses of images that could not be loaded. */
  missing: string[] = [];

  constructor(
    readonly type: string,
    readonly parameters: Record<string, unknown>,
  ) {}

  /** Calls one of the two, once. */
  send(done?: (() => void) | null, error?: ((payload?: unknown) => void) | null): void {
    latest = latest.then(() => this.run(done, error)).catch(console.error);
  }

  private async run(done?: (() => void) | null, error?: ((payload?: unknown) => void) | null): Promise<void> {
    receive(`${this.type}-progress`, share => {
      this.progress = share;
    });
    receive(`${this.type}-missing`, addresses => {
      this.missing = addresses;
    });
    const outcome = new Promise(resolve => {
      receive(`${this.type}-success`, payload => {
        this.response = payload;
        resolve(payload);
      });
      receive(`${this.type}-error`, payload => {
        this.hasError = true;
        resolve(payload);
      });
    });
    desktop.sendMessage(this.type, this.parameters);
    const payload = await outcome;
    try {
      if (this.hasError) error?.(payload);
      else done?.();
    } finally {
      desktop.sendMessage(`${this.type}-finalize`);
    }
  }

  getStatus(): number {
    return this.response !== null && !this.hasError ? 200 : 500;
  }

  getText(): string {
    return this.response ?? '';
  }
}
