import { EventEmitter } from 'node:events';
import { Bridge, type BridgeRequest } from './Bridge';
import type { Session } from './debuggingPipe';
import { BLANK_PAGE, ORIGIN } from './pageServer';

/**
 * One of the program's pages, in a window or hidden. Emits "loaded" when its document has loaded, "message" with
 * channel and payload, "leaving" when it has unsaved work and is about to close, and "closed".
 */
export class AppPage extends EventEmitter {
  private readonly bridge: Bridge;
  isClosed = false;

  constructor(
    readonly session: Session,
    onRequest: (request: BridgeRequest, page: AppPage) => unknown,
  ) {
    super();
    this.bridge = new Bridge(session, {
      request: request => onRequest(request, this),
      message: (channel, payload) => this.emit('message', channel, payload),
    });
    let isBlank = true;
    session.on('Page.frameNavigated', ({ frame }) => {
      if (!frame.parentId) isBlank = frame.url === BLANK_PAGE;
    });
    session.on('Page.loadEventFired', () => {
      if (!isBlank) this.emit('loaded');
    });
    session.on('Runtime.exceptionThrown', ({ exceptionDetails: { exception, text } }) =>
      console.error(exception?.description ?? text),
    );
    session.on('detached', () => {
      this.isClosed = true;
      this.emit('closed');
    });
    session.on('Page.javascriptDialogOpening', ({ type }) => {
      if (type === 'beforeunload') this.emit('leaving');
    });
  }

  /** Prepares the page, which the browser holds back until then, and lets it go on at an address of the program. */
  async open(address: string): Promise<void> {
    const { session } = this;
    await Promise.all([session.send('Page.enable'), this.bridge.install()]);
    session.post('Runtime.runIfWaitingForDebugger');
    await session.send('Page.navigate', { url: `${ORIGIN}/${address}` });
    // The way back leads to the blank page that every window starts with.
    this.once('loaded', () => session.post('Page.resetNavigationHistory'));
  }

  sendMessage(channel: string, payload?: unknown): void {
    this.bridge.sendMessage(channel, payload);
  }

  fileChanged(path: string, curr: unknown, prev: unknown): void {
    this.bridge.fileChanged(path, curr, prev);
  }

  /** The next message on a channel. */
  nextMessage<T = any>(channel: string): Promise<T> {
    return new Promise((resolve, reject) => {
      const onMessage = (name: string, payload: T): void => {
        if (name !== channel) return;
        stop();
        resolve(payload);
      };
      const onClosed = (): void => {
        stop();
        reject(new Error('The page has been closed'));
      };
      const stop = (): void => {
        this.off('message', onMessage);
        this.off('closed', onClosed);
      };
      this.on('message', onMessage);
      this.on('closed', onClosed);
      if (this.isClosed) onClosed();
    });
  }

  /** Runs a function of the main process in the page; it travels as text and uses nothing outside itself. */
  async run<A extends unknown[], R>(task: (...args: A) => R, ...args: A): Promise<Awaited<R>> {
    const { result, exceptionDetails } = await this.session.send('Runtime.evaluate', {
      expression: `(${task})(${args.map(value => JSON.stringify(value) ?? 'undefined').join()})`,
      awaitPromise: true,
      returnByValue: true,
      userGesture: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  }

  /** Answers the browser's question whether the page may be left. */
  letLeave(accept: boolean): void {
    this.session.post('Page.handleJavaScriptDialog', { accept });
  }

  close(): void {
    this.session.post('Page.close');
  }
}
