/*
 * Describes pipes, what is built into them, and instruments and vessel parts, as strings with a
 * box size followed by parts separated by semicolons. Repeated parts are constants that templates
 * insert while the module loads, so each stands above its table. Coordinates are absolute within
 * the box of one symbol, which ties a shared constant to symbols that use the same places: the
 * size can't change without the constants. Most symbols use no constant and can be changed on
 * their own.
 */
import type { Symbols } from '../symbols.ts';

/** What is built into pipes. */

const square = 'R0 0 50 50';
/**
 * Three pairs of coordinates on the edge of the 50x50 square: the middle of the left side, of the
 * right side and of the top.
 */
const flow = '@ 0 25 50 25 25 0';
/**
 * The sign brings its own dash, unlike the signs of the pumps in machines. It must not be empty,
 * as that would leave an empty part between two semicolons; 'Magnetic' therefore writes its string
 * without this function.
 */
const sensor = (sign: string): string => `50x50; ${square}; ${sign}; ${flow}`;

/**
 * Symbols with another box can't use flow and give their own pairs: 'Flow Nozzle' is 25 high, so
 * its middle is 12.5. In 'Positive Displacement' the comma in O18 15 9,6 makes an ellipse;
 * parsePath rejects the same four numbers without it. The two ellipses touch at x 27. The short
 * strokes of 'Ultrasonic' are relative: from 8 8, m-4 4 leads to 4 12 and l8 -8 to 12 4.
 */
export const flowSensors: Symbols = {
  // Documents know it by this spelling
  'Averging Pitot Tube': sensor('- M25 0V42 M19 12H25 M19 22H25 M19 32H25 M19 42H31'),
  Coriolis: sensor('- M0 25H10V36A7 7 0 0 0 24 36V16A7 7 0 0 1 40 16V25H50'),
  'Flow Nozzle': '50x25; R0 0 50 25; - M18 0Q20 8 32 9 M18 25Q20 17 32 16; @ 0 12.5 50 12.5',
  Flume: '50x50; = M0 12H50 M0 38H50; - M0 12H14L20 18H30L36 12 M0 38H14L20 32H30L36 38; @ 0 25 50 25',
  Magnetic: `50x50; ${square}; ${flow}`,
  'Pitot Tube': sensor('- M25 0V25H12M16 21L12 25L16 29'),
  'Positive Displacement': '50x30; R0 0 50 30; - O18 15 9,6 O33 15 6,9; @ 0 15 50 15',
  Rotameter: '75x50; R0 0 75 50; - M26 6H49L44 44H31Z M32 24H43L37.5 32Z; @ 0 25 75 25 37.5 0 37.5 50',
  Target: sensor('- M25 0V16 M25 16V34 M22 16H28V34H22Z'),
  Turbine: sensor('- M25 25C12 12 38 12 25 25C12 38 38 38 25 25 M0 25H50'),
  Ultrasonic: sensor('- M8 8L42 42 M8 8m-4 4l8 -8 M42 42m-4 4l8 -8 M18 12A14 14 0 0 1 12 18 M26 16A24 24 0 0 1 16 26'),
  'V-Cone': sensor('- M10 25L30 14V36Z M30 25H38V0'),
  Venturi: '50x40; M0 0L18 12H30L50 0V40L30 28H18L0 40Z; @ 0 20 50 20',
  Vortex: sensor('- M8 16V34L18 25Z M24 20a5 5 0 1 1 5 5 M36 30a5 5 0 1 1 5 5'),
  Wedge: sensor('- M12 0L25 20L38 0'),
  Weir: sensor('- M0 14H14L25 36L36 14H50'),
};

/**
 * Runs at half the height of a 100x40 box, from edge to edge.
 */
const pipe = '= M0 20H100';
/**
 * The same line with 30 left out in the middle, which the zigzag of 'Expansion Joint' bridges from
 * 35 20 to 65 20.
 */
const gap = '= M0 20H35 M65 20H100';
/**
 * The pairs after @ follow the shape, not the box: the right side of 'Eccentric Reducer' runs from
 * 20 to 40, so its middle is 30, while that of 'Concentric Reducer' runs from 10 to 30 and has it
 * at 20. Half circles need a radius of half the distance between their ends: in 'Pipe Crossing'
 * the arc from y 12 to 28 has radius 8 and bulges to x 58.
 */
export const piping: Symbols = {
  Pipe: '100x10; = M0 5H100',
  'Pipe, Insulated': '100x20; = M0 10H100; : M20 0H80V20H20Z',
  'Pipe, Heated or Cooled': `100x20; = M0 10H100; : M14 0H86 M14 20H86`,
  'Pipe, Jacketed': '100x20; = M0 10H100; - M30 0H70V20H30Z',
  'Flexible Hose': '100x20; = M0 10H20C28 -4 32 -4 40 10C48 24 52 24 60 10C68 -4 72 -4 80 10H100',
  'Expansion Joint': `100x40; ${gap}; - M35 8V32 M65 8V32 M35 20L42 10L50 30L58 10L65 20`,
  'Concentric Reducer': '60x40; M0 0L60 10V30L0 40Z; @ 0 20 60 20',
  'Eccentric Reducer': '60x40; M0 0L60 20V40H0Z; @ 0 20 60 30',
  Flange: '20x40; - M6 0V40 M14 0V40; = M0 20H6 M14 20H20',
  'Blind Flange': '20x40; = M0 20H8; - M8 0V40 M14 0V40',
  'End Cap': '20x30; = M0 15H8; - M8 2A12 13 0 0 1 8 28',
  Breather: '40x50; = M20 50V20; - M4 20H36M4 20A16 16 0 0 1 36 20M4 20V26M36 20V26',
  Vent: '30x50; = M15 50V14; - M3 14L15 0L27 14',
  'Steam Trap': `60x60; = M0 30H10 M50 30H60; R10 10 40 40; "T" 30 30 26`,
  'Strainer (Y-Type)': '100x50; = M0 10H100; - M40 10L66 44M52 10L72 38 M62 48L76 36',
  'Strainer (Basket)': '60x60; = M0 14H12 M48 14H60; R12 0 36 60; : M12 26H48V52H12',
  'Duplex Strainer': '80x60; = M0 30H10 M70 30H80; R10 0 60 60; - M40 0V60; : M10 0L40 60 M40 0L70 60',
  Siphon: '40x50; = M20 50V38 M20 0V8; - M20 38A15 15 0 1 1 20 8',
  Silencer: '100x40; = M0 20H15 M85 20H100; R15 0 70 40; - M15 0L85 40 M85 0L15 40',
  'Flame Arrestor': '60x40; = M0 20H10 M50 20H60; R10 0 40 40; - M10 8H50 M10 14H50 M10 20H50 M10 26H50 M10 32H50',
  'Exhaust Head': '40x60; = M20 60V40; M6 40H34L40 12A20 12 0 0 0 0 12Z',
  'Rupture Disc': '40x60; = M0 30H14 M26 30H40; - M14 6V54 M26 6V54 M14 12A20 20 0 0 1 14 48',
  'Pulsation Dampener': '40x60; = M20 60V44; O20 22 20,22; - M0 22H40',
  'Diverter Valve': '60x60; = M30 0V14 M0 60L16 44 M60 60L44 44; O30 30 20; - M30 14L44 44',
  'Pipe Crossing': `100x40; ${pipe}; - M50 0V12 M50 28V40 M50 12A8 8 0 0 1 50 28`,
  'Flow Direction': '40x20; * M0 0L40 10L0 20Z; @ 0 10 40 10',
};

/**
 * Cross strokes reach 6 to both sides of the pipe in 'Tee' and 'Cross', such as 24 to 36 around
 * 30, so moving the pipe means moving them. The bend of 'Elbow 90°' is a quarter circle around 10
 * 10 with radius 20, from 10 30 to 30 10, and so joins both straight pieces without a kink.
 */
export const fittings: Symbols = {
  'Elbow 90°': '40x40; = M0 30H10A20 20 0 0 0 30 10V0; - M10 24V36 M24 10H36',
  'Elbow 45°': '60x40; = M0 30H24L50 4; - M12 24V36 M38 8L48 18',
  Tee: '60x40; = M0 30H60 M30 30V0; - M10 24V36 M50 24V36 M24 10H36',
  Cross: '60x60; = M0 30H60 M30 0V60; - M10 24V36 M50 24V36 M24 10H36 M24 50H36',
  Lateral: '60x40; = M0 30H60 M30 30L56 4; - M10 24V36 M52 24V36',
  Union: '60x20; = M0 10H60; - M24 0V20 M36 0V20 M30 0V20',
  Coupling: '60x20; = M0 10H20 M40 10H60; - M20 0V20 M40 0V20 M20 10H40',
  'Quick Coupling': '60x20; = M0 10H24 M36 10H60; - M18 0L24 10L18 20 M42 0L36 10L42 20',
  'Screwed Joint': '60x20; = M0 10H60; - M30 2V18',
  'Welded Joint': '60x20; = M0 10H60; * O30 10 4',
  'Socket Joint': '60x20; = M0 10H24 M30 10H60; - M34 2H24V18H34',
  'Flanged Joint': '60x20; = M0 10H60; - M27 0V20 M33 0V20',
  'Orifice Plate': '60x40; = M0 20H60; - M27 0V16 M33 0V16 M27 24V40 M33 24V40',
  'Spectacle Blind': '60x50; = M0 25H60; * O30 40 8; O30 10 8; - M30 18V32',
  'Sight Glass': '60x30; = M0 15H10 M50 15H60; R10 0 40 30; - O30 15 10',
  Bushing: '60x20; = M0 10H24 M36 10H60; M24 0L36 5V15L24 20Z',
  Plug: '40x20; = M0 10H20; * R20 2 10 16',
};

/**
 * Two triangles that meet at 25 40. They fill y 20 to 60 and leave the 20 above free for whatever
 * drives the valve.
 */
const bowtie = 'M0 20L25 40L0 60ZM50 20L25 40L50 60Z';
/**
 * The middles of the outer sides of bowtie, halfway between y 20 and 60.
 */
const ends = '@ 0 40 50 40';
/**
 * 'Pinch Valve' and 'Non-Return Valve' use ends without bowtie, which works because their sides
 * also run from y 20 to 60. The relief and safety valves turn a corner and give their own pairs:
 * the side from 20 to 50 has its middle at 35, and the bottom from 10 to 40 at 25.
 */
export const valves: Symbols = {
  'Relief Valve':
    '50x70; M25 30L50 20V50ZM25 30L10 70H40Z; - M25 30V0M17 20L33 16M17 14L33 10M17 8L33 4; @ 50 35 25 70',
  'Diaphragm Valve': `50x60; ${bowtie}; - M5 20A20 20 0 0 1 45 20; ${ends}`,
  'Pinch Valve': `50x60; - M0 20Q25 44 50 20M0 60Q25 36 50 60M0 20V60M50 20V60; ${ends}`,
  'Knife Valve': `50x60; ${bowtie}; - M25 0V60 M18 0H32; ${ends}`,
  'Pressure Reducing Valve': `50x60; ${bowtie}; - M25 40V14 M10 14A15 14 0 0 1 40 14Z; = M40 8H50V40; ${ends}`,
  'Float Operated Valve': `70x60; ${bowtie}; - M25 40V10H56; O62 10 8; ${ends}`,
  'Non-Return Valve': `50x60; - M0 20V60 M50 20V60 M0 20L50 60; * M50 60L38 57L44 49Z; ${ends}`,
  'Four-Way Valve': '60x60; M0 15L30 30L0 45ZM60 15L30 30L60 45ZM15 0L30 30L45 0ZM15 60L30 30L45 60Z',
  'Safety Valve with Weight': '60x70; M25 30L50 20V50ZM25 30L10 70H40Z; - M25 30V8H56; R48 8 12 12; @ 50 35 25 70',
  'Backflow Preventer': '80x40; R0 0 80 40; - M10 8L34 32V8L10 32Z M46 8L70 32V8L46 32Z; @ 0 20 80 20',
  'Rotary Slide Valve': `50x60; ${bowtie}; - O25 40 9 M18 33L32 47; ${ends}`,
};

/**
 * Leaves the lower 20 of the 60x80 box of 'Pressure Gauge' to the stem.
 */
const bubble = 'O30 30 30';
/**
 * The bulb of 'Thermometer' has radius 13 and joins a tube 10 wide at y 58, so its centre lies 12
 * lower, at 15 70. This gives the pairs 15 83, 2 70 and 28 70; another radius changes all three.
 * Single letters and signs such as "I" stand at 30 30, the centre of their box.
 */
export const instruments: Symbols = {
  'Pressure Gauge': `60x80; ${bubble}; = M30 60V80; - M30 30L46 14 M12 38A20 20 0 1 1 48 38`,
  Thermometer:
    '30x90; M10 10A5 5 0 0 1 20 10V58A13 13 0 1 1 10 58Z; - M15 24V70 M20 20H26 M20 32H26 M20 44H26; @ 15 5 15 83 2 70 28 70',
  Thermowell: '20x60; = M10 0V12; - M0 12H20 M5 12V50A5 5 0 0 0 15 50V12',
  'Level Gauge': '40x100; = M0 12H14 M0 88H14; R14 0 16 100; - M14 40H30 M18 48H26 M20 54H24',
  'Signal Converter': '60x60; R0 0 60 60; - M0 60L60 0; "E" 18 20 18; "P" 42 42 18',
  Annunciator: '60x60; R0 0 60 60; - M8 46H52 M14 46V32A16 16 0 0 1 46 32V46 M26 52H34',
  Interlock: '60x60; M30 0L60 30L30 60L0 30Z; "I" 30 30 26',
  Recorder: '60x60; R0 0 60 60; - M6 40L18 20L28 36L38 14L54 30 M0 50H60',
  'Summing Unit': '60x60; R0 0 60 60; "Σ" 30 30 34',
  'Square Root Extractor': '60x60; R0 0 60 60; "√" 30 30 34',
};

/**
 * Wheels end exactly at the bottom of the box: 48 and 12 for 'Truck', 50 and 10 for 'Tank Car',
 * both 60. The rounded ends of the tank reach 12 beyond x 14 and 106, to 2 and 118.
 */
export const misc: Symbols = {
  Chimney: '40x120; M10 0H30L40 120H0Z',
  'Flare Stack':
    '40x140; M14 40H26V140H14Z; - M20 0C4 18 8 34 20 38C32 34 36 18 20 0 M20 38C14 32 16 24 20 18; @ 20 140 14 120',
  'Liquid Seal': '60x60; R0 10 60 50; = M30 0V44; : M0 30H60',
  'Spray Nozzle': '40x40; = M20 0V12; - M20 12L4 40 M20 12L14 40 M20 12L26 40 M20 12L36 40',
  Funnel: '40x50; M0 0H40L24 30V50H16V30Z; @ 20 0 20 50',
  Pit: '80x50; - M0 10H8V50H72V10H80 M8 24H72 M20 30H36 M44 36H60; @ 40 50 8 40 72 40',
  Truck: '120x60; R0 0 80 42; M80 12H104L120 28V42H80Z; O22 48 12; O98 48 12',
  'Tank Car': '120x60; M14 0H106A12 20 0 0 1 106 40H14A12 20 0 0 1 14 0Z; O26 50 10; O94 50 10',
  Ship: '120x50; M0 14H120L104 50H16Z; R74 0 24 14',
  'Dust Collector': '80x100; M0 0H80V50L40 100L0 50Z; - M14 10V42 M28 10V42 M52 10V42 M66 10V42 M40 10V42',
  Blower: '70x70; O35 35 35; - M35 35C24 18 46 18 35 35C24 52 46 52 35 35C18 24 18 46 35 35C52 24 52 46 35 35',
  Scale: '100x40; M0 0H100V10H0Z; - M20 10L50 30L80 10; M36 40L50 30L64 40Z',
  Weighbridge: '100x40; R0 0 100 12; M20 40L30 12L40 40Z; M60 40L70 12L80 40Z',
};

/**
 * 'Jacket' closes with half an ellipse that starts at y 30 and is 30 deep, which gives the box its
 * height of 60. Trays draw their line across the whole width of 80, so that width and the line
 * have to change together.
 */
export const apparatusElements: Symbols = {
  Nozzle: '30x30; = M0 15H22; - M22 3V27 M28 3V27',
  Manhole: '40x40; - M0 8H28V32H0 M34 2V38 M28 2V38; @ 34 20 0 20',
  'Vessel Foot': '30x40; - M4 0V40H26',
  'Support Skirt': '60x40; - M4 0L0 40H60L56 0',
  'Saddle Support': '60x30; M10 0Q30 12 50 0L60 30H0Z',
  'Support Ring': '80x20; M0 0H14V20Z M80 0H66V20Z; @ 14 0 66 0 73 10 66 20 14 20 7 10',
  'Support Bracket': '30x30; M0 0H30L0 30Z',
  Jacket: '80x60; - M0 0V30A40 30 0 0 0 80 30V0 M0 0H10 M70 0H80',
  'Heating Coil': '80x60; - M0 6H70A6 6 0 0 1 70 20H10A6 6 0 0 0 10 34H70A6 6 0 0 1 70 48H0; @ 0 6 0 48',
  Demister: '80x20; R0 0 80 20; - M0 20L10 0L20 20L30 0L40 20L50 0L60 20L70 0L80 20',
  Packing: '60x80; R0 0 60 80; - M0 0L60 80M60 0L0 80',
  'Perforated Tray': '80x10; : M0 5H80',
  'Bubble Cap Tray': '80x20; - M0 16H80 M14 16V6H26V16 M34 16V6H46V16 M54 16V6H66V16',
  'Valve Tray': '80x20; - M0 16H80 M12 8H28 M32 8H48 M52 8H68 M20 8V16 M40 8V16 M60 8V16',
  'Fixed Bed': '80x60; R0 0 80 60; - M0 10H80 M0 50H80 M0 10L80 50 M80 10L0 50',
  'Fluidized Bed': '80x60; R0 0 80 60; - O16 16 3 O34 26 3 O52 14 3 O66 30 3 O24 40 3 O46 44 3 O62 48 3 O12 50 3',
  'Spray Device': '60x30; = M30 0V10; - M4 10H56 M8 10L4 30 M20 10L18 30 M40 10L42 30 M52 10L56 30',
};
