/*
 * Describes three process diagrams as data: a simple flowchart, a swimlane diagram and a decision
 * tree. Calling draw with a translator t gives a flat list of shapes followed by the links between
 * them. Links find their shapes by the short names given to at, so a name must be unique within
 * its template and spelled alike in both places. The names are not translated, which lets the same
 * links serve the Russian and the English drawing. Styles are strings of key=value pieces joined
 * end to end, so each piece must close with a semicolon.
 */
import { at, colors, ends, heading, link, plain, type Template } from './template';

const terminator = `rounded=1;arcSize=50;${plain}${colors.green}`;
const decision = `rhombus;${plain}`;

/**
 * The order here carries over to the index of templates. An id finds its template and names its
 * files, so it must be unique across the lists of the other modules too. Tags hold Russian and
 * English words together because one index serves both languages.
 */
export const flowcharts: Template[] = [
  {
    id: 'flowchart',
    section: 'flowcharts',
    title: 'templateFlowchart',
    tags: 'flowchart;flow;chart;process;блок-схема;схема;процесс;алгоритм',
    // Both columns share their row centres, which keeps the links across them level: the decision
    // is centred at 180 + 45 = 225, and so is the supplier box at 200 + 25.
    draw: t => [
      at(t('Обработка заказа', 'Order processing'), heading, [200, 40, 420, 30]),
      at(t('Заказ получен', 'Order received'), terminator, [200, 100, 160, 40], 'start'),
      at(t('Товар есть<br>на складе?', 'In stock?'), decision, [200, 180, 160, 90], 'stock'),
      at(t('Собрать заказ', 'Pack the order'), plain, [200, 310, 160, 50], 'pack'),
      at(t('Отправить покупателю', 'Ship to the customer'), plain, [200, 400, 160, 50], 'ship'),
      at(t('Заказ выполнен', 'Order complete'), terminator, [200, 490, 160, 40], 'end'),
      at(t('Заказать у поставщика', 'Order from the supplier'), plain + colors.yellow, [460, 200, 160, 50], 'order'),
      at(t('Дождаться поставки', 'Wait for the delivery'), plain + colors.yellow, [460, 310, 160, 50], 'wait'),
      link('start', 'stock'),
      link('stock', 'pack', t('Да', 'Yes')),
      link('stock', 'order', t('Нет', 'No')),
      link('order', 'wait'),
      link('wait', 'pack'),
      link('pack', 'ship'),
      link('ship', 'end'),
    ],
  },
  {
    id: 'swimlanes',
    section: 'flowcharts',
    title: 'templateSwimlanes',
    tags: 'swimlane;lanes;process;flow;roles;дорожки;процесс;роли;согласование',
    isLandscape: true,
    // Children passed to at are placed relative to their parent, unlike those of frame and group.
    // The pool is 426 high: a 36 title plus three lanes of 130, so a new lane means changing the
    // pool's height and the offsets 36, 166, 296.
    draw: t => {
      const event = `ellipse;aspect=fixed;${plain}${colors.green}`;
      // Paler than the lines of the process
      const container = 'swimlane;html=1;whiteSpace=wrap;fontStyle=1;rounded=0;strokeOpacity=50;';
      // With horizontal=0 the title runs along the left edge and takes 32 there, so the contents
      // of a lane must begin to the right of that.
      const lane = `${container}startSize=32;horizontal=0;fillColor=none;strokeColor=inherit;`;
      // Not on the lines between the lanes
      const atDecision = [-0.5, 0] as const;
      return [
        at(
          t('Согласование отпуска', 'Vacation approval'),
          `${container}childLayout=stackLayout;resizeParent=1;resizeParentMax=0;horizontal=1;startSize=36;` +
            `horizontalStack=0;fontSize=14;${colors.grey}`,
          [40, 40, 800, 426],
          undefined,
          [
            at(t('Сотрудник', 'Employee'), lane, [0, 36, 800, 130], undefined, [
              at('', event, [57, 50, 30, 30], 'start'),
              at(t('Написать заявление', 'Write a request'), plain, [122, 40, 150, 50], 'fill'),
              at(t('Изменить даты', 'Change the dates'), plain, [322, 40, 150, 50], 'change'),
              at(t('Подписать приказ', 'Sign the order'), plain, [522, 40, 150, 50], 'answer'),
              at('', `${event}strokeWidth=3;`, [722, 50, 30, 30], 'end'),
            ]),
            at(t('Руководитель', 'Manager'), lane, [0, 166, 800, 130], undefined, [
              at(t('Рассмотреть заявление', 'Review the request'), plain, [122, 40, 150, 50], 'review'),
              at(t('Согласовано?', 'Approved?'), decision, [322, 25, 150, 80], 'approved'),
            ]),
            at(t('Отдел кадров', 'HR'), lane, [0, 296, 800, 130], undefined, [
              at(t('Подготовить приказ', 'Prepare the order'), plain, [322, 40, 150, 50], 'order'),
              at(t('Рассчитать отпускные', 'Work out the pay'), plain, [522, 40, 150, 50], 'pay'),
            ]),
          ],
        ),
        link('start', 'fill'),
        link('fill', 'review'),
        link('review', 'approved'),
        { ...link('approved', 'change', t('Нет', 'No')), labelAt: atDecision },
        link('change', 'fill'),
        { ...link('approved', 'order', t('Да', 'Yes')), labelAt: atDecision },
        link('order', 'pay'),
        link('pay', 'answer'),
        link('answer', 'end'),
      ];
    },
  },
  {
    id: 'decision-tree',
    section: 'flowcharts',
    title: 'templateDecisionTree',
    tags: 'decision;tree;choice;решение;решения;дерево;выбор',
    isLandscape: true,
    // A question stands halfway between its two answers: the centres 130 and 400 give 265 for the
    // first one, 310 and 490 give 400 for the next. Moving a leaf therefore shifts the questions
    // before it.
    draw: t => {
      const result = plain + colors.green;
      // Leaves at the middle of the right side and enters at the middle of the left, so the tree
      // grows rightwards; the columns are 220 apart.
      const branch = ends([1, 0.5], [0, 0.5]);
      const [yes, no] = [t('Да', 'Yes'), t('Нет', 'No')];
      return [
        at(t('Как ответить на обращение', 'How to answer a request'), heading, [40, 40, 500, 30]),
        at(
          t('Ответ есть<br>в базе знаний?', 'Is the answer in the knowledge base?'),
          plain,
          [40, 235, 150, 60],
          'known',
        ),
        at(t('Отправить ссылку', 'Send a link'), result, [260, 100, 150, 60], 'article'),
        at(t('Нужен специалист?', 'Is an expert needed?'), plain, [260, 370, 150, 60], 'expert'),
        at(t('Это срочно?', 'Is it urgent?'), plain, [480, 280, 150, 60], 'urgent'),
        at(t('Ответить сразу', 'Answer at once'), result, [480, 460, 150, 60], 'self'),
        at(t('Позвонить дежурному', 'Call the expert on duty'), plain + colors.red, [700, 220, 150, 60], 'call'),
        at(t('Создать задачу', 'Create a task'), result, [700, 340, 150, 60], 'task'),
        link('known', 'article', yes, branch),
        link('known', 'expert', no, branch),
        link('expert', 'urgent', yes, branch),
        link('expert', 'self', no, branch),
        link('urgent', 'call', yes, branch),
        link('urgent', 'task', no, branch),
      ];
    },
  },
];
