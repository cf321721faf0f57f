import type { CellsEntry, CellTemplate, Point, Size, VertexTemplate } from '../../editor/sidebar';

/** What the palette of the toolkit builds its components from. */

/** The style of a shape of the toolkit. */
export const shaped = (name: string, style: string): string =>
  `html=1;shadow=0;dashed=0;shape=qzgraph.bootstrap.${name};${style}`;

/** A cell that takes the colours of the one around it. */
export const INHERIT = 'strokeColor=inherit;fillColor=inherit;gradientColor=inherit;fontColor=inherit;';

/** x, y, width and height. */
export type Box = readonly [x: number, y: number, width: number, height: number];

export const cell = (
  value: string,
  style: string,
  [x, y, ...size]: Box,
  ...children: CellTemplate[]
): VertexTemplate => ({
  value,
  style,
  at: [x, y],
  size,
  children,
});

/** A cell that keeps its distance from a corner or side of the one around it: [1, 0] is the upper right corner. */
export const pinned = (
  value: string,
  style: string,
  anchor: Point,
  [x, y, ...size]: Box,
  ...children: CellTemplate[]
): VertexTemplate => ({ value, style, anchor, offset: [x, y], size, children });

export const entry = (title: string, tags: string, size: Size, ...cells: CellTemplate[]): CellsEntry => ({
  title,
  tags,
  size,
  cells,
});

/** One cell that is the whole component. */
export const single = (
  title: string,
  tags: string,
  value: string,
  style: string,
  size: Size,
  ...children: CellTemplate[]
) => entry(title, tags, size, cell(value, style, [0, 0, ...size], ...children));

/** The colours of a component by what it says. */
export interface Role {
  name: string;
  fill: string;
  border: string;
  header: string;
  text: string;
  /** The line colour of components that are white inside. */
  outline: string;
  outlineText: string;
}

const role = (
  name: string,
  [fill, border, header]: readonly [string, string, string],
  text = '#ffffff',
  outline = fill,
  outlineText = outline,
): Role => ({ name, fill, border, header, text, outline, outlineText });

export const roles: readonly Role[] = [
  role('Primary', ['#0085FC', '#0071D5', '#0081F4']),
  role('Secondary', ['#6C767D', '#5B646A', '#697279']),
  role('Success', ['#33A64C', '#2B8D40', '#31A14A']),
  role('Danger', ['#DB2843', '#BA2239', '#D42741']),
  role('Warning', ['#FFBC26', '#D89F20', '#F7B625']),
  role('Info', ['#1CA5B8', '#188C9C', '#1BA0B2']),
  role('Light', ['#F8F9FA', '#D2D3D4', '#F0F1F2'], '#212529', '#F8F9FA', '#212529'),
  role('Dark', ['#343A40', '#2C3136', '#32383E'], '#ffffff', '#6C767D', '#212529'),
];

const STACK =
  'childLayout=stackLayout;horizontal=%;startSize=0;horizontalStack=%;resizeParent=1;resizeParentMax=0;resizeLast=0;' +
  'collapsible=0;marginBottom=0;whiteSpace=wrap;html=1;';
/** Puts the cells of a container beside or below each other. */
const layout = (isRow: boolean): string => STACK.replace('%', isRow ? '0' : '1').replace('%', isRow ? '1' : '0');

/** An invisible container whose cells have its colours. */
export const stack = (isRow: boolean, fill = '#6C767D', text = '#ffffff'): string =>
  `swimlane;shape=qzgraph.bootstrap.anchor;strokeColor=none;fillColor=${fill};fontColor=${text};fontStyle=0;${layout(isRow)}`;

export const LIST = `swimlane;fontStyle=0;${layout(false)}strokeColor=none;fillColor=none;`;
export const MENU =
  'swimlane;container=1;shape=qzgraph.bootstrap.rrect;rSize=5;strokeColor=#999999;fillColor=#ffffff;fontStyle=0;' +
  layout(false);

/** Cells in a stack have connection points at both ends. */
export const ENDS = 'points=[[0,0.5],[1,0.5]];portConstraint=eastwest;rotatable=0;whiteSpace=wrap;html=1;';

const arrow = (direction: string, colour: string): string =>
  `shape=triangle;direction=${direction};fillColor=${colour};strokeColor=none;perimeter=none;`;

/** The sign of what opens. */
export const caret = (colour = '#ffffff', direction = 'south', style = ''): VertexTemplate => {
  const [anchor, box]: [Point, Box] =
    direction === 'west'
      ? [
          [0, 0.5],
          [10, -5, 5, 10],
        ]
      : [[1, 0.5], direction === 'east' ? [-15, -5, 5, 10] : [-17, -2.5, 10, 5]];
  return pinned('', arrow(direction, colour) + style, anchor, box);
};
export { arrow };

/** Where a button stands in its row or column: the outer ones have round corners there. */
export const getEnd = (index: number, count: number, isRow: boolean): string => {
  if (index === 0) return isRow ? 'leftButton' : 'topButton';
  if (index === count - 1) return isRow ? 'rightButton' : 'bottomButton';
  return '';
};

export const LINK_BLUE = '#0085FC';
const GREY_PICTURE = 'fillColor=#868E96;strokeColor=#DFDFDF;fontColor=#DEE2E6;';

/** The place of a picture at the top, the bottom or the left of a card. */
export const picture = (side: 'top' | 'bottom' | 'left' = 'top'): string =>
  shaped(`${side}Button`, `rSize=5;perimeter=none;whiteSpace=wrap;${GREY_PICTURE}resizeWidth=1;fontSize=18;`);

export const primaryButton = (align = ''): string =>
  shaped(
    'rrect',
    `rSize=5;perimeter=none;whiteSpace=wrap;${align}fillColor=#0085FC;strokeColor=none;fontColor=#ffffff;resizeWidth=1;fontSize=14;`,
  );

/** Headings and what follows them in a label. */
export const BREAK = '<br style="font-size: 14px">';
export const heading = (value: string, size = 20): string =>
  `<b><font style="font-size: ${size}px">${value}</font></b>`;
export const sized = (value: string, size: number): string => `<font style="font-size: ${size}px">${value}</font>`;

export const EMAIL = 'email@example.com';
