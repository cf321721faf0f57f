/** Further styles of the shapes for engineering, by shape name. */

const actuators =
  'man motor solenoid solenoidManRes diaph balDiaph spring singActing dblActing pilotCyl elHyd powered key angBlow';
/**
 * Bodies and actuators are varied separately below: 12 and 14 samples instead of the 168 that all
 * pairs would take. A few chosen pairs follow them.
 */
const bodies = 'gate ball globe plug needle selfDrain angle angleGlobe threeWay angBlow butterfly check';
/**
 * Names without their common prefix, which inSwitches adds. These shapes are drawn with the states
 * "on" and "off".
 */
const switches = [
  ...['pushbutton', 'singleSwitch', 'switchDisconnector', 'fuse2', 'liquidLevelActuatedSwitch', 'thermostat2'],
  ...['liquidLevelActuatedSwitch2', 'gasFlowActuatedSwitch', 'flowActuatedSwitch', 'pressureActuatedSwitch'],
  ...['temperatureActuatedSwitch', 'safetyInterlockSwitch', 'temperatureSwitch', 'limitSwitch2', 'circuitBreaker2'],
  ...['proximityLimitSwitch2', 'inertiaSwitch2', 'pushbuttonBreak2', 'manualSwitch2', 'passingMakeContact2'],
  ...['dpst2', 'springReturn3', 'limitSwitch', 'timeDelaySwitch', 'timeDelaySwitch2', 'isolatorSwitch2'],
  'reedSwitch2',
];
/**
 * These take numbered states instead of "on" and "off". A name belongs in one of the two lists
 * only: both are spread into the same object, where the later entry would replace the earlier.
 */
const selectors = [
  ...['twoWaySwitch', 'twoWayContact2', 'dpdt3', 'twoPositionSwitch2', 'threePositionSwitch2', 'fourPositionSwitch2'],
  ...['pushbuttonMakeSwitch2', 'pushbuttonTwoCircuitSwitch2', 'changeoverContactSwitch2', 'shortingSelectorSwitch2'],
  ...['selectorSwitch3Position2', 'selectorSwitch4Position2', 'selectorSwitch6Position2'],
];
/**
 * Makes an entry for each name, with one style per state: "fuse2" with "on" and "off" becomes
 * qzgraph.electrical.electro-mechanical.fuse2 with elSwitchState=on; and elSwitchState=off;.
 */
const inSwitches = (names: string[], states: string[]): Record<string, string[]> =>
  Object.fromEntries(
    names.map(name => [
      `qzgraph.electrical.electro-mechanical.${name}`,
      states.map(state => `elSwitchState=${state};`),
    ]),
  );

/**
 * A key is the full name of a shape, and each string in its list is one sample. The strings are
 * fragments that end with a semicolon, so that they can be joined to other parts of a style. Where
 * a sample sets several keys, as numInputs with operation, they are shown in combination.
 */
export const engineeringStyles: Record<string, string[]> = {
  ...inSwitches(switches, ['on', 'off']),
  ...inSwitches(selectors, ['1', '2', '3', '4', '5', '6']),
  'qzgraph.pid2valves.valve': [
    ...bodies.split(' ').map(body => `valveType=${body};`),
    'defState=closed;',
    ...actuators.split(' ').map(actuator => `actuator=${actuator};`),
    'valveType=angle;actuator=motor;',
    'valveType=threeWay;actuator=man;',
    'valveType=angBlow;actuator=angBlow;',
  ],
  'qzgraph.pid2valves.blockBleedValve': ['actuator=man;', 'actuator=motor;', 'actuator=dblActing;'],
  'qzgraph.pid2inst.discInst': ['mounting=room;', 'mounting=inaccessible;', 'mounting=local;'],
  'qzgraph.pid2inst.indicator': ['ctrl', 'func', 'plc'].map(type => `indType=${type};mounting=local;`),
  'qzgraph.pid2misc.fan': ['fanType=axial;', 'fanType=radial;'],
  'qzgraph.pid2misc.column': ['columnType=tray;', 'columnType=packed;'],
  'qzgraph.electrical.logic_gates.logic_gate': [
    ...['and', 'or', 'xor'].map(operation => `operation=${operation};numInputs=3;`),
    'operation=or;negating=1;negSize=0.15;',
  ],
  'qzgraph.electrical.logic_gates.dual_inline_ic': ['startPin=s;', 'startPin=w;', 'startPin=e;pinSpacing=10;'],
  'qzgraph.electrical.abstract.mux2': ['selectorPins=3;', 'operation=demux;selectorPins=2;'],
  'qzgraph.electrical.signal_sources.source': [
    ...['current', 'ac'].map(type => `elSourceType=${type};`),
    'dependent=1;',
  ],
  'qzgraph.cabinets.cabinet': ['hasStand=1;'],
  'qzgraph.rack.general.container': ['numDisp=off;', 'numDisp=descend;'],
  'qzgraph.rack.general.rackCabinet2': ['numDisp=ascend;unitNum=2;', 'numDisp=off;unitNum=1;'],
};
