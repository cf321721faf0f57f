/*
 * Keeps what a shape has besides its look as attributes of its cell: the first link, the note, and
 * the data users gave it. Placeholders in the label are rewritten as well. In addCustomData the
 * fixed attributes come first, and setAttributeForCell then finds a free name for each entry of
 * the users. Links to pages are read from pageIdsMap, so the pages need their new ids before the
 * first object is converted.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../../../editor/graph';
import { PAGE_LINK } from '../../../editor/graph/links/linkKinds';
import type { Link, Properties } from '../lucidTypes';
import { LucidConverter } from './LucidConverter';

/** A name between two braces on each side. */
const placeholder = /\{\{[^{}]+\}\}/g;

/**
 * The word "page" changes its meaning: there it is the number, here it is the name.
 */
const placeholderNames: Readonly<Record<string, string>> = {
  documentName: 'filename',
  pageName: 'page',
  totalPages: 'pagecount',
  page: 'pagenumber',
};

/** Files keep the label and the id of a cell under these names. */
const reserved = new Set(['label', 'id']);

const toMask = (mask: string): string =>
  mask.replaceAll('MMMM', 'mmmm').replaceAll('MM', 'mm').replaceAll('YYYY', 'yyyy');

/**
 * "date:MM/YYYY" gives "date{mm/yyyy}". A name that fits no case passes unchanged.
 */
const toPlaceholder = (name: string): string => {
  if (Object.hasOwn(placeholderNames, name)) return placeholderNames[name];
  if (name.startsWith('date:')) return `date{${toMask(name.slice(5))}}`;
  if (name.startsWith('lastModifiedTime')) return toMask(name);
  if (!name.startsWith('i18nDate:')) return name;
  const mask = name.slice(9).replace('i18nShort', 'shortDate').replace('i18nMediumWithTime', 'mmm d, yyyy hh:MM TT');
  return `date{${mask}}`;
};

/** "2nd Owner (primary)" gives "nd_Owner_primary". Letters of all scripts may stand in names, but for these few signs. */
const toAttributeName = (label: string): string =>
  label
    .trim()
    .replace(/[^\p{L}\p{M}\p{Nd}]+|[ªµº]/gu, '_')
    .replace(/^[\p{M}\p{Nd}]+/u, '')
    .replace(/_$/, '') || 'data';

const customData = feature<LucidConverter>()({
  // A page that isn't in the map gives 0 in place of an id. A missing link or one of another kind
  // gives null.
  getLink(link: Link | null | undefined): string | null {
    switch (link?.tp) {
      case 'ext':
        return Graph.sanitizeLink(link.url);
      case 'ml':
        return `mailto:${link.eml}`;
      case 'pg':
        return PAGE_LINK + (this.pageIdsMap.get(String(link.id)) ?? 0);
      case 'c':
        return `data:confluence/id,${link.ccid}`;
      default:
        return null;
    }
  },

  /** Keeps links, notes and the data that users gave to a shape. */
  addCustomData(cell: qzCell, properties: Properties, graph: Graph): void {
    const links = properties['Link'];
    if (Array.isArray(links) && links.length) graph.setAttributeForCell(cell, 'link', this.getLink(links[0]));
    const note = properties['NoteHint']?.t;
    if (note) graph.setAttributeForCell(cell, 'Notes', String(note));
    // This comes before the users' data, so that an entry of theirs called "placeholders" can't
    // overwrite the mark set here; it gets a number instead.
    this.replacePlaceholders(cell, graph);
    for (const [name, data] of Object.entries(properties)) {
      if (!name.startsWith('ShapeData_')) continue;
      // A damaged entry, such as one without a label, is skipped alone, and the rest of the
      // shape's data is still kept.
      try {
        this.setAttributeForCell(cell, toAttributeName(data.Label), data.Value, graph);
      } catch (error) {
        console.warn(`Ignored ${name}:`, error);
      }
    }
  },

  setAttributeForCell(cell: qzCell, key: string, value: unknown, graph: Graph): void {
    const isTaken = (name: string): boolean => reserved.has(name) || graph.getAttributeForCell(cell, name) !== null;
    let name = key;
    // The number is put after the original name each time: three entries called "Owner" become
    // Owner, Owner_1 and Owner_2.
    for (let i = 1; isTaken(name); i++) name = `${key}_${i}`;
    graph.setAttributeForCell(cell, name, String(value ?? ''));
  },

  replacePlaceholders(cell: qzCell, graph: Graph): void {
    const label = graph.convertValueToString(cell);
    // "{{pageName}}" becomes "%page%"; the slice takes off the two braces on each side.
    const replaced = label.replace(placeholder, match => `%${toPlaceholder(match.slice(2, -2))}%`);
    // A label without placeholders stays as it is, and the cell isn't marked.
    if (replaced === label) return;
    graph.setAttributeForCell(cell, 'label', replaced);
    graph.setAttributeForCell(cell, 'placeholders', '1');
  },
});

type CustomData = typeof customData;
declare module './LucidConverter' {
  interface LucidConverter extends CustomData {}
}
extend(LucidConverter, customData);
