/**
 * Holds the texts of the dialog as pairs, Russian first and English second; `getText` takes the
 * second where the page's language starts with "en" and the first for any other, a missing one
 * included. The order within a pair matters, therefore. `NONE`, `READ` and `WRITE` have to match
 * the values of `AccessRight`, as the dialog uses a right directly as a key.
 */
const texts = {
  title: ['Доступ к файлу', 'File access'],
  close: ['Закрыть', 'Close'],
  externalLink: ['Доступ по ссылке', 'Access by link'],
  sketch: ['Открывать как эскиз', 'Open as a sketch'],
  copy: ['Копировать ссылку', 'Copy link'],
  copied: ['Скопировано', 'Copied'],
  NONE: ['Нет доступа', 'No access'],
  READ: ['Только чтение', 'Can view'],
  WRITE: ['Редактирование', 'Can edit'],
} satisfies Record<string, [russian: string, english: string]>;

/** In the language of the page. */
export const getText = (key: keyof typeof texts): string =>
  texts[key][document.documentElement.lang.startsWith('en') ? 1 : 0];
