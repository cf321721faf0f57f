/*
 * Holds one table that ties each element's constant and style value to its label, its figure and
 * the size of that figure in a corner. The labelled element in elements.ts derives its signs, its
 * property choices and its constants from these rows, so a new row reaches all three at once. Only
 * the type of `figures` is imported, which lets the compiler check figure names without loading
 * the drawings here.
 */
import type { figures } from './figures';

/**
 * `figure` and `size` belong together: elements.ts gives a row that lacks either of them an empty
 * sign.
 */
interface ElementType {
  /** The name of the value among the constants of the shape. */
  constant: string;
  /**
   * Stands in the style and is the key of the sign, so it must be unique: of two equal values the
   * later row would win. It can differ from the figure, as "interface2" draws `socket`.
   */
  value: string;
  /**
   * The label offered for the value; it need not resemble it, as "role" is shown as "Stakeholder".
   */
  name: string;
  /**
   * Must be a key of `figures`, so a misspelt name fails to compile. The generic row has none.
   */
  figure?: keyof typeof figures;
  /** The size of the sign in the corner of an element. */
  size?: readonly [width: number, height: number];
}

/**
 * Takes the fields by position, which keeps the table to one row per element.
 */
const type = (
  constant: string,
  value: string,
  name: string,
  figure?: keyof typeof figures,
  size?: ElementType['size'],
): ElementType => ({ constant, value, name, figure, size });

/**
 * Sizes are centred in a square of 20 units, so this one leaves 4 units free above and below.
 * Without `as const` it would be a number[], which does not fit the pair that `size` asks for.
 */
const wide = [20, 12] as const;
/**
 * Leaves 2 units free on every side of the square.
 */
const square = [16, 16] as const;
/**
 * Leaves 1 unit free at the left and right, and 3.5 above and below.
 */
const sheet = [18, 13] as const;

/** What the style key "appType" tells about an element, in the order of the format panel. */
export const elementTypes: readonly ElementType[] = [
  type('GENERIC', 'generic', 'Generic'),
  type('COMPONENT', 'comp', 'Component', 'component', square),
  type('COLLABORATION', 'collab', 'Collaboration', 'collaboration', wide),
  type('CONTRACT', 'contract', 'Contract', 'contract', sheet),
  type('INTERFACE', 'interface', 'Interface', 'interface', [20, 10]),
  type('INTERFACE2', 'interface2', 'Interface2', 'socket', [14, 14]),
  type('FACILITY', 'facility', 'Facility', 'facility', [18, 16]),
  type('FUNCTION', 'func', 'Function', 'function', square),
  type('GAP', 'gap', 'Gap', 'gap', [20, 14]),
  type('INTERACTION', 'interaction', 'Interaction', 'interaction', square),
  type('LOCATION', 'location', 'Location', 'location', [17, 17]),
  type('SERVICE', 'serv', 'Service', 'service', wide),
  type('EQUIPMENT', 'equipment', 'Equipment', 'equipment', [20, 20]),
  type('EVENT', 'event', 'Event', 'event', wide),
  type('EVENT2', 'event2', 'Event2', 'roundEvent', wide),
  type('NODE', 'node', 'Node', 'node', square),
  type('NETWORK', 'netw', 'Network', 'network', [20, 18]),
  type('COMM_PATH', 'commPath', 'Comm Path', 'connection', [20, 10]),
  type('ACTOR', 'actor', 'Actor', 'actor', [11, 19]),
  type('ASSESSMENT', 'assess', 'Assessment', 'assessment', square),
  type('GOAL', 'goal', 'Goal', 'goal', square),
  type('GROUPING', 'grouping', 'Grouping', 'grouping', [18, 14]),
  type('OUTCOME', 'outcome', 'Outcome', 'outcome', [18, 18]),
  type('ROLE', 'role', 'Stakeholder', 'role', [20, 11]),
  type('PASSIVE', 'passive', 'Passive', 'passive', sheet),
  type('PLATEAU', 'plateau', 'Plateau', 'plateau', [20, 13]),
  type('PROCESS', 'proc', 'Process', 'process', [20, 14]),
  type('PRODUCT', 'product', 'Product', 'product', sheet),
  type('DELIVERABLE', 'deliverable', 'Deliverable', 'deliverable', sheet),
  type('DEVICE', 'device', 'Device', 'device', [18, 15]),
  type('DRIVER', 'driver', 'Driver', 'driver', [18, 18]),
  type('PRINCIPLE', 'principle', 'Principle', 'principle', [18, 18]),
  type('REQUIREMENT', 'requirement', 'Requirement', 'requirement', [20, 11]),
  type('REPRESENTATION', 'representation', 'Representation', 'representation', sheet),
  type('CONSTRAINT', 'constraint', 'Constraint', 'constraint', [20, 11]),
  type('RESOURCE', 'resource', 'Resource', 'resource', [20, 18]),
  type('CAPABILITY', 'capability', 'Capability', 'capability', square),
  type('COURSE', 'course', 'Course', 'course', [18, 18]),
  type('MATERIAL', 'material', 'Material', 'material', [18, 16]),
  type('MEANING', 'meaning', 'Meaning', 'meaning', [20, 15]),
  type('DISTRIBUTION', 'distribution', 'Distribution', 'distribution', wide),
  type('SYS_SW', 'sysSw', 'System Sw', 'systemSoftware', square),
  type('ARTIFACT', 'artifact', 'Artifact', 'artifact', [12, 16]),
  type('PATH', 'path', 'Path', 'path', [20, 10]),
  type('AMVALUE', 'amValue', 'Value', 'value', [20, 11]),
  type('VALUE_STREAM', 'valueStream', 'Value Stream', 'valueStream', [20, 11]),
  type('WORK_PACKAGE', 'workPackage', 'Work Package', 'workPackage', [20, 17]),
];
