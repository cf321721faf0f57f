/*
 * Holds the symbols of circuit diagrams as tables of short texts, by name. A text opens with the
 * size of its box, such as 60x100, and goes on with parts divided by semicolons. Parts mix the
 * letters of SVG paths with R for a rectangle, O for a circle and quoted words. What several
 * symbols share stands in constants above their table, which are put in as they are: they fit only
 * boxes with matching coordinates, and have to be defined before the table that uses them.
 */
import type { Symbols } from '../symbols.ts';

/**
 * Fills the width of a 60x100 box and reaches from 20 to 80 in height, where the leads of the next
 * constant end.
 */
const disc = 'O30 50 30';
/**
 * Moving the disc means changing 20 and 80 here as well.
 */
const upright = '= M30 0V20 M30 80V100';

/**
 * The dependent sources have a diamond in place of the disc, with its corners at the same 20 and
 * 80, so their leads have the same ends. The ideal source's line runs through from top to bottom
 * instead.
 */
export const signalSources: Symbols = {
  'Battery Cell': '100x60; = M0 30H44 M56 30H100; - M44 0V60 M56 14V46 M26 10H36 M31 5V15',
  'DC Source 1': `60x100; ${upright}; ${disc}; - M24 38H36 M30 32V44 M24 62H36`,
  'DC Source 2': `60x100; ${upright}; ${disc}; - M16 46H44 M16 54H24 M36 54H44`,
  'AC Source': `60x100; ${upright}; ${disc}; - M12 50C18 32 24 32 30 50C36 68 42 68 48 50`,
  'Ideal Source': `60x100; = M30 0V100; ${disc}; - M30 20V80`,
  'Current Source': `60x100; ${upright}; ${disc}; - M30 68V32M23 42L30 32L37 42`,
  'Dependent Source': '60x100; = M30 0V20 M30 80V100; M30 20L60 50L30 80L0 50Z; - M24 38H36 M30 32V44 M24 62H36',
  'Dependent Current Source': '60x100; = M30 0V20 M30 80V100; M30 20L60 50L30 80L0 50Z; - M30 68V32M23 42L30 32L37 42',
  'Supply, Positive': '30x30; = M15 30V10; - M0 10H30',
  'Supply Arrow': '20x30; = M10 30V0; - M2 10L10 0L18 10',
};

/**
 * Ends at 14, where the bars and outlines of the first three symbols start. It is centred for a
 * width of 40; the protective earth is 50 wide and has a lead of its own.
 */
const ground = '= M20 0V14';
/**
 * The lamp's cross ends on its circle: with a radius of 20 a diagonal reaches 20 × 0.707, about
 * 14.1, from the centre at 40, 20, which gives 25.9 and 54.1 across, 5.9 and 34.1 down. In the
 * wire crossing the level wire stops at 22 and 38, and a half circle of radius 8 bridges the 16
 * between.
 */
export const miscellaneous: Symbols = {
  Ground: `40x30; ${ground}; - M0 14H40M8 22H32M16 30H24`,
  'Signal Ground': `40x30; ${ground}; M0 14H40L20 30Z`,
  'Chassis Ground': `40x30; ${ground}; - M0 30L10 14H40L30 30 M25 14L15 30`,
  'Protective Earth': `50x50; O25 28 22; = M25 0V26; - M11 26H39M16 33H34M21 40H29`,
  Lamp: '80x40; = M0 20H20 M60 20H80; O40 20 20; - M25.9 5.9L54.1 34.1M54.1 5.9L25.9 34.1',
  'Lamp 2': '80x40; = M0 20H20 M60 20H80; O40 20 20; - M20 20H30C30 6 50 6 50 20H60',
  'Neon Lamp': '80x40; = M0 20H32 M48 20H80; O40 20 20; - M32 10V30 M48 10V30 M32 20H20; * O40 30 2',
  Crystal: '100x40; = M0 20H38 M62 20H100; - M38 4V36 M62 4V36; R43 0 14 40',
  'Spark Gap': '100x30; = M0 15H40 M60 15H100; * M46 15L32 8V22Z M54 15L68 8V22Z',
  Thermocouple: '50x60; = M10 60V30L25 0L40 30V60; "+" 3 40 12; "−" 47 40 12',
  Antenna: '40x60; = M20 60V0; - M0 0L20 24L40 0',
  'Circuit Junction': '10x10; * O5 5 5; @ 5 5',
  'Wire Crossing': '60x40; = M0 20H22 M38 20H60 M30 0V40; - M22 20A8 8 0 0 1 38 20',
  Terminal: '10x10; O5 5 5',
  'Plug and Socket': '80x30; = M0 15H36 M44 15H80; * R36 10 14 10; - M60 5A10 10 0 0 0 60 25 M50 15H80',
  Socket: '40x30; = M20 15H40; - M30 0A15 15 0 0 0 30 30 M15 15H20',
  Plug: '40x30; = M0 15H20; * R20 10 20 10',
  'Hall Sensor': '60x60; R0 0 60 60; - M0 0L60 60 M60 0L0 60',
  'Delay Element': '100x40; = M0 20H15 M85 20H100; R15 0 70 40; - M30 20H70 M30 12V28 M70 12V28',
  Attenuator: '80x50; = M0 25H10 M70 25H80; R10 0 60 50; "dB" 40 25 18',
  Filter:
    '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M24 18C30 8 34 8 40 18C46 28 50 28 56 18 M24 42C30 32 34 32 40 42C46 52 50 52 56 42 M34 47L46 35',
};

/**
 * The tip lies at 80, 40, where the output lead begins.
 */
const opAmp = 'M20 0L80 40L20 80Z';
/**
 * Two parts in one constant: the leads, then the signs, with minus at the upper input and plus at
 * the lower.
 */
const opLeads = '= M0 20H20 M0 60H20 M80 40H100; - M26 20H36 M26 60H36 M31 55V65';
/**
 * The supply leads end on the slopes: at 50, halfway between 20 and 80, the triangle's edges are
 * at 20 and 60. The differential amplifier has its tip cut off from 28 to 52, to make an edge for
 * two outputs at 32 and 48.
 */
export const opAmps: Symbols = {
  'Operational Amplifier': `100x80; ${opAmp}; ${opLeads}`,
  'Operational Amplifier with Supply': `100x80; ${opAmp}; ${opLeads}; = M50 0V20 M50 80V60`,
  Comparator: `100x80; ${opAmp}; ${opLeads}; - M40 50H50V32H60`,
  Amplifier: '100x80; M20 0L80 40L20 80Z; = M0 40H20 M80 40H100',
  'Differential Amplifier': `100x80; M20 0L80 28V52L20 80Z; = M0 20H20 M0 60H20 M80 32H100 M80 48H100; - M26 20H36 M26 60H36 M31 55V65`,
};

/**
 * Leaves 20 units at either side for leads.
 */
const body = 'R20 0 60 80';
const two = '= M0 20H20 M0 60H20 M80 40H100';
/**
 * The circle spans 80 to 90, so the output starts at 90 here and not at the body's edge.
 */
const inverted = '= M0 20H20 M0 60H20 M90 40H100; O85 40 5';
/**
 * A gate and its negation have the same sign, so AND and NAND differ by the circle alone. Buffer
 * and inverter have a single input, at 40, and bring their own leads.
 */
export const iecLogicGates: Symbols = {
  AND: `100x80; ${two}; ${body}; "&" 50 24 24`,
  OR: `100x80; ${two}; ${body}; "≥1" 50 24 24`,
  XOR: `100x80; ${two}; ${body}; "=1" 50 24 24`,
  NAND: `100x80; ${inverted}; ${body}; "&" 50 24 24`,
  NOR: `100x80; ${inverted}; ${body}; "≥1" 50 24 24`,
  XNOR: `100x80; ${inverted}; ${body}; "=1" 50 24 24`,
  Buffer: `100x80; = M0 40H20 M80 40H100; ${body}; "1" 50 24 24`,
  Inverter: `100x80; = M0 40H20 M90 40H100; ${body}; O85 40 5; "1" 50 24 24`,
};

/** Two inputs on the left, Q and its complement on the right. */
const flipFlop = (first: string, second: string, clock = ''): string =>
  `100x80; = M0 16H15 M0 64H15 M85 16H100 M91 64H100; R15 0 70 80; O88 64 3; "${first}" 25 16 12; "${second}" 25 64 12; "Q" 75 16 12; "Q" 75 64 12; - M70 56H80${clock}`;
/**
 * A wedge on the body's left edge at 15: for 40 it runs from 34 to 46 with its tip at 24, 40. The
 * blank in front matters, because the text is appended to the last path of the flip-flop.
 */
const clocked = (y: number): string => ` M15 ${y - 6}L24 ${y}L15 ${y + 6}`;
/**
 * A clock at 64 sits at the lower left lead that the flip-flop already has. One at 40 lies between
 * the two leads, so those symbols append a lead for it. The complement's lead starts at 91, behind
 * a circle that spans 85 to 91.
 */
export const logicGates: Symbols = {
  'D Type Flip-Flop': flipFlop('D', '', clocked(64)),
  'RS Latch with Clock': `${flipFlop('S', 'R', clocked(40))}; = M0 40H15`,
  'RS Latch': flipFlop('S', 'R'),
  'JK Flip-Flop': `${flipFlop('J', 'K', clocked(40))}; = M0 40H15`,
  'T Type Flip-Flop': flipFlop('T', '', clocked(64)),
  'Schmitt Trigger': '100x60; = M0 30H20 M80 30H100; M20 0L80 30L20 60Z; - M28 36H46V24 M34 36V24H52',
  'Inverting Schmitt Trigger':
    '100x60; = M0 30H20 M90 30H100; M20 0L80 30L20 60Z; O85 30 5; - M28 36H46V24 M34 36V24H52',
  'Tristate Buffer': '100x60; = M0 30H20 M80 30H100 M50 0V15; M20 0L80 30L20 60Z',
};

/**
 * Most blocks are a square from 10 to 70 with leads at half height. In the converters a diagonal
 * divides it: what comes in stands at the upper left, what goes out at the lower right. Direct
 * current is a line above a broken one, alternating current a wave.
 */
export const abstract: Symbols = {
  Adder: '60x60; O30 30 30; - M30 16V44 M16 30H44',
  Multiplier: '60x60; O30 30 30; - M20 20L40 40 M40 20L20 40',
  Integrator: '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M34 48C44 52 38 8 48 12',
  Differentiator: '80x60; = M0 30H10 M70 30H80; R10 0 60 60; "d/dt" 40 30 18',
  Limiter: '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M18 44H32L48 16H62',
  'A/D Converter': '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M10 60L70 0; "A" 26 18 16; "D" 54 42 16',
  'D/A Converter': '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M10 60L70 0; "D" 26 18 16; "A" 54 42 16',
  'AC/DC Converter':
    '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M10 60L70 0 M18 18C21 10 25 10 28 18C31 26 35 26 38 18 M44 40H62 M44 46H50 M56 46H62',
  'DC/AC Converter':
    '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M10 60L70 0 M18 15H36 M18 21H24 M30 21H36 M44 43C47 35 50 35 53 43C56 51 59 51 62 43',
  'DC/DC Converter':
    '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M10 60L70 0 M18 15H36 M18 21H24 M30 21H36 M44 40H62 M44 46H50 M56 46H62',
  Oscillator: '80x60; = M70 30H80; R10 0 60 60; "G" 40 20 18; - M26 42C31 32 35 32 40 42C45 52 49 52 54 42',
};

/**
 * The two wires of the twisted pair mirror each other about the middle at 10: where one is at 4,
 * the other is at 16. They cross three times and so end on changed sides.
 */
export const transmission: Symbols = {
  'Coaxial Line': '100x20; = M0 10H100; - M30 0H70A10 10 0 0 1 70 20H30A10 10 0 0 1 30 0',
  'Twisted Pair':
    '100x20; = M0 4H20C30 4 30 16 40 16C50 16 50 4 60 4C70 4 70 16 80 16H100 M0 16H20C30 16 30 4 40 4C50 4 50 16 60 16C70 16 70 4 80 4H100',
  'Shielded Line': '100x20; = M0 10H100; : M20 0H80V20H20Z',
  'Optical Fibre': '100x30; = M0 22H100; - M40 22A9 9 0 1 1 60 22 M44 6L52 14M52 8V14H46',
  Waveguide: '100x20; = M0 10H30 M70 10H100; R30 2 40 16',
  'Directional Coupler': '80x60; R10 0 60 60; = M0 15H80 M0 45H80; - M30 22L50 38M50 30V38H42 M50 22L30 38M30 30V38H38',
  Circulator: '80x80; O40 40 28; = M0 40H12 M68 40H80 M40 68V80; - M26 48A16 16 0 1 1 54 48M56 38L54 48L44 46',
};

/**
 * Has no sign in front, so that a path can follow it within the same part, as in On-Off.
 */
const button = 'O30 30 30';
/**
 * On is the bar, Off the circle, and On-Off has both, with the bar shortened to 14 to 46 to stay
 * inside.
 */
export const iec417: Symbols = {
  On: '60x60; - M30 8V52',
  Off: `60x60; - ${button}`,
  'On-Off': `60x60; - ${button} M30 14V46`,
  'Stand-By': '60x60; - M20 14A22 22 0 1 0 40 14 M30 4V30',
  'Direct Current': '60x60; - M6 24H54 M6 36H18 M24 36H36 M42 36H54',
  'Alternating Current': '60x60; - M6 30C14 8 22 8 30 30C38 52 46 52 54 30',
  Equipotentiality: '60x60; - M30 4V26L6 54H54L30 26',
  'Dangerous Voltage': '60x60; * M38 0L12 34H28L20 60L48 22H32Z',
  'Double Insulation': '60x60; - R2 2 56 56 R14 14 32 32',
  Variability: '60x40; - M2 34H58L2 34M2 34L58 6V34',
  Input: '60x60; - M30 8H56V52H30 M2 30H40M30 20L40 30L30 40',
  Output: '60x60; - M30 8H4V52H30 M20 30H58M48 20L58 30L48 40',
};
