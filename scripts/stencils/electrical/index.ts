/*
 * Collects the electrical symbol tables of the neighbouring modules into one record, which the
 * stencil index spreads into its own list of sets. Nothing is drawn or changed here; the tables
 * are passed on as they are.
 */
import type { Symbols } from '../symbols.ts';
import * as circuits from './circuits.ts';
import { diodes, optoElectronics } from './diodes.ts';
import * as equipment from './equipment.ts';
import { capacitors, inductors, resistors } from './passive.ts';
import * as semiconductors from './transistors.ts';

/**
 * The keys are more than labels: createSymbolSet looks a set up by its key and makes the name of
 * the set from it, with slashes turned into dots. 'electrical/iec417' becomes
 * 'qzgraph.electrical.iec417', so renaming a key renames the set.
 */
export const electrical: Record<string, Symbols> = {
  'electrical/abstract': circuits.abstract,
  'electrical/capacitors': capacitors,
  'electrical/diodes': diodes,
  'electrical/electro-mechanical': equipment.electroMechanical,
  'electrical/iec417': circuits.iec417,
  'electrical/iec_logic_gates': circuits.iecLogicGates,
  'electrical/inductors': inductors,
  'electrical/instruments': equipment.instruments,
  'electrical/logic_gates': circuits.logicGates,
  'electrical/miscellaneous': circuits.miscellaneous,
  'electrical/mosfets1': semiconductors.mosfets1,
  'electrical/mosfets2': semiconductors.mosfets2,
  'electrical/op_amps': circuits.opAmps,
  'electrical/opto_electronics': optoElectronics,
  'electrical/plc_ladder': equipment.plcLadder,
  'electrical/power_semiconductors': semiconductors.powerSemiconductors,
  'electrical/radio': equipment.radio,
  'electrical/resistors': resistors,
  'electrical/rot_mech': equipment.rotMech,
  'electrical/signal_sources': circuits.signalSources,
  'electrical/thermionic_devices': semiconductors.thermionicDevices,
  'electrical/transistors': semiconductors.transistors,
  'electrical/transmission': circuits.transmission,
  'electrical/waveforms': equipment.waveforms,
};
