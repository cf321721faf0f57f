/**
 * Sets up one WebRTC data channel between two windows and reports its fate through these handlers.
 * The initiator creates the channel and sends an offer by `signal`; the other side passes it to
 * `accept`, which answers, and candidates travel the same way in both directions. Every way to end
 * runs through `end`, which calls either `failed` or `closed`, and only once.
 */
interface Handlers {
  /** Gets what the other side needs to know for connecting. */
  signal(data: unknown): void;
  connected(): void;
  received(text: string): void;
  /** Before the connection stood. */
  failed(): void;
  closed(): void;
}

/** A direct connection to another window, over which texts go both ways. */
export class PeerConnection {
  private readonly connection: RTCPeerConnection;
  /**
   * On the side that answers, null until the other's channel arrives.
   */
  private channel: RTCDataChannel | null = null;
  private isClosed = false;
  /** Candidates can arrive before the description that they belong to. */
  private candidates: RTCIceCandidateInit[] | null = [];

  constructor(
    isInitiator: boolean,
    iceServers: RTCIceServer[],
    private readonly handlers: Handlers,
  ) {
    this.connection = new RTCPeerConnection({ iceServers });
    this.connection.addEventListener('icecandidate', ({ candidate }) => {
      if (candidate) handlers.signal({ candidate: candidate.toJSON() });
    });
    this.connection.addEventListener('connectionstatechange', () => {
      // "disconnected" isn't among these states, since WebRTC can recover from it.
      if (['failed', 'closed'].includes(this.connection.connectionState)) this.end();
    });
    if (isInitiator) {
      // The channel must exist before the offer is made, because the offer describes what the
      // connection is to carry.
      this.listenTo(this.connection.createDataChannel('changes'));
      this.describe().catch(() => this.end());
    } else {
      this.connection.addEventListener('datachannel', ({ channel }) => this.listenTo(channel));
    }
  }

  private listenTo(channel: RTCDataChannel): void {
    this.channel = channel;
    channel.addEventListener('open', () => this.handlers.connected());
    channel.addEventListener('message', ({ data }) => this.handlers.received(String(data)));
    channel.addEventListener('close', () => this.end());
  }

  /** Offers a connection, or answers an offer. */
  private async describe(): Promise<void> {
    // Without an argument, the browser makes an offer or an answer, whichever the signaling state
    // calls for.
    await this.connection.setLocalDescription();
    this.handlers.signal({ description: this.connection.localDescription });
  }

  /** Takes what the other side has sent by `signal`. */
  async accept(data: any): Promise<void> {
    try {
      if (data?.candidate) {
        // addIceCandidate fails while there is no remote description, so early candidates are
        // collected.
        if (this.candidates) this.candidates.push(data.candidate);
        else await this.connection.addIceCandidate(data.candidate);
      } else if (data?.description) {
        await this.connection.setRemoteDescription(data.description);
        const waiting = this.candidates ?? [];
        // Null means that the description is set. Candidates that arrive during the awaits below
        // are then added at once and don't land in a list that nobody reads again.
        this.candidates = null;
        if (data.description.type === 'offer') await this.describe();
        for (const candidate of waiting) await this.connection.addIceCandidate(candidate);
      }
    } catch {
      this.end();
    }
  }

  isOpen(): boolean {
    return !this.isClosed && this.channel?.readyState === 'open';
  }

  send(text: string): void {
    this.channel?.send(text);
  }

  destroy(): void {
    this.end();
  }

  private end(): void {
    if (this.isClosed) return;
    this.isClosed = true;
    // Read before the connection is closed, which changes the channel's state. "closed" counts as
    // connected because the channel's own close event leads here; a channel still "connecting", or
    // none at all, means failure.
    const wasConnected = this.channel?.readyState === 'open' || this.channel?.readyState === 'closed';
    this.connection.close();
    if (wasConnected) this.handlers.closed();
    else this.handlers.failed();
  }
}
