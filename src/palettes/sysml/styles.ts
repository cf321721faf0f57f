import type { CellsEntry, Size, VertexTemplate } from '../../editor/sidebar';
import { entry } from '../parts/cells';
import { stack } from '../parts/stacks';

/** Cells in a container take its colours. */
export const INHERIT = 'strokeColor=inherit;fillColor=inherit;gradientColor=inherit;';

/** The compartments of a block: rows below each other, to which the block adapts its height. */
export const STACK =
  'fontStyle=1;align=center;verticalAlign=middle;childLayout=stackLayout;horizontal=1;horizontalStack=0;resizeParent=1;' +
  'resizeParentMax=0;resizeLast=0;marginBottom=0;';

export const CENTRED =
  'html=1;align=center;spacing=0;verticalAlign=middle;strokeColor=none;fillColor=none;whiteSpace=wrap;';
export const NAME = `${CENTRED}fontStyle=1;`;
export const HEADING = `${CENTRED}fontSize=10;fontStyle=2;`;
const itemRow = (inset: number): string =>
  `html=1;align=left;spacing=0;spacingLeft=${inset};verticalAlign=middle;strokeColor=none;fillColor=none;whiteSpace=wrap;`;
export const ITEM = itemRow(8);
export const WIDE_ITEM = itemRow(10);
export const UNDERLINED =
  'html=1;align=center;spacing=0;spacingLeft=10;spacingRight=10;verticalAlign=middle;strokeColor=none;fillColor=none;' +
  'whiteSpace=wrap;fontStyle=4;';

const DIVIDER =
  'line;strokeWidth=0.25;fillColor=none;align=left;verticalAlign=middle;spacingTop=-1;spacingLeft=3;spacingRight=3;' +
  'rotatable=0;labelPosition=right;points=[];portConstraint=eastwest;';

/** The words in the upper left tab of a frame. */
export const FRAME_TEXT = 'align=left;spacingLeft=5;verticalAlign=top;spacingTop=-3;';

/** A row: its text, height and style. */
export type Row = readonly [value: string, height: number, style: string];
export const divider: Row = ['', 8, DIVIDER];

export const block = (size: Size, rows: readonly Row[], style = STACK): VertexTemplate =>
  stack(
    '',
    style,
    size,
    0,
    rows.map(([value, height, rowStyle]) => ({ value, style: rowStyle, size: [0, height] })),
  );

export const blockEntry = (title: string, tags: string, size: Size, rows: readonly Row[], style = STACK): CellsEntry =>
  entry(title, tags, size, block(size, rows, style));
