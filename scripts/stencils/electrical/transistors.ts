/*
 * Describes transistors, power semiconductors and tubes as symbol strings, put together from
 * fragments with fixed coordinates. Variants of a device come from swapping one fragment, such as
 * the arrow or the channel, while the rest stays the same. Two helpers do the joining: fet fills a
 * template for the MOSFETs, and tube puts its parts behind a common envelope.
 */
import { place } from '../paths.ts';
import type { Symbols } from '../symbols.ts';

/** Base on the left, collector above and emitter below. */
const bipolar = '= M0 50H36 M70 0V22L36 40 M70 100V78L36 60; - M36 26V74';
/**
 * The tip 66 76 lies on the emitter line from 36 60 to 70 78 and points away from the base;
 * emitterIn sits on the same line with its tip at the base. If the slope in bipolar changes, both
 * have to be moved.
 */
const emitterOut = '* M66 76L54 74L58 66Z';
const emitterIn = '* M40 62L52 64L48 72Z';
const circle = 'O52 50 38';

/**
 * The types ending in 2 leave out the circle and are 70 wide instead of 100. The same fragments
 * still fit, since the collector and emitter leads run along x 70, now the right edge.
 */
export const transistors: Symbols = {
  'NPN Transistor 1': `100x100; ${circle}; ${bipolar}; ${emitterOut}`,
  'PNP Transistor 1': `100x100; ${circle}; ${bipolar}; ${emitterIn}`,
  'NPN Transistor 2': `70x100; ${bipolar}; ${emitterOut}`,
  'PNP Transistor 2': `70x100; ${bipolar}; ${emitterIn}`,
  'NPN Darlington Transistor': `100x100; = M0 40H24 M86 0V100 M46 24H86; - M24 20V60 M24 34L46 24 M24 46L46 58H60 M60 40V76 M60 52L86 38 M60 64L86 80; * M82 78L70 76L74 68Z`,
  'PNP Darlington Transistor': `100x100; = M0 40H24 M86 0V100 M46 24H86; - M24 20V60 M24 34L46 24 M24 46L46 58H60 M60 40V76 M60 52L86 38 M60 64L86 80; * M64 66L76 68L72 76Z`,
  'Unijunction Transistor N': `100x100; ${circle}; = M0 68H12L36 54 M70 0V36H36 M70 100V64H36; - M36 26V74; * M36 54L24 56L28 64Z`,
  'Unijunction Transistor P': `100x100; ${circle}; = M0 68H12L36 54 M70 0V36H36 M70 100V64H36; - M36 26V74; * M14 67L26 65L22 57Z`,
  'IGBT N': `100x100; ${circle}; = M0 50H30 M70 0V22L38 40 M70 100V78L38 60; - M30 30V70 M38 26V74; ${emitterOut}`,
  'IGBT P': `100x100; ${circle}; = M0 50H30 M70 0V22L38 40 M70 100V78L38 60; - M30 30V70 M38 26V74; * M42 62L54 64L50 72Z`,
  'N-Channel JFET 1': `100x100; ${circle}; = M0 60H40 M70 0V36H40 M70 100V64H40; - M40 26V74; * M38 60L26 55V65Z`,
  'P-Channel JFET 1': `100x100; ${circle}; = M0 60H40 M70 0V36H40 M70 100V64H40; - M40 26V74; * M24 60L36 55V65Z`,
};

/** Gate on the left, drain above and source below, with the channel as one line or three. */
const fet = (channel: string, arrow: string, isPower = false): string =>
  `100x100; ${circle}; = M0 66H32V34 M70 0V32H40 M70 100V68H40; - ${channel} M40 50H70V68; * ${arrow}${
    isPower ? '; - M70 28H82V72H70 M75 44H89; * M82 44L76 55H88Z' : ''
  }`;
/**
 * The pieces are centred on y 32, 50 and 68, the heights at which fet attaches the drain, the
 * middle line with the arrow, and the source. Moving a piece would leave its line without contact.
 */
const enhancement = 'M40 26V38 M40 44V56 M40 62V74';
const depletion = 'M40 26V74';
/**
 * The tip is at x 42, next to the channel at x 40. In the other arrow the tip is at the far end, x
 * 64.
 */
const towards = 'M42 50L54 45V55Z';
const away = 'M64 50L52 45V55Z';

export const mosfets1: Symbols = {
  'N-Channel MOSFET, Enhancement': fet(enhancement, towards),
  'P-Channel MOSFET, Enhancement': fet(enhancement, away),
  'N-Channel MOSFET, Depletion': fet(depletion, towards),
  'P-Channel MOSFET, Depletion': fet(depletion, away),
};

/**
 * Passing true adds the branch with a diode between drain and source. PMOS ends its gate lead at x
 * 18 instead of 28, because the circle around 23 with radius 5 fills exactly that gap.
 */
export const mosfets2: Symbols = {
  'N-Channel Power MOSFET, Enhancement': fet(enhancement, towards, true),
  'P-Channel Power MOSFET, Enhancement': fet(enhancement, away, true),
  'N-Channel Power MOSFET, Depletion': fet(depletion, towards, true),
  'P-Channel Power MOSFET, Depletion': fet(depletion, away, true),
  NMOS: '70x100; = M0 50H28 M70 0V32H38 M70 100V68H38; - M28 32V68 M38 26V74',
  PMOS: '70x100; = M0 50H18 M70 0V32H38 M70 100V68H38; - M28 32V68 M38 26V74; O23 50 5',
};

const leads = '= M0 30H30 M70 30H100';
const triangle = 'M30 0L70 30L30 60Z';
const opposed = 'M30 0L66 18L30 36Z M70 24L34 42L70 60Z';

/**
 * In the bridge rectifier the triangle is shrunk to 0.3 and then shifted: x 30 to 70 becomes 35 +
 * 9 = 44 to 35 + 21 = 56, and y 0 to 60 becomes 41 to 59. The short lines after it are written for
 * these numbers and must change with them.
 */
export const powerSemiconductors: Symbols = {
  Thyristor: `100x80; ${leads}; ${triangle}; - M70 0V60; = M70 42L90 80`,
  'Gate Turn-Off Thyristor': `100x80; ${leads}; ${triangle}; - M70 0V60 M76 46L86 66; = M70 36L90 80`,
  'Silicon Controlled Switch': `100x100; = M0 50H30 M70 50H100 M70 62L90 100 M30 38L10 0; M30 20L70 50L30 80Z; - M70 20V80`,
  Triac: `100x80; = M0 30H30 M70 30H100 M70 50L90 80; ${opposed}; - M30 0V60 M70 0V60`,
  Diac: `100x60; ${leads}; ${opposed}; - M30 0V60 M70 0V60`,
  'Bridge Rectifier': `100x100; = M0 50H10 M90 50H100 M50 0V10 M50 90V100; M50 10L90 50L50 90L10 50Z; ${place(triangle, 35, 41, 0.3)}; - M30 50H44 M56 50H70 M56 41V59`,
  'Solid State Relay': `100x60; R10 0 80 60; = M0 12H26V20 M0 48H26V40 M90 12H100 M90 48H100; M17 20H35L26 36Z; - M17 36H35 M26 36V40 M90 12H74V22 M90 48H74V38 M66 22H82 M66 38H82 M66 22L74 38L82 22 M42 24H56M52 21L56 24L52 27 M42 34H56M52 31L56 34L52 37`,
};

const envelope = 'M8 27A27 27 0 0 1 62 27V50A27 27 0 0 1 8 50Z';
const anode = '- M22 22H48; = M35 22V0';
const cathode = '- M22 56V52Q35 44 48 52V56; = M22 56V77';
/**
 * The lead ends 4 before the grid line, which runs from x 20 to 50, so that the two stay apart on
 * either side.
 */
const grid = (y: number, side: 'left' | 'right' = 'left'): string =>
  `: M20 ${y}H50; = ${side === 'left' ? `M0 ${y}H16` : `M54 ${y}H70`}`;
const tube = (...parts: string[]): string => `70x77; ${[envelope, ...parts].join('; ')}`;
const twoAnodes = '- M16 22H30 M40 22H54; = M23 22V0 M47 22V0';

/**
 * Grids have to lie between the anode at y 22 and the top of the cathode's curve at y 48. Where
 * there are several, their leads alternate between left and right. The photocell has another size
 * and so doesn't go through tube.
 */
export const thermionicDevices: Symbols = {
  Diode: tube(anode, cathode),
  'Double Diode': tube(twoAnodes, cathode),
  Triode: tube(anode, grid(37), cathode),
  'Double Triode': tube(
    '- M14 22H30 M40 22H56; = M22 22V0 M48 22V0',
    ': M14 36H30 M40 36H56; = M0 36H12 M58 36H70',
    '- M14 54V50Q22 44 30 50V54 M40 54V50Q48 44 56 50V54; = M14 54V77 M56 54V77',
  ),
  Tetrode: tube(anode, grid(31, 'right'), grid(41), cathode),
  Pentode: tube(anode, grid(28), grid(35, 'right'), grid(42), cathode),
  Photocell:
    '70x87; O35 50 32; = M35 0V34 M35 64V87; - M25 34H45; - M17 56A18 18 0 0 0 53 56 M0 6L14 20M13 12L14 20L6 19 M14 0L26 13M25 5L26 13L18 12',
};
