/*
 * Makes the pictures of this library from the same rows as its palettes, so that file names and
 * sizes agree with the cells that show them. Each category gives two artworks for one folder:
 * entries with an icon become drawings, and those without one become solids, built by the function
 * that `solids` holds under their title. A new entry without an icon therefore needs a function of
 * exactly that title. The small helpers set the colours and ports that several devices have in
 * common.
 */
import { categories } from '../../src/palettes/networks/alliedTelesisRows.ts';
import { readPictureRows } from '../../src/palettes/parts/pictureRows.ts';
import type { Artwork } from './artwork.ts';
import { building, cabinet, chassis, device } from './networkSolids.ts';
import { fitBox, type Solid } from './solids.ts';

const SLATE = '#5d7285';
/**
 * Besides single solids, this colours the drawings made from icons.
 */
const STEEL = '#46525d';
const DARK = '#2b343b';
const BRICK = '#b5654a';
const SAND = '#c9a66b';
const BLUE = '#3576a8';
/**
 * Marks the converters and also serves as the accent of the drawings.
 */
const ORANGE = '#d9772b';

/**
 * A pair of fixed length, which lets `fitBox(...size, 0.5)` spread it in front of another
 * argument.
 */
type Size = readonly [width: number, height: number];

/**
 * As many rows as ports, so the ports stand one to a row: the IE200 has 4 of each, the IE300 6.
 */
const industrial = (size: Size, ports: number, icon?: string): Solid[] => [
  device(size, BLUE, { ports, rows: ports, share: 0.5, icon }),
];
/**
 * Converters differ only in their icon; the number of ports is the same for both.
 */
const converter = (size: Size, icon: string): Solid[] => [device(size, ORANGE, { ports: 2, icon })];
/**
 * The icon decides the colour: `L2` ends with "switching" and gives blue, `L3` and `POE` give
 * slate. That is why the L2 switches with `POE` call `device` themselves: through this helper they
 * would come out slate like the L3 ones.
 */
const flat = (size: Size, ports: number, icon: string): Solid[] => [
  device(size, icon.endsWith('switching') ? BLUE : SLATE, { ports, rows: 2, icon }),
];
/**
 * The mark for every device here whose title ends with POE, be it a switch or a converter.
 */
const POE = 'lightning-bolt';
/**
 * `flat` looks at the ending of this name, so another name for the icon would also change the
 * colour of the L2 switches.
 */
const L2 = 'drawn:switching';
const L3 = 'drawn:routing';

/** The pictures that are no icons, by the titles of their entries. */
const solids: Record<string, (size: Size) => Solid[]> = {
  // Most functions fit their solid to the size of the entry. Those with numbers of their own
  // ignore it, and their parts have to be placed by hand. In 'Access Point Outdoor' each part
  // starts at the height where the one below ends: the foot is 3 high, the pole goes from 3 to 55,
  // the box from 55 to 77, and the last part starts at 77. Whoever changes one height has to move
  // the parts above it.
  Apartments: size => [building(fitBox(...size, 0.5), BRICK, 8)],
  'Building Cluster': () => [
    building([44, 40, 74], SLATE, 7),
    building([40, 44, 44], BRICK, 4, [52, 0, 0]),
    building([44, 40, 30], SAND, 3, [0, 50, 0]),
    building([40, 36, 20], BLUE, 2, [52, 52, 0]),
  ],
  'Large Building': size => [building(fitBox(...size, 0.55), SLATE, 4)],
  'Long Building': size => [building(fitBox(...size, 0.76), BRICK, 4)],
  'Medium Business Building': size => [building(fitBox(...size, 0.5), SAND, 4)],
  'School Building': () => [
    building([120, 36, 46], BRICK, 3),
    building([30, 60, 46], BRICK, 3, [0, 36, 0]),
    building([30, 30, 70], SAND, 5, [90, 36, 0], 'clock'),
  ],
  'Secure Building': () => [
    { size: [96, 92, 4], colour: '#7f9a6a' },
    building([56, 52, 34], SLATE, 3, [20, 20, 4], 'shield'),
  ],
  'Industrial Media Converter': size => industrial(size, 2, 'swap-horizontal-bold'),
  'Industrial Media Converter POE': size => industrial(size, 2, POE),
  'Media Converter Modular': size => [chassis(size, ORANGE, 2, 'swap-horizontal-bold')],
  'Media Converter Standalone': size => converter(size, 'swap-horizontal-bold'),
  'Media Converter Standalone POE': size => converter(size, POE),
  // Calls `device` directly, since `flat` would make it slate: its icon doesn't end with
  // "switching".
  EtherGRID: size => [device(size, ORANGE, { ports: 16, rows: 2, icon: 'lan' })],
  'Router UTM': size => [device(size, SLATE, { icon: 'shield-check' })],
  'Router VPN': size => [device(size, SLATE, { icon: 'key' })],
  'Datacenter Server Half Rack ToR': size => [cabinet(size, 6, STEEL, [0])],
  'Datacenter Server Rack': size => [cabinet(size, 12, STEEL)],
  'Datacenter Server Rack EoR': size => [cabinet(size, 12, STEEL, [4, 5, 6, 7])],
  'Datacenter Server Rack Storage Unit Small': size => [cabinet(size, 2, STEEL)],
  'Datacenter Server Rack ToR': size => [cabinet(size, 12, STEEL, [0])],
  'Datacenter Server Storage Unit Large': size => [cabinet(size, 3, STEEL)],
  'Access Point Outdoor': () => [
    { size: [16, 14, 3], colour: STEEL },
    { size: [4, 4, 52], colour: SLATE, at: [6, 5, 3] },
    { size: [14, 9, 22], colour: BLUE, at: [1, 3, 55], front: [['#ffffff', 'O7 11 3.5']] },
    { size: [2, 2, 12], colour: DARK, at: [7, 6, 77] },
  ],
  'Industrial Ethernet IE200': size => industrial(size, 4, L2),
  'Industrial Ethernet IE200 POE': size => industrial(size, 4, POE),
  'Industrial Ethernet IE300': size => industrial(size, 6, L3),
  'Modular Switch SBx8106': size => [chassis(size, SLATE, 4, L3)],
  'Modular Switch SBx8112': size => [chassis(size, SLATE, 8, L3)],
  'Modular Switch SXx908GEN2': size => [chassis(size, SLATE, 2, L3)],
  'Switch 24 port L2': size => flat(size, 24, L2),
  'Switch 24 port L2 POE': size => [device(size, BLUE, { ports: 24, rows: 2, icon: POE })],
  'Switch 24 port L3': size => flat(size, 24, L3),
  'Switch 24 port L3 Alternative': size => [device(size, STEEL, { ports: 24, icon: L3 })],
  'Switch 24 port L3 POE': size => flat(size, 24, POE),
  'Switch 48 port L2': size => flat(size, 48, L2),
  'Switch 48 port L2 POE': size => [device(size, BLUE, { ports: 48, rows: 2, icon: POE })],
  'Switch 48 port L3': size => flat(size, 48, L3),
  'Switch 48 port L3 POE': size => flat(size, 48, POE),
  'Switch 52 port L3': size => [device(size, STEEL, { ports: 52, rows: 2, icon: L3 })],
};

/**
 * Runs while the module loads. The type of `solids` accepts any text as a key, so the compiler
 * doesn't notice a title without a function; the call then throws here, and no picture is left out
 * silently. The second artwork has no colours of its own, as each solid brings them. Either list
 * may be empty when a category has entries of one kind only.
 */
export const alliedTelesis = categories.flatMap(({ folder, rows }): Artwork[] => {
  // Read once for both artworks. The two filters are exact opposites, so an entry lands in one of
  // them and not in both.
  const entries = readPictureRows(rows, 0);
  return [
    {
      pictures: `allied_telesis/${folder}`,
      colour: STEEL,
      accent: ORANGE,
      drawings: entries.filter(({ icon }) => icon).map(({ file, icon, size }) => ({ name: file, icon, size })),
    },
    {
      pictures: `allied_telesis/${folder}`,
      solids: entries
        .filter(({ icon }) => !icon)
        .map(({ title, file, size }) => ({ name: file, solids: solids[title](size) })),
    },
  ];
});
