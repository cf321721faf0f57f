/*
 * Keeps the colours and style strings that the palettes have in common, with two helpers that make
 * finished cells from them. Styles are lists of key=value pairs closed by semicolons, so pieces
 * can be joined as long as each pair is complete.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { type Box, box } from '../parts/cells';

/** Colours of lines and areas, by what they stand for. */
export const accents = {
  sap: { line: '#0070F2', fill: '#EBF8FF' },
  neutral: { line: '#475E75', fill: '#F5F6F7' },
  teal: { line: '#07838F', fill: '#DAFDF5' },
  violet: { line: '#5D36FF', fill: '#F1ECFF' },
  pink: { line: '#CC00DC', fill: '#FFF0FA' },
  positive: { line: '#188918', fill: '#F5FAE5' },
  critical: { line: '#C35500', fill: '#FFF8D6' },
  negative: { line: '#D20A0A', fill: '#FFEAF4' },
};
/**
 * Derived from the keys above, so a wrong accent name is a compile error.
 */
export type Accent = keyof typeof accents;

/**
 * The name is the file name without its ending, underscores included, as in Cloud_Connector.
 */
export const picture = (name: string): string => `image=img/lib/sap/${name}.svg;`;

/**
 * The last key is left open for the name of an icon, which must follow directly.
 */
export const SERVICE_STYLE =
  'shape=qzgraph.sap.icon;labelPosition=center;verticalLabelPosition=bottom;align=center;verticalAlign=top;strokeWidth=1;' +
  'strokeColor=#D5DADD;fillColor=#EDEFF0;gradientColor=#FCFCFC;gradientDirection=west;aspect=fixed;SAPIcon=';

/** A service on its disc, with its name below. */
export const service = (label: string, icon: string, [x, y]: readonly [number, number]): VertexTemplate =>
  box(label, [x, y, 50, 50], `${SERVICE_STYLE}${icon}`);

const ROUNDED = 'rounded=1;whiteSpace=wrap;html=1;';
const TITLE = 'verticalAlign=top;align=left;fontSize=16;fontStyle=1;spacingTop=10;spacingLeft=20;';

/** A white or tinted box with its name in the upper left corner. */
export function area(
  label: string,
  bounds: Box,
  accent: Accent,
  isWhite: boolean,
  ...children: VertexTemplate[]
): VertexTemplate {
  const { line, fill } = accents[accent];
  // A white box keeps the line colour of its accent; just the fill changes.
  const style = `${ROUNDED}strokeColor=${line};fillColor=${isWhite ? '#ffffff' : fill};arcSize=24;absoluteArcSize=1;strokeWidth=1.5;`;
  return box(label, bounds, `${style}${TITLE}`, ...children);
}

/**
 * Passing keys replaces the default arrows altogether.
 */
export const connector = (colour: string, keys = 'endArrow=blockThin;endFill=1;startArrow=none;'): string =>
  `edgeStyle=orthogonalEdgeStyle;rounded=0;orthogonalLoop=1;jettySize=auto;html=1;strokeColor=${colour};endSize=4;startSize=4;strokeWidth=1.5;${keys}`;
