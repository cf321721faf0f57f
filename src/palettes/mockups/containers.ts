/*
 * Builds the palette entries for windows, dialogs, tab bars and other holders. Simple ones are a
 * single `widget`; the others are composed of an outer shape and parts placed in the coordinates
 * of its first size. `fixed` turns such places into offsets from the upper left corner, for parts
 * that belong to something the frame draws there. Parts not passed through it keep the place they
 * were given. `select` marks the tab or section that is shown as chosen.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { COLUMNS, composed, FITTED, FRAME, HOLDER, LINE, label, part, ROWS, series } from '../parts/interfaceParts';
import { ACCENT, BOX, GROUP, SELECTED, select, WORDS, widget } from './style';

const shape = (name: string): string => `${BOX}shape=qzgraph.mockup.containers.${name};`;
const colors = `strokeColor2=${ACCENT};strokeColor3=#c4c4c4;`;
const TEXT = 'fontSize=17;fontColor=#666666;';
const TITLE = 'mainText=;align=left;verticalAlign=top;spacingLeft=6;spacingTop=-1;fontSize=17;';

/**
 * Shared by both tab bars, which select the second one. In the horizontal bar three tabs 60 wide
 * in steps of 65 take 2 × 65 + 60 = 190, the width of the group that holds them.
 */
const tabs = ['Tab 1', 'Tab 2', 'Tab 3'];
/**
 * Has to follow `shape(...)`: the BOX in there sets a white fill and a grey stroke, which these
 * later keys replace.
 */
const BAND = `${SELECTED}strokeColor=none;rSize=5;`;
/**
 * `select` appends SELECTED to this, so the chosen tab's fill and font colour win over those of
 * BOX.
 */
const TAB = `${BOX}shape=qzgraph.mockup.containers.rrect;rSize=0;`;

/**
 * Parts that stand on what the frame draws at fixed distances from its upper left corner: they stay there when it grows.
 * One of their sides may grow with it.
 */
const fixed = (parts: readonly VertexTemplate[], growing?: 'width' | 'height'): VertexTemplate[] =>
  parts.map(({ at, style, ...rest }) => ({
    ...rest,
    anchor: [0, 0],
    offset: at,
    style: `${style}resizeWidth=${Number(growing === 'width')};resizeHeight=${Number(growing === 'height')};`,
  }));

/**
 * Many numbers here depend on each other. Vertical tabs 120 wide and a band of 7 give
 * `rectMarginLeft=127`; horizontal tabs 25 high and the same band give `rectMarginTop=32`. The
 * accordion stacks 60 + 110 + 60 to its height of 230, so its last two groups start at 170. The
 * alert box's buttons leave 45 on both sides: 45 + 100 + 10 + 100 + 45 = 300.
 */
export const containers = [
  composed(
    'Browser Window',
    `${WORDS} web page chrome`,
    `${shape('browserWindow')}${FRAME}${colors}mainText=,;`,
    [550, 380],
    [
      ...fixed([label('Page 1', [60, 12], [110, 26], TEXT + LINE)]),
      ...fixed([label('https://www.example.com', [130, 60], [375, 26], TEXT + LINE)], 'width'),
    ],
  ),
  widget('Application Window', 'containers.window', [450, 260], FRAME + colors + TITLE, 'dialog form', 'Window Title'),
  composed(
    'Alert Box',
    `${WORDS} dialog message confirm`,
    `${shape('alertBox')}${colors}mainText=;subText=;buttonText=;`,
    [300, 170],
    [
      ...fixed([label('Window Title', [5, 0], [265, 30], TEXT + LINE)], 'width'),
      label('Message', [10, 40], [280, 75], `${TEXT}align=center;`),
      part(`${BOX}${SELECTED}strokeColor=none;`, [45, 125], [100, 30], 'OK'),
      part(BOX, [155, 125], [100, 30], 'Cancel'),
    ],
  ),
  widget('Video Player', 'containers.videoPlayer', [300, 200], colors, 'movie film'),
  composed(
    'Group Box',
    `${WORDS} frame title`,
    `${shape('marginRect')}${HOLDER}rectMarginTop=10;`,
    [150, 200],
    fixed([part(`${BOX}${FITTED}${SELECTED}strokeColor=none;`, [5, 0], [90, 30], 'Group')]),
  ),
  composed(
    'Horizontal Tab Bar',
    `${WORDS} tab page`,
    `${shape('marginRect2')}${HOLDER}rectMarginTop=32;`,
    [400, 200],
    [
      ...fixed([
        {
          ...part(`${GROUP}${COLUMNS}stackSpacing=5;`, [10, 0], [190, 25]),
          children: series(tabs, { size: [60, 25], step: [65, 0], style: select(1, TAB + FITTED) }),
        },
      ]),
      ...fixed([part(shape('topButton') + BAND, [0, 25], [400, 7])], 'width'),
    ],
  ),
  composed(
    'Vertical Tab Bar',
    `${WORDS} tab page`,
    `${shape('marginRect2')}${HOLDER}rectMarginLeft=127;`,
    [400, 200],
    [
      ...fixed(series(tabs, { size: [120, 25], at: [0, 10], step: [0, 30], style: select(1, TAB + LINE) })),
      ...fixed([part(shape('leftButton') + BAND, [120, 0], [7, 200])], 'height'),
    ],
  ),
  composed(
    'Accordion',
    `${WORDS} group sections collapse`,
    BOX + ROWS,
    [200, 230],
    [
      ...series(['Group 1', 'Group 2'], { size: [200, 30], step: [0, 30], style: select(1, BOX) }),
      part(BOX + FRAME, [0, 60], [200, 110]),
      ...series(['Group 3', 'Group 4'], { size: [200, 30], at: [0, 170], step: [0, 30], style: BOX }),
    ],
  ),
  widget('User, Male', 'containers.userMale', [100, 100], colors, 'person avatar picture man'),
  widget('User, Female', 'containers.userFemale', [100, 100], colors, 'person avatar picture woman'),
];
