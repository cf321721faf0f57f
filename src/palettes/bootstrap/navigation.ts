/*
 * Builds the sidebar entries for Bootstrap navigation: link bars, bars with a text, navbars and
 * pagination. Links are cells in a stack that sets their colours, and each gets its look from a
 * style function that receives its index, with 0 as the active link. Navbars hold pinned children
 * instead, whose offsets count from a corner or side. All entries are built once, when the module
 * loads.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { INPUT } from './formParts';
import { COLUMN_TEXT, ROW_TEXT } from './samples';
import { type Box, caret, cell, ENDS, entry, getEnd, LINK_BLUE, pinned, shaped, single, stack } from './style';

const TEXT = 'strokeColor=none;fillColor=none;whiteSpace=wrap;html=1;align=left;verticalAlign=top;fontSize=14;';
/**
 * The order matters for the destructuring below: true gives the row, false the column. Their blue
 * font reaches the links through fontColor=inherit.
 */
const LINKS = [true, false].map(isRow => stack(isRow, 'none', LINK_BLUE));
const [ROW, COLUMN] = LINKS;

/** The links of a bar; `getStyle` tells the look of the one with this index. */
const links = (texts: readonly string[], widths: readonly number[], getStyle: (index: number) => string) =>
  texts.map((text, i) => cell(text, getStyle(i), [0, 0, widths[i] ?? widths[0], 40]));

const ITEM = `verticalAlign=middle;spacingLeft=10;spacingRight=10;${ENDS}`;
/**
 * Index 0 is falsy, so the first link gets the blue fill and white text while the later ones
 * inherit from the stack.
 */
const pill =
  (align: string) =>
  (index: number): string =>
    `text;strokeColor=inherit;align=${align};${ITEM}shape=qzgraph.bootstrap.rrect;rSize=5;` +
    `${index ? 'fillColor=inherit;fontColor=inherit;' : 'fillColor=#0085FC;fontColor=#ffffff;'}fontSize=14;`;
const plain = (): string =>
  `text;strokeColor=inherit;align=center;${ITEM}fillColor=inherit;fontColor=inherit;fontSize=14;`;
const tab = (index: number): string =>
  index
    ? plain()
    : `text;align=center;${ITEM}shape=qzgraph.bootstrap.tabTop;rSize=5;strokeColor=#DFDFDF;fillColor=#ffffff;fontColor=#4B5259;fontSize=14;`;

const PAGES = ['Active', 'Link', 'Link', 'Disabled'];
/**
 * These add up to 270, the width that nav gives its container, so a change here needs that number
 * changed too.
 */
const PAGE_WIDTHS = [70, 60, 60, 80];
const SECTIONS = ['Home', 'Profile', 'Contact'];

const nav = (title: string, tags: string, getStyle: (index: number) => string) =>
  single(
    title,
    `bootstrap ${tags}`,
    '',
    ROW,
    [270, 40],
    ...links(PAGES, PAGE_WIDTHS, i => getStyle(i) + (PAGES[i] === 'Disabled' ? 'fontColor=#7C7C7D;' : '')),
  );

/** A bar of links above the text of the page that is shown. */
const described = (title: string, getStyle: (index: number) => string) =>
  entry(
    title,
    title.toLowerCase(),
    [780, 135],
    cell('', ROW, [0, 0, 180, 40], ...links(SECTIONS, [60, 70, 60], getStyle)),
    cell(ROW_TEXT, TEXT, [0, 55, 780, 80]),
  );

const navbar = (what: string, text: string, colors: string, ...parts: VertexTemplate[]) =>
  single(
    `Navbar with ${what}`,
    `bootstrap navbar with ${what}`,
    text,
    `html=1;shadow=0;dashed=0;fillColor=#F8F9FA;strokeColor=none;fontSize=16;${colors}`,
    [800, 60],
    ...parts,
  );
const TITLE = 'fontColor=#181819;align=left;spacing=15;';
const MUTED = 'fontColor=#7C7C7D;align=left;spacing=15;';
const WITH_LOGO = 'fontColor=#181819;align=left;spacing=2;spacingLeft=55;';
/**
 * Both image navbars hold this same object, so changing it in place would alter both.
 */
const logo = pinned('', shaped('logo', 'fillColor=#54407A;strokeColor=none;sketch=0;'), [0, 0], [10, 10, 40, 40]);

const LINK = 'text;html=1;align=center;verticalAlign=middle;fontSize=14;fontColor=#7C7C7D;';
/**
 * The boxes start at 90, 165 and 240, so the menu ends at 315, where the Dropdown link begins. The
 * replaced colour makes the first item dark.
 */
const menu = ['Home', 'Features', 'Pricing'].map((text, i) =>
  pinned(text, i ? LINK : LINK.replace('#7C7C7D', '#181819'), [0, 0], [90 + 75 * i, 10, 75, 40]),
);
/**
 * The box counts from the middle of the right side, so x is negative and y is minus half the
 * height: in a navbar of 800 by 60, -785 and -20 give x 15 and y 10. Heights above 30 get font
 * size 14, others 12.
 */
const button = (text: string, color: string, box: Box): VertexTemplate =>
  pinned(
    text,
    shaped(
      'rrect',
      `rSize=5;fillColor=none;strokeColor=${color};fontColor=${color};fontSize=${box[3] > 30 ? 14 : 12};`,
    ),
    [1, 0.5],
    box,
  );
const search = button('Search', '#33A64C', [-90, -20, 75, 40]);

const pagination = (title: string, tags: string, height: number, fontSize: number) => {
  const texts = ['Previous', '1', '2', '3', 'Next'];
  // Longer texts are 2.2 times as wide as high, single digits square: height 40 gives 88, 40, 40,
  // 40 and 88, so 296 in total.
  const widths = texts.map(text => (text.length > 1 ? 2.2 : 1) * height);
  return single(
    title,
    `bootstrap ${tags}`,
    '',
    stack(true, '#ffffff', LINK_BLUE),
    [widths.reduce((sum, width) => sum + width, 0), height],
    ...texts.map((text, i) => {
      // Empty for the middle cells, which then get no shape pair.
      const end = getEnd(i, texts.length, true);
      return cell(
        text,
        `text;strokeColor=#DFDFDF;align=center;verticalAlign=middle;${ENDS}${end ? `shape=qzgraph.bootstrap.${end};` : ''}` +
          `rSize=5;fillColor=inherit;fontColor=inherit;fontSize=${fontSize};`,
        [0, 0, widths[i], height],
      );
    }),
  );
};

/**
 * In the vertical entry the single width 220 serves every link, since links falls back to
 * widths[0]. Four links of 40 fill the column's 160, and the text runs from 240 to 800.
 */
export const navigation = [
  nav('Navigation', 'nav links', plain),
  nav('Navigation tabs', 'nav tabs', tab),
  nav('Navigation pills', 'nav pills', pill('center')),
  described('Tabs with description', tab),
  described('Navigation pills with description', pill('center')),
  entry(
    'Vertical navigation pills with description',
    'vertical navigation pills with description',
    [800, 160],
    cell('', COLUMN, [0, 0, 220, 160], ...links(['Home', 'Profile', 'Messages', 'Settings'], [220], pill('left'))),
    cell(COLUMN_TEXT, TEXT, [240, 0, 560, 160]),
  ),
  navbar(
    'links',
    'Navbar',
    TITLE,
    ...menu,
    pinned(
      'Dropdown',
      LINK.replace('align=center', 'align=left;spacingLeft=5'),
      [0, 0],
      [315, 10, 90, 40],
      caret('#7C7C7D'),
    ),
  ),
  navbar('image', '', WITH_LOGO, logo),
  navbar('image', 'Bootstrap', WITH_LOGO, logo),
  navbar('forms', 'Navbar', TITLE, pinned('Search', INPUT, [1, 0.5], [-300, -20, 200, 40]), search),
  navbar(
    'varying button sizes',
    '',
    TITLE,
    button('Main button', '#33A64C', [-785, -20, 110, 40]),
    button('Smaller button', '#6C767D', [-665, -15, 100, 30]),
  ),
  navbar('inline element', 'Navbar text with an inline element', MUTED),
  navbar('text', 'Navbar', TITLE, ...menu, pinned('Navbar text', LINK, [1, 0], [-110, 10, 100, 40])),
  pagination('Pagination', 'pagination pages', 40, 14),
  pagination('Pagination, small', 'pagination small pages', 30, 12),
];
