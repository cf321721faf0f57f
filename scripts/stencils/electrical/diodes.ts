/*
 * Draws diodes and parts that give or take light, as texts with a box size and the pieces of the
 * drawing. The symbols are put together from shared leads, triangles, arrows and display segments,
 * and differ mostly in the few strokes added to them. Plain diodes have their axis at 30; those
 * with arrows above them sit lower, on an axis at 42, and need the second set of leads and
 * triangle.
 */
import type { Symbols } from '../symbols.ts';

/**
 * The gap from 30 to 70 is just what the triangle fills.
 */
const leads = '= M0 30H30 M70 30H100';
const triangle = 'M30 0L70 30L30 60Z';

/** Two arrows that leave the symbol to its upper right, or hit it from there. */
const lightOut = '- M52 12L62 2M56 2H62V8 M64 16L74 6M68 6H74V12';
/**
 * The corner of each head is the end that the arrow points to: 62, 12 and 74, 16 here, the lower
 * left ends of the shafts.
 */
const lightIn = '- M72 2L62 12M62 6V12H68 M84 6L74 16M74 10V16H80';

/**
 * The hooks on the bar at 70 tell the kinds apart. The varactor has a second bar at 78, so its
 * right lead starts there. Symbols within a circle are 80 high and have an axis at 40, which rules
 * out the shared pieces.
 */
export const diodes: Symbols = {
  Diode: `100x60; ${leads}; ${triangle}; - M70 0V60`,
  'Gunn Diode': `100x60; = M0 30H20 M80 30H100; M20 0L50 30L20 60Z; M80 0L50 30L80 60Z`,
  'Schottky Diode': `100x60; ${leads}; ${triangle}; - M82 12V0H70V60H58V48`,
  'Zener Diode 1': `100x60; ${leads}; ${triangle}; - M80 0L70 8V52L60 60`,
  'Zener Diode 2': `100x60; ${leads}; ${triangle}; - M58 0H70V60`,
  'Zener Diode 3': `100x60; ${leads}; ${triangle}; - M82 0H70V60H58`,
  'Tunnel Diode': `100x60; ${leads}; ${triangle}; - M58 0H70V60H58`,
  'Tunnel Diode 2': `100x80; O50 40 40; = M0 40H36 M64 40H100; M36 20L64 40L36 60Z; - M56 20H64V60H56`,
  'Field Effect Diode': `100x60; ${leads}; ${triangle}; - M58 0H82 M70 0V60 M58 60H82`,
  'Varactor - Varicap': `100x60; = M0 30H30 M78 30H100; ${triangle}; - M70 0V60 M78 0V60`,
  'Four Layer Diode': `100x80; O50 40 40; = M0 40H34 M66 40H100; - M34 16V40 M34 16L66 40H34 M66 16V64`,
  'Transorb 1': `100x60; = M0 30H20 M80 30H100; M20 0L50 30L20 60Z; M80 0L50 30L80 60Z; - M60 0H50V60H40`,
  'Transorb 2': `100x60; = M0 30H14 M86 30H100; M50 30L14 4V56Z; M50 30L86 4V56Z; - M22 0H14V60H6 M94 0H86V60H78`,
};

/**
 * The height has to match the tip of the triangle below, which is at 42.
 */
const lightLeads = (y: number): string => `= M0 ${y}H30 M70 ${y}H100`;
const below = 'M30 20L70 42L30 64Z; - M70 20V64';
/**
 * Segments a to f go clockwise from the top, and g is the middle one. Their tips stay 2 apart in
 * both directions, as from 22, 12 of a to 20, 14 of f, so that neighbours don't touch.
 */
const segments = {
  // The displays with a point are 84 wide, the others 80.
  frame: (w: number): string => `R0 0 ${w} 96`,
  a: 'M22 12L26 8H54L58 12L54 16H26Z',
  b: 'M60 14L64 18V42L60 46L56 42V18Z',
  c: 'M60 50L64 54V78L60 82L56 78V54Z',
  d: 'M22 84L26 80H54L58 84L54 88H26Z',
  e: 'M20 50L24 54V78L20 82L16 78V54Z',
  f: 'M20 14L24 18V42L20 46L16 42V18Z',
  g: 'M22 48L26 44H54L58 48L54 52H26Z',
};
const seven = [segments.a, segments.b, segments.c, segments.d, segments.e, segments.f, segments.g].join(' ');
/**
 * One for each half of the digit, slim enough to keep clear of the segments around it; with them
 * seven become nine.
 */
const diagonals = 'M54 20L28 40L26 36L52 18Z M54 56L28 76L26 72L52 54Z';
/**
 * Level with the middle of segment d, to the right of the digit.
 */
const point = 'O72 84 3.5';

/**
 * The LED 1 and the photodiode share leads and triangle; the direction of the arrows tells them
 * apart. The light-activated SCR adds a third lead at the lower right.
 */
export const optoElectronics: Symbols = {
  '7 Segment Display': `80x96; ${segments.frame(80)}; ${seven}`,
  '7 Segment Display with DP': `84x96; ${segments.frame(84)}; ${seven}; ${point}`,
  '9 Segment Display': `80x96; ${segments.frame(80)}; ${seven}; ${diagonals}`,
  '9 Segment Display with DP': `84x96; ${segments.frame(84)}; ${seven}; ${diagonals}; ${point}`,
  'LED 1': `100x65; ${lightLeads(42)}; ${below}; ${lightOut}`,
  'LED 2': `100x70; = M0 38H32 M68 38H100; O50 38 32; M36 20L64 38L36 56Z; - M64 20V56; - M66 10L76 0M70 0H76V6 M76 18L86 8M80 8H86V14`,
  'Light-Activated SCR': `100x70; ${lightLeads(42)}; ${below}; ${lightIn}; = M70 46L84 70`,
  'Opto-Coupler': `99x60; R10 0 79 60; = M0 12H28V20 M0 48H28V40 M99 12H72V22 M99 48H72V38; M18 20H38L28 36Z; - M18 36H38 M28 36V40 M64 18V42 M64 26L72 20 M64 34L72 40 M42 24H54M50 21L54 24L50 27 M42 34H54M50 31L54 34L50 37`,
  'Opto-Transistor': `100x110; O56 55 40; = M70 0V36L42 48 M70 110V74L42 62; - M42 32V78; * M70 74L58 73L62 65Z; - M6 36L30 46M24 40L30 46L22 48 M2 52L26 62M20 56L26 62L18 64`,
  Photodiode: `100x70; ${lightLeads(42)}; ${below}; ${lightIn}`,
  'Photo Resistor 1': `100x90; O50 50 40; = M0 50H24 M76 50H100; R24 40 52 20; - M36 0L48 14M47 6L48 14L40 12 M56 0L68 14M67 6L68 14L60 12`,
  'Photo Resistor 2': `100x50; = M0 38H18 M82 38H100; R18 26 64 24; - M30 4L42 18M41 10L42 18L34 16 M50 4L62 18M61 10L62 18L54 16`,
  'Photo Resistor 3': `100x90; O50 50 40; = M0 50H18L22 40L30 60L38 40L46 60L54 40L62 60L70 40L78 60L82 50H100; - M36 0L48 14M47 6L48 14L40 12 M56 0L68 14M67 6L68 14L60 12`,
  'Solar Cell': `100x70; = M0 45H45 M55 45H100; - M45 20V70 M55 32V58; - M20 2L32 14M31 6L32 14L24 13 M38 0L46 11M46 3L46 11L38 10`,
};
