/*
 * Builds the sidebar entries for Bootstrap cards, list groups, card groups and carousels. Style
 * strings and HTML labels are put together first, then made into child templates that are pinned
 * to a corner or edge of a card, and finally gathered into the two exported lists. Many of these
 * templates are constants shared by several entries, so a change to one shows in each card that
 * uses it. Sizes are fixed numbers that have to agree between a card and its children.
 */
import type { CellsEntry, VertexTemplate } from '../../editor/sidebar';
import { LATIN, LEAD_IN, LONGER, SHORT, SUPPORTED, WIDE } from './samples';
import {
  type Box,
  BREAK,
  cell,
  ENDS,
  entry,
  heading,
  INHERIT,
  LINK_BLUE,
  LIST,
  picture,
  pinned,
  primaryButton,
  roles,
  shaped,
  single,
} from './style';

const CARD = 'bootstrap card';

const frame = (style: string, fill = '#ffffff'): string =>
  shaped('rrect', `rSize=5;strokeColor=#DFDFDF;html=1;whiteSpace=wrap;fillColor=${fill};fontColor=#000000;${style}`);
const PLAIN = frame('', '#FFFFFF');

/**
 * A transparent block for text that can't be the card's own label because something stands above
 * it. The negative top spacing takes back part of the general spacing of 20.
 */
const textBlock = (align = 'left', style = ''): string =>
  'perimeter=none;html=1;whiteSpace=wrap;fillColor=none;strokeColor=none;resizeWidth=1;verticalAlign=top;' +
  `align=${align};spacing=20;spacingTop=-10;fontSize=14;${style}`;

/**
 * Flat below and meant for the upper edge of a card; FOOTER is its counterpart at the lower edge.
 */
const header = (align = 'left'): string =>
  shaped(
    'topButton',
    `strokeColor=inherit;fillColor=#F7F7F7;rSize=5;perimeter=none;whiteSpace=wrap;resizeWidth=1;align=${align};spacing=20;fontSize=14;`,
  );

const FOOTER = shaped(
  'bottomButton',
  'strokeColor=inherit;fillColor=#F7F7F7;rSize=5;perimeter=none;whiteSpace=wrap;resizeWidth=1;align=center;spacing=20;' +
    'fontSize=14;fontColor=#818181;',
);

const LINK = shaped(
  'rrect',
  `rSize=5;perimeter=none;whiteSpace=wrap;fillColor=none;strokeColor=none;fontColor=${LINK_BLUE};resizeWidth=1;fontSize=14;align=center;`,
);
/**
 * Measured from the lower left corner, so the links stay at the bottom whatever the card's height:
 * they begin 50 above the edge, are 40 high and leave 10 free.
 */
const links = [
  pinned('Card link', LINK, [0, 1], [10, -50, 80, 40]),
  pinned('Another link', LINK, [0, 1], [100, -50, 100, 40]),
];

/**
 * With the upper left corner as anchor, the box is simply the place within the card.
 */
const atTop = (value: string, style: string, box: Box): VertexTemplate => pinned(value, style, [0, 0], box);
/**
 * Begins 60 above the lower edge and is 40 high, which leaves 20 below it.
 */
const button = pinned('Go somewhere', primaryButton(), [0, 1], [20, -60, 120, 40]);
/**
 * Half the width of 120 is taken off to centre it. A y of -60 leaves 20 below the button; -100
 * leaves the same 20 above a footer of 40.
 */
const centredButton = (y: number) =>
  pinned('Go somewhere', primaryButton('align=center;'), [0.5, 1], [-60, y, 120, 40]);

/**
 * Title and text are one HTML label, so they move and wrap together.
 */
const titled = (title: string, text: string): string => heading(title) + BREAK + BREAK + text;
const TITLE_AND_TEXT = titled('Card title', SHORT);
const SPECIAL = titled('Special title treatment', LEAD_IN);
const small = (colour: string, size: number, text: string): string =>
  `<font color="${colour}" style="font-size: ${size}px">${text}</font>`;
const updated = (text: string): string =>
  `${heading('Card title')}<br><br>${text}<br><br>${small('#999999', 12, 'Last udated 3 mind ago')}`;
const WIDE_LABEL = updated(WIDE);

/**
 * The line break sits inside the small text with a size of its own, which makes the gap below the
 * title narrower than a full line.
 */
const SUBTITLED =
  `${heading('Card title')}<b>${small('#6c767d', 14, '<br style="font-size: 10px">Card subtitle<br>')}</b>` +
  BREAK +
  SHORT;
const QUOTE = `${LATIN}${small('#999999', 14, '<br><br>- <b>Someone famous</b> in <i>Source Title</i>')}`;

const ROW = 'perimeter=none;fontSize=14;whiteSpace=wrap;resizeWidth=1;';
/**
 * Continues a card 450 high: the picture ends at 180 and the text at 300, the rows fill 300 to
 * 390, and the links start at 400. Moving one of these means moving the others.
 */
const list = [
  atTop(
    'Cras justo odio',
    'html=1;shadow=0;dashed=0;strokeColor=none;fontSize=14;fillColor=none;perimeter=none;whiteSpace=wrap;resizeWidth=1;align=left;spacing=10;',
    [0, 300, 250, 30],
  ),
  atTop(
    'Dapibus ac facilisis in',
    `${INHERIT}html=1;shadow=0;dashed=0;${ROW}align=left;spacing=10;`,
    [0, 330, 250, 30],
  ),
  atTop(
    'Vestibulum at eros',
    INHERIT + shaped('bottomButton', `rSize=5;${ROW}resizeHeight=0;align=left;spacing=10;`),
    [0, 360, 250, 30],
  ),
];

/**
 * The height covers header, text and whatever is pinned to the bottom; it is not worked out from
 * the parts.
 */
const withHeader = (height: number, ...parts: VertexTemplate[]) =>
  single('Card with header and footer', CARD, '', PLAIN, [800, height], ...parts);

/**
 * Two halves of 380, at 0 and 420, leave a gap of 40 and fill the 800 of the entry.
 */
const half = (x: number) =>
  cell(SPECIAL, frame('align=left;verticalAlign=top;spacing=20;fontSize=14;', '#FFFFFF'), [x, 0, 380, 170], button);

const ALIGNED = 'align=left;spacing=20;fontSize=14;';

const tableRow = (text: string, index: number, count: number, fill = '#FFFFFF'): VertexTemplate => {
  // Gives the first row a rounded top and the last a rounded bottom; rows between find no key and
  // stay plain. The count must include a heading row, or the wrong row is taken for the last:
  // "Featured" and three items make 4. With a count of 1 the second key replaces the first.
  const end = { 0: 'topButton', [count - 1]: 'bottomButton' }[index];
  return cell(
    text,
    `text;strokeColor=#DFDFDF;fillColor=${fill};align=left;verticalAlign=middle;spacingLeft=10;spacingRight=10;` +
      `overflow=hidden;${ENDS}${end ? `shape=qzgraph.bootstrap.${end};` : ''}rSize=5;fontColor=#333333;`,
    [0, 0, 80, 30],
  );
};

const ITEMS = ['Cras justo odio', 'Dapibus ac facilisis in', 'Vestibulum at eros'];
/**
 * The height of 120 is that of four rows of 30.
 */
const table = (...rows: VertexTemplate[]) =>
  single('List Group', 'list group erd table', '', LIST, [200, 120], ...rows);

/**
 * The height is that of the header strip, and the card is 150 higher. The active item ends at 10 +
 * 40 = 50, so in a strip of 50 a white tab meets the white card below, while a strip of 60 leaves
 * 10 beneath the filled button.
 */
const navigation = (height: number, active: string) => {
  // Plain and disabled links differ in nothing but the colour of their text.
  const item = (color: string): string =>
    `strokeColor=none;fillColor=none;rSize=5;perimeter=none;whiteSpace=wrap;resizeWidth=1;align=center;spacing=20;fontSize=14;fontColor=${color};`;
  return single(
    'Card navigation',
    CARD,
    '',
    PLAIN,
    [800, height + 150],
    atTop('', header('center'), [0, 0, 800, height]),
    atTop('Active', active, [10, 10, 80, 40]),
    atTop('Link', item(LINK_BLUE), [95, 10, 50, 40]),
    atTop('Disabled', item('#4B5259'), [150, 10, 60, 40]),
    atTop(SPECIAL, textBlock('center', 'fontColor=#212529'), [0, height, 800, 120]),
    centredButton(-60),
  );
};
const ITEM = 'perimeter=none;whiteSpace=wrap;resizeWidth=1;align=center;spacing=20;fontSize=14;';

/**
 * What sets one coloured card apart from another; header and body have separate colours because
 * outlined cards need them.
 */
interface Colors {
  border: string;
  fill: string;
  text: string;
  header: string;
  headerText: string;
}

/**
 * The text is the card's own label, aligned to the bottom so that it keeps clear of the header,
 * which takes the upper 50 of 180.
 */
const coloured = (name: string, { border, fill, text, header, headerText }: Colors) =>
  single(
    `${name} card`,
    CARD,
    titled(`${name} card title`, SHORT),
    shaped(
      'rrect',
      `rSize=5;strokeColor=${border};html=1;whiteSpace=wrap;fillColor=${fill};fontColor=${text};verticalAlign=bottom;` +
        'align=left;spacing=20;spacingBottom=0;fontSize=14;',
    ),
    [250, 180],
    atTop(
      'Header',
      shaped(
        'topButton',
        `rSize=5;perimeter=none;whiteSpace=wrap;fillColor=${header};strokeColor=${border};fontColor=${headerText};` +
          'resizeWidth=1;fontSize=18;align=left;spacing=20;',
      ),
      [0, 0, 250, 50],
    ),
  );

/**
 * Here the header's text has the same colour as that of the body.
 */
const solid = roles.map(({ name, border, fill, text, header }) =>
  coloured(name, { border, fill, text, header, headerText: text }),
);
/**
 * The body is white and the header grey for every role. The header's text is darker for the first
 * role alone, so this depends on the order of roles.
 */
const outlined = roles.map(({ name, outline, outlineText }, i) =>
  coloured(name, {
    border: outline,
    fill: '#ffffff',
    text: outlineText,
    header: '#F7F7F7',
    headerText: i ? '#6C767D' : '#212529',
  }),
);

/** Cards of the same height beside each other. */
const group = (
  title: string,
  tags: string,
  texts: readonly string[],
  style: string,
  ...parts: VertexTemplate[]
): CellsEntry =>
  entry(
    title,
    tags,
    [280 * texts.length - 20, 360],
    ...texts.map((text, i) => cell(text, frame(style), [280 * i, 0, 260, 360], ...parts)),
  );

/**
 * Each text given to a group makes one card of 260 with a gap of 20 after it, and the last gap is
 * taken off: two cards are 540 wide, three 820 and four 1100.
 */
const GROUP = 'bootstrap card group';
const GROUP_STYLE = 'verticalAlign=top;align=left;spacing=20;spacingBottom=0;fontSize=14;';
const TEXTS = [updated(WIDE), updated(SUPPORTED), updated(LONGER)];
/** Texts that leave room for what stands at the bottom of a card. */
const SHORT_TEXTS = [TITLE_AND_TEXT, titled('Card title', LEAD_IN), TITLE_AND_TEXT];
/**
 * As wide as a card in a group; its height of 160 must match the top spacing in BELOW_PICTURE,
 * which moves the label under it.
 */
const groupPicture = atTop('Image cap', picture(), [0, 0, 260, 160]);
/**
 * Covers the lowest 40 of a card, so the groups that have it use the shorter texts.
 */
const groupFooter = pinned('Last updated 3 mins ago', FOOTER, [0, 1], [0, -40, 260, 40]);
const BELOW_PICTURE = `${GROUP_STYLE}spacingTop=160;`;

/**
 * The group with four cards uses the second text again, and the one with two leaves out the third.
 */
export const cards: readonly CellsEntry[] = [
  single(
    'Card',
    CARD,
    TITLE_AND_TEXT,
    frame('verticalAlign=bottom;align=left;spacing=20;spacingBottom=50;fontSize=14;'),
    [250, 350],
    atTop('Image cap', picture(), [0, 0, 250, 180]),
    button,
  ),
  single('Card', CARD, SUBTITLED, frame(`verticalAlign=top;${ALIGNED}`), [250, 190], ...links),
  single(
    'Image',
    'bootstrap image',
    SHORT,
    frame(`verticalAlign=bottom;${ALIGNED}`),
    [250, 260],
    atTop('Image cap', picture(), [0, 0, 250, 180]),
  ),
  table(...ITEMS.map((text, i) => tableRow(text, i, 3))),
  table(tableRow('Featured', 0, 4, '#F7F7F7'), ...ITEMS.map((text, i) => tableRow(text, i + 1, 4))),
  single(
    'Card',
    CARD,
    '',
    frame('verticalAlign=bottom;align=left;spacing=20;spacingBottom=130;fontSize=14;'),
    [250, 450],
    atTop('Image cap', picture(), [0, 0, 250, 180]),
    atTop(TITLE_AND_TEXT, textBlock(), [0, 180, 250, 120]),
    ...list,
    ...links,
  ),
  withHeader(190, atTop('Featured', header(), [0, 0, 800, 40]), atTop(SPECIAL, textBlock(), [0, 40, 800, 120]), button),
  withHeader(120, atTop('Quote', header(), [0, 0, 800, 40]), atTop(QUOTE, textBlock(), [0, 40, 800, 80])),
  withHeader(
    230,
    atTop('Featured', header('center'), [0, 0, 800, 40]),
    atTop(SPECIAL, textBlock('center'), [0, 40, 800, 120]),
    centredButton(-100),
    pinned('2 days ago', FOOTER, [0, 1], [0, -40, 800, 40]),
  ),
  entry('Two cards', CARD, [800, 190], half(0), half(420)),
  navigation(50, shaped('tabTop', `strokeColor=#DFDFDF;fillColor=#ffffff;rSize=5;${ITEM}fontColor=#4B5259;`)),
  navigation(60, shaped('rrect', `arcSize=5;strokeColor=none;fillColor=#0085FC;rSize=5;${ITEM}fontColor=#ffffff;`)),
  single(
    'Card',
    CARD,
    WIDE_LABEL,
    frame(`verticalAlign=bottom;${ALIGNED}`),
    [800, 310],
    atTop('Image cap', picture(), [0, 0, 800, 180]),
  ),
  single(
    'Card',
    CARD,
    WIDE_LABEL,
    frame(`verticalAlign=top;${ALIGNED}`),
    [800, 310],
    pinned('Image cap', picture('bottom'), [0, 1], [0, -180, 800, 180]),
  ),
  single(
    'Card',
    CARD,
    'Card Image',
    shaped(
      'rrect',
      'rSize=5;strokeColor=#2D3338;html=1;whiteSpace=wrap;fillColor=#868E96;fontColor=#ffffff;verticalAlign=middle;' +
        'align=center;spacing=20;fontSize=60;',
    ),
    [800, 280],
    atTop(
      `${heading('Card title')}<br><br>${WIDE}<br><br>Last updated 3 mins ago`,
      'fillColor=none;strokeColor=none;fontColor=#ffffff;html=1;verticalAlign=top;align=left;spacing=20;fontSize=14;',
      [0, 0, 800, 120],
    ),
  ),
  single(
    'Card',
    CARD,
    WIDE_LABEL,
    frame(`verticalAlign=top;${ALIGNED}spacingLeft=170;`),
    [480, 240],
    atTop('Image', picture('left'), [0, 0, 170, 240]),
  ),
  ...solid,
  ...outlined,
  group('Card group with footers', GROUP, SHORT_TEXTS, BELOW_PICTURE, groupPicture, groupFooter),
  group('Card group with buttons', GROUP, SHORT_TEXTS, BELOW_PICTURE, groupPicture, button),
  group('Card group', GROUP, TEXTS, BELOW_PICTURE, groupPicture),
  group('Card group without images', GROUP, TEXTS, GROUP_STYLE),
  group('Card group with two cards', GROUP, TEXTS.slice(0, 2), BELOW_PICTURE, groupPicture),
  group('Card group with four cards', GROUP, [...TEXTS, TEXTS[1]], BELOW_PICTURE, groupPicture),
];

const MORE =
  'html=1;verticalLabelPosition=bottom;labelBackgroundColor=#ffffff;verticalAlign=top;shadow=0;dashed=0;strokeWidth=4;' +
  'shape=qzgraph.ios7.misc.more;strokeColor=#a0a0a0;';
/**
 * Both stand 43 from their edge: the right one covers -50 to -43 and the left one 43 to 50.
 * Lifting them by 7, half of their height, centres them, and the left one is the same shape
 * mirrored.
 */
const controls = [
  pinned('', MORE, [1, 0.5], [-50, -7, 7, 14]),
  pinned('', `flipH=1;${MORE}`, [0, 0.5], [43, -7, 7, 14]),
];
/**
 * Three bars of 30 with gaps of 5 reach from -50 to 50 around the middle. The first is white, to
 * mark the slide that is shown.
 */
const indicators = [-50, -15, 20].map((x, i) =>
  pinned('', `html=1;shadow=0;strokeColor=none;fillColor=${i ? '#BBBBBB' : '#ffffff'};`, [0.5, 1], [x, -20, 30, 4]),
);
/**
 * Ends 30 above the lower edge, which leaves 10 between it and the indicators that start at 20.
 */
const caption = pinned(
  `<font style="font-size: 16px"><b>First slide label</b></font>${BREAK}${BREAK}${LATIN}`,
  'html=1;shadow=0;strokeColor=none;fillColor=none;resizeWidth=1;fontColor=#FFFFFF;fontSize=14;',
  [0, 1],
  [0, -90, 800, 60],
);

const carousel = (what: string, ...parts: VertexTemplate[]) =>
  single(
    `Carousel with ${what}`,
    `bootstrap carousel with ${what}`,
    'First slide',
    'html=1;shadow=0;dashed=0;strokeColor=none;strokeWidth=1;fillColor=#777777;fontColor=#555555;whiteSpace=wrap;' +
      'align=center;verticalAlign=middle;fontStyle=0;fontSize=40;',
    [800, 300],
    ...parts,
  );

/**
 * Each carousel has the parts of the one before it and adds one more kind.
 */
export const carousels = [
  carousel('controls', ...controls),
  carousel('indicators', ...controls, ...indicators),
  carousel('captions', ...controls, ...indicators, caption),
];
