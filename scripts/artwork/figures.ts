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

/** The icons as large as the box allows, in its middle. */
function place(icons: Icons, [x, y, width, height]: readonly [number, number, number, number]): string {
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

export function createFigure({ name, icon, form, size, colour }: Figure): string {
  const [width, height] = size ?? [96, 96];
  const open = `<shape name="${name}" w="${width}" h="${height}" aspect="fixed" strokewidth="inherit"><background>`;
  const fillColour = colour ? `<fillcolor color="${colour}"/>` : '';
  if (form === 'glyph') {
    const path = place(size || icon.includes(' ') ? readRow(icon) : readWithMargins(icon), [0, 0, width, height]);
    return `${open}${fillColour}${path}</background><foreground><fill/></foreground></shape>`;
  }
  const radius = Math.min(width, height) * ROUNDING;
  const side = Math.min(width, height * FRONT) * 0.8;
  const front = place(readWithMargins(icon), [(width - side) / 2, (height * FRONT - side) / 2, side, side]);
  const body = `<roundrect x="0" y="0" w="${width}" h="${height}" arcsize="${ROUNDING * 100}"/><fill/>`;
  const faces = paint('#000000', drawEdge(width, height, radius), 0.25) + paint('#ffffff', front);
  return `${open}${fillColour}${body}</background><foreground>${faces}</foreground></shape>`;
}
