/*
 * Holds the tables that translate members of nodes, strokes and table lanes into style keys. Nodes
 * have one table for graphics records and one for style objects; the latter includes
 * `strokeMapping`, which edges use as well. For tables, `tableProperties` collects the colours
 * that fill a `TableMap`, and `stripe` builds the mappings for rows and columns of style objects.
 * Entries are strings, conversions or small functions that write to the style directly.
 */
import type { CellStyle } from '../dataRecords';
import { setDashes } from './dashes';
import type { MappingTable } from './mappingTypes';

/**
 * Gives an operation that writes `none` only for the one value that means absence. Any other value
 * leaves the colour as it is.
 */
const without =
  (key: string, absent: string) =>
  (value: string, style: CellStyle): void => {
    if (value === absent) style[key] = 'none';
  };

const bpmnProperties: MappingTable = {
  'com.yworks.bpmn.characteristic': { key: 'outline', mod: 'bpmnOutline' },
  'com.yworks.bpmn.type': { key: 'symbol', mod: 'bpmnSymbol' },
  'com.yworks.bpmn.taskType': (value, style) => {
    // `TASK_TYPE_SEND` gives `send`; only the business rule needs a spelling of its own. Other
    // types set no marker.
    const task = /^TASK_TYPE_(SEND|RECEIVE|USER|MANUAL|SERVICE|SCRIPT|BUSINESS_RULE)$/.exec(value)?.[1].toLowerCase();
    if (task) style['taskMarker'] = task === 'business_rule' ? 'businessRule' : task;
  },
};

/** Nodes with a graphics record. */
export const graphicsNode: MappingTable = {
  defaults: { whiteSpace: 'wrap', html: 1 },
  'y:Fill': {
    color: 'fillColor',
    color2: 'gradientColor',
    transparent: without('fillColor', 'true'),
    hasColor: without('fillColor', 'false'),
  },
  'y:BorderStyle': {
    color: 'strokeColor',
    width: 'strokeWidth',
    type: setDashes,
    hasColor: without('strokeColor', 'false'),
  },
  'y:Shape.type': { key: 'shape', mod: 'shape' },
  configuration: (value, style) => {
    if (value.endsWith('.withShadow')) style['shadow'] = 1;
  },
  'y:DropShadow.color': (_value, style) => {
    // The presence of a shadow colour is enough, and the colour itself is not used.
    style['shadow'] = 1;
  },
  'y:StyleProperties.y:Property': bpmnProperties,
};

/** "2px dashed #336699", or only some of these. */
const setStroke = (value: string, style: CellStyle): void => {
  // Words are told apart by form, so their order is free: "2px dashed #336699" sets the width to
  // 2, then the dashes, then the colour. `solid` is skipped, and whatever matches nothing else is
  // taken as a colour.
  for (const word of value.trim().split(/\s+/)) {
    if (/^\d/.test(word)) style['strokeWidth'] = Number.parseFloat(word);
    else if (/^(dashed|dotted|dash|dot)$/i.test(word))
      setDashes(word.toLowerCase().slice(0, 3) === 'das' ? 'dashed' : 'dotted', style);
    else if (!/^solid$/i.test(word)) strokeColor(word, style);
  }
};

const strokeColor = (value: string, style: CellStyle): void => {
  const color = value.replaceAll(';', '');
  // Eight digits hold the opacity in front and the style wants it at the end: `#80336699` becomes
  // `#33669980`. Semicolons are removed above because one would end the entry in a style string.
  style['strokeColor'] = /^#[\da-f]{8}$/i.test(color) ? `#${color.slice(3)}${color.slice(1, 3)}` : color.toLowerCase();
};

/** A dash style is one of the names, or a record with its lengths. */
export const strokeMapping: MappingTable = {
  stroke: setStroke,
  'stroke.fill': { key: 'strokeColor', mod: 'color' },
  'stroke.fill.color': { key: 'strokeColor', mod: 'color' },
  'stroke.thickness': 'strokeWidth',
  'stroke.dashStyle': setDashes,
  Pen: setStroke,
  'Pen.Brush': { key: 'strokeColor', mod: 'color' },
  'Pen.Brush.Color': { key: 'strokeColor', mod: 'color' },
  'Pen.Thickness': 'strokeWidth',
  'Pen.DashStyle': setDashes,
};

const fill = { key: 'fillColor', mod: 'color' } as const;

/** Nodes with a style object. */
export const styledNode: MappingTable = {
  defaults: { whiteSpace: 'wrap', html: 1 },
  fill,
  'fill.color': fill,
  Brush: fill,
  'Brush.Color': fill,
  Fill: fill,
  color: fill,
  'color.color': fill,
  ...strokeMapping,
  shape: { key: 'shape', mod: 'shape' },
  Shape: { key: 'shape', mod: 'shape' },
  characteristic: { key: 'outline', mod: 'bpmnOutline' },
  Characteristic: { key: 'outline', mod: 'bpmnOutline' },
  type: { key: 'symbol', mod: 'bpmnSymbol' },
  Type: { key: 'symbol', mod: 'bpmnSymbol' },
};

/** The colours of a table's lanes. */
export interface TableMap {
  /**
   * Either true or left out: code that reads it asks whether it is `undefined`, so `false` would
   * count as set.
   */
  isHorz?: boolean;
  /**
   * Fills the headers of lanes that do not get the alternating colours.
   */
  secColor?: string;
  headerColor?: string;
  /**
   * For the second, fourth and further even lanes, whose index from 0 is odd.
   */
  headerColorAlt?: string;
  laneColor?: string;
  laneColorAlt?: string;
}

/**
 * Two families of property names lead to the same keys. `laneStyle` is not a colour: it decides
 * whether rows or columns are coloured.
 */
export const tableProperties: MappingTable = {
  'yed.table.section.color': 'secColor',
  'yed.table.header.color.main': 'headerColor',
  'yed.table.header.color.alternating': 'headerColorAlt',
  'yed.table.lane.color.main': 'laneColor',
  'yed.table.lane.color.alternating': 'laneColorAlt',
  'yed.table.lane.style': 'laneStyle',
  POOL_TABLE_SECTION_COLOR: 'secColor',
  POOL_HEADER_COLOR_MAIN: 'headerColor',
  POOL_HEADER_COLOR_ALTERNATING: 'headerColorAlt',
  POOL_LANE_COLOR_MAIN: 'laneColor',
  POOL_LANE_COLOR_ALTERNATING: 'laneColorAlt',
  POOL_LANE_STYLE: 'laneStyle',
};

/** The rows and columns of a table that is a style object. */
const stripe = (size: string): MappingTable => ({
  Size: { key: size, mod: 'scale', scale: 1 },
  ActualSize: { key: size, mod: 'scale', scale: 1 },
  // Rows have their header at the left and take the first inset, columns have it on top and take
  // the second: `30,20,0,0` gives 30 for a row and 20 for a column. Zero or unreadable insets keep
  // the default `startSize`.
  Insets: (value, style) => {
    const header = Number.parseFloat(value.split(',')[size === 'width' ? 1 : 0]);
    if (header > 0) style['startSize'] = header;
  },
});
export const rowMapping = stripe('height');
export const columnMapping = stripe('width');
