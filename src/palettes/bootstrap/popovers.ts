/*
 * Builds the sidebar entries for Bootstrap popovers, tooltips and a toast. Popovers and tooltips
 * share one pointed bubble shape, and where a trigger button is shown, its box touches the
 * bubble's box. Positions are plain numbers, so bubble, pointer and trigger have to be moved
 * together.
 */
import { type Box, cell, entry, pinned, shaped, single } from './style';

/**
 * Ends with a semicolon because tooltip appends a font size to it.
 */
const TRIGGER = shaped(
  'rrect',
  'rSize=5;fillColor=#6C767D;strokeColor=none;perimeter=none;whiteSpace=wrap;resizeWidth=1;align=center;spacing=5;fontColor=#FFFFFF;',
);
const TITLE_BAR = shaped(
  'topButton',
  'rSize=5;fillColor=#F7F7F7;strokeColor=#CCCCCC;perimeter=none;whiteSpace=wrap;resizeWidth=1;align=left;spacing=5;',
);

/** The pointer is `dx` from the start of the side on which it stands. */
const bubble = (dx: number, style: string): string =>
  shaped('popover', `fillColor=#ffffff;strokeColor=#CCCCCC;dx=${dx};dy=5;rSize=5;${style}`);

/**
 * The title bar starts 195 left of the right edge, which leaves 5 free in the width of 200. In the
 * second entry the pointer at 100 meets the middle of the trigger, which runs from 50 to 150.
 */
export const popovers = [
  single(
    'Popover',
    'bootstrap popover',
    "And here's some amazing content. It's very engaging. Right?",
    bubble(35, 'direction=south;whiteSpace=wrap;verticalAlign=bottom;spacing=5;fontSize=10;spacingLeft=5;align=left;'),
    [200, 60],
    pinned('Popover title', TITLE_BAR, [1, 0], [-195, 0, 195, 25]),
  ),
  entry(
    'Popover on top',
    'bootstrap popover on top',
    [200, 80],
    cell(
      'Vivamus sagittis lacus vel augue laoreet rutrum faucibus.',
      bubble(100, 'whiteSpace=wrap;verticalAlign=top;spacing=10;fontSize=10;spacingLeft=0;align=left;spacingTop=-5;'),
      [0, 0, 200, 50],
    ),
    cell('Popover on top', TRIGGER, [50, 50, 100, 30]),
  ),
];

/**
 * The pointer offset dx has to match the trigger: on top, the bubble starts at 10 and dx is 45, so
 * it points at 55, the middle of a trigger 110 wide. The given style comes last, after the shared
 * pairs.
 */
const tooltip = (where: string, box: Box, dx: number, top: number, style: string, trigger: Box, label?: string) => {
  const title = `Tooltip ${where}`;
  // A label replaces the text of the bubble alone; the trigger still shows the title.
  const text = label ?? title;
  // The size reaches to the furthest right and bottom edges, counted from 0: on the right that is
  // 120 + 110 = 230 by 30. Negative positions would not be counted.
  return entry(
    title,
    `bootstrap tooltip ${where}`,
    [Math.max(box[0] + box[2], trigger[0] + trigger[2]), Math.max(box[1] + box[3], trigger[1] + trigger[3])],
    cell(
      text,
      shaped(
        'popover',
        `fillColor=#1A1A1A;strokeColor=none;dx=${dx};dy=5;rSize=5;whiteSpace=wrap;verticalAlign=top;spacing=10;` +
          `fontSize=12;spacingLeft=0;align=center;spacingTop=${top};fontColor=#FFFFFF;${style}`,
      ),
      box,
    ),
    cell(title, `${TRIGGER}fontSize=14;`, trigger),
  );
};

/**
 * The toast's spacingTop=30 keeps its message clear of the square, name and time pinned in the top
 * 35.
 */
export const tooltips = [
  single(
    'Toast',
    'bootstrap toast message notification',
    'Hello, world! This is a toast message.',
    shaped(
      'rrect',
      'rSize=5;fillColor=#ffffff;strokeColor=#DFDFDF;shadow=1;whiteSpace=wrap;align=left;verticalAlign=top;spacing=10;' +
        'spacingTop=30;fontSize=14;fontColor=#212529;',
    ),
    [350, 85],
    pinned('', shaped('rrect', 'rSize=3;fillColor=#0085FC;strokeColor=none;'), [0, 0], [12, 10, 20, 20]),
    pinned(
      '<b>Bootstrap</b>',
      'text;html=1;align=left;verticalAlign=middle;fontSize=14;fontColor=#6C767D;',
      [0, 0],
      [40, 5, 120, 30],
    ),
    pinned(
      '11 mins ago &nbsp; ×',
      'text;html=1;align=right;verticalAlign=middle;fontSize=12;fontColor=#6C767D;',
      [1, 0],
      [-130, 5, 120, 30],
    ),
    pinned('', 'shape=line;strokeColor=#E8E8E8;perimeter=none;resizeWidth=1;', [0, 0], [0, 35, 350, 10]),
  ),
  tooltip('on top', [10, 0, 90, 30], 45, -10, '', [0, 30, 110, 30]),
  tooltip('on right', [120, 3, 110, 24], 12, -10, 'direction=south;spacingLeft=5;', [0, 0, 120, 30]),
  tooltip('on bottom', [10, 30, 110, 30], 55, -5, 'direction=west;spacingBottom=0;', [0, 0, 130, 30]),
  tooltip('on left', [0, 3, 100, 24], 12, -10, 'direction=north;spacingRight=5;', [100, 0, 110, 30]),
  tooltip('with HTML', [10, 0, 120, 30], 60, -10, '', [0, 30, 140, 30], '<i>Tooltip </i><u>with</u> <b>HTML</b>'),
];
