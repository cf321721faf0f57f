/** The styles of shapes that are made of rows: tables of databases and classes. */

export const databaseTable = {
  table:
    'shape=table;startSize=30;container=1;collapsible=1;childLayout=tableLayout;fixedRows=1;rowLines=0;fontStyle=1;' +
    'align=center;resizeLast=1;html=1;',
  row:
    'shape=tableRow;horizontal=0;startSize=0;swimlaneHead=0;swimlaneBody=0;fillColor=none;collapsible=0;dropTarget=0;' +
    'points=[[0,0.5],[1,0.5]];portConstraint=eastwest;top=0;left=0;right=0;strokeColor=inherit;',
  cell:
    'shape=partialRectangle;connectable=0;fillColor=none;top=0;left=0;bottom=0;right=0;overflow=hidden;' +
    'whiteSpace=wrap;html=1;',
};

/**
 * Style strings for a class box, its text rows and the line between them. The box stacks its
 * children downwards, since horizontalStack is 0, and starts below a title of 26. A row offers two
 * connection points, halfway down its left and right edges: [0,0.5] and [1,0.5]. The divider's
 * empty list offers none. Each string ends in a semicolon, so that further keys can be appended
 * directly.
 */
export const classShape = {
  box:
    'swimlane;fontStyle=1;align=center;verticalAlign=top;childLayout=stackLayout;horizontal=1;startSize=26;' +
    'horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;collapsible=1;marginBottom=0;' +
    'whiteSpace=wrap;html=1;',
  row:
    'text;strokeColor=none;fillColor=none;align=left;verticalAlign=top;spacingLeft=4;spacingRight=4;overflow=hidden;' +
    'rotatable=0;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;whiteSpace=wrap;html=1;',
  divider:
    'line;strokeWidth=1;fillColor=none;align=left;verticalAlign=middle;spacingTop=-1;spacingLeft=3;spacingRight=3;' +
    'rotatable=0;labelPosition=right;points=[];portConstraint=eastwest;strokeColor=inherit;',
};
