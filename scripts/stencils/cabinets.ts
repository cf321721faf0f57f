/*
 * Describes the devices of a control cabinet as short texts, by the name of each symbol. A text
 * gives the size of its box first, then the parts of the drawing, divided by semicolons. Breakers
 * and devices with rows of terminals get their texts from two functions that work out positions
 * from the width; the others are written out. Coordinates count from the upper left corner, with y
 * growing downwards.
 */
import type { Symbols } from './symbols.ts';

/** Devices on a rail. A circuit breaker is nine units wide for each pole. */

const POLE = 9;

/**
 * For three poles the box is 27 wide, the poles start at 0, 9 and 18, and their screws and
 * terminals sit in the middle of each, at 4.5, 13.5 and 22.5.
 */
const breaker = (poles: number): string => {
  const starts = Array.from({ length: poles }, (_, i) => i * POLE);
  const each = (part: (x: number) => string): string => starts.map(part).join(' ');
  const width = poles * POLE;
  // One lever spans the poles, 2.5 in from both sides: 22 wide for three of them.
  const lever = `R2.5 21 ${width - 5} 4`;
  return `${width}x50; R0 0 ${width} 50; - M0 12H${width} M0 38H${width} ${each(x => `M${x} 0V50`)}; ${each(x => `O${x + 4.5} 6 2.5 O${x + 4.5} 44 2.5`)}; R1.5 17 ${width - 3} 16; * ${lever}; @ ${each(x => `${x + 4.5} 0 ${x + 4.5} 50`)}`;
};

/** A device with terminals along its upper and lower side. */
const device = (width: number, ...parts: string[]): string => {
  // Terminals are nine units apart when the width is a multiple of nine: 45 gives five, at 4.5,
  // 13.5 and so on. Another width spreads them evenly, so 40 gives four with a pitch of 10. A
  // width below nine still gets one, in the middle.
  const count = Math.max(1, Math.floor(width / POLE));
  const pitch = width / count;
  const terminals = Array.from({ length: count }, (_, i) => (i + 0.5) * pitch);
  const screws = terminals.map(x => `O${x} 5 2.5 O${x} 45 2.5`).join(' ');
  // The parts of a device use the coordinates of the whole box, and have room between the lines at
  // 10 and 40. One argument may hold several parts, because its own semicolons are the same as
  // those that join the list.
  return [
    `${width}x50`,
    `R0 0 ${width} 50`,
    `- M0 10H${width} M0 40H${width}`,
    screws,
    ...parts,
    `@ ${terminals.map(x => `${x} 0 ${x} 50`).join(' ')}`,
  ].join('; ');
};

/**
 * The two terminals are narrower than a pole and written out in full. The cable duct's 24 slats
 * stand at 8, 16 and on to 192, which leaves 8 free at either end of its 200.
 */
export const cabinets: Symbols = {
  'CB 1P': breaker(1),
  'CB 2P': breaker(2),
  'CB 3P': breaker(3),
  'CB 4P': breaker(4),
  'Auxiliary Contact': device(9, 'R2 18 5 14'),
  Contactor: device(36, 'R6 14 24 22; - M12 14V36 M18 14V36 M24 14V36; * R14 22 8 6'),
  'Residual Current Device': device(36, 'R4 17 14 16; * R6 21 10 4; R22 18 9 6; "T" 26.5 21 5'),
  'Overload Relay': device(27, 'O9 25 5; - M9 25L12 21; R17 18 6 5; * R17 28 6 5'),
  'Motor Protection Switch': device(27, 'O13.5 25 9; * R12 17 3 16'),
  'Fuse Holder': device(18, 'R4 12 10 26; - M4 18H14 M4 32H14'),
  'Surge Protector': device(18, 'R3 13 12 24; * M10 16L5 27H9L7 34L13 23H9Z'),
  'Power Supply': device(45, 'R5 14 22 22; - M8 18H24 M8 22H24 M8 26H24 M8 30H24; O36 18 2; O36 28 4'),
  'Time Relay': device(18, 'O9 20 5; - M9 20V16 M9 20H12; O9 32 3'),
  'Relay Socket': device(18, 'R3 13 12 24; "K" 9 25 9'),
  'Energy Meter': device(54, 'R8 14 38 14; "00000" 27 21 9; O27 34 3'),
  'Programmable Controller': device(
    72,
    'R4 13 30 14; - M40 14H68 M40 18H68 M40 22H68; * O8 33 1.5 O14 33 1.5 O20 33 1.5 O26 33 1.5 O32 33 1.5; R54 28 12 8',
  ),
  'Input Module': device(
    27,
    '* O6 16 1.2 O10 16 1.2 O14 16 1.2 O18 16 1.2 O6 21 1.2 O10 21 1.2 O14 21 1.2 O18 21 1.2; "IN" 13.5 32 9',
  ),
  'Output Module': device(
    27,
    '* O6 16 1.2 O10 16 1.2 O14 16 1.2 O18 16 1.2 O6 21 1.2 O10 21 1.2 O14 21 1.2 O18 21 1.2; "OUT" 13.5 32 9',
  ),
  'Terminal Block': '5x50; R0 0 5 50; O2.5 12 1.8; O2.5 38 1.8; - M0 20H5 M0 30H5; @ 2.5 0 2.5 50',
  'Earth Terminal': '5x50; #7cb342 R0 0 5 50; #fdd835! R0.5 20 4 10; O2.5 12 1.8; O2.5 38 1.8; @ 2.5 0 2.5 50',
  'Mounting Rail': '200x20; R0 0 200 20; - M0 4H200 M0 16H200 M20 10H30 M60 10H70 M100 10H110 M140 10H150 M180 10H190',
  'Cable Duct': `200x30; R0 0 200 30; - M0 8H200 M0 22H200 ${Array.from({ length: 24 }, (_, i) => `M${8 * (i + 1)} 0V8M${8 * (i + 1)} 22V30`).join('')}`,
  'Main Switch': '60x60; R0 0 60 60; #ffeb3b O30 30 24; #e53935 R25 8 10 44',
  'Emergency Stop': '50x50; #ffeb3b O25 25 25; #e53935 O25 25 15',
  'Indicator Lamp': '30x30; O15 15 15; #66bb6a O15 15 10',
  'Push Button': '30x30; O15 15 15; O15 15 10',
  'Key Switch': '30x30; O15 15 15; O15 15 9; * R13.5 9 3 12',
  'Operator Panel': '100x70; R0 0 100 70; #cfd8dc R8 8 84 46; O20 62 3; O35 62 3; O50 62 3; O65 62 3; O80 62 3',
  Fan: '60x60; R0 0 60 60; O30 30 26; - M30 30C18 10 42 10 30 30C50 18 50 42 30 30C42 50 18 50 30 30C10 42 10 18 30 30',
  'Frequency Converter':
    '60x110; R0 0 60 110; #cfd8dc R10 12 40 20; O30 46 8; - M8 66H52 M8 72H52 M8 78H52 M8 84H52; O12 102 3; O24 102 3; O36 102 3; O48 102 3',
  Transformer:
    '80x70; R0 0 80 70; R8 12 18 46; R31 12 18 46; R54 12 18 46; - M8 24H26M8 35H26M8 46H26M31 24H49M31 35H49M31 46H49M54 24H72M54 35H72M54 46H72',
};
