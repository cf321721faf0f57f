/*
 * Registers the classes of the electrical symbols under the names that styles use for them. The
 * work happens while the module loads and nothing is exported, so it has to be imported for its
 * effect. The first five families are plain tables from a name to a class. The electro-mechanical
 * switches go through a table of their own, since each of their classes also gets a constant that
 * holds its full name; a loop over that table sets the constant and then registers the class.
 */
import type { ShapeClass } from '../../core/view/qzCellRenderer';
import { registerFamily } from '../../editor/shapes/drawing';
import * as actuated from './actuatedSwitches';
import * as gates from './gates';
import * as circuits from './integratedCircuits';
import * as selectors from './selectorSwitches';
import * as switches from './switches';

// The key is the name that gets registered, whatever the class is called, so a class can be
// renamed without harm while a changed key makes another name.
registerFamily('qzgraph.electrical.abstract', {
  mux2: circuits.qzShapeElectricalMux,
});
// A family doesn't follow the borders of the modules: the two packages come from the circuits
// module, the other symbols from gates.
registerFamily('qzgraph.electrical.logic_gates', {
  logic_gate: gates.qzShapeElectricalLogicGate,
  buffer2: gates.qzShapeElectricalBuffer,
  dual_inline_ic: circuits.qzShapeElectricalDualInLineIC,
  qfp_ic: circuits.qzShapeElectricalQFPIC,
});
registerFamily('qzgraph.electrical.miscellaneous', {
  test_point: gates.qzShapeElectricalTestPoint,
  battery_stack: gates.qzShapeElectricalBatteryStack,
});
registerFamily('qzgraph.electrical.transmission', {
  straight_bus: gates.qzShapeElectricalStraightBus,
  two_line_bus_elbow: gates.qzShapeElectricalTwoLineBusElbow,
  three_line_bus_elbow: gates.qzShapeElectricalThreeLineBusElbow,
  four_line_bus_elbow: gates.qzShapeElectricalFourLineBusElbow,
  eight_line_bus_elbow: gates.qzShapeElectricalEightLineBusElbow,
});
// The key dc_source_3 stands for a class that ends in _v2, so one can't be worked out from the
// other.
registerFamily('qzgraph.electrical.signal_sources', {
  source: gates.qzShapeElectricalSource,
  dc_source_3: gates.qzShapeElectricalDCSource3_v2,
});

/** The names in styles, with the constants that hold them. */
const electroMechanical: Record<string, [constant: string, shape: ShapeClass]> = {
  twoWaySwitch: ['TWO_WAY_SWITCH', switches.qzShapeElectricalTwoWaySwitch],
  pushbutton: ['PUSHBUTTON', switches.qzShapeElectricalPushbutton],
  singleSwitch: ['SINGLE_SWITCH', switches.qzShapeElectricalSingleSwitch],
  switchDisconnector: ['SWITCH_DISCONNECTOR', switches.qzShapeElectricalSwitchDisconnector],
  fuse2: ['FUSE2', switches.qzShapeElectricalFuse2],
  liquidLevelActuatedSwitch: ['LIQUID_LEVEL_ACTUATED_SWITCH', actuated.qzShapeElectricalLiquidLevelActuatedSwitch],
  liquidLevelActuatedSwitch2: ['LIQUID_LEVEL_ACTUATED_SWITCH_2', actuated.qzShapeElectricalLiquidLevelActuatedSwitch2],
  gasFlowActuatedSwitch: ['GAS_FLOW_ACTUATED_SWITCH', actuated.qzShapeElectricalGasFlowActuatedSwitch],
  flowActuatedSwitch: ['FLOW_ACTUATED_SWITCH', actuated.qzShapeElectricalFlowActuatedSwitch],
  pressureActuatedSwitch: ['PRESSURE_ACTUATED_SWITCH', actuated.qzShapeElectricalPressureActuatedSwitch],
  temperatureActuatedSwitch: ['TEMPERATURE_ACTUATED_SWITCH', actuated.qzShapeElectricalTemperatureActuatedSwitch],
  safetyInterlockSwitch: ['SAFETY_INTERLOCK_SWITCH', actuated.qzShapeElectricalSafetyInterlockSwitch],
  temperatureSwitch: ['TEMPERATURE_SWITCH', actuated.qzShapeElectricalTemperatureSwitch],
  thermostat2: ['THERMOSTAT2', switches.qzShapeElectricalThermostat2],
  limitSwitch2: ['LIMIT_SWITCH2', actuated.qzShapeElectricalLimitSwitch2],
  circuitBreaker2: ['CIRCUIT_BREAKER2', switches.qzShapeElectricalCircuitBreaker2],
  selectorSwitch3Position2: ['SELECTOR_SWITCH_3_POSITION', selectors.qzShapeElectricalSelectorSwitch3Position2],
  selectorSwitch4Position2: ['SELECTOR_SWITCH_4_POSITION', selectors.qzShapeElectricalSelectorSwitch4Position2],
  selectorSwitch6Position2: ['SELECTOR_SWITCH_6_POSITION', selectors.qzShapeElectricalSelectorSwitch6Position2],
  shortingSelectorSwitch2: ['SHORTING_SELECTOR_SWITCH_2', selectors.qzShapeElectricalShortingSelectorSwitch2],
  proximityLimitSwitch2: ['PROXIMITY_LIMIT_SWITCH_2', actuated.qzShapeElectricalProximityLimitSwitch2],
  inertiaSwitch2: ['INERTIA_SWITCH_2', actuated.qzShapeElectricalInertiaSwitch2],
  pushbuttonBreak2: ['PUSHBUTTON_BREAK_2', switches.qzShapeElectricalPushbuttonBreak2],
  manualSwitch2: ['MANUAL_SWITCH_2', switches.qzShapeElectricalManualSwitch2],
  twoWayContact2: ['TWO_WAY_CONTACT_2', switches.qzShapeElectricalTwoWayContact2],
  passingMakeContact2: ['PASSING_MAKE_CONTACT_2', switches.qzShapeElectricalPassingMakeContact2],
  dpst2: ['DPST_2', switches.qzShapeElectricalDPST2],
  springReturn3: ['SPRING_RETURN_3', switches.qzShapeElectricalSpringReturn3],
  limitSwitch: ['LIMIT_SWITCH', actuated.qzShapeElectricalLimitSwitch],
  dpdt3: ['DPDT_3', switches.qzShapeElectricalDPDT3],
  twoPositionSwitch2: ['TWO_POSITION_SWITCH_2', selectors.qzShapeElectricalTwoPositionSwitch2],
  threePositionSwitch2: ['THREE_POSITION_SWITCH_2', selectors.qzShapeElectricalThreePositionSwitch2],
  fourPositionSwitch2: ['FOUR_POSITION_SWITCH_2', selectors.qzShapeElectricalFourPositionSwitch2],
  pushbuttonMakeSwitch2: ['PUSHBUTTON_MAKE_SWITCH_2', switches.qzShapeElectricalPushbuttonMakeSwitch2],
  pushbuttonTwoCircuitSwitch2: [
    'PUSHBUTTON_TWO_CIRCUIT_SWITCH_2',
    switches.qzShapeElectricalPushbuttonTwoCircuitSwitch2,
  ],
  timeDelaySwitch: ['TIME_DELAY_SWITCH', actuated.qzShapeElectricalTimeDelaySwitch],
  timeDelaySwitch2: ['TIME_DELAY_SWITCH2', actuated.qzShapeElectricalTimeDelaySwitch2],
  isolatorSwitch2: ['ISOLATOR_SWITCH2', switches.qzShapeElectricalIsolatorSwitch2],
  changeoverContactSwitch2: ['CHANGEOVER_CONTACT_SWITCH2', switches.qzShapeElectricalChangeoverContactSwitch2],
  reedSwitch2: ['REED_SWITCH2', actuated.qzShapeElectricalReedSwitch2],
};
/**
 * Serves both as the family and as the first part of each constant's value, which keeps the two
 * equal.
 */
const space = 'qzgraph.electrical.electro-mechanical';
// The table spells the constants out because no single rule derives them from the keys:
// limitSwitch2 has LIMIT_SWITCH2, but inertiaSwitch2 has INERTIA_SWITCH_2, and
// selectorSwitch3Position2 loses its last digit.
for (const [name, [constant, shape]] of Object.entries(electroMechanical)) {
  // For fuse2 this gives SHAPE_FUSE2 with the value "qzgraph.electrical.electro-mechanical.fuse2".
  // The object sits on the prototype, so the instances of a class share it. The assignment
  // replaces the whole object: a class listed under two keys would keep only the constant of the
  // later one.
  shape.prototype.cst = { [`SHAPE_${constant}`]: `${space}.${name}` };
  // Each turn passes the same family with a single name, so the loop relies on registerFamily
  // taking a family more than once.
  registerFamily(space, { [name]: shape });
}
