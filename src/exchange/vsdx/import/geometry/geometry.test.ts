/*
 * Checks how sections of rows become outline text, mostly by building a list of figures and
 * comparing the XML that it describes for a stub shape. Rows are written as short strings, turned
 * into a Section element and added to a list, which then draws them with the stub's pen. Places in
 * rows are inches from the lower left corner, or fractions in the Rel rows, while expected places
 * are percent from the top left. Other tests cover routes of connectors, the choice between small
 * and large arcs, and outlines kept per size.
 */
import { expect, test } from 'vitest';
import { qzPoint } from '../../../../core/util/qzPoint';
import { qzUtils } from '../../../../core/util/qzUtils';
import { qzVsdxUtils } from '../qzVsdxUtils';
import { getKnownShape } from '../shape/knownOutlines';
import { qzVsdxGeometryList } from './qzVsdxGeometryList';
import { EllipticalArcTo } from './rows/EllipticalArcTo';

const inch = qzVsdxUtils.conversionFactor;

/** A shape of 2 by 1 inches with a pen. */
const createShape = (rounding = 0, width = 2): any => {
  // The setters below write to this object, so each row goes on from where the last one left the
  // pen.
  const pen = { x: 0, y: 0 };
  return {
    // Multiplied by the factor because sizes are divided by it again to get inches.
    getWidth: () => width * inch,
    getHeight: () => inch,
    getRounding: () => rounding,
    // Without child shapes, getShapeXML keeps its descriptions and can return them again for the
    // same key.
    getChildShapes: () => null,
    getLastX: () => pen.x,
    getLastY: () => pen.y,
    setLastX: (x: number) => (pen.x = x),
    setLastY: (y: number) => (pen.y = y),
    setLastMoveX: () => {},
    setLastMoveY: () => {},
    setLastKnot: () => {},
  };
};

/** Rows as "Type X Y A B C D". */
const section = (rows: string[], cells = '', index = 0): Element => {
  // Values get their cell names by position, so a formula for E has to be written without spaces.
  const names = ['X', 'Y', 'A', 'B', 'C', 'D', 'E'];
  const content = rows.map((row, i) => {
    const [type, ...values] = row.split(' ');
    const cell = (value: string, at: number): string => `<Cell N="${names[at]}" V="${value}"/>`;
    return `<Row T="${type}" IX="${i + 1}">${values.map(cell).join('')}</Row>`;
  });
  // Rows are numbered from 1 and sections from 0, and changes to a master refer to these numbers.
  return qzUtils.parseXml(`<Section N="Geometry" IX="${index}">${cells}${content.join('')}</Section>`).documentElement;
};

const createList = (...sections: Element[]): qzVsdxGeometryList => {
  const list = new qzVsdxGeometryList(null);
  for (const element of sections) list.addGeometry(element);
  return list;
};

/**
 * The lower left corner, 0 0 in inches, is at 100 percent of the height because y runs downwards
 * in outlines.
 */
const start = '<move x="0" y="100"/>';

test.each<[string, string[], string]>([
  [
    'lines',
    ['MoveTo 0 0', 'LineTo 2 0', 'RelLineTo 0.25 0.75'],
    `${start}<line x="100" y="100"/><line x="25" y="25"/>`,
  ],
  [
    'curves',
    ['MoveTo 0 0', 'RelCubBezTo 1 1 0 1 1 0'],
    `${start}<curve x1="0" y1="0" x2="100" y2="100" x3="100" y3="0"/>`,
  ],
  ['rows that miss cells', ['MoveTo 0 0', 'RelCubBezTo 1 1 0 1', 'LineTo 1'], `${start}<line x="0" y="100"/>`],
  // To the right of the way from the start to the end
  [
    'half a circle',
    ['MoveTo 2 0', 'ArcTo 0 0 1'],
    '<move x="100" y="100"/><curve x1="100" y1="44.77" x2="77.61" y2="0" x3="50" y3="0"/><curve x1="22.39" y1="0" x2="0" y2="44.77" x3="0" y3="100"/>',
  ],
  [
    'half an ellipse',
    ['MoveTo 0 0', 'EllipticalArcTo 2 0 1 0.5 0 2'],
    `${start}<curve x1="0" y1="72.39" x2="22.39" y2="50" x3="50" y3="50"/><curve x1="77.61" y1="50" x2="100" y2="72.39" x3="100" y3="100"/>`,
  ],
  [
    'splines',
    ['MoveTo 0 0', 'NURBSTo 2 0 0 1 0 1 NURBS(1,3,0,0,0,1,0,1,1,1,0,1)'],
    `${start}<curve x1="0" y1="0" x2="100" y2="0" x3="100" y3="100"/>`,
  ],
  [
    'polylines',
    ['MoveTo 0 0', 'PolylineTo 2 0 POLYLINE(0,1,0.5,1)'],
    `${start}<line x="50" y="0"/><line x="100" y="100"/>`,
  ],
])('outlines have %s', (_name, rows, commands) => {
  // One visible figure without flags or rounding gives a single plain path with area and line.
  const xml = createList(section(rows)).getShapeXML(createShape());
  expect(xml).toBe(
    `<shape strokewidth="inherit"><foreground><path>${commands}</path><fillstroke/></foreground></shape>`,
  );
});

test('areas come before lines, whatever their order', () => {
  // The section without area comes first, yet its stroke is expected last. The two others are
  // painted alike and share one path, hence a single fillstroke.
  const rows = ['MoveTo 0 0', 'LineTo 2 0'];
  const list = createList(section(rows, '<Cell N="NoFill" V="1"/>'), section(rows, '', 1), section(rows, '', 2));
  expect(list.getShapeXML(createShape(0.25)).match(/<(fillstroke|stroke)\/>/g)).toEqual(['<fillstroke/>', '<stroke/>']);
});

test('a figure inside of another is a hole', () => {
  // Both triangles run the same way, with signed sums of -10000 and -900, so the inner one has to
  // be turned. It then starts at its old end, 50 80, and passes 80 50 before 80 80.
  const outer = section(['MoveTo 0 0', 'LineTo 2 0', 'LineTo 2 1', 'LineTo 0 0']);
  const inner = section(['MoveTo 1 0.2', 'LineTo 1.6 0.2', 'LineTo 1.6 0.5', 'LineTo 1 0.2'], '', 1);
  expect(createList(outer, inner).getShapeXML(createShape())).toContain(
    '<line x="0" y="100"/><move x="50" y="80"/><line x="80" y="50"/><line x="80" y="80"/><line x="50" y="80"/></path>',
  );
});

test('an ellipse is known however it is drawn', () => {
  // The two arcs run over the top and back through the bottom. With the first alone the outline is
  // only half an ellipse and has no known name.
  const arcs = ['MoveTo 0 0.5', 'EllipticalArcTo 2 0.5 1 1 0 2', 'EllipticalArcTo 0 0.5 1 0 0 2'];
  const getShape = (rows: string[]) => getKnownShape(createList(section(rows)).getShapeXML(createShape()));
  expect([getShape(arcs), getShape(['Ellipse 1 0.5 2 0.5 1 1']), getShape(arcs.slice(0, 2))]).toEqual([
    'ellipse',
    'ellipse',
    null,
  ]);
});

test('shapes change single rows and sections of their masters', () => {
  const master = createList(section(['MoveTo 0 0', 'LineTo 2 0', 'LineTo 2 1']));
  const list = new qzVsdxGeometryList(master);
  // Row 2 gives only Y and keeps X = 2 from the master, which leads to 100 0; row 3 is dropped.
  // The master must still draw both of its lines afterwards.
  const change =
    '<Section IX="0"><Row T="LineTo" IX="2"><Cell N="Y" V="1"/></Row><Row T="LineTo" IX="3" Del="1"/></Section>';
  list.addGeometry(qzUtils.parseXml(change).documentElement);
  expect(list.getShapeXML(createShape())).toContain(`<path>${start}<line x="100" y="0"/></path>`);
  expect(master.getShapeXML(createShape())).toContain('<line x="100" y="100"/><line x="100" y="0"/>');
});

test('routes turn with their connector', () => {
  // Only the way from the MoveTo counts, here one inch to the right, or 101.6 units. At 90 degrees
  // it points down, as y grows downwards.
  const list = createList(section(['MoveTo 1 0.5', 'LineTo 2 0.5']));
  expect(list.getRoutingPoints(0, new qzPoint(100, 200), 0)[1]).toMatchObject({ x: 201.6, y: 200 });
  expect(list.getRoutingPoints(0, new qzPoint(100, 200), 90)[1]).toMatchObject({ x: 100, y: 301.6 });
});

test('arcs of more than half a turn are known by the point between their ends', () => {
  // Seen from the point between, the ends lie at -45 and 45 degrees, 90 apart. In the second case
  // they lie at 135 and -135, which is 270 apart and so more than half a turn.
  expect(EllipticalArcTo.isReflexAngle(0, 0, 1, 0, 0, 1, 0.7, 0.7)).toBe(false);
  expect(EllipticalArcTo.isReflexAngle(10, 10, 11, 10, 10, 11, 9.3, 9.3)).toBe(true);
});

test('shapes of other sizes and corners have outlines of their own', () => {
  // One inch is 50 percent of a width of 2 but 25 percent of 4, so one list must not reuse an
  // outline across sizes.
  const list = createList(section(['MoveTo 0 0', 'LineTo 1 0']));
  const [usual, wide, round] = [createShape(), createShape(0, 4), createShape(0.1)].map(shape =>
    list.getShapeXML(shape),
  );
  expect(usual).toContain('<line x="50" y="100"/>');
  expect(wide).toContain('<line x="25" y="100"/>');
  expect(round).toContain('<path rounded="1"');
  expect(list.getShapeXML(createShape())).toBe(usual);
});
