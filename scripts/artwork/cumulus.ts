/*
 * Builds the cumulus pictures in two groups: equipment drawn as solids, and flat icons. The rows
 * of the palette lead: their file names are looked up in two tables, and their sizes are passed
 * on, so pictures and palette agree in both. A file that neither table knows gets no picture here,
 * and a table entry without a row is never drawn. The tables share no key, so no file lands in
 * both groups.
 */
import { cumulusPictures } from '../../src/palettes/networks/cumulusRows.ts';
import type { Artwork, Picture } from './artwork.ts';
import { cabinet, chassis, device } from './networkSolids.ts';
import type { Solid } from './solids.ts';

/**
 * Equipment and icon with the penguin.
 */
const GREEN = '#3a9b5c';
/**
 * Bare metal, which also carries no icon, whether switch, chassis, server or rack.
 */
const GREY = '#8b979f';
/**
 * Out-of-band equipment, and also the accent of the flat icons.
 */
const ORANGE = '#d98324';
const VIOLET = '#7463b0';
/**
 * Shared by the netq solids and the netq icons, so that they read as one family.
 */
const TEAL = '#1f8a9a';
const BLUE = '#3576a8';
const RED = '#c24b41';

type Size = readonly [width: number, height: number];
/**
 * Spread into the options of each switch that adds an icon, which leaves this object as it is. The
 * empty switch receives the object itself.
 */
const ports = { ports: 24, rows: 2 };

/** What runs on the equipment shows in its colour. */
const solids: Record<string, (size: Size) => Solid> = {
  // The name after the prefix is a key of drawnIcons; the other switches name their icons without
  // a prefix.
  switch: size => device(size, BLUE, { ...ports, icon: 'drawn:switching' }),
  switch_cumulus_linux: size => device(size, GREEN, { ...ports, icon: 'penguin' }),
  switch_bare_metal_empty: size => device(size, GREY, ports),
  switch_out_of_band: size => device(size, ORANGE, { ...ports, icon: 'wrench' }),
  switch_voyager: size => device(size, VIOLET, { ...ports, icon: 'sine-wave' }),
  chassis_cumulus_linux: size => chassis(size, GREEN, 4, 'penguin'),
  chassis_bare_metal_empty: size => chassis(size, GREY, 4),
  netq_chassis: size => chassis(size, TEAL, 4, 'magnify'),
  server_bare_metal: size => cabinet(size, 2, GREY),
  // The icon is added to a copy of what cabinet returns, whereas chassis takes it as its last
  // argument.
  netq_server: size => ({ ...cabinet(size, 2, TEAL), icon: 'magnify' }),
  netq_telemetry_server: size => ({ ...cabinet(size, 2, TEAL), icon: 'chart-line' }),
  ddos_server: size => ({ ...cabinet(size, 2, RED), icon: 'shield' }),
  rack_cumulus_linux: size => ({ ...cabinet(size, 9, GREEN, [0, 1]), icon: 'penguin' }),
  rack_bare_metal: size => cabinet(size, 9, GREY, [0, 1]),
  rack_out_of_band: size => ({ ...cabinet(size, 9, ORANGE, [0]), icon: 'wrench' }),
  rack_voyager: size => ({ ...cabinet(size, 9, VIOLET, [0, 1]), icon: 'sine-wave' }),
};

/**
 * Name and size are left out of the type because they come from the palette row. The entry is
 * spread last when the picture is put together, so a name or size in it would replace those of the
 * row.
 */
const icons: Record<string, Omit<Picture, 'name' | 'size'>> = {
  container: { icon: 'cube-outline', colour: BLUE },
  internet: { icon: 'cloud', colour: BLUE },
  netq_agent: { icon: 'robot/magnify', colour: TEAL },
  cumulus_linux_icon: { icon: 'penguin', colour: GREEN },
  cumulus_netq_icon: { icon: 'magnify-scan', colour: TEAL },
  limed_spruce: { icon: 'square-rounded', colour: '#394851' },
};

/**
 * Filtering has to come before mapping: calling a missing entry of the solids table would throw. A
 * row with the file switch becomes switch.svg with a list of one solid, made for the size in that
 * row.
 */
export const cumulus: Artwork[] = [
  {
    pictures: 'cumulus',
    solids: cumulusPictures
      .filter(({ file }) => solids[file])
      .map(({ file, size }) => ({ name: `${file}.svg`, solids: [solids[file](size)] })),
  },
  {
    pictures: 'cumulus',
    colour: BLUE,
    accent: ORANGE,
    drawings: cumulusPictures
      .filter(({ file }) => icons[file])
      .map(({ file, size }): Picture => ({ name: `${file}.svg`, size, ...icons[file] })),
  },
];
