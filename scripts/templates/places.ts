import house from '@tabler/icons/outline/home.svg?raw';
import menu from '@tabler/icons/outline/menu-2.svg?raw';
import photo from '@tabler/icons/outline/photo.svg?raw';
import search from '@tabler/icons/outline/search.svg?raw';
import user from '@tabler/icons/outline/user.svg?raw';
import { iconUri } from '../../src/editor/pictures';
import type { CellTemplate, VertexTemplate } from '../../src/editor/sidebar/paletteTypes';
import { toStyleAddress } from '../../src/editor/ui/toStyleAddress';
import { arrow, at, box, caption, colors, frame, group, heading, link, plain, type Template } from './template';

type Bounds = readonly [number, number, number, number];

const wall = 'rounded=0;html=1;fillColor=#495057;strokeColor=#495057;';
const room = 'text;html=1;align=center;verticalAlign=middle;fontStyle=1;fontSize=14;fontColor=#1f2933;';
const furniture = `rounded=1;absoluteArcSize=1;arcSize=10;${plain}fontSize=11;`;

/** A leaf that stands open, and the way that it takes. */
const door = (x: number, y: number, rotation = 0, flipH = 0): CellTemplate =>
  at(
    '',
    `shape=qzgraph.basic.quarter_circle;html=1;fillColor=none;strokeColor=#868e96;rotation=${rotation};flipH=${flipH};`,
    [x, y, 60, 60],
  );
const gap = (bounds: Bounds): CellTemplate => at('', 'html=1;fillColor=#ffffff;strokeColor=#ffffff;', bounds);
const glass = (bounds: Bounds): CellTemplate => at('', 'html=1;fillColor=#cfe8ff;strokeColor=#3b6fb5;', bounds);

const icon = (svg: string, size = 24): string =>
  `shape=image;aspect=fixed;imageAspect=0;html=1;image=${toStyleAddress(iconUri(svg, size, '#868e96'))};`;
const textLines = (x: number, y: number, widths: number[]): VertexTemplate[] =>
  widths.map((width, i) =>
    at('', 'rounded=1;arcSize=50;html=1;fillColor=#dee2e6;strokeColor=none;', [x, y + i * 16, width, 8]),
  );
const picture = (bounds: Bounds): VertexTemplate => {
  const [x, y, width, height] = bounds;
  return group(bounds, [
    at('', `html=1;${colors.grey}`, bounds),
    at('', icon(photo, 40), [x + width / 2 - 20, y + height / 2 - 20, 40, 40]),
  ]);
};
const button = (value: string, bounds: Bounds): VertexTemplate =>
  at(value, `${box}fontStyle=1;fillColor=#3b6fb5;strokeColor=none;fontColor=#ffffff;`, bounds);

export const places: Template[] = [
  {
    id: 'floor-plan',
    section: 'layouts',
    title: 'templateFloorPlan',
    tags: 'floor;plan;room;apartment;office;furniture;план;этаж;квартира;комната;помещение;мебель',
    isLandscape: true,
    draw: t => [
      at('', 'html=1;fillColor=#ffffff;strokeColor=none;', [60, 60, 820, 560]),
      ...(
        [
          [60, 60, 820, 10],
          [60, 610, 820, 10],
          [60, 60, 10, 560],
          [870, 60, 10, 560],
          [480, 60, 10, 330],
          [480, 380, 400, 10],
          [60, 380, 250, 10],
          [300, 380, 10, 240],
        ] as Bounds[]
      ).map(bounds => at('', wall, bounds)),
      glass([180, 60, 180, 10]),
      glass([600, 60, 180, 10]),
      glass([870, 440, 10, 120]),
      gap([480, 300, 10, 60]),
      door(490, 300, 90),
      gap([300, 530, 10, 60]),
      door(240, 530, 180),
      gap([400, 610, 60, 10]),
      door(400, 550),
      at(t('Гостиная', 'Living room'), room, [200, 200, 160, 30]),
      at(t('Спальня', 'Bedroom'), room, [620, 300, 160, 30]),
      at(t('Ванная', 'Bathroom'), room, [90, 490, 130, 30]),
      at(t('Кухня', 'Kitchen'), room, [600, 560, 140, 30]),
      at(t('Диван', 'Sofa'), furniture + colors.blue, [90, 100, 70, 200]),
      at(t('Стол', 'Table'), `ellipse;${plain}fontSize=11;${colors.yellow}`, [220, 110, 100, 70]),
      at(t('Телевизор', 'TV'), `${furniture}horizontal=0;${colors.grey}`, [440, 130, 30, 140]),
      at(t('Кровать', 'Bed'), furniture + colors.violet, [680, 80, 170, 150]),
      at(t('Шкаф', 'Wardrobe'), furniture + colors.grey, [500, 80, 60, 160]),
      at(t('Ванна', 'Bath'), furniture + colors.blue, [80, 400, 190, 70]),
      at(t('Плита', 'Cooker'), furniture + colors.grey, [510, 400, 70, 60]),
      at(t('Мойка', 'Sink'), furniture + colors.blue, [590, 400, 90, 60]),
      at(t('Холодильник', 'Fridge'), furniture + colors.grey, [690, 400, 90, 60]),
      at(t('Стол', 'Table'), furniture + colors.yellow, [620, 490, 120, 60]),
    ],
  },
  {
    id: 'web-page',
    section: 'layouts',
    title: 'templateWebPage',
    tags: 'wireframe;web;page;website;mockup;макет;сайт;страница;прототип;веб',
    isLandscape: true,
    draw: t => {
      const card = (x: number, title: string): VertexTemplate =>
        frame(
          '',
          `${box}${colors.white}`,
          [x, 400, 250, 180],
          [
            picture([x + 12, 412, 226, 80]),
            at(title, `${caption}align=left;fontStyle=1;fontColor=#1f2933;`, [x + 12, 496, 226, 26]),
            ...textLines(x + 14, 530, [210, 180, 120]),
          ],
        );
      const bar = frame(
        '',
        `html=1;${colors.grey}`,
        [60, 70, 860, 50],
        [
          at(
            t('Логотип', 'Logo'),
            `${caption}align=left;fontStyle=1;fontSize=16;fontColor=#1f2933;`,
            [84, 80, 120, 30],
          ),
          ...[t('Товары', 'Products'), t('О нас', 'About'), t('Контакты', 'Contact')].map((value, i) =>
            at(value, `${caption}fontColor=#1f2933;`, [500 + i * 100, 80, 90, 30]),
          ),
          at('', icon(search), [820, 83, 24, 24]),
          at('', icon(user), [860, 83, 24, 24]),
        ],
      );
      const page = [
        bar,
        ...[80, 98, 116].map(x => at('', 'ellipse;html=1;fillColor=#ced4da;strokeColor=none;', [x, 49, 11, 11])),
        at(
          t('Главный заголовок страницы', 'The main headline'),
          `${heading}fontColor=#1f2933;fontSize=24;`,
          [90, 160, 380, 60],
        ),
        ...textLines(92, 235, [340, 360, 280]),
        button(t('Начать', 'Get started'), [90, 310, 130, 40]),
        picture([520, 145, 370, 220]),
        card(90, t('Первый раздел', 'First section')),
        card(365, t('Второй раздел', 'Second section')),
        card(640, t('Третий раздел', 'Third section')),
      ];
      return [frame('', `${box}fillColor=#ffffff;strokeColor=#868e96;`, [60, 40, 860, 580], page)];
    },
  },
  {
    id: 'mobile-app',
    section: 'layouts',
    title: 'templateMobileApp',
    tags: 'wireframe;mobile;app;phone;screen;mockup;макет;приложение;телефон;экран;прототип',
    isLandscape: true,
    draw: t => {
      const phone = (x: number, title: string, name: string, contents: VertexTemplate[]): VertexTemplate =>
        frame(
          '',
          'rounded=1;absoluteArcSize=1;arcSize=48;html=1;fillColor=#ffffff;strokeColor=#495057;strokeWidth=3;',
          [x, 70, 240, 480],
          [
            at('', icon(menu), [x + 16, 98, 24, 24]),
            at(title, `${caption}fontStyle=1;fontSize=15;fontColor=#1f2933;`, [x + 50, 95, 140, 30]),
            ...contents,
          ],
          name,
        );
      const field = (value: string, x: number, y: number): VertexTemplate =>
        at(value, `${box}align=left;spacingLeft=10;${colors.white}fontColor=#868e96;`, [x, y, 200, 40]);
      const item = (x: number, y: number): VertexTemplate =>
        group([x, y, 184, 60], [picture([x, y, 60, 60]), ...textLines(x + 74, y + 10, [110, 90, 60])]);
      return [
        phone(60, t('Вход', 'Sign in'), 'login', [
          at('', icon(house, 64), [148, 160, 64, 64]),
          field(t('Почта', 'Email'), 80, 260),
          field(t('Пароль', 'Password'), 80, 315),
          button(t('Войти', 'Sign in'), [80, 380, 200, 42]),
        ]),
        phone(
          400,
          t('Список', 'List'),
          'list',
          [0, 1, 2, 3, 4].map(i => item(420, 145 + i * 76)),
        ),
        phone(740, t('Карточка', 'Details'), 'details', [
          picture([760, 145, 200, 150]),
          ...textLines(762, 315, [190, 170, 180, 120]),
          button(t('Купить', 'Buy'), [760, 480, 200, 42]),
        ]),
        link('login', 'list', '', `${arrow}strokeWidth=2;`),
        link('list', 'details', '', `${arrow}strokeWidth=2;`),
      ];
    },
  },
];
