import { qzClient } from './qzClient';
import { qzLog } from './qzLog';
import { qzUtils } from './qzUtils';

/** The language whose texts lie in files without a language in their name. */
const DEFAULT_LANGUAGE = 'en';

/** The texts that users see, by key. */
export const qzResources = {
  resources: Object.create(null) as Record<string, string>,

  /** File name extension of resource files. */
  extension: '.txt',

  /** Whether the texts of the default language are loaded first, so that missing translations show in it. */
  loadDefaultBundle: true,

  isLanguageSupported(language: string): boolean {
    return language === 'ru' || language === DEFAULT_LANGUAGE;
  },

  /** The address of the default language's texts, or null when the language does without them. */
  getDefaultBundle(base: string, language: string): string | null {
    const isNeeded =
      qzResources.loadDefaultBundle || language === DEFAULT_LANGUAGE || !qzResources.isLanguageSupported(language);
    return isNeeded ? base + qzResources.extension : null;
  },

  /** The address of the language's own texts, or null when it has none. */
  getSpecialBundle(base: string, language: string): string | null {
    const hasOwn = language !== DEFAULT_LANGUAGE && qzResources.isLanguageSupported(language);
    return hasOwn ? `${base}_${language}${qzResources.extension}` : null;
  },

  /** The address of the names that shapes for special fields have; those that every window shows are among its texts. */
  getShapesBundle(base: string, language: string): string | null {
    const isTranslated = language !== DEFAULT_LANGUAGE && qzResources.isLanguageSupported(language);
    return `${base}_shapes${isTranslated ? `_${language}` : ''}${qzResources.extension}`;
  },

  /** Loads the resource files with this base name for the current language. The texts are there on return. */
  add(base: string): void {
    const { language } = qzClient;
    for (const url of [qzResources.getDefaultBundle(base, language), qzResources.getSpecialBundle(base, language)]) {
      if (url === null) continue;
      try {
        const request = qzUtils.load(url);
        if (request.getStatus()! < 400) qzResources.parse(request.getText());
        else qzLog.warn(`No texts in ${url}`);
      } catch (error) {
        qzLog.warn(`No texts in ${url}: ${error}`);
      }
    }
  },

  /** Adds `key=text` lines to the table. */
  parse(text: string): void {
    for (const line of text.split(/\r?\n/)) {
      const split = line.indexOf('=');
      if (split > 0 && !line.startsWith('#'))
        qzResources.resources[line.slice(0, split).trim()] = line.slice(split + 1);
    }
  },

  /**
   * The text of a key, with "{1}", "{2}" … replaced by the parameters. Without a text it is the default, or else the key
   * itself: the name of a menu that a plug-in adds, for example.
   */
  get(key: string, params?: any[] | null, defaultValue?: string | null): string {
    const text = qzResources.resources[key] ?? defaultValue ?? key;
    return params == null
      ? text
      : text.replace(/\{(\d+)\}/g, (placeholder, number) => params[number - 1] ?? placeholder);
  },
};
