import { randomUUID } from 'node:crypto';
import { installBridge } from './bridgeScript';
import type { Session } from './debuggingPipe';
import { ORIGIN, offerOnce } from './pageServer';

export type BridgeRequest = Record<string, any> & { action: string; reqId: number };

/** What the main process does with what a page says. */
interface BridgeListener {
  /** The result, or the error, becomes the one reply to the request. */
  request(request: BridgeRequest): unknown;
  message(channel: string, payload: any): void;
}

interface ExecutionContext {
  id: number;
  origin: string;
  auxData: { isDefault: boolean; frameId: string };
}

/**
 * Errors keep their own fields on the way: pages tell a missing file from other failures by the system's code, and a
 * failed save brings the status that the file has now.
 */
const errorRecord = (error: unknown): { message: string } =>
  error instanceof Error ? { ...error, message: error.message } : { message: String(error) };

/** The browser compiles what the debugging pipe brings, which takes seconds for large documents. */
const longestExpression = 1 << 16;

/** The main process's end of the desktop bridge to one page. */
export class Bridge {
  private readonly binding = `bridge_${randomUUID().replaceAll('-', '')}`;
  private readonly receiver = `${this.binding}_in`;
  private readonly contexts = new Map<number, ExecutionContext>();
  private readonly parcels = new Map<string, string[]>();

  constructor(
    private readonly session: Session,
    private readonly listener: BridgeListener,
  ) {}

  async install(): Promise<void> {
    const { session } = this;
    session.on('Runtime.executionContextCreated', ({ context }) => this.contexts.set(context.id, context));
    session.on('Runtime.executionContextDestroyed', ({ executionContextId }) =>
      this.contexts.delete(executionContextId),
    );
    session.on('Runtime.executionContextsCleared', () => {
      this.contexts.clear();
      this.parcels.clear();
    });
    session.on('Runtime.bindingCalled', event => {
      if (event.name === this.binding) this.receive(event.payload, event.executionContextId);
    });
    const args = [this.binding, this.receiver, ORIGIN, process.versions].map(value => JSON.stringify(value));
    await Promise.all([
      session.send('Runtime.enable'),
      session.send('Runtime.addBinding', { name: this.binding }),
      session.send('Page.addScriptToEvaluateOnNewDocument', {
        source: `(${installBridge})(${args.join()})`,
        runImmediately: true,
      }),
    ]);
  }

  sendMessage(channel: string, payload?: unknown): void {
    this.deliver('message', { channel, payload });
  }

  fileChanged(path: string, curr: unknown, prev: unknown): void {
    this.deliver('fileChanged', { path, curr, prev });
  }

  /** Only the top frame of the program's own pages is heard. */
  private isTrusted(contextId: number): boolean {
    const context = this.contexts.get(contextId);
    return (
      !!context &&
      context.auxData.isDefault &&
      context.auxData.frameId === this.session.info?.targetId &&
      context.origin === ORIGIN
    );
  }

  private receive(piece: string, contextId: number): void {
    if (!this.isTrusted(contextId)) return;
    const [, parcel, last] = /^(\d+):([012]):/.exec(piece) ?? [];
    const key = `${contextId} ${parcel}`;
    // The page has thought better of it
    if (last === '2') {
      this.parcels.delete(key);
      return;
    }
    const pieces = this.parcels.get(key) ?? [];
    pieces.push(piece.slice(parcel.length + 3));
    if (last === '0') {
      this.parcels.set(key, pieces);
      return;
    }
    this.parcels.delete(key);
    const message = JSON.parse(pieces.join(''));
    if (message.request) this.answer(message.request, contextId);
    else this.listener.message(message.channel, message.payload);
  }

  private async answer(request: BridgeRequest, contextId: number): Promise<void> {
    const { reqId } = request;
    try {
      const data = await this.listener.request(request);
      this.deliver('reply', { success: true, data: data ?? null, reqId }, contextId);
    } catch (error) {
      const e = errorRecord(error);
      this.deliver('reply', { error: true, msg: e.message, e, reqId }, contextId);
    }
  }

  private deliver(kind: string, content: unknown, contextId?: number): void {
    const text = JSON.stringify([kind, content]);
    const delivery = text.length > longestExpression ? JSON.stringify(offerOnce(text)) : text;
    const expression = `window[${JSON.stringify(this.receiver)}]?.(${delivery})`;
    this.session.post('Runtime.evaluate', { expression, contextId, silent: true });
  }
}
