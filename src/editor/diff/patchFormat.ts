/**
 * The difference between two versions of a document as plain data: it is sent to other windows, kept, and shown as
 * JSON text. All maps are keyed by ids from documents, so they have no prototype.
 */

export const DIFF_INSERT = 'i';
export const DIFF_REMOVE = 'r';
export const DIFF_UPDATE = 'u';

export type IdMap<T> = Record<string, T>;
export const idMap = <T>(): IdMap<T> => Object.create(null);
/** Takes an entry out of a map. */
export function take<T>(map: IdMap<T>, key: string): T | undefined {
  const value = map[key];
  delete map[key];
  return value;
}
export const isEmpty = (map: object): boolean => Object.keys(map).length === 0;

/** A whole cell. Flags are 1 or 0; "previous" is the sibling behind it. */
export interface CellRecord {
  id: string;
  parent?: string;
  previous?: string;
  source?: string;
  target?: string;
  [field: string]: unknown;
}

/** What changed about a cell. Empty texts stand for "none" where an id is expected. */
export type CellChange = Partial<CellRecord>;

export interface CellPatch {
  [DIFF_INSERT]?: CellRecord[];
  [DIFF_REMOVE]?: string[];
  [DIFF_UPDATE]?: IdMap<CellChange>;
}

export interface PageInsert {
  id: string;
  /** The page's element as XML text. */
  data: string;
  previous: string;
}

export interface PageUpdate {
  cells?: CellPatch;
  /** JSON texts of the changed options. */
  view?: IdMap<string>;
  previous?: string;
  name?: string;
}

/** Whether a cell or a page itself was changed: what others do moves it behind another one. */
export const isContentChanged = (change: CellChange | PageUpdate | undefined): boolean =>
  !!change && Object.keys(change).some(name => name !== 'previous');

export interface PagePatch {
  [DIFF_INSERT]?: PageInsert[];
  [DIFF_REMOVE]?: string[];
  [DIFF_UPDATE]?: IdMap<PageUpdate>;
}

/** Fields of a cell that patches carry under names of their own, and those that tie it to its model. */
export const cellProperties: Record<string, true> = Object.assign(
  idMap<true>(),
  Object.fromEntries(
    [
      ...['id', 'vertex', 'edge', 'connectable', 'parent', 'previous', 'source', 'target', 'style', 'geometry'],
      ...['collapsed', 'visible', 'value', 'xmlValue', 'children', 'edges', 'overlays', 'qzObjectId', '__proto__'],
    ].map(name => [name, true]),
  ),
);

/** Options of a page that belong to the document; the others are the reader's own. */
export const viewStateProperties: string[] = [
  'pageScale',
  'pageFormat',
  'background',
  'backgroundImage',
  'mathEnabled',
  'shadowVisible',
  'extFonts',
];
