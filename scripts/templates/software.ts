import database from '@tabler/icons/outline/database.svg?raw';
import laptop from '@tabler/icons/outline/device-laptop.svg?raw';
import mobile from '@tabler/icons/outline/device-mobile.svg?raw';
import printer from '@tabler/icons/outline/printer.svg?raw';
import router from '@tabler/icons/outline/router.svg?raw';
import server from '@tabler/icons/outline/server-2.svg?raw';
import firewall from '@tabler/icons/outline/wall.svg?raw';
import wifi from '@tabler/icons/outline/wifi.svg?raw';
import world from '@tabler/icons/outline/world.svg?raw';
import { iconUri } from '../../src/editor/pictures';
import type { CellTemplate, Point, VertexTemplate } from '../../src/editor/sidebar/paletteTypes';
import { toStyleAddress } from '../../src/editor/ui/toStyleAddress';
import { arrow, at, box, colors, ends, frame, heading, link, plain, straight, type Template } from './template';

const classStyle =
  'swimlane;fontStyle=1;align=center;verticalAlign=middle;childLayout=stackLayout;horizontal=1;startSize=28;' +
  'horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;collapsible=1;marginBottom=0;whiteSpace=wrap;html=1;';
const member =
  'text;strokeColor=none;fillColor=none;align=left;verticalAlign=middle;spacingLeft=6;spacingRight=4;overflow=hidden;' +
  'rotatable=0;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;whiteSpace=wrap;html=1;';
const divider =
  'line;strokeWidth=1;fillColor=none;align=left;verticalAlign=middle;spacingTop=-1;spacingLeft=3;spacingRight=3;' +
  'rotatable=0;labelPosition=right;points=[];portConstraint=eastwest;strokeColor=inherit;';

/**
 * Pins an end of a line to the left (0) or right (1) side of a shape, so far below its top, or to its lower corner. The end
 * stays there when the shape gets higher.
 */
const pinSide = (end: 'exit' | 'entry', side: 0 | 1, y: number | 'bottom'): string =>
  `${end}X=${side};${end}Y=${y === 'bottom' ? 1 : 0};${end}Dx=0;${end}Dy=${y === 'bottom' ? 0 : y};${end}Perimeter=0;`;

/** Leads a line from the first field of a class to that of the one beside it. */
const atFirstField = pinSide('exit', 1, 42) + pinSide('entry', 0, 42);

/** How many objects take part at the ends of an association. */
const countAtEnds = (source: string, target: string): VertexTemplate[] =>
  (
    [
      [source, -1, 'left'],
      [target, 1, 'right'],
    ] as const
  ).map(([value, end, align]) => ({
    value,
    style: `edgeLabel;resizable=0;html=1;align=${align};verticalAlign=bottom;labelBackgroundColor=none;spacing=4;spacingBottom=3;`,
    anchor: [end, 0],
    size: [0, 0],
    connectable: false,
  }));

/** A class with its fields and, below a line, its methods. */
function umlClass(name: string, color: string, [x, y]: Point, fields: string[], methods: string[]): CellTemplate {
  const width = 190;
  const children: CellTemplate[] = [];
  let top = 28;
  const add = (value: string, style: string, height: number): void => {
    children.push(at(value, style, [0, top, width, height]));
    top += height;
  };
  for (const field of fields) add(field, member, 24);
  add('', divider, 8);
  for (const method of methods) add(method, member, 24);
  return at(name, classStyle + color, [x, y, width, top], name, children);
}

const tableRow =
  'shape=tableRow;horizontal=0;startSize=0;swimlaneHead=0;swimlaneBody=0;fillColor=none;collapsible=0;dropTarget=0;' +
  'points=[[0,0.5],[1,0.5]];portConstraint=eastwest;top=0;left=0;right=0;strokeColor=inherit;';
const tableCell =
  'shape=partialRectangle;connectable=0;fillColor=none;top=0;left=0;bottom=0;right=0;overflow=hidden;whiteSpace=wrap;' +
  'html=1;';

/** A table of a database. The first column is its key. */
function entity(name: string, color: string, [x, y]: Point, columns: [keys: string, name: string][]): CellTemplate {
  const [width, keyWidth, height] = [200, 44, 30];
  const rows = columns.map(([keys, column], i) =>
    at('', `${tableRow}bottom=${i === 0 ? 1 : 0};`, [0, height * (i + 1), width, height], `${name}.${column}`, [
      at(keys, `${tableCell}fontStyle=1;`, [0, 0, keyWidth, height]),
      at(column, `${tableCell}align=left;spacingLeft=6;fontStyle=${i === 0 ? 5 : 0};`, [
        keyWidth,
        0,
        width - keyWidth,
        height,
      ]),
    ]),
  );
  const style =
    'shape=table;startSize=30;container=1;collapsible=1;childLayout=tableLayout;fixedRows=1;rowLines=0;fontStyle=1;' +
    `align=center;resizeLast=1;html=1;${color}`;
  return at(name, style, [x, y, width, height * (columns.length + 1)], name, rows);
}
const oneToMany =
  'edgeStyle=entityRelationEdgeStyle;fontSize=12;html=1;endArrow=ERmany;startArrow=ERone;endFill=0;startFill=0;' +
  'strokeColor=#7b8794;';

const icon = (svg: string, color = '#3b6fb5'): string =>
  'shape=image;verticalLabelPosition=bottom;verticalAlign=top;aspect=fixed;imageAspect=0;html=1;' +
  `image=${toStyleAddress(iconUri(svg, 64, color))};`;
const lifeline =
  'shape=umlLifeline;perimeter=lifelinePerimeter;whiteSpace=wrap;html=1;container=1;dropTarget=0;collapsible=0;' +
  'recursiveResize=0;outlineConnect=0;portConstraint=eastwest;newEdgeStyle={"curved":0,"rounded":0};';
const activation =
  'html=1;points=[[0,0,0,0,5],[0,1,0,0,-5],[1,0,0,0,5],[1,1,0,0,-5]];outlineConnect=0;' +
  'targetShapes=umlLifeline;portConstraint=eastwest;newEdgeStyle={"curved":0,"rounded":0};';

export const software: Template[] = [
  {
    id: 'class-diagram',
    section: 'software',
    title: 'templateClassDiagram',
    tags: 'uml;class;classes;object;software;класс;классы;объект;программа',
    isLandscape: true,
    draw: t => {
      const order = t('Заказ', 'Order');
      const customer = t('Клиент', 'Customer');
      const item = t('Позиция', 'OrderItem');
      const payment = `<i>${t('Платёж', 'Payment')}</i>`;
      const [card, cash] = [t('Карта', 'CardPayment'), t('Наличные', 'CashPayment')];
      return [
        umlClass(
          customer,
          colors.green,
          [60, 60],
          [t('+ имя: строка', '+ name: string'), t('+ email: строка', '+ email: string')],
          [t('+ заказать(): Заказ', '+ placeOrder(): Order')],
        ),
        umlClass(
          order,
          colors.blue,
          [380, 60],
          [t('+ дата: Дата', '+ date: Date'), t('+ статус: Статус', '+ status: Status')],
          [t('+ сумма(): число', '+ total(): number'), t('+ отменить()', '+ cancel()')],
        ),
        umlClass(
          item,
          colors.blue,
          [700, 60],
          [t('+ товар: Товар', '+ product: Product'), t('+ количество: число', '+ quantity: number')],
          [t('+ цена(): число', '+ price(): number')],
        ),
        umlClass(
          payment,
          colors.violet,
          [380, 320],
          [t('+ сумма: число', '+ amount: number')],
          [t('+ провести()', '+ process()')],
        ),
        umlClass(
          card,
          colors.white,
          [240, 520],
          [t('- номер: строка', '- number: string')],
          [t('+ проверить()', '+ verify()')],
        ),
        umlClass(
          cash,
          colors.white,
          [520, 520],
          [t('- получено: число', '- received: number')],
          [t('+ сдача(): число', '+ change(): number')],
        ),
        {
          ...link(
            customer,
            order,
            '',
            `endArrow=open;endSize=10;edgeStyle=orthogonalEdgeStyle;html=1;strokeColor=#7b8794;${atFirstField}`,
          ),
          children: countAtEnds('1', '0..*'),
        },
        {
          ...link(
            order,
            item,
            '',
            `endArrow=none;startArrow=diamondThin;startSize=16;startFill=1;edgeStyle=orthogonalEdgeStyle;html=1;strokeColor=#7b8794;${atFirstField}`,
          ),
          children: countAtEnds('1', '1..*'),
        },
        link(order, payment, '', 'endArrow=open;endSize=10;edgeStyle=orthogonalEdgeStyle;html=1;strokeColor=#7b8794;'),
        ...[card, cash].map(type =>
          link(
            type,
            payment,
            '',
            `endArrow=block;endSize=14;endFill=0;edgeStyle=orthogonalEdgeStyle;rounded=0;html=1;strokeColor=#7b8794;${ends([0.5, 0], [0.5, 1])}`,
          ),
        ),
      ];
    },
  },
  {
    id: 'sequence-diagram',
    section: 'software',
    title: 'templateSequenceDiagram',
    tags: 'uml;sequence;messages;interaction;software;последовательность;сообщения;взаимодействие',
    isLandscape: true,
    draw: t => {
      const participant = (value: string, color: string, x: number, bars: [name: string, y: number, h: number][]) =>
        at(
          value,
          lifeline + color,
          [x, 100, 140, 460],
          undefined,
          bars.map(([name, y, height]) => at('', activation + color, [65, y, 10, height], name)),
        );
      const call = (
        from: string,
        to: string,
        text: string,
        [start, end]: [start: number | 'bottom', end: number],
        isReturn = false,
      ): CellTemplate => {
        const pins = pinSide('exit', isReturn ? 0 : 1, start) + pinSide('entry', isReturn ? 1 : 0, end);
        return link(
          from,
          to,
          text,
          `html=1;verticalAlign=bottom;endArrow=${isReturn ? 'open;dashed=1;endSize=8' : 'block'};curved=0;rounded=0;strokeColor=#7b8794;${pins}`,
        );
      };
      return [
        at(t('Вход в систему', 'Signing in'), heading, [60, 30, 400, 40]),
        participant(t('Пользователь', 'User'), colors.green, 60, [['user', 70, 350]]),
        participant(t('Приложение', 'Application'), colors.blue, 300, [['app', 90, 310]]),
        participant(t('Сервер', 'Server'), colors.blue, 540, [['server', 130, 230]]),
        participant(t('База данных', 'Database'), colors.violet, 780, [['db', 180, 100]]),
        call('user', 'app', t('имя и пароль', 'name and password'), [20, 0]),
        call('app', 'server', t('проверить', 'verify'), [40, 0]),
        call('server', 'db', t('найти пользователя', 'find the user'), [50, 0]),
        call('db', 'server', t('данные', 'record'), ['bottom', 150], true),
        call('server', 'app', t('ключ доступа', 'access token'), ['bottom', 270], true),
        call('app', 'user', t('главная страница', 'home page'), ['bottom', 330], true),
      ];
    },
  },
  {
    id: 'database',
    section: 'software',
    title: 'templateDatabase',
    tags: 'er;entity;relation;database;table;schema;база;данные;таблица;таблицы;сущность;связь',
    isLandscape: true,
    draw: () => [
      entity(
        'customers',
        colors.green,
        [60, 80],
        [
          ['PK', 'id'],
          ['', 'name'],
          ['', 'email'],
          ['', 'phone'],
        ],
      ),
      entity(
        'orders',
        colors.blue,
        [380, 80],
        [
          ['PK', 'id'],
          ['FK', 'customer_id'],
          ['', 'created_at'],
          ['', 'status'],
        ],
      ),
      entity(
        'order_items',
        colors.blue,
        [700, 80],
        [
          ['PK', 'id'],
          ['FK', 'order_id'],
          ['FK', 'product_id'],
          ['', 'quantity'],
        ],
      ),
      entity(
        'products',
        colors.violet,
        [380, 320],
        [
          ['PK', 'id'],
          ['', 'title'],
          ['', 'price'],
          ['FK', 'category_id'],
        ],
      ),
      entity(
        'categories',
        colors.yellow,
        [60, 350],
        [
          ['PK', 'id'],
          ['', 'title'],
        ],
      ),
      link('customers.id', 'orders.customer_id', '', oneToMany),
      link('orders.id', 'order_items.order_id', '', oneToMany),
      link('products.id', 'order_items.product_id', '', oneToMany),
      link('categories.id', 'products.category_id', '', oneToMany),
    ],
  },
  {
    id: 'use-cases',
    section: 'software',
    title: 'templateUseCases',
    tags: 'uml;use;case;actor;requirements;прецедент;прецеденты;актёр;требования;сценарии',
    draw: t => {
      const actor = 'shape=umlActor;verticalLabelPosition=bottom;verticalAlign=top;html=1;';
      const useCase = `ellipse;${plain}${colors.blue}`;
      const include = `endArrow=open;endSize=8;dashed=1;html=1;strokeColor=#7b8794;labelBackgroundColor=default;`;
      return [
        frame(
          t('Библиотека', 'Library'),
          `${plain}verticalAlign=top;fontStyle=1;fontSize=14;spacingTop=8;${colors.grey}`,
          [180, 60, 420, 460],
          [
            at(t('Найти книгу', 'Find a book'), useCase, [220, 120, 150, 66], 'find'),
            at(t('Взять книгу', 'Borrow a book'), useCase, [220, 230, 150, 66], 'borrow'),
            at(t('Вернуть книгу', 'Return a book'), useCase, [220, 340, 150, 66], 'return'),
            at(t('Проверить билет', 'Check the card'), useCase, [420, 230, 150, 66], 'check'),
            at(t('Заказать новые', 'Order new books'), useCase, [420, 420, 150, 66], 'order'),
          ],
        ),
        at(t('Читатель', 'Reader'), actor, [70, 200, 36, 70], 'reader'),
        at(t('Библиотекарь', 'Librarian'), actor, [680, 280, 36, 70], 'librarian'),
        ...['find', 'borrow', 'return'].map(to => link('reader', to, '', straight)),
        ...['return', 'order'].map(to => link('librarian', to, '', straight)),
        link('borrow', 'check', '', include),
      ];
    },
  },
  {
    id: 'network',
    section: 'network',
    title: 'templateNetwork',
    tags: 'network;lan;router;server;office;wifi;сеть;маршрутизатор;сервер;офис;оборудование',
    isLandscape: true,
    draw: t => {
      const wire = `edgeStyle=orthogonalEdgeStyle;rounded=1;${straight}strokeWidth=2;`;
      const device = (value: string, svg: string, x: number, y: number, name: string, color?: string): CellTemplate =>
        at(value, icon(svg, color), [x, y, 56, 56], name);
      const inZone = (value: string, svg: string, x: number, name: string, color?: string): VertexTemplate =>
        at(value, `${icon(svg, color)}fontColor=#1f2933;`, [x, 390, 56, 56], name);
      const zone = (value: string, x: number, width: number, devices: VertexTemplate[]): CellTemplate =>
        frame(
          value,
          `${box}verticalAlign=bottom;spacingBottom=8;dashed=1;connectable=0;${colors.grey}`,
          [x, 350, width, 170],
          devices,
        );
      return [
        at(t('Сеть офиса', 'Office network'), heading, [60, 30, 400, 40]),
        zone(t('Рабочие места', 'Workplaces'), 60, 400, [
          inZone('192.168.1.10', laptop, 100, 'pc1'),
          inZone('192.168.1.11', laptop, 232, 'pc2'),
          inZone(t('Принтер', 'Printer'), printer, 364, 'printer'),
        ]),
        zone(t('Серверная', 'Server room'), 500, 240, [
          inZone(t('Файлы', 'Files'), server, 540, 'files', '#3c8a5a'),
          inZone(t('База данных', 'Database'), database, 650, 'database', '#3c8a5a'),
        ]),
        zone(t('Гости', 'Guests'), 780, 180, [inZone(t('Телефоны', 'Phones'), mobile, 842, 'phones', '#7457b8')]),
        device(t('Интернет', 'Internet'), world, 180, 110, 'internet'),
        device(t('Защита', 'Firewall'), firewall, 380, 110, 'firewall', '#c4513f'),
        device(t('Маршрутизатор', 'Router'), router, 580, 110, 'router'),
        device(t('Точка доступа', 'Access point'), wifi, 842, 110, 'wifi'),
        link('internet', 'firewall', '', wire),
        link('firewall', 'router', '', wire),
        link('router', 'wifi', '', wire),
        ...['pc1', 'pc2', 'printer', 'files', 'database'].map(to =>
          link('router', to, '', `${wire}${ends([0.5, 1], [0.5, 0])}exitDy=24;`),
        ),
        link('wifi', 'phones', '', `${wire}dashed=1;${ends([0.5, 1], [0.5, 0])}exitDy=24;`),
      ];
    },
  },
  {
    id: 'web-architecture',
    section: 'network',
    title: 'templateWebArchitecture',
    tags: 'architecture;cloud;web;service;api;backend;архитектура;облако;сервис;сервисы;веб',
    isLandscape: true,
    draw: t => {
      const group = (
        value: string,
        color: string,
        bounds: readonly [number, number, number, number],
        parts: VertexTemplate[],
      ): CellTemplate =>
        frame(value, `${box}verticalAlign=top;fontStyle=1;spacingTop=6;dashed=1;connectable=0;${color}`, bounds, parts);
      const node = box + colors.white;
      const store = `shape=cylinder3;${plain}boundedLbl=1;backgroundOutline=1;size=12;${colors.white}`;
      return [
        at(t('Архитектура веб-сервиса', 'Web service architecture'), heading, [50, 30, 500, 40]),
        group(
          t('Клиенты', 'Clients'),
          colors.green,
          [50, 100, 180, 320],
          [
            at(t('Браузер', 'Browser'), node, [75, 160, 130, 60], 'browser'),
            at(t('Мобильное приложение', 'Mobile app'), node, [75, 300, 130, 60], 'mobile'),
          ],
        ),
        group(
          t('Приложение', 'Application'),
          colors.blue,
          [400, 100, 400, 320],
          [
            at(t('Каталог', 'Catalogue'), node, [430, 150, 130, 60], 'catalogue'),
            at(t('Заказы', 'Orders'), node, [430, 230, 130, 60], 'orders'),
            at(t('Пользователи', 'Users'), node, [430, 310, 130, 60], 'users'),
            at(t('Очередь задач', 'Task queue'), node, [640, 230, 130, 60], 'queue'),
          ],
        ),
        group(
          t('Данные', 'Data'),
          colors.violet,
          [880, 100, 200, 320],
          [
            at(t('Кэш', 'Cache'), store, [920, 145, 120, 70], 'cache'),
            at(t('База данных', 'Database'), store, [920, 225, 120, 70], 'db'),
            at(t('Файлы', 'Files'), store, [920, 305, 120, 70], 'files'),
          ],
        ),
        at(t('Балансировщик', 'Load balancer'), box + colors.yellow, [258, 230, 118, 60], 'balancer'),
        ...['browser', 'mobile'].map(from => link(from, 'balancer')),
        ...['catalogue', 'orders', 'users'].map(to => link('balancer', to, '', `${arrow}${ends([1, 0.5], [0, 0.5])}`)),
        link('catalogue', 'cache'),
        link('orders', 'queue'),
        link('queue', 'db'),
        link('users', 'files'),
      ];
    },
  },
];
