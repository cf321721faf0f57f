import type { CellTemplate, EdgeTemplate, Point, VertexTemplate } from '../../src/editor/sidebar/paletteTypes';

/** Gives the text in the language that is being written. */
type Translate = (russian: string, english: string) => string;

export interface Template {
  /** The name of its files. */
  id: string;
  section: string;
  /** The key of its title. */
  title: string;
  /** Words that the search finds it by, in both languages. */
  tags: string;
  isLandscape?: boolean;
  draw: (t: Translate) => CellTemplate[];
}

const paint = (fill: string, stroke: string): string => `fillColor=${fill};strokeColor=${stroke};fontColor=#1f2933;`;

/** Each colour as a filling with a fitting outline. The text on it is dark in dark windows too. */
export const colors = {
  blue: paint('#e3edfb', '#3b6fb5'),
  green: paint('#e0f2e6', '#3c8a5a'),
  yellow: paint('#fff4d6', '#b9851a'),
  red: paint('#fde4e1', '#c4513f'),
  violet: paint('#ece6fa', '#7457b8'),
  grey: paint('#f1f3f5', '#868e96'),
  white: paint('#ffffff', '#868e96'),
};

export const box = 'rounded=1;absoluteArcSize=1;arcSize=14;whiteSpace=wrap;html=1;';
export const plain = 'whiteSpace=wrap;html=1;';
export const heading = 'text;html=1;whiteSpace=wrap;fontSize=20;fontStyle=1;align=left;verticalAlign=middle;';
export const caption = 'text;html=1;whiteSpace=wrap;align=center;verticalAlign=middle;';
const line = 'html=1;strokeColor=#7b8794;labelBackgroundColor=default;';
export const arrow = `edgeStyle=orthogonalEdgeStyle;rounded=1;endArrow=block;endFill=1;endSize=5;${line}`;
export const straight = `endArrow=none;${line}`;

export const at = (
  value: string,
  style: string,
  [x, y, width, height]: readonly [number, number, number, number],
  name?: string,
  children?: readonly CellTemplate[],
): VertexTemplate => ({ value, style, at: [x, y], size: [width, height], name, children });

type Bounds = readonly [x: number, y: number, width: number, height: number];

/** Shapes that are described with their places on the page as the contents of another one. */
const putInto = ([left, top]: Bounds, shapes: readonly VertexTemplate[]): VertexTemplate[] =>
  shapes.map(({ at: [x, y] = [0, 0], ...shape }) => ({ ...shape, at: [x - left, y - top] }));

/** A frame that takes along what lies in it. */
export const frame = (
  value: string,
  style: string,
  bounds: Bounds,
  shapes: readonly VertexTemplate[],
  name?: string,
): VertexTemplate =>
  at(value, `${style}container=1;collapsible=0;recursiveResize=0;`, bounds, name, putInto(bounds, shapes));

/** Shapes that are one thing for the user. */
export const group = (bounds: Bounds, shapes: readonly VertexTemplate[]): VertexTemplate =>
  at('', 'group;', bounds, undefined, putInto(bounds, shapes));

export const link = (
  from: string | Point,
  to: string | Point,
  value = '',
  edge = arrow,
  points?: readonly Point[],
): EdgeTemplate => ({ value, edge, from, to, points });

/** Style keys that pin the ends of an edge to places of their shapes. */
export const ends = (exit: Point | null, entry: Point | null): string => {
  const pin = (end: string, point: Point | null): string =>
    point ? `${end}X=${point[0]};${end}Y=${point[1]};${end}Dx=0;${end}Dy=0;${end}Perimeter=0;` : '';
  return pin('exit', exit) + pin('entry', entry);
};
