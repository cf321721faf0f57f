import { qzResources } from '../../../core/util/qzResources';
import { namedLayouts } from '../../layouts/arrange';

export interface EdgeLabel {
  label?: string;
  x?: number;
  y?: number;
  dx?: number;
  dy?: number;
  /** The end whose values its placeholders get: "target" or any other text for the source. */
  placeholders?: string;
}

/** Connects each row with those that it names. Labels stand in the order of the fields. */
export interface Connection {
  /** The column with the names, separated by commas. */
  from: string;
  /** The column in which they are looked up. */
  to: string;
  /** The edge leads from the named row to this one. */
  invert?: boolean;
  /** A text with placeholders for the values of this row. */
  sourcelabel?: string;
  /** A column of this row. */
  fromlabel?: string;
  label?: string;
  /** A column of the named row. */
  tolabel?: string;
  /** A text with placeholders for the values of the named row. */
  targetlabel?: string;
  style?: string;
  /** The end whose values the placeholders of the style get: "target" or any other text for the source. */
  placeholders?: string;
  labels?: EdgeLabel[];
  /** Properties of the edge. */
  data?: Record<string, string>;
}

/** The length of a side, or "auto" for that of the label. */
type Side = number | 'auto';

export interface CsvSettings {
  /** The label of a row's shape, with placeholders for its values. Without it, the first column is shown. */
  label: string | null;
  style: string;
  /** Styles for single values of the column `stylecolumn`, which are added to `style`. */
  styles: Record<string, string>;
  stylecolumn: string | null;
  width: Side;
  height: Side;
  /** What shapes with an automatic size get in addition to that of their label. */
  padding: number;
  connect: Connection[];
  /** The style of shapes for names that no row has. Without it, these names are passed over. */
  unknownstyle: string | null;
  /** What further placeholders stand for. */
  vars: Record<string, string>;
  /** The name of a layout, "none", or a list of layout descriptions. */
  layout: string | object[];
  /** Space between neighbours and between levels; null takes that of the layout. */
  nodespacing: number | null;
  levelspacing: number | null;
  /** Space between edges that connect the same two shapes; 0 leaves them as they are. */
  edgespacing: number;
}

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);
const isRecord = (value: unknown): boolean => typeof value === 'object' && value !== null && !Array.isArray(value);

const toLength = (text: string): number | undefined => {
  const value = Number(text);
  return text !== '' && isNumber(value) && value >= 0 ? value : undefined;
};
const toSide = (text: string): Side | undefined => (text.toLowerCase() === 'auto' ? 'auto' : toLength(text));
const toRecord = (text: string): Record<string, string> | undefined => {
  const value = JSON.parse(text);
  return isRecord(value) ? value : undefined;
};
const toConnection = (text: string): Connection | undefined => {
  const value = toRecord(text) as Connection | undefined;
  return value?.from && value.to ? value : undefined;
};
const toLayout = (text: string): CsvSettings['layout'] | undefined => {
  if (text.startsWith('[')) return JSON.parse(text);
  return ['none', ...Object.keys(namedLayouts)].find(name => name.toLowerCase() === text.toLowerCase());
};

/** How the value of each setting is read; undefined for one that makes no sense. */
const readers: { [K in Exclude<keyof CsvSettings, 'connect'>]: (text: string) => CsvSettings[K] | undefined } = {
  label: text => text,
  style: text => text,
  styles: toRecord,
  stylecolumn: text => text,
  width: toSide,
  height: toSide,
  padding: toLength,
  unknownstyle: text => text,
  vars: toRecord,
  layout: toLayout,
  nodespacing: toLength,
  levelspacing: toLength,
  edgespacing: toLength,
};

const defaults: CsvSettings = {
  label: null,
  style: 'whiteSpace=wrap;html=1;',
  styles: {},
  stylecolumn: null,
  width: 'auto',
  height: 'auto',
  padding: 20,
  connect: [],
  unknownstyle: null,
  vars: {},
  layout: 'verticalFlow',
  nodespacing: null,
  levelspacing: null,
  edgespacing: 40,
};

const placeholder = /%([^%;="<>]+)%/g;
const getPlaceholders = (text: string): string[] => Array.from(text.matchAll(placeholder), ([, name]) => name);

/** The columns that settings name. Placeholders may also stand for other things. */
const namedColumns: Partial<Record<keyof CsvSettings, (value: any) => (string | undefined)[]>> = {
  label: getPlaceholders,
  style: getPlaceholders,
  stylecolumn: (column: string) => [column],
  connect: ({ from, to, fromlabel, tolabel }: Connection) => [from, to, fromlabel, tolabel],
};

/** Columns and values may begin with the sign of settings, such as a column with numbers, or colours. */
const rowWithSign = /^#(?:\d|[^\s#:,;|]*[\t,;|])/;

/** Without these columns, shapes have their usual look. */
const settingsOfLook = ['style', 'stylecolumn'];

export interface ColumnUse {
  line: number;
  name: string;
  isOptional: boolean;
}

/**
 * Splits a text into its settings, which are lines such as "# width: 120", and the lines of the table. Lines that begin
 * with "##" are comments. `connect` may stand more than once.
 */
export function readCsvText(text: string): { settings: CsvSettings; rows: string[]; columnUses: ColumnUse[] } {
  const settings = { ...defaults, connect: [...defaults.connect] };
  const rows: string[] = [];
  const columnUses: ColumnUse[] = [];
  // Spreadsheets begin their files with a mark of the encoding.
  const lines = text.replace(/^\ufeff/, '').split(/\r?\n/);
  lines.forEach((line, index) => {
    if (line.startsWith('##')) return;
    if (!line.startsWith('#') || rowWithSign.test(line)) {
      rows.push(line);
      return;
    }
    const [, name, value] = /^#\s*([^:]*?)\s*:\s*(.*?)\s*$/.exec(line) ?? [null, line.slice(1).trim(), ''];
    if (!name) return;
    const key = name.toLowerCase();
    if (key !== 'connect' && !Object.hasOwn(readers, key)) {
      throw new Error(qzResources.get('unknownCsvSetting', [index + 1, name]));
    }
    let read: unknown;
    try {
      read = key === 'connect' ? toConnection(value) : readers[key as keyof typeof readers](value);
    } catch {
      // Told below, together with values of the wrong kind.
    }
    if (read === undefined) throw new Error(qzResources.get('invalidCsvSetting', [index + 1, name]));
    if (key === 'connect') settings.connect.push(read as Connection);
    else Object.assign(settings, { [key]: read });
    for (const column of namedColumns[key as keyof CsvSettings]?.(read) ?? []) {
      if (column) columnUses.push({ line: index + 1, name: column, isOptional: settingsOfLook.includes(key) });
    }
  });
  return { settings, rows, columnUses };
}
