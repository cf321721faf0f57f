/*
 * Builds the software and network templates: class, sequence, database and use case diagrams, an
 * office network and a web architecture. Helpers at the top make compound shapes, such as a class
 * with its rows or a table with its columns, and register them under names; the draw functions
 * place these and then join them by name with link. Some names are translated labels, so they are
 * kept in constants that serve both the shape and its links. Many positions are chosen to make
 * lines level, so a shape is rarely moved without its neighbours.
 */
import { classShape, databaseTable } from '../../src/editor/listShapes';
import type { CellTemplate, Point, VertexTemplate } from '../../src/editor/sidebar/paletteTypes';
import {
  at,
  type Bounds,
  colors,
  ends,
  frame,
  getScheme,
  grey,
  heading,
  link,
  paper,
  plain,
  rounded,
  type Template,
  usualLines,
} from './template';

/**
 * Pins an end of a line to the left (0) or right (1) side of a shape, so far below its top, or to its lower corner. The end
 * stays there when the shape gets higher.
 */
const pinSide = (end: 'exit' | 'entry', side: 0 | 1, y: number | 'bottom'): string =>
  `${end}X=${side};${end}Y=${y === 'bottom' ? 1 : 0};${end}Dx=0;${end}Dy=${y === 'bottom' ? 0 : y};${end}Perimeter=0;`;

/**
 * Height of the name of a class and of one field or method. Half a row below the name, 1.5 * 26 =
 * 39 from the top, is the middle of the first field, where atFirstField pins its lines.
 */
const ROW = 26;

/** Leads a line from the first field of a class to that of the one beside it. */
const atFirstField = pinSide('exit', 1, 1.5 * ROW) + pinSide('entry', 0, 1.5 * ROW);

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
function umlClass(name: string, [x, y]: Point, fields: string[], methods: string[], color = ''): CellTemplate {
  const width = 180;
  // Children are placed relative to the class, so their x is 0 and their y is the running top.
  const children: CellTemplate[] = [];
  // Begins below the name and grows with each part added, ending as the height of the whole class:
  // two fields, the divider and one method give 26 + 52 + 8 + 26 = 112.
  let top = ROW;
  const add = (value: string, style: string, height: number): void => {
    children.push(at(value, style, [0, top, width, height]));
    top += height;
  };
  // The order of these calls is the order from top to bottom, because add puts a part where the
  // last one ended.
  for (const field of fields) add(field, classShape.row, ROW);
  add('', classShape.divider, 8);
  for (const method of methods) add(method, classShape.row, ROW);
  // Has to come after the rows, when top has reached the full height. The label doubles as the
  // name for links, so two classes of a template can't share one. The colour comes last to
  // override the style of the box.
  return at(name, classShape.box + color, [x, y, width, top], name, children);
}

/** A table of a database. The first column is its key. */
function entity(name: string, [x, y]: Point, columns: [keys: string, name: string][], color = ''): CellTemplate {
  const [width, keyWidth, height] = [180, 40, 30];
  // The header fills the first 30, so row i begins at 30 * (i + 1). The first row gets the line
  // beneath it and the bold key; its column name has fontStyle 5, bold (1) plus underlined (4).
  // Naming a row table.column lets a link end at that very column, as in orders.customer_id. Cells
  // are placed relative to their row.
  const rows = columns.map(([keys, column], i) =>
    at('', `${databaseTable.row}bottom=${i ? 0 : 1};`, [0, height * (i + 1), width, height], `${name}.${column}`, [
      at(keys, `${databaseTable.cell}fontStyle=${i ? 0 : 1};`, [0, 0, keyWidth, height]),
      at(column, `${databaseTable.cell}align=left;spacingLeft=6;fontStyle=${i ? 0 : 5};`, [
        keyWidth,
        0,
        width - keyWidth,
        height,
      ]),
    ]),
  );
  // One row more than there are columns, for the header: four columns make a table 150 high. Allow
  // for this in the tables below it.
  return at(name, databaseTable.table + color, [x, y, width, height * (columns.length + 1)], name, rows);
}

/**
 * Lines may attach only at the left and right because of portConstraint=eastwest. The JSON of
 * newEdgeStyle is one style value, so it must not contain a semicolon.
 */
const lifeline =
  'shape=umlLifeline;perimeter=lifelinePerimeter;whiteSpace=wrap;html=1;container=1;dropTarget=0;collapsible=0;' +
  'recursiveResize=0;outlineConnect=0;portConstraint=eastwest;newEdgeStyle={"curved":0,"rounded":0};';
/**
 * The four points sit at the corners, moved 5 inwards from the top or the bottom, so that a new
 * line doesn't start right at the end of a bar.
 */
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
    shapes: getScheme('blue'),
    lines: { ...usualLines, endArrow: 'open', endSize: '10' },
    // The upper three classes share the top 90, so lines pinned 39 below it are level and remain
    // so when a class gets more rows. The lower two are centred at 290 and 530, 120 to either side
    // of the payment class at 410, which makes the two inheritance lines symmetrical.
    draw: t => {
      const order = t('Заказ', 'Order');
      const customer = t('Клиент', 'Customer');
      const item = t('Позиция', 'OrderItem');
      // The italics that UML gives to an abstract class are part of the string, and therefore of
      // the name too: links must use this constant, not the bare word.
      const payment = `<i>${t('Платёж', 'Payment')}</i>`;
      const [card, cash] = [t('Оплата картой', 'CardPayment'), t('Оплата наличными', 'CashPayment')];
      // Line styles carry the meaning. A plain association keeps the open arrow set in lines, the
      // filled diamond at the start marks the order as the whole that owns its items, and the
      // hollow triangle at the end points from a kind of payment to the general class. Swapping
      // source and target would reverse that meaning.
      return [
        at(t('Заказы и оплата', 'Orders and payments'), heading, [40, 40, 400, 30]),
        umlClass(
          customer,
          [40, 90],
          [t('+ имя: Строка', '+ name: string'), t('+ телефон: Строка', '+ phone: string')],
          [t('+ оформитьЗаказ(): Заказ', '+ placeOrder(): Order')],
        ),
        umlClass(
          order,
          [320, 90],
          [t('+ дата: Дата', '+ date: Date'), t('+ статус: Строка', '+ status: string')],
          [t('+ сумма(): Число', '+ total(): number')],
        ),
        umlClass(
          item,
          [600, 90],
          [t('+ товар: Товар', '+ product: Product'), t('+ количество: Число', '+ quantity: number')],
          [t('+ стоимость(): Число', '+ price(): number')],
        ),
        umlClass(
          payment,
          [320, 260],
          [t('+ сумма: Число', '+ amount: number')],
          [t('+ провести()', '+ process()')],
          colors.green,
        ),
        umlClass(
          card,
          [200, 410],
          [t('+ номерКарты: Строка', '+ cardNumber: string')],
          [t('+ провести()', '+ process()')],
          colors.green,
        ),
        umlClass(
          cash,
          [440, 410],
          [t('+ получено: Число', '+ received: number')],
          [t('+ провести()', '+ process()')],
          colors.green,
        ),
        {
          ...link(customer, order, '', atFirstField),
          children: countAtEnds('1', '0..*'),
        },
        {
          ...link(order, item, '', `endArrow=none;startArrow=diamondThin;startSize=16;startFill=1;${atFirstField}`),
          children: countAtEnds('1', '1..*'),
        },
        link(order, payment),
        ...[card, cash].map(type =>
          link(type, payment, '', `endArrow=block;endSize=14;endFill=0;${ends([0.5, 0], [0.5, 1])}`),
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
    shapes: getScheme('blue'),
    lines: { ...usualLines, verticalAlign: 'bottom', endArrow: 'block', endFill: '1' },
    draw: t => {
      // The y of a bar counts from the top of the lifeline, not of the page, and 65 centres its
      // width of 10 in 140. The bars have the names and the lifeline has none, so messages attach
      // to bars.
      const participant = (value: string, x: number, bars: [name: string, y: number, height: number][], color = '') =>
        at(
          value,
          lifeline + color,
          [x, 90, 140, 430],
          undefined,
          bars.map(([name, y, height]) => at('', activation + color, [65, y, 10, height], name)),
        );
      // Start counts down from the top of the sender's bar and end from the top of the receiver's,
      // so both must come to the same height for a level arrow. The user's bar at 60 plus 20 meets
      // the top of the application's at 80. For a reply, the database's bar ends at 170 + 90 =
      // 260, which is the server's 120 + 140. Moving or resizing a bar means working out the
      // numbers of its messages again.
      const call = (
        from: string,
        to: string,
        text: string,
        [start, end]: [start: number | 'bottom', end: number],
        isReturn = false,
      ): CellTemplate => {
        // Calls go from a right side to a left one and replies the other way, so a caller must
        // stand to the left of the one it calls.
        const pins = pinSide('exit', isReturn ? 0 : 1, start) + pinSide('entry', isReturn ? 1 : 0, end);
        // An ordinary call adds nothing and keeps the filled block arrow from lines; a reply
        // overrides it with a dashed line and an open arrow, as is usual in UML.
        const arrow = isReturn ? 'endArrow=open;dashed=1;endSize=8;' : '';
        return link(from, to, text, `verticalAlign=bottom;curved=0;${arrow}${pins}`);
      };
      return [
        at(t('Вход в систему', 'Signing in'), heading, [40, 40, 400, 30]),
        participant(t('Пользователь', 'User'), 40, [['user', 60, 340]], colors.green),
        participant(t('Приложение', 'Application'), 260, [['app', 80, 300]]),
        participant(t('Сервер', 'Server'), 480, [['server', 120, 220]]),
        participant(t('База данных', 'Database'), 700, [['db', 170, 90]]),
        call('user', 'app', t('имя и пароль', 'name and password'), [20, 0]),
        call('app', 'server', t('проверить пароль', 'check the password'), [40, 0]),
        call('server', 'db', t('найти пользователя', 'find the user'), [50, 0]),
        call('db', 'server', t('данные пользователя', 'record of the user'), ['bottom', 140], true),
        call('server', 'app', t('ключ доступа', 'access token'), ['bottom', 260], true),
        call('app', 'user', t('главная страница', 'home page'), ['bottom', 320], true),
      ];
    },
  },
  {
    id: 'database',
    section: 'software',
    title: 'templateDatabase',
    tags: 'er;entity;relation;database;table;schema;база;данные;таблица;таблицы;сущность;связь',
    isLandscape: true,
    shapes: getScheme('blue'),
    lines: { ...usualLines, startArrow: 'ERone', startFill: '0', endArrow: 'ERmany', endFill: '0' },
    // The line style puts "one" at the start and "many" at the end, so a link must run from the
    // primary key to the foreign key: customers.id to orders.customer_id says that one customer
    // has many orders. Both ends have to match a table and a column exactly as entity was given
    // them.
    draw: t => [
      at(t('База данных магазина', 'Database of a shop'), heading, [40, 40, 400, 30]),
      entity(
        'customers',
        [40, 90],
        [
          ['PK', 'id'],
          ['', 'name'],
          ['', 'email'],
          ['', 'phone'],
        ],
      ),
      entity(
        'orders',
        [320, 90],
        [
          ['PK', 'id'],
          ['FK', 'customer_id'],
          ['', 'created_at'],
          ['', 'status'],
        ],
      ),
      entity(
        'order_items',
        [600, 190],
        [
          ['PK', 'id'],
          ['FK', 'order_id'],
          ['FK', 'product_id'],
          ['', 'quantity'],
        ],
      ),
      entity(
        'categories',
        [40, 290],
        [
          ['PK', 'id'],
          ['', 'title'],
        ],
        colors.green,
      ),
      entity(
        'products',
        [320, 290],
        [
          ['PK', 'id'],
          ['FK', 'category_id'],
          ['', 'title'],
          ['', 'price'],
        ],
        colors.green,
      ),
      link('customers.id', 'orders.customer_id'),
      link('orders.id', 'order_items.order_id'),
      link('categories.id', 'products.category_id'),
      link('products.id', 'order_items.product_id'),
    ],
  },
  {
    id: 'use-cases',
    section: 'software',
    title: 'templateUseCases',
    tags: 'uml;use;case;actor;requirements;прецедент;прецеденты;актёр;требования;сценарии',
    lines: { strokeColor: grey, edgeStyle: 'none', endArrow: 'none' },
    draw: t => {
      // The label is set below the figure: verticalLabelPosition moves it under the shape and
      // verticalAlign=top makes it start there.
      const actor = 'shape=umlActor;verticalLabelPosition=bottom;verticalAlign=top;html=1;';
      const useCase = `ellipse;${plain}`;
      // The lines begin at the hands
      const [fromReader, fromLibrarian] = [1, 0].map(side => ends([side, 1 / 3], null));
      // The hands are a third of the way down an actor 60 high, so 20 below its top. The reader's
      // are at 220, level with the centre of the borrowing case, and the librarian's at 310, level
      // with that of the returning case. Use cases inside the frame are given in page coordinates,
      // like the actors outside it.
      return [
        frame(
          t('Библиотека', 'Library'),
          `${plain}rounded=0;verticalAlign=top;fontStyle=1;fontSize=14;spacingTop=8;fillColor=none;strokeColor=${grey};strokeOpacity=50;`,
          [170, 40, 480, 420],
          [
            at(t('Найти книгу', 'Find a book'), useCase, [200, 100, 150, 60], 'find'),
            at(t('Взять книгу', 'Borrow a book'), useCase, [200, 190, 150, 60], 'borrow'),
            at(t('Вернуть книгу', 'Return a book'), useCase, [200, 280, 150, 60], 'return'),
            at(t('Проверить билет', 'Check the card'), useCase, [470, 190, 150, 60], 'check'),
            at(t('Пополнить фонд', 'Buy new books'), useCase, [470, 370, 150, 60], 'buy'),
          ],
        ),
        at(t('Читатель', 'Reader'), actor, [70, 200, 30, 60], 'reader'),
        at(t('Библиотекарь', 'Librarian'), actor, [720, 290, 30, 60], 'librarian'),
        ...['find', 'borrow', 'return'].map(to => link('reader', to, '', fromReader)),
        ...['return', 'buy'].map(to => link('librarian', to, '', fromLibrarian)),
        link('borrow', 'check', '«include»', 'endArrow=open;endSize=8;dashed=1;'),
      ];
    },
  },
  {
    id: 'network',
    section: 'network',
    title: 'templateNetwork',
    tags: 'network;lan;router;server;office;wifi;сеть;маршрутизатор;сервер;офис;оборудование',
    isLandscape: true,
    libs: 'network',
    shapes: { ...getScheme('grey'), ...rounded },
    lines: { strokeColor: grey, strokeWidth: '2', endArrow: 'none' },
    draw: t => {
      // Takes the centre of the picture, so devices of different heights line up in a row. The
      // extra spacing makes their labels line up too, 30 below the centre: a height of 60 needs 0,
      // a height of 33 needs 13.5. Pictures higher than 60 would make it negative. The stencil's
      // name is also the name for links, so two devices of one kind would share it.
      const device = (value: string, name: string, x: number, middle: number, [width, height] = [60, 60]) =>
        at(
          value,
          'sketch=0;html=1;strokeColor=none;labelPosition=center;verticalLabelPosition=bottom;verticalAlign=top;' +
            `align=center;outlineConnect=0;aspect=fixed;spacingTop=${30 - height / 2};fillColor=#3d7ea6;` +
            `shape=qzgraph.networks.${name};`,
          [x - width / 2, middle - height / 2, width, height],
          name,
        );
      // Its translated title is its name for links, hence the constants below. The devices are in
      // page coordinates: a zone from 300 with a height of 150 has its middle at 375, where they
      // stand.
      const zone = (value: string, bounds: Bounds, devices: VertexTemplate[]): CellTemplate =>
        frame(value, `${plain}verticalAlign=top;fontStyle=1;spacingTop=8;`, bounds, devices, value);
      const [workplaces, servers, guests] = [
        t('Рабочие места', 'Workplaces'),
        t('Серверная', 'Server room'),
        t('Гостевая сеть', 'Guest network'),
      ];
      // The router and the server room are both centred at x = 530, the access point and the guest
      // network at 770, so the lines between them can run straight down.
      return [
        at(t('Сеть офиса', 'Office network'), heading, [40, 40, 400, 30]),
        device(t('Интернет', 'Internet'), 'internet', 130, 140),
        device(t('Межсетевой экран', 'Firewall'), 'firewall', 330, 140),
        device(t('Маршрутизатор', 'Router'), 'router', 530, 140, [72, 54]),
        device(t('Точка доступа', 'Access point'), 'access_point', 770, 140, [60, 42]),
        zone(
          workplaces,
          [40, 300, 360, 150],
          [
            device(t('Бухгалтерия', 'Accounting'), 'desktop_pc', 100, 375, [60, 33]),
            device(t('Менеджеры', 'Managers'), 'laptop', 220, 375, [60, 40]),
            device(t('Принтер', 'Printer'), 'printer', 340, 375, [50, 50]),
          ],
        ),
        zone(
          servers,
          [420, 300, 220, 150],
          [
            device(t('Файлы', 'Files'), 'file_server', 475, 375),
            device(t('База данных', 'Database'), 'database_server', 585, 375),
          ],
        ),
        zone(
          guests,
          [660, 300, 220, 150],
          [
            device(t('Телефоны', 'Phones'), 'mobile_phone', 715, 375, [32, 50]),
            device(t('Планшеты', 'Tablets'), 'tablet', 825, 375, [60, 44]),
          ],
        ),
        link('internet', 'firewall'),
        link('firewall', 'router'),
        link('router', 'access_point'),
        link('router', workplaces),
        link('router', servers),
        link('access_point', guests, '', 'dashed=1;'),
      ];
    },
  },
  {
    id: 'web-architecture',
    section: 'network',
    title: 'templateWebArchitecture',
    tags: 'architecture;cloud;web;service;api;backend;архитектура;облако;сервис;сервисы;веб',
    isLandscape: true,
    shapes: { ...paper, ...rounded },
    draw: t => {
      // Columns differ only in x; their top and height are fixed, with the middle at 90 + 155 =
      // 245. Parts 130 wide go at x + 25 to be centred in 180, and the caller has to work that
      // out.
      const layer = (value: string, color: string, x: number, parts: VertexTemplate[]): CellTemplate =>
        frame(value, `${plain}verticalAlign=top;fontStyle=1;spacingTop=8;${color}`, [x, 90, 180, 310], parts, value);
      const store = `shape=cylinder3;boundedLbl=1;backgroundOutline=1;size=8;${plain}`;
      const [clients, application] = [t('Клиенты', 'Clients'), t('Приложение', 'Application')];
      // Rows at 130, 220 and 310 repeat in the application and data layers, so a service is level
      // with its store. The balancer, from 220 to 270, has its centre at 245 like the layers,
      // which keeps the links to the whole layers level as well.
      return [
        at(t('Архитектура веб-сервиса', 'Web service architecture'), heading, [40, 40, 500, 30]),
        layer(clients, colors.green, 40, [
          at(t('Браузер', 'Browser'), plain, [65, 175, 130, 50]),
          at(t('Мобильное приложение', 'Mobile app'), plain, [65, 265, 130, 50]),
        ]),
        at(t('Балансировщик<br>нагрузки', 'Load balancer'), plain, [280, 220, 120, 50], 'balancer'),
        layer(application, colors.blue, 460, [
          at(t('Каталог', 'Catalogue'), plain, [485, 130, 130, 50], 'catalogue'),
          at(t('Заказы', 'Orders'), plain, [485, 220, 130, 50], 'orders'),
          at(t('Профили', 'Profiles'), plain, [485, 310, 130, 50], 'profiles'),
        ]),
        layer(t('Данные', 'Data'), colors.purple, 720, [
          at(t('Кэш', 'Cache'), store, [745, 130, 130, 50], 'cache'),
          at(t('База данных', 'Database'), store, [745, 220, 130, 50], 'database'),
          at(t('Файлы', 'Files'), store, [745, 310, 130, 50], 'files'),
        ]),
        link(clients, 'balancer'),
        link('balancer', application),
        link('catalogue', 'cache'),
        link('orders', 'database'),
        link('profiles', 'files'),
      ];
    },
  },
];
