import type { EdgeEntry, ShapeEntry, Size } from '../../editor/sidebar';
import { type Group, illustrations } from './aws4GeneralRows';
import { getName, type Icon, readRows } from './rows';

/** What the two families for the stencils of `aws4` have in common. */

export const PACKAGE = 'qzgraph.aws4';
/** The side of a square with an icon. */
export const SIDE = 78;

export const LABEL_BELOW =
  'dashed=0;verticalLabelPosition=bottom;verticalAlign=top;align=center;html=1;fontSize=12;fontStyle=0;aspect=fixed;';

/** Four places on each side and the corners, where connections end. */
export const POINTS =
  'points=[[0,0,0],[0.25,0,0],[0.5,0,0],[0.75,0,0],[1,0,0],[0,1,0],[0.25,1,0],[0.5,1,0],[0.75,1,0],[1,1,0],' +
  '[0,0.25,0],[0,0.5,0],[0,0.75,0],[1,0.25,0],[1,0.5,0],[1,0.75,0]];';

/** A plain icon in one colour. */
export const plainStyle = (fill: string, keys = 'pointerEvents=1;'): string =>
  `sketch=0;outlineConnect=0;fontColor=#232F3E;gradientColor=none;${fill}strokeColor=none;${LABEL_BELOW}${keys}shape=${PACKAGE}.`;

/** An icon that its style names; the shape before it paints the square. */
export const getIconStyle = (style: string, shape: string, key: string, name: string): string =>
  `${style}${shape};${key}=${PACKAGE}.${name};`;

export const plainEntry =
  (style: string, words: string) =>
  ({ title, name, words: own, size = [48, 48] }: Icon): ShapeEntry => ({
    title,
    style: `${style}${name};`,
    size,
    tags: [PACKAGE, own, words],
  });

export const WORDS = 'aws amazon web service';
const ends = [
  { side: 'left', start: true, end: false },
  { side: 'left', start: false, end: true },
  { side: 'double', start: true, end: true },
];

export function createArrows(): EdgeEntry[] {
  const create = (title: string, head: string, filled: 0 | 1): EdgeEntry[] =>
    ends.map(({ side, start, end }) => {
      const fills = (start ? `startFill=${filled};` : '') + (end ? `endFill=${filled};` : '');
      const heads = `endArrow=${end ? head : 'none'};elbow=vertical;startArrow=${start ? head : 'none'};`;
      return {
        title: `${title}${side})`,
        edge: `edgeStyle=orthogonalEdgeStyle;html=1;${heads}${fills}strokeColor=#545B64;rounded=0;`,
        size: [100, 0],
        tags: [PACKAGE, '', `${WORDS} arrows arrow ${title.replace(/[(,]/g, '')}${side}`.toLowerCase()],
      };
    });
  return [...create('Default (', 'block', 1), ...create('Open (thin, ', 'openThin', 0), ...create('Open (', 'open', 0)];
}

const illustrationStyle = plainStyle('fillColor=#7F8C9B;', '');

export const createIllustrations = (): ShapeEntry[] =>
  readRows(illustrations).map(({ title, name, words, size }) => ({
    value: title,
    style: `${illustrationStyle}${name};pointerEvents=1`,
    size: size as Size,
    tags: [PACKAGE, words, `${WORDS} illustrations`],
  }));

/** A frame with its icon in a corner, in the way of the shape, or above the middle. */
export function createGroup(
  group: Group,
  shape: string,
  colour = group.colour,
  fill = group.fill ?? 'none',
): ShapeEntry {
  const { title, dashed, centred, plain } = group;
  const label = centred ? 'align=center;spacingTop=20;' : `align=left;spacingLeft=${plain ? 6 : 30};`;
  const icon = `shape=${PACKAGE}.${centred ? 'groupCenter' : shape};grIcon=${PACKAGE}.group_${getName(title)};`;
  return {
    value: title,
    style:
      'sketch=0;outlineConnect=0;html=1;whiteSpace=wrap;fontSize=12;fontStyle=0;container=1;collapsible=0;' +
      `recursiveResize=0;pointerEvents=0;${plain ? '' : icon}strokeColor=${colour};fontColor=${colour};` +
      `verticalAlign=top;${label}fillColor=${fill};${dashed ? 'dashed=1;' : ''}`,
    size: [200, 150],
    tags: [PACKAGE, title, `${WORDS} group frame container`],
  };
}
