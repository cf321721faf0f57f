import { qzConnector } from '../../shape/qzConnector';
import { qzEllipse } from '../../shape/qzEllipse';
import { qzLabel } from '../../shape/qzLabel';
import { qzMarker } from '../../shape/qzMarker';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import { qzRhombus } from '../../shape/qzRhombus';
import type { qzShape } from '../../shape/qzShape';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { isSameButForColorsAndFonts } from '../styleDifferences';

/** Figures that paint one element and no text themselves. Classes that derive from them may paint more. */
const FIGURES: unknown[] = [qzRectangleShape, qzLabel, qzEllipse, qzRhombus];
/** Lines with one of these may have several colours, or be painted otherwise once they have a fill. */
const LINE_KEYS = [
  qzConstants.STYLE_STARTFILLCOLOR,
  qzConstants.STYLE_ENDFILLCOLOR,
  qzConstants.STYLE_POINTER_EVENTS,
  'sketch',
];

const colors = {
  fill: qzConstants.STYLE_FILLCOLOR,
  stroke: qzConstants.STYLE_STROKECOLOR,
  fontColor: qzConstants.STYLE_FONTCOLOR,
} as const;

const colorKeys: string[] = [...Object.values(colors), qzConstants.STYLE_GRADIENTCOLOR];

/** Whether one of the colours is named as that of another part. */
const hasReference = (style: StyleMap): boolean => colorKeys.some(key => colorKeys.includes(style[key]));

const isColor = (value: unknown): value is string => typeof value === 'string' && /^(?:#|rgb)/.test(value);

const isPlainLine = (style: StyleMap): boolean =>
  LINE_KEYS.every(key => style[key] == null) &&
  [style[qzConstants.STYLE_STARTARROW], style[qzConstants.STYLE_ENDARROW]].every(
    type => !type || type === qzConstants.NONE || qzMarker.plainMarkers.has(type),
  );

/** The attributes that show a colour of the shape, with their elements; null where that isn't known. */
function findColored(shape: qzShape, name: 'fill' | 'stroke'): [Element, string][] | null {
  const isLine: boolean = shape.constructor === qzConnector;
  const first = shape.node.firstElementChild;
  if (!isLine) return first && !first.nextElementSibling ? [[first, name]] : null;
  if (name === 'fill') return [];
  // The line and its ends. What takes clicks beside the line is hidden.
  const painted = Array.from(shape.node.children).filter(element => !element.hasAttribute('visibility'));
  const attributes = painted.flatMap(element => ['fill', 'stroke'].map((key): [Element, string] => [element, key]));
  const colored = attributes.filter(([element, key]) => element.getAttribute(key) !== 'none');
  // A line without a colour has nothing to say which parts will show one
  return colored.length > 0 ? colored : null;
}

/**
 * Gives a painted shape the colours and fonts of a style where that takes new values of attributes at most, as for most
 * shapes. Painting them anew takes ten times as long. False, and nothing is done, for all other shapes and styles.
 */
export function recolor(shape: qzShape, style: StyleMap): boolean {
  const isKnown = shape.constructor === qzConnector ? isPlainLine(style) : FIGURES.includes(shape.constructor);
  if (!isKnown || !shape.style || hasReference(style) || !isSameButForColorsAndFonts(shape.style, style)) return false;
  const changes: [Element, string, string][] = [];
  const fields: Partial<Record<keyof typeof colors, string>> = {};
  for (const [name, key] of Object.entries(colors) as [keyof typeof colors, string][]) {
    const color = style[key];
    if (color === shape.style[key]) continue;
    // Without one, other elements are painted
    if (!isColor(color)) return false;
    fields[name] = color;
    if (name === 'fontColor') continue;
    const colored = findColored(shape, name);
    const former = shape[name]?.toLowerCase();
    if (!colored?.every(([element, attribute]) => isColor(former) && element.getAttribute(attribute) === former)) {
      return false;
    }
    for (const [element, attribute] of colored) changes.push([element, attribute, color.toLowerCase()]);
  }
  for (const [element, attribute, color] of changes) element.setAttribute(attribute, color);
  Object.assign(shape, fields, { style });
  return true;
}
