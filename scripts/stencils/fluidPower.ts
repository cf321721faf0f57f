/*
 * Builds the table of fluid power symbols, most of them written out as strings from shared
 * fragments. The directional valves are computed: valve sets one box per position side by side,
 * moves the matching flow drawing into each, adds a figure at both ends and draws the port lines
 * at the resting box. All of this goes into a private table first. The exported table is made from
 * it in a last step that puts a sign before the shapes that have none.
 */
import { place } from './paths.ts';
import type { Symbols } from './symbols.ts';

/** Hydraulic and pneumatic symbols. Valves are put together from their boxes, one for each position. */

const BOX = 40;

/** What happens between the ports of a position: P and T (or R) below, A and B above. */
const flows = {
  straight: '- M12 40V0M8 8L12 0L16 8 M28 0V40M24 32L28 40L32 32',
  crossed: '- M12 40L28 0M21 5L28 0L29 9 M12 0L28 40M20 35L28 40L29 31',
  closed: '- M12 0V8M7 8H17 M28 0V8M23 8H33 M12 40V32M7 32H17 M28 40V32M23 32H33',
  floating: '- M12 0V14H28V0 M28 14V40 M12 40V32M7 32H17',
  tandem: '- M12 40V26H28V40 M12 0V8M7 8H17 M28 0V8M23 8H33',
  open: '- M12 0V40 M28 0V40 M12 20H28',
  through: '- M20 40V0M15 9L20 0L25 9',
  blocked: '- M20 0V8M14 8H26 M20 40V32M14 32H26',
  vented: '- M12 0V26L28 40M19 38L28 40L24 31 M12 40V32M7 32H17',
  supplied: '- M12 40V0M8 8L12 0L16 8 M28 40V32M23 32H33',
  exhaustLeft: '- M13 40V0M9 8L13 0L17 8 M27 0L34 40M28 33L34 40L37 31 M6 40V32M2 32H10',
  exhaustRight: '- M20 40L27 0M20 7L27 0L31 8 M13 0L6 40M2 32L6 40L12 34 M34 40V32M30 32H38',
} as const;
type Flow = keyof typeof flows;

/**
 * The room that each figure gets beside the boxes. It has to cover the figure's farthest reach to
 * the left, or the drawing would stick out of the symbol: the button's arc starts at -6 and has a
 * radius of 10, so it needs 16.
 */
const ends = { spring: 16, solenoid: 24, lever: 20, button: 16, pilot: 20, pedal: 20, roller: 16, detent: 24 } as const;
/**
 * A new end needs its width in ends and its drawing in endFigures; the Record type makes the
 * compiler report a missing drawing.
 */
type End = keyof typeof ends;

/** Drawn to the left of a valve whose side is at 0, in the lower half of its height. */
const endFigures: Record<End, string> = {
  spring: '- M0 30L-3 22L-6 38L-9 22L-12 38L-15 22',
  solenoid: 'M0 20H-24V40H0Z; - M-16 40L-8 20',
  lever: '- M0 24H-12 M0 36H-12V24M-12 30L-20 6',
  button: '- M0 24H-6 M0 36H-6 M-6 20A10 10 0 0 0 -6 40Z',
  pilot: ': M0 30H-20; * M0 30L-8 26V34Z',
  pedal: '- M0 24H-10 M0 36H-10V24 M-20 24L-10 30L-14 42',
  roller: '- M0 24H-8 M0 36H-8V24; O-12 30 4',
  detent: '- M0 24H-24L-20 30L-16 24 M0 36H-24V24',
};

/**
 * Shifts a drawing of several parts, and mirrors it when sx is -1. The parts are handled one by
 * one because the sign in front of a path isn't part of its coordinates.
 */
const move = (parts: string, dx: number, dy = 0, sx = 1): string =>
  parts
    .split('; ')
    .map(part => {
      // Splits '- M0 24H-12' into '- ' and 'M0 24H-12'. Both groups may be empty, so an unsigned
      // part such as the solenoid's rectangle matches too, with '' as its sign. Only these four
      // signs are known here: a colour or a text would end up in the path.
      const [, sign, path] = /^([-=:*]? ?)(.*)$/s.exec(part) ?? [];
      // The vertical scale stays 1, so a mirrored figure is turned left to right but never upside
      // down.
      return sign + place(path, dx, dy, sx, 1);
    })
    .join('; ');

/**
 * A directional valve: its positions from left to right, the ends that move it, and its ports at the resting position.
 */
const valve = (left: End, right: End, positions: readonly Flow[], ports: readonly number[], resting = 1): string => {
  const start = ends[left];
  // For a valve with three positions and two solenoids this is 24 + 3 * 40 + 24 = 168.
  const width = start + positions.length * BOX + ends[right];
  // The flow drawings use coordinates from 0 to 40 within their own box. The offset of 10
  // downwards leaves a strip above and below the boxes, in the total height of 60, for the port
  // lines.
  const boxes = positions.map(
    (flow, i) => `R${start + i * BOX} 10 ${BOX} ${BOX}; ${move(flows[flow], start + i * BOX, 10)}`,
  );
  // Left edge of the resting box. The default of 1 is the second box: the right one of two, or the
  // middle one of three. With a solenoid on the left that is 24 + 40 = 64.
  const x = start + resting * BOX;
  // The sign of a port tells its side, and its absolute value the distance from the left edge of
  // the box. With x = 64, 12 gives 'M76 0V10' above the box, and -28 gives 'M92 50V60' below it.
  const lines = ports.map(port => (port < 0 ? `M${x - port} 50V60` : `M${x + port} 0V10`)).join(' ');
  // The size must come first. Both end figures are drawn for the left side, so the right one is
  // mirrored at the edge of the last box: with a button, two boxes and a spring that edge is at 16
  // + 80 = 96, and the spring reaches 96 + 15 = 111 of 112.
  return [
    `${width}x60`,
    ...boxes,
    move(endFigures[left], start, 10),
    move(endFigures[right], start + positions.length * BOX, 10, -1),
    `= ${lines}`,
  ].join('; ');
};
/**
 * Port lists have to match the flows they are used with, and no type checks this. The flows for
 * four ports meet the box edges at 12 and 28, above and below.
 */
const four = [12, 28, -12, -28];
/**
 * One port above and two below, as 'supplied' and 'vented' have them.
 */
const three = [12, -12, -28];
const two = [20, -20];
/**
 * The two exhaust flows use their own spacing: 13 and 27 above, 6, 20 and 34 below.
 */
const five = [13, 27, -6, -20, -34];

const disc = 'O30 30 24';
/**
 * Fits both the disc and the diamond, which each reach from y 6 to y 54. Changing the size of
 * either would part it from these lines.
 */
const upDown = '= M30 0V6 M30 54V60';
/**
 * The tip touches the rim from inside and points out of the disc. The motors write out their
 * triangles instead, with the tip at y 18 and pointing inwards.
 */
const up = '* M30 6L22 18H38Z';
const down = '* M30 54L22 42H38Z';
/**
 * The same path as the filled one, drawn as an outline. Filled triangles stand for a liquid and
 * hollow ones for a gas, which is how the compressor differs from the pump.
 */
const upHollow = '- M30 6L22 18H38Z';
const downHollow = '- M30 54L22 42H38Z';
const variable = '- M6 54L54 6M44 8L54 6L52 16';
/**
 * Starts at the right rim of the disc, 30 + 24 = 54, and runs to 64; symbols with it are therefore
 * 64 wide and not 60.
 */
const shaft = '- M54 27H64 M54 33H64';

/**
 * Covers x 0 to 100 and y 10 to 40. The piston rod runs on to the right edge of the symbol, and
 * the 10 below are for the ports.
 */
const barrel = 'R0 10 100 30';
const cylinderPorts = '= M8 40V50 M92 40V50';
const diamond = 'M30 6L54 30L30 54L6 30Z';

/**
 * Shapes may be written here without a sign. The export below looks for '; ' followed by a capital
 * letter and inserts '- ', so '; O15 25.5 6' becomes '; - O15 25.5 6'. This depends on exactly one
 * space after the semicolon. Signed parts, texts in quotes and '@' parts don't start with a
 * capital and stay as they are, and so does the size, which has no semicolon before it.
 */
const symbols: Symbols = {
  'Pump, Fixed Displacement': `64x60; ${disc}; ${upDown}; ${up}; ${shaft}`,
  'Pump, Variable Displacement': `64x60; ${disc}; ${upDown}; ${up}; ${shaft}; ${variable}`,
  'Pump, Two Directions of Flow': `64x60; ${disc}; ${upDown}; ${up}; ${down}; ${shaft}`,
  'Motor, Fixed Displacement': `64x60; ${disc}; ${upDown}; * M30 18L22 6H38Z; ${shaft}`,
  'Motor, Variable Displacement': `64x60; ${disc}; ${upDown}; * M30 18L22 6H38Z; ${shaft}; ${variable}`,
  'Motor, Two Directions of Flow': `64x60; ${disc}; ${upDown}; * M30 18L22 6H38Z; * M30 42L22 54H38Z; ${shaft}`,
  Compressor: `64x60; ${disc}; ${upDown}; ${upHollow}; ${shaft}`,
  'Air Motor': `64x60; ${disc}; ${upDown}; - M30 18L22 6H38Z; ${shaft}`,
  'Air Motor, Two Directions of Flow': `64x60; ${disc}; ${upDown}; - M30 18L22 6H38Z M30 42L22 54H38Z; ${shaft}`,
  'Vacuum Pump': `64x60; ${disc}; ${upDown}; ${downHollow}; ${shaft}`,
  'Rotary Actuator': `60x60; M10 6A24 24 0 0 1 10 54Z; = M0 16H10 M0 44H10; - M34 27H46 M34 33H46; * M10 16L20 11V21Z; * M10 44L20 39V49Z`,
  'Electric Motor': '60x60; O30 30 24; "M" 30 30 24; - M54 27H60 M54 33H60; @ 60 30',
  'Combustion Engine': '60x60; R6 6 48 48; "M" 30 30 24; - M54 27H60 M54 33H60; @ 60 30',

  'Cylinder, Single Acting': `130x50; ${barrel}; - M30 10V40 M36 10V40 M36 23H130 M36 27H130; = M8 40V50`,
  'Cylinder, Single Acting with Spring': `130x50; ${barrel}; - M30 10V40 M36 10V40 M36 23H130 M36 27H130 M36 38L44 12L52 38L60 12L68 38L76 12L84 38L92 12L100 38; = M8 40V50`,
  'Cylinder, Double Acting': `130x50; ${barrel}; - M30 10V40 M36 10V40 M36 23H130 M36 27H130; ${cylinderPorts}`,
  'Cylinder, Double Rod': `160x50; R30 10 100 30; - M77 10V40 M83 10V40 M0 23H77 M0 27H77 M83 23H160 M83 27H160; = M38 40V50 M122 40V50`,
  'Cylinder, Adjustable Cushions': `130x50; ${barrel}; - M30 10V40 M36 10V40 M20 18H30 M20 32H30 M20 18V32 M36 18H46V32H36 M46 23H130 M46 27H130 M16 50L56 0M46 3L56 0L55 10; ${cylinderPorts}`,
  'Cylinder, Magnetic Piston': `130x50; ${barrel}; * R30 10 6 30; - M36 23H130 M36 27H130 M48 10V2H60V10; ${cylinderPorts}`,
  'Telescopic Cylinder': `140x50; ${barrel}; - M24 10V40 M30 16H116V34H30Z M30 23H140 M30 27H140; = M8 40V50`,
  'Pressure Intensifier':
    '120x50; M0 10H60V18H110V32H60V40H0Z; - M24 10V40 M30 10V40 M30 22H84V18M84 32V28H30 M84 18V32; = M8 40V50 M102 32V50',

  '2/2 Valve, Push Button': valve('button', 'spring', ['through', 'blocked'], two),
  '2/2 Valve, Solenoid': valve('solenoid', 'spring', ['through', 'blocked'], two),
  '3/2 Valve, Push Button': valve('button', 'spring', ['supplied', 'vented'], three),
  '3/2 Valve, Roller': valve('roller', 'spring', ['supplied', 'vented'], three),
  '3/2 Valve, Solenoid': valve('solenoid', 'spring', ['supplied', 'vented'], three),
  '3/2 Valve, Pilot': valve('pilot', 'spring', ['supplied', 'vented'], three),
  '4/2 Valve, Lever': valve('lever', 'spring', ['straight', 'crossed'], four),
  '4/2 Valve, Pedal': valve('pedal', 'spring', ['straight', 'crossed'], four),
  '4/2 Valve, Solenoid': valve('solenoid', 'spring', ['straight', 'crossed'], four),
  '4/2 Valve, Two Solenoids': valve('solenoid', 'solenoid', ['straight', 'crossed'], four),
  '4/3 Valve, Closed Centre': valve('solenoid', 'solenoid', ['straight', 'closed', 'crossed'], four),
  '4/3 Valve, Floating Centre': valve('solenoid', 'solenoid', ['straight', 'floating', 'crossed'], four),
  '4/3 Valve, Tandem Centre': valve('solenoid', 'solenoid', ['straight', 'tandem', 'crossed'], four),
  '4/3 Valve, Open Centre': valve('solenoid', 'solenoid', ['straight', 'open', 'crossed'], four),
  '4/3 Valve, Lever with Detent': valve('lever', 'detent', ['straight', 'closed', 'crossed'], four),
  '5/2 Valve, Solenoid': valve('solenoid', 'spring', ['exhaustLeft', 'exhaustRight'], five),
  '5/2 Valve, Two Solenoids': valve('solenoid', 'solenoid', ['exhaustLeft', 'exhaustRight'], five),
  '5/2 Valve, Two Pilots': valve('pilot', 'pilot', ['exhaustLeft', 'exhaustRight'], five),

  'Check Valve': '30x50; = M15 0V19.5 M15 34V50; M3 22L15 34L27 22; O15 25.5 6',
  'Check Valve with Spring':
    '30x60; = M15 0V4 M15 46V60; M3 34L15 46L27 34; O15 37.5 6; - M15 4L7 8L23 13L7 18L23 23L15 31.5',
  'Pilot Operated Check Valve':
    '50x60; R10 0 40 60; = M30 0V27.5 M30 42V60; M18 30L30 42L42 30; O30 33.5 6; : M0 50H20V38',
  'Shuttle Valve':
    '80x40; R10 10 60 30; = M0 25H24 M56 25H80 M40 0V10; - M34 15L24 25L34 35 M46 15L56 25L46 35; O32.5 25 6',
  'Quick Exhaust Valve': '60x60; R6 10 48 40; = M18 30H0 M30 0V10 M30 50V60; - M28 20L18 30L28 40; O26.5 30 6',
  Throttle: '40x60; = M20 0V60; - M8 16Q20 30 8 44 M32 16Q20 30 32 44',
  'Adjustable Throttle': '50x60; = M25 0V60; - M13 16Q25 30 13 44 M37 16Q25 30 37 44 M2 50L48 10M38 12L48 10L46 20',
  'Throttle Check Valve':
    '70x80; R0 8 70 64; = M20 0V80; - M8 26Q20 40 8 54 M32 26Q20 40 32 54 M0 62L40 18M30 20L40 18L38 28 M20 14H54V30.5 M54 45V66H20 M44 35L54 45L64 35; O54 36.5 6',
  'Flow Control Valve':
    '50x60; R5 5 40 50; = M25 0V5 M25 55V60; - M25 5V55 M13 16Q25 30 13 44 M37 16Q25 30 37 44M21 13L25 5L29 13',

  'Pressure Relief Valve':
    '70x60; R10 10 40 40; = M30 0V10 M30 50V60; - M38 50V10M34 18L38 10L42 18 M50 30L53 22L56 38L59 22L62 38L65 22; : M30 55H4V30H10',
  'Pressure Reducing Valve':
    '70x60; R10 10 40 40; = M30 0V10 M30 50V60; - M30 50V10M26 18L30 10L34 18 M50 30L53 22L56 38L59 22L62 38L65 22; : M30 5H4V30H10',
  'Sequence Valve':
    '70x60; R10 10 40 40; = M30 0V10 M30 50V60; - M38 50V10M34 18L38 10L42 18 M50 30L53 22L56 38L59 22L62 38L65 22 M46 10V4H58M54 1L58 4L54 7; : M30 55H4V30H10',
  'Pressure Switch': '60x50; R0 10 40 30; = M20 50V40; - M40 25L43 17L46 33L49 17L52 33 M8 32L20 20H32',

  Filter: `60x60; ${diamond}; ${upDown}; : M6 30H54`,
  'Filter with Bypass': `90x60; ${diamond}; ${upDown}; : M6 30H54; - M30 3H74V25.9 M74 38V57H30 M66 30L74 38L82 30; O74 30.9 5`,
  'Water Separator': `60x60; ${diamond}; ${upDown}; - M14 38H46 M30 38V54`,
  'Filter with Separator': `60x60; ${diamond}; ${upDown}; : M30 6V54; - M14 38H46`,
  Lubricator: `60x60; ${diamond}; ${upDown}; - M30 6V18`,
  'Air Drier': `60x60; ${diamond}; ${upDown}; - M12 24H48 M12 36H48`,
  Cooler: `60x60; ${diamond}; ${upDown}; - M0 30H60M6 26L0 30L6 34M54 26L60 30L54 34`,
  Heater: `60x60; ${diamond}; ${upDown}; - M0 30H22M16 26L22 30L16 34M60 30H38M44 26L38 30L44 34`,
  'Air Preparation Unit':
    '90x60; R5 10 80 40; = M0 30H5 M85 30H90; - M25 18L37 30L25 42L13 30Z; : M25 18V42; - O56 30 9 M56 36V24M53 28L56 24L59 28 M70 20V40',

  Accumulator: '30x60; M0 15A15 15 0 0 1 30 15V40A15 15 0 0 1 0 40Z; = M15 55V60; - M0 28H30 M15 8L10 16H20Z',
  'Accumulator, Spring Loaded':
    '30x60; M0 15A15 15 0 0 1 30 15V40A15 15 0 0 1 0 40Z; = M15 55V60; - M0 30H30 M15 2L8 6L22 12L8 18L22 24L15 30',
  'Air Receiver': '80x30; = M0 15H10 M70 15H80; M22 2H58A13 13 0 0 1 58 28H22A13 13 0 0 1 22 2Z',
  Reservoir: '60x30; - M0 4V30H60V4; = M30 0V22',
  'Reservoir, Line Above Fluid': '60x30; - M0 8V30H60V8; = M30 0V12',
  'Pressurized Reservoir': '60x40; M0 10A30 10 0 0 1 60 10V30A30 10 0 0 1 0 30Z; = M30 40V24',
  Silencer: '40x40; = M0 20H8; R8 6 26 28; - M8 6L34 34M8 34L34 6',
  Exhaust: '30x30; = M15 0V12; - M3 12H27L15 30Z',
  'Compressed Air Supply': '30x40; = M15 0V14; - M15 14L3 34H27Z',
  'Hydraulic Supply': '30x40; = M15 0V14; * M15 14L3 34H27Z',

  Manometer: '40x60; O20 20 20; = M20 40V60; - M8 32L30 8M21 10L30 8L29 17',
  Thermometer: '40x60; O20 20 20; = M20 40V60; - M20 6V24; O20 28 4',
  'Flow Meter': '40x60; O20 30 20; = M20 0V10 M20 50V60; - M9 22C16 16 24 28 31 22 M9 34C16 28 24 40 31 34',
  'Level Indicator': '40x40; O20 20 20; - M3 24H37 M20 6V18M16 14L20 18L24 14',
  'Flow Indicator': '40x60; O20 30 20; = M20 0V10 M20 50V60; - M20 42V18M15 25L20 18L25 25',

  'Shut-Off Valve': '60x30; = M0 15H12 M48 15H60; M12 0L30 15L12 30Z M48 0L30 15L48 30Z',
  'Quick Coupling': '60x30; = M0 15H20 M40 15H60; - M14 5L20 15L14 25 M46 5L40 15L46 25',
  'Quick Coupling with Check Valves':
    '80x30; = M0 15H18 M62 15H80; - M28 5L18 15L28 25 M52 5L62 15L52 25; O25 15 5; O55 15 5',
  'Line Junction': '10x10; * O5 5 5; @ 5 5',
  'Flexible Line': '80x30; * O6 6 4; * O74 6 4; = M6 6Q40 48 74 6; @ 6 6 74 6',
  'Limit Switch': '60x40; = M0 30H13 M47 30H60; - M18.7 28.7L42 14 M30 21V10; O44 30 3; O16 30 3; O30 5 5',
  'Proximity Switch': '50x50; M25 0L50 25L25 50L0 25Z; - M12 25H38 M18 18V32',
};

/** Cells with these symbols are filled with the colour of the lines, for the marks: everything else is hollow. */
export const fluidPower: Symbols = Object.fromEntries(
  Object.entries(symbols).map(([name, symbol]) => [name, symbol.replace(/; (?=[A-Z])/g, '; - ')]),
);
