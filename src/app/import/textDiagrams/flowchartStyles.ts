/** What the shapes and lines of flowchart texts look like here. */

const text = 'whiteSpace=wrap;html=1;';
/**
 * Each of these strings ends in a semicolon, so that more entries, such as a flip, can simply be
 * appended.
 */
const rounded = `rounded=1;${text}`;
const stadium = `rounded=1;arcSize=50;${text}`;
const process = `shape=process;backgroundOutline=1;size=0.08;${text}`;
const cylinder = `shape=cylinder3;boundedLbl=1;backgroundOutline=1;size=10;${text}`;
const circle = `ellipse;aspect=fixed;${text}`;
const doubleCircle = `ellipse;shape=doubleEllipse;margin=4;aspect=fixed;${text}`;
const rhombus = `rhombus;${text}`;
/**
 * The perimeter must go with the shape. Lines are pinned where the perimeter says the outline is,
 * so a slanted shape without its own would have them end beside its sides.
 */
const hexagon = `shape=hexagon;perimeter=hexagonPerimeter2;fixedSize=1;size=15;${text}`;
/**
 * The fixed size keeps the slant the same at every width. Shapes that lean the other way reuse
 * this style with a flip, which the pinning of lines looks for in order to mirror its places.
 */
const parallelogram = `shape=parallelogram;perimeter=parallelogramPerimeter;fixedSize=1;size=15;${text}`;
const trapezoid = `shape=trapezoid;perimeter=trapezoidPerimeter;fixedSize=1;size=15;${text}`;
const document = `shape=document;boundedLbl=1;size=0.2;${text}`;
/** A trapezoid whose upper side is a point. */
const triangle = `shape=trapezoid;perimeter=trapezoidPerimeter;size=0.5;${text}`;
const step = `shape=step;perimeter=stepPerimeter;fixedSize=1;size=12;${text}`;

/** The styles of shapes, by their names in the text. All others are rectangles. */
const shapes = new Map([
  ...['round', 'rounded', 'event'].map(name => [name, rounded] as const),
  ...['stadium', 'pill', 'terminal'].map(name => [name, stadium] as const),
  ...['subroutine', 'subproc', 'subprocess', 'framed-rectangle', 'fr-rect'].map(name => [name, process] as const),
  ...['cylinder', 'cyl', 'db', 'database'].map(name => [name, cylinder] as const),
  ...['circle', 'circ'].map(name => [name, circle] as const),
  ...['doublecircle', 'dbl-circ', 'double-circle'].map(name => [name, doubleCircle] as const),
  ...['ellipse'].map(name => [name, `ellipse;${text}`] as const),
  ...['diamond', 'diam', 'decision', 'question'].map(name => [name, rhombus] as const),
  ...['hexagon', 'hex', 'prepare'].map(name => [name, hexagon] as const),
  ...['lean_right', 'lean-r', 'lean-right', 'in-out'].map(name => [name, parallelogram] as const),
  ...['lean_left', 'lean-l', 'lean-left', 'out-in'].map(name => [name, `${parallelogram}flipH=1;`] as const),
  ...['trapezoid', 'trap-b', 'priority'].map(name => [name, trapezoid] as const),
  ...['inv_trapezoid', 'trap-t', 'manual'].map(name => [name, `${trapezoid}flipV=1;`] as const),
  ...['doc', 'document', 'docs', 'documents', 'lin-doc', 'lined-document'].map(name => [name, document] as const),
  ...['notch-rect', 'card', 'notched-rectangle'].map(name => [name, `shape=card;size=12;${text}`] as const),
  ...['odd', 'rect_left_inv_arrow'].map(name => [name, step] as const),
  ...['delay', 'half-rounded-rectangle'].map(name => [name, `shape=delay;${text}`] as const),
  ...['display', 'curv-trap', 'curved-trapezoid'].map(name => [name, `shape=display;${text}`] as const),
  ...['sl-rect', 'manual-input', 'sloped-rectangle'].map(name => [name, `shape=manualInput;size=12;${text}`] as const),
  ...['bow-rect', 'stored-data', 'bow-tie-rectangle'].map(
    name => [name, `shape=dataStorage;fixedSize=1;size=12;${text}`] as const,
  ),
  ...['notch-pent', 'loop-limit', 'notched-pentagon'].map(name => [name, `shape=loopLimit;size=12;${text}`] as const),
  ...['flag', 'paper-tape'].map(name => [name, `shape=tape;size=0.2;${text}`] as const),
  ...['win-pane', 'internal-storage', 'window-pane'].map(
    name => [name, `shape=internalStorage;dx=8;dy=8;${text}`] as const,
  ),
  ...['tri', 'extract', 'triangle'].map(name => [name, triangle] as const),
  ...['flip-tri', 'manual-file', 'flipped-triangle'].map(name => [name, `${triangle}flipV=1;`] as const),
  ['cloud', `ellipse;shape=cloud;${text}`],
  ['text', `text;align=center;verticalAlign=middle;${text}`],
]);

/**
 * A missing type becomes an empty name, which isn't in the map, so it ends up as a rectangle just
 * as unknown names do.
 */
export const getShapeStyle = (type = ''): string => shapes.get(type) ?? `rounded=0;${text}`;

/**
 * The colours of a group are appended after this, so a fill given in the text comes later than the
 * empty one here.
 */
export const groupStyle = `rounded=0;${text}verticalAlign=top;container=1;collapsible=0;dropTarget=1;fillColor=none;`;

/**
 * Strokes that aren't listed add nothing to the style of the line.
 */
const lineStyles: Record<string, string> = {
  dotted: 'dashed=1;',
  thick: 'strokeWidth=3;',
  invisible: 'strokeColor=none;',
};

/**
 * The values carry their own semicolon because they are put right behind "startArrow=" and
 * "endArrow=".
 */
const arrowHeads: Record<string, string> = {
  point: 'classic;',
  circle: 'oval;',
  cross: 'cross;',
};

/** `type` is such as "arrow_open" or "double_arrow_point". */
export function getLineStyle(type: string, stroke: string): string {
  // Only the word after the last underscore counts. "arrow_open" gives "open", which has no entry,
  // so the line gets no head. "double_arrow_point" gives "point", so both ends become classic. A
  // type without an underscore is looked up whole, as the index of -1 plus 1 is 0.
  const head = arrowHeads[type.slice(type.lastIndexOf('_') + 1)] ?? 'none;';
  const start = type.startsWith('double_') ? head : 'none;';
  return `edgeStyle=orthogonalEdgeStyle;rounded=1;html=1;startArrow=${start}endArrow=${head}${lineStyles[stroke] ?? ''}`;
}

/**
 * Only declarations with these names are carried over by name; dashes and bold text are handled
 * apart, as they turn into fixed entries.
 */
const properties: Record<string, string> = {
  fill: 'fillColor',
  stroke: 'strokeColor',
  'stroke-width': 'strokeWidth',
  color: 'fontColor',
  'font-size': 'fontSize',
};
/**
 * The whole value has to match: a hex colour, a single word, an rgb colour or a number with or
 * without px. Others, such as "1em" or a value with an equals sign, are dropped, so text can't
 * slip further entries into the style.
 */
const isPlain = /^(#[\da-f]{3,8}|[a-z]+|rgba?\([\d., %]+\)|[\d.]+(px)?)$/i;

/** Colours, widths and fonts that the text gives in CSS. */
export function convertCss(declarations: string[]): string {
  let style = '';
  // An element may hold several declarations, so "fill:#fff;stroke:red" is taken apart first.
  for (const declaration of declarations.flatMap(part => part.split(';'))) {
    // A part without a colon has no value, which is why the pattern below is tested against an
    // empty text instead.
    const [name, value] = declaration.split(':').map(part => part.trim());
    // Any dash pattern becomes the standard dashes; its numbers aren't kept. Weights count from
    // 600 up, so 700 is bold while 400 adds nothing.
    if (name === 'stroke-dasharray') style += 'dashed=1;';
    else if (name === 'font-weight' && /^(bold|[6-9]00)/.test(value)) style += 'fontStyle=1;';
    else if (properties[name] && isPlain.test(value ?? '')) style += `${properties[name]}=${value.replace(/px$/, '')};`;
  }
  // The entries keep the order of the declarations: "stroke-width:2px" and "color:red" give
  // "strokeWidth=2;fontColor=red;". Callers put classes before own styles, so the own ones come
  // last.
  return style;
}
