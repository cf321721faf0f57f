/**
 * The texts that users see, by resource key: `"cut": ["Вырезать", "Cut"]`, a file for each area. The build writes them
 * into one bundle per language, and the names of shapes for special fields, which load later, into another.
 */
type Area = Record<string, [russian: string, english: string]>;

const areas = import.meta.glob<Area>('./*.json', { eager: true, import: 'default' });
const shapeAreas = import.meta.glob<Area>('./shapes/*.json', { eager: true, import: 'default' });

export const texts: Area = Object.assign({}, ...Object.values(areas));
export const shapeTexts: Area = Object.assign({}, ...Object.values(shapeAreas));

/** The resource file of a language: one `key=text` line for each text. */
export const bundle = (language: 'ru' | 'en'): string =>
  Object.entries(texts)
    .map(([key, [russian, english]]) => `${key}=${language === 'ru' ? russian : english}`)
    .join('\n');
