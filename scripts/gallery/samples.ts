/*
 * Says in which sizes and styles vertex shapes and edges are to be shown, as plain data without
 * any drawing. Two lists hold samples that apply to whole groups, one for vertices and one for
 * edges, while a table by shape name adds styles that make sense for that shape alone. The table
 * is put together from the five imported ones and then its own entries. Since later keys win, an
 * entry written here replaces the whole list that an imported table has for the same name; the two
 * lists are not joined.
 */
import { engineeringStyles } from './engineering.samples';
import { generalStyles } from './general.samples';
import { iconStyles } from './icons.samples';
import { interfaceStyles } from './interfaces.samples';
import { notationStyles } from './notations.samples';

/** A cell of the gallery: its size and what its style adds to that of its row. */
export interface Sample {
  /**
   * Differs within each of the two lists but not between them: "default" and "sketched" stand in
   * both, so a title alone doesn't identify a sample.
   */
  title: string;
  /**
   * Vertices range from 20 to 120, so that a shape is seen both tiny and at a common size. Edges
   * all have 100, which leaves the height, the bends and the ends as what differs between them.
   */
  width: number;
  /**
   * May be 0 for an edge, which then has both ends at the same level, as in "default" and "thick".
   * The edge samples whose style starts with bends have 50, which gives the line room to turn; the
   * others have 0 or 30. For vertices the height goes from 12 to 90.
   */
  height: number;
  /**
   * Pairs of key and value, or bare words such as bends, each closed by a semicolon. The last one
   * needs its semicolon too, because the text is added to another style: without it, the next key
   * would run into the value before it. An empty string leaves the style of the row as it is. In
   * edge samples, startArrow=MARKER holds a fixed word in the place of the name of a line end, so
   * the same sample can serve for any of them.
   */
  style: string;
}

/** The columns of vertex shapes. */
export const vertexSamples: Sample[] = [
  { title: 'default', width: 120, height: 60, style: '' },
  { title: 'square, own label area', width: 70, height: 70, style: 'boundedLbl=1;' },
  { title: 'tall, rounded', width: 50, height: 90, style: 'rounded=1;' },
  { title: 'tiny', width: 20, height: 12, style: 'fontSize=5;' },
  {
    title: 'shadow, glass, gradient',
    width: 100,
    height: 60,
    style: 'shadow=1;glass=1;rounded=1;gradientColor=#7ea6e0;',
  },
  { title: 'no fill, thick, dashed', width: 100, height: 60, style: 'fillColor=none;strokeWidth=3;dashed=1;' },
  { title: 'direction south', width: 100, height: 60, style: 'direction=south;' },
  { title: 'rotated, flipped', width: 90, height: 50, style: 'rotation=30;flipH=1;' },
  { title: 'drawn by hand', width: 100, height: 60, style: 'comic=1;' },
  { title: 'sketched', width: 100, height: 60, style: 'sketch=1;curveFitting=1;jiggle=2;' },
];

/**
 * Used twice below, with the outlines standard and end, so a word added here gives two more event
 * styles. The words are split at single spaces.
 */
const symbols =
  'message timer escalation conditional link error cancel compensation signal multiple parallelMultiple terminate star';
/**
 * First the six outlines without a symbol, then the 13 symbols in a standard outline, then the
 * same 13 in an end outline: 32 styles in all. The seventh, for example, is
 * outline=standard;symbol=message; and the twentieth outline=end;symbol=message;. The other four
 * outlines are not combined with symbols, which keeps the row from growing to 6 × 13 further
 * cells.
 */
const eventStyles = [
  ...['standard', 'eventNonint', 'catching', 'boundNonint', 'throwing', 'end'].map(outline => `outline=${outline};`),
  ...symbols.split(' ').map(symbol => `outline=standard;symbol=${symbol};`),
  ...symbols.split(' ').map(symbol => `outline=end;symbol=${symbol};`),
];

/** Further styles worth seeing, by shape name. */
export const furtherStyles: Record<string, string[]> = {
  ...generalStyles,
  ...engineeringStyles,
  ...interfaceStyles,
  ...iconStyles,
  ...notationStyles,
  cube: ['size=20;darkOpacity=0.1;darkOpacity2=0.2;', 'size=20;darkOpacity=-0.5;darkOpacity2=-0.2;'],
  note: ['darkOpacity=0.1;size=30;'],
  cylinder3: ['lid=0;', 'size=0;', 'lid=0;boundedLbl=1;'],
  folder: [
    'tabWidth=40;tabHeight=20;tabPosition=left;boundedLbl=1;labelInHeader=1;',
    'tabWidth=40;tabHeight=20;boundedLbl=1;labelInHeader=1;rounded=1;',
    'tabPosition=left;rounded=1;absoluteArcSize=1;arcSize=10;folderSymbol=triangle;',
  ],
  parallelogram: ['fixedSize=1;', 'size=0.5;'],
  hexagon: ['fixedSize=1;size=200;'],
  process: ['rounded=1;arcSize=40;', 'fixedSize=1;'],
  callout: ['position=0.2;position2=0;rounded=1;', 'boundedLbl=1;size=20;position2=0.9;'],
  rhombus: ['double=1;'],
  lineEllipse: ['line=vertical;'],
  partialRectangle: ['top=0;right=0;', 'left=0;right=0;fillColor=none;', 'top=0;bottom=0;left=0;right=0;'],
  extended: [
    'double=1;',
    'double=1;symbol0=umlActor;symbol0Width=20;symbol0Height=30;symbol0Align=right;symbol0Spacing=6;',
    'rounded=1;symbol0=startState;symbol0Width=14;symbol0Height=14;symbol0ArcSpacing=0.5;symbol1=plus;symbol1Width=14;symbol1Height=14;symbol1Align=center;symbol1VerticalAlign=bottom;',
  ],
  umlState: [
    'rounded=1;umlStateConnection=connPointRefEntry;boundedLbl=1;',
    'umlStateConnection=connPointRefExit;umlStateSymbol=collapseState;',
  ],
  umlLifeline: ['participant=umlActor;size=35;', 'participant=cube;size=25;lifelineDashed=0;', 'size=200;'],
  umlFrame: ['swimlaneFillColor=#ffe6cc;', 'width=500;height=20;'],
  'qzgraph.basic.rect': [
    'rectStyle=rounded;size=15;',
    'rectStyle=fold;size=15;',
    'rectStyle=invRound;size=15;rectOutline=double;indent=20;',
    'rectStyle=rounded;size=20;rectOutline=frame;indent=20;',
    'topLeftStyle=snip;topRightStyle=rounded;bottomRightStyle=fold;size=15;rectOutline=double;indent=15;',
    'rectStyle=rounded;size=15;bottomLeftStyle=square;bottomRightStyle=square;bottom=0;rectOutline=double;indent=20;',
    'rectStyle=rounded;size=15;right=0;left=0;',
    'rectStyle=snip;size=15;bottom=0;rectOutline=frame;indent=20;',
    'fillColor2=#ff9999;indent=20;rectStyle=fold;size=12;',
    'fillColor2=#ff9999;gradientColor2=#ffff99;gradientDirection2=east;indent=30;rectStyle=snip;size=15;',
  ],
  'qzgraph.c4.webBrowserContainer2': ['strokeColor=#118ACD;fillColor=#23A2D9;strokeColor2=#0E7DAD;'],
  'qzgraph.er.entity': ['buttonStyle=rect;buttonText=Order;', 'buttonStyle=dblFrame;'],
  'qzgraph.er.attribute': ['buttonStyle=dblFrame;fillColor=#fff2cc;'],
  'qzgraph.er.has': ['buttonStyle=dblFrame;fillColor=#fff2cc;'],
  'qzgraph.er.entityExt': ['buttonStyle=rect;subText=+ id,+ name;fontSize=11;fillColor=#1061B0;'],
  'qzgraph.er.hierarchy': [
    'buttonStyle=rect;buttonText=main,type;subText=sub,types;fontSize=11;',
    'buttonStyle=dblFrame;fillColor=#fff2cc;fontSize=11;',
  ],
  'qzgraph.er.chen': ['fontSize=6;'],
  'qzgraph.er.infEng': ['fontSize=5;'],
  'qzgraph.er.bachman': ['fontSize=5;'],
  'qzgraph.bpmn.event': eventStyles,
  'qzgraph.bpmn.shape': ['background=gateway;symbol=exclusiveGw;', 'outline=end;symbol=message;'],
  'qzgraph.bpmn.gateway': [
    'symbol=exclusiveGw;',
    'symbol=parallelGw;',
    'symbol=complexGw;',
    'outline=end;',
    'outline=catching;symbol=multiple;',
    'outline=standard;symbol=parallelMultiple;',
  ],
  'qzgraph.bpmn.task': [
    ...['send', 'receive', 'user', 'manual', 'service', 'script', 'businessRule'].map(
      sign => `rectStyle=rounded;taskMarker=${sign};`,
    ),
    'isLoopStandard=1;isAdHoc=1;isLoopSub=1;',
    'isLoopMultiSeq=1;isLoopMultiParallel=1;isLoopComp=1;',
  ],
  'qzgraph.bpmn.data': ['bpmnTransferType=input;', 'bpmnTransferType=output;isCollection=1;'],
  'qzgraph.bpmn.swimlane': ['isCollection=1;horizontal=0;startSize=20;'],
  'qzgraph.bpmn.conversation': ['bpmnConversationType=call;isLoopSub=1;'],
};

/** The columns of edge shapes and line ends. */
export const edgeSamples: Sample[] = [
  { title: 'default', width: 100, height: 0, style: '' },
  { title: 'both ends', width: 100, height: 30, style: 'endSize=10;startSize=10;startArrow=MARKER;' },
  {
    title: 'not filled',
    width: 100,
    height: 0,
    style: 'endFill=0;startFill=0;startArrow=MARKER;endSize=10;startSize=10;',
  },
  { title: 'thick', width: 100, height: 0, style: 'strokeWidth=4;startArrow=MARKER;' },
  { title: 'bends, rounded', width: 100, height: 50, style: 'bends;rounded=1;startArrow=MARKER;' },
  { title: 'dashed, filled', width: 100, height: 50, style: 'bends;dashed=1;strokeWidth=5;fillColor=#ffcc66;' },
  { title: 'curved', width: 100, height: 50, style: 'bends;curved=1;' },
  {
    title: 'sketched',
    width: 100,
    height: 30,
    style: 'sketch=1;curveFitting=1;jiggle=2;startArrow=MARKER;endSize=10;',
  },
];
