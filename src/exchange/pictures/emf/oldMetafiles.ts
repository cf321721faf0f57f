/*
 * Rewrites an old metafile as an enhanced one, so that a single parser can serve both. The bytes
 * are cut into records, and `translations` turns each known type into enhanced records, which
 * `write` lays out after a header and the initial mapping. Types without a translation are
 * dropped. Objects have no numbers in old records, so a set of those in use is carried through the
 * translation in file order. A metafile that holds an enhanced one in its comments yields that
 * instead.
 */
import { join } from '../join';

/** Old metafiles (WMF) say in records of 2-byte numbers what enhanced ones (EMF) say in 4-byte numbers. */

const [placeableKey, placeableSize] = [0x9ac6cdd7, 22];
const headerSize = 18;
/** Pixels of the picture's longer side. Old metafiles know no pixels. */
const pictureSize = 800;
const anyUnits = 8;

export function isOldMetafile(bytes: Uint8Array): boolean {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  // Keeps the reads below within the bytes; the view would throw for shorter input.
  if (bytes.length < headerSize) return false;
  if (view.getUint32(0, true) === placeableKey) return true;
  // The header gives its own size in 2-byte words, hence 9 for 18 bytes.
  return [1, 2].includes(view.getUint16(0, true)) && view.getUint16(2, true) === headerSize / 2;
}

/** A record of an enhanced metafile: its numbers, and the bytes behind them. */
interface Enhanced {
  type: number;
  values: number[];
  bytes?: Uint8Array;
}

/** The arguments of an old record. The last ones come first. */
class Arguments {
  private readonly view: DataView;

  constructor(readonly bytes: Uint8Array) {
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  }

  int(index: number): number {
    // Arguments missing from a short record count as 0 instead of throwing.
    return index * 2 + 2 <= this.bytes.length ? this.view.getInt16(index * 2, true) : 0;
  }

  /** Numbers in the order in which they were given: from the last one backwards. */
  reversed(from: number, count: number): number[] {
    // `reversed(2, 4)` gives the arguments 5, 4, 3 and 2.
    return Array.from({ length: count }, (_, i) => this.int(from + count - 1 - i));
  }

  long(index: number): number {
    // The lower word comes first. It is masked because `int` is signed and would otherwise fill
    // the upper half with ones.
    return (this.int(index) & 0xffff) | (this.int(index + 1) << 16);
  }

  from(index: number, length?: number): Uint8Array {
    // The index counts 2-byte words, but the length counts bytes. The result shares the record's
    // memory and stops at its end.
    return this.bytes.subarray(index * 2, length === undefined ? undefined : index * 2 + length);
  }
}

type Translate = (given: Arguments, objects: Set<number>) => Enhanced[];

const reverse =
  (type: number, count: number): Translate =>
  given => [{ type, values: given.reversed(0, count) }];

/** The number of a new object is the first free one. */
const create =
  (translate: (given: Arguments) => Enhanced | null): Translate =>
  (given, objects) => {
    let index = 0;
    // With 0 and 2 in use, the new object gets 1. Later records select by these numbers, so a gap
    // must be filled before the count grows.
    while (objects.has(index)) index++;
    // The number is taken even when nothing is created from the record, or the objects after it
    // would be numbered differently.
    objects.add(index);
    const created = translate(given);
    return created ? [{ ...created, values: [index, ...created.values] }] : [];
  };

/**
 * Either flag means that a box comes with the text. The text starts at 76: 8 bytes of type and
 * size, then the 17 numbers of `writeText`, so a change to that list has to change `start` too.
 */
const textLayout = { flags: 0x6, start: 76 };

function writeText(x: number, y: number, text: Uint8Array, flags = 0, box: number[] = [0, 0, 0, 0]): Enhanced {
  const values = [0, 0, 0, 0, 0, 0, 0, x, y, text.length, textLayout.start, flags, ...box, 0];
  return { type: 83, values, bytes: text };
}

function readFont(given: Arguments): Enhanced {
  const [height, width, escapement, orientation, weight] = [0, 1, 2, 3, 4].map(index => given.int(index));
  const face = new Uint8Array(64);
  const name = given.from(9);
  const end = name.indexOf(0);
  // Each byte of the name becomes the lower half of a 2-byte character. At most 31 are copied, so
  // the 32nd stays 0 and ends the name.
  for (const [i, code] of name.subarray(0, Math.min(31, end < 0 ? name.length : end)).entries()) face[i * 2] = code;
  const looks = new Uint8Array([...given.from(5, 8), ...face]);
  return { type: 82, values: [height, width, escapement, orientation, weight], bytes: looks };
}

/** Bytes of a bitmap before its pixels. */
function getInfoSize(bitmap: Uint8Array): number {
  const view = new DataView(bitmap.buffer, bitmap.byteOffset, bitmap.byteLength);
  const [size, bits, compression] = [view.getUint32(0, true), view.getUint16(14, true), view.getUint32(16, true)];
  // A colour count of 0 means the full palette up to 8 bits: with 8 bits and a header of 40, the
  // pixels begin at 40 + 256 * 4 = 1064.
  const colors = view.getUint32(32, true) || (bits <= 8 ? 1 << bits : 0);
  return size + colors * 4 + (compression === 3 ? 12 : 0);
}

/** A bitmap; without one, an operation that fills the box. */
function writeBitmap(operation: number, from: number[], to: number[], bitmap: Uint8Array): Enhanced {
  const [x, y, width, height] = to;
  // `getInfoSize` reads up to byte 36, so anything shorter than a 40-byte header counts as no
  // bitmap.
  if (bitmap.length < 40) return { type: 76, values: [0, 0, 0, 0, ...to, operation, ...Array(14).fill(0)] };
  const infoSize = getInfoSize(bitmap);
  // The 8 bytes of type and size and the 18 numbers below: 8 + 72. Both offsets in `parts` build
  // on it.
  const start = 80;
  const parts = [start, infoSize, start + infoSize, bitmap.length - infoSize, 0];
  return { type: 81, values: [0, 0, 0, 0, x, y, ...from, ...parts, operation, width, height], bytes: bitmap };
}

const arc = (type: number): Translate => reverse(type, 8);
const points = (type: number): Translate => {
  return given => {
    const count = given.int(0);
    // A point is two 2-byte numbers, hence 4 bytes each; they are passed on as they are, without
    // being widened.
    return [{ type, values: [0, 0, 0, 0, count], bytes: given.from(1, count * 4) }];
  };
};

const translations: Record<number, Translate> = {
  30: () => [{ type: 33, values: [] }],
  258: given => [{ type: 18, values: [given.int(0)] }],
  262: given => [{ type: 19, values: [given.int(0)] }],
  295: given => [{ type: 34, values: [given.int(0)] }],
  301: given => [{ type: 37, values: [given.int(0)] }],
  302: given => [{ type: 22, values: [given.int(0)] }],
  496(given, objects) {
    // Frees the number, so that the next object created takes it if it is the lowest free one.
    objects.delete(given.int(0));
    return [{ type: 40, values: [given.int(0)] }];
  },
  513: given => [{ type: 25, values: [given.long(0)] }],
  521: given => [{ type: 24, values: [given.long(0)] }],
  523: reverse(10, 2),
  524: reverse(9, 2),
  531: reverse(54, 2),
  532: reverse(27, 2),
  762: create(given => ({ type: 38, values: [given.int(0), given.int(1), 0, given.long(3)] })),
  763: create(readFont),
  764: create(given => ({ type: 39, values: [given.int(0), given.long(1), given.int(3)] })),
  // Palettes, regions and patterns only take a number.
  ...Object.fromEntries([247, 248, 322, 505, 1791].map(type => [type, create(() => null)])),
  804: points(86),
  805: points(87),
  1046: reverse(30, 4),
  1048: reverse(42, 4),
  1051: reverse(43, 4),
  1313(given) {
    const length = given.int(0);
    // Text is padded to whole words: 5 bytes fill words 1 to 3, so y is word 4 and x is word 5.
    const behind = 1 + Math.ceil(length / 2);
    return [writeText(given.int(behind + 1), given.int(behind), given.from(1, length))];
  },
  1336(given) {
    const counts = Array.from({ length: given.int(0) }, (_, i) => given.int(1 + i));
    const total = counts.reduce((sum, count) => sum + count, 0);
    // The points of all polygons follow the counts: for counts of 3 and 4, 28 bytes from word 3.
    const bytes = given.from(1 + counts.length, total * 4);
    return [{ type: 91, values: [0, 0, 0, 0, counts.length, total, ...counts], bytes }];
  },
  1564: reverse(44, 6),
  1565: given => [writeBitmap(given.long(0), [], given.reversed(2, 4), new Uint8Array())],
  2071: arc(45),
  2074: arc(47),
  2096: arc(46),
  2368(given) {
    // Only one size is given, and it serves for source and destination, so the bitmap isn't
    // scaled.
    const [x, y, width, height] = given.reversed(4, 4);
    return [
      writeBitmap(given.long(0), [given.int(3), given.int(2), width, height], [x, y, width, height], given.from(8)),
    ];
  },
  2610(given) {
    const [y, x, length, flags] = [0, 1, 2, 3].map(index => given.int(index));
    const hasBox = (flags & textLayout.flags) !== 0;
    // Without a box the text begins four words earlier, and `writeText` puts in zeros.
    const box = hasBox ? [4, 5, 6, 7].map(index => given.int(index)) : undefined;
    return [writeText(x, y, given.from(hasBox ? 8 : 4, length), flags, box)];
  },
  2881: given => [writeBitmap(given.long(0), given.reversed(2, 4), given.reversed(6, 4), given.from(10))],
  // The same as 2881, but with one more word after the operation, so everything behind it is
  // shifted by one.
  3907: given => [writeBitmap(given.long(0), given.reversed(3, 4), given.reversed(7, 4), given.from(11))],
};

const [setWindowOrigin, setWindowExtent, comment] = [523, 524, 1574];

interface OldRecord {
  type: number;
  given: Arguments;
}

function readRecords(bytes: Uint8Array, start: number): OldRecord[] {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const records: OldRecord[] = [];
  for (let at = start; at + 6 <= bytes.length; ) {
    const [size, type] = [view.getUint32(at, true) * 2, view.getUint16(at + 4, true)];
    // A size below the record's own 6 bytes also ends the reading; a size of 0 would keep the loop
    // in place forever.
    if (!type || size < 6) break;
    records.push({ type, given: new Arguments(bytes.subarray(at + 6, at + size)) });
    at += size;
  }
  return records;
}

function write(records: Enhanced[]): Uint8Array {
  const parts = records.map(({ type, values, bytes = new Uint8Array() }) => {
    // The size includes type, size and padding: 17 numbers and 5 bytes of text take 8 + 68 + 8 =
    // 84.
    const size = 8 + values.length * 4 + Math.ceil(bytes.length / 4) * 4;
    const part = new Uint8Array(size);
    const view = new DataView(part.buffer);
    for (const [i, value] of [type, size, ...values].entries()) view.setInt32(i * 4, value, true);
    // The bytes start right behind the numbers, which the offsets in `writeText` and `writeBitmap`
    // count on.
    part.set(bytes, 8 + values.length * 4);
    return part;
  });
  return join(parts);
}

/** Some hold the same picture in the newer form too, cut into comments. */
function getEmbedded(records: OldRecord[]): Uint8Array | null {
  const [mark, start] = [0x43464d57, 19];
  const comments = records.filter(({ type, given }) => type === comment && given.long(2) === mark);
  // The pieces are joined in file order, each without the 38 bytes before its data.
  return comments.length ? join(comments.map(({ given }) => given.from(start))) : null;
}

/** The same picture as an enhanced metafile. */
export function toEnhancedMetafile(bytes: Uint8Array): Uint8Array {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const isPlaceable = view.getUint32(0, true) === placeableKey;
  // The placeable header stands before the usual one, so its records begin at byte 40 instead of
  // 18.
  const records = readRecords(bytes, (isPlaceable ? placeableSize : 0) + headerSize);
  const embedded = getEmbedded(records);
  if (embedded) return embedded;
  const readPair = (type: number): number[] =>
    records.find(record => record.type === type)?.given.reversed(0, 2) ?? [0, 0];
  let [[x, y], [width, height]] = [readPair(setWindowOrigin), readPair(setWindowExtent)];
  // Without a usable window extent, the box in the placeable header supplies both origin and size.
  if (isPlaceable && !(width && height)) {
    const [left, top, right, bottom] = [6, 8, 10, 12].map(at => view.getInt16(at, true));
    [x, y, width, height] = [left, top, right - left, bottom - top];
  }
  // A window of 2000 by 1000 gets a scale of 0.4 and becomes 800 by 400 pixels. The 1 prevents a
  // division by zero when there is no extent.
  const scale = pictureSize / Math.max(Math.abs(width), Math.abs(height), 1);
  const size = [width, height].map(length => Math.round(Math.abs(length) * scale));
  const objects = new Set<number>();
  // The mapping precedes the translated records, so figures have one even where the extent came
  // from the placeable header.
  return write([
    { type: 1, values: [0, 0, ...size, ...Array(18).fill(0)] },
    { type: 17, values: [anyUnits] },
    { type: 10, values: [x, y] },
    { type: 9, values: [width, height] },
    { type: 11, values: size },
    ...records.flatMap(({ type, given }) => translations[type]?.(given, objects) ?? []),
    { type: 14, values: [0, 0, 20] },
  ]);
}
