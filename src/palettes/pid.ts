/*
 * Registers the process engineering palettes of the sidebar. Small factories join a common style,
 * a stencil name and further keys into entries, and each list of entries sits behind a function
 * that the palette holds. Built-in palettes have entries written here, a stencil file or both;
 * plain sets have a file alone. The registration at the end offers both kinds, and its choose
 * function adds sets for requested names.
 */
import { qzConstants } from '../core/util/qzConstants';
import { type Palette, type PaletteEntry, registerPalettes, type ShapeEntry, type Size, text } from '../editor/sidebar';
import { stencilEntry } from './parts/stencilEntries';

const BELOW = `${qzConstants.STYLE_VERTICAL_LABEL_POSITION}=bottom;`;
const TOP = `${qzConstants.STYLE_VERTICAL_ALIGN}=top;`;
/**
 * Ends without a dot or semicolon, because it is continued either by a group such as .engines. or
 * by the 2 in shape().
 */
const SHAPE = `${qzConstants.STYLE_SHAPE}=qzgraph.pid`;

/**
 * The common style stops right after the group, so that the stencil name completes the shape key:
 * ac_air_compressor gives shape=qzgraph.pid.compressors.ac_air_compressor. That is why shape has
 * to be the last key here, and why further keys start with a semicolon.
 */
const compressor = stencilEntry({
  style: `${BELOW}outlineConnect=0;align=center;dashed=0;html=1;${TOP}${SHAPE}.compressors.`,
  words: 'pid process instrumentation engineering ',
});
/** The last key of a style needs no semicolon after it. */
const last = { keys: '' };
/**
 * The turbine-driven compressor is written out because its label is an HTML table: an empty row of
 * 25%, then a row of 75% with the T, 11% in from the left. It needs overflow=fill, so that the
 * table takes the size of the shape and the percentages refer to that.
 */
const compressors = (): ShapeEntry[] => [
  compressor('AC Air Compressor', 'ac_air_compressor', [100, 65], last),
  compressor('Centrifugal Compressor', 'centrifugal_compressor', [70, 70], last),
  {
    title: 'Centrifugal Compressor - Turbine Driven',
    value:
      '<table cellpadding="0" cellspacing="0" style="width:100%;height:100%;"><tr style="height:25%;"><td></td></tr>' +
      '<tr style="height:75%;"><td align="left" style="padding-left:11%;width:100%">T</td></tr></table>',
    style: `${SHAPE}.compressors.centrifugal_compressor_-_turbine_driven;dashed=0;fontSize=8;html=1;overflow=fill;`,
    size: [100, 70],
    tags: [
      'qzgraph.pid.compressors',
      'centrifugal_compressor_-_turbine_driven',
      'pid process instrumentation engineering ',
    ],
  },
  compressor('Compressor', 'compressor', [100, 100], last),
  compressor('Compressor and Silencers', 'compressor_and_silencers', [90, 80], {
    keys: ';pointerEvents=1',
    words: 'compressor and silencers silencer',
  }),
  compressor('Liquid Ring Compressor', 'liquid_ring_compressor', [90, 90], last),
  compressor('Reciprocating Compressor', 'reciprocating_compressor', [100, 40], last),
  compressor('Reciprocating Compressor 2', 'reciprocating_compressor_2', [50, 65], last),
  compressor('Rotary Compressor', 'rotary_compressor', [42, 91], last),
];

const engineWords = 'pid process instrumentation engineering engine motor ';
/**
 * Puts a letter inside a symbol of 100 by 100. The label stays in the middle, since this style has
 * none of the keys that move it below.
 */
const engine = (title: string, name: string, value: string): ShapeEntry =>
  stencilEntry({ style: `dashed=0;outlineConnect=0;align=center;html=1;${SHAPE}.engines.`, words: engineWords })(
    title,
    name,
    [100, 100],
    { keys: ';fontSize=45;', value },
  );
/**
 * Kinds of current differ by stencil and not by letter: the motors all show M, the generators G.
 * The turbine has no letter, so it gets a template with the label below.
 */
const engines = (): ShapeEntry[] => [
  engine('Electric Motor', 'electric_motor', 'M'),
  engine('Electric Motor (AC)', 'electric_motor_(ac)', 'M'),
  engine('Electric Motor (DC)', 'electric_motor_(dc)', 'M'),
  engine('Gear', 'gear', 'G'),
  engine('Generator', 'generator', 'G'),
  engine('Generator (AC)', 'generator_(ac)', 'G'),
  engine('Generator (DC)', 'generator_(dc)', 'G'),
  stencilEntry({ style: `${BELOW}align=center;dashed=0;html=1;${TOP}${SHAPE}.engines.`, words: engineWords })(
    'Turbine',
    'turbine',
    [70, 100],
    last,
  ),
];

const sensor = stencilEntry({
  style: `${BELOW}align=center;outlineConnect=0;dashed=0;html=1;${TOP}${SHAPE}.flow_sensors.`,
  words: 'process instrumentation sensor ',
});
/**
 * Magnetic does not go through sensor, because its M belongs inside the symbol and the common
 * style would put it below.
 */
const flowSensors = (): ShapeEntry[] => [
  sensor('Averaging Pitot Tube', 'averging_pitot_tube', [50, 50]),
  sensor('Coriolis', 'coriolis', [50, 50]),
  sensor('Flow Nozzle', 'flow_nozzle', [50, 25]),
  sensor('Flume', 'flume', [50, 50], { keys: ';pointerEvents=1;' }),
  {
    title: 'Magnetic',
    value: 'M',
    style: `${SHAPE}.flow_sensors.magnetic;dashed=0;align=center;html=1;fontSize=25;`,
    size: [50, 50],
    tags: ['qzgraph.pid.flow_sensors', 'magnetic', 'process instrumentation sensor '],
  },
  sensor('Pitot Tube', 'pitot_tube', [50, 50]),
  sensor('Positive Displacement', 'positive_displacement', [50, 30]),
  sensor('Rotameter', 'rotameter', [75, 50]),
  sensor('Target', 'target', [50, 50]),
  sensor('Turbine', 'turbine', [50, 50]),
  sensor('Ultrasonic', 'ultrasonic', [50, 50]),
  sensor('V-cone', 'v-cone', [50, 50]),
  sensor('Venturi', 'venturi', [50, 40]),
  sensor('Vortex', 'vortex', [50, 50]),
  sensor('Wedge', 'wedge', [50, 50]),
  sensor('Weir', 'weir', [50, 50]),
];

/** Entries of one size, with the words of their titles. */
const alike = (name: string, words: string, size: Size, rows: [title: string, stencil: string, words: string][]) => {
  // The factory is made once, but rows turn into entries only when the returned function is
  // called. Each row adds its own search words to the common ones.
  const create = stencilEntry({ style: `${BELOW}align=center;dashed=0;html=1;${TOP}${SHAPE}.${name}.`, words });
  return (): ShapeEntry[] => rows.map(([title, stencil, own]) => create(title, stencil, size, { words: own }));
};

/**
 * Commas, brackets and a closing digit, as in mill_(vibration)2, are part of the stencil name and
 * go into the style unchanged.
 */
const crushersGrinding = alike(
  'crushers_grinding',
  'process instrumentation crushers grinding ',
  [100, 60],
  [
    ['Crusher', 'crusher', 'crusher'],
    ['Crusher (Cone)', 'crusher_(cone)', 'crusher cone'],
    ['Crusher (Hammer)', 'crusher_(hammer)', 'crusher hammer'],
    ['Crusher (Impact)', 'crusher_(impact)', 'crusher impact'],
    ['Crusher (Jaw)', 'crusher_(jaw)', 'crusher jaw'],
    ['Crusher (Roller)', 'crusher_(roller)', 'crusher roller'],
    ['Crushing, Grinding Machine', 'crushing,_grinding_machine', 'crushing grinding machine'],
    ['Mill, Pulverizer', 'mill,_pulverizer', 'mill pulverizer'],
    ['Mill, Pulverizer (Hammer)', 'mill,_pulverizer_(hammer)', 'mill pulverizer hammer'],
    ['Mill, Pulverizer (Impact)', 'mill,_pulverizer_(impact)', 'mill pulverizer impact'],
    ['Mill (Roller)', 'mill_(roller)', 'mill roller'],
    ['Mill (Vibration)', 'mill_(vibration)2', 'mill vibration'],
  ],
);

/**
 * Leaves its bracket open, since one stencil closes it at once and the other adds ,_wet first.
 */
const PRECIPITATOR = 'separator_(electrostatic_precipitator';
const separators = alike(
  'separators',
  'process instrumentation separators separator ',
  [80, 120],
  [
    ['Gravity Separator, Settling Chamber', 'gravity_separator,_settling_chamber2', 'gravity settling chamber'],
    ['Impact Separator', 'impact_separator', 'impact'],
    ['Separator, Sifter', 'separator,_sifter2', 'sifter'],
    ['Separator (Cyclone)', 'separator_(cyclone)2', 'cyclone'],
    ['Separator (Electromagnetic)', 'separator_(electromagnetic)', 'electromagnetic'],
    ['Separator (Electrostatic Precipitator)', `${PRECIPITATOR})`, 'electrostatic precipitator'],
    ['Separator (Electrostatic Precipitator, Wet)', `${PRECIPITATOR},_wet)`, 'electrostatic precipitator wet'],
    ['Separator (Permanent Magnet)', 'separator_(permanent_magnet)2', 'permanent magnet'],
    ['Separator (Venturi Scrubber)', 'separator_(venturi_scrubber)', 'venturi scrubber'],
    ['Separator (Wet Scrubber)', 'separator_(wet_scrubber)2', 'wet scrubber'],
    ['Solidifier (Closed)', 'solidifier_(closed)', 'solidifier closed'],
    ['Solidifier (Open)', 'solidifier_(open)', 'solidifier open'],
    ['Spray Scrubber', 'spray_scrubber', 'spray scrubber'],
  ],
);

/**
 * The stencil name follows the 2 without a dot, so the fan's shape reads qzgraph.pid2misc.fan.
 * Names passed to these factories therefore begin with their group, such as misc. or valves.
 */
const shape = (words: string) =>
  stencilEntry({ style: `html=1;outlineConnect=0;align=center;dashed=0;${SHAPE}2`, words });

const instrument = shape('process instrumentation instrument bubble ');
const mountings: [title: string, mounting: string][] = [
  ['Field', 'field'],
  ['Control Room', 'room'],
  ['Local Panel', 'local'],
  ['Behind the Panel', 'inaccessible'],
];
const bubbles: [title: string, name: string, size: Size][] = [
  ['Discrete Instrument', 'discInst', [50, 50]],
  ['Shared Control', 'sharedCont', [50, 50]],
  ['Computer Function', 'compFunc', [60, 50]],
  ['Programmable Logic', 'progLogCont', [50, 50]],
];
const indicators: [title: string, type: string][] = [
  ['Instrument with Stem', 'inst'],
  ['Control with Stem', 'ctrl'],
  ['Function with Stem', 'func'],
  ['Programmable Logic with Stem', 'plc'],
];
/**
 * Crosses four bubbles with four mountings for 16 entries, then adds the interlock and four
 * indicators, 21 in all. Shared Control, Control Room, for example, becomes inst.sharedCont with
 * mounting=room. A new mounting would thus add four entries at once.
 */
const instruments = (): PaletteEntry[] => [
  ...bubbles.flatMap(([title, name, size]) =>
    mountings.map(([place, mounting]) =>
      instrument(`${title}, ${place}`, `inst.${name}`, size, { keys: `;mounting=${mounting};`, words: title }),
    ),
  ),
  instrument('Interlock Logic', 'inst.logic', [50, 50], { keys: ';mounting=field;', words: 'logic' }),
  ...indicators.map(([title, type]) =>
    instrument(title, 'inst.indicator', [50, 100], {
      keys: `;mounting=room;indType=${type};verticalAlign=top;spacingTop=3;`,
      words: `indicator ${title}`,
    }),
  ),
];

const equipment = shape('process instrumentation equipment ');
const labelBelow = `${BELOW}${TOP}`;
/**
 * The fans share one stencil and so do the columns; fanType or columnType picks the variant, so a
 * further variant needs a key rather than a stencil.
 */
const misc = (): ShapeEntry[] => [
  equipment('Fan', 'misc.fan', [50, 50], { keys: `;fanType=common;${labelBelow}`, words: 'fan' }),
  equipment('Axial Fan', 'misc.fan', [50, 50], { keys: `;fanType=axial;${labelBelow}`, words: 'axial fan' }),
  equipment('Radial Fan', 'misc.fan', [50, 50], { keys: `;fanType=radial;${labelBelow}`, words: 'radial fan' }),
  equipment('Conveyor', 'misc.conveyor', [200, 40], { keys: `;${labelBelow}`, words: 'conveyor belt' }),
  equipment('Column', 'misc.column', [30, 120], { keys: `;columnType=common;${labelBelow}`, words: 'column tower' }),
  equipment('Column with Trays', 'misc.column', [30, 120], {
    keys: `;columnType=tray;${labelBelow}`,
    words: 'column tower tray',
  }),
  equipment('Column with Packing', 'misc.column', [30, 120], {
    keys: `;columnType=packed;${labelBelow}`,
    words: 'column tower packing',
  }),
];

const valve = shape('process instrumentation valve ');
const bodies: [title: string, type: string][] = [
  ['Gate Valve', 'gate'],
  ['Globe Valve', 'globe'],
  ['Needle Valve', 'needle'],
  ['Ball Valve', 'ball'],
  ['Plug Valve', 'plug'],
  ['Self-Draining Valve', 'selfDrain'],
  ['Butterfly Valve', 'butterfly'],
  ['Check Valve', 'check'],
  ['Angle Valve', 'angle'],
  ['Angle Globe Valve', 'angleGlobe'],
  ['Three-Way Valve', 'threeWay'],
  ['Angle Blowdown Valve', 'angBlow'],
];
const actuated: [title: string, actuator: string][] = [
  ['Manual Valve', 'man'],
  ['Motor-Driven Valve', 'motor'],
  ['Solenoid Valve', 'solenoid'],
  ['Solenoid Valve with Reset', 'solenoidManRes'],
  ['Diaphragm-Actuated Valve', 'diaph'],
  ['Valve with Balanced Diaphragm', 'balDiaph'],
  ['Spring-Loaded Valve', 'spring'],
  ['Valve with Single Acting Cylinder', 'singActing'],
  ['Valve with Double Acting Cylinder', 'dblActing'],
  ['Valve with Pilot Cylinder', 'pilotCyl'],
  ['Electro-Hydraulic Valve', 'elHyd'],
  ['Digital Valve', 'digital'],
];
/**
 * Draws every ordinary valve with one stencil and puts the differences into the keys. Callers pass
 * these without a leading semicolon but with a closing one, as in valveType=ball; because the
 * label keys before them already end in one.
 */
const anyValve = (title: string, size: Size, keys: string): ShapeEntry =>
  valve(title, 'valves.valve', size, { keys: `;${labelBelow}${keys}`, words: title.toLowerCase() });
/**
 * An actuator raises the height from 60 to 100, and each actuated valve has a gate body. With the
 * closed gate valve and the two special stencils that makes 12 + 1 + 12 + 2 = 27 entries.
 */
const valves = (): ShapeEntry[] => [
  ...bodies.map(([title, type]) => anyValve(title, [100, 60], `valveType=${type};`)),
  anyValve('Gate Valve, Closed', [100, 60], 'valveType=gate;defState=closed;'),
  ...actuated.map(([title, actuator]) => anyValve(title, [100, 100], `valveType=gate;actuator=${actuator};`)),
  valve('Block and Bleed Valve', 'valves.blockBleedValve', [100, 130], { keys: `;${labelBelow}actuator=none;` }),
  valve('Automatic Recirculation Valve', 'valves.autoRecircValve', [100, 60], { keys: `;${labelBelow}` }),
];

/** Follows the name of a stencil in palettes that offer a whole set. */
const style = `;html=1;pointerEvents=1;align=center;${BELOW}${TOP}dashed=0;`;
/**
 * Turns Heat Exchangers into pid/heat_exchangers.xml, so a set's name also decides which file it
 * uses.
 */
const getFile = (name: string): string => `pid/${name.toLowerCase().replace(' ', '_')}.xml`;

/**
 * Derives everything from the name: Flow Sensors has the key FlowSensors, which gives the text
 * pidFlowSensors and the operation addPidFlowSensorsPalette. A rename therefore changes both, and
 * with a set the file too. Without entries, as for Filters, the set is all the palette has.
 */
const builtIn = (name: string, entries?: () => readonly PaletteEntry[], hasSet = false): Palette => {
  const key = name.replaceAll(' ', '');
  return {
    name,
    title: text(`pid${key}`),
    operation: `addPid${key}Palette`,
    entries,
    stencils: hasSet ? { file: getFile(name), style } : undefined,
  };
};

const builtIns: Palette[] = [
  builtIn('Instruments', instruments, true),
  builtIn('Misc', misc, true),
  builtIn('Valves', valves, true),
  builtIn('Compressors', compressors),
  builtIn('Engines', engines),
  builtIn('Filters', undefined, true),
  builtIn('Flow Sensors', flowSensors),
  builtIn('Piping', undefined, true),
  builtIn('Crushers Grinding', crushersGrinding),
  builtIn('Fittings', undefined, true),
  builtIn('Separators', separators),
];

/** The names of further sets, with what users call them. */
const sets = [
  ...['Agitators', 'Apparatus Elements', 'Centrifuges', 'Compressors ISO', 'Driers', 'Feeders', 'Heat Exchangers'],
  ...['Mixers', 'Pumps', 'Pumps DIN', 'Pumps ISO', 'Shaping Machines', 'Vessels'],
];
/**
 * A known set has a text of its own, so Pumps DIN looks up pidPumpsDIN. Other names can come in
 * through choose and get a plain title that contains the name as passed.
 */
const fromSet = (name: string): Palette => ({
  name,
  title: sets.includes(name) ? text(`pid${name.replaceAll(' ', '')}`) : `Proc. Eng. / ${name}`,
  stencils: { file: getFile(name), style },
});

registerPalettes({
  id: 'pid',
  operation: 'addPidPalette',
  parameters: ['names', 'folder'],
  title: text('processEngineering'),
  group: 'engineering',
  palettes: [...builtIns, ...sets.map(fromSet)],
  // Built-in palettes come first whatever the names are. A name equal to one of theirs, in the
  // same case, is dropped, as that palette is there already: Valves and Mixers give the 11
  // built-in palettes and then Mixers. Without names only the built-in ones remain.
  choose: names => [
    ...builtIns,
    ...names.filter(name => !builtIns.some(palette => palette.name === name)).map(fromSet),
  ],
});
