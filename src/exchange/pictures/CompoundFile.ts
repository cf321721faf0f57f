import { join } from './join';

/** Numbers of sectors from here on are marks, such as the end of a chain. */
const firstMark = 0xfffffffa;
const entrySize = 128;
const kinds = { stream: 2, root: 5 };

/** A file that holds others, as embedded documents and old office files do. */
export class CompoundFile {
  private readonly view: DataView;
  private readonly sectorSize: number;
  private readonly sectors: Uint32Array;
  private readonly streams = new Map<string, Uint8Array>();

  /** Throws for what is no such file. */
  constructor(private readonly bytes: Uint8Array) {
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
    if (this.view.getUint32(0) !== 0xd0cf11e0) throw new Error('Not a compound file');
    this.sectorSize = 1 << this.view.getUint16(30, true);
    const lists = Array.from({ length: 109 }, (_, i) => this.view.getUint32(76 + i * 4, true));
    const table = join(lists.filter(sector => sector < firstMark).map(sector => this.getSector(sector)));
    this.sectors = toNumbers(table);
    this.readStreams();
  }

  getStream(name: string): Uint8Array | undefined {
    return this.streams.get(name);
  }

  private getSector(index: number): Uint8Array {
    return this.bytes.subarray((index + 1) * this.sectorSize, (index + 2) * this.sectorSize);
  }

  private getChain(start: number): Uint8Array {
    return join(follow(this.sectors, start).map(sector => this.getSector(sector)));
  }

  /** Short streams lie together in one of their own, in smaller pieces. */
  private readStreams(): void {
    const read = (at: number): number => this.view.getUint32(at, true);
    const [smallSize, shortest] = [1 << this.view.getUint16(32, true), read(56)];
    const smallSectors = toNumbers(this.getChain(read(60)));
    let small: Uint8Array = new Uint8Array();
    const entries = this.getChain(read(48));
    const view = new DataView(entries.buffer);
    for (let at = 0; at + entrySize <= entries.length; at += entrySize) {
      const nameLength = Math.max(0, view.getUint16(at + 64, true) - 2);
      const name = new TextDecoder('utf-16le').decode(entries.subarray(at, at + nameLength));
      const [start, size] = [view.getUint32(at + 116, true), view.getUint32(at + 120, true)];
      if (entries[at + 66] === kinds.root) small = this.getChain(start);
      if (entries[at + 66] !== kinds.stream) continue;
      const getPiece = (index: number): Uint8Array => small.subarray(index * smallSize, (index + 1) * smallSize);
      const content = size < shortest ? join(follow(smallSectors, start).map(getPiece)) : this.getChain(start);
      this.streams.set(name, content.subarray(0, size));
    }
  }
}

const toNumbers = ({ buffer, length }: Uint8Array): Uint32Array => new Uint32Array(buffer, 0, length >> 2);

/** The sectors of a chain; a damaged one ends where it comes back to itself. */
function follow(next: Uint32Array, start: number): number[] {
  const chain = new Set<number>();
  for (let sector = start; sector < next.length && !chain.has(sector); sector = next[sector]) chain.add(sector);
  return [...chain];
}
