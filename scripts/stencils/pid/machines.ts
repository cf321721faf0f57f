/*
 * Describes machines as strings: the size of a box comes first, then parts separated by
 * semicolons, with coordinates inside that box. Outlines that several symbols share are constants,
 * and small functions join such an outline with one sign. The strings are built while the module
 * loads, so a constant or function has to stand above the table that uses it. One outline also
 * goes through place, which throws on bad path data and would then make the import fail.
 */
import { place } from '../paths.ts';
import type { Symbols } from '../symbols.ts';

/** Machines that drive, compress and pump. */

const wheel = 'O35 35 35';
/** Two lines that narrow towards the pressure side. */
const compression = '- M18 4.5L68 23 M18 65.5L68 47';

/**
 * In 'Centrifugal Compressor' the outline passes the corner at the top right and then follows a
 * circle around 35 35. The arc starts at 66.6 20, which is 31.6 and 15 away from the centre, so
 * about 35 in all, and ends at 35 0. Another radius needs another starting point.
 */
export const compressors: Symbols = {
  'AC Air Compressor':
    '100x65; R0 30 100 35; - M10 30V0H42V30 M16 0V30 M22 0V30 M28 0V30 M34 0V30; O74 18 12; "M" 74 18 12',
  'Centrifugal Compressor': `70x70; M35 0H70V20H66.6A35 35 0 1 1 35 0Z; - M35 35m-10 0a10 10 0 1 0 20 0a10 10 0 1 0 -20 0; @ 70 10 25 35 35 70`,
  'Centrifugal Compressor - Turbine Driven':
    '100x70; M0 27L36 14V62L0 49Z; M64 14L100 27V49L64 62Z; - M36 38H64; @ 0 38 100 38 82 20 82 56',
  Compressor: '100x100; O50 50 50; - M26 6.5L97 33 M26 93.5L97 67',
  'Compressor and Silencers':
    '90x80; = M0 40H10 M80 40H90; R10 28 16 24; R64 28 16 24; - M26 40H29 M61 40H64 M10 28L26 52 M26 28L10 52 M64 28L80 52 M80 28L64 52; O45 40 16; - M37 26L60 35 M37 54L60 45',
  'Liquid Ring Compressor': '90x90; O45 45 45; : O45 45 38; O45 52 16; - M45 36V68 M29 52H61 M34 41L56 63 M56 41L34 63',
  'Reciprocating Compressor': '100x40; R0 0 60 40; - M24 0V40 M24 20H100; O92 20 8',
  'Reciprocating Compressor 2': '50x65; R8 0 34 40; - M8 18H42 M25 18V50; O25 53 12',
  'Rotary Compressor':
    '42x91; O21 21 21; O21 70 21; - M21 6V36 M12 10L30 32 M30 10L12 32 M21 55V85 M12 59L30 81 M30 59L12 81',
};

/**
 * The wheel touches all four sides of the 70x70 box, and the lines of compression end on it: 18
 * 4.5 is 17 and 30.5 from the centre, again about 35. Moving one means moving the other.
 */
export const compressorsIso: Symbols = {
  Compressor: `70x70; ${wheel}; ${compression}`,
  'Centrifugal Compressor': `70x70; ${wheel}; ${compression}; - M35 26V44 M26 35H44`,
  'Diaphragm Compressor': `70x70; ${wheel}; ${compression}; - M28 20Q46 35 28 50`,
  'Ejector Compressor': `70x70; ${wheel}; ${compression}; - M20 28L44 35L20 42Z`,
  'Liquid Ring Compressor': `70x70; ${wheel}; ${compression}; - O35 35 9`,
  'Piston Compressor': `70x70; ${wheel}; ${compression}; - R22 27 26 16 M34 27V43 M34 35H52`,
  'Roots Compressor': `70x70; ${wheel}; ${compression}; - O28 35 7 O42 35 7`,
  'Rotary Compressor': `70x70; ${wheel}; ${compression}; - M24 35A11 11 0 1 1 46 35M42 30L46 35L50 30`,
  'Screw Compressor': `70x70; ${wheel}; ${compression}; - M20 30L26 40L32 30L38 40L44 30L50 40`,
  'Turbo Compressor': `70x70; ${wheel}; ${compression}; - M24 24L46 31V39L24 46Z`,
  Fan: `70x70; ${wheel}; ${compression}; - M35 35C24 22 46 22 35 35C24 48 46 48 35 35`,
  'Axial Fan': `70x70; ${wheel}; ${compression}; - M35 35C24 22 46 22 35 35C24 48 46 48 35 35 M12 35H26`,
  'Radial Fan': `70x70; ${wheel}; ${compression}; - M35 35C24 22 46 22 35 35C24 48 46 48 35 35 M18 26V44`,
};

/**
 * The circle fills a 100x100 box. At y 86 it is still about 69 wide, which leaves room for the
 * signs below, 28 wide.
 */
const motor = 'O50 50 50';
/**
 * One wave around y 84. The control points lie 10 above and below, but the curve reaches three
 * quarters of that, from 76.5 to 91.5.
 */
const alternating = '- M36 84C41 74 45 74 50 84C55 94 59 94 64 84';
/**
 * A long line above two short ones, between the same ends as the wave, 36 and 64.
 */
const direct = '- M36 80H64 M36 86H44 M56 86H64';
/**
 * The generators have the same strings as the electric motors, so a change to motor, alternating
 * or direct shows in both.
 */
export const engines: Symbols = {
  'Electric Motor': `100x100; ${motor}`,
  'Electric Motor (AC)': `100x100; ${motor}; ${alternating}`,
  'Electric Motor (DC)': `100x100; ${motor}; ${direct}`,
  Gear: '100x100; R0 0 100 100',
  Generator: `100x100; ${motor}`,
  'Generator (AC)': `100x100; ${motor}; ${alternating}`,
  'Generator (DC)': `100x100; ${motor}; ${direct}`,
  Turbine: '70x100; M0 30L70 0V100L0 70Z',
};

/** The triangle shows which way the liquid goes. */
const pumpDin = 'M35 0L70 35L35 70';
/**
 * The sign is bare path data, because the dash is added here. An empty sign drops the semicolon
 * and dash too, so no empty part is left at the end.
 */
const din = (sign: string): string => `70x70; ${wheel}; - ${pumpDin}${sign ? `; - ${sign}` : ''}`;
/**
 * In 'Centrifugal Pump', m-8 0 steps from 24 35 to 16 35, and two half circles go to 32 35 and
 * back: the same outline as O24 35 8.
 */
export const pumpsDin: Symbols = {
  Pump: din(''),
  'Centrifugal Pump': din('M24 35m-8 0a8 8 0 1 0 16 0a8 8 0 1 0 -16 0M24 29V41M18 35H30'),
  'Diaphragm Pump': din('M16 22Q34 35 16 48'),
  'Gear Pump': din('O16 35 7 O30 35 7'),
  'Piston Pump': din('R12 27 24 16 M24 27V43 M24 35H44'),
  'Screw Pump': din('M8 30L14 40L20 30L26 40L32 30L38 40L44 30'),
  'Jet Pump': din('M12 26L36 35L12 44Z'),
  'Vane Pump': din('O24 35 10 M24 25V45'),
};

/**
 * Starts just inside the wheel, about 34.7 from its centre, and has its tip on the right edge at
 * 70 35.
 */
const isoArrow = '- M9 12L70 35L9 58';
/**
 * Works like din, except that isoArrow already carries its dash, while pumpDin gets one from the
 * template.
 */
const iso = (sign: string): string => `70x70; ${wheel}; ${isoArrow}${sign ? `; - ${sign}` : ''}`;
/**
 * Signs have to fit between lines that close towards the right: they are about 33 apart at x 26
 * but only about 17 at x 48.
 */
export const pumpsIso: Symbols = {
  'Pump (Liquid)': iso(''),
  'Pump (Centrifugal)': iso('M26 28V42 M19 35H33'),
  'Pump (Diaphragm)': iso('M20 24Q36 35 20 46'),
  'Pump (Gear)': iso('O19 35 6 O31 35 6'),
  'Pump (Positive Displacement)': iso('R14 28 22 14 M24 28V42 M24 35H42'),
  'Pump (Reciprocating Piston)': iso('R14 28 22 14 M20 28V42 M20 35H46'),
  'Pump (Screw)': iso('M12 31L17 39L22 31L27 39L32 31L37 39L42 31'),
  'Pump (Progressive Cavity)': iso('M12 35C16 27 20 27 24 35C28 43 32 43 36 35C40 27 44 27 48 35'),
  'Pump (Peristaltic)': iso('M34 26A10 10 0 1 0 34 44 O24 26 2.5 O24 44 2.5'),
};

/**
 * Kept as bare path data because it also goes through place, which would lose a mark in front of
 * the first letter.
 */
const base = 'M35 35L62 78H8Z';
/**
 * The second pump needs its foot 8 further right, under a circle around 43: place turns base into
 * M43 35L70 78L16 78Z, with H written as L.
 */
export const pumps: Symbols = {
  'Centrifugal Pump 1': `70x78; ${base}; M35 0H70V14H63.5A35 35 0 1 1 35 0Z; - O35 35 8; @ 70 7 0 35 35 78`,
  'Centrifugal Pump 2': `78x78; ${place(base, 8, 0)}; O43 35 35; - M43 0H78V12H70; - O43 35 8; @ 78 6 8 35 43 78`,
  'Gear Pump': '70x60; R0 0 70 60; - O23 30 15 O47 30 15 M23 26V34 M19 30H27 M47 26V34 M43 30H51',
  'Diaphragm Pump': '70x70; O35 35 35; - M35 0C22 16 48 54 35 70 M12 35H30 M40 35H58',
  'Horizontal Pump': '80x50; R0 10 30 30; O55 25 25; - M30 25H42',
  'Plunger Pump': '90x40; R0 0 50 40; - M20 0V40 M20 20H90 M90 8V32',
  'Rotary Pump': `70x78; ${base}; O35 35 35; - M35 12V58 M12 35H58; - O35 35 10`,
  'Screw Pump': '100x40; R0 6 100 28; - M8 34L20 6L32 34L44 6L56 34L68 6L80 34L92 6',
  'Submersible Pump': '50x90; R10 20 30 50; = M25 20V0; - M10 56H40; M5 70H45L38 90H12Z',
  'Sump Pump': '60x90; O30 70 20; R18 0 24 20; - M30 20V50 M18 10H42; = M50 70H60',
  'Vacuum Pump': '70x70; O35 35 35; - O28 38 18 M28 38L52 20',
  'Vane Pump': '70x70; O35 35 35; - O35 41 22 M35 0V24 M8 57L22 49 M62 57L48 49',
  'Vertical Pump': '50x100; R15 0 20 30; - M25 30V66; O25 82 16; = M41 82H50',
};

/**
 * A funnel, 100 wide at the top and 40 at the bottom, centred on x 50.
 */
const mill = 'M0 0H100L70 60H30Z';
const crusher = (sign: string): string => `100x60; ${mill}${sign ? `; - ${sign}` : ''}`;
/**
 * The crushers share the funnel, while the mills write out a full 100x60 rectangle and so don't
 * follow a change to mill.
 */
export const crushersGrinding: Symbols = {
  Crusher: crusher('M28 10L62 50 M72 10L38 50'),
  'Crusher (Cone)': crusher('M50 12L68 48H32Z'),
  'Crusher (Hammer)': crusher('O50 30 6 M50 24V10H44H56 M50 36V50H44H56 M44 30H30V24V36 M56 30H70V24V36'),
  'Crusher (Impact)': crusher('O50 32 10 M50 22V12 M50 42V52 M40 32H30 M60 32H70 M20 6L34 18'),
  'Crusher (Jaw)': crusher('M28 8L44 54 M72 8L52 54 M28 8L34 14L32 20L38 26L36 32L42 38L40 44L44 54'),
  'Crusher (Roller)': crusher('O38 28 11 O62 28 11'),
  'Crushing, Grinding Machine': crusher(''),
  'Mill, Pulverizer': '100x60; R0 0 100 60; - M0 0L100 60 M100 0L0 60',
  'Mill, Pulverizer (Hammer)':
    '100x60; R0 0 100 60; - O50 30 7 M50 23V8H43H57 M50 37V52H43H57 M43 30H22V23V37 M57 30H78V23V37',
  'Mill, Pulverizer (Impact)':
    '100x60; R0 0 100 60; - O50 30 16 M50 14V4 M50 46V56 M34 30H20 M66 30H80 M39 19L31 11 M61 19L69 11 M39 41L31 49 M61 41L69 49',
  'Mill (Roller)': '100x60; R0 0 100 60; - O34 30 16 O66 30 16',
  'Mill (Vibration)2':
    '100x60; R0 0 100 60; - O50 26 18 M20 52L26 46L32 52L38 46L44 52L50 46L56 52L62 46L68 52L74 46L80 52',
};

/**
 * In 'Extruder (Screw)' the barrel starts at y 10 to leave room for the hopper above it. 'Tablet
 * Press' mirrors its two blocks around the line at y 30: 6 to 22 and 38 to 54.
 */
export const shapingMachines: Symbols = {
  'Shaping Machine': '100x60; M0 0H100V60H0Z; - M0 0L50 30L0 60 M100 0L50 30L100 60',
  'Extruder (Screw)': '100x60; M0 10H70L100 24V36L70 50H0Z; - M6 50L18 10L30 50L42 10L54 50L66 10; M10 0H34L28 10H16Z',
  'Pelletizer (Disc)': '100x60; M0 60L20 0H100L80 60Z; O50 30 14',
  'Briquetting Machine (Roller)': '100x60; R0 0 100 60; - O34 30 15 O66 30 15 M49 30H51 M45 4L50 12L55 4',
  'Tablet Press': '100x60; R0 0 100 60; R38 6 24 16; R38 38 24 16; - M24 30H76',
  'Prilling Tower': '60x100; M0 0H60V76L30 100L0 76Z; - M14 14H46 M18 14L10 34 M26 14L22 34 M34 14L38 34 M42 14L50 34',
};
