import { type ChildProcess, type SpawnOptions, spawn, spawnSync } from 'node:child_process';
import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import { Obstacle } from '../../../scripts/obstacles.mjs';

/**
 * The installed browser as the program's window system: it is started with a debugging pipe, over which the main
 * process sends commands and receives events as JSON texts that end with a NUL byte.
 */

interface TargetInfo {
  targetId: string;
  type: string;
  url: string;
  canAccessOpener: boolean;
  openerId?: string;
}

type Parameters = Record<string, unknown>;

interface PipeMessage {
  id?: number;
  method?: string;
  params?: any;
  result?: any;
  error?: { message: string; code: number };
  sessionId?: string;
}

/** One page of the browser, or the browser itself. */
export class Session extends EventEmitter {
  constructor(
    private readonly browser: BrowserProcess,
    readonly info: TargetInfo | null,
    private readonly id?: string,
  ) {
    super();
    this.setMaxListeners(0);
  }

  send<T = any>(method: string, parameters: Parameters = {}): Promise<T> {
    return this.browser.call(method, parameters, this.id);
  }

  /** For commands whose failure only means that the page has gone. */
  post(method: string, parameters: Parameters = {}): void {
    this.send(method, parameters).catch(() => {});
  }
}

/** How long a browser may take to say why it doesn't start, in milliseconds. */
const explanationTime = 3000;

/**
 * Starts a browser that has ended at once a second time, to hear why. Nobody listens to those that run: what these start,
 * such as a mail program, would lose its listener with the program, and end. Services of the desktop that are missing have no
 * part in it.
 */
function findReason(program: string, args: string[]): string {
  const messages = spawnSync(program, args, { encoding: 'utf8', timeout: explanationTime }).stderr ?? '';
  const reasons = [...messages.matchAll(/^\[[^\]]*(?:ERROR|FATAL):(?!dbus)[^\]]*\] (.*)/gm)].map(([, text]) => text);
  return ["The browser doesn't start", ...reasons.slice(-2)].join('\n');
}

interface Pending {
  method: string;
  resolve: (result: any) => void;
  reject: (error: Error) => void;
}

/** Emits "attached" with the session of every new page, and "exit" when the browser has ended. */
export class BrowserProcess extends EventEmitter {
  readonly root = new Session(this, null);
  private readonly process: ChildProcess;
  private readonly sessions = new Map<string, Session>();
  private readonly pending = new Map<number, Pending>();
  private unfinished: Buffer[] = [];
  private nextId = 1;
  /** Why it has ended, as soon as it has. */
  private failure: Error | null = null;
  private hasAnswered = false;

  constructor(program: string, args: string[], options: SpawnOptions = {}) {
    super();
    this.process = spawn(program, ['--remote-debugging-pipe', ...args], {
      ...options,
      stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
    });
    // The browser may end at any moment; its end is noticed by "exit", not by a broken pipe.
    this.output.on('error', () => {});
    this.input.on('error', () => {});
    this.input.on('data', (data: Buffer) => this.receive(data));
    this.process.on('error', error => this.end(error));
    this.process.on('exit', () => {
      this.end(this.hasAnswered ? new Error('The browser has ended') : new Obstacle(findReason(program, args)));
    });
  }

  call<T>(method: string, params: Parameters, sessionId?: string): Promise<T> {
    if (this.failure) return Promise.reject(this.failure);
    const id = this.nextId++;
    return new Promise((resolve, reject) => {
      this.pending.set(id, { method, resolve, reject });
      this.output.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
  }

  kill(): void {
    this.process.kill();
  }

  private get output(): Writable {
    return this.process.stdio[3] as Writable;
  }

  private get input(): Readable {
    return this.process.stdio[4] as Readable;
  }

  private end(error: Error): void {
    this.failure = error;
    for (const { reject } of this.pending.values()) reject(error);
    this.pending.clear();
    for (const session of this.sessions.values()) session.emit('detached');
    this.sessions.clear();
    this.emit('exit', error);
    this.removeAllListeners('exit');
  }

  private receive(data: Buffer): void {
    this.hasAnswered = true;
    let from = 0;
    for (let end = data.indexOf(0); end >= 0; end = data.indexOf(0, from)) {
      this.unfinished.push(data.subarray(from, end));
      from = end + 1;
      const text = Buffer.concat(this.unfinished).toString();
      this.unfinished = [];
      this.dispatch(JSON.parse(text));
    }
    if (from < data.length) this.unfinished.push(data.subarray(from));
  }

  private dispatch(message: PipeMessage): void {
    if (message.id !== undefined) {
      this.settle(message);
    } else if (message.method === 'Target.attachedToTarget') {
      const { sessionId, targetInfo } = message.params;
      const session = new Session(this, targetInfo, sessionId);
      this.sessions.set(sessionId, session);
      this.emit('attached', session);
    } else if (message.method === 'Target.detachedFromTarget') {
      const session = this.sessions.get(message.params.sessionId);
      this.sessions.delete(message.params.sessionId);
      session?.emit('detached');
    } else {
      const session = message.sessionId ? this.sessions.get(message.sessionId) : this.root;
      session?.emit(message.method!, message.params);
    }
  }

  private settle({ id, result, error }: PipeMessage): void {
    const call = this.pending.get(id!);
    if (!call) return;
    this.pending.delete(id!);
    if (error) call.reject(new Error(`${call.method}: ${error.message}`));
    else call.resolve(result);
  }
}
