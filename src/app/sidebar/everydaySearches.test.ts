/*
 * Runs everyday search terms through the sidebar's shape search and expects a shape with a given
 * Russian name among the first results. Entries are functions that don't tell their name, so a
 * wrapper around `addLocalizedShapeName` notes the shown name of each one while the sidebar
 * registers it. The wrapper has to be in place before `beforeAll` opens the sidebar, as entries
 * registered earlier would be missing from `names`. All rows then search in that one sidebar.
 */
import { beforeAll, expect, test } from 'vitest';
import '../start/startParameters';
import '../start/endpoints';
import { wrap } from '../../core/compose';
import { type EntryFunction, Sidebar } from '../../editor/sidebar';
import { getShownTitle } from '../../editor/sidebar/entries';
import { ShapeSearch } from '../../editor/sidebar/ShapeSearch';
import { openSidebar } from '../../editor/sidebar/sidebar.testing';
import '../../palettes/library';
import { shapeTexts, texts } from '../../texts';
import '.';

/** As many as are in view when the search begins. */
const FIRST_RESULTS = 12;

/** What people type, and the name of a shape that they mean by it, after its library where the name isn't enough. */
const searches: Record<string, string> = {
  // Drawing
  прямоугольник: 'Прямоугольник',
  'скругленный прямоугольник': 'Скруглённый прямоугольник',
  круг: 'Круг',
  овал: 'Эллипс',
  ромб: 'Ромб',
  треугольники: 'Треугольник',
  многоугольник: 'Шестиугольник',
  цилиндр: 'Цилиндр',
  звезда: 'Звезда',
  стрелки: 'Стрелка',
  'стрелка вниз': 'Стрелка вниз',
  облачко: 'Облако',
  текст: 'Текст',
  заметки: 'Заметка',
  документы: 'Документ',
  список: 'Список',
  таблица: 'Таблица',
  человечек: 'Действующее лицо',
  условие: 'Решение',
  решения: 'Решение',
  rectangels: 'Прямоугольник',
  decision: 'Решение',
  arrow: 'Стрелка',

  // Software
  'uml класс': 'uml: Класс',
  'uml пакеты': 'uml: Пакет',
  интерфейса: 'Интерфейс',
  актёр: 'Действующее лицо',
  прецедент: 'Вариант использования',
  'варианты использования': 'Вариант использования',
  состояния: 'Состояние',
  'линия жизни': 'Линия жизни',
  компоненты: 'Компонент',
  наследование: 'Обобщение',
  композиция: 'Композиция',
  class: 'Класс',
  actor: 'Действующее лицо',
  'er сущность': 'er: Сущность',
  'связь один ко многим': 'Один ко многим',
  'внешняя сущность': 'Внешняя сущность',
  'хранилище данных': 'Хранилище данных',
  микросервис: 'Микросервис',
  кнопки: 'Кнопка',
  ползунок: 'Ползунок',
  'выпадающий список': 'Раскрывающийся список',
  календаря: 'Календарь',

  // Processes
  'bpmn шлюз': 'bpmn2: Шлюз',
  'bpmn задачи': 'bpmn2: Задача',
  'исключающий шлюз': 'Исключающий шлюз',
  подпроцессы: 'Подпроцесс',
  пул: 'Горизонтальный пул',
  таймер: 'Событие-таймер',
  swimlane: 'Горизонтальный пул',

  // Networks
  сервер: 'Сервер',
  'сервера баз данных': 'Сервер баз данных',
  'веб сервер': 'Веб-сервер',
  'почтовые серверы': 'Почтовый сервер',
  'файловый сервер': 'Файловый сервер',
  server: 'Сервер',
  роутер: 'Маршрутизатор',
  маршрутизаторы: 'Маршрутизатор',
  коммутаторы: 'Коммутатор',
  switch: 'Коммутатор',
  'cisco коммутатор': 'cisco19: Коммутатор L3',
  'cisco маршрутизатор': 'cisco: Маршрутизатор',
  'точки доступа': 'Точка доступа',
  вайфай: 'Беспроводной маршрутизатор',
  файрвол: 'Межсетевой экран',
  брандмауэр: 'Межсетевой экран',
  'межсетевые экраны': 'Межсетевой экран',
  firewall: 'Межсетевой экран',
  интернет: 'Интернет',
  vpn: 'Виртуальная частная сеть',
  'балансировка нагрузки': 'Балансировщик нагрузки',
  'load balancing': 'Балансировщик нагрузки',
  ноутбуки: 'Ноутбук',
  принтер: 'Принтер',
  смартфоны: 'Смартфон',
  планшет: 'Планшет',
  видеокамеры: 'Видеокамера',
  'серверная стойка': 'Стойка',
  ибп: 'ИБП 2U',
  'источник бесперебойного питания': 'ИБП',
  'резервное копирование': 'Сервер резервного копирования',
  бэкап: 'Резервная копия',
  ключ: 'Ключ',
  замки: 'Замок',
  пользователи: 'Пользователь',
  администратор: 'Администратор',
  user: 'Пользователь',

  // Clouds
  'виртуальная машина': 'Виртуальная машина',
  'virtual machines': 'Виртуальная машина',
  vm: 'ВМ',
  гипервизоры: 'Гипервизор',
  hypervisor: 'Гипервизор',
  'снимок диска': 'Снимок',
  снимки: 'Снимок',
  snapshot: 'Снимок',
  секреты: 'Секрет',
  'kubernetes узел': 'kubernetes: Узел',
  'kubernetes под': 'kubernetes: Под',
  'k8s pod': 'kubernetes: Под',
  'aws очередь': 'aws4: Очередь',
  'aws lambda': 'aws4: Lambda',
  'aws база данных': 'aws4: База данных',
  ec2: 'EC2',
  s3: 'S3',
  'azure виртуальная машина': 'azure2: Виртуальная машина',
  'azure sql': 'Azure SQL',
  'база данных': 'База данных',
  бд: 'База данных',
  'очередь сообщений': 'Очередь сообщений',
  очереди: 'Очередь',
  контейнеры: 'Контейнер',
  докер: 'Docker',
  docker: 'Docker',
  redis: 'Redis',
  kafka: 'Apache Kafka',
  postgres: 'PostgreSQL',
  подсети: 'Подсеть',
  'виртуальная сеть': 'Виртуальная сеть',
  мониторинга: 'Мониторинг',
  x: 'X',
  apple: 'Apple',

  // Engineering
  насосы: 'Насос',
  pump: 'Насос',
  теплообменники: 'Теплообменник',
  'heat exchanger': 'Теплообменник',
  клапаны: 'Клапан',
  valve: 'Запорный клапан',
  задвижки: 'Задвижка',
  'шаровый кран': 'Шаровой кран',
  тройники: 'Тройник',
  крестовина: 'Крестовина',
  резервуары: 'Резервуар',
  компрессор: 'Компрессор',
  вентиляторы: 'Вентилятор',
  турбина: 'Турбина',
  расходомер: 'Расходомер',
  манометр: 'Манометр',
  двигатели: 'Двигатель',
  резистор: 'Резистор',
  конденсаторы: 'Конденсатор',
  диод: 'Диод',
  трансформаторы: 'Трансформатор',
  реле: 'Реле',
  выключатель: 'Выключатель',
  рубильник: 'Разъединитель',
  'источник питания': 'Блок питания',
  заземления: 'Заземление',

  // Rooms and signs
  двери: 'Дверь левая',
  окна: 'Окно',
  столы: 'Рабочий стол',
  стул: 'Стул',
  диваны: 'Диван',
  лестницы: 'Лестница',
  светофоры: 'Светофор',
  'traffic light': 'Светофор',
};

let sidebar: Sidebar;
/** The name that users see of each entry, without and with its library. */
const names = new Map<EntryFunction, string[]>();

// Registration is where an entry, its title and its library meet, so the name is noted here. The
// map goes by the identity of the function: it works because the search hands back the same
// function objects that were registered.
wrap(
  Sidebar.prototype,
  'addLocalizedShapeName',
  previous =>
    function (title, entry) {
      // The current library is state of the sidebar that changes from one library to the next, so
      // it has to be read now and not when a result is looked up.
      const name = getShownTitle(title ?? '', this.currentSearchEntryLibrary);
      // Two forms let a row be loose or strict: "Решение" is met by a shape of that name in
      // whichever library, "bpmn2: Шлюз" only by one registered under `bpmn2`.
      names.set(entry, [name, `${this.currentSearchEntryLibrary?.id}: ${name}`]);
      // The title goes on as it came, not as the shown name, so noting it leaves the index under
      // test unchanged.
      previous.call(this, title, entry);
    },
);

beforeAll(async () => {
  // `readIndex` requests the index itself only while this is null, so the text has to be here
  // before the first search. If it can't be parsed, `updateSearchIndex` logs the error and goes
  // on, and the rows that need stencils fail for want of a result.
  Sidebar.searchIndexData = await (await fetch('/stencils/index.txt')).text();
  // Each text is an array whose first item is taken as the Russian one, so `{ a: ['x', 'y'] }`
  // ends up as `{ a: 'x' }`. Where both sources have a key, `shapeTexts` wins.
  const russian = Object.entries({ ...texts, ...shapeTexts }).map(([key, [text]]) => [key, text]);
  sidebar = openSidebar(Object.fromEntries(russian));
});

// The rows are made while tests are collected, before `beforeAll` has run. They can come from the
// constant table, but `sidebar` may be used only inside the callback.
test.each(Object.entries(searches))('%s finds %s', (terms, name) => {
  // Starting empty makes a search that reports nothing fail at the expectation below. The
  // expectation follows at once, so the results have to arrive synchronously.
  let found: EntryFunction[] = [];
  new ShapeSearch(sidebar, terms).next(FIRST_RESULTS, entries => {
    found = entries;
  });
  // Twelve entries give up to 24 strings, and an entry without a noted name adds none. The place
  // among the results doesn't matter, but a whole string has to match: "Веб-сервер" alone doesn't
  // satisfy "Сервер".
  expect(found.flatMap(entry => names.get(entry) ?? [])).toContain(name);
});
