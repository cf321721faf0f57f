/*
 * Holds the colours and fonts that a document lists by number, and answers lookups from cells that
 * give only such a number. The maps stay empty until initialise has read the root element, and
 * until then colours come from the built-in list alone.
 */
import type { XmlElement } from '../xml/types';
import { qzVsdxConstants as names } from './qzVsdxConstants';

const defaultColors = [
  ...['#000000', '#FFFFFF', '#FF0000', '#00FF00', '#0000FF', '#FFFF00', '#FF00FF', '#00FFFF'],
  ...['#800000', '#008000', '#000080', '#808000', '#800080', '#008080', '#C0C0C0', '#E6E6E6'],
  ...['#CDCDCD', '#B3B3B3', '#9A9A9A', '#808080', '#666666', '#4D4D4D', '#333333', '#1A1A1A'],
];

/** The colour and font tables of a document. */
export class qzPropertiesManager {
  static readonly defaultColors: ReadonlyMap<string, string> = new Map(
    defaultColors.map((color, index) => [String(index), color]),
  );

  readonly colorElementMap = new Map<string, string>();
  readonly fontElementMap = new Map<string, string>();
  /** How much smaller the texts of the document are written than they are meant. */
  textScale = 1;

  initialise(root: XmlElement | null): void {
    const read = (table: string, entry: string, key: string, value: string, into: Map<string, string>): void => {
      // Without a root or table nothing is read. Only the first table of that name counts, and a
      // repeated key keeps its last value.
      for (const element of root?.getElementsByTagName(table)[0]?.getElementsByTagName(entry) ?? []) {
        into.set(element.getAttribute(key) ?? '', element.getAttribute(value) ?? '');
      }
    };
    read(names.COLORS, names.COLOR_ENTRY, names.INDEX, names.RGB, this.colorElementMap);
    read(names.FACE_NAMES, names.FACE_NAME, names.ID, names.FONT_NAME, this.fontElementMap);
  }

  getColor(index: string): string {
    // An empty entry falls back to the defaults as well. Index 2 without an entry gives #FF0000;
    // 25, unless listed, gives an empty string.
    return this.colorElementMap.get(index) || qzPropertiesManager.defaultColors.get(index) || '';
  }

  getFont(id: string): string {
    return this.fontElementMap.get(id) ?? '';
  }
}
