/*
 * Paints the records that carry pixels. A record's bitmap is decoded to RGBA, cropped to the part
 * it asks for, changed pixel by pixel to imitate the raster operation or opacity, and handed to
 * the target. The two factories differ in where the record keeps its numbers and from which corner
 * the source is counted. Records that copy without a bitmap fill a box instead. Reading and
 * averaging bitmaps also serves pattern brushes.
 */
import { BmpDecoder } from '../../BmpDecoder';
import type { Rgb } from '../DrawingState';
import type { Player } from '../Player';
import type { RecordReader } from '../RecordReader';
import type { RecordHandler, RecordHandlers } from './RecordHandler';

interface Bitmap {
  width: number;
  height: number;
  /** RGBA, from the top row on. */
  pixels: Uint8ClampedArray;
}

/** Changes the pixel whose four bytes start at a place. */
type ChangePixel = (pixels: Uint8ClampedArray, at: number) => void;

const fileHeaderSize = 14;

/** Reads a bitmap whose header and pixels are found through four numbers at a place. Null when there is none. */
export function readBitmap(record: RecordReader, at: number): Bitmap | null {
  const [infoAt, infoSize, pixelsAt, pixelsSize] = record.int32s(at, 4);
  if (!infoSize || !pixelsSize) return null;
  // The decoder expects a whole BMP file, so the 14 bytes that a metafile leaves out are put in
  // front: the letters BM, and at byte 10 the place where the pixels start. With an info block of
  // 40 bytes that place is 54. The other header fields stay zero.
  const file = new Uint8Array(fileHeaderSize + infoSize + pixelsSize);
  file.set([0x42, 0x4d]);
  new DataView(file.buffer).setUint32(10, fileHeaderSize + infoSize, true);
  file.set(record.bytes(infoAt, infoSize), fileHeaderSize);
  file.set(record.bytes(pixelsAt, pixelsSize), fileHeaderSize + infoSize);
  const { imageData } = new BmpDecoder(file);
  return imageData && { width: imageData.width, height: imageData.height, pixels: imageData.data };
}

/**
 * The mean of each channel from 0 to 1, with alpha left out. For two pixels with red 255 and 0 the
 * sum is 255, and 255 / 2 / 255 gives 0.5.
 */
export function getMeanColor({ pixels }: Bitmap): Rgb {
  const sums: Rgb = [0, 0, 0];
  for (let i = 0; i < pixels.length; i++) if (i % 4 < 3) sums[i % 4] += pixels[i];
  return sums.map(sum => sum / (pixels.length / 4) / 255) as Rgb;
}

/**
 * Moves the corner into the bitmap and cuts the size to what is left: in a bitmap 10 wide, x = 8
 * and w = 5 give 2 columns from column 8. An empty size yields the whole bitmap. In that case, and
 * when nothing is cut off, the result shares the pixel array instead of copying it, so later
 * changes also reach the bitmap passed in.
 */
function crop({ width, height, pixels }: Bitmap, x: number, y: number, w: number, h: number): Bitmap {
  const left = Math.max(0, Math.min(x, width - 1));
  const top = Math.max(0, Math.min(y, height - 1));
  const size = { width: Math.min(w, width - left), height: Math.min(h, height - top) };
  if (size.width <= 0 || size.height <= 0 || (size.width === width && size.height === height)) {
    return { width, height, pixels };
  }
  const part = new Uint8ClampedArray(size.width * size.height * 4);
  for (let row = 0; row < size.height; row++) {
    // Four bytes per pixel, rows without padding.
    const start = ((top + row) * width + left) * 4;
    part.set(pixels.subarray(start, start + size.width * 4), row * size.width * 4);
  }
  return { ...size, pixels: part };
}

function changePixels({ pixels }: Bitmap, change: ChangePixel): void {
  for (let i = 0; i < pixels.length; i += 4) change(pixels, i);
}

/**
 * Sets alpha to 0 or 255 for every pixel it is given, so an alpha that the bitmap brought along is
 * lost.
 */
const hideColor =
  (red: number, green: number, blue: number): ChangePixel =>
  (pixels, at) => {
    pixels[at + 3] = pixels[at] === red && pixels[at + 1] === green && pixels[at + 2] === blue ? 0 : 255;
  };

const operations = { or: 0xee0086, invert: 0x660046, and: 0x8800c6, pattern: 0xf00021, white: 0xff0062, black: 0x42 };

/** Pixels that an operation leaves as they were become transparent, by the colour that has no effect. */
const neutralLevels: Record<number, number> = { [operations.or]: 0, [operations.invert]: 0, [operations.and]: 255 };

function combine(operation: number): ChangePixel {
  // No byte equals -1, so for other operations the whole picture becomes opaque.
  const level = neutralLevels[operation] ?? -1;
  return hideColor(level, level, level);
}

/** Fills a box for an operation without a picture. */
function fillBox(player: Player, box: number[], operation: number): void {
  const { fill } = player.state;
  const colors: Record<number, Rgb | null> = {
    [operations.pattern]: player.settings.isFilled ? fill.color : null,
    [operations.white]: [1, 1, 1],
    [operations.black]: [0, 0, 0],
  };
  // An operation outside the table, or a pattern while filling is off, has no colour and paints
  // nothing.
  const color = colors[operation];
  if (color) player.fillBox(box, color);
}

function paint(player: Player, { width, height, pixels }: Bitmap, [x, y, w, h]: number[]): void {
  // Only the size is scaled here; the position is passed on in the record's units.
  const [scaleX, scaleY] = player.getScale();
  player.target.PutImage(player.state, pixels, x, y, width, height, w * scaleX, h * scaleY);
}

/** Premultiplied colours and a common opacity. */
function blend(record: RecordReader): ChangePixel {
  // Byte 42 is the opacity for the whole picture; byte 43 tells whether the pixels have their own
  // alpha as well.
  const [constant, hasAlpha] = [record.uint8(42) / 255, record.uint8(43) === 1];
  return (pixels, at) => {
    const alpha = hasAlpha ? pixels[at + 3] / 255 : 1;
    // Division takes the alpha back out of the colours: with alpha 51, which is 0.2, a stored 20
    // becomes 100. Fully transparent pixels are skipped, as they would divide by zero.
    if (alpha) for (let i = at; i < at + 3; i++) pixels[i] /= alpha;
    pixels[at + 3] = alpha * constant * 255;
  };
}

/** A picture from another surface, whose top left corner is its origin. */
const copy =
  (isStretched: boolean, createChange: (record: RecordReader) => ChangePixel): RecordHandler =>
  (player, record) => {
    const [x, y, w, h] = record.int32s(24, 4);
    const bitmap = readBitmap(record, 84);
    if (!bitmap) {
      fillBox(player, [x, y, x + w, y + h], record.uint32(40));
      return;
    }
    const [left, top] = record.int32s(44, 2);
    // Only stretched copies have a source size of their own; the others take as many pixels as the
    // target box has units.
    const [width, height] = isStretched ? record.int32s(100, 2) : [w, h];
    // Signs are dropped for cropping, while the target's width and height keep theirs on the way
    // to `paint`.
    const part = crop(bitmap, left, top, Math.abs(width), Math.abs(height));
    changePixels(part, createChange(record));
    paint(player, part, [x, y, w, h]);
  };

/** A bitmap as it is in files, whose bottom left corner is its origin. */
const draw =
  (isStretched: boolean): RecordHandler =>
  (player, record) => {
    const bitmap = readBitmap(record, 48);
    if (!bitmap) return;
    const [x, y, left, bottom, width, height] = record.int32s(24, 6);
    const [w, h] = [Math.abs(width), Math.abs(height)];
    // The decoded rows start at the top but the record counts from the bottom. In a bitmap 100
    // high, a part 30 high with its bottom at 10 starts at row 100 - 10 - 30 = 60.
    const part = crop(bitmap, left, bitmap.height - bottom - h, w, h);
    // The unstretched record is given operation 0, which has no neutral colour, so it is painted
    // opaque.
    changePixels(part, combine(isStretched ? record.uint32(68) : 0));
    // A stretched bitmap has a target size in units, which `paint` scales. An unstretched one is
    // put down at its size in pixels.
    if (isStretched) paint(player, part, [x, y, ...record.int32s(72, 2)]);
    else player.target.PutImage(player.state, part.pixels, x, y, part.width, part.height, w, h);
  };

/** Pictures made of pixels. */
export const bitmapRecords: RecordHandlers = {
  76: copy(false, record => combine(record.uint32(40))),
  77: copy(true, record => combine(record.uint32(40))),
  80: draw(false),
  81: draw(true),
  114: copy(true, blend),
  116: copy(true, record => hideColor(record.uint8(40), record.uint8(41), record.uint8(42))),
};
