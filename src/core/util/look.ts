import { qzImage } from './qzImage';

/**
 * How everything looks that lies above a diagram while it is edited: handles, selections, guides, previews, arrows.
 *
 * There is one set for light and dark canvases: each colour stands out against both, and each icon brings its own
 * light ground. Sizes are in screen pixels and don't follow the zoom.
 */

const ACCENT = '#2a7de1';
const LIGHT = '#ffffff';
/** Marks what changes a detail instead of the place or the size. */
const DETAIL = '#ffd34d';
const DETAIL_LINE = '#a86a00';

export const colors = {
  accent: ACCENT,
  handleFill: LIGHT,
  handleStroke: ACCENT,
  detailFill: DETAIL,
  /** Frames of cells that can't be changed. They have no handles, so the frame alone has to stand out from the outline. */
  locked: '#f08c00',
  /** A cell that can take what is dragged over it, and one that can't. */
  valid: ACCENT,
  invalid: '#d92d20',
  guide: '#f0620a',
};

export const sizes = {
  /** Handles without an icon. */
  handle: 7,
  /** Lines of selections and guides. */
  line: 1,
  /** Outlines of cells under the pointer. */
  highlight: 2,
};

/** The band beside what is selected. It lets colours, dashes and heads be seen. */
export const band = {
  width: 2,
  /** Between the band and what it lies beside: colours are judged by what is next to them. */
  gap: 1,
  opacity: 0.6,
  /** Without handles, the band alone has to show what is selected. */
  opacityAlone: 0.9,
  /** Around the parent of a selected cell: it isn't selected itself. */
  opacityOfParent: 0.25,
};

const icon = (size: number, content: string): qzImage =>
  new qzImage(
    'data:image/svg+xml,' +
      encodeURIComponent(
        `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}">${content}</svg>`,
      ),
    size,
    size,
  );

/** Sizes of handles that are round, and of those that are rhombs. */
const HANDLE = 11;
const DETAIL_HANDLE = 13;
const disc = (fill: string, stroke: string): qzImage =>
  icon(HANDLE, `<circle cx="5.5" cy="5.5" r="4.75" fill="${fill}" stroke="${stroke}" stroke-width="1.5"/>`);

/**
 * An end at a shape. The light around it is for blue shapes. It lets the outline of the shape through, which runs close by
 * in the corner of a rhombus.
 */
const end = (inside = ''): qzImage =>
  icon(
    HANDLE,
    `<circle cx="5.5" cy="5.5" r="4.6" fill="none" stroke="${LIGHT}" stroke-width="1.2" stroke-opacity="0.5"/>` +
      `<circle cx="5.5" cy="5.5" r="4" fill="${ACCENT}"/>${inside}`,
  );

/** Drawn twice, so that lines have a light border on dark canvases. */
const lines = (path: string, width: number): string =>
  [
    [LIGHT, width + 2],
    [ACCENT, width],
  ]
    .map(
      ([color, stroke]) =>
        `<path d="${path}" fill="none" stroke="${color}" stroke-width="${stroke}" stroke-linecap="round" stroke-linejoin="round"/>`,
    )
    .join('');

const ARROW = 26;
const arrow = (degrees: number): qzImage =>
  icon(
    ARROW,
    `<path transform="rotate(${degrees} 13 13)" d="M13 4 21 13h-4.5v8h-7v-8H5z" fill="${ACCENT}" stroke="${LIGHT}" stroke-width="1.5" stroke-linejoin="round"/>`,
  );

export const icons = {
  /** Sizes of vertices, waypoints and loose ends of edges. */
  handle: disc(LIGHT, ACCENT),
  /** Bends an edge where it is straight. Smaller than the handles of bends that are there. */
  newBend: icon(9, `<circle cx="4.5" cy="4.5" r="3.5" fill="${LIGHT}" stroke="${ACCENT}" stroke-width="1.5"/>`),
  /** An end of an edge that is connected to a cell, and one that is fixed to one of its connection points. */
  connectedEnd: end(),
  fixedEnd: end(`<circle cx="5.5" cy="5.5" r="1.7" fill="${LIGHT}"/>`),
  label: disc(DETAIL, DETAIL_LINE),
  /** A parameter of a shape, such as the size of a folded corner. */
  detail: icon(
    DETAIL_HANDLE,
    `<path d="M6.5 1.2 11.8 6.5 6.5 11.8 1.2 6.5z" fill="${DETAIL}" stroke="${DETAIL_LINE}" stroke-width="1.3" stroke-linejoin="round"/>`,
  ),
  rotate: icon(21, lines('M15.6 7.4A6 6 0 1 0 16.5 10.8M16.2 3.6v4.1h-4.1', 1.8)),
  /** Moves a node of a tree with everything below it. */
  move: icon(
    24,
    lines(
      'M12 4.5v15M4.5 12h15M9.5 7 12 4.5 14.5 7M9.5 17l2.5 2.5 2.5-2.5M7 9.5 4.5 12 7 14.5M17 9.5l2.5 2.5-2.5 2.5',
      1.6,
    ),
  ),
  /** Where edges can be fixed to a cell. */
  connectionPoint: icon(9, `<circle cx="4.5" cy="4.5" r="2.5" fill="${LIGHT}" stroke="${ACCENT}" stroke-width="1.2"/>`),
  /** Moves a row of a table. */
  row: icon(
    17,
    `<rect x="3.5" y="1.5" width="10" height="14" rx="3" fill="${LIGHT}" stroke="${ACCENT}"/>` +
      `<path d="M7 5v.01M7 8.5v.01M7 12v.01M10 5v.01M10 8.5v.01M10 12v.01" stroke="${ACCENT}" stroke-width="1.6" stroke-linecap="round"/>`,
  ),
  /** Takes what is dropped as the loose end of an edge. */
  end: icon(
    25,
    `<circle cx="12.5" cy="12.5" r="10" fill="${ACCENT}" stroke="${LIGHT}" stroke-width="1.5"/>` +
      `<circle cx="12.5" cy="12.5" r="3.5" fill="${LIGHT}"/>`,
  ),
  /** Gives a cell the look of what is dropped on it. */
  replace: icon(
    ARROW,
    `<circle cx="13" cy="13" r="11" fill="${ACCENT}" stroke="${LIGHT}" stroke-width="1.5"/>` +
      `<path d="M7.5 11.5a5.7 5.7 0 0 1 10.2-2.2M18 6.5v3.2h-3.2M18.5 14.5a5.7 5.7 0 0 1-10.2 2.2M8 19.5v-3.2h3.2" fill="none" stroke="${LIGHT}" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round"/>`,
  ),
  arrowUp: arrow(0),
  arrowRight: arrow(90),
  arrowDown: arrow(180),
  arrowLeft: arrow(270),
};
