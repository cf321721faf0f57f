/*
 * Makes the simple palettes of annotations, connectors, shapes, accents, numbers, products and
 * texts. Most lists come from small tables that are mapped through helpers, with the colours taken
 * from the shared accents, so a new colour there shows up in several palettes at once. The lists
 * are constants built at module load, which is why the helpers and colour names have to stand
 * above the lists that use them.
 */
import type { EdgeEntry, PaletteEntry, ShapeEntry } from '../../editor/sidebar';
import { box, entry, pinned } from '../parts/cells';
import { type Accent, accents, connector, picture } from './styles';

/** Plain shapes, lines and texts in the colours of the family. */

const ROUNDED = 'rounded=1;whiteSpace=wrap;html=1;absoluteArcSize=1;strokeWidth=1.5;';
/**
 * Gives the line and fill of one accent as a pair; for sap it is
 * strokeColor=#0070F2;fillColor=#EBF8FF;.
 */
const coloured = (accent: Accent): string => `strokeColor=${accents[accent].line};fillColor=${accents[accent].fill};`;

// Annotations

const protocols = ['HTTPS', 'REST', 'OData', 'SOAP', 'IDoc', 'RFC', 'AMQP', 'SCIM', 'SAML2 / OIDC', 'Trust'];

/**
 * The width depends on the length of the name: SAML2 / OIDC has 12 characters and gets 90, the
 * others have at most 5 and get 60. Here arcSize=50 is a percentage, as absoluteArcSize is not
 * set, and half of the height of 20 gives fully round ends.
 */
export const annotations: PaletteEntry[] = [
  ...protocols.map((name): ShapeEntry => {
    // Names to do with identity and trust are green, the rest grey. Inside this callback, line is
    // a colour and hides the function of that name further down.
    const { line } = accents[name === 'SAML2 / OIDC' || name === 'SCIM' || name === 'Trust' ? 'positive' : 'neutral'];
    return {
      title: name,
      value: name,
      style: `rounded=1;arcSize=50;whiteSpace=wrap;html=1;strokeWidth=1.5;fillColor=#ffffff;strokeColor=${line};fontColor=${line};fontSize=10;fontStyle=1;`,
      size: [name.length > 8 ? 90 : 60, 20],
      tags: `sap annotation protocol interface ${name}`,
    };
  }),
  {
    title: 'Note',
    value: 'Note',
    style: `shape=note;size=12;whiteSpace=wrap;html=1;align=left;verticalAlign=top;spacing=6;fontSize=12;${coloured('critical')}`,
    size: [140, 70],
    tags: 'sap annotation comment',
  },
  {
    title: 'Bracket',
    value: 'Explanation',
    style: `shape=partialRectangle;right=0;whiteSpace=wrap;html=1;align=left;spacingLeft=8;fillColor=none;strokeWidth=1.5;strokeColor=${accents.neutral.line};fontColor=${accents.neutral.line};`,
    size: [140, 60],
    tags: 'sap annotation explanation comment',
  },
];

// Connectors

const line = (title: string, style: string, words: string): EdgeEntry => ({
  title,
  edge: style,
  size: [100, 0],
  tags: `${words}${title}`,
});

/**
 * The trailing space matters, because line joins the title directly to these words.
 */
const DEFAULT_WORDS = 'sap default connector line ';
const grey = accents.neutral.line;
/**
 * Replaces the default arrow keys of connector instead of adding to them, so it has to set both
 * ends.
 */
const BOTH = 'endArrow=blockThin;endFill=1;startArrow=blockThin;startFill=1;';

/**
 * Dashes are appended after the arrow keys, and dashPattern=1 3 turns them into dots. Firewall
 * sets strokeWidth=4 after the 1.5 that connector has already written, and the later value wins.
 */
export const defaultConnectors: PaletteEntry[] = [
  line('Direct, one-directional', connector(grey), DEFAULT_WORDS),
  line('Direct, bidirectional', connector(grey, BOTH), DEFAULT_WORDS),
  line('Indirect, one-directional', `${connector(grey)}dashed=1;`, DEFAULT_WORDS),
  line('Indirect, bidirectional', `${connector(grey, BOTH)}dashed=1;`, DEFAULT_WORDS),
  line('Optional', `${connector(grey)}dashed=1;dashPattern=1 3;`, DEFAULT_WORDS),
  line('Association', connector(grey, 'endArrow=none;startArrow=none;'), DEFAULT_WORDS),
  line('Firewall', connector(grey, 'endArrow=none;startArrow=none;strokeWidth=4;'), DEFAULT_WORDS),
];

/**
 * The record type demands a name for every accent, so a new accent does not compile until it is
 * named here.
 */
const uses: Readonly<Record<Accent, string>> = {
  sap: 'SAP',
  neutral: 'Non-SAP',
  teal: 'Teal',
  violet: 'Violet',
  pink: 'Pink',
  positive: 'Positive',
  critical: 'Critical',
  negative: 'Negative',
};
/**
 * Object.keys is typed as plain strings, hence the cast. The order is that in which the accents
 * are written, and it decides the order of the entries below.
 */
const accentNames = Object.keys(accents) as Accent[];

export const colouredConnectors: PaletteEntry[] = accentNames.flatMap(accent => {
  // Renamed to colour because the function line is called below and would otherwise be hidden.
  const { line: colour } = accents[accent];
  const words = 'sap colored connector ';
  return [
    line(uses[accent], connector(colour), words),
    line(`${uses[accent]}, bidirectional`, connector(colour, BOTH), words),
    line(`${uses[accent]}, dashed`, `${connector(colour)}dashed=1;`, words),
  ];
});

// Shapes

const shape = (title: string, style: string, words = ''): ShapeEntry => ({
  title,
  style,
  size: [120, 60],
  tags: `sap default shape ${words}`,
});

/**
 * With absoluteArcSize=1 from ROUNDED, arcSize is a length and not a percentage. The bars set 60,
 * which equals their height, so their ends are half circles; the boxes with 16 have just slightly
 * rounded corners. Group has no fill, so what lies behind it stays visible, and recursiveResize=0
 * keeps its contents at their size when the frame is resized.
 */
export const defaultShapes: PaletteEntry[] = [
  shape('SAP Area', `${ROUNDED}arcSize=16;${coloured('sap')}`, 'box'),
  shape('SAP Box', `${ROUNDED}arcSize=16;strokeColor=${accents.sap.line};fillColor=#ffffff;`),
  shape('Non-SAP Area', `${ROUNDED}arcSize=16;${coloured('neutral')}`, 'box'),
  shape('Non-SAP Box', `${ROUNDED}arcSize=16;strokeColor=${grey};fillColor=#ffffff;`),
  shape('SAP Bar', `${ROUNDED}arcSize=60;strokeColor=${accents.sap.line};fillColor=#ffffff;`, 'pill'),
  shape('Non-SAP Bar', `${ROUNDED}arcSize=60;strokeColor=${grey};fillColor=#ffffff;`, 'pill'),
  shape(
    'Group',
    `${ROUNDED}arcSize=16;strokeColor=${grey};fillColor=none;dashed=1;container=1;collapsible=0;recursiveResize=0;`,
    'frame',
  ),
  shape(
    'Data Store',
    `shape=cylinder3;boundedLbl=1;size=8;whiteSpace=wrap;html=1;strokeWidth=1.5;${coloured('sap')}`,
    'database',
  ),
];

/**
 * Two entries per accent: a tinted area with coloured text and a solid label with white text. An
 * arcSize of 20 at a height of 20 makes the label round at its ends.
 */
export const semanticAccents: PaletteEntry[] = accentNames.flatMap((accent): ShapeEntry[] => {
  const { line: colour } = accents[accent];
  const tags = `sap semantic accent colour color ${accent}`;
  return [
    {
      title: `${uses[accent]} Area`,
      value: uses[accent],
      style: `${ROUNDED}arcSize=16;${coloured(accent)}fontColor=${colour};fontStyle=1;`,
      size: [120, 60],
      tags,
    },
    {
      title: `${uses[accent]} Label`,
      value: uses[accent],
      style: `${ROUNDED}arcSize=20;strokeColor=none;fillColor=${colour};fontColor=#ffffff;fontStyle=1;`,
      size: [80, 20],
      tags,
    },
  ];
});

/**
 * The index starts at 0, so 1 is added and the discs run from 1 to 13. The fixed aspect keeps them
 * circles when they are resized.
 */
export const numbers: PaletteEntry[] = Array.from({ length: 13 }, (_, index) => ({
  title: `Number ${index + 1}`,
  value: String(index + 1),
  style: `ellipse;aspect=fixed;html=1;strokeColor=none;fillColor=${accents.sap.line};fontColor=#ffffff;fontSize=12;fontStyle=1;`,
  size: [24, 24],
  showLabel: true,
  tags: 'sap number step',
}));

// Products

const products = [
  'S/4HANA',
  'S/4HANA Cloud',
  'ECC',
  'BW/4HANA',
  'Business ByDesign',
  'Business One',
  'SuccessFactors',
  'Ariba',
  'Concur',
  'Fieldglass',
  'Sales Cloud',
  'Service Cloud',
  'Commerce Cloud',
  'Customer Data Cloud',
  'Emarsys',
  'Integrated Business Planning',
  'Extended Warehouse Management',
  'Transportation Management',
  'Signavio',
  'LeanIX',
];

/**
 * The logo is 19 high, so the offset -9.5 from half the height centres it. It covers x = 12 to 49,
 * and spacingLeft=58 starts the name 9 to the right of it; a wider logo needs more spacing.
 */
export const productEntries: PaletteEntry[] = products.map(name =>
  entry(
    `SAP ${name}`,
    `sap product solution ${name}`,
    [180, 50],
    box(
      name,
      [0, 0, 180, 50],
      `${ROUNDED}arcSize=16;strokeColor=${accents.sap.line};fillColor=#ffffff;align=left;spacingLeft=58;spacingRight=6;fontColor=#002A86;fontStyle=1;`,
      pinned('', [0, 0.5], [12, -9.5], [37, 19], `image;${picture('SAP_Logo')}editableCssRules=.*;part=1;`),
    ),
  ),
);

// Texts

const text = (title: string, size: number, keys: string, width = 200): ShapeEntry => ({
  title,
  value: title,
  style: `text;html=1;whiteSpace=wrap;align=left;verticalAlign=middle;fontSize=${size};${keys}`,
  size: [width, Math.round(size * 1.6)],
  tags: `sap text label ${title}`,
});

/**
 * The height follows from the font size times 1.6, rounded: 24 gives 38, 16 gives 26 and 10 gives
 * 16. In fontStyle, 1 is bold and 4 is underlined.
 */
export const texts: PaletteEntry[] = [
  text('Diagram Title', 24, 'fontStyle=1;fontColor=#1D2D3E;', 260),
  text('Subtitle', 16, 'fontColor=#475E75;'),
  text('Area Title', 16, 'fontStyle=1;fontColor=#1D2D3E;'),
  text('SAP Title', 16, 'fontStyle=1;fontColor=#002A86;'),
  text('Body Text', 12, 'fontColor=#1D2D3E;'),
  text('Caption', 10, 'fontColor=#556B82;'),
  text('Link', 12, `fontStyle=4;fontColor=${accents.sap.line};`),
];
