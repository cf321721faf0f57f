/*
 * Draws messaging patterns as symbol strings. Small functions turn coordinates into parts: arrows,
 * squares for messages, discs, triangles and stores. The function pattern then joins them behind a
 * common size and frame of 150 by 90, while a few symbols with another size are written out
 * without it. Parts keep the order in which they are passed, and those that lie on or inside
 * another one are listed after it. The five tables are merged into one at the end.
 */
import type { Symbols } from './symbols.ts';

/** Patterns of messaging systems: what happens to messages, the small boxes, on their way from left to right. */

const HEAD = 8;

/** Arrows through all of these points. */
const arrow = (...points: readonly (readonly [x: number, y: number])[]): string => {
  // The last two points give the direction of the head, so at least two are needed: with a single
  // point the next line would take apart undefined and throw.
  const [x, y] = points[points.length - 1];
  const [fromX, fromY] = points[points.length - 2];
  // The last two points must differ. A length of 0 would make the divisions below yield NaN, which
  // would end up in the path as text.
  const length = Math.hypot(x - fromX, y - fromY);
  // A step of HEAD units along the last segment, whatever its length or angle.
  const [dx, dy] = [(HEAD * (x - fromX)) / length, (HEAD * (y - fromY)) / length];
  // The line stops here, at the back of the head, and not at the tip, so that its width doesn't
  // blunt the point.
  const [baseX, baseY] = [x - dx, y - dy];
  const at = (px: number, py: number): string => `${px.toFixed(2)} ${py.toFixed(2)}`;
  const line = points.slice(0, -1).map(([px, py]) => at(px, py));
  // Swapping dx and dy and negating one turns the step by a right angle, and half of it to each
  // side makes the head 8 wide. From 14 45 to 136 45 the step is 8 0, so the line ends at 128 45
  // and the head has its corners at 136 45, 128 49 and 128 41. The result is two parts, joined
  // like those in pattern.
  return `- M${line.join('L')}L${at(baseX, baseY)}; * M${at(x, y)}L${at(baseX - dy / 2, baseY + dx / 2)}L${at(baseX + dy / 2, baseY - dx / 2)}Z`;
};

/**
 * Takes the centre, while R needs the upper left corner: message(75, 45) gives 'R68 38 14 14'.
 */
const message = (x: number, y: number, size = 14, color = '#ffffff'): string =>
  `${color} R${x - size / 2} ${y - size / 2} ${size} ${size}`;
/**
 * Colours let a message be followed through a pattern: the blue square inside the large one in
 * 'Content Filter' is the one that comes out on the right.
 */
const [BLUE, YELLOW, RED] = ['#8ab8f0', '#ffe28a', '#f2a093'];
const disc = (x: number, y: number, r: number, color = '#ffffff'): string => `${color} O${x} ${y} ${r}`;
const triangle = (x: number, y: number, color = '#ffffff'): string =>
  `${color} M${x - 8} ${y + 7}L${x} ${y - 8}L${x + 8} ${y + 7}Z`;
const store = (x: number, y: number, w: number, h: number): string => {
  const [rx, ry] = [w / 2, h / 7];
  // The straight sides end ry before the full height, and the arcs fill the rest. For store(35,
  // 68, 28, 28) rx is 14 and ry is 4, so the sides run from y 58 to 78 and the whole figure from
  // 54 to 82.
  const [left, right, top, bottom] = [x - rx, x + rx, y - h / 2 + ry, y + h / 2 - ry];
  // The closed outline has only the back of the upper rim. The second path bends the other way,
  // with sweep 0, and adds the front.
  return `#ffffff M${left} ${top}A${rx} ${ry} 0 0 1 ${right} ${top}V${bottom}A${rx} ${ry} 0 0 1 ${left} ${bottom}Z; - M${left} ${top}A${rx} ${ry} 0 0 0 ${right} ${top}`;
};

/** A pattern is a box that messages go through. */
const pattern = (...parts: string[]): string => ['150x90', 'R0 0 150 90', ...parts].join('; ');

const through = arrow([14, 45], [136, 45]);
/**
 * A list of three strings, one for each target height, that has to be spread into pattern. The
 * arrows start together at 48 45, so what sends them should end shortly before x 48.
 */
const toThree = [20, 45, 70].map(y => arrow([48, 45], [110, y]));
const fromThree = [20, 45, 70].map(y => arrow([40, y], [102, 45]));

const transformation: Symbols = {
  'Claim Check': pattern(
    arrow([40, 30], [64, 30]),
    message(28, 30, 24),
    store(84, 36, 32, 42),
    arrow([84, 60], [84, 74], [112, 74]),
    message(122, 74, 12, YELLOW),
  ),
  'Content Enricher': pattern(
    arrow([40, 45], [86, 45]),
    message(28, 45),
    message(108, 45, 34),
    message(116, 53, 14, BLUE),
  ),
  'Content Filter': pattern(
    arrow([58, 45], [106, 45]),
    message(36, 45, 34),
    message(44, 53, 14, BLUE),
    message(118, 45, 14, BLUE),
  ),
  'Envelope Wrapper': pattern(
    arrow([34, 45], [60, 45]),
    message(22, 45),
    '#ffffff R66 24 68 44; - M66 24L100 50L134 24',
    message(100, 56, 12, BLUE),
  ),
  Normalizer: pattern(
    ...fromThree,
    disc(30, 20, 8, BLUE),
    message(30, 45, 15, YELLOW),
    triangle(30, 70, RED),
    message(114, 45, 20),
  ),
};

/**
 * 'Durable Subscriber' brings its own size and must not go through pattern, which would put a
 * second size and a frame before it.
 */
const endpoints: Symbols = {
  'Competing Consumers': pattern(...toThree, message(38, 45, 16), disc(122, 20, 9), disc(122, 45, 9), disc(122, 70, 9)),
  'Durable Subscriber': '30x35; M0 5A15 5 0 0 1 30 5V30A15 5 0 0 1 0 30Z; - M0 5A15 5 0 0 0 30 5; - M9 20L14 25L22 15',
  'Event Driven Consumer': pattern(
    arrow([14, 45], [66, 45]),
    '#ffffff R70 20 50 50',
    '#ffe28a M99 26L83 48H94L90 64L107 42H96Z',
  ),
  'Message Dispatcher': pattern(
    ...toThree,
    disc(38, 45, 13),
    message(122, 20, 18, BLUE),
    message(122, 45, 18, YELLOW),
    message(122, 70, 18, RED),
  ),
  'Messaging Gateway': pattern(
    '#ffffff R18 20 44 50',
    '* R84 14 6 62',
    arrow([62, 34], [132, 34]),
    arrow([132, 56], [64, 56]),
  ),
  'Polling Consumer': pattern(
    disc(75, 45, 28),
    '- M75 25V45L89 54',
    arrow([14, 45], [44, 45]),
    '- M106 27A36 36 0 0 1 106 63',
    '* M106 63L104 53L113 56Z',
  ),
  'Selective Consumer': pattern(
    arrow([14, 45], [42, 45]),
    '#ffffff M46 20L86 38V52L46 70Z',
    arrow([86, 45], [112, 45]),
    disc(124, 45, 10, BLUE),
  ),
  'Service Activator': pattern(
    arrow([14, 34], [78, 34]),
    arrow([78, 56], [16, 56]),
    disc(104, 45, 25),
    '* M97 33L115 45L97 57Z',
  ),
  'Transactional Client': pattern(
    ': R14 14 122 62',
    message(40, 45, 22),
    arrow([52, 45], [88, 45]),
    store(108, 45, 32, 40),
  ),
};

const management: Symbols = {
  'Channel Purger': pattern(
    '#ffffff R16 32 118 26',
    message(36, 45, 12, BLUE),
    message(58, 45, 12, BLUE),
    '- M88 36L106 54M106 36L88 54',
  ),
  'Control Bus': '60x40; R0 0 60 40; * M4 20L14 12V17H46V12L56 20L46 28V23H14V28Z; - M20 4V17 M40 4V17 M30 23V36',
  Detour: pattern(
    arrow([14, 60], [136, 60]),
    arrow([34, 60], [50, 24], [100, 24], [116, 54]),
    message(75, 24, 18, YELLOW),
  ),
  'Message Store': pattern(store(75, 45, 64, 64), message(62, 50, 12, BLUE), message(80, 50, 12, BLUE)),
  'Smart Proxy': `70x90; R0 0 70 90; ${arrow([6, 24], [64, 24])}; ${arrow([64, 44], [6, 44])}; ${store(35, 68, 28, 28)}`,
  'Test Message': pattern(through, message(75, 45, 36), '- M64 45L72 54L87 36'),
  'Wire Tap': pattern(through, arrow([75, 45], [75, 78]), disc(75, 45, 7)),
};

/**
 * 'Content Based Router' has the same parts as 'Message Router' in the systems table; a change to
 * one doesn't reach the other.
 */
const routing: Symbols = {
  'Content Based Router': pattern(
    arrow([14, 45], [62, 45]),
    '- M68 45L104 24',
    disc(68, 45, 6),
    '- M110 20H138 M110 70H138',
    disc(108, 20, 4),
    disc(108, 70, 4),
  ),
  'Dynamic Router': pattern(
    arrow([14, 38], [62, 38]),
    '- M68 38L104 22',
    disc(68, 38, 6),
    '- M110 18H138 M110 58H138',
    disc(108, 18, 4),
    disc(108, 58, 4),
    ': M68 46V78H136',
  ),
  'Message Filter': pattern(
    '#ffffff M40 18H110L84 48V74L66 64V48Z',
    message(58, 28, 9, BLUE),
    message(75, 28, 9, YELLOW),
    message(92, 28, 9, BLUE),
  ),
  'Recipient List': pattern(
    ...toThree,
    '#ffffff R18 22 30 46; - M24 33H42M24 41H42M24 49H42M24 57H42',
    message(122, 20),
    message(122, 45),
    message(122, 70),
  ),
  Splitter: pattern(
    arrow([48, 45], [92, 45]),
    message(32, 45, 32),
    message(106, 20, 16, BLUE),
    message(106, 45, 16, YELLOW),
    message(106, 70, 16, RED),
  ),
  Aggregator: pattern(
    arrow([56, 45], [98, 45]),
    message(44, 20, 16, BLUE),
    message(44, 45, 16, YELLOW),
    message(44, 70, 16, RED),
    message(118, 45, 32),
  ),
  Resequencer: pattern(
    '"3" 26 45 14; "1" 41 45 14; "2" 56 45 14',
    arrow([66, 45], [86, 45]),
    '"1" 96 45 14; "2" 111 45 14; "3" 126 45 14',
  ),
  'Composed Message Processor': pattern(
    message(24, 45, 20),
    ...[20, 45, 70].map(y => arrow([36, 45], [64, y])),
    ...[20, 45, 70].map(y => arrow([86, y], [112, 45])),
    message(75, 20, 18, BLUE),
    message(75, 45, 18, YELLOW),
    message(75, 70, 18, RED),
    message(126, 45, 20),
  ),
  'Routing Slip': pattern(
    '#ffffff R16 18 34 54; - M23 30H43M23 40H43M23 50H43M23 60H43',
    arrow([50, 45], [70, 45]),
    message(80, 45, 16),
    arrow([89, 45], [108, 45]),
    message(118, 45, 16),
  ),
  'Process Manager': pattern(
    disc(75, 26, 15),
    ...[30, 75, 120].map(x => arrow([75, 41], [x, 58])),
    message(30, 68, 18),
    message(75, 68, 18),
    message(120, 68, 18),
  ),
  'Message Broker': pattern(
    ...[0, 1, 2, 3, 4, 5].map(i => {
      // Six spokes, 60 degrees apart.
      const turn = (i * Math.PI) / 3;
      // The radii of 46 and 32 form an ellipse, which suits a frame that is wider than high. For i
      // = 1 the spoke ends at 75 + 46 * 0.5 = 98.0 and 45 + 32 * 0.866 = 72.7. The spokes start in
      // the centre, where the disc is added after them.
      return `- M75 45L${(75 + 46 * Math.cos(turn)).toFixed(1)} ${(45 + 32 * Math.sin(turn)).toFixed(1)}`;
    }),
    disc(75, 45, 16),
  ),
};

/**
 * In 'Pipes and Filters' the boxes leave gaps of 12, so the arrows from 50 and 86 are only 9 long
 * and end 1 before the next box. The first one has more room and runs from 8 to 22, just before
 * the box at 24. Moving the boxes means changing both lists.
 */
const systems: Symbols = {
  'Message 1': '12x12; M0 12L6 0L12 12Z',
  'Message 2': '12x12; M3 0H9L12 6L9 12H3L0 6Z',
  'Pipes and Filters': pattern(
    ...[24, 60, 96].map(x => `#ffffff R${x} 33 24 24`),
    ...[8, 50, 86, 122].map(x => arrow([x, 45], [x + (x === 8 ? 14 : 9), 45])),
  ),
  'Request Reply': pattern(
    arrow([20, 32], [130, 32]),
    arrow([130, 60], [20, 60]),
    message(75, 32, 16, BLUE),
    message(75, 60, 16, YELLOW),
  ),
  'Correlation Identifier': pattern(
    arrow([20, 30], [130, 30]),
    arrow([130, 62], [20, 62]),
    message(75, 30, 20, BLUE),
    message(75, 62, 20, YELLOW),
    '"1" 75 30 13 #000000; "1" 75 62 13 #000000',
  ),
  'Message Sequence': pattern(
    ...[0, 1, 2].map(i => message(36 + 36 * i, 45, 26)),
    '"1" 36 45 14 #000000; "2" 72 45 14 #000000; "3" 108 45 14 #000000',
    arrow([124, 45], [140, 45]),
  ),
  'Message Translator': pattern('- M20 14L130 76M130 14L20 76', '#ffffff M44 45L75 27L106 45L75 63Z'),
  'Message Router': pattern(
    arrow([14, 45], [62, 45]),
    '- M68 45L104 24',
    disc(68, 45, 6),
    '- M110 20H138 M110 70H138',
    disc(108, 20, 4),
    disc(108, 70, 4),
  ),
  'Channel Adapter': '45x90; M0 0L45 20V70L0 90Z; * M12 38H24V32L35 45L24 58V52H12Z',
  'Messaging Bridge': pattern(
    '#ffffff R14 30 30 30 R106 30 30 30',
    '- M44 45H106 M50 45A25 20 0 0 1 100 45 M62 45V31 M75 45V25 M88 45V31',
  ),
  'Message Bus': '400x60; M0 30L20 4V16H380V4L400 30L380 56V44H20V56Z',
  'Point to Point Channel': pattern(arrow([40, 45], [108, 45]), disc(28, 45, 11), disc(120, 45, 11)),
  'Publish Subscribe Channel': pattern(
    ...toThree,
    disc(36, 45, 11),
    disc(122, 20, 9),
    disc(122, 45, 9),
    disc(122, 70, 9),
  ),
  'Guaranteed Delivery': pattern(
    arrow([28, 26], [122, 26]),
    arrow([40, 26], [40, 46]),
    arrow([110, 46], [110, 28]),
    store(40, 62, 30, 32),
    store(110, 62, 30, 32),
  ),
};

/**
 * If two tables shared a name, the later one would replace the earlier symbol without an error, so
 * names have to differ across all five.
 */
export const messaging: Symbols = { ...transformation, ...endpoints, ...management, ...routing, ...systems };
