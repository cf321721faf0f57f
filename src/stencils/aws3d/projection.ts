/**
 * Outlines of the icons. Everything is given in fractions of the cell's size: "0 0.25, 0.5 0, 1 0.25" are three
 * corners.
 */

const toCorner = (corner: string): string => {
  const [x, y] = corner.trim().split(' ');
  return `(${x}w, ${y}h)`;
};

export const polygon = (...figures: string[]): string =>
  figures.map(corners => `${corners.split(',').map(toCorner).join(' ')} Z `).join('');

/** Open lines, each from corner to corner. */
export const lines = (...figures: string[]): string =>
  figures.map(corners => `M${corners.split(',').map(toCorner).join(' L')} `).join('');

type Vector = readonly [x: number, y: number];

/** A square that lies on one side of a block: its lower left corner, and the way to the lower right and upper left one. */
export interface Face {
  corner: Vector;
  right: Vector;
  up: Vector;
}

/** The upper side of a block that is `depth` high in the picture. It is read from the left. */
export const topFace = (depth: number): Face => ({
  corner: [0, depth / 2],
  right: [0.5, depth / 2],
  up: [0.5, -depth / 2],
});

const round = (value: number): number => Math.round(value * 1e4) / 1e4;

/** Lays a path "M0.1 0.1L0.9 0.1C…Z" onto a face, whose corners are 0 0 and 1 1. */
export const lay = ({ corner, right, up }: Face, path: string): string =>
  path.replace(/([MLCQZ])([^MLCQZ]*)/g, (_, letter: string, numbers: string) => {
    if (letter === 'Z') return 'Z ';
    const values = numbers
      .trim()
      .split(/[\s,]+/)
      .map(Number);
    const places = values.flatMap((x, i) => {
      if (i % 2) return [];
      const y = values[i + 1];
      return [`${round(corner[0] + x * right[0] + y * up[0])}w`, `${round(corner[1] + x * right[1] + y * up[1])}h`];
    });
    return `${letter}(${places.join(', ')}) `;
  });

/** A circle as a path. Its inside stays open in a larger one that runs the other way round. */
export const circle = (x: number, y: number, r: number, isHole = false): string => {
  const k = 0.5523 * r * (isHole ? -1 : 1);
  const [top, bottom] = [y + r, y - r];
  const [first, second] = isHole ? [x - r, x + r] : [x + r, x - r];
  return `M${x} ${top}C${x + k} ${top} ${first} ${y + Math.abs(k)} ${first} ${y}C${first} ${y - Math.abs(k)} ${x + k} ${bottom} ${x} ${bottom}C${x - k} ${bottom} ${second} ${y - Math.abs(k)} ${second} ${y}C${second} ${y + Math.abs(k)} ${x - k} ${top} ${x} ${top}Z`;
};

/** A long ring. */
export const OVAL = 'M0.42 0.78C0.85 1.1 1.1 0.85 0.78 0.42L0.58 0.22C0.15 -0.1 -0.1 0.15 0.22 0.58Z';
