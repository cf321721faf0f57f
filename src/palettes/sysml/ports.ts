/*
 * Builds the entries for ports, interfaces and flows. Ports are drawn in three ways: by the shape
 * of the block itself, as child cells on its border, or as text rows in a compartment. The helpers
 * for child cells use fixed coordinates that fit particular block sizes, so sizes and positions
 * must be changed together. Edges find their ends through names given to the cells of the same
 * entry.
 */
import type { PaletteEntry, VertexTemplate } from '../../editor/sidebar';
import { box, entry, link, pinned } from '../parts/cells';
import { block, blockEntry, CENTRED, divider, HEADING, INHERIT, NAME, type Row, WIDE_ITEM } from './styles';

/**
 * Leads the tags of every entry in this palette.
 */
const WORDS = 'sysml port flow';
/**
 * Stops in the middle of the shape setting: whatever is appended must begin with the rest of the
 * shape name, such as "port1;", before any other setting.
 */
const SHAPE = 'html=1;shape=qzgraph.sysml.';

/**
 * A port of 20 by 20 at the left edge, vertically centred in a block of height 60, since (60-20)/2
 * = 20. Its one connection point is in the middle of its outer side, and the label stands outside,
 * up and to the left.
 */
const leftPort = (value: string): VertexTemplate =>
  box(
    value,
    [0, 20, 20, 20],
    `${INHERIT}shape=rect;points=[[0,0.5,0]];html=1;resizable=1;align=right;verticalAlign=bottom;labelPosition=left;` +
      'verticalLabelPosition=top;labelBackgroundColor=none;fontSize=10;part=1;',
  );
/**
 * The left side is fixed at 140, so the port ends flush with the block just when its width is the
 * block's width minus 140: 20 for a block of 160, and 60 for one of 200, which leaves room for "p2
 * : ~T2".
 */
const rightPort = (value: string, width: number): VertexTemplate =>
  box(
    value,
    [140, 20, width, 20],
    `${INHERIT}shape=rect;points=[[1,0.5,0]];html=1;resizable=1;labelBackgroundColor=none;fontSize=10;part=1;`,
  );

/** A block with ports on its left and right side. */
const portBlock = (title: string, words: string, width: number, style: string, ...ports: VertexTemplate[]) =>
  entry(title, `${WORDS} ${words}`, [width, 60], box('Transmission', [0, 0, width, 60], SHAPE + style, ...ports));
/**
 * Has to follow a complete setting with its semicolon, because it is joined on without a
 * separator.
 */
const CENTRED_BLOCK = 'whiteSpace=wrap;align=center;';

/**
 * The rows of a block with one compartment, closed by an empty row of the given height. For the
 * ports example these are 20+8+16+16+10 = 70, the height of that entry.
 */
const named = (compartment: string, values: readonly string[], last: number): readonly Row[] => [
  ['Transmission', 20, NAME],
  ...listed(compartment, values),
  ['', last, WIDE_ITEM],
];
/**
 * Takes 24 for the divider and heading and 16 for each value, so two operations need 56. The const
 * assertion keeps the mapped rows tuples; otherwise they would widen to arrays and no longer fit
 * Row.
 */
const listed = (compartment: string, values: readonly string[]): readonly Row[] => [
  divider,
  [compartment, 16, HEADING],
  ...values.map(value => [value, 16, WIDE_ITEM] as const),
];

/**
 * Interface Block and Interface differ just in the keyword. The heights 18+18+8+16+20 add up to
 * 80.
 */
const interfaceBlock = (kind: string): VertexTemplate =>
  block(
    [200, 80],
    [
      [`&lt;&lt;${kind}&gt;&gt;`, 18, CENTRED],
      ['ISpeedObserver', 18, NAME],
      divider,
      ['notifySpeedChange(): void', 16, WIDE_ITEM],
      ['', 20, WIDE_ITEM],
    ],
  );

/** A block whose port requires one interface and provides another. */
const interfaces = (title: string, words: string, portStyle: string): PaletteEntry => {
  // Runs from the middle of the block's left side, where the port is, to a loose end at x = 0.
  // With y at 0 and 60 the two lines spread up and down from the height of 30. The source "block"
  // must match the name given to the cell below.
  const edge = (value: string, y: number, align: string, end: string) => ({
    ...link(value, `edgeStyle=none;html=1;align=left;verticalAlign=${align};${end}exitX=0;exitY=0.5;`, 'block', [
      0,
      y,
    ] as const),
    labelAt: [1, 0] as const,
  });
  // The port itself can't be connected, so lines attach to the block. The block starts at 90 to
  // leave room for the two lines, and 90+160 makes the entry's width of 250.
  return entry(
    title,
    `${WORDS} ${words} interface`,
    [250, 60],
    {
      ...box('Transmission', [90, 0, 160, 60], `${SHAPE}port4;fontStyle=1;whiteSpace=wrap;align=center;`, {
        ...box('p1', [0, 20, 20, 20], `${INHERIT}shape=rect;html=1;resizable=0;${portStyle}`),
        connectable: false,
      }),
      name: 'block',
    },
    edge('ITransCmd', 0, 'bottom', 'endArrow=sysMLReqInt;endSize=8;'),
    edge('ITransData', 60, 'top', 'endArrow=sysMLProvInt;endSize=12;'),
  );
};

/** Ports have their names on the inner side of the block. */
const inward = {
  below: 'labelPosition=center;verticalLabelPosition=bottom;align=center;verticalAlign=top;',
  right: 'labelPosition=right;verticalLabelPosition=middle;align=left;verticalAlign=middle;',
  left: 'labelPosition=left;verticalLabelPosition=middle;align=right;verticalAlign=middle;',
  above: 'labelPosition=center;verticalLabelPosition=top;align=center;verticalAlign=bottom;',
};
/**
 * x and y choose a corner of the block, dx and dy move the port from there. On the block of 200 by
 * 140 the first row puts a port at 50 to 70 across and -10 to 10 down, so it straddles the upper
 * edge; the fourth one straddles the left edge at 90 to 110 down. As corners are relative, ports
 * stay at the borders when the block is resized.
 */
const ring: readonly [x: number, y: number, dx: number, dy: number, type: string, label: keyof typeof inward][] = [
  [0, 0, 50, -10, 'flowS', 'below'],
  [1, 0, -70, -10, 'empty', 'below'],
  [0, 0, -10, 30, 'flowE', 'right'],
  [0, 1, -10, -50, 'doubleH', 'right'],
  [1, 0, -10, 30, 'flowE', 'left'],
  [1, 1, -10, -50, 'doubleH', 'left'],
  [0, 1, 50, -10, 'flowN', 'above'],
  [1, 1, -70, -10, 'doubleV', 'above'],
];

/**
 * No child cell is involved: the shape draws the port from flowDir and flowType, so both must be
 * values that it knows.
 */
const flowingBlock = (title: string, words: string, side: string, type: string): PaletteEntry => ({
  title,
  value: 'Transmission',
  style: `${SHAPE}itemFlow;flowDir=${side};flowType=${type};fontStyle=1;whiteSpace=wrap;align=center;`,
  size: [160, 60],
  tags: `${WORDS} ${words}`,
});

/**
 * In Item Flow the triangle is a cell of its own, centred on the line at height 24+6 = 30; it is
 * not attached to the line. The last entry is 20 wider and higher than its block of 200 by 140,
 * because its ports project by 10 on each side. They are named port1 to port8 by their order in
 * ring.
 */
export const portEntries: readonly PaletteEntry[] = [
  portBlock(
    'Port',
    'port',
    160,
    `port1;fontStyle=1;${CENTRED_BLOCK}points=[[0,0.5,0],[1,0.5,0]];`,
    leftPort('p1'),
    rightPort('p2', 20),
  ),
  portBlock(
    'Port (Conjugated Ports)',
    'port conjugated',
    200,
    `port2;fontStyle=1;spacingRight=20;${CENTRED_BLOCK}`,
    leftPort('p1 : ~T1'),
    rightPort('p2 : ~T2', 60),
  ),
  {
    title: 'Port (Flow Directions)',
    value: 'Transmission',
    style: `${SHAPE}port3;fontStyle=1;whiteSpace=wrap;align=center;`,
    size: [160, 80],
    tags: `${WORDS} port direction`,
  },
  blockEntry(
    'Port (Compartment Notation)',
    `${WORDS} property specific type`,
    [160, 70],
    named('ports', ['p1 : ITransCmd'], 10),
  ),
  {
    title: 'Port (Nested)',
    value: 'Transmission',
    style: `${SHAPE}nestedPort;fontStyle=1;whiteSpace=wrap;align=center;`,
    size: [160, 80],
    tags: `${WORDS} port nested`,
  },
  portBlock(
    'Proxy Port',
    'proxy port',
    160,
    `port1;fontStyle=1;${CENTRED_BLOCK}`,
    leftPort('&lt;&lt;proxy&gt;&gt;\np1'),
  ),
  portBlock('Full Port', 'full port', 160, `port1;fontStyle=1;${CENTRED_BLOCK}`, leftPort('&lt;&lt;full&gt;&gt;\np1')),
  blockEntry(
    'Flow Property',
    `${WORDS} flow property`,
    [200, 70],
    named('flow properties', ['in gearSelect: Gear', 'in engineTorque: Torque', 'out wheelsTorque: Torque'], 8),
  ),
  entry(
    'Required and Provided Features',
    `${WORDS} required provided feature`,
    [200, 70],
    block(
      [250, 150],
      [
        ['Transmission', 20, NAME],
        ...listed('operations', ['prov Boolean selectGear(g : Gear)', 'reqd Torque getTorque()']),
        ...listed('properties', ['prov temperature : Integer', 'reqd geometry : Spline']),
        ['', 18, WIDE_ITEM],
      ],
    ),
  ),
  entry('Interface Block', `${WORDS} interface block`, [200, 70], interfaceBlock('InterfaceBlock')),
  entry(
    'Item Flow',
    `${WORDS} item flow`,
    [300, 60],
    { ...box('eng : Engine', [0, 0, 80, 60], 'shape=rect;html=1;whiteSpace=wrap;align=center;'), name: 'source' },
    {
      ...box('trns : Transmission', [220, 0, 80, 60], 'shape=rect;html=1;whiteSpace=wrap;align=center;'),
      name: 'target',
    },
    link(
      'torque : Torque',
      'edgeStyle=none;html=1;endArrow=none;verticalAlign=bottom;spacingBottom=6;',
      'source',
      'target',
    ),
    box('', [145, 24, 12, 12], 'triangle;html=1;fillColor=strokeColor;'),
  ),
  entry('Interface', `${WORDS} interface`, [200, 70], interfaceBlock('Interface')),
  interfaces(
    'Required Interface',
    'required',
    'align=left;verticalAlign=bottom;labelPosition=right;verticalLabelPosition=top;labelBackgroundColor=none;fontSize=10;',
  ),
  interfaces('Provided Interface', 'provided', 'labelBackgroundColor=none;fontSize=10;'),
  flowingBlock('Flow Port (In)', 'port flow in', 'w', 'in'),
  flowingBlock('Flow Port (Out)', 'port flow out', 'e', 'out'),
  entry(
    'Ports',
    `${WORDS} ports`,
    [220, 160],
    box(
      '',
      [0, 0, 200, 140],
      'whiteSpace=wrap;align=center;html=1;',
      ...ring.map(([x, y, dx, dy, type, label], i) =>
        pinned(
          `port${i + 1}`,
          [x, y],
          [dx, dy],
          [20, 20],
          `${SHAPE}port;html=1;resizable=0;sysMLPortType=${type};${inward[label]}`,
        ),
      ),
    ),
  ),
];
