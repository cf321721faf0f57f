/*
 * Builds ready-made diagram blocks, such as solution boxes, nested frames, legends and small
 * scenes with a user, for two palettes. Helper functions join style strings and nest cells into
 * blocks that have a title, a size and cells but no search words. The words come last, when the
 * two exported lists map their blocks through a tagging function, so a block that stands in both
 * lists is written once and found by different words. Everything is built once, when the module
 * loads, and partly shared, so treat blocks and cells as read-only.
 */
import type { CellsEntry, CellTemplate, PaletteEntry, Point, Size, VertexTemplate } from '../../editor/sidebar';
import { type Box, box, entry, link, pinned } from '../parts/cells';
import { picture, SERVICE_STYLE, service } from './styles';

/** Building blocks of architecture diagrams. */

const GROUP_WORDS = 'sap btp service icons component groups ';
const COMPONENT_WORDS = 'sap components ';

const PART = 'shape=image;editableCssRules=.*;part=1;';
const LABEL_RIGHT =
  'verticalLabelPosition=middle;labelBackgroundColor=none;verticalAlign=middle;labelPosition=right;align=left;' +
  'fontSize=12;fontStyle=1;spacingLeft=4;fontColor=#002A86;';
const LABEL_BELOW =
  'shape=image;editableCssRules=.*;verticalLabelPosition=bottom;labelBackgroundColor=none;verticalAlign=top;align=center;';

/**
 * Ends in an open strokeColor=, so a colour and a semicolon must follow directly.
 */
const BIG_BOX = 'rounded=1;whiteSpace=wrap;html=1;strokeColor=';
const BIG_BOX_END = 'arcSize=24;absoluteArcSize=1;imageWidth=64;imageHeight=64;strokeWidth=1.5;';
/**
 * The extra keys go last, where they win over an earlier key of the same name, because the last
 * value counts in a style string.
 */
const bigBox = (line: string, fill: string, keys = ''): string =>
  `${BIG_BOX}${line};fillColor=${fill};${BIG_BOX_END}${keys}`;
const TITLE = 'verticalAlign=top;align=left;fontSize=16;fontStyle=1;spacingTop=10;spacingLeft=20;';

/** Cells without the words that they are found by. */
interface Block {
  title: string;
  size: Size;
  cells: readonly CellTemplate[];
}
/**
 * Takes the words first and returns a function of one block, which fits straight into map; the
 * index that map also passes is ignored.
 */
const tagged =
  (words: string) =>
  ({ title, size, cells }: Block): CellsEntry =>
    entry(title, words, size, ...cells);

/**
 * The parameter size is that of the icon; the block stays 200 by 70. The icon hangs at half the
 * height of the box and is moved up by half its own: one that is 30 high gets the offset -15 and
 * spans 20 to 50 of the 70.
 */
const solutionBox = (label: string, title: string, icon: string, size: Size): Block => ({
  title,
  size: [200, 70],
  cells: [
    box(
      '',
      [0, 0, 200, 70],
      'strokeColor=#0070F2;shadow=0;strokeWidth=2;rounded=1;absoluteArcSize=1;arcSize=20;',
      pinned(label, [0, 0.5], [15, -size[1] / 2], size, `${PART}${LABEL_RIGHT}${picture(icon)}`),
    ),
  ],
});

/**
 * One object used in two blocks, so a change here shows in both.
 */
const btpLogo = pinned(
  'BTP',
  [0, 0],
  [20, 20],
  [37, 19],
  `image;${picture('SAP_Logo')}editableCssRules=.*;part=1;verticalLabelPosition=middle;labelBackgroundColor=none;verticalAlign=middle;` +
    'imageAspect=0;labelPosition=right;align=left;fontSize=16;fontStyle=1;spacingLeft=0;fontColor=#002A86;spacing=0;',
);

const basicLayer: Block = {
  title: 'BTP Basic Layer',
  size: [290, 250],
  cells: [
    box(
      '',
      [0, 0, 290, 250],
      `${BIG_BOX}#0070F2;fillColor=#EBF8FF;arcSize=32;absoluteArcSize=1;strokeWidth=1.5;`,
      btpLogo,
    ),
  ],
};

/**
 * The bars are siblings of the box they lie on, so they count from the outer box and must follow
 * it in the list to be drawn on top. Both have their centre at x = 130 (40 + 90 and 65 + 65).
 */
const layerBar = (y: number): VertexTemplate =>
  box('', [65, y, 130, 20], `${BIG_BOX}#0070F2;fillColor=#ffffff;arcSize=16;absoluteArcSize=1;strokeWidth=1.5;part=1;`);

const layeredBox: Block = {
  title: 'Bigger SAP Box with multiple layers',
  size: [290, 250],
  cells: [
    box(
      '',
      [0, 0, 630, 440],
      bigBox('#0070F2', '#EBF8FF'),
      btpLogo,
      box(
        'Subaccount',
        [20, 55, 590, 365],
        bigBox(
          '#475E75',
          '#ffffff',
          'part=1;verticalAlign=top;align=left;fontSize=16;fontStyle=1;spacingLeft=10;spacingTop=10;',
        ),
      ),
      box('', [40, 240, 180, 160], bigBox('#0070F2', '#EBF8FF', 'part=1;')),
      ...[300, 330, 360].map(layerBar),
    ),
  ],
};

/** A frame with a white box that leaves room for its name. */
const frame = (title: string, label: string, [width, height]: Size, outer: string, inner: string): Block => ({
  title,
  size: [width, height],
  cells: [box(label, [0, 0, width, height], outer, box('', [20, 55, width - 40, height - 75], inner))],
});
/**
 * For 350 by 290 the inner box is [20, 55, 310, 215], which leaves 20 free at the left, right and
 * bottom and 55 above for the name.
 */
const accented = (title: string, label: string): Block =>
  frame(title, label, [350, 290], bigBox('#07838F', '#DAFDF5', TITLE), bigBox('#07838F', '#ffffff', 'part=1;'));

const LEGEND =
  'rounded=0;whiteSpace=wrap;html=1;strokeColor=none;strokeWidth=1.5;arcSize=16;fillColor=#F5F6F7;perimeterSpacing=0;imageHeight=24;' +
  'absoluteArcSize=1;points=[];connectable=0;container=0;align=left;verticalAlign=top;fontSize=12;fontStyle=1;spacingTop=5;spacingLeft=8;';

/** Samples of lines with their meanings. */
const legend = (title: string, size: Size, lines: readonly (readonly [style: string, label: string])[]): Block => ({
  title,
  size,
  cells: [
    box(
      'Legend',
      [0, 0, ...size],
      LEGEND,
      ...lines.flatMap(([style, label], index): CellTemplate[] => {
        // Rows start at 50, below the heading, and are 20 apart. A label is 20 high and begins 10
        // above its line, so both share a centre: the third row has y = 90 and its label spans 80
        // to 100. The caller's size must leave room for the last row.
        const y = 50 + 20 * index;
        const text = 'part=1;fillColor=none;strokeColor=none;align=left;fontSize=10;fontColor=#556B82;';
        return [link('', style, [15, y], [80, y]), box(label, [90, y - 10, 90, 20], text)];
      }),
    ),
  ],
});

/**
 * The line style is in three pieces because the colour has to follow the open strokeColor= and
 * dashed=1; is slipped in before the arrow keys.
 */
const FLOW = 'edgeStyle=orthogonalEdgeStyle;rounded=0;orthogonalLoop=1;jettySize=auto;html=1;fontSize=18;strokeColor=';
const FLOW_LABEL = 'fontFamily=Helvetica;fontColor=default;targetPerimeterSpacing=15;endSize=4;startSize=4;';
const FLOW_END = 'endArrow=blockThin;endFill=1;strokeWidth=1.5;startArrow=none;startFill=0;';

const compactLegend = legend(
  'Compact Legend',
  [180, 110],
  [
    [
      'endArrow=none;html=1;strokeColor=#0070F2;bendable=1;rounded=1;endFill=0;endSize=4;strokeWidth=1.5;startSize=4;part=1;',
      'SAP',
    ],
    [`${FLOW}#188918;${FLOW_LABEL}dashed=1;${FLOW_END}`, 'Authentication'],
    [`${FLOW}#475E75;${FLOW_LABEL}${FLOW_END}`, 'Data Flow'],
  ],
);

const SAMPLE = 'endArrow=block;html=1;strokeColor=#354A5F;bendable=1;rounded=1;endFill=1;endSize=6;strokeWidth=1.5;';
/**
 * Four equal rows at y = 50 to 110; the last label ends at 120, inside the height of 130.
 */
const longLegend = legend(
  'Legend',
  [210, 130],
  Array.from({ length: 4 }, () => [SAMPLE, 'Description #1'] as const),
);

/**
 * The spacing at the target comes first here, whereas link takes the source first. arrow(10, 30)
 * starts 30 away from its source, which clears the label below the user icon.
 */
const arrow = (target: number, source: number): string =>
  'edgeStyle=none;endArrow=blockThin;verticalAlign=top;labelBackgroundColor=none;endSize=6;html=1;rounded=0;' +
  `targetPerimeterSpacing=${target};sourcePerimeterSpacing=${source};endFill=1;strokeColor=#475E75;`;

const user = (bounds: Box): VertexTemplate => ({
  ...box('User', bounds, `${LABEL_BELOW}${picture('User')}`),
  name: 'user',
});
const CLIENTS = 'Mobile/Desktop<br><b><font style="font-size: 16px;">Application Clients</font></b>';
/**
 * The label contains markup, so html=1 is needed; LABEL_BELOW does not set it, and the tags would
 * show as text.
 */
const CLIENTS_STYLE = `${LABEL_BELOW}html=1;${picture('Devices')}`;

/**
 * The second arrow ends at a bare point. The clients icon spans y = 120 to 160, so its centre is
 * level with the 140 of that point.
 */
const userAndClients: Block = {
  title: 'Application and User',
  size: [200, 160],
  cells: [
    user([0, 0, 48, 48]),
    { ...box(CLIENTS, [0, 120, 48, 40], CLIENTS_STYLE), name: 'clients' },
    link('', arrow(10, 30), 'user', 'clients'),
    link('', arrow(10, 10), 'clients', [200, 140]),
  ],
};

/**
 * The offset [-24, -20] is half of 48 by 40 and centres the picture in the box. The centre of the
 * box is at y = 110 + 70 = 180, where the outgoing arrow also ends.
 */
const userAndBox: Block = {
  title: 'User and Application Box',
  size: [230, 250],
  cells: [
    user([65, 0, 48, 48]),
    {
      ...box(
        '',
        [0, 110, 170, 140],
        'rounded=1;whiteSpace=wrap;html=1;strokeColor=#475E75;strokeWidth=1.5;arcSize=5;fillColor=#F5F6F7;perimeterSpacing=0;',
        pinned(CLIENTS, [0.5, 0.5], [-24, -20], [48, 40], CLIENTS_STYLE),
      ),
      name: 'box',
    },
    link('', arrow(0, 30), 'user', 'box'),
    link('', arrow(10, 0), 'box', [230, 180]),
  ],
};

const connectedBox: Block = {
  title: 'SAP On-Premise Solution Box',
  size: [200, 160],
  cells: [
    box(
      '',
      [0, 0, 200, 160],
      'rounded=1;whiteSpace=wrap;html=1;strokeColor=#0070F2;strokeWidth=1.5;arcSize=16;fillColor=#FFFFFF;perimeterSpacing=0;absoluteArcSize=1;',
      pinned('SAP On-Premise\nSolutions', [0, 0], [15, 15], [28, 30], `${PART}${LABEL_RIGHT}${picture('On-Premise')}`),
      pinned('Cloud\nConnector', [0.5, 1], [-14, -90], [28, 30], `${LABEL_BELOW}${picture('Cloud_Connector')}`),
    ),
  ],
};

/**
 * The size is fixed and suits three discs: 50 wide at x = 35, 140 and 245, they leave gaps of 55
 * and margins of 35.
 */
const services = (title: string, label: string, icons: readonly (readonly [string, string, Point])[]): Block => ({
  title,
  size: [330, 170],
  cells: [
    box(
      label,
      [0, 0, 330, 170],
      bigBox('#0070F2', '#ffffff', TITLE),
      ...icons.map(([name, icon, at]) => service(name, icon, at)),
    ),
  ],
});

const shared = [
  solutionBox('SAP On-Premise\nSolutions', 'SAP On-Premise Solution Box', 'On-Premise', [28, 30]),
  solutionBox('SAP Cloud\nSolutions', 'SAP Cloud\nSolutions', 'Cloud', [34, 22]),
  basicLayer,
  frame(
    'Non-SAP Content',
    'Big Title (L0)',
    [390, 440],
    bigBox('#475E75', '#F5F6F7', TITLE),
    bigBox('#475E75', '#ffffff', 'part=1;'),
  ),
  layeredBox,
];

export const componentGroups: PaletteEntry[] = [
  ...shared,
  userAndClients,
  compactLegend,
  services('Identity Services', 'Identity Services', [
    ['Authentication', 'Identity_Authentication', [35, 60]],
    ['Provisioning', 'Identity_Provisioning', [140, 60]],
    ['Directory', 'Identity_Directory', [245, 60]],
  ]),
  connectedBox,
  accented('Non-SAP Content', 'Accented Object'),
  services('Connectivity Services', 'Connectivity', [
    ['Connectivity', 'SAP_Connectivity_Service', [35, 60]],
    ['Destination', 'SAP_Destination_service', [140, 60]],
    ['Private Link', 'SAP_Private_Link_service', [245, 60]],
  ]),
].map(tagged(GROUP_WORDS));

/**
 * Already an entry with its own words, so it must stay outside the tagged blocks.
 */
const identityProvider = entry(
  '3rd party identity provider / identity management',
  '3rd third party provider identity management',
  [50, 50],
  box('Identity Provider', [0, 0, 50, 50], `${SERVICE_STYLE}Third_Party`),
);

const VIOLET = `${BIG_BOX}#5d36ff;fillColor=`;
const VIOLET_END = 'arcSize=24;absoluteArcSize=1;strokeWidth=1.5;';

export const components: PaletteEntry[] = [
  identityProvider,
  ...[
    userAndBox,
    longLegend,
    ...shared,
    accented('Box in Box', ''),
    frame('Narrow Box in Box', '', [200, 290], `${VIOLET}#f1ecff;${VIOLET_END}`, `${VIOLET}#FFFFFF;${VIOLET_END}`),
  ].map(tagged(COMPONENT_WORDS)),
];
