import type { CellTemplate, VertexTemplate } from '../../src/editor/sidebar/paletteTypes';
import { at, box, caption, colors, heading, link, plain, type Template } from './template';

const withNewEdges = (style: Record<string, string | number>): string =>
  `treeFolding=1;treeMoving=1;newEdgeStyle=${JSON.stringify(style)};`;
const treeEdge =
  'edgeStyle=elbowEdgeStyle;elbow=vertical;sourcePerimeterSpacing=0;targetPerimeterSpacing=0;startArrow=none;' +
  'endArrow=none;rounded=0;curved=0;html=1;strokeColor=#7b8794;';
const treeNode = withNewEdges({ edgeStyle: 'elbowEdgeStyle', elbow: 'vertical', startArrow: 'none', endArrow: 'none' });
const mindEdge = (color: string): string =>
  'edgeStyle=entityRelationEdgeStyle;startArrow=none;endArrow=none;segment=10;curved=1;sourcePerimeterSpacing=0;' +
  `targetPerimeterSpacing=0;html=1;strokeWidth=2;strokeColor=${color};`;
/** New branches look like those that are there. */
const mindNode = (color: string): string =>
  withNewEdges({
    edgeStyle: 'entityRelationEdgeStyle',
    startArrow: 'none',
    endArrow: 'none',
    segment: 10,
    curved: 1,
    strokeWidth: 2,
    strokeColor: color,
  });
const twig = (color: string): string =>
  'whiteSpace=wrap;html=1;shape=partialRectangle;top=0;left=0;bottom=1;right=0;points=[[0,1],[1,1]];fillColor=none;' +
  `align=center;verticalAlign=bottom;routingCenterY=0.5;snapToPoint=1;strokeWidth=2;autosize=1;` +
  `strokeColor=${color};${mindNode(color)}`;

const grove =
  'fillColor=none;strokeColor=none;pointerEvents=0;container=1;containerType=tree;collapsible=0;recursiveResize=0;';
/** Puts nodes and their edges into an invisible container, in which the keys Tab and Enter add further ones. */
const tree = (cells: CellTemplate[]): VertexTemplate => {
  const boxes = cells.flatMap(cell => ('at' in cell && cell.at ? [[...cell.at, ...cell.size]] : []));
  const left = Math.min(...boxes.map(([x]) => x));
  const top = Math.min(...boxes.map(([, y]) => y));
  const right = Math.max(...boxes.map(([x, , width]) => x + width));
  const bottom = Math.max(...boxes.map(([, y, , height]) => y + height));
  const inside = cells.map(cell =>
    'at' in cell && cell.at ? { ...cell, at: [cell.at[0] - left, cell.at[1] - top] as const } : cell,
  );
  return at('', grove, [left, top, right - left, bottom - top], undefined, inside);
};

const person = (name: string, role: string): string => `<b>${name}</b><br><font style="font-size: 11px">${role}</font>`;
const list = (title: string, items: string[]): string =>
  `<b style="font-size: 16px">${title}</b><ul>${items.map(item => `<li>${item}</li>`).join('')}</ul>`;

export const business: Template[] = [
  {
    id: 'org-chart',
    section: 'business',
    title: 'templateOrgChart',
    tags: 'organization;org;chart;company;team;structure;оргструктура;структура;компания;отделы',
    isLandscape: true,
    draw: t => {
      const node = (value: string, color: string, x: number, y: number, name: string): CellTemplate =>
        at(value, box + color + treeNode, [x, y, 160, 60], name);
      return [
        at(t('Структура компании', 'Company structure'), heading, [40, 30, 400, 40]),
        tree([
          node(person(t('Анна Крылова', 'Anna Carter'), t('Директор', 'Director')), colors.violet, 490, 90, 'ceo'),
          node(person(t('Олег Зимин', 'Oliver Moss'), t('Продажи', 'Sales')), colors.blue, 130, 190, 'sales'),
          node(person(t('Ирина Лебедева', 'Irene Lane'), t('Разработка', 'Development')), colors.blue, 490, 190, 'dev'),
          node(person(t('Пётр Орлов', 'Peter Stone'), t('Финансы', 'Finance')), colors.blue, 850, 190, 'finance'),
          node(t('Новые клиенты', 'New customers'), colors.white, 40, 290, 'new'),
          node(t('Поддержка', 'Support'), colors.white, 220, 290, 'support'),
          node(t('Продукт', 'Product'), colors.white, 400, 290, 'product'),
          node(t('Качество', 'Quality'), colors.white, 580, 290, 'quality'),
          node(t('Бухгалтерия', 'Accounting'), colors.white, 760, 290, 'accounting'),
          node(t('Закупки', 'Purchasing'), colors.white, 940, 290, 'purchasing'),
          ...['sales', 'dev', 'finance'].map(to => link('ceo', to, '', treeEdge)),
          ...['new', 'support'].map(to => link('sales', to, '', treeEdge)),
          ...['product', 'quality'].map(to => link('dev', to, '', treeEdge)),
          ...['accounting', 'purchasing'].map(to => link('finance', to, '', treeEdge)),
        ]),
      ];
    },
  },
  {
    id: 'mind-map',
    section: 'business',
    title: 'templateMindMap',
    tags: 'mind;map;mindmap;ideas;brainstorm;интеллект-карта;карта;идеи;мысли',
    isLandscape: true,
    draw: t => {
      const [blue, green, red, violet] = ['#3b6fb5', '#3c8a5a', '#c4513f', '#7457b8'];
      const topic = (value: string, fill: string, line: string, x: number, y: number, name: string): CellTemplate =>
        at(
          value,
          `${plain}rounded=1;arcSize=50;fontStyle=1;autosize=1;${fill}${mindNode(line)}`,
          [x, y, 130, 36],
          name,
        );
      const idea = (value: string, color: string, x: number, y: number): CellTemplate =>
        at(value, twig(color), [x, y, 140, 28], value);
      const branches = (parent: string, color: string, values: string[], x: number, y: number): CellTemplate[] =>
        values.flatMap((value, i) => [idea(value, color, x, y + i * 44), link(parent, value, '', mindEdge(color))]);
      return [
        tree([
          at(
            t('Запуск сайта', 'Website launch'),
            `ellipse;${plain}fontSize=16;fontStyle=1;${colors.yellow}${mindNode('#b9851a')}`,
            [470, 270, 190, 80],
            'center',
          ),
          topic(t('Содержание', 'Content'), colors.blue, blue, 760, 140, 'content'),
          topic(t('Продвижение', 'Promotion'), colors.green, green, 760, 430, 'promotion'),
          topic(t('Команда', 'Team'), colors.violet, violet, 240, 140, 'team'),
          topic(t('Риски', 'Risks'), colors.red, red, 240, 430, 'risks'),
          link('center', 'content', '', mindEdge(blue)),
          link('center', 'promotion', '', mindEdge(green)),
          link('center', 'team', '', mindEdge(violet)),
          link('center', 'risks', '', mindEdge(red)),
          ...branches(
            'content',
            blue,
            [t('Статьи', 'Articles'), t('Фотографии', 'Photos'), t('Цены', 'Prices')],
            960,
            96,
          ),
          ...branches('promotion', green, [t('Рассылка', 'Newsletter'), t('Соцсети', 'Social media')], 960, 408),
          ...branches('team', violet, [t('Дизайнер', 'Designer'), t('Редактор', 'Editor')], 30, 118),
          ...branches('risks', red, [t('Сроки', 'Deadlines'), t('Бюджет', 'Budget')], 30, 408),
        ]),
      ];
    },
  },
  {
    id: 'kanban',
    section: 'business',
    title: 'templateKanban',
    tags: 'kanban;board;tasks;agile;table;канбан;доска;задачи;таблица',
    isLandscape: true,
    draw: t => {
      // Cards whose lines would be hidden grow, and those below make room.
      const card = `${box}align=left;verticalAlign=top;spacing=10;overflow=hidden;${colors.white}`;
      const column = (title: string, color: string, x: number, cards: string[]): CellTemplate =>
        at(
          title,
          'swimlane;fontStyle=1;fontSize=14;startSize=40;horizontal=1;childLayout=stackLayout;horizontalStack=0;' +
            'resizeParent=0;resizeLast=0;collapsible=0;stackSpacing=10;stackBorder=12;rounded=1;absoluteArcSize=1;' +
            `arcSize=14;html=1;whiteSpace=wrap;swimlaneFillColor=#f8f9fa;${color}`,
          [x, 100, 240, 420],
          undefined,
          cards.map((value, i) => at(value, card, [12, 52 + i * 80, 216, 70])),
        );
      return [
        at(t('Доска задач', 'Task board'), heading, [50, 40, 400, 40]),
        column(t('Нужно сделать', 'To do'), colors.grey, 50, [
          t('Обновить список цен', 'Update the price list'),
          t('Подготовить отчёт за квартал', 'Prepare the quarterly report'),
          t('Выбрать площадку для встречи', 'Choose a place for the meeting'),
        ]),
        column(t('В работе', 'In progress'), colors.blue, 310, [
          t('Новая главная страница', 'New home page'),
          t('Обучение сотрудников', 'Staff training'),
        ]),
        column(t('На проверке', 'In review'), colors.yellow, 570, [t('Договор с поставщиком', 'Supplier contract')]),
        column(t('Готово', 'Done'), colors.green, 830, [
          t('Опрос клиентов', 'Customer survey'),
          t('План на месяц', 'Plan for the month'),
        ]),
      ];
    },
  },
  {
    id: 'swot',
    section: 'business',
    title: 'templateSwot',
    tags: 'swot;analysis;strategy;strengths;анализ;стратегия;сильные;слабые',
    isLandscape: true,
    draw: t => {
      const area = `${box}align=left;verticalAlign=top;spacing=16;fontSize=13;`;
      return [
        at(t('SWOT-анализ', 'SWOT analysis'), heading, [60, 40, 400, 40]),
        at(
          list(t('Сильные стороны', 'Strengths'), [
            t('Опытная команда', 'An experienced team'),
            t('Постоянные клиенты', 'Loyal customers'),
          ]),
          area + colors.green,
          [60, 100, 420, 220],
        ),
        at(
          list(t('Слабые стороны', 'Weaknesses'), [
            t('Мало известны в регионах', 'Little known outside the city'),
            t('Долгая доставка', 'Slow delivery'),
          ]),
          area + colors.red,
          [500, 100, 420, 220],
        ),
        at(
          list(t('Возможности', 'Opportunities'), [
            t('Рост спроса в интернете', 'Growing online demand'),
            t('Новые партнёры', 'New partners'),
          ]),
          area + colors.blue,
          [60, 340, 420, 220],
        ),
        at(
          list(t('Угрозы', 'Threats'), [
            t('Новые конкуренты', 'New competitors'),
            t('Рост цен на материалы', 'Rising cost of materials'),
          ]),
          area + colors.yellow,
          [500, 340, 420, 220],
        ),
      ];
    },
  },
  {
    id: 'roadmap',
    section: 'business',
    title: 'templateRoadmap',
    tags: 'roadmap;timeline;plan;gantt;project;план;проект;сроки;график;этапы',
    isLandscape: true,
    draw: t => {
      const quarter = (number: number): CellTemplate =>
        at(t(`${number} квартал`, `Q${number}`), `${plain}fontStyle=1;${colors.grey}`, [
          200 + (number - 1) * 210,
          100,
          210,
          40,
        ]);
      const column = (i: number): CellTemplate =>
        at('', `${plain}fillColor=none;strokeColor=#ced4da;connectable=0;`, [200 + i * 210, 140, 210, 330]);
      const row = (value: string, y: number): CellTemplate =>
        at(value, `${caption}align=right;fontStyle=1;`, [50, y, 135, 40]);
      const bar = (value: string, color: string, x: number, y: number, width: number): CellTemplate =>
        at(value, box + color, [x, y, width, 40]);
      return [
        at(t('План проекта', 'Project roadmap'), heading, [50, 40, 400, 40]),
        ...[0, 1, 2, 3].map(column),
        ...[1, 2, 3, 4].map(quarter),
        row(t('Исследование', 'Research'), 165),
        row(t('Дизайн', 'Design'), 225),
        row(t('Разработка', 'Development'), 285),
        row(t('Продвижение', 'Marketing'), 345),
        row(t('Вехи', 'Milestones'), 405),
        bar(t('Интервью', 'Interviews'), colors.violet, 215, 165, 160),
        bar(t('Макеты', 'Mock-ups'), colors.blue, 330, 225, 200),
        bar(t('Первая версия', 'First version'), colors.green, 480, 285, 260),
        bar(t('Доработки', 'Improvements'), colors.green, 760, 285, 260),
        bar(t('Подготовка запуска', 'Launch campaign'), colors.yellow, 640, 345, 250),
        at('', `rhombus;${plain}${colors.red}`, [600, 407, 36, 36]),
        at(t('Бета', 'Beta'), `${caption}align=left;`, [644, 405, 80, 40]),
        at('', `rhombus;${plain}${colors.red}`, [900, 407, 36, 36]),
        at(t('Запуск', 'Launch'), `${caption}align=left;`, [944, 405, 80, 40]),
      ];
    },
  },
];
