const FIRST_WAIT = 1000;
const LONGEST_WAIT = 60_000;

interface Handlers {
  opened(): void;
  closed(): void;
  /** Gets every JSON object that the server sends. */
  received(message: Record<string, any>): void;
}

/** A WebSocket for JSON texts that comes back after it was lost, at growing intervals. */
export class ReconnectingSocket {
  private socket: WebSocket | null = null;
  private thread: number | null = null;
  private wait = FIRST_WAIT;

  constructor(
    private readonly address: string,
    private readonly handlers: Handlers,
  ) {
    this.open();
  }

  private open(): void {
    let socket: WebSocket;
    try {
      socket = new WebSocket(this.address);
    } catch (error) {
      // No address for a socket, or one that this page may not use. Documents open without the connection too.
      console.warn(error);
      return;
    }
    this.socket = socket;
    socket.addEventListener('open', () => {
      this.wait = FIRST_WAIT;
      if (this.socket === socket) this.handlers.opened();
    });
    socket.addEventListener('message', ({ data }) => {
      const message = this.socket === socket && readObject(data);
      if (message) this.handlers.received(message);
    });
    socket.addEventListener('close', () => {
      if (this.socket !== socket) return;
      this.socket = null;
      this.thread = window.setTimeout(() => this.open(), this.wait);
      this.wait = Math.min(2 * this.wait, LONGEST_WAIT);
      this.handlers.closed();
    });
  }

  /** The state as a WebSocket tells it; 3 while the next attempt is awaited. */
  getState(): number {
    return this.socket?.readyState ?? WebSocket.CLOSED;
  }

  isOpen(): boolean {
    return this.getState() === WebSocket.OPEN;
  }

  /** What is sent while there is no connection is lost. */
  send(message: object): void {
    if (this.isOpen()) this.socket!.send(JSON.stringify(message));
  }

  /** Ends the connection for good. */
  close(): void {
    if (this.thread !== null) window.clearTimeout(this.thread);
    const { socket } = this;
    this.socket = null;
    socket?.close(1000);
  }
}

function readObject(text: unknown): Record<string, any> | null {
  try {
    const value = JSON.parse(String(text));
    return value && typeof value === 'object' ? value : null;
  } catch {
    return null;
  }
}
