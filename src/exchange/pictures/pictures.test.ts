/*
 * Checks the bitmap decoder and both metafile converters against files that are built here number
 * by number. Bitmaps are compared as whole lists of RGBA values. Metafiles are put together from
 * records, converted, painted on a canvas and probed at single pixels, chosen so that a wrong
 * origin, scale or order of rows changes a colour.
 */
import { expect, it, vi } from 'vitest';
import { BmpDecoder } from './BmpDecoder';
import { EMF2PNG, EMF2PNG2 } from './emf';

const write = (bytes: Uint8Array, at: number, ...values: number[]): void => {
  // The view covers the buffer from its beginning, so `bytes` must not be a part of a larger
  // buffer.
  const view = new DataView(bytes.buffer);
  for (const [i, value] of values.entries()) view.setInt32(at + i * 4, value, true);
};

interface Bitmap {
  bits: number;
  width?: number;
  height?: number;
  colors?: number[][];
  rows: number[];
}

/** A bitmap file: a header of 14 bytes, one of 40, the colours, and the rows from the bottom on. */
function createBitmap({ bits, width = 2, height = 2, colors = [], rows }: Bitmap): Uint8Array {
  const offset = 54 + colors.length * 4;
  const bytes = new Uint8Array(offset + rows.length);
  bytes.set([66, 77]);
  // Five numbers from byte 10 on: where the rows begin, the size of the second header, width,
  // height, and two 16-bit fields in one. For 24 bits the last is 0x180001: 1 in the lower half,
  // 24 in the upper.
  write(bytes, 10, offset, 40, width, height, 1 | (bits << 16));
  write(bytes, 46, colors.length);
  bytes.set([...colors.flatMap(([red, green, blue]) => [blue, green, red, 0]), ...rows], 54);
  return bytes;
}

const [black, white, red] = [
  [0, 0, 0, 255],
  [255, 255, 255, 255],
  [255, 0, 0, 255],
];
const clear = [0, 0, 0, 0];

// Expected pixels run from the top row down, while stored rows begin at the bottom unless the
// height is negative. In the first case the stored row of red and white therefore comes out last;
// the two nines pad its 6 bytes to 8.
it.each<[string, Bitmap, boolean, number[][]]>([
  [
    'rows of 24 bits, padded',
    { bits: 24, rows: [0, 0, 255, 255, 255, 255, 9, 9, 0, 0, 0, 0, 0, 255] },
    false,
    [black, red, red, white],
  ],
  [
    'the top row first',
    { bits: 24, height: -2, rows: [0, 0, 255, 255, 255, 255, 9, 9, 0, 0, 0, 0, 0, 255] },
    false,
    [red, white, black, red],
  ],
  [
    '1 bit',
    {
      bits: 1,
      width: 3,
      height: 1,
      colors: [
        [0, 0, 0],
        [255, 0, 0],
      ],
      rows: [0b10111111, 0, 0, 0],
    },
    false,
    [red, black, red],
  ],
  [
    '4 bits, a colour that is missing',
    { bits: 4, height: 1, colors: [[255, 0, 0]], rows: [0x01, 0, 0, 0] },
    false,
    [red, clear],
  ],
  [
    '8 bits, a colour that is missing',
    { bits: 8, height: 1, colors: [[255, 0, 0]], rows: [0, 200, 0, 0] },
    false,
    [red, white],
  ],
  ['16 bits', { bits: 16, height: 1, rows: [0xff, 0x7f, 0, 0xfc] }, false, [white, red]],
  ['15 bits and alpha', { bits: 16, height: 1, rows: [0xff, 0x7f, 0, 0xfc] }, true, [[255, 255, 255, 0], red]],
  ['32 bits', { bits: 32, width: 1, height: 1, rows: [10, 20, 30, 0] }, false, [[30, 20, 10, 0]]],
])('decodes bitmaps: %s', (_name, bitmap, hasAlpha, pixels) => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect([...new BmpDecoder(createBitmap(bitmap), hasAlpha).getData()!]).toEqual(pixels.flat());
  log.mockRestore();
});

it('refuses what is no bitmap', () => {
  expect(() => new BmpDecoder(new Uint8Array([66, 88]))).toThrow('Invalid BMP File');
});

/**
 * The size counts the two leading numbers as well: `record(37, 1)` is [37, 12, 1].
 */
const record = (type: number, ...values: number[]): number[] => [type, 8 + values.length * 4, ...values];

const createMetafile = (bounds: number[], ...records: number[][]): Uint8Array => {
  const header = record(1, ...bounds, 0, 0, 0, 0, ...Array(14).fill(0));
  // The last record repeats its own size: 8 bytes and three values of 4 make 20.
  return new Uint8Array(new Int32Array([header, ...records, record(14, 0, 0, 20)].flat()).buffer);
};

/**
 * Creates a brush under handle 1, then selects it. Red is the lowest byte of the colour, so
 * 0x0000ff is red.
 */
const solidBrush = (color: number): number[][] => [record(39, 1, 0, color, 0), record(37, 1)];
const noPen = record(37, 0x80000008 | 0);

async function draw(metafile: Uint8Array): Promise<(x: number, y: number) => number[]> {
  const bitmap = await createImageBitmap(await EMF2PNG(new Blob([metafile as Uint8Array<ArrayBuffer>])));
  const context = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!;
  context.drawImage(bitmap, 0, 0);
  return (x, y) => [...context.getImageData(x, y, 1, 1).data];
}

it('draws metafiles in their own units, with everything that they know around what they don’t', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const at = await draw(
    createMetafile(
      [10, 20, 110, 70],
      record(17, 8),
      record(9, 1000, 1000),
      record(11, 100, 100),
      record(118, 0, 0),
      noPen,
      ...solidBrush(0x0000ff),
      record(33),
      // The world is moved by 200 units, which are 20 pixels.
      record(35, ...new Int32Array(new Float32Array([1, 0, 0, 1, 200, 0]).buffer)),
      record(43, 100, 200, 300, 400),
      record(34, -1),
      ...solidBrush(0),
      record(43, 700, 200, 900, 400),
    ),
  );
  // Ten units are a pixel, and the bounds begin at (10, 20). The red box, moved from 100 to 300
  // units, starts at pixel 30 - 10 = 20; unmoved it would cover (5, 5). The black one starts at 70
  // - 10 = 60, which holds only if the saved state without the movement is back.
  expect([at(5, 5), at(25, 5), at(65, 5)]).toEqual([clear, red, black]);
});

it('draws bitmaps in metafiles', async () => {
  const bitmap = createBitmap({ bits: 24, rows: [0, 0, 255, 255, 255, 255, 0, 0, 0, 0, 0, 0, 0, 255, 0, 0] });
  // `slice` copies, so the new buffer starts at the second header. The numbers follow 80 bytes of
  // record, hence the offsets 80 for the header and 120 for the rows.
  const values = new Int32Array(bitmap.slice(14).buffer);
  const stretched = record(81, 0, 0, 9, 9, 0, 0, 0, 0, 2, 2, 80, 40, 120, 16, 0, 0xcc0020, 40, 20, ...values);
  const at = await draw(createMetafile([0, 0, 40, 20], stretched));
  expect([at(2, 2), at(37, 2), at(2, 17), at(37, 17)]).toEqual([black, red, red, white]);
});

it('gives nothing for metafiles without an area', async () => {
  expect(await EMF2PNG2(createMetafile([0, 0, 0, 50]))).toHaveLength(0);
});

it('draws metafiles of the older kind', async () => {
  const old = (type: number, ...values: number[]): number[] => {
    // Sizes count words of 16 bits here, not bytes: two for the size, one for the type, then the
    // values.
    const size = 3 + values.length;
    return [size, 0, type, ...values];
  };
  // A red brush, and a box from (100, 100) to (300, 300) in a window of 400 by 400.
  const words = [
    ...[1, 9, 0x300, 0, 0, 1, 0, 0, 0],
    ...old(0x20b, 0, 0),
    ...old(0x20c, 400, 400),
    ...old(0x2fc, 0, 0x00ff, 0, 0),
    ...old(0x12d, 0),
    ...old(0x41b, 300, 300, 100, 100),
    ...old(0),
  ];
  const at = await draw(new Uint8Array(new Int16Array(words).buffer));
  // These are pixels of the picture, not units of the window: (400, 400) is inside the box because
  // the picture is larger than 400 by 400.
  expect([at(100, 100), at(400, 400)]).toEqual([clear, red]);
});
