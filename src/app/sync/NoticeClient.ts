import { qzEventObject } from '../../core/util/qzEventObject';
import { qzEventSource } from '../../core/util/qzEventSource';
import { ReconnectingSocket } from './ReconnectingSocket';

/**
 * The connection on which a window hears of changes that others write. It speaks JSON texts over a WebSocket:
 * `{"action": "subscribe", "channel": ID}` to the service, and from it `{"channel": ID, "event": "changed", "data": TEXT}`
 * for everything that is posted to the channel, or `{"event": "error", "data": {"code": …}}`.
 *
 * Events: "stateChanged", "error" with "data". Channels fire "changed" with "data".
 */
export class NoticeClient extends qzEventSource {
  private socket: ReconnectingSocket | null = null;
  private readonly channels = new Map<string, qzEventSource>();

  constructor(private readonly address: string) {
    super();
  }

  connect(): void {
    this.socket ??= new ReconnectingSocket(this.address, {
      opened: () => {
        for (const id of this.channels.keys()) this.sendSubscription(id);
        this.fireEvent(new qzEventObject('stateChanged'));
      },
      closed: () => this.fireEvent(new qzEventObject('stateChanged')),
      received: message => this.receive(message),
    });
  }

  disconnect(): void {
    this.channels.clear();
    this.socket?.close();
    this.socket = null;
  }

  isConnected(): boolean {
    return this.socket?.isOpen() ?? false;
  }

  subscribe(id: string): qzEventSource {
    const channel = this.channels.get(id) ?? new qzEventSource();
    this.channels.set(id, channel);
    if (this.isConnected()) this.sendSubscription(id);
    return channel;
  }

  private sendSubscription(channel: string): void {
    this.socket?.send({ action: 'subscribe', channel });
  }

  private receive({ channel, event, data }: Record<string, any>): void {
    if (event === 'error') this.fireEvent(new qzEventObject('error', 'data', data));
    else if (event === 'changed') this.channels.get(channel)?.fireEvent(new qzEventObject('changed', 'data', data));
  }
}
