import type { Figure } from './artwork.ts';
import { readIcon } from './icons.ts';
import { measure, simplify, toStencilPath } from './outlines.ts';

/** The side of the square that each icon has. */
const GRID = 24;
/** Between icons in a row. */
const GAP = 1;
/** The part of a block's height that its front takes; the rest is the edge below it. */
const FRONT = 0.86;
/** The radius of a block's corners, as a part of its shorter side. */
const ROUNDING = 0.1;
/** How far a cube goes back, as a part of its shorter side. */
const DEPTH = 0.2;

type Area = readonly [x: number, y: number, width: number, height: number];

interface Icons {
  path: string;
  width: number;
  height: number;
}

/** Icons in a row, without margins. */
export function readRow(names: string): Icons {
  const icons = names.split(' ').map(name => {
    const outline = simplify(readIcon(name).path);
    return { outline, box: measure(outline) };
  });
  const height = Math.max(...icons.map(({ box }) => box.height));
  let width = -GAP;
  const paths = icons.map(({ outline, box }) => {
    outline.translate(width + GAP - box.x, (height - box.height) / 2 - box.y);
    width += GAP + box.width;
    return outline.toString();
  });
  return { path: paths.join(''), width, height };
}

/** Logos fill their squares; they get the margins that the icons have. */
function readWithMargins(name: string): Icons {
  const { path, colour } = readIcon(name);
  if (!colour) return { path, width: GRID, height: GRID };
  return { path: simplify(path).translate(2, 2).toString(), width: GRID + 4, height: GRID + 4 };
}

/** The part of a face that the icon on it takes, with its own margins. */
const SHARE = 0.85;

/** The icons as large as the box allows, in its middle. */
function place(icons: Icons, [x, y, width, height]: Area): string {
  const scale = Math.min(width / icons.width, height / icons.height);
  const left = x + (width - icons.width * scale) / 2;
  const top = y + (height - icons.height * scale) / 2;
  return toStencilPath(simplify(icons.path).scale(scale).translate(left, top));
}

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

const paint = (colour: string, path: string, alpha = 1): string =>
  `<save/><fillcolor color="${colour}"/><fillalpha alpha="${alpha}"/>${path}<fill/><restore/>`;

const placeOnFace = (icon: string, [x, y, width, height]: Area): string => {
  const side = Math.min(width, height) * SHARE;
  const area = [x + (width - side) / 2, y + (height - side) / 2, side, side] as const;
  return paint('#ffffff', place(readWithMargins(icon), area));
};

type Block = Pick<Figure, 'icon'> & { width: number; height: number };

const drawTile = (width: number, height: number): string =>
  `<roundrect x="0" y="0" w="${width}" h="${height}" arcsize="${ROUNDING * 100}"/>`;

/** What lies behind the white icon takes the colour of the cell, and its further faces are shades of that. */
const blocks: Record<Exclude<Figure['form'], 'glyph'>, (block: Block) => { body: string; faces: string }> = {
  tile: ({ icon, width, height }) => ({
    body: drawTile(width, height),
    faces: placeOnFace(icon, [0, 0, width, height]),
  }),

  /** With an edge below the front. */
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
