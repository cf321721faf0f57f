/*
 * Registers the palette for C4 diagrams: people, systems, containers, components, relationships,
 * boundaries and diagram titles. An entry joins a style, a label template and a set of properties;
 * the label holds placeholders such as %c4Name%, which are filled from the attributes of the same
 * cell. The helpers element, relationship and diagramTitle wrap these parts into entries with one
 * cell. The list is built once on loading and handed over when the palette asks for it.
 */
import { type CellsEntry, registerPalettes, type Size, text } from '../editor/sidebar';

/** Labels show the properties of their cells, which users edit in place of the text. */
const NAME = '<font style="font-size: 16px"><b>%c4Name%</b></font>';
/**
 * Opens a block for the small print under the name; the templates that use it must close the div
 * themselves.
 */
const DETAILS = '<br><div><font style="font-size: 11px">';
/**
 * For people and systems, which have no technology: the type stands alone in brackets, as in
 * "[Software System]".
 */
const ELEMENT = `${NAME}<div>[%c4Type%]</div>${DETAILS}<font color="#cccccc">%c4Description%</font></div>`;
/**
 * The two container labels differ just in what stands between type and technology, so that is the
 * parameter.
 */
const container = (separator: string): string =>
  `${NAME}<div>[%c4Type%${separator}%c4Technology%]</div>${DETAILS}<font color="#E6E6E6">%c4Description%</font></div>`;
const CONTAINER = container(': ');
/**
 * The non-breaking space keeps the type and the start of the technology on one line when the label
 * wraps.
 */
const SPECIAL_CONTAINER = container(':&nbsp;');
/**
 * Sets no colour for the description, which therefore takes the font colour of the cell, unlike
 * the greyed text of the containers.
 */
const COMPONENT = `${NAME}<div>[%c4Type%: %c4Technology%]</div>${DETAILS}%c4Description%</font></div>`;
const RELATIONSHIP = '<div style="text-align: left"><div style="text-align: center"><b>%c4Description%</b></div>';
const RELATIONSHIP_WITH_TECHNOLOGY = `${RELATIONSHIP}<div style="text-align: center">[%c4Technology%]</div></div>`;
/**
 * Leaves its last div open on purpose: BOUNDARY and TITLE add their second line and close it.
 */
const HEADING =
  '<font style="font-size: 16px"><b><div style="text-align: left">%c4Name%</div></b></font><div style="text-align: left">';
const BOUNDARY = `${HEADING}[%c4Application%]</div>`;
const TITLE = `${HEADING}%c4Description%</div>`;

/**
 * Connection points as fractions of width and height, clockwise from the top left, three on a side
 * and none at the corners. On a box of 240 by 120, [0.25,0] lies 60 from the left on the top edge.
 * The closing semicolon lets further keys follow.
 */
const TWELVE_POINTS =
  'points=[[0.25,0,0],[0.5,0,0],[0.75,0,0],[1,0.25,0],[1,0.5,0],[1,0.75,0],[0.75,1,0],[0.5,1,0],[0.25,1,0],' +
  '[0,0.75,0],[0,0.5,0],[0,0.25,0]];';
/**
 * For shapes whose top and bottom offer just the middle, while the left and right sides keep three
 * points.
 */
const EIGHT_POINTS = 'points=[[0.5,0,0],[1,0.25,0],[1,0.5,0],[1,0.75,0],[0.5,1,0],[0,0.75,0],[0,0.5,0],[0,0.25,0]];';

/**
 * The points are a list of its own: on the sides they start at half the height, so with a height
 * of 180 they lie at 90 and 135.
 */
const person = (fill: string, stroke: string): string =>
  `html=1;fontSize=11;dashed=0;whiteSpace=wrap;fillColor=${fill};strokeColor=${stroke};fontColor=#ffffff;` +
  'shape=qzgraph.c4.person2;align=center;metaEdit=1;' +
  'points=[[0.5,0,0],[1,0.5,0],[1,0.75,0],[0.75,1,0],[0.5,1,0],[0.25,1,0],[0,0.75,0],[0,0.5,0]];resizable=0;';

/**
 * The radius is a parameter for the sake of Component, which passes 6 where the software systems
 * keep 10.
 */
const system = (fill: string, stroke: string, arcSize = 10): string =>
  `rounded=1;whiteSpace=wrap;html=1;labelBackgroundColor=none;fillColor=${fill};fontColor=#ffffff;align=center;` +
  `arcSize=${arcSize};strokeColor=${stroke};metaEdit=1;resizable=0;${TWELVE_POINTS}`;

/**
 * The same keys as system gives, with a smaller font added.
 */
const CONTAINER_STYLE =
  'rounded=1;whiteSpace=wrap;html=1;fontSize=11;labelBackgroundColor=none;fillColor=#23A2D9;fontColor=#ffffff;' +
  `align=center;arcSize=10;strokeColor=#0E7DAD;metaEdit=1;resizable=0;${TWELVE_POINTS}`;
/**
 * A direction must bring its own semicolon, since the next key follows at once. With
 * "direction=south;" the cylinder lies on its side, which turns the data container into the
 * message bus.
 */
const data = (direction = ''): string =>
  `shape=cylinder3;size=15;${direction}whiteSpace=wrap;html=1;boundedLbl=1;rounded=0;labelBackgroundColor=none;` +
  'fillColor=#23A2D9;fontSize=12;fontColor=#ffffff;align=center;strokeColor=#0E7DAD;metaEdit=1;' +
  `${EIGHT_POINTS}resizable=0;`;
/**
 * The hexagon needs the perimeter made for it; with that of a rectangle, lines would stop at the
 * bounding box, short of the slanted sides.
 */
const MICROSERVICE =
  'shape=hexagon;size=50;perimeter=hexagonPerimeter2;whiteSpace=wrap;html=1;fixedSize=1;rounded=1;' +
  'labelBackgroundColor=none;fillColor=#23A2D9;fontSize=12;fontColor=#ffffff;align=center;strokeColor=#0E7DAD;' +
  `metaEdit=1;${EIGHT_POINTS}resizable=0;`;
const WEB_BROWSER =
  'shape=qzgraph.c4.webBrowserContainer2;whiteSpace=wrap;html=1;boundedLbl=1;rounded=0;labelBackgroundColor=none;' +
  'strokeColor=#118ACD;fillColor=#23A2D9;strokeColor=#118ACD;strokeColor2=#0E7DAD;fontSize=12;fontColor=#ffffff;' +
  `align=center;metaEdit=1;${EIGHT_POINTS}resizable=0;`;
/**
 * A frame around other elements. Without fill and pointer events its inside lets clicks through to
 * what lies there, and connectable=0 keeps lines from attaching to the frame. With
 * recursiveResize=0 the contents keep their size when the frame is resized.
 */
const BOUNDARY_STYLE =
  'rounded=1;fontSize=11;whiteSpace=wrap;html=1;dashed=1;arcSize=20;fillColor=none;strokeColor=#666666;' +
  'fontColor=#333333;labelBackgroundColor=none;align=left;verticalAlign=bottom;labelBorderColor=none;spacingTop=0;' +
  'spacing=10;dashPattern=8 4;metaEdit=1;rotatable=0;perimeter=rectanglePerimeter;noLabel=0;labelPadding=0;' +
  'allowArrows=0;connectable=0;expand=0;recursiveResize=0;editable=1;pointerEvents=0;absoluteArcSize=1;' +
  TWELVE_POINTS;
/**
 * Unlike the elements, a title may be resized, so that a longer text finds room.
 */
const TITLE_STYLE =
  'text;html=1;strokeColor=none;fillColor=none;align=left;verticalAlign=top;whiteSpace=wrap;rounded=0;metaEdit=1;' +
  `allowArrows=0;resizable=1;rotatable=0;connectable=0;recursiveResize=0;expand=0;pointerEvents=0;${TWELVE_POINTS}`;
const RELATIONSHIP_STYLE =
  'endArrow=blockThin;html=1;fontSize=10;fontColor=#404040;strokeWidth=1;endFill=1;strokeColor=#828282;' +
  'elbow=vertical;metaEdit=1;endSize=14;startSize=14;jumpStyle=arc;jumpSize=16;rounded=0;' +
  'edgeStyle=orthogonalEdgeStyle;';

/** What users fill in, in the order in which the data dialog shows it. */
interface Properties {
  /**
   * Absent from relationships, whose labels begin with the description.
   */
  c4Name?: string;
  /**
   * The one property that is required. Boundaries, titles and relationships carry it without
   * showing it in their labels.
   */
  c4Type: string;
  /**
   * Given for the containers, the component and the relationship that names its technology.
   */
  c4Technology?: string;
  c4Description?: string;
  /**
   * Used by the two boundaries, whose labels show it in place of the type: "[Software System]" and
   * not "[SystemScopeBoundary]".
   */
  c4Application?: string;
}

/**
 * The size serves both the entry and its single cell. The attribute placeholders switches on the
 * filling of the label; without it users would see the raw %c4Name%. Properties are spread in the
 * order of the literal at the call, so it is that order, not the one of the interface, that
 * reaches the cell.
 */
const element = (title: string, size: Size, style: string, value: string, properties: Properties): CellsEntry => ({
  title,
  tags: `c4 ${title.toLowerCase()}`,
  size,
  cells: [{ style, size, value, attributes: { placeholders: '1', ...properties } }],
});

const relationship = (title: string, words: string, value: string | undefined, properties: Properties): CellsEntry => ({
  title,
  tags: `c4 ${words}`,
  size: [240, 0],
  cells: [
    { edge: RELATIONSHIP_STYLE, from: [0, 0], to: [240, 0], value, attributes: { placeholders: '1', ...properties } },
  ],
});

/**
 * The tags must come after the spread, as they replace those made from the title: "Containers
 * diagram title" is found by "c4 container diagram title".
 */
const diagramTitle = (title: string, words: string, c4Name: string, c4Type: string): CellsEntry => ({
  ...element(title, [260, 40], TITLE_STYLE, TITLE, { c4Name, c4Type, c4Description: 'Diagram short description' }),
  tags: `c4 ${words}`,
});

const LARGE: Size = [240, 120];

const entries: CellsEntry[] = [
  element('Person', [200, 180], person('#083F75', '#06315C'), ELEMENT, {
    c4Name: 'Person name',
    c4Type: 'Person',
    c4Description: 'Description of person.',
  }),
  element('External Person', [200, 180], person('#6C6477', '#4D4D4D'), ELEMENT, {
    c4Name: 'External person name',
    c4Type: 'Person',
    c4Description: 'Description of external person.',
  }),
  element('Software System', LARGE, system('#1061B0', '#0D5091'), ELEMENT, {
    c4Name: 'System name',
    c4Type: 'Software System',
    c4Description: 'Description of software system.',
  }),
  element('External Software System', LARGE, system('#8C8496', '#736782'), ELEMENT, {
    c4Name: 'External system name',
    c4Type: 'Software System',
    c4Description: 'Description of external software system.',
  }),
  element('Container', LARGE, CONTAINER_STYLE, CONTAINER, {
    c4Name: 'Container name',
    c4Type: 'Container',
    c4Technology: 'e.g. SpringBoot, ElasticSearch, etc.',
    c4Description: 'Description of container role/responsibility.',
  }),
  element('Data Container', LARGE, data(), SPECIAL_CONTAINER, {
    c4Name: 'Container name',
    c4Type: 'Container',
    c4Technology: 'e.g. Oracle Database 12',
    c4Description: 'Description of storage type container role/responsibility.',
  }),
  element('Microservice Container', [200, 170], MICROSERVICE, SPECIAL_CONTAINER, {
    c4Name: 'Container name',
    c4Type: 'Container',
    c4Technology: 'e.g. Micronaut, etc.',
    c4Description: 'Description of microservice type container role/responsibility.',
  }),
  element('Message Bus Container', LARGE, data('direction=south;'), SPECIAL_CONTAINER, {
    c4Name: 'Container name',
    c4Type: 'Container',
    c4Technology: 'e.g. Apache Kafka, etc.',
    c4Description: 'Description of message bus type container role/responsibility.',
  }),
  element('Web Browser Container', [240, 160], WEB_BROWSER, SPECIAL_CONTAINER, {
    c4Name: 'Container name',
    c4Type: 'Container',
    c4Technology: 'e.g. JavaScript, Angular etc.',
    c4Description: 'Description of web browser container role/responsibility.',
  }),
  element('Component', LARGE, system('#63BEF2', '#2086C9', 6), COMPONENT, {
    c4Name: 'Component name',
    c4Type: 'Component',
    c4Technology: 'e.g. Spring Service',
    c4Description: 'Description of component role/responsibility.',
  }),
  relationship(
    'Relationship with description and technology',
    'relationship description technology',
    RELATIONSHIP_WITH_TECHNOLOGY,
    { c4Type: 'Relationship', c4Technology: 'e.g. JSON/HTTP', c4Description: 'e.g. Makes API calls' },
  ),
  relationship('Relationship with description', 'relationship description', RELATIONSHIP, {
    c4Type: 'Relationship',
    c4Description: 'e.g. Visits pages',
  }),
  relationship('Relationship', 'relationship', undefined, { c4Type: 'Relationship' }),
  element('System scope boundary', [240, 210], BOUNDARY_STYLE, BOUNDARY, {
    c4Name: 'System name',
    c4Type: 'SystemScopeBoundary',
    c4Application: 'Software System',
  }),
  element('Container scope boundary', [240, 210], BOUNDARY_STYLE, BOUNDARY, {
    c4Name: 'Container name',
    c4Type: 'ContainerScopeBoundary',
    c4Application: 'Container',
  }),
  diagramTitle(
    'System Context diagram title',
    'system context diagram title',
    '[System Context] Diagram title',
    'ContainerScopeBoundary',
  ),
  diagramTitle(
    'Containers diagram title',
    'container diagram title',
    '[Containers] Diagram title',
    'ContainerDiagramTitle',
  ),
  diagramTitle(
    'Components diagram title',
    'component diagram title',
    '[Components] Diagram title',
    'ContainerDiagramTitle',
  ),
];

// The function returns the same array at each call, so whoever receives it must not change it.
registerPalettes({
  id: 'c4',
  operation: 'addC4Palette',
  title: text('c4'),
  group: 'software',
  palettes: [{ title: text('c4'), entries: () => entries }],
});
