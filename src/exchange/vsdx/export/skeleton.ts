/*
 * Builds, once when the module loads, the XML texts of a Visio package that don't depend on the
 * drawing, and hands them out as a map from path to text. Small writers turn plain objects into
 * cells, rows, type entries and relationships, and the constants made with them are gathered in
 * one table that gets its XML declarations at the end. The page parts have a type and a
 * relationship here but no text, so whoever writes the package has to add them.
 */
import { ownApplication } from '../ownPackages';
import {
  CONTENT_TYPES_XML,
  CONTENT_TYPES_XMLNS,
  DOCUMENT_TYPE,
  MASTER_TYPE,
  MASTERS_TYPE,
  PAGE_LIST_TYPE,
  RELS_XMLNS,
  WINDOWS_TYPE,
  XML_SPACE,
  XMLNS,
  XMLNS_R,
} from './names';

/** The parts of a package that are the same for every document. */

const declaration = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const officeTypes = 'application/vnd.openxmlformats-';
const drawingTypes = 'application/vnd.ms-visio.';
const coreProperties = 'http://schemas.openxmlformats.org/package/2006/relationships/metadata/core-properties';
const extendedProperties = `${XMLNS_R}/extended-properties`;

/**
 * Types go by file extension, so a picture stored under an extension that isn't listed would have
 * no type in the package.
 */
const mediaTypes = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  bmp: 'image/bmp',
  svg: 'image/svg+xml',
};

/**
 * Names of parts start with a slash here, while the paths in texts don't. A new part needs an
 * entry in both, and a relationship that leads to it.
 */
const parts = {
  '/visio/document.xml': `${drawingTypes}drawing.main+xml`,
  '/visio/masters/masters.xml': `${drawingTypes}masters+xml`,
  '/visio/masters/master1.xml': `${drawingTypes}master+xml`,
  '/visio/pages/pages.xml': `${drawingTypes}pages+xml`,
  '/visio/pages/page1.xml': `${drawingTypes}page+xml`,
  '/visio/windows.xml': `${drawingTypes}windows+xml`,
  '/docProps/core.xml': `${officeTypes}package.core-properties+xml`,
  '/docProps/app.xml': `${officeTypes}officedocument.extended-properties+xml`,
};

/**
 * Nothing is escaped here, so keys and values must already be fit for XML attributes.
 */
const join = (values: Record<string, string>, write: (key: string, value: string) => string): string =>
  Object.entries(values)
    .map(([key, value]) => write(key, value))
    .join('');

/**
 * An Override for a part wins over the Default for its extension. Without one, the drawing's parts
 * would count as plain application/xml.
 */
const contentTypes =
  `<Types xmlns="${CONTENT_TYPES_XMLNS}">` +
  `<Default Extension="rels" ContentType="${officeTypes}package.relationships+xml"/>` +
  '<Default Extension="xml" ContentType="application/xml"/>' +
  join(mediaTypes, (extension, type) => `<Default Extension="${extension}" ContentType="${type}"/>`) +
  join(parts, (name, type) => `<Override PartName="${name}" ContentType="${type}"/>`) +
  '</Types>';

/** Relationships with the ids rId1, rId2 and so on. */
const relate = (targets: [type: string, target: string][]): string =>
  `<Relationships xmlns="${RELS_XMLNS}">` +
  targets.map(([type, target], i) => `<Relationship Id="rId${i + 1}" Type="${type}" Target="${target}"/>`).join('') +
  '</Relationships>';

const cells = (values: Record<string, string | number>): string =>
  Object.entries(values)
    .map(([name, value]) => `<Cell N="${name}" V="${value}"/>`)
    .join('');

const section = (name: string, values: Record<string, string | number>): string =>
  `<Section N="${name}"><Row IX="0">${cells(values)}</Row></Section>`;

/** What holds for shapes unless they say otherwise. */
const baseStyle =
  cells({
    ...{ EnableLineProps: 1, EnableFillProps: 1, EnableTextProps: 1, HideForApply: 0 },
    ...{ LineWeight: 0.01, LineColor: 0, LinePattern: 1, LineCap: 0, LineColorTrans: 0, Rounding: 0 },
    ...{ BeginArrow: 0, EndArrow: 0, BeginArrowSize: 2, EndArrowSize: 2 },
    ...{ FillForegnd: 1, FillBkgnd: 0, FillPattern: 1, FillForegndTrans: 0, FillBkgndTrans: 0 },
    ...{ ShdwForegnd: 0, ShdwPattern: 0, ShdwForegndTrans: 0 },
    ...{ LeftMargin: 0, RightMargin: 0, TopMargin: 0, BottomMargin: 0 },
    ...{ VerticalAlign: 1, TextBkgnd: 0, TextBkgndTrans: 0, DefaultTabStop: 0.5, TextDirection: 0 },
  }) +
  section('Character', {
    ...{ Font: 'Helvetica', Color: 0, Style: 0, Case: 0, Pos: 0, FontScale: 1, Size: 0.11456692913385828 },
    ...{ Strikethru: 0, Letterspace: 0, ColorTrans: 0 },
  }) +
  section('Paragraph', {
    ...{ IndFirst: 0, IndLeft: 0, IndRight: 0, SpLine: -1.2, SpBefore: 0, SpAfter: 0, HorzAlign: 1 },
    ...{ Bullet: 0, Flags: 0 },
  });

/**
 * The style sheet has the ID 0, to which the default styles here and the LineStyle, FillStyle and
 * TextStyle of the master and its page sheet refer. These numbers have to change together.
 */
const documentPart =
  `<VisioDocument xmlns="${XMLNS}" xmlns:r="${XMLNS_R}" xml:space="${XML_SPACE}">` +
  '<DocumentSettings TopPage="0" DefaultTextStyle="0" DefaultLineStyle="0" DefaultFillStyle="0" DefaultGuideStyle="0">' +
  '<GlueSettings>9</GlueSettings><SnapSettings>65847</SnapSettings><SnapExtensions>34</SnapExtensions>' +
  '</DocumentSettings><Colors/><FaceNames/>' +
  `<StyleSheets><StyleSheet ID="0" NameU="No Style" Name="No Style">${baseStyle}</StyleSheet></StyleSheets>` +
  '</VisioDocument>';

const pageSheet =
  '<PageSheet LineStyle="0" FillStyle="0" TextStyle="0">' +
  cells({ PageWidth: 1, PageHeight: 1, PageScale: 1, DrawingScale: 1 }) +
  '</PageSheet>';

/**
 * The rId1 is the first entry of masters.xml.rels. Since relate numbers targets by position,
 * another master has to be appended there, or this one would point to the wrong part.
 */
const masterList =
  `<Masters xmlns="${XMLNS}" xmlns:r="${XMLNS_R}" xml:space="${XML_SPACE}">` +
  '<Master ID="1" NameU="Rectangle" Name="Rectangle" Hidden="0" IconSize="1" AlignName="2" MatchByName="0" ' +
  'IconUpdate="1" PatternFlags="0" ' +
  'UniqueID="{8C2D6B7E-5A41-4F0B-9C55-2E9F0B6D1A31}" BaseID="{B1F4E0A2-3D67-4C8E-8F1A-6E0C7D925B42}">' +
  `${pageSheet}<Rel r:id="rId1"/></Master></Masters>`;

/**
 * Rel rows give places as shares of the shape's width and height, so one outline fits every size:
 * in a shape 3 wide and 2 high, the row with 1, 1 ends at 3, 2. The last row goes back to 0, 0 to
 * close the outline.
 */
const rectangle =
  '<Section N="Geometry" IX="0">' +
  [
    ['RelMoveTo', 0, 0],
    ['RelLineTo', 1, 0],
    ['RelLineTo', 1, 1],
    ['RelLineTo', 0, 1],
    ['RelLineTo', 0, 0],
  ]
    .map(([type, x, y], i) => `<Row T="${type}" IX="${i + 1}">${cells({ X: x, Y: y })}</Row>`)
    .join('') +
  '</Section>';

/**
 * The shape's own centre (LocPin) is put on the centre of the 1 by 1 page (Pin), so it covers the
 * master's page exactly, from 0 to 1 both ways.
 */
const master =
  `<MasterContents xmlns="${XMLNS}" xmlns:r="${XMLNS_R}" xml:space="${XML_SPACE}"><Shapes>` +
  '<Shape ID="1" Type="Shape" LineStyle="0" FillStyle="0" TextStyle="0">' +
  cells({ PinX: 0.5, PinY: 0.5, Width: 1, Height: 1, LocPinX: 0.5, LocPinY: 0.5, Angle: 0 }) +
  `${rectangle}</Shape></Shapes></MasterContents>`;

const windows =
  `<Windows xmlns="${XMLNS}" xmlns:r="${XMLNS_R}" xml:space="${XML_SPACE}" ClientWidth="0" ClientHeight="0">` +
  '<Window ID="0" WindowType="Drawing" ContainerType="Page" Page="0" ViewScale="-1"/></Windows>';

const core =
  '<cp:coreProperties xmlns:cp="http://schemas.openxmlformats.org/package/2006/metadata/core-properties" ' +
  'xmlns:dc="http://purl.org/dc/elements/1.1/"/>';

const app =
  '<Properties xmlns="http://schemas.openxmlformats.org/officeDocument/2006/extended-properties">' +
  `<Application>${ownApplication}</Application></Properties>`;

/**
 * Targets are relative to the folder of the part that has the relationships: masters/masters.xml,
 * seen from visio/document.xml, is visio/masters/masters.xml. The relationships of a part lie in a
 * _rels folder beside it, under its name with .rels added.
 */
const texts: Record<string, string> = {
  [CONTENT_TYPES_XML]: contentTypes,
  '_rels/.rels': relate([
    [DOCUMENT_TYPE, 'visio/document.xml'],
    [coreProperties, 'docProps/core.xml'],
    [extendedProperties, 'docProps/app.xml'],
  ]),
  'docProps/core.xml': core,
  'docProps/app.xml': app,
  'visio/document.xml': documentPart,
  'visio/_rels/document.xml.rels': relate([
    [MASTERS_TYPE, 'masters/masters.xml'],
    [PAGE_LIST_TYPE, 'pages/pages.xml'],
    [WINDOWS_TYPE, 'windows.xml'],
  ]),
  'visio/masters/masters.xml': masterList,
  'visio/masters/_rels/masters.xml.rels': relate([[MASTER_TYPE, 'master1.xml']]),
  'visio/masters/master1.xml': master,
  'visio/windows.xml': windows,
};

/**
 * The declaration must be the very start of an XML part, so the texts above must not bring their
 * own.
 */
export const skeleton: ReadonlyMap<string, string> = new Map(
  Object.entries(texts).map(([path, text]) => [path, declaration + text]),
);
