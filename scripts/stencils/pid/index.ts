/*
 * Gathers the symbol tables of three modules into one record, from the key of a library to its
 * table, with nothing computed on the way.
 */
import type { Symbols } from '../symbols.ts';
import * as apparatus from './apparatus.ts';
import * as machines from './machines.ts';
import * as pipes from './pipes.ts';

/**
 * Symbol names repeat between tables, such as 'Centrifugal Compressor' in compressors and
 * compressorsIso, so the key is what keeps them apart. 'pid/apparatus_elements' comes from pipes,
 * not from apparatus.
 */
export const pid: Record<string, Symbols> = {
  'pid/agitators': apparatus.agitators,
  'pid/apparatus_elements': pipes.apparatusElements,
  'pid/centrifuges': apparatus.centrifuges,
  'pid/compressors': machines.compressors,
  'pid/compressors_iso': machines.compressorsIso,
  'pid/crushers_grinding': machines.crushersGrinding,
  'pid/driers': apparatus.driers,
  'pid/engines': machines.engines,
  'pid/feeders': apparatus.feeders,
  'pid/filters': apparatus.filters,
  'pid/fittings': pipes.fittings,
  'pid/flow_sensors': pipes.flowSensors,
  'pid/heat_exchangers': apparatus.heatExchangers,
  'pid/instruments': pipes.instruments,
  'pid/misc': pipes.misc,
  'pid/mixers': apparatus.mixers,
  'pid/piping': pipes.piping,
  'pid/pumps': machines.pumps,
  'pid/pumps_din': machines.pumpsDin,
  'pid/pumps_iso': machines.pumpsIso,
  'pid/separators': apparatus.separators,
  'pid/shaping_machines': machines.shapingMachines,
  'pid/valves': pipes.valves,
  'pid/vessels': apparatus.vessels,
};
