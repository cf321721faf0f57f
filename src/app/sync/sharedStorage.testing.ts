/*
 * Imitates, within one page, a storage together with its cache of differences and two kinds of
 * sockets, so that several windows can work on one file. `install` puts the fakes in place of
 * `WebSocket` and of the requests in `qzUtils`; sockets then enter themselves into the
 * `SharedStorage`, which passes messages between them. Each `SharedFile` copies text and version
 * when it is created and writes back through `SharedStorage.write`, which refuses outdated
 * writers. Replies, socket events and loaded versions go through `later`, so callers get them
 * after their own code has run.
 */
import { vi } from 'vitest';
import { qzUtils } from '../../core/util/qzUtils';
import type { EditorUi } from '../../editor/ui/EditorUi';
import type { CorvaneFile } from '../files/CorvaneFile';
import { CorvaneUser } from '../files/CorvaneUser';
import type { Failure } from '../files/fileTypes';
import { ServiceFile, type WriteOptions, type Written } from '../storage/ServiceFile';

interface Version {
  name: string;
  /**
   * A decimal number as text, raised by one with a successful `write`; files use it as their etag
   * too.
   */
  revision: string;
  secret: string;
  checksum: number | null;
}

/** A storage with the services around it, in the page. What is sent arrives some milliseconds later. */
export class SharedStorage {
  text = '';
  version: Version = { name: 'plan.kestle', revision: '1', secret: 's1', checksum: null };
  /** Everything that went over sockets and requests. */
  wire: string[] = [];
  /**
   * Keeps new sockets from opening; requests and writes still work.
   */
  isDown = false;
  /**
   * Posted fields under their `from`. As `to` names the next key, the entries form a chain from
   * one version to a later one.
   */
  private entries = new Map<string, Record<string, string>>();
  private sockets = new Set<FakeSocket>();

  /** Takes the place of the network. */
  install(): void {
    const storage = this;
    vi.stubGlobal(
      'WebSocket',
      class extends FakeSocket {
        constructor(url: string) {
          super(url, storage);
        }
      },
    );
    vi.spyOn(qzUtils, 'post').mockImplementation((_url, params, success) => {
      this.wire.push(decodeURIComponent(params!));
      const fields = Object.fromEntries(new URLSearchParams(params!));
      // A request that names a secret must bring the token that `get` hands out for it: `s1` needs
      // `token-s1`.
      const isKnown = !fields.secret || fields.token === `token-${fields.secret}`;
      if (isKnown && fields.from) this.entries.set(fields.from, fields);
      if (isKnown && fields.msg) this.announce(fields.id, fields.msg);
      later(() => success?.({ getStatus: () => (isKnown ? 200 : 401) } as any));
    });
    vi.spyOn(qzUtils, 'get').mockImplementation((url, success) => {
      const { secret, from, to } = Object.fromEntries(new URL(url).searchParams);
      const text = from ? JSON.stringify(this.getChain(from, to)) : `token-${secret}`;
      later(() => success?.({ getStatus: () => 200, getText: () => text } as any));
      return null as any;
    });
  }

  /**
   * Follows `to` from entry to entry. Equal ends give an empty list, and so does a gap, even after
   * some entries were found.
   */
  private getChain(from: string, to: string): string[] {
    const chain: string[] = [];
    for (let id = from; id !== to; ) {
      const entry = this.entries.get(id);
      if (!entry?.data) return [];
      chain.push(entry.data);
      id = entry.to;
    }
    return chain;
  }

  /**
   * Chooses no receivers: each connected socket gets it, the sender's window included.
   */
  announce(channel: string, data: string): void {
    for (const socket of this.sockets) socket.deliver({ channel, event: 'changed', data });
  }

  connect(socket: FakeSocket): boolean {
    if (this.isDown) return false;
    if (socket.isRelay) {
      const others = this.getRelayed(socket);
      // `deliver` waits, so this arrives after the `open` event of the new socket.
      socket.deliver({ action: 'joined', id: socket.id, clients: others.map(({ id }) => id) });
      for (const other of others) other.deliver({ action: 'clientJoined', id: socket.id });
    }
    this.sockets.add(socket);
    return true;
  }

  private getRelayed(sender: FakeSocket): FakeSocket[] {
    return [...this.sockets].filter(socket => socket.isRelay && socket !== sender);
  }

  relay(sender: FakeSocket, text: string): void {
    this.wire.push(text);
    const message = JSON.parse(text);
    // Signals go to the one socket they name, other messages to all relay sockets but the sender.
    for (const socket of this.getRelayed(sender)) {
      if (message.action !== 'sendSignal' || message.msg.to === socket.id) socket.deliver(message);
    }
  }

  disconnect(socket: FakeSocket): void {
    this.sockets.delete(socket);
    const msg = { FromUser: { Uid: socket.id } };
    if (socket.isRelay) for (const other of this.getRelayed(socket)) other.deliver({ action: 'clientLeft', msg });
  }

  /** Cuts all connections; messages are lost until `isDown` ends. */
  goDown(): void {
    this.isDown = true;
    for (const socket of [...this.sockets]) socket.close();
  }

  write(text: string, options: WriteOptions, secret: string, checksum: number | null): Version | null {
    // With etag `1` and revision `2`, somebody else has written in between, and nothing is
    // changed. A null etag overwrites unconditionally.
    if (options.etag !== null && options.etag !== this.version.revision) return null;
    this.text = text;
    this.version = { ...this.version, revision: String(Number(this.version.revision) + 1), secret, checksum };
    return this.version;
  }
}

/**
 * Equal delays run in the order they were set, so messages don't overtake each other.
 */
const later = (task: () => void): void => void setTimeout(task, 5);

let socketCount = 0;

class FakeSocket extends EventTarget {
  static readonly CONNECTING = 0;
  static readonly OPEN = 1;
  static readonly CLOSED = 3;
  readyState = 0;
  readonly id = `client${++socketCount}`;
  readonly isRelay: boolean;

  constructor(
    url: string,
    private readonly storage: SharedStorage,
  ) {
    super();
    this.isRelay = url.startsWith('ws://relay');
    // Waits so that the creator can add its listeners first; a socket closed by then never opens.
    later(() => {
      if (this.readyState !== 0) return;
      if (!storage.connect(this)) {
        this.close();
        return;
      }
      this.readyState = 1;
      this.dispatchEvent(new Event('open'));
    });
  }

  send(text: string): void {
    if (this.isRelay) this.storage.relay(this, text);
  }

  deliver(message: object): void {
    later(() => {
      // The state counts at arrival, so what is underway to a socket that closes is lost.
      if (this.readyState === 1) this.dispatchEvent(new MessageEvent('message', { data: JSON.stringify(message) }));
    });
  }

  close(): void {
    if (this.readyState === 3) return;
    this.readyState = 3;
    this.storage.disconnect(this);
    later(() => this.dispatchEvent(new Event('close')));
  }
}

/** A document in such a storage. */
export class SharedFile extends ServiceFile<Version> {
  isCollaborating = false;

  constructor(
    ui: EditorUi,
    readonly storage: SharedStorage,
    readonly userName = '',
  ) {
    // The copy keeps changes to this file's descriptor out of the storage.
    super(ui, storage.text, { ...storage.version });
  }

  write(options: WriteOptions, success: Written<Version>, error: (cause?: any) => void): void {
    // Taken before any waiting, so that checksum and pages belong to exactly the text that is
    // written, whatever is edited meanwhile.
    const data = this.getData();
    const pages = this.ui.getPagesForXml(data);
    const checksum = this.ui.getHashValueForPages(pages);
    this.createSecret((secret, token) =>
      later(() => {
        const version = this.storage.write(data, options, secret, checksum);
        if (version) success({ ...version }, { data, pages, checksum, token });
        else error({ code: 412 });
      }),
    );
  }

  insertCopy(): void {}

  renameStored(name: string, success: (descriptor: Version) => void): void {
    this.storage.version = { ...this.storage.version, name };
    success({ ...this.storage.version });
  }

  isConflict(cause: any): boolean {
    return cause?.code === 412;
  }

  getLatestVersion(success: (file: CorvaneFile) => void, _error?: Failure): void {
    later(() => success(new SharedFile(this.ui, this.storage)));
  }

  loadDescriptor(success: (descriptor: Version) => void): void {
    later(() => success({ ...this.storage.version }));
  }

  /**
   * Assigned after the base constructor has run, so that one can't use them. All files share one
   * id, channel and key, and the key has the 32 bytes that enciphering demands.
   */
  isSyncSupported = () => true;
  isRealtimeEnabled = () => this.isCollaborating;
  isRealtimeSupported = () => true;
  getId = () => 'plan';
  getMode = () => 'test';
  getChannelId = () => 'channel';
  getChannelKey = () => 'k'.repeat(32);
  getCurrentUser = () => new CorvaneUser(this.userName, null, this.userName);
  getDescriptorRevisionId = (descriptor: unknown) => (descriptor as Version).revision;
  getDescriptorEtag = (descriptor: unknown) => (descriptor as Version).revision;
  getDescriptorSecret = (descriptor: unknown) => (descriptor as Version).secret;
  setDescriptorRevisionId(descriptor: unknown, id: string | null): void {
    (descriptor as Version).revision = id!;
  }
}
