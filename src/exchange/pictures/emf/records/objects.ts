/*
 * Creates pens, brushes and fonts and puts them to use. Creating only stores an object in
 * `player.objects` under the number that the record gives. A later select record looks the number
 * up there or among the stock objects, and copies the object's properties into the player's state
 * and settings, which drawing relies on. Deleting frees the number.
 */
import type { Rgb } from '../DrawingState';
import type { Brush, DrawingObject, Font, Pen, Player } from '../Player';
import type { RecordReader } from '../RecordReader';
import { getMeanColor, readBitmap } from './bitmaps';
import type { RecordHandlers } from './RecordHandler';

/** Dashes and gaps as multiples of the pen's width, by the pen's style. */
const dashes: Record<number, number[]> = {
  1: [3, 1],
  2: [1, 1],
  3: [3, 1, 1, 1],
  4: [3, 1, 1, 1, 1, 1],
  8: [1, 1],
};
const invisiblePen = 5;
const customDashes = 7;
const caps: CanvasLineCap[] = ['round', 'square', 'butt'];
const joins: CanvasLineJoin[] = ['round', 'bevel', 'miter'];

const invisibleBrush = 1;
const hatchedBrush = 2;
/** About as much of the ground as the lines of a hatched area cover. */
const hatchAlpha = 0.25;

/**
 * Several things are packed into the style: the low four bits choose the dashes, bits 8 to 11 the
 * cap and bits 12 to 15 the join. So 0x2102 means dashes [1, 1], a square cap and a miter join.
 * Custom lengths are divided by the width to become multiples like the fixed ones: 6 and 4 at
 * width 2 become 3 and 2. Unlisted styles give a solid line.
 */
const createPen = (style: number, width: number, color: Rgb, custom: number[] = []): Pen => ({
  kind: 'pen',
  isVisible: (style & 15) !== invisiblePen,
  color,
  width,
  dash: (style & 15) === customDashes ? custom.map(length => length / Math.max(1, width)) : (dashes[style & 15] ?? []),
  cap: caps[(style >> 8) & 15] ?? 'round',
  join: joins[(style >> 12) & 15] ?? 'round',
});

const createBrush = (color: Rgb, alpha = 1): Brush => ({ kind: 'brush', isVisible: alpha > 0, color, alpha });

const gray = (level: number): Rgb => [level, level, level];

/** Objects that every metafile may use without creating them. Fonts among them leave the font as it is. */
const stock: Record<number, DrawingObject> = {
  0: createBrush(gray(1)),
  1: createBrush(gray(0.75)),
  2: createBrush(gray(0.5)),
  3: createBrush(gray(0.25)),
  4: createBrush(gray(0)),
  5: createBrush(gray(0), 0),
  6: createPen(0, 1, gray(1)),
  7: createPen(0, 1, gray(0)),
  8: createPen(invisiblePen, 1, gray(0)),
  18: createBrush(gray(1)),
  19: createPen(0, 1, gray(0)),
};

const latin = 'windows-1252';
const encodings: Record<number, string> = {
  128: 'shift_jis',
  129: 'euc-kr',
  134: 'gb18030',
  136: 'big5',
  161: 'windows-1253',
  162: 'windows-1254',
  163: 'windows-1258',
  177: 'windows-1255',
  178: 'windows-1256',
  186: 'windows-1257',
  204: 'windows-1251',
  222: 'windows-874',
  238: 'windows-1250',
};

const boldWeight = 600;
/**
 * In bytes, so 32 units of UTF-16.
 */
const faceNameLength = 64;

function readFont(record: RecordReader): Font {
  // The name ends at the first null character; what follows it in the field is ignored.
  const face = record.text(40, faceNameLength, 'utf-16le').split('\0')[0] || 'Arial';
  // The style becomes part of the name unless the face mentions it already: weight 700 turns
  // "Arial" into "Arial Bold", but "Arial Bold" stays.
  const bold = record.int32(28) >= boldWeight && !/bold/i.test(face) ? ' Bold' : '';
  const italic = record.uint8(32) && !/italic|oblique/i.test(face) ? ' Italic' : '';
  return {
    kind: 'font',
    name: face + bold + italic,
    height: record.int32(12),
    isUnderlined: record.uint8(33) !== 0,
    orientation: record.int32(20),
    encoding: encodings[record.uint8(35)] ?? latin,
  };
}

function readBrush(record: RecordReader): Brush {
  const style = record.uint32(12);
  // An opacity of 0 makes the brush invisible, so selecting it turns filling off.
  if (style === invisibleBrush) return createBrush(gray(0), 0);
  return createBrush(record.color(16), style === hatchedBrush ? hatchAlpha : 1);
}

/** An area filled with a picture gets its mean colour. */
function readPatternBrush(record: RecordReader): Brush {
  const bitmap = readBitmap(record, 16);
  // Without a readable bitmap the area becomes medium gray.
  return createBrush(bitmap ? getMeanColor(bitmap) : gray(0.5));
}

function readPen(record: RecordReader): Pen {
  // The lengths are read for every such pen, but `createPen` uses them only for the custom style.
  const lengths = Array.from({ length: record.uint32(48) }, (_, i) => record.uint32(52 + i * 4));
  return createPen(record.uint32(28), record.uint32(32), record.color(40), lengths);
}

/**
 * What to do for each kind of object. Whether to stroke or fill and the font go to the settings,
 * while colours and line properties go to the drawing state.
 */
const use: { [K in DrawingObject['kind']]: (player: Player, object: Extract<DrawingObject, { kind: K }>) => void } = {
  pen({ state, settings }, { isVisible, color, width, dash, cap, join }) {
    settings.isStroked = isVisible;
    state.stroke = { color, alpha: 1 };
    state.lineWidth = width;
    state.lineDash = dash;
    // Ends of dashes would fill the gaps.
    state.lineCap = dash.length ? 'butt' : cap;
    state.lineJoin = join;
  },
  brush({ state, settings }, { isVisible, color, alpha }) {
    settings.isFilled = isVisible;
    state.fill = { color, alpha };
  },
  font({ settings }, font) {
    settings.font = font;
  },
};

function select(player: Player, index: number): void {
  // The highest bit marks a stock object and the rest is its number: 0x80000005 is stock object 5,
  // the invisible brush.
  const object = index >>> 31 ? stock[index & 0x7fffffff] : player.objects.get(index);
  // Unknown numbers change nothing. The cast is needed because TypeScript can't tell that the
  // function found by `kind` fits this very object.
  if (object) (use[object.kind] as (player: Player, object: DrawingObject) => void)(player, object);
}

const create =
  (read: (record: RecordReader) => DrawingObject) =>
  (player: Player, record: RecordReader): void => {
    // A number that is in use already gets the new object.
    player.objects.set(record.uint32(8), read(record));
  };

/** Pens, brushes and fonts. */
export const objectRecords: RecordHandlers = {
  37: (player, record) => select(player, record.uint32(8)),
  38: create(record => createPen(record.uint32(12), record.int32(16), record.color(24))),
  39: create(readBrush),
  // A selected object stays in force after this, as the state and settings hold its properties.
  40: (player, record) => player.objects.delete(record.uint32(8)),
  82: create(readFont),
  93: create(readPatternBrush),
  94: create(readPatternBrush),
  95: create(readPen),
};
