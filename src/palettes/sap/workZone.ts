/*
 * Composes the fragments of the work zone palette from parts that are placed by coordinates. A
 * part is a function of its position, and sometimes its size, so the same box serves in the full
 * landscape and in the smaller fragments. Parts that connectors touch carry a name, and links
 * refer to that name, so it must be unique within a fragment.
 */
import type { CellsEntry, CellTemplate, Size, VertexTemplate } from '../../editor/sidebar';
import { box, entry, link } from '../parts/cells';
import { accents, area, connector, picture, service } from './styles';

/** Fragments of a landscape around a central place of work, from the whole to its parts. */

const FLOW = connector(accents.neutral.line);
/** Starts below the label of an icon. */
const BELOW_LABEL = `${FLOW}sourcePerimeterSpacing=20;`;
const LOGIN = `${connector(accents.positive.line)}dashed=1;`;

/**
 * Returns a copy with the name added and leaves the given cell as it was.
 */
const named = (name: string, cell: VertexTemplate): VertexTemplate => ({ ...cell, name });
const fragment = (title: string, size: Size, ...cells: CellTemplate[]): CellsEntry => entry(title, '', size, ...cells);

const person = (x: number, y: number): VertexTemplate =>
  named(
    'user',
    box(
      'User',
      [x, y, 48, 48],
      `shape=image;editableCssRules=.*;verticalLabelPosition=bottom;verticalAlign=top;align=center;${picture('User')}`,
    ),
  );
const clients = (x: number, y: number): VertexTemplate =>
  named(
    'clients',
    box(
      'Browser / Mobile',
      [x, y, 48, 48],
      `shape=image;editableCssRules=.*;verticalLabelPosition=bottom;verticalAlign=top;align=center;${picture('Devices')}`,
    ),
  );

const bar = (label: string, x: number, y: number, width: number): VertexTemplate =>
  box(
    label,
    [x, y, width, 36],
    `rounded=1;whiteSpace=wrap;html=1;arcSize=16;absoluteArcSize=1;strokeWidth=1.5;fillColor=#ffffff;strokeColor=${accents.sap.line};fontColor=#002A86;`,
  );

/**
 * The discs are placed from the middle, so they stay centred at other widths: 320 gives x = 45,
 * 135 and 225, and 360 gives 65, 155 and 245.
 */
const workZone = (x: number, y: number, width = 320): VertexTemplate =>
  named(
    'workZone',
    area(
      'SAP Build Work Zone',
      [x, y, width, 179],
      'sap',
      true,
      service('Standard Edition', 'SAP_Build_Work_Zone_-_Standard_Edition', [width / 2 - 115, 70]),
      service('Task Center', 'SAP_Task_Center', [width / 2 - 25, 70]),
      service('Mobile Services', 'SAP_Mobile_Services', [width / 2 + 65, 70]),
    ),
  );

/**
 * The discs stand below each other, the second from y = 170 to 220, so the height must exceed 220
 * by enough for its label.
 */
const identity = (x: number, y: number, width: number, height: number): VertexTemplate =>
  named(
    'identity',
    area(
      'Identity Services',
      [x, y, width, height],
      'positive',
      true,
      service('Authentication', 'Identity_Authentication', [(width - 50) / 2, 70]),
      service('Provisioning', 'Identity_Provisioning', [(width - 50) / 2, 170]),
    ),
  );

/**
 * The height grows with the list: four names give 75 + 4 * 52 = 283. Bars are 36 high and 52
 * apart, which leaves gaps of 16. The result has no name, so a caller that links to it has to add
 * one.
 */
const systems = (x: number, y: number, width: number, names: readonly string[]): VertexTemplate =>
  area(
    'SAP Solutions',
    [x, y, width, 75 + names.length * 52],
    'neutral',
    false,
    ...names.map((name, index) => bar(name, 20, 55 + index * 52, width - 40)),
  );

const development = (x: number, y: number): VertexTemplate =>
  area(
    'Extensions',
    [x, y, 320, 170],
    'sap',
    true,
    service('Build Apps', 'SAP_Build_Apps', [45, 65]),
    service('Build Code', 'SAP_Build_Code', [135, 65]),
    service('Automation', 'SAP_Build_Process_Automation', [225, 65]),
  );

const connectivity = (x: number, y: number): VertexTemplate =>
  named(
    'connectivity',
    area(
      'Connectivity',
      [x, y, 320, 170],
      'sap',
      true,
      service('Destination', 'SAP_Destination_service', [90, 65]),
      service('Cloud Connector', 'Cloud_Connector2', [180, 65]),
    ),
  );

const solutions = ['SAP S/4HANA Cloud', 'SAP SuccessFactors', 'SAP Ariba', 'SAP Concur'];

/**
 * The large area comes before the boxes that lie on it, because they are its siblings and later
 * cells are drawn on top. Their coordinates thus count from the corner of the whole fragment, not
 * from the area. The three stacked boxes end at 239, 434 and 629, with gaps of 25 between them.
 */
const landscape = fragment(
  'Work Zone Landscape',
  [920, 659],
  person(20, 10),
  clients(20, 125),
  area('SAP BTP', [130, 0, 560, 659], 'sap', false),
  workZone(150, 60),
  development(150, 264),
  connectivity(150, 459),
  identity(490, 60, 180, 280),
  named('systems', systems(740, 60, 180, solutions)),
  named('onPremise', area('On-Premise', [740, 459, 180, 170], 'neutral', false, bar('SAP ECC', 20, 65, 140))),
  link('', BELOW_LABEL, 'user', 'clients'),
  link('', FLOW, 'clients', 'workZone'),
  link('', LOGIN, 'workZone', 'identity'),
  link('', FLOW, 'identity', 'systems'),
  link('', FLOW, 'connectivity', 'onPremise'),
);

const steps = ['Sign in', 'Open the site', 'Choose an app', 'Work on tasks', 'Approve'];

/**
 * Where boxes are passed to area as children, their positions count from that area. The sizes
 * match the contents and must be changed with them: in Identity Services, 20 + 300 + 20 gives 340
 * and 55 + 305 + 20 gives 380. The steps are 216 wide and start 228 apart, so the fifth ends at 4
 * * 228 + 216 = 1128; a sixth would need a width of 1356.
 */
export const workZoneFragments: CellsEntry[] = [
  landscape,
  fragment('SAP Build Work Zone', [360, 179], workZone(0, 0, 360)),
  fragment(
    'Application and User',
    [120, 257],
    person(36, 0),
    clients(36, 189),
    link('', BELOW_LABEL, 'user', 'clients'),
  ),
  fragment(
    'Identity Services',
    [340, 380],
    area('SAP BTP', [0, 0, 340, 380], 'sap', false, identity(20, 55, 300, 305)),
  ),
  fragment('Extensions and Connectivity', [322, 344], development(1, 0), connectivity(1, 174)),
  fragment(
    'SAP BTP',
    [480, 642],
    area('SAP BTP', [0, 0, 480, 642], 'sap', false, workZone(80, 55), development(80, 254), connectivity(80, 444)),
  ),
  fragment(
    'Steps',
    [1128, 98.13],
    ...steps.map((step, index) =>
      box(
        `<b>${index + 1}</b><br>${step}`,
        [index * 228, 0, 216, 98.13],
        `shape=step;perimeter=stepPerimeter;fixedSize=1;size=20;whiteSpace=wrap;html=1;strokeWidth=1.5;strokeColor=${accents.sap.line};fillColor=${accents.sap.fill};fontColor=#002A86;`,
      ),
    ),
  ),
];
