/*
 * Builds the sidebar entries for BPMN events and gateways. Events come from a table whose rows
 * pair an outline with a space-separated list of signs; eventEntries turns a row into a section
 * heading followed by one entry per sign. Gateways are written out one by one through a small
 * helper. Both pick their drawing by an outline and a symbol, and share the search words, the
 * common style keys and the name placements.
 */
import type { PaletteEntry } from '../editor/sidebar';
import { eventSigns } from '../stencils/bpmn/events';

const WORDS = 'bpmn business process model notation';

/** The signs that the notation knows for each kind of event. */
const kinds: { section: string; event: string; outline: string; words: string; signs: string }[] = [
  {
    section: 'Start Events',
    event: 'Start Event',
    outline: 'standard',
    words: 'start',
    signs: 'general message timer conditional signal multiple parallelMultiple',
  },
  {
    section: 'Start Events of Sub-Processes',
    event: 'Start Event',
    outline: 'eventInt',
    words: 'start subprocess interrupting',
    signs: 'escalation error compensation',
  },
  {
    section: 'Non-Interrupting Start Events',
    event: 'Non-Interrupting Start Event',
    outline: 'eventNonint',
    words: 'start subprocess non interrupting',
    signs: 'message timer escalation conditional signal multiple parallelMultiple',
  },
  {
    section: 'Catching Events',
    event: 'Catching Event',
    outline: 'catching',
    words: 'intermediate catching',
    signs: 'message timer conditional link signal multiple parallelMultiple',
  },
  {
    section: 'Boundary Events',
    event: 'Boundary Event',
    outline: 'boundInt',
    words: 'intermediate boundary interrupting',
    signs: 'message timer escalation error cancel compensation conditional signal multiple parallelMultiple',
  },
  {
    section: 'Non-Interrupting Boundary Events',
    event: 'Non-Interrupting Boundary Event',
    outline: 'boundNonint',
    words: 'intermediate boundary non interrupting',
    signs: 'message timer escalation conditional signal multiple parallelMultiple',
  },
  {
    section: 'Throwing Events',
    event: 'Throwing Event',
    outline: 'throwing',
    words: 'intermediate throwing',
    signs: 'general message escalation compensation link signal multiple',
  },
  {
    section: 'End Events',
    event: 'End Event',
    outline: 'end',
    words: 'end',
    signs: 'general message escalation error cancel compensation signal multiple terminate',
  },
];

/** Lines leave at the middle of a side, so names mostly stand beside a corner, where none runs. */
const namePlaces = {
  below: 'verticalLabelPosition=bottom;verticalAlign=top;align=center;',
  belowRight: 'labelPosition=right;verticalLabelPosition=bottom;align=left;verticalAlign=top;spacingTop=-17;',
  aboveRight:
    'labelPosition=right;verticalLabelPosition=top;align=left;verticalAlign=bottom;spacingLeft=-15;spacingBottom=-11;',
};
/**
 * Ends with a semicolon, as the name placements do, because the styles below join these pieces
 * without a separator.
 */
const COMMON = 'html=1;labelBackgroundColor=#ffffff;';

/**
 * Makes a new list at each call. The End Events row, for example, gives its heading and then nine
 * entries in the order of its signs. The names are split at single spaces, so a row must not hold
 * double ones.
 */
export const eventEntries = (): PaletteEntry[] =>
  kinds.flatMap(({ section, event, outline, words, signs: names }): PaletteEntry[] => [
    { section },
    ...names.split(' ').map(symbol => {
      // The cast switches off the compiler's check of the name. A sign that eventSigns lacks would
      // leave the title undefined, and toLowerCase below would throw and lose the whole list.
      const title = eventSigns[symbol as keyof typeof eventSigns];
      // The sign "general" adds nothing to the title, so it gives plain "Start Event". Outlines
      // boundInt and boundNonint put the name below right; "catching" and the rest put it below.
      return {
        title: symbol === 'general' ? event : `${title} ${event}`,
        style: `shape=qzgraph.bpmn.event;${COMMON}${namePlaces[outline.startsWith('bound') ? 'belowRight' : 'below']}perimeter=ellipsePerimeter;outlineConnect=0;aspect=fixed;outline=${outline};symbol=${symbol};`,
        size: [40, 40] as const,
        tags: `${WORDS} event ${words} ${title.toLowerCase()}`,
      };
    }),
  ]);

/**
 * Gateways reuse the outline and symbol keys of events inside a diamond, whose perimeter makes
 * lines end at its slanted sides.
 */
const gateway = (title: string, words: string, outline: string, symbol: string): PaletteEntry => ({
  title,
  style: `shape=qzgraph.bpmn.gateway;${COMMON}${namePlaces.aboveRight}perimeter=rhombusPerimeter;outlineConnect=0;outline=${outline};symbol=${symbol};`,
  size: [50, 50],
  tags: `${WORDS} gateway ${words}`,
});

/**
 * Built once on loading, unlike the events. Outline and symbol together tell the entries apart:
 * "general" is the symbol of both the plain and the inclusive gateway, which differ by the outline
 * "end".
 */
export const gatewayEntries: PaletteEntry[] = [
  gateway('Gateway', 'exclusive data', 'none', 'general'),
  gateway('Exclusive Gateway', 'exclusive xor decision', 'none', 'exclusiveGw'),
  gateway('Parallel Gateway', 'parallel and fork join', 'none', 'parallelGw'),
  gateway('Inclusive Gateway', 'inclusive or', 'end', 'general'),
  gateway('Complex Gateway', 'complex', 'none', 'complexGw'),
  gateway('Event-Based Gateway', 'event based', 'catching', 'multiple'),
  gateway('Event-Based Gateway, Start', 'event based start instantiate exclusive', 'standard', 'multiple'),
  gateway(
    'Parallel Event-Based Gateway, Start',
    'event based start instantiate parallel',
    'standard',
    'parallelMultiple',
  ),
];
