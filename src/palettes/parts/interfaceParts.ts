import type { CellsEntry, CellTemplate, Point, ShapeEntry, Size, VertexTemplate } from '../../editor/sidebar';

/** What the palettes for drawings of user interfaces build their widgets from. */

/** Styles are put together from what many widgets have in common and what is their own: the last value holds. */
const tidy = (style: string): string => {
  const entries = new Map<string, string>();
  for (const entry of style.split(';')) if (entry) entries.set(entry.split('=')[0], entry);
  return `${[...entries.values()].join(';')};`;
};

/** A cell in a widget. */
export const part = (style: string, at: Point, size: Size, value = ''): VertexTemplate => ({
  value,
  style: tidy(style),
  at,
  size,
});

const TEXT = 'text;html=1;strokeColor=none;fillColor=none;align=left;verticalAlign=middle;whiteSpace=wrap;';

/** A text of its own in a widget. */
export const label = (value: string, at: Point, size: Size, style = ''): VertexTemplate =>
  part(TEXT + style, at, size, value);

interface Series {
  size: Size;
  /** Where the first one stands. */
  at?: Point;
  /** From one to the next. */
  step: Point;
  /** The style of all parts, or of the one with the given index. */
  style: string | ((index: number) => string);
}

/** Cells of the same size beside or below each other. */
export const series = (texts: readonly string[], { size, at = [0, 0], step, style }: Series): VertexTemplate[] =>
  texts.map((text, i) =>
    part(typeof style === 'string' ? style : style(i), [at[0] + i * step[0], at[1] + i * step[1]], size, text),
  );

/** A widget of several cells that move together; users change the text of each. */
export const composed = (
  title: string,
  tags: string,
  style: string,
  size: Size,
  children: readonly CellTemplate[],
): CellsEntry => ({ title, tags, size, cells: [{ style: tidy(style), size, children }] });

/**
 * How the widgets of a kit are written down: the space of their names, what their styles have in common, their words.
 */
export const kit =
  (space: string, common: string, words: string) =>
  (title: string, shape: string, size: Size, style = '', further = '', value = ''): ShapeEntry => ({
    title,
    value,
    style: tidy(`html=1;shadow=0;dashed=0;shape=${space}.${shape};${common}${style}`),
    size,
    tags: `${words} ${further}`.trim(),
  });

/** For what holds the things that users put on it: they move along, and each is picked by itself. */
export const HOLDER = 'container=1;collapsible=0;';
/** Screens and windows don't stretch what they hold. */
export const FRAME = `${HOLDER}recursiveResize=0;`;

/** Texts below each other, to which users add others. What holds them is as large as they are together. */
export const ROWS = 'childLayout=stackLayout;horizontalStack=0;resizeParentMax=0;';
/** The same beside each other. */
export const COLUMNS = 'childLayout=stackLayout;resizeParentMax=0;';
/** An item that is as wide as its text. */
export const FITTED = 'whiteSpace=nowrap;autosize=1;spacingLeft=5;spacingRight=5;';

/** A single line. Its end is cut off where it has no room, as in a real window. */
export const LINE = 'whiteSpace=nowrap;overflow=hidden;';

/** An icon, which keeps its proportions. */
export const icon = (name: string, at: Point, size: number, colour: string, set = 'gmdl.icons'): VertexTemplate =>
  part(`html=1;pointerEvents=1;shape=qzgraph.${set}.${name};strokeColor=none;fillColor=${colour};`, at, [size, size]);
