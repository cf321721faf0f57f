/*
 * Makes the sidebar entries for drawing cloud architectures: coloured paths, frames for zones, and
 * numbered markers with their legend. Rows of constants hold what differs, and two exported
 * functions join them to shared styles when called. Paths and zones are built anew on each call,
 * while the markers and the legend are single objects that all calls share, so nobody should
 * change them in place.
 */
import type { CellsEntry, EdgeEntry, PaletteEntry, Point, ShapeEntry } from '../../editor/sidebar';

/** Connections, zones and notes of cloud architectures. */

const PATH =
  'edgeStyle=orthogonalEdgeStyle;fontSize=12;html=1;endArrow=blockThin;endFill=1;rounded=0;strokeWidth=2;endSize=4;startSize=4;';
/**
 * Replaces dashed=0 in the optional paths, which otherwise have the same colours as the plain
 * ones.
 */
const OPTIONAL = 'dashed=1;dashPattern=1 3;';

const paths = [
  ['Primary Path', 'dashed=0;strokeColor=#4284F3;', 'primary'],
  ['Optional Primary Path', `${OPTIONAL}strokeColor=#4284F3;`, 'optional primary'],
  ['Secondary Path', 'dashed=0;strokeColor=#9E9E9E;', 'secondary'],
  ['Optional Secondary Path', `${OPTIONAL}strokeColor=#9E9E9E;`, 'optional secondary'],
  ['Success Status', 'strokeColor=#34A853;dashed=0;', 'success status'],
  ['Failure Status', 'strokeColor=#EA4335;dashed=0;', 'failure status'],
] as const;

/**
 * A height of 0 makes the sample a level line, 100 long. PATH ends with a semicolon, so the row's
 * style can be added directly.
 */
export const createPaths = (): EdgeEntry[] =>
  paths.map(([title, style, words]) => ({
    title,
    edge: PATH + style,
    size: [100, 0],
    tags: `gcp google cloud platform path ${words}`,
  }));

const ZONE =
  'html=1;whiteSpace=wrap;container=1;collapsible=0;recursiveResize=0;shadow=0;rounded=1;absoluteArcSize=1;arcSize=2;' +
  'align=left;verticalAlign=top;spacingLeft=8;fontSize=12;fontColor=#616161;strokeColor=none;';

const zones = [
  ['Google Cloud', '#F1F3F4'],
  ['Project', '#E8EAF6'],
  ['Region', '#E3F2FD'],
  ['Zone', '#FFF3E0'],
  ['Network', '#E0F2F1'],
  ['Subnetwork', '#EDE7F6'],
  ['Firewall', '#FBE9E7'],
  ['Instance Group', '#FFF8E1'],
  ['Kubernetes Cluster', '#FCE4EC'],
  ['Pod', '#E1F5FE'],
  ['Colocation', '#E8F5E9'],
  ['On-Premises', '#EFEBE9'],
  ['External Service', '#FFEBEE'],
] as const;

/**
 * The title doubles as the text in the frame. Its parameter type comes from the constant table, so
 * a row of another form fails to compile.
 */
const createZone = ([title, colour]: (typeof zones)[number]): ShapeEntry => ({
  title,
  value: title,
  style: `${ZONE}fillColor=${colour};`,
  size: [200, 130],
  tags: 'gcp google cloud platform zone frame container',
});

const NOTES = 'gcp google cloud platform zone markers';
const PLAIN = 'strokeColor=none;fillColor=none;fontColor=#757575;align=left;html=1;fontStyle=0;';
const MARKER =
  'shape=ellipse;perimeter=ellipsePerimeter;strokeColor=#BDBDBD;strokeWidth=2;shadow=0;gradientColor=none;' +
  'fontColor=#757575;align=center;html=1;fontStyle=1;spacingTop=-1;';

/**
 * Seven circles of 20 stand 40 apart, so the last runs from 240 to 260 and sets the width of the
 * entry. The caption fills the 30 below them.
 */
const markers: CellsEntry = {
  title: 'Markers',
  tags: NOTES,
  size: [260, 50],
  cells: [
    ...Array.from({ length: 7 }, (_, index) => ({
      value: String(index + 1),
      style: MARKER,
      at: [40 * index, 0] as Point,
      size: [20, 20] as Point,
    })),
    { value: 'Markers to be used with the legend', style: `${PLAIN}fontSize=11;`, at: [0, 20], size: [260, 30] },
  ],
};

/** In columns of two. */
const steps = [
  'Commit code',
  'Detect code change',
  'Build immutable image',
  'Launch test instance from image',
  'Run tests',
  'Perform rolling update of image to autoscaler',
];

/**
 * Steps run down a column of two and then go on in the next: index 3 gives [200, 30] and index 4
 * gives [400, 0]. Six steps fill three columns of 200, the width of the frame; a seventh would
 * start outside it. The first step needs no offset, as its anchor is already the corner.
 */
const legend: CellsEntry = {
  title: 'Markers',
  tags: NOTES,
  size: [600, 70],
  cells: [
    {
      style: 'strokeColor=#BDBDBD;strokeWidth=1;shadow=0;gradientColor=none;',
      size: [600, 70],
      children: steps.map((step, index) => ({
        value: `${index + 1} ${step}`,
        style: `${PLAIN}spacingLeft=5;fontSize=11;verticalAlign=top;whiteSpace=wrap;spacingRight=5;`,
        anchor: [0, 0],
        offset: index ? [Math.floor(index / 2) * 200, (index % 2) * 30] : undefined,
        size: [200, 30],
      })),
    },
  ],
};

export const createZones = (): PaletteEntry[] => [...zones.map(createZone), markers, legend];
