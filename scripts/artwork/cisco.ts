/*
 * Turns text lists of titles and icon names into one stencil artwork for each set. A set groups
 * its rows by the form that its pictures take, and the pixel size of each form stands in one
 * shared table, so a change there reaches all the sets that use the form. Each row pairs a title
 * with an icon after a colon; the plain router and the plain switch leave the icon empty. The rows
 * stay text until the export at the end hands them, together with the sizes, to readFigures. That
 * happens once, while the module loads.
 */
import type { Artwork } from './artwork.ts';
import { type FigureRows, readFigures } from './figureRows.ts';

/** The palettes show these symbols 1.6 times as large. */
const sizes = { puck: [48, 36], slab: [48, 34], tile: [34, 34], cube: [38, 38], glyph: [38, 38] } as const;

/**
 * The pictures of each set, by its file. Routers and switches have their arrows; what stands on the front sets them
 * apart.
 */
const sets: Record<string, FigureRows> = {
  routers: {
    puck: `Router: , ATM Router: atom, Broadband Router: speedometer, Content Service Router: file-document,
    IP Telephony Router: phone-voip, IP Router: ip, Mobile Access Router: car, NetFlow Router: waves,
    Optical Services Router: led-on, Router in Building: office-building, Router with Firewall: wall,
    Router with Silicon Switch: chip, Service Router: cog, Storage Router: database, TDM Router: clock,
    Voice Router: phone, VPN Router: key, Wavelength Router: sine-wave, Wireless Router: wifi, Cloud Router: cloud,
    Edge Label Switch Router: label, Virtual Router: layers-triple`,
  },
  switches: {
    slab: `Workgroup Switch: , Layer 2 Remote Switch: remote, Layer 3 Switch: numeric-3-box,
    ATM Switch: atom, ATM Fast Gigabit Etherswitch: fast-forward, Content Switch: file-document,
    Data Center Switch: domain, Fibre Channel Fabric Switch: checkerboard, ISDN Switch: phone-classic,
    Multilayer Switch: layers-triple, Multilayer Remote Switch: layers-plus, Multiswitch Device: dots-horizontal,
    PoE Switch: lightning-bolt, Programmable Switch: code-tags, Security Switch: lock, Server Switch: server,
    Service Switch: cog, Stackable Switch: equal, Virtual Switch: vector-square, Voice Switch: phone,
    Wireless Switch: wifi, Industrial Switch: factory`,
  },
  wireless: {
    slab: 'Wireless LAN Controller: wifi, Wireless Bridge: bridge, Wireless Location Appliance: map-marker',
    puck: 'Wireless Router: wifi',
    glyph: `Access Point: access-point, Dual Mode Access Point: access-point-network, Lightweight Access Point: router-wireless,
    Mesh Access Point: hub, Antenna: antenna, Radio Tower: radio-tower, Satellite: satellite-variant,
    Satellite Dish: satellite-uplink, Wireless Connectivity: wifi, Wireless Transport: transmission-tower,
    Wi-Fi Tag: tag, Mobile Device: cellphone-wireless, Repeater: signal-variant`,
  },
  hubs_and_gateways: {
    slab: `Gateway: gate, Universal Gateway: earth, Voice Gateway: phone, VPN Gateway: key, Hub: hub, Small Hub: dots-horizontal,
    Generic Gateway: help, Cisco Hub: lan, Data Link Bridge: bridge, Media Gateway: video, Protocol Translator: translate,
    Content Engine: file-document, Load Balancer: scale-balance`,
  },
  controllers_and_modules: {
    slab: `System Controller: tune, Base Station Controller: radio-tower, Session Border Controller: boom-gate,
    Fabric Controller: checkerboard, Services Module: cog, Firewall Module: wall, Voice Module: phone,
    Network Analysis Module: chart-line, SSL Module: lock, Wireless Module: wifi`,
    tile: `Controller: memory, Interface Card: expansion-card-variant, Line Card: expansion-card, Power Module: power-plug,
    Fan Module: fan, Automation Controller: state-machine, Access Gateway Module: login-variant`,
  },
  directors: {
    cube: `Content Director: file-document, Fibre Channel Director: checkerboard, Fabric Director: lan,
    Local Director: home, Distributed Director: sitemap, Storage Director: database, Traffic Director: directions,
    Service Director: cog`,
  },
  security: {
    slab: `Security Appliance: shield, VPN Concentrator: key, Intrusion Prevention: hand-back-right, SSL Terminator: lock`,
    puck: 'Secure Router: lock, Router Firewall: wall-fire',
    glyph: `Firewall: wall, Firewall Service: wall-fire, Guard: shield-account, Lock: lock, Key: key, Certificate: certificate,
    Centri Firewall: shield-home, Network Security: shield-lock, Identity Check: fingerprint, Smart Card: smart-card,
    Intrusion Detection: shield-search, Virus Protection: shield-bug, Surveillance Camera: cctv, Scanner: shield-sync,
    Security Management: security-network, Access Control: account-key`,
  },
  servers: {
    cube: `Application Server: application, Call Server: phone, Communications Server: forum, Content Server: file-document,
    Database Server: database, Directory Server: folder-account, File Server: folder, Host: monitor, Mail Server: email,
    Media Server: video, Policy Server: shield-check, Print Server: printer, Proxy Server: swap-horizontal-bold, SIP Proxy Server: phone-voip,
    Standard Server: server, Streaming Server: play, Time Server: clock, Unified Messaging Server: message-text,
    Voice Server: microphone, Web Server: web, Virtual Server: layers-triple`,
    glyph:
      'Server Rack: server-network, Server Cluster: server, Mini Computer: desktop-tower, Mainframe: desktop-classic',
  },
  storage: {
    cube: `Storage Array: harddisk, Storage Server: database, Tape Array: cassette, Disk Subsystem: layers, Virtual Storage: cloud`,
    glyph: `Disk: harddisk, Database: database, Relational Database: database-cog, Tape Drive: tape-drive, Network Storage: nas,
    Backup: backup-restore, Archive: archive, Optical Disc: disc, Memory Card: sd, Floppy Disk: floppy, Cloud Storage: cloud-upload,
    USB Drive: usb-flash-drive`,
  },
  computers_and_peripherals: {
    glyph: `PC: desktop-tower-monitor, Workstation: monitor, Laptop: laptop, Macintosh: apple, Tablet: tablet, Text Terminal: console,
    Server Workstation: monitor-multiple, Handheld: cellphone, Printer: printer, Laser Printer: printer-settings, Plotter: printer-3d-nozzle, Scanner: scanner,
    Copier: fax, Keyboard: keyboard, Computer Mouse: mouse, Monitor: monitor-dashboard, Web Camera: webcam, Projector: projector,
    Cash Register: cash-register, Game Console: gamepad-variant, Television: television-classic, Thin Client: monitor-small, Speaker: speaker, Headset: headset`,
  },
  modems_and_phones: {
    slab: 'Modem: sine-wave, Cable Modem: ethernet-cable, DSL Modem: phone-classic, Analogue Terminal Adapter: phone-dial',
    glyph: `Phone: phone, IP Phone: deskphone, Soft Phone: phone-voip, Cell Phone: cellphone, Dialling Phone: phone-dial,
    Classic Phone: phone-classic, Phone and Fax: fax, Pager: message-badge, Voicemail: voicemail, Headphones: headphones,
    Conference Phone: phone-in-talk, Video Phone: video-account, Emergency Phone: phone-alert, Answering Machine: cassette`,
  },
  buildings: {
    glyph: `Headquarters: office-building, Branch Office: domain, Small Business: store, House: home, Home Office: home-city,
    Telecommuter House: home-account, Government Building: bank, University: school, Hospital: hospital-building, Factory: factory, Warehouse: warehouse,
    Hotel: bed, Apartments: home-group, Data Center: server-network, City: city, Airport: airplane-takeoff, Town Hall: town-hall, Castle: castle`,
  },
  people: {
    glyph: `Man: face-man, Woman: face-woman, User: account, Users: account-group, Standing Man: human-male, Standing Woman: human-female, Seated Person: seat-recline-normal,
    Manager: account-tie, Customer Service: face-agent, Administrator: account-cog, Engineer: account-hard-hat, Student: account-school,
    Teacher: human-male-board, Doctor: doctor, Running Man: run-fast, Mobile Worker: account-arrow-right, Intruder: incognito, Family: human-male-female-child`,
  },
  misc: {
    glyph: `Cloud: cloud, Internet: earth, Mobile Phone: cellphone, Network: lan, Satellite: satellite-variant, Car: car, Truck: truck,
    Train: train, Ship: ferry, Airplane: airplane, Bus: bus, Document: file-document, Folder: folder, Email: email, Calendar: calendar-month, Clock: clock,
    Network Management: monitor-dashboard, Chart: chart-bar, Power Supply: power-plug, Battery: battery, Generator: generator-stationary, Lightning: lightning-bolt, Cable: ethernet-cable,
    Connector: connection, Video Camera: video, Microphone: microphone, Thermostat: thermostat, Light Bulb: lightbulb, Toolbox: toolbox, Key: key-variant, Flag: flag`,
  },
};

/**
 * The key of a set becomes part of its path, and createStencilSet turns the slash into a dot:
 * routers gives cisco/routers and then the name qzgraph.cisco.routers. Renaming a key therefore
 * renames the whole stencil set, and whatever refers to it by name has to follow. A title may
 * occur in more than one set, as Wireless Router does under routers and wireless, because each set
 * becomes an artwork with its own name. Object.entries keeps the order in which the sets are
 * written above. Each set gets the same sizes object, so a form has equal dimensions in all of
 * them.
 */
export const cisco = Object.entries(sets).map(
  ([set, rows]): Artwork => ({ stencils: `cisco/${set}`, drawings: readFigures(rows, sizes) }),
);
