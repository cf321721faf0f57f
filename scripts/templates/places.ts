/*
 * Builds the templates that show a place or a screen: a floor plan, a web page and a mobile app.
 * Small helpers turn bounds into walls, furniture, grey text bars, pictures and buttons, and the
 * draw functions arrange their results. Contents of frame and group are given in the same page
 * coordinates as the frame itself, so moving a frame means moving the numbers inside it as well.
 * Later cells lie over earlier ones, which is why backgrounds and walls come first.
 */
import menu from '@tabler/icons/outline/menu-2.svg?raw';
import photo from '@tabler/icons/outline/photo.svg?raw';
import search from '@tabler/icons/outline/search.svg?raw';
import user from '@tabler/icons/outline/user.svg?raw';
import { iconUri } from '../../src/editor/pictures';
import type { CellTemplate, VertexTemplate } from '../../src/editor/sidebar/paletteTypes';
import { toStyleAddress } from '../../src/editor/ui/toStyleAddress';
import {
  at,
  type Bounds,
  blue,
  caption,
  colors,
  frame,
  grey,
  group,
  link,
  paper,
  plain,
  rounded,
  type Template,
} from './template';

const inPlan = (shape: string): string => `html=1;shape=qzgraph.floorplan.${shape};`;
/**
 * The shape runs from left to right by itself. Bounds higher than wide, such as 10 by 560, get
 * direction=south, which turns the drawing inside the bounds and leaves the bounds as they are, so
 * no sides are swapped as in furniture.
 */
const wall = (bounds: Bounds): CellTemplate =>
  at('', `${inPlan('wall')}fillColor=${grey};${bounds[3] > bounds[2] ? 'direction=south;' : ''}`, bounds);
/**
 * Takes the bounds of the piece of wall it covers, with the same thickness of 10, and has to be
 * listed after the walls to be seen.
 */
const pane = (bounds: Bounds): CellTemplate =>
  at('', `${inPlan('window')}${colors.blue}${bounds[3] > bounds[2] ? 'direction=south;' : ''}`, bounds);

/** The shapes stand with their back to the upper wall. Here they are put into a place and turned to another wall. */
const furniture = (shape: string, [x, y, width, height]: Bounds, rotation: 0 | 90 | 180 | 270 = 0): VertexTemplate => {
  // Quarter turns swap the sides. Turned clockwise, the back faces the right wall at 90, the lower
  // one at 180 and the left one at 270.
  const isAcross = rotation % 180 !== 0;
  const [ownWidth, ownHeight] = isAcross ? [height, width] : [width, height];
  // Rotation goes round the centre, so the unturned shape is centred on the place it must fill. A
  // couch for [55, 100, 90, 180] at 270 is stored as [10, 145, 180, 90]: both have their centre at
  // (100, 190), and the turn makes them cover the same area.
  return at('', `${inPlan(shape)}${rotation ? `rotation=${rotation};` : ''}`, [
    x + (width - ownWidth) / 2,
    y + (height - ownHeight) / 2,
    ownWidth,
    ownHeight,
  ]);
};

/**
 * Takes the centre of the label, not its corner. The area is plain text that nothing computes, so
 * it must be changed along with the walls: the living room spans 50 to 450 by 50 to 340 between
 * them, 4.0 by 2.9 metres, hence 11.6.
 */
const room = (name: string, area: string, x: number, y: number): CellTemplate =>
  at(`<b style="font-size: 14px">${name}</b><br>${area}`, caption, [x - 60, y - 20, 120, 40]);

/**
 * The size should equal the sides of the bounds the icon is put into, as with 24, 40 and 64 below.
 * A style is split at semicolons, so the address passes through toStyleAddress before it joins
 * one.
 */
const icon = (svg: string, size = 24): string =>
  `shape=image;aspect=fixed;imageAspect=0;html=1;image=${toStyleAddress(iconUri(svg, size, grey))};`;
const pale = 'html=1;fillColor=#d9dfe6;strokeColor=none;';
/**
 * Stands for a paragraph: one bar 8 high for each width, 16 apart. Starting at y = 222, three
 * widths give bars at 222, 238 and 254. The result is an array, so callers spread it among their
 * cells.
 */
const textLines = (x: number, y: number, widths: number[]): VertexTemplate[] =>
  widths.map((width, i) => at('', `${pale}rounded=1;arcSize=50;`, [x, y + i * 16, width, 8]));
/**
 * The icon keeps its 40 by 40 size whatever the bounds and sits in their centre: [490, 145, 380,
 * 210] puts it at (660, 230). Bounds smaller than 40 would let it stick out.
 */
const picture = (bounds: Bounds): VertexTemplate => {
  const [x, y, width, height] = bounds;
  return group(bounds, [
    at('', 'html=1;fillColor=#e9edf2;strokeColor=none;', bounds),
    at('', icon(photo, 40), [x + width / 2 - 20, y + height / 2 - 20, 40, 40]),
  ]);
};
/**
 * The colours follow plain because the later of two equal keys in a style wins.
 */
const button = (value: string, bounds: Bounds): VertexTemplate =>
  at(value, `${plain}fontStyle=1;fillColor=${blue};strokeColor=none;fontColor=#ffffff;`, bounds);
/** Text that begins exactly where the shapes below it do. */
const flush = `${caption}align=left;spacing=0;fontStyle=1;`;

export const places: Template[] = [
  {
    id: 'floor-plan',
    section: 'layouts',
    title: 'templateFloorPlan',
    tags: 'floor;plan;room;apartment;office;furniture;план;этаж;квартира;комната;помещение;мебель',
    isLandscape: true,
    libs: 'floorplan',
    shapes: { fillColor: 'default', strokeColor: grey },
    // A pixel is a centimetre.
    draw: t => [
      ...(
        [
          [40, 40, 840, 10],
          [40, 40, 10, 560],
          [870, 40, 10, 560],
          [40, 590, 375, 10],
          [495, 590, 385, 10],
          [450, 50, 10, 290],
          [50, 340, 310, 10],
          [440, 340, 30, 10],
          [550, 340, 320, 10],
          [340, 350, 10, 80],
          [340, 510, 10, 80],
          [560, 350, 10, 80],
          [560, 510, 10, 80],
        ] as Bounds[]
      ).map(wall),
      ...(
        [
          [160, 40, 180, 10],
          [570, 40, 180, 10],
          [40, 410, 10, 120],
        ] as Bounds[]
      ).map(pane),
      furniture('doorLeft', [360, 260, 80, 85], 180),
      furniture('doorRight', [470, 260, 80, 85], 180),
      furniture('doorLeft', [415, 510, 80, 85], 180),
      furniture('doorLeft', [260, 430, 85, 80], 90),
      furniture('doorRight', [565, 430, 85, 80], 270),
      room(t('Гостиная', 'Living room'), t('11,6 м²', '11.6 m²'), 290, 120),
      furniture('couch', [55, 100, 90, 180], 270),
      furniture('round_table', [180, 155, 70, 70]),
      furniture('flat_tv', [428, 130, 16, 120], 90),
      furniture('plant', [60, 55, 40, 40]),
      room(t('Спальня', 'Bedroom'), t('11,9 м²', '11.9 m²'), 595, 150),
      furniture('wardrobe', [465, 60, 60, 130], 270),
      furniture('double_bed', [665, 115, 200, 160], 90),
      furniture('bedside_table', [825, 70, 40, 40], 90),
      furniture('bedside_table', [825, 280, 40, 40], 90),
      room(t('Кухня', 'Kitchen'), t('7,0 м²', '7.0 m²'), 265, 560),
      furniture('refrigerator', [55, 355, 60, 60]),
      furniture('double_sink', [115, 355, 100, 60]),
      furniture('kitchen_range', [215, 355, 60, 60]),
      furniture('dishwasher', [275, 355, 60, 60]),
      group(
        [70, 450, 140, 130],
        [
          furniture('chair', [90, 450, 40, 52]),
          furniture('chair', [150, 450, 40, 52]),
          furniture('chair', [90, 528, 40, 52], 180),
          furniture('chair', [150, 528, 40, 52], 180),
          at('', 'html=1;', [70, 475, 140, 80]),
        ],
      ),
      room(t('Прихожая', 'Hall'), t('5,0 м²', '5.0 m²'), 455, 400),
      room(t('Ванная', 'Bathroom'), t('7,2 м²', '7.2 m²'), 720, 470),
      furniture('sink', [600, 355, 60, 50]),
      furniture('bathtub', [695, 355, 170, 70]),
      furniture('toilet', [680, 521, 44, 64], 180),
      furniture('washing_machine', [805, 525, 60, 60], 180),
    ],
  },
  {
    id: 'web-page',
    section: 'layouts',
    title: 'templateWebPage',
    tags: 'wireframe;web;page;website;mockup;макет;сайт;страница;прототип;веб',
    isLandscape: true,
    shapes: { ...paper, ...rounded },
    // Three cards 250 wide stand at 70, 345 and 620, leaving gaps of 25 and a margin of 30 to both
    // sides of the window, which spans 40 to 900.
    draw: t => {
      // Only x varies; the heights are fixed for the one row of cards. The picture and the widest
      // text bar are 220, the card's 250 less 15 on both sides.
      const card = (x: number, title: string): VertexTemplate =>
        frame(
          '',
          plain,
          [x, 385, 250, 185],
          [
            picture([x + 15, 400, 220, 75]),
            at(title, flush, [x + 15, 485, 220, 24]),
            ...textLines(x + 15, 517, [220, 190, 120]),
          ],
        );
      const bar = frame(
        '',
        `${colors.grey}html=1;rounded=0;`,
        [40, 70, 860, 50],
        [
          at(t('Логотип', 'Logo'), `${flush}fontSize=16;`, [70, 80, 120, 30]),
          ...[t('Каталог', 'Products'), t('О компании', 'About'), t('Контакты', 'Contact')].map((value, i) =>
            at(value, caption, [480 + i * 100, 80, 90, 30]),
          ),
          at('', icon(search), [802, 83, 24, 24]),
          at('', icon(user), [846, 83, 24, 24]),
        ],
      );
      // The three dots belong to the strip of 30 between the window's top at 40 and the bar at 70.
      const page = [
        bar,
        ...[70, 88, 106].map(x => at('', `ellipse;${pale}`, [x, 50, 11, 11])),
        at(t('Заголовок страницы', 'The main headline'), `${flush}fontSize=26;`, [70, 165, 380, 40]),
        ...textLines(70, 222, [350, 370, 270]),
        button(t('Оставить заявку', 'Get started'), [70, 290, 150, 44]),
        picture([490, 145, 380, 210]),
        card(70, t('Первый раздел', 'First section')),
        card(345, t('Второй раздел', 'Second section')),
        card(620, t('Третий раздел', 'Third section')),
      ];
      return [frame('', plain, [40, 40, 860, 560], page)];
    },
  },
  {
    id: 'mobile-app',
    section: 'layouts',
    title: 'templateMobileApp',
    tags: 'wireframe;mobile;app;phone;screen;mockup;макет;приложение;телефон;экран;прототип',
    isLandscape: true,
    shapes: { ...paper, ...rounded },
    draw: t => {
      // The contents must be worked out for the same x as the phone, since they aren't shifted
      // with it: the phone at 350 holds items at 370. The name goes to the frame, so links join
      // whole screens.
      const phone = (x: number, title: string, name: string, contents: VertexTemplate[]): VertexTemplate =>
        frame(
          '',
          `rounded=1;absoluteArcSize=1;arcSize=48;html=1;strokeWidth=3;`,
          [x, 40, 220, 450],
          [
            at('', icon(menu), [x + 20, 63, 24, 24]),
            at(title, `${caption}fontStyle=1;fontSize=15;`, [x + 50, 60, 120, 30]),
            ...contents,
          ],
          name,
        );
      // Its x of 60 is fixed, which suits just the phone at 40.
      const field = (value: string, y: number): VertexTemplate =>
        at(value, `${plain}align=left;spacingLeft=8;fillColor=#ffffff;fontColor=${grey};`, [60, y, 180, 40]);
      // Three bars from y + 10 to y + 50 are centred beside the 60 high picture, and the longest
      // ends at 75 + 105 = 180, the width of the item.
      const item = (x: number, y: number): VertexTemplate =>
        group([x, y, 180, 60], [picture([x, y, 60, 60]), ...textLines(x + 75, y + 10, [105, 85, 60])]);
      return [
        phone(40, t('Вход', 'Sign in'), 'login', [
          at('', icon(user, 64), [118, 125, 64, 64]),
          field(t('Эл. почта', 'Email'), 225),
          field(t('Пароль', 'Password'), 280),
          button(t('Войти', 'Sign in'), [60, 345, 180, 44]),
        ]),
        phone(
          350,
          t('Каталог', 'Products'),
          'list',
          [0, 1, 2, 3, 4].map(i => item(370, 110 + i * 73)),
        ),
        phone(660, t('Товар', 'Details'), 'details', [
          picture([680, 110, 180, 150]),
          ...textLines(680, 285, [180, 160, 170, 110]),
          button(t('Купить', 'Buy'), [680, 420, 180, 44]),
        ]),
        link('login', 'list'),
        link('list', 'details'),
      ];
    },
  },
];
