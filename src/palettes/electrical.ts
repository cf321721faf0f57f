/*
 * Registers the palettes of electrical symbols under one heading. The helper group binds a stencil
 * package, a label placement and search words into a function that creates entries; the lists
 * below call such functions, directly or through alike for symbols named after their titles. The
 * lists are functions, run when a palette wants its entries. A palette may also offer a whole
 * stencil file, in which case getSetStyle supplies the style. Switches and relays come from a
 * module of their own.
 */
import { type Palette, registerPalettes, type ShapeEntry, type Size, text } from '../editor/sidebar';
import { switchEntries } from './electricalSwitches';
import { stencilEntry } from './parts/stencilEntries';
import { WIRES } from './parts/wires';

/**
 * The closing dot lets the name of a group follow directly.
 */
const PACKAGE = 'qzgraph.electrical.';
const LABEL = 'verticalLabelPosition=bottom;shadow=0;dashed=0;align=center;html=1;verticalAlign=top;';
/** For symbols with a pin at the bottom: a name below would part it from its wire. */
const LABEL_BESIDE = 'labelPosition=right;shadow=0;dashed=0;align=left;html=1;verticalAlign=middle;spacingLeft=4;';
/** Makes the space between the lines of a symbol clickable. */
const CLICKABLE = 'pointerEvents=1;';
/**
 * Begins with a semicolon because such keys follow the name of the symbol, which must be ended
 * first.
 */
const clickable = { keys: `;${CLICKABLE}` };

/** What follows the name of a symbol in palettes that offer a whole set. */
const getSetStyle = (label: string): string => `;${CLICKABLE}${label}${WIRES}`;
/**
 * A label that is passed replaces the default altogether, WIRES included, so callers that want the
 * wire keys must add them again. For "diodes" the style ends in "shape=qzgraph.electrical.diodes."
 * and waits for the name of the symbol.
 */
const group = (name: string, words: string, label = LABEL + WIRES) =>
  stencilEntry({ style: `${label}shape=${PACKAGE}${name}.`, words: `electrical ${words} ` });
/**
 * For groups whose symbols have pins at the bottom: the name goes to the right, and the wire keys
 * are added back.
 */
const uprightGroup = (name: string, words: string) => group(name, words, LABEL_BESIDE + WIRES);

/** Entries of one size, whose symbols are named like them. */
const alike = (create: ReturnType<typeof group>, size: Size, titles: readonly string[]): ShapeEntry[] =>
  titles.map(title => create(title, title.toLowerCase().replaceAll(' ', '_'), size, clickable));

/**
 * Used by logicGate and also directly, for symbols of the same package that have no operation.
 */
const gate = group('logic_gates', 'logic gate');
/**
 * All of these gates are one symbol steered by keys. NAND is "and" with negation:
 * ";operation=and;numInputs=2;negating=1;negSize=0.15;". The operation is therefore never "nand",
 * and a third input is just a count of 3.
 */
const logicGate = (title: string, operation: string, negating = false, count = 2): ShapeEntry =>
  gate(title, 'logic_gate', [100, 60], {
    keys: `;operation=${operation};numInputs=${count};${negating ? 'negating=1;negSize=0.15;' : ''}`,
    words: `logic gate ${title}`,
  });
/**
 * These have a symbol for each gate, named by the title in lower case, so NAND is "nand" here and
 * needs no keys.
 */
const iecGate = group('iec_logic_gates', 'logic gate iec');
/** Signals run from block to block. */
const abstract = group('abstract', 'block', LABEL);

/**
 * Buffer and inverter share a symbol and differ by negating=1, as multiplexer and demultiplexer do
 * by their operation.
 */
const logicGates = (): ShapeEntry[] => [
  logicGate('AND', 'and'),
  logicGate('OR', 'or'),
  logicGate('XOR', 'xor'),
  logicGate('NAND', 'and', true),
  logicGate('NOR', 'or', true),
  logicGate('XNOR', 'xor', true),
  logicGate('AND with 3 Inputs', 'and', false, 3),
  logicGate('OR with 3 Inputs', 'or', false, 3),
  gate('Buffer', 'buffer2', [100, 60], { words: 'buffer' }),
  gate('Inverter', 'buffer2', [100, 60], { keys: ';negating=1;', words: 'inverter not' }),
  ...['AND', 'OR', 'XOR', 'NAND', 'NOR', 'XNOR', 'Buffer', 'Inverter'].map(name =>
    iecGate(`${name} (IEC)`, name.toLowerCase(), [100, 80]),
  ),
  gate('Dual In-Line IC', 'dual_inline_ic', [100, 140], { words: 'integrated circuit chip dip dual inline ic' }),
  gate('QFP IC', 'qfp_ic', [140, 140], { words: 'integrated circuit chip quad flat package ic' }),
  abstract('Multiplexer', 'mux2', [80, 100], { keys: ';operation=mux;selectorPins=1;', words: 'mux multiplexer' }),
  abstract('Demultiplexer', 'mux2', [80, 100], {
    keys: ';operation=demux;selectorPins=1;',
    words: 'demux demultiplexer',
  }),
];

const diode = group('diodes', 'diode');
/**
 * Names are written out because they do not follow from the titles: Breakdown is zener_diode_2,
 * while Zener Diode 2 is zener_diode_3.
 */
const diodes = (): ShapeEntry[] => [
  diode('PN Diode', 'diode', [100, 60]),
  diode('Gunn Diode', 'gunn_diode', [100, 60]),
  diode('Schottky Diode', 'schottky_diode', [100, 60]),
  diode('Breakdown', 'zener_diode_2', [100, 60]),
  diode('Tunnel Diode 1', 'tunnel_diode', [100, 60]),
  diode('Tunnel Diode 2', 'tunnel_diode_2', [100, 80]),
  diode('Field Effect Diode', 'field_effect_diode', [100, 60]),
  diode('Varactor - Varicap', 'varactor_-_varicap', [100, 60]),
  diode('Zener Diode 1', 'zener_diode_1', [100, 60]),
  diode('Zener Diode 2', 'zener_diode_3', [100, 60]),
  diode('Four Layer Diode', 'four_layer_diode', [100, 80]),
  diode('Transorb 1', 'transorb_1', [100, 60]),
  diode('Transorb 2', 'transorb_2', [100, 60]),
];

const source = uprightGroup('signal_sources', 'source');
/**
 * Named for its first use; misc takes its test point from here too, since both symbols are in the
 * same package.
 */
const battery = group('miscellaneous', 'source');
/**
 * The first three entries are one symbol, and elSourceType decides what is drawn in it. Without
 * that key they could not be told apart.
 */
const sources = (): ShapeEntry[] => [
  source('Voltage Source', 'source', [60, 60], { keys: ';elSourceType=voltage;', words: 'voltage dc' }),
  source('Independent Current Source', 'source', [60, 60], { keys: ';elSourceType=current;', words: 'current' }),
  source('Alternating Voltage Source', 'source', [60, 60], { keys: ';elSourceType=ac;', words: 'ac alternating' }),
  source('DC Source 3', 'dc_source_3', [60, 60], { words: 'dc voltage' }),
  battery('Battery', 'battery_stack', [100, 60], { words: 'battery cells accumulator' }),
];

const mosfet = uprightGroup('mosfets1', 'transistor fet');
const powerMosfet = uprightGroup('mosfets2', 'transistor fet power');
const power = uprightGroup('power_semiconductors', 'power semiconductor');
/**
 * The titles double as symbol names here: "N-Channel MOSFET, Enhancement" becomes
 * "n-channel_mosfet,_enhancement", with hyphen and comma kept. Rewording a title thus changes the
 * symbol that is looked up. Calls are split by size, as alike gives one size to its whole list.
 */
const semiconductors = (): ShapeEntry[] => [
  ...alike(
    mosfet,
    [100, 100],
    [
      'N-Channel MOSFET, Enhancement',
      'P-Channel MOSFET, Enhancement',
      'N-Channel MOSFET, Depletion',
      'P-Channel MOSFET, Depletion',
    ],
  ),
  ...alike(
    powerMosfet,
    [100, 100],
    [
      'N-Channel Power MOSFET, Enhancement',
      'P-Channel Power MOSFET, Enhancement',
      'N-Channel Power MOSFET, Depletion',
      'P-Channel Power MOSFET, Depletion',
    ],
  ),
  ...alike(powerMosfet, [70, 100], ['NMOS', 'PMOS']),
  ...alike(power, [100, 80], ['Thyristor', 'Gate Turn-Off Thyristor', 'Triac']),
  ...alike(power, [100, 60], ['Diac', 'Solid State Relay']),
  ...alike(power, [100, 100], ['Silicon Controlled Switch', 'Bridge Rectifier']),
];

const instrument = uprightGroup('instruments', 'instrument');
/**
 * Not a stencil but a circle with a letter as its label, so the label sits in the middle and not
 * beside the symbol like those of the other instruments. The package and the search words, which
 * group would otherwise supply, have to be given by hand in the tags.
 */
const meter = (title: string, letter: string): ShapeEntry => ({
  title,
  value: letter,
  style:
    'verticalLabelPosition=middle;shadow=0;dashed=0;align=center;html=1;verticalAlign=middle;strokeWidth=1;' +
    `shape=ellipse;aspect=fixed;fontSize=50;${WIRES}`,
  size: [90, 90],
  tags: [`${PACKAGE}instruments`, 'ampermeter ammeter', 'electrical instrument '],
});
/**
 * Kept in alphabetical order, which is why the two meters stand apart.
 */
const instruments = (): ShapeEntry[] => [
  meter('Ammeter', 'A'),
  instrument('Galvanometer', 'galvanometer', [90, 90]),
  instrument('Oscilloscope', 'oscilloscope', [90, 90]),
  instrument('Signal Generator', 'signal_generator', [90, 90]),
  meter('Voltmeter', 'V'),
];

/**
 * Takes its symbols from the same package as cable below; the two differ in the words by which
 * their entries are found.
 */
const bus = group('transmission', 'bus line');
const opAmp = group('op_amps', 'amplifier');
const cable = group('transmission', 'line cable');
const radio = group('radio', 'radio antenna');
const sign = group('iec417', 'sign');
/**
 * Lists with a single title are there for their size. Slashes survive the naming, so "A/D
 * Converter" asks for "a/d_converter". Entries made with abstract have no wire keys, since that
 * group passes its own label.
 */
const misc = (): ShapeEntry[] => [
  battery('Test Point', 'test_point', [20, 40], { words: 'test point measure' }),
  ...alike(
    opAmp,
    [100, 80],
    ['Operational Amplifier', 'Operational Amplifier with Supply', 'Comparator', 'Amplifier', 'Differential Amplifier'],
  ),
  ...alike(abstract, [60, 60], ['Adder', 'Multiplier']),
  ...alike(
    abstract,
    [80, 60],
    [
      'Integrator',
      'Differentiator',
      'Limiter',
      'Oscillator',
      'A/D Converter',
      'D/A Converter',
      'AC/DC Converter',
      'DC/AC Converter',
      'DC/DC Converter',
    ],
  ),
  bus('Straight Bus', 'straight_bus', [40, 80]),
  bus('Bus Elbow, 2 Lines', 'two_line_bus_elbow', [80, 80]),
  bus('Bus Elbow, 3 Lines', 'three_line_bus_elbow', [80, 80]),
  bus('Bus Elbow, 4 Lines', 'four_line_bus_elbow', [80, 80]),
  bus('Bus Elbow, 8 Lines', 'eight_line_bus_elbow', [120, 120]),
  ...alike(cable, [100, 20], ['Coaxial Line', 'Twisted Pair', 'Shielded Line', 'Waveguide']),
  ...alike(cable, [100, 30], ['Optical Fibre']),
  ...alike(cable, [80, 60], ['Directional Coupler']),
  ...alike(cable, [80, 80], ['Circulator']),
  ...alike(radio, [40, 70], ['Antenna 1', 'Antenna 2']),
  ...alike(radio, [60, 60], ['Loop Antenna']),
  ...alike(radio, [70, 70], ['Parabolic Antenna']),
  ...alike(radio, [80, 60], ['Balun']),
  ...alike(
    sign,
    [60, 60],
    [
      ...['On', 'Off', 'On-Off', 'Stand-By', 'Direct Current', 'Alternating Current', 'Equipotentiality'],
      ...['Dangerous Voltage', 'Double Insulation'],
    ],
  ),
];

/**
 * The same package as for antennas, with search words for sound.
 */
const microphone = group('radio', 'audio sound');
const sounder = group('electro-mechanical', 'audio sound');
/**
 * Titles may repeat, as with the two microphones, because the symbol name identifies the drawing.
 * The clickable keys are passed for some symbols and left out for others, so a new entry has to
 * choose.
 */
const audio = (): ShapeEntry[] => [
  microphone('Dipole', 'dipole', [100, 40], clickable),
  microphone('Electret Microphone', 'electret_microphone', [70, 70]),
  microphone('Microphone', 'microphone_1', [70, 70]),
  microphone('Microphone', 'microphone_2', [42, 70]),
  sounder('Piezo Sounder', 'piezo_sounder', [100, 40], clickable),
  sounder('Buzzer', 'buzzer', [45, 60]),
  sounder('Loudspeaker', 'loudspeaker', [25, 50]),
  microphone('Headphones', 'headphones', [66, 56], clickable),
  sounder('Bell', 'bell', [47, 60]),
];

const ladder = group('plc_ladder', 'plc ladder');
/**
 * Both kinds of output come in two drawings under one title; the number at the end of the name
 * tells them apart.
 */
const plcLadder = (): ShapeEntry[] => [
  ladder('Contact', 'contact', [50, 25]),
  ladder('Contact (N)', 'not_contact', [50, 25]),
  ladder('Output (N)', 'not_output_1', [50, 25]),
  ladder('Output (N)', 'not_output_2', [50, 25]),
  ladder('Output', 'output_1', [50, 25]),
  ladder('Output', 'output_2', [50, 25]),
];

const opto = group('opto_electronics', 'optical light');
/**
 * The numbered names behind equal titles, such as led_1 and led_2, rule out alike, which would
 * derive the same name twice. The displays with DP are slightly wider and higher than those
 * without, so sizes must be changed with care for the pair.
 */
const optical = (): ShapeEntry[] => [
  opto('7 Segment Display', '7_segment_display', [74.7, 96.1], clickable),
  opto('7 Segment Display with DP', '7_segment_display_with_dp', [79.8, 96.9], clickable),
  opto('9 Segment Display', '9_segment_display', [74.7, 96.1], clickable),
  opto('9 Segment Display with DP', '9_segment_display_with_dp', [79.8, 96.9], clickable),
  opto('LED', 'led_1', [100, 65], clickable),
  opto('LED', 'led_2', [100, 70], clickable),
  opto('Light Activated SCR', 'light-activated_scr', [100, 70], clickable),
  opto('Opto-coupler', 'opto-coupler', [99, 60]),
  opto('Opto-transistor', 'opto-transistor', [100, 110]),
  opto('Photodiode', 'photodiode', [100, 70], clickable),
  opto('Photo Resistor', 'photo_resistor_1', [100, 90]),
  opto('Photo Resistor', 'photo_resistor_2', [100, 50], clickable),
  opto('Photo Resistor', 'photo_resistor_3', [100, 90]),
  opto('Solar Cell', 'solar_cell', [100, 70], clickable),
];

const tube = uprightGroup('thermionic_devices', 'vacuum tube');
/**
 * Written without clickable keys. The photocell is 10 higher than the other tubes.
 */
const vacuumTubes = (): ShapeEntry[] => [
  tube('Diode', 'diode', [70, 77]),
  tube('Double Diode', 'double_diode', [70, 77]),
  tube('Triode', 'triode', [70, 77]),
  tube('Double Triode', 'double_triode', [70, 77]),
  tube('Tetrode', 'tetrode', [70, 77]),
  tube('Pentode', 'pentode', [70, 77]),
  tube('Photocell', 'photocell', [70, 87]),
];

const wave = group('waveforms', 'waveform signal');
/**
 * Several names differ from their titles, for example slow_square_wave for Chopped Square Wave, so
 * they are given one by one.
 */
const waveforms = (): ShapeEntry[] => [
  wave('Pulse', 'pulse_1', [90, 90]),
  wave('Pulse', 'pulse_2', [90, 90]),
  wave('Sawtooth', 'sawtooth', [90, 40]),
  wave('Sine Wave', 'sine_wave', [90, 66.18]),
  wave('Chopped Square Wave', 'slow_square_wave', [90, 80]),
  wave('square_wave', 'square_wave', [90, 80]),
  wave('Step', 'step_1', [90, 90]),
  wave('Step', 'step_2', [90, 90]),
];

/**
 * The name also selects the title text: "Diodes" looks up "electricalDiodes", so a new palette
 * needs a text under that key. Entries and set are both optional. The label matters just when a
 * set is given, as it goes into the style of the stencil file and does not touch the entries.
 */
const palette = (name: string, entries?: () => readonly ShapeEntry[], set?: string, label = LABEL): Palette => ({
  name,
  title: text(`electrical${name}`),
  entries,
  stencils: set ? { file: `electrical/${set}.xml`, style: getSetStyle(label) } : undefined,
});

// Resistors, capacitors, inductors and RotMech come from stencil files alone, diodes and others
// from entries alone, and logic gates from both. Sources and transistors pass LABEL_BESIDE so that
// the symbols of the file carry their names on the same side as the entries made by uprightGroup.
registerPalettes({
  id: 'electrical',
  operation: 'addElectricalPalette',
  title: text('electricalSymbols'),
  group: 'engineering',
  palettes: [
    palette('LogicGates', logicGates, 'logic_gates'),
    palette('Resistors', undefined, 'resistors'),
    palette('Capacitors', undefined, 'capacitors'),
    palette('Inductors', undefined, 'inductors'),
    palette('SwitchesRelays', switchEntries),
    palette('Diodes', diodes),
    palette('Sources', sources, 'signal_sources', LABEL_BESIDE),
    palette('Transistors', semiconductors, 'transistors', LABEL_BESIDE),
    palette('Instruments', instruments),
    palette('Misc', misc, 'miscellaneous'),
    palette('Audio', audio),
    palette('PlcLadder', plcLadder),
    palette('Optical', optical),
    palette('VacuumTubes', vacuumTubes),
    palette('Waveforms', waveforms),
    palette('RotMech', undefined, 'rot_mech'),
  ],
});
