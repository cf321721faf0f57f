import { arrow, at, box, colors, ends, heading, link, plain, type Template } from './template';

const terminator = `rounded=1;arcSize=50;${plain}${colors.green}`;
const decision = `rhombus;${plain}${colors.yellow}`;
const lane = 'swimlane;startSize=32;horizontal=0;html=1;whiteSpace=wrap;fontStyle=1;';

export const flowcharts: Template[] = [
  {
    id: 'flowchart',
    section: 'flowcharts',
    title: 'templateFlowchart',
    tags: 'flowchart;flow;chart;process;блок-схема;схема;процесс;алгоритм',
    draw: t => [
      at(t('Обработка заказа', 'Order processing'), heading, [80, 40, 400, 40]),
      at(t('Заказ получен', 'Order received'), terminator, [180, 110, 180, 44], 'start'),
      at(t('Товар есть<br>на складе?', 'In stock?'), decision, [180, 200, 180, 100], 'stock'),
      at(t('Заказать у поставщика', 'Order from supplier'), box + colors.blue, [470, 220, 180, 60], 'order'),
      at(t('Дождаться поставки', 'Wait for delivery'), box + colors.blue, [470, 350, 180, 60], 'wait'),
      at(t('Собрать заказ', 'Pack the order'), box + colors.blue, [180, 350, 180, 60], 'pack'),
      at(t('Принять оплату', 'Take payment'), box + colors.blue, [180, 460, 180, 60], 'pay'),
      at(t('Отправить покупателю', 'Ship to customer'), box + colors.blue, [180, 570, 180, 60], 'ship'),
      at(t('Накладная', 'Delivery note'), `shape=document;${plain}${colors.white}`, [470, 565, 180, 70], 'note'),
      at(t('Заказ выполнен', 'Order complete'), terminator, [180, 690, 180, 44], 'end'),
      link('start', 'stock'),
      link('stock', 'pack', t('Да', 'Yes')),
      link('stock', 'order', t('Нет', 'No')),
      link('order', 'wait'),
      link('wait', 'pack'),
      link('pack', 'pay'),
      link('pay', 'ship'),
      link('ship', 'note', '', `${arrow}dashed=1;`),
      link('ship', 'end'),
    ],
  },
  {
    id: 'swimlanes',
    section: 'flowcharts',
    title: 'templateSwimlanes',
    tags: 'swimlane;lanes;process;flow;roles;дорожки;процесс;роли;согласование',
    isLandscape: true,
    draw: t => {
      const task = box + colors.blue;
      const event = `ellipse;aspect=fixed;${plain}`;
      // Not on the lines between the lanes
      const atDecision = [-0.55, 0] as const;
      return [
        at(
          t('Согласование отпуска', 'Vacation approval'),
          'swimlane;childLayout=stackLayout;resizeParent=1;resizeParentMax=0;horizontal=1;startSize=36;horizontalStack=0;' +
            `html=1;fontSize=14;fontStyle=1;${colors.grey}`,
          [60, 60, 860, 486],
          undefined,
          [
            at(t('Сотрудник', 'Employee'), lane + colors.white, [0, 36, 860, 150], undefined, [
              at('', event + colors.green, [60, 58, 34, 34], 'start'),
              at(t('Заполнить заявление', 'Fill in request'), task, [140, 45, 140, 60], 'fill'),
              at(t('Изменить даты', 'Change dates'), task, [360, 45, 140, 60], 'change'),
              at(t('Получить ответ', 'Get the answer'), task, [580, 45, 140, 60], 'answer'),
              at('', `${event}strokeWidth=3;${colors.red}`, [780, 58, 34, 34], 'end'),
            ]),
            at(t('Руководитель', 'Manager'), lane + colors.white, [0, 186, 860, 150], undefined, [
              at(t('Рассмотреть', 'Review'), task, [140, 45, 140, 60], 'review'),
              at(t('Согласовано?', 'Approved?'), decision, [360, 30, 140, 90], 'approved'),
            ]),
            at(t('Отдел кадров', 'Human resources'), lane + colors.white, [0, 336, 860, 150], undefined, [
              at(t('Подготовить приказ', 'Prepare the order'), task, [360, 45, 140, 60], 'order'),
              at(t('Рассчитать выплату', 'Work out the pay'), task, [580, 45, 140, 60], 'pay'),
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
    draw: t => {
      const question = box + colors.yellow;
      const result = box + colors.green;
      const branch = `${arrow}curved=0;${ends([1, 0.5], [0, 0.5])}`;
      const [yes, no] = [t('Да', 'Yes'), t('Нет', 'No')];
      return [
        at(t('Как ответить на обращение', 'How to answer a request'), heading, [60, 40, 500, 40]),
        at(t('Вопрос уже есть в базе знаний?', 'Is it in the knowledge base?'), question, [60, 260, 170, 70], 'known'),
        at(t('Отправить ссылку на статью', 'Send a link to the article'), result, [330, 130, 170, 70], 'article'),
        at(t('Нужен специалист?', 'Is an expert needed?'), question, [330, 390, 170, 70], 'expert'),
        at(t('Это срочно?', 'Is it urgent?'), question, [600, 300, 170, 70], 'urgent'),
        at(t('Ответить самому', 'Answer it yourself'), result, [600, 480, 170, 70], 'self'),
        at(t('Позвонить дежурному', 'Call the expert on duty'), `${box}${colors.red}`, [870, 220, 170, 70], 'call'),
        at(t('Создать задачу', 'Create a task'), result, [870, 380, 170, 70], 'task'),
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
