/*
 * Registers the IBM group of the sidebar: one palette of icons for each category in rows.ts, then
 * one of frames and one of connectors. The icons are image styles built from ICON, the folder of
 * the category and the file that readCategory names, while frames and connectors come from the
 * tables here. The helper palette gives all of them the same shape, and their entries are
 * functions, so the rows are read when a palette is asked for its entries.
 */
import {
  type EdgeEntry,
  type Palette,
  type PaletteEntry,
  registerPalettes,
  type ShapeEntry,
} from '../../editor/sidebar';
import { categories, readCategory, SIDE } from './rows';

/**
 * Ends in an unfinished path on purpose: folder, file and the closing semicolon are appended, as
 * in "image=img/lib/ibm/analytics/" plus the file. image has to stay the last key.
 */
const ICON =
  'image;aspect=fixed;perimeter=ellipsePerimeter;html=1;align=center;shadow=0;dashed=0;fontColor=#4277BB;' +
  'labelBackgroundColor=default;fontSize=12;spacingTop=3;image=img/lib/ibm/';

/** Frames of networks, with the icon of their kind in the corner. */
const boxes = [
  ['IBM Cloud', 'cloud', '#0F62FE'],
  ['Classic Infrastructure', 'classic', '#000000'],
  ['Region', 'region', '#919191'],
  ['VPC', 'vpc', '#00882B'],
  ['Zone', 'zone', '#919191'],
  ['Subnet', 'subnet', '#1192E8'],
  ['Public Network', 'public', '#FA4D56'],
  ['Enterprise Network', 'enterprise', '#525252'],
] as const;

const createBox = ([title, type, colour]: (typeof boxes)[number]): ShapeEntry => ({
  title,
  value: title,
  style:
    `shape=qzgraph.ibm.box;prType=${type};html=1;whiteSpace=wrap;container=1;collapsible=0;recursiveResize=0;` +
    `pointerEvents=0;fillColor=none;strokeColor=${colour};fontColor=${colour};fontSize=12;fontStyle=1;align=left;` +
    'verticalAlign=top;spacingLeft=32;',
  size: [240, 160],
  tags: `ibm box frame group container ${type}`,
});

const EDGE = 'jettySize=auto;orthogonalLoop=1;strokeWidth=1;';
const LABEL = 'html=1;labelBackgroundColor=#ffffff;';
const ELBOW = `edgeStyle=elbowEdgeStyle;rounded=0;elbow=vertical;${LABEL}`;
const START = 'startArrow=classic;startFill=1;startSize=6;';
const END = 'endArrow=classic;endFill=1;endSize=6;';
const NO_END = 'endArrow=none;endFill=0;';

const connectors = [
  ['Connector', `${LABEL}${EDGE}fontSize=14;${NO_END}`],
  ['Connector (Single Arrow)', `${LABEL}${END}${EDGE}fontSize=14;`],
  ['Connector (Double Arrow)', `${LABEL}${START}${END}${EDGE}fontSize=14;`],
  ['Dashed Connector', `${LABEL}${NO_END}${EDGE}dashed=1;fontSize=14;`],
  [
    'Dashed Connector (Single Arrow)',
    `${LABEL}startArrow=none;startFill=0;startSize=6;${END}${EDGE}dashed=1;fontSize=14;`,
  ],
  ['Dashed Connector (Double Arrow)', `${LABEL}${START}${END}${EDGE}dashed=1;fontSize=14;`],
  ['Elbow Connector', `${ELBOW}${EDGE}fontSize=14;${NO_END}`],
  ['Elbow Connector (Single Arrow)', `${ELBOW}${END}${EDGE}fontSize=14;`],
  ['Elbow Connector (Double Arrow)', `${ELBOW}${START}${END}${EDGE}fontSize=14;`],
] as const;

/**
 * The brackets are stripped from the tags, so "Connector (Single Arrow)" gives "ibm connector
 * single arrow".
 */
const createConnectors = (): EdgeEntry[] =>
  connectors.map(([title, edge]) => ({
    title,
    edge,
    size: [SIDE, SIDE],
    tags: `ibm ${title.toLowerCase().replace(/[()]/g, '')}`,
  }));

/**
 * The operation falls back to the name and has to fit into an identifier: "Analytics" gives
 * "addIBMAnalyticsPalette", while "Miscellaneous" passes "Misc" and gives "addIBMMiscPalette".
 */
const palette = (name: string, entries: () => readonly PaletteEntry[], operation = name): Palette => ({
  name,
  title: `IBM / ${name}`,
  operation: `addIBM${operation}Palette`,
  parameters: [{ unit: SIDE }, { text: 'ibm ' }, null, { text: ICON }],
  entries,
});

// A category without an operation passes undefined, which makes the default in palette apply.
registerPalettes({
  id: 'ibm',
  operation: 'addIBMPalette',
  title: 'IBM',
  group: 'cloud',
  palettes: [
    ...categories.map(category =>
      palette(
        category.name,
        () =>
          readCategory(category).map(({ title, file, words, size }) => ({
            title,
            style: `${ICON}${category.folder}/${file};`,
            size,
            showLabel: false,
            tags: [`${category.folder} `, words, 'ibm '],
          })),
        category.operation,
      ),
    ),
    palette('Boxes', () => boxes.map(createBox)),
    palette('Connectors', createConnectors),
  ],
});
