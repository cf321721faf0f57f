/*
 * Registers the palettes for integration patterns, one for each field such as routing or channels.
 * For most fields a group style and search words are first bound into a builder, which then needs
 * little more than a title for each entry. Messages and message endpoints are composed of several
 * cells instead and go through their own helpers. The entry lists are functions, so registration
 * passes them on without building an entry.
 */
import {
  type CellsEntry,
  type PaletteEntry,
  registerPalettes,
  type ShapeEntry,
  type Size,
  text,
} from '../editor/sidebar';
import { type Box, box, entry, link } from './parts/cells';

/** Patterns of messaging systems. */

const GREEN = 'fillColor=#c0f5a9;';
/**
 * Ends with a semicolon but does not start with one, so it may only follow a key that is already
 * closed.
 */
const BELOW = 'verticalLabelPosition=bottom;verticalAlign=top;';
const LARGE: Size = [150, 90];
/**
 * Only spaces are replaced: "Content Based Router" becomes "content_based_router", but
 * "Request-Reply" would keep its hyphen, so that entry passes its name itself.
 */
const toName = (title: string): string => title.toLowerCase().replaceAll(' ', '_');

interface Group {
  /** Precedes the name of the shape in each style. */
  style: string;
  /**
   * Follows the common pattern words in the tags.
   */
  words: string;
  /** Follows it. */
  keys?: string;
}

/**
 * Binds a group first, then makes its entries. A default applies when an argument is undefined, so
 * a caller passes undefined as the name to keep the derived one and still give keys of its own.
 * Such keys and styles replace those of the group and are not added to them. Keys have to start
 * with a semicolon, since they come right after the shape name; the default is that semicolon
 * alone.
 */
const patterns =
  ({ style, words, keys = ';' }: Group) =>
  (title: string, size: Size = LARGE, name = toName(title), ownKeys = keys, ownStyle = style): ShapeEntry => ({
    title,
    value: '',
    style: `${ownStyle}shape=qzgraph.eip.${name}${ownKeys}`,
    size,
    tags: ['qzgraph.eip', name, `eip enterprise integration pattern ${words}`],
  });

/**
 * Sets no fill, so that entries can bring their own colour in the keys. FILLED is the same style
 * with green added.
 */
const PLAIN = `html=1;strokeWidth=2;outlineConnect=0;dashed=0;align=center;fontSize=8;${BELOW}`;
const FILLED = `html=1;strokeWidth=2;outlineConnect=0;dashed=0;align=center;fontSize=8;${GREEN}${BELOW}`;

/** A message hangs on a dot by a line, as its parts do in a tree. */
const LINK =
  'edgeStyle=orthogonalEdgeStyle;rounded=0;exitX=0;exitY=0.5;endArrow=none;dashed=0;html=1;strokeColor=#808080;strokeWidth=2;';
const BODY = 'strokeWidth=2;dashed=0;align=center;fontSize=8;';
/**
 * The body is the source of the line, which leaves at the middle of its left side, at 16, 24. The
 * single waypoint at 6, 24 lies straight below the centre of the dot at 6, 6, so the line goes
 * left and then up. Moving either box means moving this point too. The names "body" and "dot" have
 * to match those given to the boxes.
 */
const message = (title: string, words: string, bodyStyle: string, value = ''): CellsEntry =>
  entry(
    title,
    `eip enterprise integration pattern ${words}`,
    [28, 30],
    {
      ...link('', LINK, 'body', 'dot'),
      // Cells so close to each other would have the line run around them.
      points: [[6, 24]],
    },
    { ...box('', [0, 0, 12, 12], `${BODY}shape=ellipse;fillColor=#808080;strokeColor=none;`), name: 'dot' },
    { ...box(value, [16, 18, 12, 12], bodyStyle), name: 'body' },
  );
const rectangular = (fill: string): string => `${BODY}shape=rect;fillColor=${fill};fontStyle=1;whiteSpace=wrap;html=1;`;
/**
 * The stroke width is cut from BODY because it already stands at the front. The text must match
 * exactly: if BODY changes there, replace finds nothing and the key appears twice.
 */
const shaped = (name: string, fill: string): string =>
  `html=1;strokeWidth=2;outlineConnect=0;${BODY.replace('strokeWidth=2;', '')}shape=qzgraph.eip.${name};fillColor=${fill};fontStyle=1;whiteSpace=wrap;html=1;`;

const construction = patterns({ style: PLAIN, words: 'message construction' });
const constructionEntries = (): PaletteEntry[] => [
  message('Command Message', 'message construction command', rectangular('#ffe040'), 'C'),
  message('Document Message', 'message construction document', rectangular('#80c8ff'), 'D'),
  message('Event Message', 'message construction event', rectangular('#80FF6C'), 'E'),
  construction('Request-Reply', LARGE, 'request_reply', `;${GREEN}`),
  construction('Return Address', [78, 48], 'retAddr', ';fillColor=#FFE040;'),
  construction('Correlation Identifier', LARGE, 'correlation_identifier', `;${GREEN}`),
  construction('Message Sequence', LARGE, 'message_sequence', `;${GREEN}`),
  construction('Message Expiration', [48, 48], 'messExp'),
];

const routing = patterns({ style: FILLED, words: 'message routing' });
const routingEntries = (): PaletteEntry[] => [
  routing('Content Based Router'),
  routing('Message Filter'),
  routing('Dynamic Router'),
  routing('Recipient List'),
  routing('Splitter'),
  routing('Aggregator'),
  routing('Resequencer'),
  routing('Composed Message Processor'),
  routing('Routing Slip'),
  routing('Process Manager'),
  routing('Message Broker'),
];

const transformation = patterns({ style: FILLED, words: 'message transformation' });
/**
 * The arrow function passes on the title alone. Given to map directly, the builder would also
 * receive the index as the size and the array as the name.
 */
const transformationEntries = (): PaletteEntry[] =>
  ['Claim Check', 'Content Enricher', 'Content Filter', 'Envelope Wrapper', 'Normalizer'].map(title =>
    transformation(title),
  );

/**
 * Grey is the fill for the pipes. An entry with green keys drops the grey altogether, as its keys
 * take the place of these.
 */
const channel = patterns({ style: PLAIN, words: 'messaging channel', keys: ';fillColor=#e6e6e6;' });
const PIPE: Size = [150, 20];
const channelEntries = (): PaletteEntry[] => [
  channel('Message Channel', PIPE, 'messageChannel'),
  channel('Point to Point Channel', LARGE, undefined, `;${GREEN}`),
  channel('Publish Subscribe Channel', LARGE, undefined, `;${GREEN}`),
  channel('Datatype Channel', PIPE, 'dataChannel'),
  channel('Invalid Message Channel', PIPE, 'invalidMessageChannel'),
  channel('Dead Letter Channel', PIPE, 'deadLetterChannel'),
  channel('Guaranteed Delivery', LARGE, undefined, `;${GREEN}`),
  channel('Channel Adapter', [45, 90], undefined, `;${GREEN}`),
  channel('Messaging Bridge', LARGE, undefined, `;${GREEN}`),
  channel('Message Bus', [400, 60], undefined, `;${GREEN}`),
];

const endpointStyle = `dashed=0;outlineConnect=0;strokeWidth=2;html=1;align=center;fontSize=8;${BELOW}`;
/**
 * Green is put in front here and left out of endpointStyle, so that Durable Subscriber can pass
 * the bare style and set grey as its only fill.
 */
const endpoint = patterns({ style: GREEN + endpointStyle, words: 'messaging endpoint' });
const endpointEntries = (): PaletteEntry[] => [
  endpoint('Competing Consumers'),
  endpoint('Durable Subscriber', [30, 35], undefined, ';fillColor=#a0a0a0;', endpointStyle),
  endpoint('Event Driven Consumer'),
  endpoint('Message Dispatcher'),
  endpoint('Messaging Gateway'),
  endpoint('Polling Consumer'),
  endpoint('Selective Consumer'),
  endpoint('Service Activator'),
  endpoint('Transactional Client'),
];

/** The endpoint of an application at a channel, on its right or left. */
const messageEndpoint = (x: number, end: string): CellsEntry => {
  // The square of 40 sits 25 from the top and bottom of the area 90 high. An x of 25 leaves the
  // same gap on the left, and 85 leaves it on the right: 150 - 40 - 25 = 85.
  const place: Box = [x, 25, 40, 40];
  return entry(
    'Message Endpoint',
    'eip enterprise integration pattern messaging system message endpoint',
    LARGE,
    box(
      '',
      [0, 0, ...LARGE],
      `${BODY}shape=rect;${BELOW}${GREEN}html=1;`,
      box('', place, `html=1;strokeWidth=1;dashed=0;align=center;fontSize=8;shape=rect${end}`),
    ),
  );
};

/**
 * The message channel in this list passes PLAIN in place of the green style, which gives it the
 * same style string as its namesake among the channels.
 */
const system = patterns({ style: FILLED, words: 'messaging system' });
const systemEntries = (): PaletteEntry[] => [
  system('Message Channel', PIPE, 'messageChannel', ';fillColor=#e6e6e6;', PLAIN),
  messageEndpoint(85, ';'),
  messageEndpoint(25, ''),
  message('Message', 'messaging system message', rectangular('#80FF6C')),
  message('Message', 'messaging system message', shaped('message_1', '#ff5500')),
  message('Message', 'messaging system message', shaped('message_2', '#00cc00')),
  system('Message Router'),
  system('Message Translator'),
  system('Pipes and Filters', LARGE),
];

const management = patterns({ style: PLAIN, words: 'system management', keys: ';fillColor=#c0f5a9' });
const managementEntries = (): PaletteEntry[] => [
  management('Channel Purger'),
  management('Control Bus', [60, 40]),
  management('Detour'),
  management('Message Store'),
  management('Smart Proxy', [70, 90]),
  management('Test Message'),
  management('Wire Tap'),
];

/**
 * The name also yields the operation and the key of the title: "Wire Taps" would give
 * addEipWireTapsPalette and eipWireTaps. Renaming a palette therefore changes both.
 */
const palette = (name: string, entries: () => PaletteEntry[]) => {
  const words = name.replaceAll(' ', '');
  return { name, operation: `addEip${words}Palette`, title: text(`eip${words}`), entries };
};

registerPalettes({
  id: 'eip',
  operation: 'addEipPalette',
  title: text('eip'),
  group: 'software',
  palettes: [
    palette('Message Construction', constructionEntries),
    palette('Message Routing', routingEntries),
    palette('Message Transformation', transformationEntries),
    palette('Messaging Channels', channelEntries),
    palette('Messaging Endpoints', endpointEntries),
    palette('Messaging Systems', systemEntries),
    palette('System Management', managementEntries),
  ],
});
