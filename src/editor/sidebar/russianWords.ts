/** Entries are tagged in English. These are the tags that Russian words, without their endings, stand for. */
const tagsOfStems: Record<string, string> = {
  актер: 'actor',
  архив: 'archive',
  баз: 'database',
  безопасност: 'security',
  блок: 'block',
  больш: 'large',
  браузер: 'browser',
  бумаг: 'paper',
  вирус: 'virus',
  вопрос: 'decision',
  врач: 'doctor',
  врем: 'time',
  график: 'chart',
  групп: 'group',
  данн: 'data',
  данных: 'data',
  дерев: 'tree',
  диск: 'database',
  доктор: 'doctor',
  документ: 'document',
  заголовок: 'heading',
  заметк: 'note',
  замок: 'lock',
  запис: 'note',
  защит: 'firewall',
  земл: 'earth',
  иде: 'idea',
  интернет: 'internet',
  кнопк: 'button',
  компьютер: 'imac',
  конверт: 'email',
  конец: 'end',
  контейнер: 'container',
  копилк: 'piggy',
  корзин: 'shopping',
  коробк: 'box',
  круг: 'circle',
  куб: 'cube',
  лини: 'line',
  летчик: 'pilot',
  маршрутизатор: 'router',
  машин: 'workstation',
  молни: 'lightning',
  монитор: 'monitor',
  начал: 'start',
  ноутбук: 'laptop',
  облак: 'cloud',
  овал: 'oval',
  оргструктур: 'orgchart',
  папк: 'folder',
  письм: 'email',
  планет: 'earth',
  планшет: 'ipad',
  подпис: 'label',
  пользовател: 'user',
  почт: 'email',
  принтер: 'printer',
  программ: 'software',
  процесс: 'process',
  прямоугольник: 'rectangle',
  рабоч: 'worker',
  решени: 'decision',
  ромб: 'rhombus',
  роутер: 'router',
  сейф: 'safe',
  сервер: 'server',
  сет: 'network',
  сеть: 'network',
  скобк: 'brace',
  соединител: 'connector',
  соединени: 'connector',
  солдат: 'soldier',
  сотрудник: 'person',
  список: 'list',
  стикер: 'sticky',
  стрелк: 'arrow',
  схем: 'diagram',
  таблиц: 'table',
  таймер: 'timer',
  текст: 'text',
  управлени: 'gear',
  файл: 'document',
  хранилищ: 'storage',
  цикл: 'loop',
  цилиндр: 'cylinder',
  человек: 'person',
  шаг: 'step',
  шестеренк: 'gear',
  эллипс: 'ellipse',
};

const CYRILLIC = /[а-яё]/;

export const isRussian = (text: string): boolean => CYRILLIC.test(text);

/** "ё" is often written as "е". */
export const normalize = (text: string): string => text.toLowerCase().replaceAll('ё', 'е');

/** Russian words are looked for without their endings, so that "стрелки" finds "Стрелка". */
export const getStem = (word: string): string => (word.length > 3 ? word.replace(/[аеиоуыэюяйь]+$/, '') : word);

/** The same search with English words; null when one of the words is unknown. */
export function translate(words: string[]): string | null {
  const tags = words.map(word => {
    if (!isRussian(word)) return word;
    const stem = getStem(word);
    return Object.hasOwn(tagsOfStems, stem) ? tagsOfStems[stem] : null;
  });
  return tags.includes(null) ? null : tags.join(' ');
}
