import type { Figure } from './artwork.ts';
import {
  type Block,
  drawTile,
  type Faces,
  paint,
  place,
  placeOnFace,
  ROUNDING,
  readRow,
  readWithMargins,
} from './faces.ts';
import { puck, slab } from './networkDevices.ts';
import { simplify, toStencilPath } from './outlines.ts';
import { ban, disc, warning } from './plates.ts';

/** The part of a block's height that its front takes; the rest is the edge below it. */
const FRONT = 0.86;
/** How far a cube goes back, as a part of its shorter side. */
const DEPTH = 0.2;

/** The edge below the front of a block, whose corners are round. */
const drawEdge = (width: number, height: number, radius: number): string => {
  const front = height * FRONT;
  return toStencilPath(
    simplify(
      `M0 ${front - radius}Q0 ${front} ${radius} ${front}L${width - radius} ${front}Q${width} ${front} ${width} ${front - radius}` +
        `L${width} ${height - radius}Q${width} ${height} ${width - radius} ${height}L${radius} ${height}Q0 ${height} 0 ${height - radius}Z`,
    ),
  );
};

/** What lies behind the white icon takes the colour of the cell, and its further faces are shades of that. */
const blocks: Record<Exclude<Figure['form'], 'glyph'>, (block: Block) => Faces> = {
  puck,
  slab,
  disc,
  warning,
  ban,

  tile: ({ icon, width, height }) => ({
    body: drawTile(width, height),
    faces: placeOnFace(icon, [0, 0, width, height]),
  }),

  /** A front with an edge below it. */
  block({ icon, width, height }) {
    const radius = Math.min(width, height) * ROUNDING;
    return {
      body: drawTile(width, height),
      faces: paint('#000000', drawEdge(width, height, radius), 0.25) + placeOnFace(icon, [0, 0, width, height * FRONT]),
    };
  },

  /** Seen from the upper right. */
  cube({ icon, width, height }) {
    const depth = Math.min(width, height) * DEPTH;
    const [front, top] = [width - depth, depth];
    const draw = (path: string): string => toStencilPath(simplify(path));
    return {
      body: draw(`M0 ${top}L${depth} 0L${width} 0L${width} ${height - depth}L${front} ${height}L0 ${height}Z`),
      faces:
        paint('#ffffff', draw(`M0 ${top}L${depth} 0L${width} 0L${front} ${top}Z`), 0.4) +
        paint('#000000', draw(`M${front} ${top}L${width} 0L${width} ${height - depth}L${front} ${height}Z`), 0.25) +
        placeOnFace(icon, [0, top, front, height - top]),
    };
  },
};

export function createFigure({ name, icon, form, size, colour }: Figure): string {
  const [width, height] = size ?? [96, 96];
  const open = `<shape name="${name}" w="${width}" h="${height}" aspect="fixed" strokewidth="inherit"><background>`;
  const fillColour = colour ? `<fillcolor color="${colour}"/>` : '';
  if (form === 'glyph') {
    const path = place(size || icon.includes(' ') ? readRow(icon) : readWithMargins(icon), [0, 0, width, height]);
    return `${open}${fillColour}${path}</background><foreground><fill/></foreground></shape>`;
  }
  const { body, faces } = blocks[form]({ icon, width, height });
  return `${open}${fillColour}${body}<fill/></background><foreground>${faces}</foreground></shape>`;
}
