/*
 * Describes instruments, relays and fuses, radio parts, ladder contacts, waveforms and machines,
 * each as a text that starts with its box size. Tables with a common outline take it from
 * constants and add a letter, a trace or a stroke. Leads are drawn to end on the outline, so their
 * numbers follow from its centre and radius and have to change with them.
 */
import type { Symbols } from '../symbols.ts';

/**
 * Touches all four sides of a 90x90 box, so the instruments have no leads, just a trace inside.
 */
const dial = 'O45 45 45';

export const instruments: Symbols = {
  Galvanometer: `90x90; ${dial}; - M45 75V15M35 27L45 15L55 27`,
  Oscilloscope: `90x90; ${dial}; - M15 45H28V25H45V62H62V45H75`,
  'Signal Generator': `90x90; ${dial}; - M15 45C25 15 35 15 45 45C55 75 65 75 75 45`,
};

/** Sounders, relays and fuses; switches are drawn by classes. */
export const electroMechanical: Symbols = {
  'Piezo Sounder': '100x40; = M0 20H40 M60 20H100; - M40 4V36 M60 4V36; R45 0 10 40',
  Buzzer: '45x60; M0 30A22.5 22.5 0 0 1 45 30Z; = M14 30V60 M31 30V60',
  Loudspeaker: '25x50; R0 15 10 20; M10 15L25 0V50L10 35Z; @ 0 20 0 30',
  Bell: '47x60; M0 30A23.5 23.5 0 0 1 47 30Z; = M15 30V60 M32 30V60; - M0 30V36H47V30',
  'Relay Coil': '60x40; = M30 0V10 M30 30V40; R0 10 60 20',
  'Relay Coil, Slow Release': '60x40; = M30 0V10 M30 30V40; R0 10 60 20; * R0 10 12 20',
  'Relay Coil, Slow Operate': '60x40; = M30 0V10 M30 30V40; R0 10 60 20; - M12 10V30 M0 10L12 30 M12 10L0 30',
  'Relay Coil, Polarized': '60x40; = M30 0V10 M30 30V40; R0 10 60 20; "P" 30 20 14',
  Relay:
    '100x80; = M0 20H12 M0 60H12 M70 80V58 M58 0V24 M82 0V24; R4 24 20 32; - M14 20V24 M14 56V60 M12 20H14 M12 60H14 M70 58L60 26; : M24 40H64',
  'Fuse 1': '100x20; = M0 10H100; R20 0 60 20; - M20 10H80',
  'Fuse 2': '100x20; = M0 10H20 M80 10H100; - M20 10A15 10 0 0 1 50 10A15 10 0 0 0 80 10',
  'Fuse 3': '100x20; = M0 10H20 M80 10H100; R20 0 60 20; - M32 0V20 M68 0V20',
  'Make Contact': '100x30; = M0 24H30 M70 24H100; - M30 24L68 2',
  'Break Contact': '100x30; = M0 24H30 M70 24H100; - M30 24L74 4 M70 24V0',
  'Change-Over Contact': '100x50; = M0 25H30 M66 6H100 M66 44H100; - M30 25L70 10 M66 6V16',
};

/**
 * Circle and upright line are separate parts; the line touches the circle at its leftmost point,
 * 34 − 28 = 6.
 */
const microphone = 'O34 35 28; - M6 5V65';

/**
 * The leads of Microphone 1 start on the circle's rim: at a height of 20, 15 above the centre, it
 * lies √(28² − 15²), about 23.6, to the right of 34. The balun's windings are three relative arcs
 * of 12 each, from 12 down to 48, and the sweep flag makes the two sides bulge in opposite
 * directions.
 */
export const radio: Symbols = {
  Dipole: '100x40; - M0 4H44 M56 4H100; = M44 4V40 M56 4V40',
  'Electret Microphone': `70x70; ${microphone}; - M30 22V48 M38 22V48; = M38 35H70 M30 35H20V70`,
  'Microphone 1': `70x70; ${microphone}; = M57.7 20H70 M57.7 50H70`,
  'Microphone 2': '42x70; O21 21 21; - M0 0H42; = M12 40V70 M30 40V70',
  Headphones: '66x56; - M10 30V24A23 23 0 0 1 56 24V30; R0 26 16 24; R50 26 16 24; = M8 50V56 M58 50V56',
  'Antenna 1': '40x70; = M20 70V0; - M0 0L20 26L40 0',
  'Antenna 2': '40x70; = M20 70V26; M0 0H40L20 26Z',
  'Loop Antenna': '60x60; = M24 60V48 M36 60V48; - M24 48L4 24L30 0L56 24L36 48',
  'Parabolic Antenna': '70x70; - M14 0A40 40 0 0 0 62 58 M38 32L58 12; O60 10 4; = M28 44V70',
  Balun:
    '80x60; R10 0 60 60; = M0 30H10 M70 15H80 M70 45H80; - M26 12a6 6 0 0 1 0 12a6 6 0 0 1 0 12a6 6 0 0 1 0 12 M54 12a6 6 0 0 0 0 12a6 6 0 0 0 0 12a6 6 0 0 0 0 12',
};

/**
 * The leads lie at half the height of a 50x25 box and stop at the two bars.
 */
const contact = '= M0 12.5H18 M32 12.5H50; - M18 0V25 M32 0V25';
const round = '= M0 12.5H14 M36 12.5H50; - M20 0A18 18 0 0 0 20 25 M30 0A18 18 0 0 1 30 25';
/**
 * With a radius of 12.5 the circle takes the full height, and the leads end where it begins, at
 * 12.5 and 37.5.
 */
const circle = '= M0 12.5H12.5 M37.5 12.5H50; O25 12.5 12.5';
/**
 * Short enough for the inside of an output; the negated contact has a longer stroke of its own,
 * which crosses both bars.
 */
const negated = '- M19 21L31 4';

export const plcLadder: Symbols = {
  Contact: `50x25; ${contact}`,
  'Not Contact': `50x25; ${contact}; - M14 25L36 0`,
  'Not Output 1': `50x25; ${round}; ${negated}`,
  'Not Output 2': `50x25; ${circle}; ${negated}`,
  'Output 1': `50x25; ${round}`,
  'Output 2': `50x25; ${circle}`,
};

/**
 * Traces run from the left edge to the right one, without leads. The sine's control points, at −11
 * and 77, lie outside its box on purpose: a Bézier curve gets only three quarters of the way to
 * them, from 33 up to 0 and down to 66, the exact height of the box.
 */
export const waveforms: Symbols = {
  'Pulse 1': '90x90; - M0 90H30V0H60V90H90',
  'Pulse 2': '90x90; - M0 0H30V90H60V0H90',
  Sawtooth: '90x40; - M0 40L30 0V40L60 0V40L90 0V40',
  'Sine Wave': '90x66; - M0 33C15 -11 30 -11 45 33C60 77 75 77 90 33',
  'Slow Square Wave': '90x80; - M0 40V10L26 16V40H30V70L56 64V40H60V10L86 16V40H90',
  'Square Wave': '90x80; - M0 40V0H30V80H60V0H90V40',
  'Step 1': '90x90; - M0 90H45V0H90',
  'Step 2': '90x90; - M0 0H45V90H90',
  'Triangular Wave': '90x80; - M0 40L15 0L45 80L75 0L90 40',
};

/**
 * Spans 14 to 86, which is where the leads at its sides end.
 */
const machine = 'O50 50 36';
const sides = '= M0 50H14 M86 50H100';
/**
 * Stands low in the circle, under a letter that is moved up to 44.
 */
const sine = '- M38 68C42 58 46 58 50 68C54 78 58 78 62 68';
/**
 * A line above a broken one, in the same place as the wave, so that a machine takes one or the
 * other.
 */
const straight = '- M38 66H62 M38 72H46 M54 72H62';
/**
 * The outer leads are longer because the circle falls away: 24 from the middle its rim is at 50 −
 * √(36² − 24²), about 23.
 */
const threePhase = '= M50 0V14 M26 0V23 M74 0V23';

/**
 * Motor and generator differ by their letter, and the kind of current by the mark beneath it.
 * Three-phase machines take their leads from above in place of the sides. The field winding is
 * four relative arcs of 16, which lead from 18 to 82, where the right lead starts; another number
 * of arcs would leave a gap or an overlap.
 */
export const rotMech: Symbols = {
  Motor: `100x100; ${sides}; ${machine}; "M" 50 50 32`,
  'Motor (DC)': `100x100; ${sides}; ${machine}; "M" 50 44 28; ${straight}`,
  'Motor (AC)': `100x100; ${sides}; ${machine}; "M" 50 44 28; ${sine}`,
  'Motor (3-Phase)': `100x100; ${threePhase}; ${machine}; "M" 50 42 24; "3~" 50 66 18`,
  'Stepper Motor': `100x100; ${sides}; ${machine}; "M" 50 44 28; - M38 72H44V66H50V60H56`,
  'Linear Motor': `100x100; ${sides}; ${machine}; "M" 50 44 28; - M36 68H64M58 63L64 68L58 73`,
  Generator: `100x100; ${sides}; ${machine}; "G" 50 50 32`,
  'Generator (DC)': `100x100; ${sides}; ${machine}; "G" 50 44 28; ${straight}`,
  'Generator (AC)': `100x100; ${sides}; ${machine}; "G" 50 44 28; ${sine}`,
  'Generator (3-Phase)': `100x100; ${threePhase}; ${machine}; "G" 50 42 24; "3~" 50 66 18`,
  'Synchronous Motor': `100x100; ${threePhase}; ${machine}; "MS" 50 42 22; "3~" 50 66 18`,
  Armature: `100x60; = M0 30H18 M82 30H100; R18 22 8 16; R74 22 8 16; O50 30 24`,
  'Field Winding': `100x12; = M0 10H18 M82 10H100; - M18 10a8 8 0 0 1 16 0a8 8 0 0 1 16 0a8 8 0 0 1 16 0a8 8 0 0 1 16 0`,
  Synchro: `100x100; = M0 36H20 M0 64H20 M86 50H100 M80 26H100 M80 74H100; ${machine}; - M72 50A22 22 0 1 1 50 28`,
};
