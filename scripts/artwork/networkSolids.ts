/*
 * Builds the solids for buildings and network equipment from a few numbers such as floors, units,
 * ports or cards. A face is a list of parts, each a colour with a path, and the paths are either
 * rectangles written as "R x y width height" or the result of a grid. Positions are fractions of
 * the box, so the details grow with it. A building takes its three measures as given, while the
 * other kinds take a width and a height and get their box from fitBox. Details must therefore be
 * measured from that box and not from the size passed in.
 */
import { fitBox, grid, type Part, type Solid } from './solids.ts';

/** Buildings and equipment of network diagrams. */

const DARK = '#2b343b';
/**
 * The windows of buildings.
 */
const GLASS = '#cfe6f5';
/**
 * The small lamps on devices and on the unmarked units of cabinets.
 */
const LIGHT = '#8fd14f';

/**
 * The two measures handed to fitBox, unlike the three that a solid has.
 */
type Size = readonly [width: number, height: number];

/** A house with windows on both sides. */
export function building(
  size: Solid['size'],
  colour: string,
  floors: number,
  at: Solid['at'] = [0, 0, 0],
  roofIcon?: string,
): Solid {
  // The front spans the length and the side the width; both share the height.
  const [length, width, height] = size;
  const windows = (side: number): Part[] => {
    // The number of columns follows the proportions of the side, so that windows look alike on
    // both. With 4 floors and a height of 40, a side of 60 gives 4.8, rounded to 5 columns, and a
    // side of 10 gives 0.8, which the minimum raises to 2.
    const columns = Math.max(2, Math.round((side / height) * floors * 0.8));
    return [[GLASS, grid([side * 0.05, height * 0.06, side * 0.9, height * 0.82], columns, floors, 0.42)]];
  };
  return { at, size, colour, front: windows(length), side: windows(width), icon: roofIcon };
}

/** A cabinet with a number of units. Those that are marked have another colour. */
export function cabinet(size: Size, units: number, colour: string, marked: readonly number[] = []): Solid {
  // The box, not the size, is the measure for what follows, and its middle value plays no part on
  // the front.
  const box = fitBox(...size, 0.55);
  const [length, , height] = box;
  // The units share 92 percent of the height, which leaves 4 percent free at either end. With a
  // height of 100 and 10 units the pitch is 9.2: the first unit starts at 4 and the last ends at
  // 96.
  const pitch = (height * 0.92) / units;
  const unit = (index: number): readonly [number, number, number, number] => [
    length * 0.08,
    height * 0.04 + index * pitch,
    length * 0.84,
    pitch,
  ];
  // Marks count from 0, so 0 is the first unit. A mark outside the range of units has no effect.
  const front = Array.from({ length: units }, (_, index): Part[] => {
    const [x, y, w, h] = unit(index);
    const isMarked = marked.includes(index);
    // The plate takes 80 percent of the pitch, which leaves a gap of a fifth of it between
    // neighbours. A marked unit has a row of eight fields across it, any other a single lamp near
    // the end of the plate.
    return [
      [isMarked ? '#f28c28' : '#8796a3', `R${x} ${y + h * 0.1} ${w} ${h * 0.8}`],
      isMarked
        ? ['#ffffff', grid([x + w * 0.1, y + h * 0.25, w * 0.8, h * 0.5], 8, 1)]
        : [LIGHT, `R${x + w * 0.84} ${y + h * 0.38} ${w * 0.08} ${h * 0.24}`],
    ];
  });
  // Each unit gives a list of two parts, but a face takes one flat list.
  return { size: box, colour, front: front.flat() };
}

/** A flat device with rows of ports. */
export function device(
  size: Size,
  colour: string,
  { ports = 8, rows = 1, share = 0.62, icon }: { ports?: number; rows?: number; share?: number; icon?: string } = {},
): Solid {
  // Ports are spread over the rows and rounded up to full columns, so 24 ports in 2 rows give 12
  // columns, and 9 ports in 2 rows give 5 columns with room for 10.
  const box = fitBox(...size, share);
  const [length, , height] = box;
  return {
    size: box,
    colour,
    icon,
    front: [
      [LIGHT, grid([length * 0.04, height * 0.25, length * 0.1, height * 0.5], 2, 1, 0.4)],
      [DARK, grid([length * 0.18, height * 0.12, length * 0.78, height * 0.76], Math.ceil(ports / rows), rows, 0.3)],
    ],
  };
}

/** A chassis whose cards lie above each other. */
export function chassis(size: Size, colour: string, cards: number, icon?: string): Solid {
  // The share is fixed here, while a device lets its caller choose it.
  const box = fitBox(...size, 0.6);
  const [length, , height] = box;
  return {
    size: box,
    colour,
    icon,
    front: Array.from({ length: cards }, (_, index): Part[] => {
      // The same margins as in a cabinet: with a height of 100 and 4 cards, each is 23 high, and
      // they start at 4, 27, 50 and 73, so the last ends at 96.
      const [y, h] = [height * (0.04 + (0.92 * index) / cards), (height * 0.92) / cards];
      return [
        ['#dfe5ea', `R${length * 0.05} ${y + h * 0.08} ${length * 0.9} ${h * 0.84}`],
        [DARK, grid([length * 0.1, y + h * 0.25, length * 0.8, h * 0.5], 10, 1)],
      ];
    }).flat(),
  };
}
