/*
 * Assembles three stencil sets: networks, kubernetes and azure. The first two start as compact
 * text that readNames expands into pairs of name and icon, one for each alias. The azure set is
 * derived from the palette's own category rows instead, so its stencils follow the titles there.
 * For networks, the drawings from networkDevices take precedence over a plain icon of the same
 * name. The lists are built while the module loads, so readNames has to stand above them.
 */
import { azureCategories, SIDE } from '../../src/palettes/microsoft/azure2Rows.ts';
import { readPictureRows } from '../../src/palettes/parts/pictureRows.ts';
import { toStencilName } from '../../src/palettes/parts/stencilNames.ts';
import type { Artwork, Drawing } from './artwork.ts';
import { networkDevices } from './networks.ts';

/** Icons that documents of other programs use. Several names may have one icon. */
const readNames = (rows: string): Drawing[] =>
  rows.split(/,\s+/).flatMap(row => {
    // The separator is a colon with a blank, so an icon with a bare colon in its name stays whole:
    // "frame: outline:kubernetes" gives frame and outline:kubernetes. A row without that separator
    // would leave the icon undefined.
    const [names, icon] = row.split(': ');
    // A blank parts two aliases, which is why names of several words use underscores. "database
    // database_server: database" gives two drawings, both with the icon database.
    return names.split(' ').map((name): Drawing => [name, icon]);
  });

/**
 * A name that networkDevices has too is dropped when the set is put together, so changing its icon
 * here has no effect. The check works on single names: the other aliases in the same row stay.
 */
const networks = readNames(
  `server: server, web_server: web, mail_server: email, file_server: folder-network, database database_server: database,
  proxy_server: server-security, print_server: printer-settings, application_server: application-cog, mainframe: desktop-classic,
  server_rack rack: server-network, storage: nas, disk hard_disk: harddisk, tape_storage: cassette, ups: battery-charging,
  pc desktop desktop_pc workstation: desktop-tower-monitor, monitor: monitor, terminal: console, laptop: laptop, tablet: tablet,
  mobile mobile_phone smartphone: cellphone, phone ip_phone: deskphone, printer: printer, plotter: printer-3d-nozzle,
  scanner: scanner, copier: fax, projector: projector, video_camera security_camera: cctv, firewall: wall-fire,
  router: router, wireless_router: router-wireless, switch: switch, hub: hub, bridge: bridge, gateway: gate, modem: router-network,
  wireless_modem: wifi, access_point wireless_access_point: access-point, load_balancer: scale-balance, repeater: repeat,
  radio_tower: radio-tower, satellite: satellite-variant, satellite_dish: satellite-uplink, cloud: cloud, internet: earth,
  lan: lan, wan: wan, vpn: tunnel, patch_panel: ethernet, ethernet: ethernet-cable, user: account, users: account-group,
  building office: office-building, data_center: domain, home: home, virtual_server virtual_machine: monitor-multiple,
  virtual_pc: monitor-shimmer, community: forum, usb: usb-flash-drive, secured: shield-lock, unsecure: lock-open-alert`,
);

/** The palette has drawings of its own for these. */
const isDevice = (name: string): boolean => networkDevices.some(device => device.name === name);

/**
 * Long and short names stand side by side, and each becomes a stencil of its own with the same
 * outline: "pod po: cube-outline" gives one called pod and one called po. Removing an alias
 * removes the stencil of that name.
 */
const kubernetes = readNames(
  `frame: outline:kubernetes, api api_server: api, pod po: cube-outline, deployment deploy: sync, replica_set rs: content-duplicate,
  replication_controller: content-copy, stateful_set sts: database-sync, daemon_set ds: layers-triple, job: play-circle,
  cron_job cronjob: clock-outline, service svc: sitemap, ingress ing: login-variant, endpoint endpoints ep: connection,
  network_policy netpol: wall-fire, config_map cm: file-cog, secret: key, volume vol: harddisk,
  persistent_volume pv: database, persistent_volume_claim pvc: database-plus, storage_class sc: folder-cog, namespace ns: select,
  node: server, master control_plane: crown, etcd: database-lock, scheduler sched: calendar-clock,
  controller_manager c_m: cogs, cloud_controller_manager c_c_m: cloud-cog, kubelet: steering, kube_proxy k_proxy: transit-connection-variant,
  user: account, group: account-group, service_account sa: account-cog, role: badge-account, role_binding rb: badge-account-horizontal,
  cluster_role c_role: shield-account, cluster_role_binding crb: shield-link-variant, pod_security_policy psp: shield-check,
  limit_range limits: speedometer, resource_quota quota: chart-donut, horizontal_pod_autoscaler hpa: arrow-expand-horizontal,
  custom_resource_definition crd: puzzle`,
);

/** The newer icons in one colour. Services of two categories have one stencil. */
const azure = new Map(
  azureCategories
    .flatMap(({ rows }) => readPictureRows(rows, SIDE))
    .filter(({ icon }) => icon)
    .map(({ title, icon }) => [toStencilName(title), icon.split('/')[0]]),
);

/**
 * The devices come first, followed by the icons whose names they do not use. The azure drawings
 * are a Map, which works because createStencilSet only iterates over them and a Map yields pairs
 * of name and icon. When two categories share a stencil name, the Map keeps the place of the first
 * and the icon of the last.
 */
export const diagramIcons: Artwork[] = [
  { stencils: 'networks', drawings: [...networkDevices, ...networks.filter(([name]) => !isDevice(name))] },
  { stencils: 'kubernetes', drawings: kubernetes },
  { stencils: 'azure', drawings: azure },
];
