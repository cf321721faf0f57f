/*
 * Gathers paths over several records, paints them, and limits drawing to regions. Record 59 starts
 * an empty path and switches gathering on; figures then add to it until it is ended, painted,
 * dropped or turned into a clip. `state.clips` is a list of paths: the mode `copy` starts it anew
 * and `and` adds one more. Boxes given in units are converted here, regions are taken as pixels.
 */
import type { Path } from '../DrawingState';
import type { Player } from '../Player';
import type { RecordReader } from '../RecordReader';
import { UDOC } from '../UDOC';
import type { RecordHandlers } from './RecordHandler';

/** How a new region and the current one become the next. */
const modes = { and: 1, copy: 5 };

const emptyPath = (): Path => ({ cmds: [], crds: [] });

function clipTo(player: Player, path: Path, mode: number): void {
  // Emptying the list first makes the new path the only limit. Modes other than these two change
  // nothing.
  if (mode === modes.copy) player.state.clips = [];
  if (mode === modes.copy || mode === modes.and) player.clip(path);
}

const addBox = (path: Path, [left, top, right, bottom]: number[]): void => {
  UDOC.G.add(path, 'M', left, top);
  for (const [x, y] of [
    [right, top],
    [right, bottom],
    [left, bottom],
  ])
    UDOC.G.add(path, 'L', x, y);
  UDOC.G.add(path, 'Z');
};

function clipToBox(player: Player, record: RecordReader): void {
  const [left, top, right, bottom] = record.int32s(8, 4);
  const path = emptyPath();
  // Two opposite corners are enough, since `addBox` derives the other two in pixels.
  const corners = [UDOC.G.adjustCoordinates(player.state, left, top)];
  corners.push(UDOC.G.adjustCoordinates(player.state, right, bottom));
  addBox(path, corners.flat());
  player.clip(path);
}

/** Regions are lists of boxes in pixels, whatever the units of the records are. */
function clipToRegion(player: Player, record: RecordReader): void {
  const [length, mode] = [record.uint32(8), record.uint32(12)];
  // An empty region in copy mode removes the limits altogether; in other modes it has no effect.
  if (!length) {
    if (mode === modes.copy) player.state.clips = [];
    return;
  }
  const path = emptyPath();
  const headerSize = record.uint32(16);
  const count = record.uint32(24);
  // The region's header starts at 16 and gives its own size, with boxes of 16 bytes after it. For
  // a header of 32 bytes they start at 48, 64 and so on.
  for (let i = 0; i < count; i++) addBox(path, record.int32s(16 + headerSize + i * 16, 4));
  if (mode === modes.copy) player.state.clips = [path];
  else if (mode === modes.and) player.state.clips = [...player.state.clips, path];
}

function finish(player: Player, isFilled: boolean, isStroked: boolean): void {
  // Painting ends the gathering too, even if record 60 did not come before.
  player.isGathering = false;
  player.paintPath(isFilled, isStroked);
}

/** Paths that are gathered first, and what drawing is limited to. */
export const pathRecords: RecordHandlers = {
  19: (player, record) => {
    player.state.fillRule = record.uint32(8) === 2 ? 'nonzero' : 'evenodd';
  },
  30: clipToBox,
  58: (player, record) => {
    player.state.miterLimit = record.uint32(8);
  },
  59: player => {
    player.state.pth = emptyPath();
    player.isGathering = true;
  },
  60: player => {
    // The path itself stays, ready for a later record to paint it or clip to it.
    player.isGathering = false;
  },
  61: player => player.add('Z'),
  62: player => finish(player, true, false),
  63: player => finish(player, true, true),
  64: player => finish(player, false, true),
  67: (player, record) => {
    // The path is used first and then replaced by a new object, so later figures are not added to
    // the one used for clipping.
    clipTo(player, player.state.pth, record.uint32(8));
    player.state.pth = emptyPath();
  },
  68: player => {
    // The gathered path is given up without being painted.
    player.isGathering = false;
    player.state.pth = emptyPath();
  },
  75: clipToRegion,
};
