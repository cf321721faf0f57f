/** The page's way to the main process, which installs `desktop` before any script of the page runs. */
interface DesktopBridge {
  request(
    record: Record<string, unknown>,
    success?: (data: any) => void,
    error?: (message: string, e?: any) => void,
  ): void;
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

/** An export by the main process, with the shape of the editor's HTTP requests. */
export class qzDesktopRequest {
  /** The exported file as Base64 text. */
  response: string | null = null;
  hasError = false;

  constructor(
    readonly type: string,
    readonly parameters: Record<string, unknown>,
  ) {}

  /** Either outcome comes once, and ends the interest in the other. */
  send(done?: (() => void) | null, error?: ((payload?: unknown) => void) | null): void {
    let isOpen = true;
    const settle = (channel: string, handle: (payload: any) => void): void => {
      desktop.listenOnce(`${this.type}-${channel}`, payload => {
        if (!isOpen) return;
        isOpen = false;
        handle(payload);
        desktop.sendMessage(`${this.type}-finalize`);
      });
    };
    settle('success', payload => {
      this.response = payload;
      done?.();
    });
    settle('error', payload => {
      this.hasError = true;
      error?.(payload);
    });
    desktop.sendMessage(this.type, this.parameters);
  }

  getStatus(): number {
    return this.response !== null && !this.hasError ? 200 : 500;
  }

  getText(): string {
    return this.response ?? '';
  }
}
