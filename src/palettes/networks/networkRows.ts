/** Devices of any maker, by what their symbols look like. */
export const networkForms = {
  puck: {
    size: [72, 54],
    icons: 'Router: , Wireless Router: wifi, VPN Router: key',
  },
  slab: {
    size: [72, 50],
    icons:
      'Switch: , Hub: hub, Gateway: gate, Bridge: bridge, Modem: sine-wave, Wireless Modem: wifi, Load Balancer: scale-balance, Patch Panel: dots-grid',
  },
  cube: {
    size: [60, 60],
    icons: `Server: server, Web Server: web, Mail Server: email, File Server: folder, Database Server: database, Application Server: application, Proxy Server: swap-horizontal-bold, Print Server: printer, Virtual Server: layers-triple`,
  },
  glyph: {
    size: [60, 60],
    icons: `Rack: server-network, Mainframe: desktop-classic, Storage: nas, Hard Disk: harddisk, Database: database, Tape Storage: cassette, UPS: battery-charging, Firewall: wall-fire, Access Point: access-point, Repeater: repeat, Radio Tower: radio-tower, Satellite: satellite-variant, Satellite Dish: satellite-uplink,
    Cloud: cloud, Internet: earth, LAN: lan, WAN: wan, VPN: vpn, Ethernet: ethernet, Desktop PC: desktop-tower-monitor, Workstation: desktop-tower, Monitor: monitor, Text Terminal: console, Laptop: laptop, Tablet: tablet, Mobile Phone: cellphone, IP Phone: deskphone, Printer: printer, Plotter: printer-3d-nozzle, Scanner: scanner,
    Copier: fax, Projector: projector, Security Camera: cctv, Virtual PC: monitor-shimmer, USB: usb-flash-drive, Secured: shield-lock, Unsecure: lock-open-alert, User: account, Users: account-group, Community: forum, Building: office-building, Data Center: domain, House: home`,
  },
} as const;

/** Symbols that aren't square: lines end at the border of the cell, which should be that of the drawing. */
export const networkSizes: Readonly<Record<string, readonly [width: number, height: number]>> = {
  storage: [60, 42],
  hard_disk: [48, 60],
  tape_storage: [60, 42],
  ups: [36, 60],
  access_point: [60, 42],
  cloud: [60, 44],
  vpn: [60, 41],
  desktop_pc: [60, 33],
  workstation: [36, 60],
  laptop: [60, 40],
  tablet: [60, 44],
  mobile_phone: [38, 60],
  scanner: [60, 50],
  copier: [60, 51],
  projector: [60, 39],
  security_camera: [60, 48],
  secured: [49, 60],
  users: [60, 36],
  building: [47, 60],
  house: [60, 51],
};
