/*
 * Registers the ArchiMate palettes: one of relationships, the others of elements grouped by layer.
 * `elementsOf` takes a layer's colour and search words and returns two makers, one for labelled
 * boxes and one for signs, which the lists below call with what is particular to an element. The
 * lists are functions that `palette` hands on uncalled, so their entries are built when a palette
 * is asked for them. The names in the styles have to match what the shapes understand, and these
 * names often differ between the box and the sign of one element.
 */
import {
  type EdgeEntry,
  type PaletteEntry,
  registerPalettes,
  type ShapeEntry,
  type Size,
  text,
} from '../editor/sidebar';

/** Elements come in two forms: a labelled box with a sign in its corner, and the sign alone. */

interface Layer {
  /** The colour of its elements. */
  fill: string;
  /** Search words of all its elements. */
  words: string;
}

/** A layer's makers of entries. */
const elementsOf = ({ fill, words: common }: Layer) => {
  // `keys` is joined directly to `shape=qzgraph.archimate3.`, so it has to begin with the rest of
  // the shape's name; further keys may follow after a semicolon. A business actor's box gets
  // `fillColor=#FFFF99;shape=qzgraph.archimate3.application;appType=actor;archiType=square;`. The
  // layer's common words come before the element's own in the search text.
  const make = (title: string, value: string, keys: string, size: Size, words: string): ShapeEntry => ({
    title,
    value,
    style: `html=1;outlineConnect=0;whiteSpace=wrap;fillColor=${fill};shape=qzgraph.archimate3.${keys}`,
    size,
    tags: ['qzgraph.archimate3', '', `${common} ${words}`],
  });
  // The makers name an element in different ways. A box has the shape `application` whatever its
  // layer, and its kind goes into `appType`; a sign has its kind as the shape itself. That is why
  // a process is `proc` in a box but `process` as a sign.
  return {
    /** "form" is that of the outline; elements without one are square. */
    element(title: string, type: string, form = '', words = title.toLowerCase()): ShapeEntry {
      // An empty form leaves `outline` empty too, so the style has no `archiType` key at all
      // rather than one without a value.
      const outline = form && `archiType=${form};`;
      // The title is passed twice because it is also the text inside the box. A sign passes an
      // empty value instead and so carries no text.
      return make(title, title, `application;appType=${type};${outline}`, [150, 75], words);
    },
    sign(title: string, keys: string, size: Size, words = title.toLowerCase()): ShapeEntry {
      // The closing semicolon is added here, so callers leave it off, even when they pass several
      // keys: `workPackage;strokeWidth=5` becomes `workPackage;strokeWidth=5;`.
      return make(title, '', `${keys};`, size, words);
    },
  };
};

/**
 * A layer's colour and common words are set here alone and reach both its boxes and its signs.
 */
const generic = elementsOf({ fill: '#EFEFEF', words: 'archimate generic element' });
const motivation = elementsOf({ fill: '#CCCCFF', words: 'archimate motivation' });
const strategy = elementsOf({ fill: '#F5DEAA', words: 'archimate strategy' });
const business = elementsOf({ fill: '#FFFF99', words: 'archimate business' });
const application = elementsOf({ fill: '#99FFFF', words: 'archimate application' });
/**
 * "Physical" is among the words because equipment, facilities, distribution networks and materials
 * are listed with this layer and share its colour.
 */
const technology = elementsOf({ fill: '#AFFFAF', words: 'archimate technology physical' });
const migration = elementsOf({ fill: '#FFE0E0', words: 'archimate implementation migration element' });

/**
 * The first three boxes have the same type, `generic`, and differ in outline. The layers below
 * follow the same pattern: `oct` for motivation, `rounded` for behaviour such as processes and
 * events, `square` for most of the rest. A location's sign is `locationIcon`, while its box has
 * the type `location`.
 */
const genericEntries = (): PaletteEntry[] => [
  generic.element('Element', 'generic', 'square'),
  generic.element('Motivation Element', 'generic', 'oct'),
  generic.element('Behavior Element', 'generic', 'rounded', 'behavior element'),
  generic.element('Grouping', 'grouping', 'square'),
  generic.sign('Grouping', 'grouping', [60, 45]),
  generic.element('Location', 'location', 'square', 'location place'),
  generic.sign('Location', 'locationIcon', [36, 50], 'location place pin'),
];

/**
 * The size of 160 by 0 makes the edge a level line. `keys` comes last in the style, after what all
 * relationships share, and must end with a semicolon like the rest. The value is the edge's label,
 * empty unless given.
 */
const relation = (title: string, keys: string, words: string, value = ''): EdgeEntry => ({
  title,
  value,
  edge: `html=1;rounded=0;elbow=vertical;${keys}`,
  size: [160, 0],
  tags: `archimate relationship ${words}`,
});

/**
 * Several relationships differ in a single key. Composition and aggregation have the same diamond
 * at their start, filled with `startFill=1` and hollow with 0. For access, the open arrow sits at
 * the start for reading, at the end for writing, at both for the two together and at neither when
 * unspecified. The dash pattern `1 4` gives dots and `6 4` gives dashes. Junctions are shapes and
 * not edges, so they have a `style` in place of `edge` and bypass `relation`.
 */
const relationshipEntries = (): PaletteEntry[] => [
  relation('Composition', 'endArrow=none;startArrow=diamondThin;startFill=1;startSize=10;', 'composition part'),
  relation('Aggregation', 'endArrow=none;startArrow=diamondThin;startFill=0;startSize=10;', 'aggregation part'),
  relation('Assignment', 'endArrow=block;endFill=1;startArrow=oval;startFill=1;endSize=6;', 'assignment'),
  relation('Realization', 'endArrow=block;endFill=0;dashed=1;dashPattern=1 4;strokeWidth=1;', 'realization'),
  relation('Serving', 'endArrow=open;endFill=1;', 'serving used by'),
  relation('Access', 'endArrow=none;dashed=1;dashPattern=1 4;', 'access data'),
  relation('Read Access', 'endArrow=none;startArrow=open;dashed=1;dashPattern=1 4;', 'access read data'),
  relation('Write Access', 'endArrow=open;dashed=1;dashPattern=1 4;', 'access write data'),
  relation(
    'Read and Write Access',
    'endArrow=open;startArrow=open;dashed=1;dashPattern=1 4;',
    'access read write data',
  ),
  relation('Influence', 'endArrow=open;dashed=1;dashPattern=6 4;', 'influence', '+/-'),
  relation('Triggering', 'endArrow=block;endFill=1;', 'triggering cause'),
  relation('Flow', 'endArrow=block;endFill=1;dashed=1;dashPattern=6 4;', 'flow transfer'),
  relation('Specialization', 'endArrow=block;endFill=0;endSize=10;', 'specialization kind'),
  relation('Association', 'endArrow=none;', 'association'),
  relation('Directed Association', 'endArrow=openAsync;endFill=0;', 'association directed'),
  {
    title: 'And Junction',
    style: 'ellipse;html=1;aspect=fixed;fillColor=strokeColor;',
    size: [14, 14],
    tags: 'archimate relationship junction and',
  },
  {
    title: 'Or Junction',
    style: 'ellipse;html=1;aspect=fixed;',
    size: [14, 14],
    tags: 'archimate relationship junction or',
  },
];

/**
 * All boxes here have the outline `oct`. Meaning and value come as boxes alone, without a sign. A
 * stakeholder borrows the type `role`, which the business role uses too, so outline and colour
 * tell the two apart.
 */
const motivationEntries = (): PaletteEntry[] => [
  motivation.element('Stakeholder', 'role', 'oct'),
  motivation.sign('Stakeholder', 'role', [60, 35]),
  motivation.element('Driver', 'driver', 'oct'),
  motivation.sign('Driver', 'driver', [45, 45]),
  motivation.element('Assessment', 'assess', 'oct'),
  motivation.sign('Assessment', 'assessment', [45, 45]),
  motivation.element('Goal', 'goal', 'oct'),
  motivation.sign('Goal', 'goal', [45, 45]),
  motivation.element('Outcome', 'outcome', 'oct'),
  motivation.sign('Outcome', 'outcome', [45, 45]),
  motivation.element('Principle', 'principle', 'oct'),
  motivation.sign('Principle', 'principle', [45, 45]),
  motivation.element('Requirement', 'requirement', 'oct'),
  motivation.sign('Requirement', 'requirement', [60, 35]),
  motivation.element('Constraint', 'constraint', 'oct'),
  motivation.sign('Constraint', 'constraint', [60, 35]),
  motivation.element('Meaning', 'meaning', 'oct'),
  motivation.element('Value', 'amValue', 'oct'),
];

/**
 * Type and sign have the same name throughout this layer. The resource is square and the other
 * three are rounded. "Course of Action" passes its own search words, which leave out the "of" that
 * the lowered title would bring in.
 */
const strategyEntries = (): PaletteEntry[] => [
  strategy.element('Resource', 'resource', 'square'),
  strategy.sign('Resource', 'resource', [60, 40]),
  strategy.element('Capability', 'capability', 'rounded'),
  strategy.sign('Capability', 'capability', [40, 40]),
  strategy.element('Value Stream', 'valueStream', 'rounded'),
  strategy.sign('Value Stream', 'valueStream', [70, 35]),
  strategy.element('Course of Action', 'course', 'rounded', 'course action'),
  strategy.sign('Course of Action', 'course', [40, 40]),
];

/**
 * Collaboration, process, function and service have a short name in the box and the full one as a
 * sign. Contract, representation and product take the suffix `Small` for their signs, while the
 * remaining elements use one name for both.
 */
const businessEntries = (): PaletteEntry[] => [
  business.element('Business Actor', 'actor', 'square'),
  business.sign('Business Actor', 'actor', [35, 60]),
  business.element('Business Role', 'role', 'square'),
  business.sign('Business Role', 'role', [60, 35]),
  business.element('Business Collaboration', 'collab', 'square'),
  business.sign('Business Collaboration', 'collaboration', [60, 35]),
  business.element('Business Interface', 'interface', 'square'),
  business.sign('Business Interface', 'interface', [70, 35]),
  business.element('Business Process', 'proc', 'rounded'),
  business.sign('Business Process', 'process', [60, 40]),
  business.element('Business Function', 'func', 'rounded'),
  business.sign('Business Function', 'function', [45, 45]),
  business.element('Business Interaction', 'interaction', 'rounded'),
  business.sign('Business Interaction', 'interaction', [45, 45]),
  business.element('Business Event', 'event', 'rounded'),
  business.sign('Business Event', 'event', [60, 35]),
  business.element('Business Service', 'serv', 'rounded'),
  business.sign('Business Service', 'service', [60, 35]),
  business.element('Business Object', 'passive', 'square'),
  business.sign('Business Object', 'passive', [60, 40]),
  business.element('Contract', 'contract', 'square'),
  business.sign('Contract', 'contractSmall', [60, 40]),
  business.element('Representation', 'representation', 'square'),
  business.sign('Representation', 'representationSmall', [60, 40]),
  business.element('Product', 'product', 'square'),
  business.sign('Product', 'productSmall', [60, 40]),
];

/**
 * Apart from the component, `comp` in a box and `component` as a sign, these reuse the types and
 * signs of the business layer, so a change to one of those shapes shows in both layers.
 */
const applicationEntries = (): PaletteEntry[] => [
  application.element('Application Component', 'comp', 'square'),
  application.sign('Application Component', 'component', [50, 50]),
  application.element('Application Collaboration', 'collab', 'square'),
  application.sign('Application Collaboration', 'collaboration', [60, 35]),
  application.element('Application Interface', 'interface', 'square'),
  application.sign('Application Interface', 'interface', [70, 35]),
  application.element('Application Function', 'func', 'rounded'),
  application.sign('Application Function', 'function', [45, 45]),
  application.element('Application Interaction', 'interaction', 'rounded'),
  application.sign('Application Interaction', 'interaction', [45, 45]),
  application.element('Application Process', 'proc', 'rounded'),
  application.sign('Application Process', 'process', [60, 40]),
  application.element('Application Event', 'event', 'rounded'),
  application.sign('Application Event', 'event', [60, 35]),
  application.element('Application Service', 'serv', 'rounded'),
  application.sign('Application Service', 'service', [60, 35]),
  application.element('Data Object', 'passive', 'square'),
  application.sign('Data Object', 'passive', [60, 40]),
];

/**
 * System software and path have no sign of their own here. The entries from "Equipment" on are the
 * physical elements.
 */
const technologyEntries = (): PaletteEntry[] => [
  technology.element('Node', 'node', 'square'),
  technology.sign('Node', 'node', [50, 50]),
  technology.element('Device', 'device', 'square'),
  technology.sign('Device', 'device', [60, 45]),
  technology.element('System Software', 'sysSw', 'square'),
  technology.element('Technology Collaboration', 'collab', 'square'),
  technology.sign('Technology Collaboration', 'collaboration', [60, 35]),
  technology.element('Technology Interface', 'interface', 'square'),
  technology.sign('Technology Interface', 'interface', [70, 35]),
  technology.element('Path', 'path', 'square'),
  technology.element('Communication Network', 'netw', 'square'),
  technology.sign('Communication Network', 'network', [60, 40]),
  technology.element('Technology Function', 'func', 'rounded'),
  technology.sign('Technology Function', 'function', [45, 45]),
  technology.element('Technology Process', 'proc', 'rounded'),
  technology.sign('Technology Process', 'process', [60, 40]),
  technology.element('Technology Interaction', 'interaction', 'rounded'),
  technology.sign('Technology Interaction', 'interaction', [45, 45]),
  technology.element('Technology Event', 'event', 'rounded'),
  technology.sign('Technology Event', 'event', [60, 35]),
  technology.element('Technology Service', 'serv', 'rounded'),
  technology.sign('Technology Service', 'service', [60, 35]),
  technology.element('Artifact', 'artifact', 'square'),
  technology.sign('Artifact', 'artifact', [40, 50]),
  technology.element('Equipment', 'equipment', 'square'),
  technology.sign('Equipment', 'equipment', [50, 50]),
  technology.element('Facility', 'facility', 'square'),
  technology.sign('Facility', 'facility', [55, 50]),
  technology.element('Distribution Network', 'distribution', 'square'),
  technology.sign('Distribution Network', 'distribution', [70, 35]),
  technology.element('Material', 'material', 'square'),
  technology.sign('Material', 'material', [50, 45]),
];

/**
 * Deliverable, plateau and gap give no form, so their boxes go without `archiType`. The work
 * package's sign passes a stroke width of 5 along with its shape name.
 */
const migrationEntries = (): PaletteEntry[] => [
  migration.element('Work Package', 'workPackage', 'rounded'),
  migration.sign('Work Package', 'workPackage;strokeWidth=5', [60, 50]),
  migration.element('Deliverable', 'deliverable'),
  migration.sign('Deliverable', 'deliverable', [60, 35]),
  migration.element('Implementation Event', 'event', 'rounded'),
  migration.sign('Event', 'event', [60, 35]),
  migration.element('Plateau', 'plateau'),
  migration.sign('Plateau', 'plateau', [60, 40]),
  migration.element('Gap', 'gap'),
  migration.sign('Gap', 'gapIcon', [55, 40]),
];

/**
 * `operation` and `key` are separate because they need not agree with each other: the last palette
 * gets the operation `addArchimate3ImplementationAndMigrationPalette` but takes its title from the
 * text `archimateMigration`.
 */
const palette = (name: string, operation: string, key: string, entries: () => PaletteEntry[]) => ({
  name,
  operation: `addArchimate3${operation}Palette`,
  title: text(`archimate${key}`),
  entries,
});

// The family has an operation of its own besides those of its palettes, so its name must stay
// distinct from what `palette` puts together.
registerPalettes({
  id: 'archimate3',
  operation: 'addArchimate3Palette',
  title: text('archimate'),
  group: 'software',
  palettes: [
    palette('Generic', 'Generic', 'Generic', genericEntries),
    palette('Relationships', 'Relationships', 'Relationships', relationshipEntries),
    palette('Motivation', 'Motivation', 'Motivation', motivationEntries),
    palette('Strategy', 'Strategy', 'Strategy', strategyEntries),
    palette('Business', 'Business', 'Business', businessEntries),
    palette('Application', 'Application', 'Application', applicationEntries),
    palette('Technology', 'Technology', 'Technology', technologyEntries),
    palette('Implementation and Migration', 'ImplementationAndMigration', 'Migration', migrationEntries),
  ],
});
