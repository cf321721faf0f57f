/**
 * Lists styles that show shapes in more variants than their plain look, each string being one
 * sample. Lists of values are mapped to one style per value, while hand-written strings combine
 * several keys. For sysml.itemFlow, direction and type alternate: n is out, e is in, w is out and
 * s is in. A new value in one of the lists thus adds a sample without further changes.
 */
const patterns = ['diag', 'diagRev', 'diagGrid', 'vert', 'hor', 'grid'];
const portTypes = ['flowN', 'flowE', 'flowS', 'flowW', 'doubleH', 'doubleV'];
/**
 * Ends with a semicolon because symbol1Direction is appended to it directly.
 */
const symbol = 'symbol1Width=20;symbol1Height=12;symbol1Spacing=5;symbol1VSpacing=5;';

/** Further styles of arrows, infographics, emojis and SysML, by shape name. */
export const generalStyles: Record<string, string[]> = {
  'qzgraph.basic.polygon': [
    'polyCoords=[[0,0],[1,0],[1,1]];',
    'polyCoords=[[0,0],[1,0],[1,1]];polyline=1;',
    'polyCoords=[[0.5,0],[1,0.4],[0.8,1],[0.2,1],[0,0.4]];shadow=1;',
  ],
  'qzgraph.basic.patternFillRect': [
    ...patterns.map(pattern => `fillStyle=${pattern};step=8;`),
    'fillStyle=diag;left=0;bottom=0;fillStrokeColor=#cc0000;fillStrokeWidth=3;step=10;',
  ],
  'qzgraph.arrows2.arrow': ['notch=15;headCrossline=1;tailCrossline=1;', 'direction=north;flipV=1;boundedLbl=1;'],
  'qzgraph.arrows2.bendArrow': ['rounded=1;notch=10;'],
  'qzgraph.infographic.partConcEllipse': ['startAngle=0;endAngle=0.5;', 'startAngle=0.9;endAngle=0.1;'],
  'qzgraph.emoji.emoji': [
    'emoji=waving_hand_medium_dark_skin_tone;',
    'emoji=man_dark_skin_tone_red_hair;',
    'emoji=woman_lifting_weights_light_skin_tone;',
    'emoji=unknown;',
  ],
  'qzgraph.sysml.port': portTypes.map(type => `sysMLPortType=${type};`),
  'qzgraph.sysml.itemFlow': [...'news'].map((side, i) => `flowDir=${side};flowType=${i % 2 ? 'in' : 'out'};`),
  'qzgraph.sysml.composite': [
    'symbol0=ellipse;',
    `symbol0=qzgraph.sysml.package;symbol1=singleArrow;${symbol}symbol1Direction=south;`,
  ],
  'qzgraph.sysml.package': ['labelX=40;'],
  'qzgraph.sysml.cont': ['direction=south;'],
};
