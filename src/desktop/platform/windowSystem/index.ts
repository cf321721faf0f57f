import { setTimeout } from 'node:timers/promises';
import { padded, words, XConnection } from './XConnection';

/** Requests and events of the X protocol, by their numbers. */
const CHANGE_ATTRIBUTES = 2;
const INTERN_ATOM = 16;
const CHANGE_PROPERTY = 18;
const GET_PROPERTY = 20;
const SEND_EVENT = 25;
const PROPERTY_CHANGED = 28;
const CLIENT_MESSAGE = 33;

const EVENTS = 0x800;
const CHANGES_OF_PROPERTIES = 0x400000;
const FOR_THE_MANAGER = 0x180000;
const A_WINDOW = 33;
/** Windows that users ask for come to the front, whatever has the focus. */
const BY_THE_USER = 2;
const MAX_LENGTH = 0x10000;

/** The titles of windows follow those of pages a moment later: how often they are looked at, in milliseconds and in all. */
const titleDelay = 20;
const titleLooks = 100;

/** A window's number in the window system. */
export type WindowNumber = number;

/**
 * The windows on the user's screen, of all programs. The system's dialogs are programs of their own: only here can they
 * learn to which window they belong.
 */
export class WindowSystem {
  private static connected: Promise<WindowSystem | null> | null = null;
  private readonly atoms = new Map<string, Promise<number>>();

  private constructor(private readonly connection: XConnection) {}

  /** Null where windows are managed in another way, or not at all. */
  static shared(): Promise<WindowSystem | null> {
    WindowSystem.connected ??= WindowSystem.connect();
    return WindowSystem.connected;
  }

  private static async connect(): Promise<WindowSystem | null> {
    try {
      const connection = await XConnection.open();
      const system = new WindowSystem(connection);
      connection.send(CHANGE_ATTRIBUTES, 0, words(connection.root, EVENTS, CHANGES_OF_PROPERTIES));
      return (await system.getWindows()).length ? system : null;
    } catch {
      return null;
    }
  }

  private getAtom(name: string): Promise<number> {
    const known = this.atoms.get(name);
    if (known) return known;
    const content = Buffer.from(name);
    const atom = this.connection
      .ask(INTERN_ATOM, 0, Buffer.concat([words(content.length), padded(content)]))
      .then(reply => reply?.readUInt32LE(8) ?? 0);
    this.atoms.set(name, atom);
    return atom;
  }

  private async getProperty(window: WindowNumber, name: string): Promise<Buffer> {
    const request = words(window, await this.getAtom(name), 0, 0, MAX_LENGTH);
    const reply = await this.connection.ask(GET_PROPERTY, 0, request);
    if (!reply) return Buffer.alloc(0);
    return reply.subarray(32, 32 + reply.readUInt32LE(16) * (reply[1] / 8));
  }

  private async getNumbers(window: WindowNumber, name: string): Promise<number[]> {
    const value = await this.getProperty(window, name);
    return Array.from({ length: value.length / 4 }, (_, index) => value.readUInt32LE(index * 4));
  }

  getWindows(): Promise<WindowNumber[]> {
    return this.getNumbers(this.connection.root, '_NET_CLIENT_LIST');
  }

  /** The latest window with a wanted title, once it is there; `prepare` runs before each look at the titles. */
  async findByTitle(isWanted: (title: string) => boolean, prepare?: () => Promise<void>): Promise<WindowNumber | null> {
    for (let look = 0; look < titleLooks; look++) {
      await prepare?.();
      await setTimeout(titleDelay);
      for (const window of (await this.getWindows()).reverse()) {
        if (isWanted(`${await this.getProperty(window, '_NET_WM_NAME')}`)) return window;
      }
    }
    return null;
  }

  /** The first window of a process that belongs to no other one on the screen. */
  async findMainWindow(process: number): Promise<WindowNumber | null> {
    const windows = await this.getWindows();
    for (const window of windows) {
      const [[maker], [owner]] = await Promise.all([
        this.getNumbers(window, '_NET_WM_PID'),
        this.getNumbers(window, 'WM_TRANSIENT_FOR'),
      ]);
      if (maker === process && !windows.includes(owner)) return window;
    }
    return null;
  }

  /** Resolves when a window has come or gone. */
  async windowsChanged(): Promise<void> {
    const list = await this.getAtom('_NET_CLIENT_LIST');
    const { connection } = this;
    return new Promise(resolve => {
      const check = (event: Buffer): void => {
        if (event[0] !== PROPERTY_CHANGED || event.readUInt32LE(8) !== list) return;
        connection.off('event', check);
        resolve();
      };
      connection.on('event', check);
    });
  }

  /** Keeps a dialog above the window that it belongs to. */
  async setOwner(dialog: WindowNumber, owner: WindowNumber): Promise<void> {
    const property = await this.getAtom('WM_TRANSIENT_FOR');
    this.connection.send(CHANGE_PROPERTY, 0, words(dialog, property, A_WINDOW, 32, 1, owner));
  }

  async bringToFront(window: WindowNumber): Promise<void> {
    const { connection } = this;
    const message = await this.getAtom('_NET_ACTIVE_WINDOW');
    const event = words(CLIENT_MESSAGE + 32 * 0x100, window, message, BY_THE_USER, 0, 0, 0, 0);
    connection.send(SEND_EVENT, 0, Buffer.concat([words(connection.root, FOR_THE_MANAGER), event]));
  }
}
