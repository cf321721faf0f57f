import { isObject, type LucidObject, type Properties } from './lucidTypes';

/** Objects stand a few levels below their page. */
const MAX_DEPTH = 6;

type Kind = 'block' | 'line' | 'group';

function getKind(object: Properties): Kind | null {
  const holder = object['Action']?.Properties ?? object['Properties'] ?? object;
  if (!isObject(holder)) return null;
  if (isObject(holder['Members'])) return 'group';
  if (isObject(holder['Endpoint1']) || isObject(holder['Endpoint2'])) return 'line';
  const hasClass = !!(object['Class'] ?? object['Action']?.Class);
  return hasClass && holder !== object && isObject(holder['BoundingBox']) ? 'block' : null;
}

export interface PageObjects {
  block: LucidObject[];
  line: LucidObject[];
  group: LucidObject[];
}

/** All objects of a page. Files and the clipboard keep them in lists or by their ids, together or by kind. */
export function findObjects(page: Properties): PageObjects {
  const found: PageObjects = { block: [], line: [], group: [] };
  const visit = (value: unknown, name: string, depth: number): void => {
    if (!isObject(value) || depth > MAX_DEPTH) return;
    const kind = getKind(value);
    if (kind) found[kind].push(Object.assign(value, { id: String(value['id'] ?? name) }));
    else for (const [key, child] of Object.entries(value)) visit(child, key, depth + 1);
  };
  visit(page, '', 0);
  return found;
}

interface LucidPage {
  id: string;
  title: string;
  content: Properties;
}

/** The pages of a document in their order. What comes from the clipboard is one page. */
export function findPages(state: Properties): LucidPage[] {
  const pages = Object.entries(isObject(state['Pages']) ? state['Pages'] : { '': state });
  const order = (page: Properties): number => Number(page['Properties']?.Order ?? page['Order'] ?? 0) || 0;
  return pages
    .filter((entry): entry is [string, Properties] => isObject(entry[1]))
    .sort(([, a], [, b]) => order(a) - order(b))
    .map(([key, content]) => ({
      id: String(content['id'] ?? key),
      title: String(content['Properties']?.Title ?? content['Title'] ?? ''),
      content,
    }));
}
