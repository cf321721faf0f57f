/*
 * Holds the data for palettes of network pictures: categories with their names, folder and words,
 * and one row for each picture. `row` turns the short notation of the list into the tuple that the
 * reader of picture rows takes, with width and height worked out from one common side. The
 * registering code then joins a category's folder with the file of each row, so folder names and
 * row texts decide which picture is shown.
 */
import type { PictureRow } from '../parts/pictureRows.ts';

/** Network equipment as pictures. Entries without an icon are drawn as boxes. */

export interface Category {
  /** In the id of the palette and for users. */
  name: string;
  /** In the name of the operation. */
  operation: string;
  /** The folder of the pictures. */
  folder: string;
  /** Keys the index of tags. */
  words: string;
  /**
   * The type also allows plain strings, but the rows in this list are all made by `row`, because
   * each picture has its own proportions.
   */
  rows: readonly PictureRow[];
}

/**
 * Scales all pictures at once: `row('Large Building', 1.25, 1.25)` gives 75 × 75, and 0.93 by 0.66
 * gives 55.8 × 39.6. The registering code passes the same 60 as its `unit` parameter, so the two
 * belong together.
 */
const SIDE = 60;

/**
 * The fourth place of the tuple form. Plain strings have to be excluded first, since indexing the
 * string type would only give `string` and not the details.
 */
type Details = Exclude<PictureRow, string>[3];
/** The size is given in parts of the common side. */
const row = (entry: string, width: number, height: number, details?: Details): PictureRow => [
  entry,
  SIDE * width,
  SIDE * height,
  details,
];

/**
 * What follows a colon in a row's text names an icon; a slash joins two, as in `laptop/wifi`.
 * Where the details give no `file`, the text is all there is to find the picture by, so rewording
 * a title can change the file that is looked up. `POS_keypad.svg` is given outright, and `words`
 * likewise where the search words are set by hand. The pictures have a fixed aspect, so width and
 * height should be changed together; rows with pictures of the same form repeat the same pair,
 * like the two routers.
 */
export const categories: readonly Category[] = [
  {
    name: 'Buildings',
    operation: 'Buildings',
    folder: 'buildings',
    words: 'buildings',
    rows: [
      row('Apartments', 0.9, 1.75),
      row('Building Cluster', 2.02, 1.85),
      row('Large Building', 1.25, 1.25),
      row('Long Building', 2.09, 2.16),
      row('Medium Business Building', 0.91, 1.17),
      row('School Building', 2.75, 2.78),
      row('Secure Building', 2.72, 1.86),
    ],
  },
  {
    name: 'Computer and Terminals',
    operation: 'ComputerTerminals',
    folder: 'computer_and_terminals',
    words: 'computer terminals',
    rows: [
      row('IP TV: television', 0.82, 0.84, { words: 'ip tv internet protocol television' }),
      row('Keypad: dialpad', 0.44, 0.8),
      row('Laptop: laptop', 0.7, 0.71),
      row('Personal Computer: desktop-tower-monitor', 0.76, 1.03),
      row('Personal Computer Wireless: desktop-tower-monitor/wifi', 1.05, 1.07),
      row('Personal Computer with Server: desktop-tower-monitor/server', 1.04, 1.04, {
        words: 'Personal Computer Server',
      }),
      row('POS Keypad: calculator', 0.62, 0.46, { file: 'POS_keypad.svg' }),
      row('POS Printer: printer-pos', 0.62, 0.54),
      row('Server Desktop: desktop-tower', 0.71, 0.9),
      row('Smartphone: cellphone', 0.33, 0.72),
      row('Tablet: cellphone-text', 0.45, 0.95),
      row('Tablet Alternative: tablet-dashboard', 0.58, 0.8),
      row('Vdeo Conference Terminal: webcam', 0.53, 0.75),
      row('VOIP IP Phone: deskphone', 0.5, 0.76, {
        file: 'VOIP_IP_phone.svg',
        words: 'voip ip phone voice over internet protocol',
      }),
    ],
  },
  {
    name: 'Media Converters',
    operation: 'MediaConverters',
    folder: 'media_converters',
    words: 'media converters',
    rows: [
      row('Industrial Media Converter', 0.5, 0.95),
      row('Industrial Media Converter POE', 0.5, 0.95),
      row('Media Converter Modular', 1.18, 0.91),
      row('Media Converter Standalone', 0.76, 0.62),
      row('Media Converter Standalone POE', 0.76, 0.62),
    ],
  },
  {
    name: 'Security',
    operation: 'Security',
    folder: 'security',
    words: 'security',
    rows: [
      row('DVS Surveillance Monitor: monitor-eye', 0.7, 1),
      row('EtherGRID', 1.49, 1.08),
      row('POE DVS Camera: cctv', 0.85, 0.67),
      row('POS: cash-register', 1.13, 1.2),
      row('Router UTM', 0.93, 0.66),
      row('Router VPN', 0.93, 0.66),
      row('Surveillance Camera Ceiling: dome-light', 0.62, 0.59),
    ],
  },
  {
    name: 'Storage',
    operation: 'Storage',
    folder: 'storage',
    words: 'storage',
    rows: [
      row('Datacenter Server Half Rack ToR', 1.47, 1.91),
      row('Datacenter Server Rack', 1.47, 2.98),
      row('Datacenter Server Rack EoR', 1.43, 2.89),
      row('Datacenter Server Rack Storage Unit Small', 1.29, 1.12),
      row('Datacenter Server Rack ToR', 1.47, 2.98),
      row('Datacenter Server Storage Unit Large', 1.28, 1.32),
    ],
  },
  {
    name: 'Switch',
    operation: 'Switch',
    folder: 'switch',
    words: 'switch',
    rows: [
      row('Industrial Ethernet IE200', 0.5, 0.95),
      row('Industrial Ethernet IE200 POE', 0.5, 0.95),
      row('Industrial Ethernet IE300', 0.7, 1.1),
      row('Modular Switch SBx8106', 1.4, 1.4),
      row('Modular Switch SBx8112', 1.4, 1.9),
      row('Modular Switch SXx908GEN2', 1.4, 1.1),
      row('Switch 24 port L2', 1.1, 0.75),
      row('Switch 24 port L2 POE', 1.1, 0.75),
      row('Switch 24 port L3', 1.1, 0.75),
      row('Switch 24 port L3 Alternative', 1.1, 0.75),
      row('Switch 24 port L3 POE', 1.1, 0.75),
      row('Switch 48 port L2', 1.4, 0.95),
      row('Switch 48 port L2 POE', 1.4, 0.95),
      row('Switch 48 port L3', 1.4, 0.95),
      row('Switch 48 port L3 POE', 1.4, 0.95),
      row('Switch 52 port L3', 1.4, 0.95),
    ],
  },
  {
    name: 'Wireless',
    operation: 'Wireless',
    folder: 'wireless',
    words: 'wireless',
    rows: [
      row('Access Point Indoor: access-point-network', 0.61, 0.91),
      row('Access Point Outdoor', 0.43, 1.66),
      row('Laptop Wireless: laptop/wifi', 0.96, 0.79),
    ],
  },
];
