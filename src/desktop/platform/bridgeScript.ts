/**
 * The page's end of the desktop bridge. The function travels as text into every page, so it uses nothing outside
 * itself. The raw binding leaves the global object before any script of the page runs, and only the editor's own top
 * frame gets the bridge.
 */
export function installBridge(
  binding: string,
  receiver: string,
  origin: string,
  versions: Record<string, string>,
): void {
  const global = globalThis as any;
  const transmit = global[binding] as (text: string) => void;
  delete global[binding];
  if (window !== top || location.origin !== origin) return;

  type Callback = (...args: any[]) => void;
  const pieceLength = 1 << 14;
  /** Milliseconds that sending may keep the user waiting. */
  const patience = 8;
  const pending = new Map<number, [Callback | undefined, Callback | undefined]>();
  const fileListeners = new Map<string, Callback>();
  const standing = new Map<string, Callback[]>();
  const once = new Map<string, Callback[]>();
  let nextRequest = 1;
  let nextParcel = 1;

  /** The pieces of the latest message that still have to leave. */
  let waiting: (() => string)[] = [];
  const sendWaiting = (time = Number.POSITIVE_INFINITY): void => {
    const end = performance.now() + time;
    let sent = 0;
    while (sent < waiting.length && performance.now() < end) transmit(waiting[sent++]());
    waiting = waiting.slice(sent);
    if (waiting.length) global.scheduler.postTask(() => sendWaiting(patience));
  };
  /** A message as JSON. The text of a document comes last, and becomes JSON only on its way. */
  const write = (message: any): (() => string)[] => {
    const { data = null, ...rest } = message.request ?? {};
    const isDocument = typeof data === 'string' && data.length > pieceLength;
    const text = JSON.stringify(isDocument ? { request: { ...rest, data: '' } } : message);
    const cut = <T>(whole: string, use: (piece: string) => T): T[] =>
      Array.from({ length: Math.ceil(whole.length / pieceLength) }, (_, i) =>
        use(whole.slice(i * pieceLength, (i + 1) * pieceLength)),
      );
    if (!isDocument) return cut(text, piece => () => piece);
    const end = '"}}';
    return [
      ...cut(text.slice(0, -end.length), piece => () => piece),
      ...cut(data, piece => () => JSON.stringify(piece).slice(1, -1)),
      () => end,
    ];
  };
  /**
   * Long messages travel in pieces: 20 MB at once would block the page for seconds, and so would pieces of 1 MB. Between
   * them the user can go on working. Messages keep their order, and a window that is left sends everything at once.
   */
  const send = (message: unknown): { getShare: () => number; giveUp: () => void } => {
    sendWaiting();
    const parcel = nextParcel++;
    const pieces = write(message);
    waiting = pieces.map((piece, i) => () => `${parcel}:${i === pieces.length - 1 ? 1 : 0}:${piece()}`);
    sendWaiting(document.hasFocus() ? patience : undefined);
    const countWaiting = (): number => (nextParcel === parcel + 1 ? waiting.length : 0);
    return {
      getShare: () => 1 - countWaiting() / pieces.length,
      giveUp: () => {
        if (countWaiting()) waiting = [() => `${parcel}:2:`];
      },
    };
  };
  for (const event of ['blur', 'pagehide']) window.addEventListener(event, () => sendWaiting());
  const add = (listeners: Map<string, Callback[]>, channel: string, handler: Callback): void => {
    listeners.set(channel, [...(listeners.get(channel) ?? []), handler]);
  };

  const receive = {
    reply(reply: any): void {
      const callbacks = pending.get(reply.reqId);
      if (!callbacks) return;
      pending.delete(reply.reqId);
      if (reply.error) callbacks[1]?.(reply.msg, reply.e);
      else callbacks[0]?.(reply.data);
    },
    fileChanged({ path, curr, prev }: any): void {
      fileListeners.get(path)?.(curr, prev);
    },
    message({ channel, payload }: any): void {
      for (const handler of standing.get(channel) ?? []) handler(payload);
      const handlers = once.get(channel) ?? [];
      once.delete(channel);
      for (const handler of handlers) handler(payload);
    },
  };
  type Delivery = [kind: keyof typeof receive, content: any];
  const take = ([kind, content]: Delivery): void => receive[kind](content);
  let fetching = 0;
  let latest = Promise.resolve();
  /** Long deliveries come as the address from which they are fetched. Those after them wait: messages keep their order. */
  const takeInTurn = (delivery: Delivery | string): void => {
    if (typeof delivery !== 'string' && !fetching) {
      take(delivery);
      return;
    }
    fetching++;
    const content = typeof delivery === 'string' ? fetch(delivery).then(answer => answer.json()) : delivery;
    latest = latest
      .then(async () => take(await content))
      .catch(reportError)
      .finally(() => {
        fetching--;
      });
  };
  Object.defineProperty(window, receiver, { value: takeInTurn });

  const bridge = {
    /** Gives how much of a long request has left, and what keeps the rest from that: then it counts as never made. */
    request(record: any, success?: Callback, error?: Callback): ReturnType<typeof send> {
      record.reqId = nextRequest++;
      pending.set(record.reqId, [success, error]);
      if (record.action === 'watchFile') {
        fileListeners.set(record.path, record.listener);
        delete record.listener;
      }
      return send({ request: record });
    },
    registerMsgListener: (channel: string, handler: Callback): void => add(standing, channel, handler),
    listenOnce: (channel: string, handler: Callback): void => add(once, channel, handler),
    sendMessage: (channel: string, payload?: unknown): void => void send({ channel, payload }),
  };
  const processInfo = { type: 'renderer', versions: Object.freeze(versions) };
  Object.defineProperty(window, 'desktop', { value: Object.freeze(bridge) });
  Object.defineProperty(window, 'desktopProcess', { value: Object.freeze(processInfo) });

  // The editor never leaves its page: links and dropped files would take the open document with them.
  (global.navigation as EventTarget | undefined)?.addEventListener('navigate', (event: any) => {
    if (!event.destination.sameDocument && event.destination.url !== location.href) event.preventDefault();
  });
}
