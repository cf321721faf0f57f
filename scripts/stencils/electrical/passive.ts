/*
 * Describes resistors, capacitors and inductors as short strings: first the size as width x
 * height, then parts joined by '; ', such as paths in SVG notation with an optional sign in front.
 * Fragments that several symbols share are constants or small functions, put into the templates as
 * they are. They mostly hold absolute coordinates, so a fragment fits just those symbols whose
 * middle line lies at the same height.
 */
import type { Symbols } from '../symbols.ts';

/**
 * Stops at x 18 and 82, the sides of the box below (18 + 64 = 82), on the box's middle line at y
 * 20. Symbols that are only 20 high have that line at y 10 and write out their own coordinates.
 */
const leads = '= M0 20H18 M82 20H100';
const box = 'R18 10 64 20';
/**
 * Has no M of its own: it goes on from a path that has reached 18 20 and ends at 82 20, ready for
 * the H100 behind it.
 */
const zigzag = 'L22 10L30 30L38 10L46 30L54 10L62 30L70 10L78 30L82 20';
/** An arrow across the symbol: its value can be changed. */
const variable = '- M28 40L72 0M62 2L72 0L70 10';

/**
 * 'Resistor, Adjustable Contact' and 'Potentiometer 1' hold the same drawing, so a change to one
 * has to be made in the other to keep them alike.
 */
export const resistors: Symbols = {
  'Resistor 1': `100x20; = M0 10H18 M82 10H100; R18 0 64 20`,
  'Resistor 2': `100x20; = M0 10H18L22 0L30 20L38 0L46 20L54 0L62 20L70 0L78 20L82 10H100`,
  'Resistor, Adjustable Contact': `100x40; = M0 30H18 M82 30H100 M50 0V20; R18 20 64 20; * M50 20L46 10H54Z`,
  'Variable Resistor 1': `100x40; ${leads}; ${box}; ${variable}`,
  'Variable Resistor 2': `100x40; = M0 20H18${zigzag}H100; ${variable}`,
  'Trimmer Resistor': `100x40; ${leads}; ${box}; - M28 38L70 4M64 -2L76 10`,
  'Potentiometer 1': `100x40; = M0 30H18 M82 30H100 M50 0V20; R18 20 64 20; * M50 20L46 10H54Z`,
  'Potentiometer 2': `100x40; = M0 30H18L22 20L30 40L38 20L46 40L54 20L62 40L70 20L78 40L82 30H100 M50 0V20; * M50 22L46 12H54Z`,
  Thermistor: `100x40; ${leads}; ${box}; - M22 40H32L72 0; "t°" 86 6 10`,
  Varistor: `100x40; ${leads}; ${box}; - M22 40H32L72 0; "U" 86 6 10`,
  Magnetoresistor: `100x40; ${leads}; ${box}; - M22 40H32L72 0; "x" 86 6 10`,
  'Heating Element': `100x20; = M0 10H18 M82 10H100; R18 0 64 20; - M34 0V20 M50 0V20 M66 0V20`,
  Shunt: `100x40; = M0 20H18 M82 20H100 M30 30V40 M70 30V40; ${box}`,
  'Tapped Resistor': `100x40; = M0 10H18 M82 10H100 M40 20V40 M60 20V40; R18 0 64 20`,
  'Resistor Network': `100x80; - M8 10V70; = M8 10H26 M74 10H100 M8 30H26 M74 30H100 M8 50H26 M74 50H100 M8 70H26 M74 70H100 M0 40H8; R26 4 48 12 R26 24 48 12 R26 44 48 12 R26 64 48 12`,
};

const plates = '= M0 30H45 M55 30H100; - M45 0V60 M55 0V60';
const slash = '- M24 58L76 2M66 4L76 2L74 12';

/**
 * The lead to a curved plate starts at x 52 because the curve from 62 0 to 62 60 with its control
 * point at 42 30 passes there at half height: (62 + 2 * 42 + 62) / 4 = 52.
 */
export const capacitors: Symbols = {
  'Capacitor 1': `100x60; ${plates}`,
  'Capacitor 2': `100x60; = M0 30H45 M52 30H100; - M45 0V60 M62 0Q42 30 62 60`,
  'Capacitor 3 (Polarized)': `100x60; = M0 30H42 M58 30H100; R42 0 6 60; * R52 0 6 60; - M26 8H36M31 3V13`,
  'Capacitor 4 (Polarized)': `100x60; = M0 30H45 M52 30H100; - M45 0V60 M62 0Q42 30 62 60 M26 8H36M31 3V13`,
  'Variable Capacitor': `100x60; ${plates}; ${slash}`,
  'Trimmer Capacitor': `100x60; ${plates}; - M24 58L74 4M68 -2L80 10`,
  'Differential Capacitor': `100x60; = M0 30H30 M70 30H100 M50 60V46; - M30 12V48 M36 12V48 M70 12V48 M64 12V48 M36 30H64 M50 46V30`,
  'Feed-Through Capacitor': `100x40; = M0 20H100 M50 40V32; - M34 8H66 M34 32H66 M50 32V40; - M34 2H66`,
  'Ganged Capacitor': `100x100; = M0 24H45 M55 24H100 M0 76H45 M55 76H100; - M45 4V44 M55 4V44 M45 56V96 M55 56V96; : M50 24V76; - M28 44L72 4M62 5L72 4L71 14 M28 96L72 56M62 57L72 56L71 66`,
  Electret: `100x60; ${plates}; - M50 6V54`,
};

/** Half circles over a line: as many windings. */
const coil = (windings: number, y: number, start = 18, width = 16): string =>
  `M${start} ${y}${Array.from({ length: windings }, () => `a${width / 2} ${width / 2} 0 0 1 ${width} 0`).join('')}`;
/**
 * Four half circles of 16 fill the 64 between the leads. They rise 8 above y, so y must leave room
 * for that and for a core: winding(16) peaks at 8, below the core lines at 0 and 4.
 */
const winding = (y: number): string => `= M0 ${y}H18 M82 ${y}H100; - ${coil(4, y)}`;
/** Windings that stand: bulging to the right, or with -1 to the left. */
const uprightCoil = (x: number, side: 1 | -1): string =>
  `M${x} 10${Array.from({ length: 5 }, () => `a8 8 0 0 ${side === 1 ? 1 : 0} 0 16`).join('')}`;
/**
 * Five half circles of 16 reach from y 10 to 90, where the leads join. The coils bulge towards
 * each other as far as x 38 and 62, which leaves the middle free for core lines at 47 and 53.
 */
const transformer = `- ${uprightCoil(30, 1)} ${uprightCoil(70, -1)}; = M0 10H30 M0 90H30 M100 10H70 M100 90H70`;

export const inductors: Symbols = {
  'Inductor 1': `100x12; = M0 8H18 M82 8H100; - ${coil(4, 8)}`,
  'Inductor 2': `100x20; = M0 10H18 M82 10H100; * R18 2 64 16`,
  'Inductor with Iron Core': `100x20; ${winding(16)}; - M18 0H82 M18 4H82`,
  'Inductor with Ferrite Core': `100x20; ${winding(16)}; : M18 0H82 M18 4H82`,
  'Variable Inductor': `100x40; ${winding(26)}; - M26 40L74 2M64 4L74 2L72 12`,
  'Tapped Inductor': `100x40; ${winding(10)}; = M50 10V40`,
  'Ferrite Bead': `100x30; = M0 15H100; - M40 30L52 0H64L52 30Z`,
  'Saturating Transformer': `100x100; ${transformer}; - M40 96H50L58 4H66`,
  Transformer: `100x100; ${transformer}`,
  'Transformer with Core': `100x100; ${transformer}; - M47 10V90 M53 10V90`,
  'Transformer with Ferrite Core': `100x100; ${transformer}; : M47 10V90 M53 10V90`,
  'Transformer, Tapped': `100x100; ${transformer}; - M47 10V90 M53 10V90; = M70 50H100`,
  'Transformer 2': `100x60; = M0 30H14 M86 30H100; O38 30 24; - O62 30 24`,
  Autotransformer: `100x100; - ${uprightCoil(40, 1)}; = M0 10H40 M0 90H40 M48 42H100 M40 90H100`,
  'Current Transformer': `100x60; = M0 40H100 M35 0V16 M65 0V16; O50 34 20`,
};
