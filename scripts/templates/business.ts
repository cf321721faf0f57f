/*
 * Defines ready-made business diagrams: two trees, a board, a four-field analysis and a timeline.
 * Each `draw` receives `t`, which is given a Russian and an English wording, and returns cells
 * with fixed coordinates. The small helpers inside a `draw` work out positions and styles for
 * repeated cells. The two trees also pass through `tree`, which moves their cells into a
 * container; there the ids given to nodes must match those used in `link`.
 */
import type { CellTemplate, VertexTemplate } from '../../src/editor/sidebar/paletteTypes';
import {
  at,
  blue,
  caption,
  colors,
  getScheme,
  grey,
  heading,
  link,
  paper,
  plain,
  rounded,
  type Template,
  toStyle,
} from './template';

/** Nodes can be folded and take their branches along. New branches look like those that are there. */
const withNewEdges = (style: Record<string, string | number>): string =>
  `treeFolding=1;treeMoving=1;newEdgeStyle=${JSON.stringify(style)};`;

/**
 * Serves twice: for the lines of the chart and, through `withNewEdges`, for branches that are
 * added later. Changing it here keeps the two alike.
 */
const orgLine = { edgeStyle: 'elbowEdgeStyle', elbow: 'vertical', startArrow: 'none', endArrow: 'none' };
/**
 * Returned as an object because it is needed in two forms: as JSON inside a node's style for later
 * branches, and through `toStyle` for the branches drawn from the start.
 */
const mindLine = (color: string): Record<string, string | number> => ({
  ...{ edgeStyle: 'entityRelationEdgeStyle', segment: 30, curved: 1, startArrow: 'none', endArrow: 'none' },
  ...{ strokeWidth: 2, strokeColor: color },
});
const mindNode = (color: string): string => withNewEdges(mindLine(color));
/**
 * A text with nothing but a line below it: of the four sides only the bottom is drawn. The
 * connection points are the two ends of that line, and `routingCenterY=0.5` moves the routing
 * centre down to it, so a branch runs on into the line instead of meeting the text.
 */
const twig = (color: string): string =>
  'whiteSpace=wrap;html=1;shape=partialRectangle;top=0;left=0;bottom=1;right=0;points=[[0,1],[1,1]];fillColor=none;' +
  `align=center;verticalAlign=bottom;routingCenterY=0.5;snapToPoint=1;strokeWidth=2;autosize=1;` +
  `strokeColor=${color};${mindNode(color)}`;

/**
 * Without fill, stroke and pointer events the container can't be seen, and clicks on its empty
 * area go through. `recursiveResize=0` keeps the nodes at their size when the container is
 * resized.
 */
const grove =
  'fillColor=none;strokeColor=none;pointerEvents=0;container=1;containerType=tree;collapsible=0;recursiveResize=0;';
/** Puts nodes and their edges into an invisible container, in which the keys Tab and Enter add further ones. */
const tree = (cells: CellTemplate[]): VertexTemplate => {
  // Collects x, y, width and height of the nodes. Edges have no `at` and are left out. At least
  // one node is needed: the minimum of an empty list is `Infinity`, which would spoil the bounds.
  const boxes = cells.flatMap(cell => ('at' in cell && cell.at ? [[...cell.at, ...cell.size]] : []));
  const left = Math.min(...boxes.map(([x]) => x));
  const top = Math.min(...boxes.map(([, y]) => y));
  // The far edges need the sizes as well as the positions. In the mind map nodes span x from 40 to
  // 940 and y from 40 to 308, so the container is placed at 40, 40 and is 900 by 268.
  const right = Math.max(...boxes.map(([x, , width]) => x + width));
  const bottom = Math.max(...boxes.map(([, y, , height]) => y + height));
  // Positions of children count from the corner of their container, so its own position is
  // subtracted: the centre of the mind map moves from 410, 157 to 370, 117 and stays where it was
  // on the page. Nodes are copied rather than changed, and edges pass through as they are.
  const inside = cells.map(cell =>
    'at' in cell && cell.at ? { ...cell, at: [cell.at[0] - left, cell.at[1] - top] as const } : cell,
  );
  return at('', grove, [left, top, right - left, bottom - top], undefined, inside);
};

/**
 * `look` is appended to the CSS after the font size, so it has to begin with a semicolon. The
 * result is HTML and needs a cell style that shows it as such.
 */
const withDetail = (text: string, detail: string, look = ''): string =>
  `${text}<br><font style="font-size: 11px${look}">${detail}</font>`;
/**
 * The margin and padding are set in the markup so that the bullets line up closely under the title
 * instead of taking a browser's wide default indent.
 */
const list = (title: string, items: string[]): string =>
  `<b style="font-size: 16px">${title}</b>` +
  `<ul style="margin: 10px 0 0; padding-left: 18px; line-height: 1.6">${items.map(item => `<li>${item}</li>`).join('')}</ul>`;

export const business: Template[] = [
  {
    id: 'org-chart',
    section: 'business',
    title: 'templateOrgChart',
    tags: 'organization;org;chart;company;team;structure;оргструктура;структура;компания;отделы',
    isLandscape: true,
    shapes: { fillColor: 'default', strokeColor: blue, ...rounded },
    lines: { ...orgLine, strokeColor: grey },
    draw: t => {
      const node = withNewEdges(orgLine);
      // The name of a team is also its id, by which `link` finds it. Names must therefore differ
      // within the chart, in both languages.
      const team = (value: string, x: number): CellTemplate => at(value, plain + node, [x, 320, 120, 50], value);
      // `id` has to be one of the keys of `teams`, because the lines to and from a head are made
      // from those keys.
      const head = (name: string, role: string, x: number, id: string): CellTemplate =>
        at(withDetail(`<b>${name}</b>`, role), plain + colors.blue + node, [x, 210, 170, 60], id);
      // The order of the keys must follow the heads from left to right, and each needs exactly two
      // teams: positions come from the index in the flattened list. Index 3 gives 40 + 290 + 130 =
      // 460, the second team of the second head. Its pair spans 330 to 580, with the middle at
      // 455, just below the middle of that head. A third team anywhere would shift those that
      // follow.
      const teams = {
        sales: [t('Отдел продаж', 'Sales'), t('Маркетинг', 'Marketing')],
        technology: [t('Разработка', 'Development'), t('Тестирование', 'Testing')],
        finance: [t('Бухгалтерия', 'Accounting'), t('Закупки', 'Purchasing')],
      };
      return [
        at(t('Структура компании', 'Company structure'), heading, [40, 40, 400, 30]),
        tree([
          at(
            withDetail(`<b>${t('Анна Крылова', 'Anna Carter')}</b>`, t('Генеральный директор', 'Chief executive')),
            `${plain}fillColor=${blue};strokeColor=${blue};fontColor=#ffffff;${node}`,
            [370, 100, 170, 60],
            'ceo',
          ),
          head(t('Олег Зимин', 'Oliver Moss'), t('Коммерческий директор', 'Head of sales'), 80, 'sales'),
          head(t('Ирина Лебедева', 'Irene Lane'), t('Технический директор', 'Head of technology'), 370, 'technology'),
          head(t('Пётр Орлов', 'Peter Stone'), t('Финансовый директор', 'Head of finance'), 660, 'finance'),
          ...Object.values(teams)
            .flat()
            .map((name, i) => team(name, 40 + Math.floor(i / 2) * 290 + (i % 2) * 130)),
          ...Object.entries(teams).flatMap(([id, names]) => [link('ceo', id), ...names.map(name => link(id, name))]),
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
    lines: { curved: '1', endArrow: 'none', strokeWidth: '2', strokeColor: grey },
    draw: t => {
      // One topic with its ideas, on either side of the centre. The sides mirror each other: 70
      // lies between centre and topic, 60 between topic and ideas. Titles and ideas double as ids,
      // so no wording may occur twice in the map.
      const branch = (
        scheme: keyof typeof colors,
        title: string,
        ideas: string[],
        isRight: boolean,
        y: number,
      ): CellTemplate[] => {
        const { strokeColor } = getScheme(scheme);
        const line = toStyle(mindLine(strokeColor));
        // The node carries the line style of its own branch, so ideas added to it later get the
        // same colour.
        const topic = `${plain}fontStyle=1;autosize=1;${colors[scheme]}${mindNode(strokeColor)}`;
        // The topic is level with the middle one of three ideas: its centre is at y + 44 + 18 = y
        // + 62, and the line below the second idea at y + 36 + 26 = y + 62. With another number of
        // ideas the offset 44 has to change.
        return [
          at(title, topic, [isRight ? 640 : 220, y + 44, 120, 36], title),
          link('center', title, '', line),
          ...ideas.flatMap((idea, i) => [
            at(idea, twig(strokeColor), [isRight ? 820 : 40, y + i * 36, 120, 26], idea),
            link(title, idea, '', line),
          ]),
        ];
      };
      // Branches start at y = 40 and 210, so their topics are centred at 102 and 272. Halfway is
      // 187, the middle of the central node at 157 + 30.
      return [
        tree([
          at(
            t('Запуск сайта', 'Website launch'),
            `${plain}fontSize=16;fontStyle=1;fillColor=${grey};strokeColor=${grey};fontColor=#ffffff;${mindNode(grey)}`,
            [410, 157, 160, 60],
            'center',
          ),
          ...branch(
            'blue',
            t('Содержание', 'Content'),
            [t('Статьи', 'Articles'), t('Фотографии', 'Photos'), t('Цены', 'Prices')],
            true,
            40,
          ),
          ...branch(
            'green',
            t('Продвижение', 'Promotion'),
            [t('Рассылка', 'Newsletter'), t('Соцсети', 'Social media'), t('Реклама', 'Advertising')],
            true,
            210,
          ),
          ...branch(
            'purple',
            t('Команда', 'Team'),
            [t('Дизайнер', 'Designer'), t('Редактор', 'Editor'), t('Разработчик', 'Developer')],
            false,
            40,
          ),
          ...branch(
            'red',
            t('Риски', 'Risks'),
            [t('Сроки', 'Deadlines'), t('Бюджет', 'Budget'), t('Подрядчики', 'Suppliers')],
            false,
            210,
          ),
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
    shapes: { ...paper, ...rounded, align: 'left', verticalAlign: 'top', spacing: '8' },
    draw: t => {
      // Cards whose lines would be hidden grow, and those below make room.
      const card = `${plain}overflow=hidden;`;
      // The card positions repeat what the stack layout in the style works out, so nothing jumps
      // when it runs. The first card is at 40 for the title plus 12 for the border; each next one
      // is 56 + 10 = 66 lower; the width is 200 less two borders, 176. A change to `startSize`,
      // `stackBorder` or `stackSpacing` has to be made in these numbers too.
      const column = (title: string, color: string, x: number, cards: [task: string, detail: string][]): CellTemplate =>
        at(
          title,
          'swimlane;fontStyle=1;fontSize=14;startSize=40;horizontal=1;childLayout=stackLayout;horizontalStack=0;' +
            'resizeParent=0;resizeLast=0;collapsible=0;stackSpacing=10;stackBorder=12;html=1;whiteSpace=wrap;' +
            `align=center;verticalAlign=middle;swimlaneFillColor=#f8f9fa;${color}`,
          [x, 90, 200, 300],
          undefined,
          cards.map(([task, detail], i) =>
            at(withDetail(task, detail, `; color: ${grey}`), card, [12, 52 + i * 66, 176, 56]),
          ),
        );
      // Columns are 200 wide and start 220 apart, which leaves gaps of 20. Their cards are
      // children and move along with them.
      return [
        at(t('Задачи отдела', 'Tasks of the team'), heading, [40, 40, 400, 30]),
        column(t('Нужно сделать', 'To do'), colors.grey, 40, [
          [t('Обновить прайс-лист', 'Update the price list'), t('Анна, до 12 июня', 'Anna, by 12 June')],
          [t('Подготовить отчёт', 'Prepare the report'), t('Олег, до 15 июня', 'Oliver, by 15 June')],
          [t('Выбрать подрядчика', 'Choose a contractor'), t('Ирина, до 20 июня', 'Irene, by 20 June')],
        ]),
        column(t('В работе', 'In progress'), colors.blue, 260, [
          [t('Новая главная страница', 'New home page'), t('Пётр, до 8 июня', 'Peter, by 8 June')],
          [t('Обучение новичков', 'Training of newcomers'), t('Анна, до 10 июня', 'Anna, by 10 June')],
        ]),
        column(t('На проверке', 'In review'), colors.yellow, 480, [
          [t('Договор с поставщиком', 'Supplier contract'), t('Олег, до 5 июня', 'Oliver, by 5 June')],
        ]),
        column(t('Готово', 'Done'), colors.green, 700, [
          [t('Опрос клиентов', 'Customer survey'), t('Ирина', 'Irene')],
          [t('План на квартал', 'Plan for the quarter'), t('Пётр', 'Peter')],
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
    shapes: { ...paper, ...rounded },
    draw: t => {
      // Fields measure 390 by 170. With x at 40 or 450 and y at 90 or 280 the gap is 20 in both
      // directions; a new size needs new positions in the calls below.
      const area = (color: string, x: number, y: number, title: string, items: string[]): CellTemplate =>
        at(list(title, items), `${plain}align=left;verticalAlign=top;spacing=16;fontSize=13;${color}`, [
          x,
          y,
          390,
          170,
        ]);
      return [
        at(t('SWOT-анализ', 'SWOT analysis'), heading, [40, 40, 400, 30]),
        area(colors.green, 40, 90, t('Сильные стороны', 'Strengths'), [
          t('Опытная команда', 'An experienced team'),
          t('Постоянные клиенты', 'Loyal customers'),
          t('Собственное производство', 'Production of our own'),
        ]),
        area(colors.yellow, 450, 90, t('Слабые стороны', 'Weaknesses'), [
          t('Низкая известность в регионах', 'Little known outside the city'),
          t('Долгая доставка', 'Slow delivery'),
          t('Зависимость от одного поставщика', 'Dependence on one supplier'),
        ]),
        area(colors.blue, 40, 280, t('Возможности', 'Opportunities'), [
          t('Рост онлайн-продаж', 'Growing online sales'),
          t('Выход на новые рынки', 'New markets'),
          t('Партнёрские программы', 'Partner programmes'),
        ]),
        area(colors.red, 450, 280, t('Угрозы', 'Threats'), [
          t('Новые конкуренты', 'New competitors'),
          t('Рост цен на сырьё', 'Rising cost of materials'),
          t('Изменения в законодательстве', 'Changes of the law'),
        ]),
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
      // The corner of the grid and the width of one quarter. Bars, milestones and the legend count
      // from `left`, so they move along with the grid.
      const [left, top, quarter] = [160, 90, 170];
      // The top of a row: 40 for the header and 10 of space, then 50 for each row. Row 4 starts at
      // 340 and ends at 376, inside the grid, which ends at 390.
      const rowAt = (row: number): number => top + 50 + row * 50;
      const sharp = `${plain}rounded=0;`;
      // The first three columns leave out their right side, because the next column draws a line
      // in the same place; two half-transparent lines on top of each other would look darker. Only
      // the last one is closed.
      const columns = ['I', 'II', 'III', 'IV'].flatMap((number, i) => [
        at(
          '',
          `${sharp}${i < 3 ? 'shape=partialRectangle;right=0;' : ''}fillColor=none;strokeColor=${grey};strokeOpacity=50;connectable=0;`,
          [left + i * quarter, top, quarter, 300],
        ),
        at(t(`${number} квартал`, `Q${i + 1}`), `${sharp}fontStyle=1;${colors.grey}`, [
          left + i * quarter,
          top,
          quarter,
          40,
        ]),
      ]);
      // The label ends at 155, just before the grid at 160.
      const row = (value: string, i: number): CellTemplate =>
        at(value, `${caption}align=left;fontStyle=1;`, [40, rowAt(i), 115, 36]);
      // `x` is the distance from the start of the first quarter, at 170 per quarter. A bar at 200
      // with a width of 200 begins in the second quarter and ends at 400, in the third.
      const bar = (value: string, color: string, i: number, x: number, width: number): CellTemplate =>
        at(value, plain + color, [left + x, rowAt(i), width, 36]);
      // `x` is the left corner of the diamond, so its middle is 13 further: 387 marks 400, where
      // the bar of the first version ends. The 5 centres a height of 26 in a row of 36, and the
      // text starts 6 after the diamond.
      const milestone = (value: string, x: number): CellTemplate[] => [
        at('', `rhombus;rounded=0;${plain}${colors.red}`, [left + x, rowAt(4) + 5, 26, 26]),
        at(value, `${caption}align=left;`, [left + x + 32, rowAt(4), 85, 36]),
      ];
      // The order matters twice: the legend takes its offsets by index, and the colours are later
      // unpacked by position as done, active and coming.
      const states = [
        [t('Готово', 'Done'), colors.green],
        [t('В работе', 'In progress'), colors.blue],
        [t('Впереди', 'To come'), colors.grey],
      ] as const;
      // The uneven offsets leave room for texts of different length, so a further state needs an
      // offset of its own. Square and text share the middle line y = 55: 49 + 6 and 40 + 15.
      const legend = states.flatMap(([value, color], i) => [
        at('', `${plain}rounded=0;${color}`, [left + 440 + [0, 75, 165][i], 49, 12, 12]),
        at(value, `${caption}align=left;`, [left + 456 + [0, 75, 165][i], 40, 64, 30]),
      ]);
      const [done, active, coming] = states.map(([, color]) => color);
      // The grid comes before the bars and milestones, because later cells lie on top.
      return [
        at(t('План проекта', 'Project roadmap'), heading, [40, 40, 300, 30]),
        ...legend,
        ...columns,
        row(t('Исследование', 'Research'), 0),
        row(t('Дизайн', 'Design'), 1),
        row(t('Разработка', 'Development'), 2),
        row(t('Продвижение', 'Marketing'), 3),
        row(t('Вехи', 'Milestones'), 4),
        bar(t('Интервью', 'Interviews'), done, 0, 10, 130),
        bar(t('Макеты', 'Mock-ups'), done, 1, 100, 150),
        bar(t('Первая версия', 'First version'), active, 2, 200, 200),
        bar(t('Доработки', 'Improvements'), coming, 2, 420, 190),
        bar(t('Подготовка запуска', 'Launch campaign'), coming, 3, 350, 190),
        ...milestone(t('Бета-версия', 'Beta'), 387),
        ...milestone(t('Запуск', 'Launch'), 557),
      ];
    },
  },
];
