/*
 * Runs separateLines on small drawings written as strings and compares the result with strings of
 * the same form. Each case goes through read, which turns a string into points plus the answers to
 * the questions the routing asks about a line; the moved points are then written back as text.
 * Lines come back in the order they were given, so expectations pair up by position.
 */
import { expect, test } from 'vitest';
import { separateLines } from './separateLines';

/** The points of a line. What the user has drawn begins with "=", and one whose ends may move a little with "~". */
const read = (line: string): Parameters<typeof separateLines>[0][0] => ({
  points: Array.from(line.matchAll(/(-?[\d.]+),(-?[\d.]+)/g), ([, x, y]) => ({ x: Number(x), y: Number(y) })),
  // The pattern for points skips the prefix but keeps a minus sign, so "=-50,0" starts at x = -50.
  isFixed: () => line.startsWith('='),
  // With 0 the ends stay put. With 10, two equal lines can each shift their ends by 5, which
  // leaves them 10 apart.
  getPlay: () => (line.startsWith('~') ? 10 : 0),
  // Heads differ by end, so a line starting where another one arrives shares no trunk with it.
  getHead: isFirst => (isFirst ? 'none' : 'arrow'),
});

type Box = [left: number, top: number, right: number, bottom: number];

// Columns are name, input, expected lines and boxes. In the narrow gap, x = 50 lies 10 from both
// boxes: a gap of 6 puts the lines at 47 and 53, still 7 away. With only 2 on each side, even the
// smallest distance, 4, doesn't fit.
test.each<[string, string[], string[], Box[]?]>([
  [
    'two lines back above a row of boxes run at two heights',
    ['700,100 700,80 300,80 300,100', '500,100 500,80 100,80 100,100'],
    ['700,100 700,70 300,70 300,100', '500,100 500,80 100,80 100,100'],
  ],
  [
    'links between different points of two boxes don’t share their middle, and don’t cross',
    ['0,0 50,0 50,100 100,100', '0,50 50,50 50,150 100,150', '0,100 50,100 50,200 100,200'],
    ['0,0 60,0 60,100 100,100', '0,50 50,50 50,150 100,150', '0,100 40,100 40,200 100,200'],
  ],
  [
    'lines that lead from one box to several keep what they have in common',
    ['100,0 100,20 0,20 0,40', '100,0 100,20 50,20 50,40', '100,0 100,20 200,20 200,40'],
    ['100,0 100,20 0,20 0,40', '100,0 100,20 50,20 50,40', '100,0 100,20 200,20 200,40'],
  ],
  [
    'all of these make way for another line together',
    ['100,0 100,50 0,50 0,100', '100,0 100,50 200,50 200,100', '=-50,0 -50,50 50,50 50,100'],
    ['100,0 100,40 0,40 0,100', '100,0 100,40 200,40 200,100', '-50,0 -50,50 50,50 50,100'],
  ],
  [
    'where one line ends and another one begins at the same height, one of them moves along its shape',
    ['0,50 150,50 150,200 120,200', '~100,200 80,200 80,50 250,50'],
    ['0,50 150,50 150,200 120,200', '100,200 80,200 80,40 250,40'],
  ],
  [
    'a request and its answer are two lines, whose ends make way for each other, too',
    ['~0,0 50,0 50,100 100,100', '~100,100 50,100 50,0 0,0'],
    ['0,5 45,5 45,105 100,105', '100,95 55,95 55,-5 0,-5'],
  ],
  [
    'so are two lines that lead the same way',
    ['~0,0 100,0 100,100', '~0,0 100,0 100,100'],
    ['0,5 95,5 95,100', '0,-5 105,-5 105,100'],
  ],
  [
    'a line that leaves a box doesn’t look like a branch of one that arrives there',
    ['~100,0 0,0 0,100', '~0,100 0,-50 100,-50'],
    ['100,0 5,0 5,100', '-5,100 -5,-50 100,-50'],
  ],
  [
    'in a narrow gap they run closer to each other',
    ['0,0 50,0 50,100 100,100', '0,50 50,50 50,150 100,150'],
    ['0,0 53,0 53,100 100,100', '0,50 47,50 47,150 100,150'],
    [
      [0, 20, 40, 150],
      [60, 0, 100, 90],
    ],
  ],
  [
    'without room they stay where they are',
    ['0,0 50,0 50,100 100,100', '0,50 50,50 50,150 100,150'],
    ['0,0 50,0 50,100 100,100', '0,50 50,50 50,150 100,150'],
    [
      [0, 20, 48, 150],
      [52, 0, 100, 90],
    ],
  ],
])('%s', (_name, lines, separated, boxes = []) => {
  // Without boxes, only other lines and the next turns limit a move.
  const places = boxes.map(([left, top, right, bottom]) => ({ left, top, right, bottom }));
  const ways = separateLines(lines.map(read), places);
  expect(ways.map(points => points.map(({ x, y }) => `${x},${y}`).join(' '))).toEqual(separated);
});
