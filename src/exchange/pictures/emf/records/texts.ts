/*
 * Replays a metafile's text records on a player. The small handlers at the end store colours,
 * alignment and background mode in its settings, and later text records read them, so the order of
 * the records matters. A text record is decoded into a string, a reference point and a width;
 * `place` then picks the point that counts, and `drawText` makes a matrix and, where needed, a
 * background box from them.
 */
import type { Matrix } from '../matrices';
import type { Player } from '../Player';
import type { RecordReader } from '../RecordReader';
import { UDOC } from '../UDOC';
import type { RecordHandler, RecordHandlers } from './RecordHandler';

const options = { isOpaque: 0x2, hasGlyphs: 0x10, hasNoBox: 0x100, hasBytes: 0x200 };
/**
 * The last two are masks over several bits. `center` (6) contains the bit of `right` (2) and
 * `baseline` (24) that of `bottom` (8), so the masked value must be compared as a whole; a test of
 * single bits would take centred texts for right-aligned ones.
 */
const align = { movesPosition: 0x1, horizontal: 0x6, vertical: 0x18 };
const right = 2;
const center = 6;
const bottom = 8;
const baseline = 24;

/** The usual proportions of fonts: of the letters' height to a line's, and how far letters rise and fall. */
const proportions = { letters: 0.87, ascent: 0.9, descent: 0.21 };

/** How far the given point lies above the baseline, for letters of height 1. */
const getRise = (textAlign: number): number => {
  const vertical = textAlign & align.vertical;
  if (vertical === baseline) return 0;
  return vertical === bottom ? -proportions.descent : proportions.ascent;
};

/** Draws a text at a logical point. Its width is in logical units. */
function drawText(player: Player, text: string, point: [number, number], width: number): void {
  const { state, settings, target } = player;
  const { font, textAlign, textColor } = settings;
  const [scaleX, scaleY] = player.getScale();
  const height = (font.height || 12) * Math.abs(scaleY);
  // A negative height is that of the letters, a positive one that of the line: at scale 1, -20
  // gives a size of 20, but 20 gives 17.4.
  const size = height < 0 ? -height : height * proportions.letters;
  const angle = (font.orientation / 10) * (Math.PI / 180);
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const [x, y] = UDOC.G.adjustCoordinates(state, ...point);
  const rise = getRise(textAlign) * size;
  // The shift from the reference point to the baseline is turned with the text, so rotated letters
  // keep their distance from the point.
  const matrix: Matrix = [cos, -sin, -sin, -cos, x + sin * rise, y + cos * rise];
  const horizontal = textAlign & align.horizontal;
  const alignment = horizontal === center ? 2 : horizontal === right ? 1 : 0;
  if (settings.isBackgroundOpaque && !angle) {
    const left = point[0] - width * [0, 1, 0.5][alignment];
    // `rise` and `size` are already scaled; dividing by `scaleY` brings the edges back to logical
    // units, like `left`.
    const [top, end] = [-proportions.ascent, proportions.descent].map(edge => point[1] + (rise + edge * size) / scaleY);
    player.fillBox([left, top, left + width, end], settings.backgroundColor);
  }
  target.PutText(
    {
      ...state,
      fill: { color: textColor, alpha: 1 },
      font: {
        ...state.font,
        Tf: font.name,
        Tfs: size,
        Tal: alignment,
        Tun: font.isUnderlined ? 1 : 0,
        Tm: matrix,
      },
    },
    text,
    Math.abs(width * scaleX),
  );
}

function place(player: Player, text: string, reference: number[], width: number): void {
  const { state, settings } = player;
  const isMoving = !!(settings.textAlign & align.movesPosition);
  const point = (isMoving ? state.cpos : reference) as [number, number];
  if (text.trim()) drawText(player, text, point, width);
  // Blank texts aren't drawn but still move the position: from x = 100, a width of 18 leads to
  // 118.
  if (isMoving) state.cpos = [point[0] + width, point[1]];
}

const sum = (values: number[]): number => values.reduce((total, value) => total + value, 0);

/** A text at a point, with the advance of each of its characters. */
const drawPlacedText =
  (isWide: boolean): RecordHandler =>
  (player, record) => {
    const [x, y, length, textAt, flags] = record.int32s(36, 5);
    // This comes before the check of the length, so a record without characters still fills its
    // box.
    if (flags & options.isOpaque) player.fillBox(record.int32s(56, 4), player.settings.backgroundColor);
    // Numbers of glyphs tell nothing without the very font.
    if (!length || flags & options.hasGlyphs) return;
    const text = readText(player, record, textAt, length, isWide);
    const advancesAt = record.uint32(72);
    const width = advancesAt ? sum(record.int32s(advancesAt, length)) : 0;
    place(player, text, [x, y], width);
  };

const readText = (player: Player, record: RecordReader, at: number, length: number, isWide: boolean): string =>
  isWide ? record.text(at, length * 2, 'utf-16le') : record.text(at, length, player.settings.font.encoding);

function drawSmallText(player: Player, record: RecordReader): void {
  const [x, y, length, flags] = record.int32s(8, 4);
  if (flags & options.hasGlyphs) return;
  // The box takes 16 bytes; without it the text begins that much earlier.
  const textAt = flags & options.hasNoBox ? 36 : 52;
  place(player, readText(player, record, textAt, length, !(flags & options.hasBytes)), [x, y], 0);
}

/** Texts and what they look like. */
export const textRecords: RecordHandlers = {
  18: (player, record) => {
    player.settings.isBackgroundOpaque = record.uint32(8) === 2;
  },
  22: (player, record) => {
    player.settings.textAlign = record.uint32(8);
  },
  24: (player, record) => {
    player.settings.textColor = record.color(8);
  },
  25: (player, record) => {
    player.settings.backgroundColor = record.color(8);
  },
  83: drawPlacedText(false),
  84: drawPlacedText(true),
  108: drawSmallText,
};
