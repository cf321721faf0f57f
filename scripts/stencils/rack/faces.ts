/** The front and rear faces of devices in a rack, put together from what can be seen on them. */

/** The height of a unit. Stencil sets declare whole numbers. */
const UNIT = 14.8;
export const heightOf = (units: number): number => Math.round(units * UNIT);

export const INK = '#000000';
const DARK = '#3c4650';
const METAL = '#c8ced4';
const LIGHT = '#8fd14f';

/** Rectangles of one size in rows and columns. */
const grid = (x: number, y: number, w: number, h: number, columns: number, rows = 1, gap = 0.8): string =>
  Array.from({ length: columns * rows }, (_, i) => {
    const column = i % columns;
    const row = Math.floor(i / columns);
    return `R${(x + column * (w + gap)).toFixed(2)} ${(y + row * (h + gap)).toFixed(2)} ${w} ${h}`;
  }).join('');

export type Part = (height: number) => string;

/** Network ports: `count` of them in two rows, or in one. */
export const ports =
  (x: number, count: number, rows = 2, size = 3.6): Part =>
  h =>
    `${DARK}! ${grid(x, (h - rows * (size + 0.8)) / 2, size, size, Math.ceil(count / rows), rows)}`;
/** Drives that lie or stand between x and the right end. */
export const drives =
  (x: number, width: number, columns: number, rows = 1): Part =>
  h => {
    const w = (width - columns + 1) / columns;
    const rowHeight = (h - 3 - rows + 1) / rows;
    const bays = grid(x, 1.5, w, rowHeight, columns, rows, 1);
    const places = Array.from({ length: columns * rows }, (_, i) => {
      const left = x + (i % columns) * (w + 1) + w - 2;
      const top = 1.5 + Math.floor(i / columns) * (rowHeight + 1) + rowHeight - 2;
      return `R${left.toFixed(2)} ${top.toFixed(2)} 1 1`;
    });
    return `#5b6670! ${bays}; ${LIGHT}! ${places.join('')}`;
  };
/** Openings for air. */
export const vent =
  (x: number, width: number, top = 3, bottom = 3): Part =>
  h =>
    `${DARK}! ${grid(x, top, 1, h - top - bottom, Math.floor(width / 2), 1, 1)}`;
export const display =
  (x: number, width: number, height = 7): Part =>
  h =>
    `#9fd3e6 R${x} ${(h - height) / 2} ${width} ${height}`;
export const lights =
  (x: number, count: number): Part =>
  h =>
    `${LIGHT}! ${Array.from({ length: count }, (_, i) => `O${x + i * 2.4} ${h / 2} 0.8`).join('')}`;
/** Power supplies with a fan and a socket. */
export const supplies =
  (x: number, count: number, width = 20): Part =>
  h =>
    Array.from({ length: count }, (_, i) => {
      const left = x + i * (width + 1);
      const r = Math.min(h / 2 - 3, width / 4 - 0.5, 8);
      return `${METAL} R${left} 1.5 ${width} ${h - 3}; ${DARK}! O${left + width / 4 + 0.5} ${h / 2} ${r} R${left + width / 2 + 1.5} ${h / 2 - 3} ${width / 2 - 3} 6`;
    }).join('; ');
export const fans =
  (x: number, count: number, size: number): Part =>
  h =>
    `${DARK} ${Array.from({ length: count }, (_, i) => `O${x + size / 2 + i * (size + 1)} ${h / 2} ${Math.min(size, h - 2) / 2}`).join('')}`;
export const sockets =
  (x: number, count: number, pitch = 8): Part =>
  h =>
    `${DARK} ${Array.from({ length: count }, (_, i) => `R${x + i * pitch} ${h / 2 - 2.5} 5 5`).join('')}`;
export const label =
  (text: string, x: number, size = 6, color = ''): Part =>
  h =>
    `"${text}" ${x} ${h / 2} ${size} ${color}`;
export const panel =
  (x: number, width: number, color = METAL): Part =>
  h =>
    `${color} R${x} 1.5 ${width} ${h - 3}`;
/** Lines of cards or blades, which lie in the chassis. */
export const cards =
  (x: number, width: number, rows: number, columns = 1): Part =>
  h => {
    const rowHeight = (h - 3 - rows + 1) / rows;
    const w = (width - columns + 1) / columns;
    const ejectors = Array.from({ length: rows * columns }, (_, i) => {
      const left = x + (i % columns) * (w + 1);
      const y = 1.5 + Math.floor(i / columns) * (rowHeight + 1) + rowHeight / 2 - 1.2;
      return `R${(left + 2).toFixed(2)} ${y.toFixed(2)} 3 2.4R${(left + w - 5).toFixed(2)} ${y.toFixed(2)} 3 2.4`;
    });
    return `#b4bcc4! ${grid(x, 1.5, w, rowHeight, columns, rows, 1)}; ${DARK}! ${ejectors.join('')}`;
  };

/** A face with ears, between which its parts lie from x = 6 to 6 less than the width. */
export const face = (units: number, parts: readonly Part[], width = 160): string => {
  const h = heightOf(units);
  const screws = `O2.5 4 1 O2.5 ${h - 4} 1 O${width - 2.5} 4 1 O${width - 2.5} ${h - 4} 1`;
  return [
    `${width}x${h}`,
    `R0 0 ${width} ${h}`,
    `- M5 0V${h} M${width - 5} 0V${h} ${screws}`,
    ...parts.map(part => part(h)),
    `@ 0 ${h / 2} ${width} ${h / 2}`,
  ].join('; ');
};

/** A face with one rack unit that most switches have: ports, faster ports, lights. */
export const networkSwitch = (portCount: number, uplinks = 4, units = 1): string =>
  face(units, [lights(9, 3), ports(18, portCount), ports(125, uplinks, uplinks > 4 ? 2 : 1, 4.4)]);
/** Servers with drives that stand (2.5″) or lie (3.5″). */
export const server = (units: number, columns: number, rows = 1): string =>
  face(units, [lights(9, 2), drives(15, 122, columns, rows), vent(140, 12)]);
