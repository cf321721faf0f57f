/** Texts that users see, by resource key: `"cut": ["Вырезать", "Cut"]`. */
export type Area = Record<string, [russian: string, english: string]>;

/** The resource file of a language: one `key=text` line for each text. */
export const bundle = (texts: Area, language: 'ru' | 'en'): string =>
  Object.entries(texts)
    .map(([key, [russian, english]]) => `${key}=${language === 'ru' ? russian : english}`)
    .join('\n');
