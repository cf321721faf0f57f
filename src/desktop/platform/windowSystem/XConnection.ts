import { EventEmitter, once } from 'node:events';
import net from 'node:net';
import { readKey } from './readKey';

const ERROR = 0;
const REPLY = 1;
/** Every message begins with as many bytes. */
const MESSAGE_LENGTH = 32;

/** Numbers of four bytes each, as the protocol carries them. */
export function words(...values: number[]): Buffer {
  const bytes = Buffer.alloc(values.length * 4);
  for (const [index, value] of values.entries()) bytes.writeUInt32LE(value, index * 4);
  return bytes;
}

/** Whatever the protocol carries fills whole words. */
export const padded = (content: Buffer): Buffer => Buffer.concat([content, Buffer.alloc(-content.length & 3)]);

/** A connection to an X server. Emits "event" with the bytes of each event that was asked for. */
export class XConnection extends EventEmitter {
  /** The window that holds all others. */
  root = 0;
  private received: Buffer = Buffer.alloc(0);
  private sent = 0;
  private readonly waiting = new Map<number, (reply: Buffer | null) => void>();

  private constructor(private readonly socket: net.Socket) {
    super();
  }

  /** Connects to the display that the environment names; fails where there is none. */
  static async open(): Promise<XConnection> {
    const [, host, display] = /^(.*):(\d+)(?:\.\d+)?$/.exec(process.env.DISPLAY ?? '') ?? [];
    if (!display) throw new Error('There is no display');
    const isNear = host === '' || host === 'unix';
    const socket = isNear ? net.connect(`/tmp/.X11-unix/X${display}`) : net.connect(6000 + Number(display), host);
    await once(socket, 'connect');
    const connection = new XConnection(socket);
    await connection.signIn(display);
    return connection;
  }

  private async signIn(display: string): Promise<void> {
    const { socket } = this;
    const { name, data } = await readKey(display);
    const greeting = Buffer.from([0x6c, 0, 11, 0, 0, 0, name.length, 0, data.length, 0, 0, 0]);
    socket.write(Buffer.concat([greeting, padded(name), padded(data)]));
    const answered = new Promise<Buffer>((resolve, reject) => {
      socket.on('data', data => {
        this.received = Buffer.concat([this.received, data]);
        if (this.root) this.dispatch();
        else if (this.received.length >= 8 && this.received.length >= 8 + this.received.readUInt16LE(6) * 4) {
          resolve(this.received);
        }
      });
      socket.on('close', () => {
        reject(new Error('The display has gone'));
        for (const resolve of this.waiting.values()) resolve(null);
        this.waiting.clear();
      });
    });
    // The end of the connection shows in its "close".
    socket.on('error', () => {});
    const answer = await answered;
    if (answer[0] !== 1) {
      socket.destroy();
      throw new Error('The display lets nobody in');
    }
    const vendorLength = answer.readUInt16LE(24);
    const formats = answer[29];
    this.root = answer.readUInt32LE(40 + vendorLength + (-vendorLength & 3) + formats * 8);
    this.received = answer.subarray(8 + answer.readUInt16LE(6) * 4);
    // It mustn't keep the program running.
    socket.unref();
  }

  private dispatch(): void {
    while (this.received.length >= MESSAGE_LENGTH) {
      const kind = this.received[0];
      const length = MESSAGE_LENGTH + (kind === REPLY ? this.received.readUInt32LE(4) * 4 : 0);
      if (this.received.length < length) return;
      const message = this.received.subarray(0, length);
      this.received = this.received.subarray(length);
      if (kind !== REPLY && kind !== ERROR) {
        this.emit('event', message);
        continue;
      }
      const number = message.readUInt16LE(2);
      this.waiting.get(number)?.(kind === REPLY ? message : null);
      this.waiting.delete(number);
    }
  }

  /** Sends a request that nobody answers. */
  send(operation: number, detail: number, content: Buffer): void {
    const header = Buffer.from([operation, detail, 0, 0]);
    header.writeUInt16LE(1 + content.length / 4, 2);
    this.sent = (this.sent + 1) % 0x10000;
    this.socket.write(Buffer.concat([header, content]));
  }

  /** The reply to a request; null for one that fails, such as one about a window that has gone. */
  ask(operation: number, detail: number, content: Buffer): Promise<Buffer | null> {
    return new Promise(resolve => {
      if (this.socket.destroyed) {
        resolve(null);
        return;
      }
      this.send(operation, detail, content);
      this.waiting.set(this.sent, resolve);
    });
  }
}
