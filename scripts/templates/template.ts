import type { StyleMap } from '../../src/core/types';
import { StyleFormatPanel } from '../../src/editor/format/StyleFormatPanel';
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
  /** Libraries with further shapes for it, which the sidebar shows. */
  libs?: string;
  /** What shapes and lines look like, also those that the user adds. Single ones may say otherwise. */
  shapes?: StyleMap;
  lines?: StyleMap;
  draw: (t: Translate) => CellTemplate[];
}

/** The colours of a scheme of the format panel. */
export function getScheme(name: string): { fillColor: string; strokeColor: string } {
  const scheme = StyleFormatPanel.prototype.defaultColorSchemes.find(candidate => candidate?.name === name);
  if (!scheme) throw new Error(`No colour scheme is called "${name}"`);
  return { fillColor: scheme.fill, strokeColor: scheme.stroke };
}

export const toStyle = (style: StyleMap): string =>
  Object.entries(style)
    .map(([key, value]) => `${key}=${value};`)
    .join('');

export const colors = {
  blue: toStyle(getScheme('blue')),
  green: toStyle(getScheme('green')),
  yellow: toStyle(getScheme('yellow')),
  red: toStyle(getScheme('red')),
  purple: toStyle(getScheme('purple')),
  grey: toStyle(getScheme('grey')),
};

/** The outlines of what has no colour of its own, and of lines. */
export const grey = getScheme('grey').strokeColor;
export const blue = getScheme('blue').strokeColor;

/** Corners as those of small rounded rectangles, also in large ones. */
export const rounded = { rounded: '1', absoluteArcSize: '1', arcSize: '18' };
export const paper = { fillColor: '#ffffff', strokeColor: grey };

export const usualShapes: StyleMap = { ...getScheme('blue'), ...rounded };
export const usualLines: StyleMap = { strokeColor: grey };

export const plain = 'whiteSpace=wrap;html=1;';
export const heading = 'text;html=1;whiteSpace=wrap;fontSize=20;fontStyle=1;align=left;verticalAlign=middle;';
export const caption = 'text;html=1;whiteSpace=wrap;align=center;verticalAlign=middle;';

export const at = (
  value: string,
  style: string,
  [x, y, width, height]: readonly [number, number, number, number],
  name?: string,
  children?: readonly CellTemplate[],
): VertexTemplate => ({ value, style, at: [x, y], size: [width, height], name, children });

export type Bounds = readonly [x: number, y: number, width: number, height: number];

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
  at('', 'group;fillColor=none;strokeColor=none;', bounds, undefined, putInto(bounds, shapes));

export const link = (from: string | Point, to: string | Point, value = '', style = ''): EdgeTemplate => ({
  value,
  edge: `html=1;${style}`,
  from,
  to,
});

/** Style keys that pin the ends of an edge to places of their shapes. */
export const ends = (exit: Point | null, entry: Point | null): string => {
  const pin = (end: string, point: Point | null): string =>
    point ? `${end}X=${point[0]};${end}Y=${point[1]};${end}Dx=0;${end}Dy=0;${end}Perimeter=0;` : '';
  return pin('exit', exit) + pin('entry', entry);
};
