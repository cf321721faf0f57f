/*
 * Describes network devices in a compact notation and turns it into `Device` records. The rows in
 * `categories` are strings that list many devices, or pairs of one device and the details in which
 * it differs. `readDevices` flattens both kinds into one list; `readDevice` derives name, words
 * and size from the text and lets the details override them. `free` makes pairs for icons without
 * a frame. The code that builds the styles then reads `points` and `round` to choose between free
 * icon, frame and disc.
 */
import { toStencilName } from '../parts/stencilNames.ts';

/** The newer device icons: most are framed, some stand free. */

interface Details {
  /** Search words; those of the title when absent. */
  words?: string;
  /** The stencil's name, where it isn't made of the title. */
  name?: string;
  /**
   * When absent, 50, or 64 for a device that shows more than one icon.
   */
  width?: number;
  /**
   * When absent, 50. Flat icons set it as a part of SIDE, such as 0.6 × 50 = 30.
   */
  height?: number;
  /** On a disc. */
  round?: true;
  /** Without a frame; where connections reach it. */
  points?: string;
}

/** Titles with their icons, or one that differs from the others. */
type DeviceRow = string | readonly [device: string, details: Details];

/**
 * A device with everything filled in: name, words and size are required here though optional in
 * Details. `points` and `round` stay optional because their absence has a meaning, namely an
 * ordinary frame.
 */
export interface Device extends Details {
  title: string;
  /**
   * One or more icon names with spaces between them, as in `drawn:switching lock`.
   */
  icon: string;
  /**
   * Made from the title unless the details give it, so rewording a title changes it too. It goes
   * into the style as the shape or as the icon in the frame.
   */
  name: string;
  /**
   * By default the whole title in lower case, punctuation included. The category's words aren't
   * part of it; they are added when the entry is built.
   */
  words: string;
  width: number;
  height: number;
}

export interface Category {
  /** In the id of the palette. */
  name: string;
  /**
   * For users. It can differ from the other two: `Routing/WAN` has a slash, while its name is
   * `Routing WAN` and its operation part `RoutingWAN`.
   */
  title: string;
  /** In the name of the operation. */
  operation: string;
  /** Search words of all devices. */
  words: string;
  /**
   * Strings and pairs can be mixed; the devices come out in the order written here.
   */
  rows: readonly DeviceRow[];
}

/**
 * The side of an ordinary frame. Other sizes are multiples of it and follow when it changes: WIDE
 * is 1.28 × 50 = 64, and a height of 0.8 × SIDE is 40.
 */
const SIDE = 50;
/** Devices that show more than one icon have wide frames. */
const WIDE = 1.28 * SIDE;

/**
 * `text` has to be a title, a colon with a space, and at least one icon. Without that separator
 * `icon` is undefined and the call of `includes` throws.
 */
function readDevice(text: string, details: Details = {}): Device {
  // Splits at a colon with a space, not at the colon alone, because icon names contain colons:
  // `Router: drawn:routing` gives `Router` and `drawn:routing`. A title with a colon and a space
  // of its own would push the icon out of second place.
  const [title, icon] = text.split(': ');
  // A space means more than one icon: `Hub: hub` stays 50 wide, while `Secure Switch:
  // drawn:switching lock` gets 64.
  const width = icon.includes(' ') ? WIDE : SIDE;
  // The details come last so that they win. `Wireless Bridge` has one icon and would be 50 wide,
  // but its own `width` makes it 64; spread first, it would be overwritten by the derived value.
  return { title, icon, name: toStencilName(title), words: title.toLowerCase(), width, height: SIDE, ...details };
}

/**
 * A string is split at commas followed by white space. That covers line breaks, so the long
 * template strings can run over several lines, but it also means that no title in them may contain
 * a comma and a space. A string gives many devices and a pair just one, which is why the results
 * are flattened. The text of a pair isn't split. The arrow function around `readDevice` keeps the
 * index that `map` passes from arriving as the details.
 */
export const readDevices = (rows: readonly DeviceRow[]): Device[] =>
  rows.flatMap(row => (typeof row === 'string' ? row.split(/,\s+/).map(text => readDevice(text)) : readDevice(...row)));

/** Where connections reach a frame. */
export const FRAME_POINTS =
  '[0.015,0.015,0],[0.985,0.015,0],[0.985,0.985,0],[0.015,0.985,0],[0.25,0,0],[0.5,0,0],[0.75,0,0],[1,0.25,0],' +
  '[1,0.5,0],[1,0.75,0],[0.75,1,0],[0.5,1,0],[0.25,1,0],[0,0.75,0],[0,0.5,0],[0,0.25,0]';
/** Free icons are reached at the middles of their sides and at their corners. */
const AROUND = '[0,0,0],[0.5,0,0],[1,0,0],[1,0.5,0],[1,1,0],[0.5,1,0],[0,1,0],[0,0.5,0]';
/**
 * Splits a list in the same way as `readDevices`, but makes a pair of each device, so that every
 * one carries AROUND. Having points of its own is what takes the frame away. `Lock: lock, Key:
 * key` becomes two pairs, each with a single device, as a pair requires. The result is an array,
 * so it has to be spread where other rows stand beside it.
 */
const free = (devices: string): DeviceRow[] => devices.split(/,\s+/).map(device => [device, { points: AROUND }]);

/**
 * A device is written as a pair only where its text isn't enough: for other search words, a
 * stencil name, a size, a disc or points of its own. Points are given as parts of the width and
 * height, from 0 to 1, so they stay right when SIDE changes. Giving FRAME_POINTS outright, as
 * `Wireless Bridge` does, isn't the same as leaving `points` out: the device is then drawn by its
 * own stencil with the points of a frame, not as an icon inside the common one.
 */
export const categories: readonly Category[] = [
  {
    name: 'LAN Switching',
    title: 'LAN Switching',
    operation: 'LANSwitching',
    words: 'cisco lan switching local area network',
    rows: [
      `L2 Switch: drawn:switching, L2 Switch with Dual Supervisor: drawn:switching numeric-2-box, L3 Switch: drawn:switching drawn:routing,
      L3 Switch with Dual Supervisor: drawn:routing numeric-2-box, L2 Modular Switch: drawn:switching view-grid, L3 Modular Switch: drawn:routing view-grid,
      Core Switch: hexagon-multiple, Distribution Switch: sitemap, Stackable Switch: layers-triple, Virtual Switching System: vector-square, PoE Switch: drawn:switching lightning-bolt,
      Industrial Switch: drawn:switching factory, Server Switch: drawn:switching server, Secure Switch: drawn:switching lock, Programmable Switch: drawn:switching code-tags, Voice Switch: drawn:switching phone, Hub: hub`,
    ],
  },
  {
    name: 'Routing WAN',
    title: 'Routing/WAN',
    operation: 'RoutingWAN',
    words: 'cisco routing wan wide area network router',
    rows: [
      `Router: drawn:routing, Virtual Router: drawn:routing layers-triple, Router with Firewall: drawn:routing wall, Router with Voice: drawn:routing phone, Router with Wi-Fi: drawn:routing wifi, Cellular Router: drawn:routing signal-cellular-3,
      Integrated Services Router: drawn:routing cog, Aggregation Services Router: drawn:routing call-merge, NetFlow Router: drawn:routing waves, Optical Services Router: drawn:routing led-on, Carrier Routing System: drawn:routing domain, Service Provider Router: drawn:routing earth,
      IPv4 IPv6 Router: drawn:routing ip, WAN Accelerator: speedometer, Content Delivery Engine: file-send, Clock: clock, IP: ip-network, VPN Concentrator: key, CSU DSU: sine-wave, Load Balancer: scale-balance`,
    ],
  },
  {
    name: 'Network Management',
    title: 'Network Management',
    operation: 'NetworkManagement',
    words: 'cisco network management',
    rows: [
      ['Net Mgmt. Appliance: monitor-dashboard', { words: 'net management appliance mgmt' }],
      'NAM Virtual Service Blade: chart-line layers-triple',
    ],
  },
  {
    name: 'Data Center',
    title: 'Data Center',
    operation: 'DataCenter',
    words: 'cisco data center',
    rows: [
      `Nexus Switch: drawn:switching server, Nexus Modular Switch: drawn:switching view-column, Nexus Virtual Switch: drawn:switching cloud, Fabric Interconnect: checkerboard, Fabric Extender: expansion-card, Fibre Channel Switch: drawn:switching database,
      Blade Server: view-column, Rack Server: server, Server Cluster: server-network, Storage Array: harddisk, Network Storage: nas, Storage Server: database, Tape Storage: cassette, ACI Controller: state-machine, Spine Switch: source-merge, Leaf Switch: source-fork,
      Application Control Engine: application-cog, Virtual Machine: monitor-multiple, Hypervisor: layers-triple, Container: cube-outline, Web Server: web, Mainframe: desktop-classic`,
    ],
  },
  {
    name: 'Wireless LAN',
    title: 'Wireless LAN',
    operation: 'WirelessLAN',
    words: 'cisco wireless lan local area network',
    rows: [
      [
        'WiFi Indicator: signal-cellular-3',
        {
          points:
            '[0,0.58,0],[0.09,0.58,0],[0.36,0.39,0],[0.64,0.195,0],[0.91,0,0],[1,0,0],[1,0.25,0],[1,0.5,0],[1,0.75,0],[1,1,0],[0,1,0],[0.09,1,0],[0.36,1,0],[0.64,1,0],[0.91,1,0],[0,0.79,0]',
        },
      ],
      [
        '3G/4G Indicator: signal-variant',
        {
          words: '3g 4g indicator',
          points:
            '[0.005,0.09,0],[0.08,0,0],[0.76,0.25,0],[1,0.92,0],[0.91,0.995,0],[0.57,0.995,0],[0.045,0.955,0],[0.005,0.43,0]',
        },
      ],
      'Dual Mode Access Point: access-point numeric-2-box',
      [
        'Wireless Acess Point: access-point-network',
        {
          name: 'wireless_access_point',
          words: 'access point',
          points:
            '[0.03,0.36,0],[0.18,0,0],[0.5,0.34,0],[0.82,0,0],[0.97,0.36,0],[1,0.67,0],[0.975,0.975,0],[0.5,1,0],[0.025,0.975,0],[0,0.67,0]',
        },
      ],
      ['Wireless Location Appliance: map-marker-radius', { words: 'location appliance' }],
      ['Wireless LAN Controller: drawn:switching wifi', { words: 'controller' }],
      [
        'Wireless Bridge: bridge',
        {
          words: 'bridge',
          width: WIDE,
          points: FRAME_POINTS,
        },
      ],
      'Mesh Access Point: hub access-point',
    ],
  },
  {
    name: 'Collaboration',
    title: 'Collaboration',
    operation: 'Collaboration',
    words: 'cisco collaboration communication',
    rows: [
      `Unified Communications Manager: phone-in-talk, Unity Server: voicemail, Meeting Server: account-group, Expressway: highway, Presence Server: account-check, Contact Center: face-agent, Voice Gateway: phone lan, Video Gateway: video lan,
      Transcoder: swap-horizontal-bold, Telepresence Manager: calendar-clock, Session Border Controller: boom-gate, Recording Server: record-rec, Video Analytics: google-lens, Webex: webcam, Call Manager Cluster: phone server`,
      ...free(
        'IP Phone: deskphone, Video Phone: video-account, Soft Phone: monitor-account, Conference Phone: phone-dial, Headset: headset, Room System: projector-screen',
      ),
    ],
  },
  {
    name: 'Security Clouds Connectors',
    title: 'Security, Clouds and Connectors',
    operation: 'SecurityCloudsAndConnectors',
    words: 'cisco security cloud connector',
    rows: [
      `Firewall: wall, Next-Generation Firewall: wall shield, Firepower: wall-fire, Identity Services Engine: badge-account, Intrusion Prevention System: hand-back-right, Email Security: email-lock, Web Security: web-check, VPN Gateway: vpn, Umbrella: umbrella,
      Malware Protection: bug, Access Control Server: account-key, Certificate Authority: certificate, DDoS Protection: shield-sync, Cloud Access Security: cloud-lock`,
      ...free(
        'Cloud: cloud, Private Cloud: cloud-key, Internet: earth, Lock: lock, Key: key, Shield: shield-check, Optical Fibre: ray-start-end, Wireless Connection: wifi, Serial Connection: lightning-bolt',
      ),
    ],
  },
  {
    name: 'Endpoint Client Device Icons',
    title: 'Endpoints and Client Devices',
    operation: 'EndpointClientDeviceIcons',
    words: 'cisco endpoint client device',
    rows: free(
      `Laptop: laptop, Workstation: desktop-tower-monitor, Monitor: monitor, Tablet: tablet, Smartphone: cellphone, Smartwatch: watch, Printer: printer, Scanner: scanner, Fax: fax, Projector: projector, Television: television, Surveillance Camera: cctv, Video Camera: video,
      Badge Reader: card-account-details, Cash Register: cash-register, Thermostat: thermostat, Sensor: motion-sensor, Smart Light: lightbulb-on, Card Reader: smart-card-reader, Robot: robot-industrial, Car: car, Truck: truck, Medical Device: heart-pulse, Meter: meter-electric,
      Man: human-male, Woman: human-female, User: account, Users: account-group, Branch Office: domain, Home: home, Data Center: office-building, Factory: factory, Hospital: hospital-building, School: school`,
    ),
  },
  {
    name: 'DNA SD Access',
    title: 'DNA/SD-Access',
    operation: 'DNASDAccess',
    words: 'cisco dna sd access',
    rows: [
      ['Cisco DNA Center: dna', { words: 'dna center' }],
      [
        'Cisco DNA: infinity',
        {
          words: 'dna',
          height: 0.6 * SIDE,
          points: '[0.5,0.37,0],[1,0.09,0],[1,0.9,0],[0,0.08,0],[0,0.91,0],[0.5,0.61,0],[0.045,0.5,0],[0.96,0.5,0]',
        },
      ],
    ],
  },
  {
    name: 'SD WAN Viptela',
    title: 'SD-WAN and Viptela',
    operation: 'SDWANViptela',
    words: 'cisco sd wan viptela wide area network',
    rows: [
      ['vBond: link-variant', { round: true }],
      ['vManage: view-dashboard', { round: true }],
      ['vSmart: brain', { round: true }],
    ],
  },
  {
    name: 'ETA Stealthwatch',
    title: 'ETA/Stealthwatch',
    operation: 'Stealthwatch',
    words: 'cisco stealthwatch',
    rows: [
      'Flow Collector: waves inbox-arrow-down',
      [
        'Stealthwatch Management Console (SMC): monitor-eye',
        {
          words: 'stealthwatch management console smc',
          height: 0.8 * SIDE,
          points: '[0.03,0.03,0],[0.5,0,0],[0.97,0.03,0],[1,0.4,0],[0.97,0.745,0],[0.5,1,0],[0.03,0.745,0],[0,0.4,0]',
        },
      ],
      'Cognitive: brain magnify',
    ],
  },
  {
    name: 'SAFE',
    title: 'SAFE',
    operation: 'Safe',
    words: 'cisco safe security',
    rows: [
      `Anti-Malware: shield-bug, Anti-Virus: virus, Application Visibility Control: application eye, Cloud Security: cloud-lock, Device Posture: cellphone-check, DNS Security: dns, Email Security Appliance: email server, Flow Analytics: chart-timeline-variant,
      Host-Based Security: monitor-lock, Identity Authorization: fingerprint, Intrusion Prevention Sensor: shield-search, Mobile Device Management: cellphone-cog, Policy Configuration: clipboard-check, Server Load Balancer: scale-balance, Tagging: tag, Threat Intelligence: lightbulb-on,
      TLS Offload: lock-open-variant, Web Application Firewall: wall web, Web Filtering: filter, Wireless Intrusion Prevention: wifi-lock`,
    ],
  },
];
