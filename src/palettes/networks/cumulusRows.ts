/** Equipment that runs an open network system, by the names of the pictures. */

interface CumulusPicture {
  title: string;
  /** Without its ending. */
  file: string;
  size: readonly [width: number, height: number];
}

const SWITCH = [84, 57] as const;
const CHASSIS = [84, 76] as const;
const SERVER = [72, 62] as const;
const RACK = [72, 130] as const;
const ICON = [56, 56] as const;

export const cumulusPictures: readonly CumulusPicture[] = [
  { title: 'Switch', file: 'switch', size: SWITCH },
  { title: 'Cumulus Linux Switch', file: 'switch_cumulus_linux', size: SWITCH },
  { title: 'Bare Metal Switch', file: 'switch_bare_metal_empty', size: SWITCH },
  { title: 'Out-of-Band Switch', file: 'switch_out_of_band', size: SWITCH },
  { title: 'Voyager Switch', file: 'switch_voyager', size: SWITCH },
  { title: 'Cumulus Linux Chassis', file: 'chassis_cumulus_linux', size: CHASSIS },
  { title: 'Bare Metal Chassis', file: 'chassis_bare_metal_empty', size: CHASSIS },
  { title: 'NetQ Chassis', file: 'netq_chassis', size: CHASSIS },
  { title: 'Bare Metal Server', file: 'server_bare_metal', size: SERVER },
  { title: 'NetQ Server', file: 'netq_server', size: SERVER },
  { title: 'NetQ Telemetry Server', file: 'netq_telemetry_server', size: SERVER },
  { title: 'DDoS Protection Server', file: 'ddos_server', size: SERVER },
  { title: 'Cumulus Linux Rack', file: 'rack_cumulus_linux', size: RACK },
  { title: 'Bare Metal Rack', file: 'rack_bare_metal', size: RACK },
  { title: 'Out-of-Band Rack', file: 'rack_out_of_band', size: RACK },
  { title: 'Voyager Rack', file: 'rack_voyager', size: RACK },
  { title: 'Container', file: 'container', size: ICON },
  { title: 'Internet', file: 'internet', size: [72, 50] },
  { title: 'NetQ Agent', file: 'netq_agent', size: ICON },
  { title: 'Cumulus Linux', file: 'cumulus_linux_icon', size: ICON },
  { title: 'Cumulus NetQ', file: 'cumulus_netq_icon', size: ICON },
  { title: 'Dark Plate', file: 'limed_spruce', size: ICON },
];
