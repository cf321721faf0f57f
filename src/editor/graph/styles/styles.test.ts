/*
 * Builds small graphs and checks how style choices pass between cells, what replacing a shape
 * keeps or drops, and which colours the theme finally gives. The tests share one graph that is
 * made anew before each of them, so settings such as the page background don't reach the next
 * test. Results are read in two ways: as the style text stored in the model, for what a call
 * wrote, and as a resolved style from the graph or its view, for what is shown. The tests of a
 * dark page get it by assigning the two shape colours, against which the expected light and dark
 * values are written.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { Graph } from '..';
import { isLight } from './readableColors';

let graph: Graph;

beforeEach(() => {
  graph = new Graph();
  // The tests start without a current edge style, so the first row of the table below can show the
  // bare defaults.
  graph.currentEdgeStyle = {};
});

/**
 * The size of 80 by 40 counts: tests of replaced shapes expect it where a cell takes over this
 * size or keeps it.
 */
const vertex = (style = '', parent?: qzCell): qzCell =>
  graph.insertVertex(parent ?? null, null, '', 0, 0, 80, 40, style);
/**
 * Each call also inserts two vertices as the ends of the edge.
 */
const edge = (style = ''): qzCell => graph.insertEdge(null, null, '', vertex(), vertex(), style);
/**
 * Gives the text as stored, without named styles or theme colours resolved, so the order of keys
 * matters in exact comparisons.
 */
const styleOf = (cell: qzCell): string => graph.model.getStyle(cell) ?? '';

// The order of the result is fixed, whatever the order of the current style: elbow comes first in
// the second row but lands behind jettySize. Given values beat the defaults, so html=0 and
// jettySize=8 stay. The third row loses its elbow, since that key is written only along with
// elbowEdgeStyle.
test.each([
  [{}, 'edgeStyle=none;orthogonalLoop=1;jettySize=auto;html=1;'],
  [
    { elbow: 'vertical', edgeStyle: 'elbowEdgeStyle', rounded: '0', html: '0', jettySize: '8' },
    'edgeStyle=elbowEdgeStyle;rounded=0;orthogonalLoop=1;jettySize=8;elbow=vertical;html=0;',
  ],
  [
    { elbow: 'vertical', edgeStyle: 'orthogonalEdgeStyle' },
    'edgeStyle=orthogonalEdgeStyle;orthogonalLoop=1;jettySize=auto;html=1;',
  ],
])('new edges follow the current edge style %o', (current, expected) => {
  graph.currentEdgeStyle = current;
  expect(graph.createCurrentEdgeStyle()).toBe(expected);
});

describe('the style that a shape gives to edges from it', () => {
  // The connected edge starts with an empty style, so what is returned comes from the JSON in the
  // vertex's newEdgeStyle and from the direction.
  const from = (newEdgeStyle: string, direction?: string): string => {
    const connected = edge();
    graph.applyNewEdgeStyle(vertex(`newEdgeStyle=${newEdgeStyle}`), [connected], direction);
    return styleOf(connected);
  };

  test('turns elbows to the side on which the edge leaves', () => {
    const elbow = '{"edgeStyle":"elbowEdgeStyle"}';
    expect(from(elbow, 'north')).toContain('elbow=vertical');
    expect(from(elbow, 'east')).toContain('elbow=horizontal');
    // Without a direction no elbow key is added.
    expect(from(elbow)).toBe('edgeStyle=elbowEdgeStyle;');
  });

  // The JSON breaks off after the colon. The call must not throw, and the edge keeps its empty
  // style.
  test('is ignored when it is broken', () => {
    expect(from('{"edgeStyle":')).toBe('');
  });
});

// Both targets are changed in place over two calls. In the first, a fill goes to vertices only and
// a font size to both, while the stroke "none", the vertex shape and the points go to neither. In
// the second, null takes the fill out again and the shape "link" reaches the edges only.
test('changes of cells become the style of new ones', () => {
  const [forVertices, forEdges] = [{}, {}];
  const keys = ['strokeColor', 'fillColor', 'fontSize', 'shape', 'points'];
  graph.copyCellStyles([vertex()], keys, ['none', 'red', 20, 'ellipse', '[]'], forVertices, forEdges);
  expect([forVertices, forEdges]).toEqual([{ fillColor: 'red', fontSize: 20 }, { fontSize: 20 }]);
  graph.copyCellStyles([], ['fillColor', 'shape'], [null, 'link'], forVertices, forEdges);
  expect([forVertices, forEdges]).toEqual([{ fontSize: 20 }, { fontSize: 20, shape: 'link' }]);
});

describe('current styles on inserted cells', () => {
  const current = { fillColor: 'navy', fontColor: 'white', fontFamily: 'Lato', strokeColor: 'red', rounded: '1' };
  const pasted = (cell: qzCell, overwrite?: boolean): string => {
    // Edges are offered one key more than vertices, edgeStyle=none, which the test of curves below
    // relies on.
    graph.pasteCellStyles([cell], current, { ...current, edgeStyle: 'none' }, overwrite);
    return styleOf(cell);
  };

  // fillColor and fontColor share a group in cellStyleGroups, so a cell with its own yellow fill
  // doesn't get the white font, which might be unreadable on it. Font family, stroke and rounding
  // lie outside that group and are added. Overwriting ignores this protection.
  test('leave what a cell sets itself, with all that belongs to it', () => {
    expect(pasted(vertex('fillColor=yellow;'))).toBe('fillColor=yellow;fontFamily=Lato;strokeColor=red;rounded=1;');
    expect(pasted(vertex('fillColor=yellow;'), true)).toContain('fillColor=navy');
  });

  // Fill, stroke and rounding are left out even when overwriting, so a text doesn't turn into a
  // box. An existing key is replaced where it stands, and a new one goes to the end.
  test('concern only the text of a text cell', () => {
    expect(pasted(vertex('text;fontFamily=Arial;'), true)).toBe('text;fontFamily=Lato;fontColor=white;');
    expect(pasted(vertex('edgeLabel;'))).toBe('edgeLabel;fontFamily=Lato;fontColor=white;');
  });

  // The current style has rounded=1, so curved goes. The edgeStyle on offer must not slip in as
  // the curve leaves, though both belong to one group: that would reroute the edge.
  test('replace curves by rounded corners, but no routes', () => {
    expect(pasted(edge('curved=1;fontSource=x;'))).not.toMatch(/curved|edgeStyle/);
  });
});

// After both calls the lifeline still has its own shape and perimeter. The new shape's name ends
// up in participant, where the later umlEntity wins, and the perimeter "x" leaves no trace.
test('another shape becomes the head of a lifeline', () => {
  const lifeline = vertex('shape=umlLifeline;perimeter=lifelinePerimeter;');
  graph.updateCellStyles({ shape: 'umlActor', perimeter: 'x' }, [lifeline]);
  graph.updateShapes(vertex('shape=umlEntity'), [lifeline]);
  expect(styleOf(lifeline)).toBe('shape=umlLifeline;perimeter=lifelinePerimeter;participant=umlEntity;');
});

// A key must be present with equal values in all cells: fillColor differs, and opacity is set in
// one cell only. Values come back as numbers where they look like numbers, hence 1 and not "1".
test('the common style holds what all cells agree on', () => {
  const cells = [vertex('fillColor=red;rounded=1;opacity=50'), vertex('fillColor=blue;rounded=1')];
  const common = graph.getCommonStyle(cells);
  expect(common['rounded']).toBe(1);
  expect(Object.keys(common)).not.toContain('fillColor');
  expect(Object.keys(common)).not.toContain('opacity');
});

describe('replaced shapes', () => {
  // The outline, made of the named style and its perimeter, is taken over in both cases. Without
  // the last argument the blue fill stays; with it the red one of the source comes along. The
  // points belonged to the old outline and go either way.
  test('keep the colours of the cell unless all is replaced', () => {
    const source = vertex('ellipse;perimeter=ellipsePerimeter;fillColor=red;');
    const [kept, replaced] = [vertex('rhombus;fillColor=blue;points=[];'), vertex('rhombus;fillColor=blue;points=[];')];
    graph.updateShapes(source, [kept, edge()]);
    graph.updateShapes(source, [replaced], true);
    expect(styleOf(kept)).toBe('ellipse;perimeter=ellipsePerimeter;fillColor=blue;');
    expect(graph.getCellStyle(replaced)).toMatchObject({ shape: 'ellipse', fillColor: 'red' });
    expect(styleOf(replaced)).not.toMatch(/points|rhombus/);
  });

  // Both cells become the chassis. The one whose old shape name ends in a number of units takes
  // the chassis height of 148, while the former ellipse keeps its 40.
  test('get another height only where it says how many units a device has', () => {
    const chassis = vertex('shape=qzgraph.rack.general.blade_enclosure_10u;');
    chassis.geometry!.height = 148;
    const replaced = ['qzgraph.rack.general.ups_3u', 'ellipse'].map(shape => vertex(`shape=${shape};`));
    graph.updateShapes(chassis, replaced, true);
    expect(replaced.map(({ geometry }) => geometry!.height)).toEqual([148, 40]);
  });

  describe('that are icons', () => {
    const below = 'verticalLabelPosition=bottom;verticalAlign=top;';
    // The geometry is set directly after insertion, as the vertex helper has a fixed size and
    // position.
    const icon = (style: string, width: number, height: number): qzCell => {
      const cell = vertex(below + style);
      cell.geometry = new qzGeometry(100, 100, width, height);
      return cell;
    };

    // Each of the three styles alone is enough to make a cell count as an icon.
    test.each(['aspect=fixed;', 'shape=image;image=a.svg;', 'shape=qzgraph.a.b;'])(
      'leave neither their picture nor their colours to what follows: %s',
      style => {
        const replaced = icon(`${style}fillColor=navy;fontColor=white;fontFamily=Lato;`, 50, 50);
        graph.updateShapes(vertex('ellipse;whiteSpace=wrap;'), [replaced], true);
        // Splitting and sorting leaves the order of keys open, and the filter drops the empty
        // piece behind the last semicolon.
        expect(styleOf(replaced).split(';').filter(Boolean).sort()).toEqual([
          'fontFamily=Lato',
          'perimeter=ellipsePerimeter',
          'shape=ellipse',
          'whiteSpace=wrap',
        ]);
        // Its text stands in the shape now
        expect(replaced.geometry).toMatchObject({ x: 85, y: 105, width: 80, height: 40 });
      },
    );

    // The centre stays: 90 by 40 at the origin has it at 45, 20, and so has 60 by 60 at 15, -10.
    // The side of 60 gives the square the old area, 90 * 40 = 3600, and is below the icon's own
    // 78.
    test('take neither the proportions nor the gradient of what was there', () => {
      const replaced = vertex('fillColor=red;gradientColor=yellow;');
      replaced.geometry = new qzGeometry(0, 0, 90, 40);
      graph.updateShapes(icon('aspect=fixed;fillColor=navy;', 78, 78), [replaced], true);
      expect(replaced.geometry).toMatchObject({ x: 15, y: -10, width: 60, height: 60 });
      expect(styleOf(replaced)).not.toContain('gradient');
    });

    // A square of the old area would have sides of about 98, so the icon's own 40 is the limit.
    // The centre stays at 60, 40.
    test('are no larger than usual where a shape has held its text', () => {
      const replaced = vertex('');
      replaced.geometry = new qzGeometry(0, 0, 120, 80);
      graph.updateShapes(icon('aspect=fixed;', 40, 40), [replaced], true);
      expect(replaced.geometry).toMatchObject({ x: 40, y: 20, width: 40, height: 40 });
    });

    // The child makes this a container in use, so the icon's size is not applied.
    test('leave containers as large as they are', () => {
      const container = vertex('container=1;');
      vertex('', container);
      graph.updateShapes(icon('aspect=fixed;', 78, 78), [container], true);
      expect(container.geometry).toMatchObject({ width: 80, height: 40 });
    });
  });

  // An edge as the source replaces nothing on a vertex, so the part must survive that call. The
  // ellipse does replace the shape: the part goes, but the cell itself stays in the model.
  test('lose their parts, but only where the shape was replaced', () => {
    const composite = vertex('composite=1;fillColor=none;strokeColor=none;');
    vertex('', composite);
    graph.updateShapes(edge(), [composite]);
    expect(graph.model.getChildCount(composite)).toBe(1);
    graph.updateShapes(vertex('ellipse'), [composite]);
    expect([graph.model.getChildCount(composite), graph.model.contains(composite)]).toEqual([0, true]);
  });
});

// The cell sets no fontColor; its "default" comes from the theme's defaultVertex. Fills take the
// background colour, lines and texts the foreground. The second reading shows that colours are
// worked out from the graph's present settings: #202020 is 32 in each channel, #f0f0f0 is 240.
test('the colour "default" follows the theme', () => {
  const cell = vertex('fillColor=default;strokeColor=default;');
  const colors = (): unknown[] => ['fillColor', 'strokeColor', 'fontColor'].map(key => graph.getCellStyle(cell)[key]);
  expect(colors()).toEqual(['rgb(255, 255, 255)', 'rgb(0, 0, 0)', 'rgb(0, 0, 0)']);
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  expect(colors()).toEqual(['rgb(32, 32, 32)', 'rgb(240, 240, 240)', 'rgb(240, 240, 240)']);
});

test('default texts stay readable on light fills of a dark page', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  const [dark, light] = ['rgb(32, 32, 32)', 'rgb(240, 240, 240)'];
  const note = vertex('fillColor=#ffff99;');
  const textOf = (style: string, parent?: qzCell): unknown => graph.getCellStyle(vertex(style, parent)).fontColor;
  // What counts is the colour that really lies behind the text. A cell without fill looks through
  // to its parent, and a label below its shape lies on the page. Hatching or an opacity of 30 is
  // too thin to count as a light fill, while 50 is enough. The child of a swimlane gets light
  // text, but that of a row with startSize=0 gets dark text.
  expect([
    graph.getCellStyle(note).fontColor,
    textOf('fillColor=none;', note),
    textOf('fillColor=#ffff99;verticalLabelPosition=bottom;'),
    textOf('fillColor=none;', vertex('swimlane;fillColor=#ffff99;')),
    textOf('fillColor=none;', vertex('shape=tableRow;startSize=0;fillColor=#ffff99;')),
    textOf('fillColor=#003366;'),
    textOf('fillColor=#ffff99;fillStyle=hatch;'),
    textOf('fillColor=#ffff99;opacity=30;'),
    textOf('fillColor=#ffff99;opacity=50;'),
    textOf('fillColor=none;', vertex('fillColor=#ffff99;fillOpacity=30;')),
  ]).toEqual([dark, dark, light, light, dark, light, light, light, dark, light]);

  // Only the parent's fill changes here, yet the state of the child in the view has to follow.
  const row = vertex('fillColor=none;', note);
  graph.setCellStyles('fillColor', 'none', [note]);
  expect(graph.view.getState(row)!.style.fontColor).toBe(light);

  // On a white page, text without a fill behind it turns dark, while a "default" fill is still
  // #202020 and needs light text.
  graph.background = '#ffffff';
  expect([textOf('fillColor=none;'), textOf('fillColor=default;')]).toEqual([dark, light]);
  expect(textOf('fillColor=none;labelBackgroundColor=default;')).toBe(dark);
});

// The line starts in the light box and ends outside it on the dark page, so neither theme colour
// would show everywhere, and a middle grey is used. Once the box is dark too, the usual foreground
// colour returns, although the edge's own style was not touched.
test('edges can be seen on all that they run over on a dark page', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  const box = graph.insertVertex(null, null, '', 0, 0, 200, 100, 'fillColor=#ffff99;');
  const [inside, outside] = [vertex('', box), vertex()];
  const line = graph.insertEdge(null, null, '', inside, outside, 'strokeColor=default;');
  const lineColor = (): unknown => graph.view.getState(line)!.style.strokeColor;
  expect(lineColor()).toBe('rgb(128, 128, 128)');
  graph.setCellStyles('fillColor', '#003366', [box]);
  expect(lineColor()).toBe('rgb(240, 240, 240)');
});

// The label lies in the line and the line in the group, so the light fill is found two levels up.
// The label's background takes that fill instead of the dark theme colour, which would hide the
// dark text.
test('labels of lines in a light group have its colours on a dark page', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  const group = graph.insertVertex(null, null, '', 0, 0, 200, 100, 'fillColor=#ffff99;');
  const line = graph.insertEdge(group, null, '', vertex('', group), vertex('', group));
  const label = graph.insertVertex(line, null, 'a', 0, 0, 0, 0, 'edgeLabel;labelBackgroundColor=default;', true);
  const { fontColor, labelBackgroundColor } = graph.getCellStyle(label);
  expect([fontColor, labelBackgroundColor]).toEqual(['rgb(32, 32, 32)', '#ffff99']);
});

// The white box is replaced only where the label lies outside its shape and sets no font colour. A
// label with its own red keeps the white that it was paired with, and so does one inside its
// shape.
test('labels beside their shapes are no white boxes on a dark page', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  const read = (style: string): unknown =>
    graph.getCellStyle(vertex(`labelBackgroundColor=#ffffff;${style}`)).labelBackgroundColor;
  expect([
    read('verticalLabelPosition=bottom;'),
    read('verticalLabelPosition=bottom;fontColor=#cc0000;'),
    read('fillColor=#003366;'),
  ]).toEqual(['rgb(32, 32, 32)', '#ffffff', '#ffffff']);
});

// The rack extends only 20 beyond the device on each side, so a label beside the device is treated
// as lying on the page and gets light text. A centred one lies on the device's white fill.
test('labels beside what stands in a light frame take their colour from where they lie', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  const rack = graph.insertVertex(null, null, '', 0, 0, 200, 400, 'fillColor=#ffffff;');
  const labelColor = (place: string): unknown => {
    const device = graph.insertVertex(rack, null, '', 20, 100, 160, 15, `fillColor=#ffffff;labelPosition=${place};`);
    return graph.getCellStyle(device).fontColor;
  };
  const [light, dark] = ['rgb(240, 240, 240)', 'rgb(32, 32, 32)'];
  expect(['right', 'center', 'left'].map(labelColor)).toEqual([light, dark, light]);
});

test('what is black can be seen on a dark page', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  const colors = 'fontColor=#232F3E;strokeColor=none;fillColor=#232F3E;';
  const read = (style: string): unknown[] => {
    // The given style comes after the shared colours, so a fillColor in it wins over theirs.
    const { fontColor, fillColor } = graph.getCellStyle(vertex(colors + style));
    return [fontColor, fillColor];
  };
  const icon = 'verticalLabelPosition=bottom;';
  expect(read(icon)).toEqual(['rgb(128, 128, 128)', 'rgb(128, 128, 128)']);
  const box = graph.insertVertex(null, null, '', 0, 0, 200, 100, 'fillColor=#ffff99;');
  // The server ends at 60 + 40 = 100, the lower edge of the box, so its label below falls on the
  // dark page. Moved up by 40 it ends at 60, and the label lies on the light box, where the dark
  // colour can be read as it is.
  const server = graph.insertVertex(box, null, '', 0, 60, 40, 40, colors + icon);
  const labelColor = (): unknown => graph.view.getState(server)!.style.fontColor;
  expect(labelColor()).toBe('rgb(128, 128, 128)');
  graph.moveCells([server], 0, -40);
  expect(labelColor()).toBe('#232F3E');
  expect(read('fillColor=#ffff99;')).toEqual(['#232F3E', '#ffff99']);
  expect(read('fillColor=#ffff99;fillStyle=hatch;')).toEqual(['rgb(240, 240, 240)', '#ffff99']);
  graph.background = '#ffffff';
  expect(read(icon)).toEqual(['#232F3E', '#232F3E']);
});

// Each channel moves by the same share, about 43 percent, towards 255: 0 becomes 110, 24 becomes
// 124 and 141 becomes 190. So blue stays the strongest, where a plain grey would lose the hue.
test('dark blue can be seen on a dark page, and stays blue', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  const icon = 'verticalLabelPosition=bottom;strokeColor=none;fillColor=#00188D;fontColor=#00188D;';
  const { fontColor, fillColor } = graph.getCellStyle(vertex(icon));
  expect([fontColor, fillColor]).toEqual(['rgb(110, 124, 190)', 'rgb(110, 124, 190)']);
});

test('black parts of a text can be seen on a dark page', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  // The bold part has "color: #000" as its visible text, to show that only attributes are
  // rewritten, not what the user typed.
  const label = '<font color="#000000">a</font><b style="color: rgb(0, 0, 0)">color: #000</b>';
  const shown = (style: string, markup = label): string => {
    const state = graph.view.getState(graph.insertVertex(null, null, markup, 0, 0, 80, 40, `html=1;${style}`))!;
    return graph.cellRenderer.getLabelValue(state);
  };
  expect(shown('')).toBe('<font color="#808080">a</font><b style="color: #808080">color: #000</b>');
  expect(shown('fillColor=#ffff99;')).toBe(label);
  // A part with its own background keeps its black, since the page is not what lies behind it.
  const marked = '<i style="color: #000; background: yellow">a</i>';
  expect(shown('', marked)).toBe(marked);
});

test('links can be read on a light fill of a dark page', () => {
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  // The label is parsed into an element so that the link's inline colour can be read. An empty
  // result means that none was set.
  const colorOf = (style: string, attributes = ''): string => {
    const label = `<a href="https://example.org/"${attributes}>a</a>`;
    const state = graph.view.getState(graph.insertVertex(null, null, label, 0, 0, 80, 40, `html=1;${style}`))!;
    const element = document.createElement('div');
    element.innerHTML = graph.cellRenderer.getLabelValue(state);
    return element.querySelector('a')!.style.color;
  };
  // Only the link on the light fill gets a blue of its own. On the dark page nothing is added, and
  // a colour set in the link itself stays.
  expect([colorOf(''), colorOf('fillColor=#ffff99;'), colorOf('fillColor=#ffff99;', ' style="color: red"')]).toEqual([
    '',
    'rgb(0, 0, 238)',
    'red',
  ]);
});

// The theme's text style sets fill and stroke to "none", yet both checks must be true, as they
// tell whether the cell can take such colours. The local graph hides the shared one and has a
// container in the document.
test('text has no fill and no lines, and can get both', () => {
  const graph = new Graph(document.body.appendChild(document.createElement('div')));
  const text = graph.insertVertex(null, null, 'Text', 0, 0, 40, 20, 'text;html=1;');
  const state = graph.view.getState(text)!;
  expect([graph.isTransparentState(state), graph.isFillState(state), graph.isStrokeState(state)]).toEqual([
    true,
    true,
    true,
  ]);
});

// The numbers stand beside the rack, so its white fill doesn't help them: their grey stays on a
// light page and has to become light on a dark one.
test('unit numbers beside racks can be read on a dark page', () => {
  const rack = vertex('shape=qzgraph.rack.general.container;fillColor=#ffffff;textColor=#666666;');
  expect(graph.getCellStyle(rack).textColor).toBe('#666666');
  Object.assign(graph, { shapeBackgroundColor: '#202020', shapeForegroundColor: '#f0f0f0' });
  expect(isLight(graph.getCellStyle(rack).textColor)).toBe(true);
});
