/*
 * Walks through the records of an enhanced metafile and hands each one to the handler that a
 * single table holds for its type. The handlers share one player, whose state later records build
 * on, so they must run in file order. The header record, type 1, sets the scale and starts the
 * target with the picture's edges. Types without a handler are logged and stepped over.
 */
import { Player } from './Player';
import { RecordReader } from './RecordReader';
import { getRecordName } from './recordNames';
import { bitmapRecords } from './records/bitmaps';
import { figureRecords } from './records/figures';
import { mappingRecords } from './records/mapping';
import { objectRecords } from './records/objects';
import { pathRecords } from './records/paths';
import type { RecordHandlers } from './records/RecordHandler';
import { textRecords } from './records/texts';
import type { ToContext2D } from './ToContext2D';

const endOfFile = 14;
const recordHeaderSize = 8;
const comment = 70;

/**
 * The picture's edges in pixels. The frame says which part of the plane the picture takes; metafiles without one are
 * as large as what they draw.
 */
function getEdges({ pixelsPerMillimeter }: Player, record: RecordReader): number[] {
  // Even places are horizontal edges and odd ones vertical, hence `i % 2`. The frame counts
  // hundredths of a millimetre: 2540 at 4 pixels per millimetre is 25.4 * 4 = 101.6, rounded to
  // 102.
  const frame = record.int32s(24, 4).map((edge, i) => Math.round((edge / 100) * pixelsPerMillimeter[i % 2]));
  return frame[2] > frame[0] && frame[3] > frame[1] ? frame : record.int32s(8, 4);
}

function start(player: Player, record: RecordReader): void {
  const [width, height, millimetersX, millimetersY] = record.int32s(72, 4);
  // A zero here would give a scale of zero or infinity, so the player then keeps the scale it has.
  // This has to come before the edges are worked out, because they depend on it.
  if (width > 0 && height > 0 && millimetersX > 0 && millimetersY > 0) {
    player.pixelsPerMillimeter = [width / millimetersX, height / millimetersY];
  }
  const [left, top, right, bottom] = getEdges(player, record);
  player.target.Start(left, top, right, bottom);
}

const handlers: RecordHandlers = {
  ...mappingRecords,
  ...objectRecords,
  ...figureRecords,
  ...pathRecords,
  ...bitmapRecords,
  ...textRecords,
  1: start,
  // Empty handlers keep these two types out of the log.
  [endOfFile]: () => {},
  [comment]: () => {},
};

/** Carries out the records of an enhanced metafile, one after another. */
export function parseEMF(buffer: ArrayBuffer | Uint8Array, target: ToContext2D): void {
  // An array may be a window into a larger buffer, so the view below takes over its offset and
  // length.
  const bytes = buffer instanceof Uint8Array ? buffer : new Uint8Array(buffer);
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const player = new Player(target);
  let offset = 0;
  while (offset + recordHeaderSize <= view.byteLength) {
    const type = view.getUint32(offset, true);
    const size = view.getUint32(offset + 4, true);
    // With a size of 0 the offset would never move on and the loop would not end.
    if (size < recordHeaderSize) throw new Error(`A metafile record at ${offset} has no size`);
    const handle = handlers[type];
    if (handle) handle(player, new RecordReader(view, offset, type, size));
    else console.log(getRecordName(type), size, offset);
    if (type === endOfFile) break;
    offset += size;
  }
}
