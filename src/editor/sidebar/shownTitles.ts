import { qzResources } from '../../core/util/qzResources';

/** A library by its configuration id, and the palette in it where there are several. */
export interface LibraryReference {
  id: string;
  lib?: string;
  /** Its titles are what the user has typed: they mean nothing else in another language. */
  isOwn?: boolean;
  /** The formulas of its shapes were typeset where these come from. */
  isTypeset?: boolean;
}

/** An upper-case run, a word or a number: "UMLState 2" has three. */
const WORDS = /\p{Lu}+(?!\p{Ll})|\p{Lu}?\p{Ll}+|\p{Lo}+|\p{N}+/gu;

/** "Vertical Container Title" gives "verticalContainerTitle". */
const toCamelCase = (text: string): string =>
  (text.match(WORDS) ?? [])
    .map((word, index) => (index ? word[0].toUpperCase() : word[0].toLowerCase()) + word.slice(1).toLowerCase())
    .join('');

/** The name that users see for a title in any palette, or nothing where it has none. */
export const findShownTitle = (title: string): string => qzResources.get(toCamelCase(`${title} Title`), null, '');

/**
 * The name that users see for the title of an entry. Where a title means something else than usual, the palette or its
 * library has a text of its own, such as `kubernetes.volumeTitle` beside `volumeTitle`.
 */
export function getShownTitle(title: string, library?: LibraryReference | null): string {
  if (!title || library?.isOwn) return title;
  const key = toCamelCase(`${title} Title`);
  let name = qzResources.get(key, null, title);
  for (const id of [library?.id, library?.lib]) if (id) name = qzResources.get(`${id}.${key}`, null, name);
  return name;
}
