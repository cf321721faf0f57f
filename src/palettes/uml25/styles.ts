/*
 * Supplies the style strings and row templates from which UML shapes are put together: boxes that
 * stack their children, the rows that go into them, and frames, lifelines, notes and flows. A
 * style is a run of entries that each end in a semicolon, which is what lets fragments be joined
 * by plain concatenation. Rows are wrapped by `item` with a width of 0 and a height, and the
 * stacking box sets the width. Everything here is a constant or a pure function, so no order of
 * calls matters.
 */
import type { VertexTemplate } from '../../editor/sidebar';

/** A box of compartments below a heading. */
export const compartments = (fontStyle: number, verticalAlign: string, startSize: number): string =>
  `swimlane;fontStyle=${fontStyle};align=center;verticalAlign=${verticalAlign};childLayout=stackLayout;horizontal=1;` +
  `startSize=${startSize};horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;collapsible=0;` +
  'marginBottom=0;html=1;whiteSpace=wrap;';

/**
 * `font` is spliced in before the last entry, so it has to be empty or end with a semicolon;
 * otherwise it would run into whiteSpace. The two points limit fixed connections to the middle of
 * the left and right sides.
 */
const row = (align: string, font: string): string =>
  `text;html=1;strokeColor=none;fillColor=none;align=${align};verticalAlign=middle;spacingLeft=4;spacingRight=4;` +
  `overflow=hidden;rotatable=0;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;${font}whiteSpace=wrap;`;
export const ROW = row('left', '');
export const CENTRED_ROW = row('center', '');
/** For what a classifier inherits. */
export const GREY_ROW = row('left', 'fontColor=#808080;');
/**
 * Unlike `row` it neither clips its text nor restricts the sides of ports.
 */
export const headingRow = (align = 'center'): string =>
  `html=1;strokeColor=none;fillColor=none;align=${align};verticalAlign=middle;spacingLeft=4;spacingRight=4;` +
  'rotatable=0;points=[[0,0.5],[1,0.5]];resizeWidth=1;whiteSpace=wrap;';

export const PART = 'html=1;align=center;verticalAlign=middle;rotatable=0;whiteSpace=wrap;';
/**
 * A startSize of 0 leaves no title band, and without stroke and fill just the children are seen.
 */
export const INNER_STRUCTURE =
  'swimlane;fontStyle=1;align=center;verticalAlign=top;horizontal=1;startSize=0;collapsible=0;marginBottom=0;html=1;' +
  'strokeColor=none;fillColor=none;';
export const componentRow = (align = 'left'): string =>
  `html=1;align=${align};spacingLeft=4;verticalAlign=top;strokeColor=none;fillColor=none;whiteSpace=wrap;`;
/** Compartments without a heading. */
export const STACK_BOX =
  'fontStyle=1;align=center;verticalAlign=top;childLayout=stackLayout;horizontal=1;horizontalStack=0;resizeParent=1;' +
  'resizeParentMax=0;resizeLast=0;marginBottom=0;';
export const PART_EDGE =
  'edgeStyle=none;endArrow=none;verticalAlign=middle;labelBackgroundColor=none;endSize=12;html=1;align=left;endFill=0;' +
  'spacingLeft=4;';

export const FRAME =
  'shape=umlFrame;whiteSpace=wrap;html=1;pointerEvents=0;recursiveResize=0;container=1;collapsible=0;';
/**
 * The JSON in newEdgeStyle must stay free of semicolons, because a style is split at them.
 */
export const LIFELINE =
  'shape=umlLifeline;perimeter=lifelinePerimeter;whiteSpace=wrap;html=1;container=1;dropTarget=0;collapsible=0;' +
  'recursiveResize=0;outlineConnect=0;portConstraint=eastwest;newEdgeStyle={"curved":0,"rounded":0};';

/** A note with a folded corner; `align` and what follows it differ. */
export const note = (more: string): string =>
  `shape=note2;boundedLbl=1;whiteSpace=wrap;html=1;size=25;verticalAlign=top;${more}`;

/** Flows of activities. */
export const OPEN_FLOW =
  'endArrow=open;html=1;rounded=0;align=center;verticalAlign=top;endFill=0;labelBackgroundColor=none;endSize=6;';
/**
 * With absoluteArcSize the arcSize is a fixed measure, not a percentage, so corners stay alike at
 * all sizes.
 */
export const ROUNDED_NODE = 'html=1;rounded=1;absoluteArcSize=1;arcSize=10;whiteSpace=wrap;';

const DIVIDER =
  'line;strokeWidth=1;fillColor=none;align=left;verticalAlign=middle;spacingTop=-1;spacingLeft=3;spacingRight=3;' +
  'rotatable=0;labelPosition=right;points=[];portConstraint=eastwest;';
export const divider: VertexTemplate = { style: DIVIDER, size: [40, 8] };

/** A row of a stack, which gives it its width. */
export const item = (
  value: string,
  height: number,
  style: string,
  ...children: VertexTemplate['children'] & object
): VertexTemplate => ({ value, style, size: [0, height], children });
