/*
 * Registers the palettes for racks and the devices in them. The general and F5 devices share one
 * scale: a height is a number of units times 14.8, and a device is 160 wide, which is what a frame
 * leaves free between its margins. Other palettes name a stencil file instead of entries, and
 * General has both. The list of palettes also serves choose, which searches it before falling back
 * to a file named after the request.
 */
import { qzResources } from '../core/util/qzResources';
import { type Palette, registerPalettes, type ShapeEntry, type Size, text } from '../editor/sidebar';
import { stencilEntry } from './parts/stencilEntries';

/** Labels of devices stand to the right of the rack. */
const style = ';html=1;labelPosition=right;align=left;spacingLeft=15;dashed=0;shadow=0;fillColor=#ffffff;';

/** The height of a number of units. */
const unitsHigh = (count: number): number => count * 14.8;
/** The bars of a rack above and below its units. */
const BARS = 42;
/**
 * Frames add their side margins to this: 33 + 160 + 9 = 202 with unit numbers, 9 + 160 + 9 = 178
 * without. If one of these numbers changes alone, devices no longer fill the frame's width.
 */
const WIDTH = 160;

const general = stencilEntry({
  style: 'html=1;shadow=0;dashed=0;fillColor=#ffffff;strokeColor=#666666;shape=qzgraph.rack.general.',
  words: 'rack equipment ',
});
const labelled = (keys = ''): string => `;labelPosition=right;align=left;spacingLeft=15;${keys}`;
/** Devices are dropped into frames, and snap to their units. */
const frameKeys = (hasNumbers: boolean): string =>
  ';container=1;collapsible=0;childLayout=rack;allowGaps=1;marginTop=21;marginBottom=21;' +
  `marginLeft=${hasNumbers ? 33 : 9};marginRight=9;textColor=#666666;verticalLabelPosition=bottom;verticalAlign=top;`;
/**
 * For 12 units the height is 12 * 14.8 + 42 = 219.6. The 42 is the sum of marginTop and
 * marginBottom in frameKeys, so these have to change together.
 */
const container = (title: string, units: number, hasNumbers: boolean): ShapeEntry =>
  general(title, 'container', [hasNumbers ? 202 : 178, unitsHigh(units) + BARS], {
    keys: `;fillColor2=#f4f4f4${frameKeys(hasNumbers)}numDisp=${hasNumbers ? 'ascend' : 'off'};`,
    words: `rack cabinet container ${units}u`,
  });
const cabinet = (title: string, hasNumbers: boolean): ShapeEntry =>
  general(title, 'rackCabinet3', [hasNumbers ? 202 : 178, unitsHigh(12) + BARS], {
    keys: `${frameKeys(hasNumbers)}unitHeight=14.8;numDisp=${hasNumbers ? 'on' : 'off'};`,
    words: 'rack cabinet',
  });

const generalEntries = (): ShapeEntry[] => [
  container('Rack, 12 Units', 12, true),
  container('Rack, 24 Units', 24, true),
  container('Rack, 42 Units', 42, true),
  container('Rack without Numbers', 12, false),
  cabinet('Rack Cabinet', true),
  cabinet('Rack Cabinet without Numbers', false),
  general('Unit Numbers', 'rackNumbering', [36, unitsHigh(12)], {
    keys: ';unitNum=12;unitHeight=14.8;textColor=#666666;numDir=descend;',
    words: 'rack numbering scale unit',
  }),
  general('Blanking Plate', 'plate', [WIDTH, unitsHigh(1)], { keys: labelled(), words: 'plate blank' }),
  general('Blanking Plate, 2 Units', 'plate', [WIDTH, unitsHigh(2)], { keys: labelled(), words: 'plate blank' }),
  general('Cable Duct', 'horCableDuct', [WIDTH, unitsHigh(1)], { keys: labelled(), words: 'cable duct horizontal' }),
  general('Cable Duct, 2 Units', 'horCableDuct2U', [WIDTH, unitsHigh(2)], {
    keys: labelled(),
    words: 'cable duct horizontal',
  }),
  general('Routing Bank', 'horRoutingBank', [WIDTH, unitsHigh(1)], { keys: labelled(), words: 'cable routing bank' }),
  general('Routing Bank, 2 Units', 'horRoutingBank2U', [WIDTH, unitsHigh(2)], {
    keys: labelled(),
    words: 'cable routing bank',
  }),
  general('Shelf, 4 Units', 'shelf4U', [WIDTH, unitsHigh(4)], { keys: labelled(), words: 'shelf' }),
  general('Cabinet Leg', 'cabinetLeg', [50, 50], { words: 'cabinet leg foot' }),
];

/**
 * The shared style starts with a semicolon because it follows a stencil name in the sets. Here it
 * opens the style, so slice(1) takes that off, and shape comes last, ready for the device's name.
 */
const f5 = stencilEntry({
  style: `${style.slice(1)}strokeColor=none;shape=qzgraph.rackF5Shapes.`,
  words: 'rack equipment f5 big ip load balancer ',
});
const f5Devices: [title: string, name: string, units: number][] = [
  ['BIG-IP 1600', 'big_ip_1600', 1],
  ['BIG-IP 2x00', 'big_ip_2x00', 1],
  ['BIG-IP 3600', 'big_ip_3600', 1],
  ['BIG-IP 3900', 'big_ip_3900', 1],
  ['BIG-IP 4x00', 'big_ip_4x00', 1],
  ['BIG-IP 5x00', 'big_ip_5x00', 1],
  ['BIG-IP 6900', 'big_ip_6900', 2],
  ['BIG-IP 7x00', 'big_ip_7x00', 2],
  ['BIG-IP 89x0', 'big_ip_89x0', 2],
  ['BIG-IP 10x00', 'big_ip_10x00', 2],
  ['BIG-IP 110x0', 'big_ip_110x0', 3],
  ['BIG-IP i2000', 'big_ip_i2000', 1],
  ['BIG-IP i4000', 'big_ip_i4000', 1],
  ['BIG-IP i5000', 'big_ip_i5000', 1],
  ['BIG-IP i7000', 'big_ip_i7000', 1],
  ['BIG-IP i10000', 'big_ip_i10000', 1],
  ['EM 4000', 'em4000', 1],
  ['VIPRION 2400', 'viprion_2400', 4],
  ['VIPRION 4400', 'viprion_4400', 7],
  ['VIPRION 4800', 'viprion_4800', 16],
];
/**
 * Front and rear come from one stencil and differ in isFront, so 20 devices make 40 entries.
 * VIPRION 4800, with 16 units, is 160 by 236.8 in both.
 */
const f5Entries = (): ShapeEntry[] =>
  f5Devices.flatMap(([title, name, units]) => {
    const size: Size = [WIDTH, unitsHigh(units)];
    // Names that do not start with viprion get an empty string, which adds nothing to the keys.
    const blades = name.startsWith('viprion') ? 'bladeNum=4;' : '';
    return [
      f5(title, name, size, { keys: `;isFront=1;${blades}` }),
      f5(`${title}, Rear`, name, size, { keys: ';isFront=0;', words: `${name} rear` }),
    ];
  });

const ARUBA = 'html=1;verticalLabelPosition=bottom;verticalAlign=top;outlineConnect=0;shadow=0;dashed=0;';
const ARUBA_WORDS = 'rack equipment hpe hp hewlett packard enterprise aruba ';
/**
 * Sizes here do not come from unitsHigh: a device is 142 by 15 unless the caller gives another
 * size.
 */
const securityDevice = (title: string, name: string, words: string, size: Size = [142, 15]): ShapeEntry => ({
  title,
  style: `${ARUBA}shape=qzgraph.rack.hpe_aruba.security.${name};`,
  size,
  tags: `${ARUBA_WORDS}security clearpass ${words}`,
});
const securityEntries = (): ShapeEntry[] => [
  ...['1000', '2000', '3000'].flatMap(model =>
    ['front', 'rear'].map(side =>
      securityDevice(`Aruba ClearPass C${model} (${side})`, `aruba_clearpass_c${model}_${side}`, `c${model} ${side}`),
    ),
  ),
  securityDevice('Direct QSFP', 'direct_qsfp', 'direct qsfp', [11, 5.7]),
];

const fromSet = (name: string): Palette => ({
  name,
  // A function, so that the text is looked up when the title is asked for and not while the module
  // loads.
  title: () => qzResources.get('rackPalette', [name]),
  stencils: { file: `rack/${name.toLowerCase()}.xml`, style },
});
const arubaSet = (name: string): Palette['stencils'] => ({ file: `rack/hpe_aruba/${name}.xml`, style: `;${ARUBA}` });

/**
 * Keys after a spread replace those from fromSet. General keeps its stencil file and adds entries,
 * while F5 clears the file, so its devices come from f5Entries alone.
 */
const palettes: Palette[] = [
  { ...fromSet('General'), title: text('rackGeneral'), operation: 'addRackGeneralPalette', entries: generalEntries },
  fromSet('APC'),
  fromSet('Cisco'),
  { ...fromSet('Dell'), operation: 'addRackDellPalette' },
  { ...fromSet('F5'), stencils: undefined, operation: 'addRackF5Palette', entries: f5Entries },
  fromSet('HP'),
  {
    name: 'HPE Aruba Gateways Controllers',
    title: text('rackArubaGateways'),
    operation: 'addRackHPEArubaGatewaysControllersPalette',
    stencils: arubaSet('gateways_controllers'),
  },
  {
    name: 'HPE Aruba Security',
    title: text('rackArubaSecurity'),
    operation: 'addRackHPEArubaSecurityPalette',
    entries: securityEntries,
  },
  {
    name: 'HPE Aruba Switches',
    title: text('rackArubaSwitches'),
    operation: 'addRackHPEArubaSwitchesPalette',
    stencils: arubaSet('switches'),
  },
  fromSet('IBM'),
  fromSet('Oracle'),
];

registerPalettes({
  id: 'rack',
  operation: 'addRackPalette',
  parameters: ['names', 'folder'],
  title: text('rack'),
  group: 'networking',
  palettes,
  // Gives one palette for each name, in the order of the names. Only palettes with an operation
  // are looked up, without regard to case, so dell finds Dell. Other names, APC among them, get a
  // new palette whose title has the name as passed and whose file name is in lower case.
  choose: names =>
    names.map(
      name =>
        palettes.find(palette => palette.operation && palette.name?.toLowerCase() === name.toLowerCase()) ??
        fromSet(name),
    ),
});
