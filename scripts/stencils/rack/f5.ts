/*
 * Builds two tables from one list of models: f5 with whole faces under their titles, and
 * f5Pictures with single pieces under file names. Both call front, which places the same parts
 * from a given left edge. A part is a function that gets the height of its plate and returns text,
 * so it can centre itself on plates of different heights. The pieces consist of parts with a
 * colour, as drawPicture reads them.
 */
import type { Symbols } from '../symbols.ts';
import {
  cards,
  display,
  face,
  fans,
  heightOf,
  label,
  lights,
  type Part,
  panel,
  ports,
  supplies,
  vent,
} from './faces.ts';

/** The ports of each model: ordinary ones and fast ones. */
const models: [file: string, title: string, units: number, ports: number, fastPorts: number][] = [
  ['big_ip_1600', 'BIG-IP 1600', 1, 4, 2],
  ['big_ip_2x00', 'BIG-IP 2x00', 1, 8, 2],
  ['big_ip_3600', 'BIG-IP 3600', 1, 8, 2],
  ['big_ip_3900', 'BIG-IP 3900', 1, 8, 4],
  ['big_ip_4x00', 'BIG-IP 4x00', 1, 8, 2],
  ['big_ip_5x00', 'BIG-IP 5x00', 1, 4, 8],
  ['big_ip_6900', 'BIG-IP 6900', 2, 16, 8],
  ['big_ip_7x00', 'BIG-IP 7x00', 2, 4, 8],
  ['big_ip_89x0', 'BIG-IP 89x0', 2, 16, 8],
  ['big_ip_10x00', 'BIG-IP 10x00', 2, 0, 10],
  ['big_ip_110x0', 'BIG-IP 110x0', 3, 0, 10],
  ['em_4000', 'EM 4000', 1, 4, 2],
  ['big_ip_i2000', 'BIG-IP i2000', 1, 4, 2],
  ['big_ip_i4000', 'BIG-IP i4000', 1, 8, 4],
  ['big_ip_i5000', 'BIG-IP i5000', 1, 8, 4],
  ['big_ip_i7000', 'BIG-IP i7000', 1, 8, 4],
  ['big_ip_i10000', 'BIG-IP i10000', 1, 8, 6],
];

/** A display on the left, ports in the middle and the name of the model on the right. */
const front = (title: string, portCount: number, fastPorts: number, left: number): Part[] => [
  display(left + 3, 22, 8),
  lights(left + 29, 3),
  ports(left + 40, portCount, portCount > 4 ? 2 : 1),
  ports(left + 70, fastPorts, fastPorts > 4 ? 2 : 1, 4.4),
  vent(left + 98, 16),
  label(title.replace('BIG-IP ', ''), left + 130, 5),
];

/**
 * Passed to front as the left edge for whole faces, so the display starts at 9. The pictures pass
 * 0 and have it at 3.
 */
const EAR = 6;

/**
 * Titles serve as keys, so two models with the same title would leave only the later one.
 */
export const f5: Symbols = {
  ...Object.fromEntries(
    models.map(([, title, units, portCount, fastPorts]) => [
      title,
      face(units, front(title, portCount, fastPorts, EAR)),
    ]),
  ),
  'VIPRION 2400': face(4, [cards(8, 144, 3, 2)]),
  'VIPRION 4400': face(7, [cards(8, 144, 5)]),
  'VIPRION 4800': face(16, [cards(8, 144, 1, 8)]),
};

/** What lies between the ears of a device, or a part that is put into it. */
const plate = (width: number, height: number, ...parts: Part[]): string =>
  [`${width}x${height}`, `#e4e8eb R0.3 0.3 ${width - 0.6} ${height - 0.6}`, ...parts.map(part => part(height))].join(
    '; ',
  );
/**
 * Pieces of another width, such as the plate of 149, call plate directly.
 */
const WIDTH = 147;
/**
 * Turns units into a height, which plate then hands to each part.
 */
const body = (units: number, ...parts: Part[]): string => plate(WIDTH, heightOf(units), ...parts);

/**
 * A strip with one hole for each unit of height.
 */
const ear = (units: number): string => {
  const h = heightOf(units);
  // A hole is 2 high, so taking off 1 centres it in its unit. If two units were 40 high, the holes
  // would start at 9 and 29.
  const holes = Array.from({ length: units }, (_, i) => `R2 ${(i + 0.5) * (h / units) - 1} 2.4 2`).join(' ');
  // The holes are joined by spaces to stay one part, since a semicolon would start a new one
  // without a colour, and drawPicture throws on that. The inset of 0.3 keeps the outline, 0.5 wide
  // and so 0.25 beyond the path, inside the picture.
  return `6.4x${h}; #c8ced4 R0.3 0.3 5.8 ${h - 0.6}; #3c4650! ${holes}`;
};

/**
 * supplies returns a part, which is called here with the height of the plate.
 */
const acSupply: Part = h => supplies(1, 1, 37)(h);
/**
 * Returns two parts in one string, which works because plate joins with the same semicolon. At a
 * height of 13.6 the block runs from 3.8 to 9.8, with its holes at 6.8.
 */
const terminals: Part = h =>
  `#3c4650 R6 ${h / 2 - 3} 24 6; #c8ced4! O10 ${h / 2} 1.6 O18 ${h / 2} 1.6 O26 ${h / 2} 1.6`;
/**
 * The exclamation mark makes drawPicture leave out the outline.
 */
const handle: Part = h => `#3c4650! R3 ${h / 2 - 1} 8 2`;
/**
 * The handle and ports keep their places at any width, and only the name moves: it is at 56 on a
 * blade 72 wide and at 102 on one of 118.
 */
const blade = (name: string, width: number, height: number): string =>
  plate(width, height, handle, ports(18, 8, 2), ports(44, 4, 1, 4.4), label(name, width - 16, 5));

/** The pictures of which the program puts devices together, by file name. */
export const f5Pictures: Symbols = {
  ...Object.fromEntries(
    models.map(([file, title, units, portCount, fastPorts]) => [
      `${file}_front`,
      body(units, ...front(title, portCount, fastPorts, 0)),
    ]),
  ),
  // The first supply is a part of the picture; the second one is plugged in.
  big_ip_1600_back: body(1, ports(4, 2, 1), vent(16, 40), supplies(62, 1, 38), panel(101, 39)),
  big_ip_6900_back: body(2, supplies(1, 2, 28), fans(62, 4, 18), panel(140, 5)),
  big_ip_110x0_back: body(3, supplies(8, 2, 28), fans(70, 3, 22)),
  big_ip_5x00_ear: ear(1),
  big_ip_6900_ear: ear(2),
  viprion_2400_ear: ear(4),
  viprion_4400_ear: ear(7),
  viprion_4800_ear: ear(16),
  viprion_2400_front: body(
    4,
    () => '#c8ced4 R23 1.5 48 16 R77 1.5 48 16',
    () => '#3c4650 R2 20 143 37',
  ),
  viprion_2400_back: body(4, fans(6, 4, 32)),
  viprion_4400_front_chassis: body(7, vent(6, 134, 4, 74), () => '#3c4650 R22 30 120 70'),
  viprion_4400_front: plate(
    149,
    29,
    vent(6, 136),
    () => '#3c4650! R52 10 45 9',
    () => '"VIPRION" 74.5 14.5 7',
  ),
  viprion_4400_back_ac: body(
    7,
    fans(4, 3, 32),
    () => '#c8ced4 R106 4 38 96',
    () => '#3c4650 R114 14 22 12 R114 38 22 12 R114 62 22 12',
  ),
  viprion_4400_back_dc: body(
    7,
    fans(4, 3, 32),
    () => '#c8ced4 R106 4 38 96',
    () => '#3c4650 O116 20 4 O134 20 4 O116 44 4 O134 44 4 O116 68 4 O134 68 4',
  ),
  viprion_4800_front: body(16, vent(6, 134, 6, 184), () => '#3c4650 R4 56 139 126', vent(6, 134, 190, 6)),
  viprion_4800_back: body(
    16,
    () => '#3c4650 O38 50 28 O108 50 28 O38 120 28 O108 120 28',
    () => '#c8ced4 R6 168 134 60',
  ),
  big_ip_4x00_dc: plate(39, 13.6, terminals),
  big_ip_4x00_ac: plate(39, 13.6, acSupply),
  big_ip_6900_dc: plate(28, 14, h => terminals(h)),
  viprion_2400_dc: plate(48, 16, terminals, h => `#3c4650! O40 ${h / 2} 4`),
  viprion_2400_blade: blade('2100', 72, 17),
  viprion_4400_pb100_blade: blade('PB100', 118, 15),
  viprion_4400_pb200_blade: blade('PB200', 118, 15),
  viprion_4400_b4300_blade: blade('B4300', 118, 15),
  viprion_4800_blade: `17x122; #e4e8eb R0.3 0.3 16.4 121.4; #3c4650! R7.5 4 2 8 R7.5 110 2 8 ${Array.from({ length: 8 }, (_, i) => `R4 ${20 + i * 5} 3.6 3.6 R9 ${20 + i * 5} 3.6 3.6`).join(' ')}; #8fd14f! O8.5 70 1 O8.5 74 1 O8.5 78 1`,
};
