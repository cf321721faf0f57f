import { kit } from '../parts/interfaceParts';

export const WORDS = 'mockup wireframe user interface ui';

export const ACCENT = '#008cff';
const INK = '#666666';

/** Mockups are light on a dark page too: their other colours go with that. */
const COLORS = `fillColor=#ffffff;strokeColor=${INK};fontColor=${INK};`;

export const widget = kit('qzgraph.mockup', COLORS, WORDS);

/** A plain box with a text. */
export const BOX = `html=1;shadow=0;dashed=0;whiteSpace=wrap;${COLORS}fontSize=17;`;
export const FIELD = `${BOX}align=left;spacingLeft=5;`;
/** Invisible: it holds the parts of a widget together. */
export const GROUP = 'html=1;shadow=0;dashed=0;shape=qzgraph.mockup.misc.anchor;';

export const SELECTED = `fillColor=${ACCENT};fontColor=#ffffff;`;

/** The style of cells of which one is selected. */
export const select =
  (selected: number, style: string | ((index: number) => string)) =>
  (index: number): string =>
    (typeof style === 'string' ? style : style(index)) + (index === selected ? SELECTED : '');
