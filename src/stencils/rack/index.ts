/*
 * Registers the rack shapes under two family names as soon as it is imported, and exports nothing.
 * It also puts the container class on the global object. The shapes themselves come from the
 * modules for cabinets, accessories and appliances.
 */
import { registerFamily } from '../../editor/shapes/drawing';
import * as accessories from './accessories';
import * as cabinets from './cabinets';
import * as f5 from './f5';

// The container is registered here and made global below; both refer to the same class, so a
// change to its static unit size is seen by either way of reaching it.
registerFamily('qzgraph.rack.general', {
  container: cabinets.qzRackContainer,
  rackNumbering: cabinets.qzRackRackNumbering,
  rackCabinet: cabinets.qzRackRackCabinet,
  rackCabinet2: cabinets.qzRackRackCabinet2,
  rackCabinet3: cabinets.qzRackRackCabinet3,
  plate: accessories.qzRackPlate,
  horCableDuct: accessories.qzRackHorCableDuct,
  horRoutingBank: accessories.qzRackHorRoutingBank,
  horCableDuct1U: accessories.qzRackHorCableDuct1U,
  horCableDuct2U: accessories.qzRackHorCableDuct2U,
  horRoutingBank2U: accessories.qzRackHorRoutingBank2U,
  shelf4U: accessories.qzRackShelf4U,
  cabinetLeg: accessories.qzRackCabinetLeg,
});

// Keys and picture names are separate: em4000 is the key of a shape whose front picture starts
// with em_4000.
registerFamily('qzgraph.rackF5Shapes', {
  big_ip_1600: f5.qzRackF5BigIp1600,
  big_ip_2x00: f5.qzRackF5BigIp2x00,
  big_ip_3600: f5.qzRackF5BigIp3600,
  big_ip_3900: f5.qzRackF5BigIp3900,
  big_ip_4x00: f5.qzRackF5BigIp4x00,
  big_ip_5x00: f5.qzRackF5BigIp5x00,
  big_ip_6900: f5.qzRackF5BigIp6900,
  big_ip_89x0: f5.qzRackF5BigIp89x0,
  big_ip_7x00: f5.qzRackF5BigIp7x00,
  big_ip_10x00: f5.qzRackF5BigIp10x00,
  big_ip_110x0: f5.qzRackF5BigIp110x0,
  em4000: f5.qzRackF5Em4000,
  viprion_2400: f5.qzRackF5Viprion2400,
  viprion_4400: f5.qzRackF5Viprion4400,
  viprion_4800: f5.qzRackF5Viprion4800,
  big_ip_i2000: f5.qzRackF5BigIpi2000,
  big_ip_i4000: f5.qzRackF5BigIpi4000,
  big_ip_i5000: f5.qzRackF5BigIpi5000,
  big_ip_i7000: f5.qzRackF5BigIpi7000,
  big_ip_i10000: f5.qzRackF5BigIpi10000,
});

/** The layout of racks looks for the class by this name. */
Object.assign(globalThis, { qzRackContainer: cabinets.qzRackContainer });
