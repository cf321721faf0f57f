/*
 * Spells out device faces as symbol strings and groups them into sets. An entry gives coordinates
 * to the part makers, which return functions of the height; `face` turns units into that height,
 * calls the functions and joins what they return with semicolons. This happens while the module
 * loads, so `rack` at the end holds finished strings. Parts are painted in the order of their
 * list, so whatever lies on a panel has to follow it. Two devices that aren't measured in rack
 * units are written by hand.
 */
import type { Symbols } from '../symbols.ts';
import { f5 } from './f5.ts';
import {
  cards,
  display,
  drives,
  face,
  fans,
  INK,
  label,
  lights,
  networkSwitch,
  panel,
  ports,
  server,
  sockets,
  supplies,
  vent,
} from './faces.ts';

/**
 * Mind the order of the counts: `drives` takes columns and then rows, `cards` rows and then
 * columns. So `drives(8, 144, 4, 3)` gives four columns of three, and `cards(8, 144, 2, 8)` two
 * rows of eight. Parts with x = 8 and a width of 144 end at 152, which leaves the same margin on
 * both sides of a face 160 wide. The monitor has no ears or units; its connection points are at
 * 59, half of its height of 118, as `face` would put them.
 */
const general: Symbols = {
  'Server 1U': server(1, 4),
  'Server 2U': server(2, 24),
  'Server 4U': server(4, 4, 6),
  'Server, Rear 1U': face(1, [ports(10, 4, 1), vent(40, 50), supplies(100, 2, 26)]),
  'Server, Rear 2U': face(2, [ports(10, 4), cards(30, 70, 3), supplies(102, 2, 25)]),
  'Blade Enclosure 10U': face(10, [cards(8, 144, 2, 8)]),
  'Storage 2U': face(2, [drives(8, 144, 4, 3)]),
  'Storage 4U': face(4, [drives(8, 144, 12, 2)]),
  'Tape Library 2U': face(2, [panel(8, 40), display(62, 34, 12), panel(110, 40)]),
  'Switch, 24 Ports': networkSwitch(24),
  'Switch, 48 Ports': networkSwitch(48),
  'Chassis Switch 7U': face(7, [cards(8, 144, 6)]),
  Router: face(1, [label('ROUTER', 30), lights(56, 4), ports(90, 8, 2), ports(120, 4, 1, 4.4)]),
  Firewall: face(1, [panel(8, 24, '#d9534f'), lights(40, 4), ports(70, 8, 1), ports(120, 4, 1, 4.4)]),
  'Load Balancer': face(1, [display(10, 26), lights(44, 4), ports(80, 12)]),
  'Patch Panel, 24 Ports': face(1, [ports(16, 24, 1, 4.4)]),
  'Patch Panel, 48 Ports': face(2, [ports(16, 48, 2, 4.4)]),
  'Fibre Panel': face(1, [ports(20, 12, 1, 3), ports(80, 12, 1, 3)]),
  'UPS 2U': face(2, [vent(10, 40), display(60, 34, 14), lights(104, 3), vent(116, 34)]),
  'UPS 3U': face(3, [vent(10, 40), display(60, 34, 18), lights(104, 3), vent(116, 34)]),
  'Power Distribution': face(1, [panel(8, 12, '#d9534f'), sockets(28, 15)]),
  'KVM Switch': face(1, [label('KVM', 18), lights(34, 8), ports(80, 16)]),
  'Console Drawer': face(1, [panel(30, 100), panel(70, 20, '#3c4650')]),
  Monitor: '160x118; R0 0 160 118; #9fd3e6 R12 10 136 94; @ 0 59 160 59',
  Keyboard: face(1, [panel(12, 100), ports(16, 42, 2, 3.4), panel(118, 30)]),
  'Fan Unit': face(1, [fans(20, 8, 13)]),
  'Environment Monitor': face(1, [label('°C', 16), display(28, 24), ports(110, 8)]),
  'Modem Shelf': face(3, [cards(8, 144, 1, 12)]),
  'Telephone System': face(4, [cards(8, 144, 1, 10)]),
};

/**
 * A text on a panel needs a colour of its own, hence `INK` for the console; its x is the middle of
 * the text, and 80 is the centre of a panel from 30 to 130. Sockets are 5 wide and their pitch is
 * 8 unless given: fifteen from x = 28 end at 28 + 14 * 8 + 5 = 145.
 */
const apc: Symbols = {
  'Smart-UPS 1500 2U': face(2, [vent(10, 44), display(62, 34, 14), vent(104, 44)]),
  'Smart-UPS 2200 2U': face(2, [vent(10, 44), display(62, 34, 14), vent(104, 44)]),
  'Smart-UPS 3000 2U': face(2, [vent(10, 44), display(62, 34, 14), vent(104, 44)]),
  'Smart-UPS 5000 3U': face(3, [vent(10, 44), display(62, 34, 18), vent(104, 44)]),
  'Smart-UPS 8000 6U': face(6, [vent(10, 44), display(62, 34, 20), vent(104, 44)]),
  'Smart-UPS, Rear 2U': face(2, [ports(10, 4), sockets(30, 8), supplies(104, 1, 44)]),
  'Battery Pack 2U': face(2, [vent(10, 140)]),
  'Battery Pack 3U': face(3, [vent(10, 140)]),
  'Rack PDU, Basic': face(1, [panel(8, 12, '#d9534f'), sockets(28, 15)]),
  'Rack PDU, Metered': face(1, [display(8, 14), sockets(28, 15)]),
  'Rack PDU, Switched': face(1, [display(8, 14), lights(26, 3), sockets(40, 8, 13)]),
  'Rack Transfer Switch': face(1, [lights(10, 6), display(30, 16), sockets(56, 12)]),
  'Rack LCD Console': face(1, [panel(30, 100), label('LCD', 80, 6, INK)]),
  'Environmental Manager': face(1, [lights(10, 4), ports(60, 12, 1), ports(120, 4, 1)]),
};

/**
 * 48 ports fill the room that `networkSwitch` has for them: 24 columns with a pitch of 4.4 run
 * from 18 to 122.8, and the uplinks start at 125. Two more ports would reach 127.2 and cover them.
 * Larger ports therefore go straight into `face`: 36 of size 5.4 make 18 columns and end at 128.8,
 * with no uplinks beside them.
 */
const cisco: Symbols = {
  'Catalyst 2960-X 24': networkSwitch(24),
  'Catalyst 2960-X 48': networkSwitch(48),
  'Catalyst 3850 24': networkSwitch(24),
  'Catalyst 3850 48': networkSwitch(48),
  'Catalyst 4507R': face(11, [cards(8, 144, 9)]),
  'Catalyst 6509': face(14, [cards(8, 144, 11)]),
  'Catalyst 9300 48': networkSwitch(48, 8),
  'Catalyst 9410R': face(13, [cards(8, 144, 11)]),
  'Catalyst 9500': networkSwitch(40, 2),
  'Nexus 5548UP': networkSwitch(32, 8),
  'Nexus 7010': face(21, [cards(8, 144, 1, 10)]),
  'Nexus 9336C': face(1, [lights(9, 2), ports(18, 36, 2, 5.4)]),
  'Nexus 9504': face(7, [cards(8, 144, 6)]),
  'ISR 4331': face(1, [lights(9, 3), ports(24, 3, 1), cards(60, 90, 1, 2)]),
  'ISR 4451': face(2, [lights(9, 3), ports(24, 4), cards(50, 100, 2, 2)]),
  'ASR 1001-X': face(1, [lights(9, 3), ports(24, 8), cards(70, 80, 1)]),
  'ASR 1006': face(6, [cards(8, 144, 6, 2)]),
  'ASA 5516-X': face(1, [lights(9, 4), vent(30, 100)]),
  'Firepower 2130': face(1, [lights(9, 3), ports(24, 12), ports(60, 4, 1, 4.4), drives(100, 50, 2)]),
  'UCS C220': server(1, 10),
  'UCS C240': server(2, 24),
  'UCS 5108': face(6, [cards(8, 144, 4, 2)]),
  'UCS 6332': face(1, [lights(9, 2), ports(18, 32, 2, 5.4)]),
  'Wireless Controller 5520': face(1, [lights(9, 3), ports(24, 4, 1), vent(60, 90)]),
};

/**
 * The height must suit the rows of ports, since `ports` centres them without a check. Four rows of
 * size 4.6 take 4 * 5.4 = 21.6, which fits into the 30 of two units; in one unit, 15 high, the
 * first row would start above the face.
 */
const dell: Symbols = {
  'PowerEdge R440': server(1, 4),
  'PowerEdge R640': server(1, 10),
  'PowerEdge R740': server(2, 16),
  'PowerEdge R740xd': server(2, 24),
  'PowerEdge R840': server(2, 24),
  'PowerEdge R940': server(3, 24),
  'PowerEdge T640': server(5, 8, 2),
  'PowerEdge M1000e': face(10, [cards(8, 144, 2, 8)]),
  'PowerEdge MX7000': face(7, [cards(8, 144, 1, 8)]),
  'PowerVault ME4012': face(2, [drives(8, 144, 4, 3)]),
  'PowerVault ME4024': face(2, [drives(8, 144, 24)]),
  'PowerVault ME4084': face(5, [panel(8, 144), label('ME4084', 80, 12, INK)]),
  'PowerVault TL2000': face(2, [panel(8, 40), display(62, 34, 12), panel(110, 40)]),
  'EMC Unity 380': face(2, [drives(8, 144, 25)]),
  'PowerSwitch N3248': networkSwitch(48),
  'PowerSwitch S4148F': networkSwitch(48, 6),
  'PowerSwitch Z9264F': face(2, [lights(9, 2), ports(18, 64, 4, 4.6)]),
  'KVM 1082DS': face(1, [lights(34, 8), ports(100, 8, 1)]),
};

/**
 * Whether drives stand or lie follows from the counts alone. `server(2, 24)` gives bays about 4.1
 * wide and 27 high, which stand; `server(2, 6, 4)` gives bays 19.5 wide and 6 high, which lie.
 */
const hp: Symbols = {
  'ProLiant DL20': server(1, 4),
  'ProLiant DL360': server(1, 8),
  'ProLiant DL380': server(2, 24),
  'ProLiant DL560': server(2, 16),
  'ProLiant DL580': server(4, 16, 3),
  'Apollo 4200': server(2, 6, 4),
  'BladeSystem c7000': face(10, [cards(8, 144, 2, 8)]),
  'Synergy 12000': face(10, [cards(8, 144, 2, 6)]),
  'MSA 2050 LFF': face(2, [drives(8, 144, 4, 3)]),
  'MSA 2050 SFF': face(2, [drives(8, 144, 24)]),
  'D3700 Enclosure': face(2, [drives(8, 144, 25)]),
  '3PAR 8200': face(2, [drives(8, 144, 24)]),
  'StoreOnce 3620': server(2, 4, 3),
  'StoreEver MSL2024': face(2, [panel(8, 40), display(62, 34, 12), panel(110, 40)]),
  'R3000 UPS': face(2, [vent(10, 44), display(62, 34, 14), vent(104, 44)]),
  'Power Distribution Unit': face(1, [panel(8, 12, '#d9534f'), sockets(28, 15)]),
};

/**
 * Zero uplinks are allowed: `grid` then returns an empty string, and the part is left with its
 * colour but no rectangles.
 */
const ibm: Symbols = {
  'Power S914': server(4, 12, 1),
  'Power S922': server(2, 8),
  'Power S924': server(4, 18),
  'Power E950': server(4, 8, 2),
  'Power E980': server(5, 4, 2),
  'System x3550': server(1, 8),
  'System x3650': server(2, 16),
  'System x3850': server(4, 8),
  'BladeCenter H': face(9, [cards(8, 144, 1, 14)]),
  'Flex System': face(10, [cards(8, 144, 7, 2)]),
  'Storwize V5000': face(2, [drives(8, 144, 24)]),
  'Storwize V7000': face(2, [drives(8, 144, 24)]),
  'FlashSystem 900': face(2, [drives(8, 144, 12)]),
  'TS3100 Tape Library': face(2, [panel(8, 40), display(62, 34, 12), panel(110, 40)]),
  'Hardware Console': face(1, [panel(30, 100)]),
  'SAN24B Switch': networkSwitch(24, 0),
};

/**
 * With six rows in four units a bay is (59 - 3 - 5) / 6 = 8.5 high: 1.5 stays free above and
 * below, and 1 between rows.
 */
const oracle: Symbols = {
  'Server X8-2': server(1, 8),
  'Server X8-2L': server(2, 12),
  'Server X8-8': server(5, 8, 1),
  'SPARC S7-2': server(1, 8),
  'SPARC S7-2L': server(2, 24),
  'SPARC T8-1': server(2, 8),
  'SPARC T8-2': server(3, 6),
  'SPARC T8-4': server(6, 8, 1),
  'Exadata Storage Server': server(2, 4, 3),
  'ZFS Storage ZS7-2': server(2, 12),
  'Storage Drive Enclosure DE3-24C': face(4, [drives(8, 144, 4, 6)]),
  'Storage Drive Enclosure DE3-24P': face(2, [drives(8, 144, 24)]),
  'Switch ES2-64': networkSwitch(40, 8),
  'Quantum InfiniBand Switch 36': face(1, [lights(9, 2), ports(18, 36, 2, 5.4)]),
};

/** These devices are drawn as wide as the space between the rails of a rack. */
const ARUBA = 142;

/**
 * The front and the rear of one device. Only the front depends on the number of drives, which
 * share a width of 90: a single one takes it all, four are 21.75 wide each, eight 10.375. The
 * parts must end by 136, 6 less than the width; the second power supply reaches 135.
 */
const clearPass = (frontDrives: number): [front: string, rear: string] => [
  face(1, [lights(9, 3), drives(18, 90, frontDrives), vent(112, 20)], ARUBA),
  face(1, [ports(10, 4, 1), vent(34, 44), supplies(84, 2, 25)], ARUBA),
];
/**
 * The pair is taken apart by position, front first. Swapping the two names would put the drawings
 * under the wrong keys without a type error, as both are strings.
 */
const [c1000, c1000Rear] = clearPass(1);
const [c2000, c2000Rear] = clearPass(4);
const [c3000, c3000Rear] = clearPass(8);
/**
 * The last entry is far smaller than a rack unit, so it has its own size and no ears. Its
 * connection points lie on the left and right borders at 2.85, half of 5.7.
 */
const arubaSecurity: Symbols = {
  'Aruba ClearPass C1000 Front': c1000,
  'Aruba ClearPass C1000 Rear': c1000Rear,
  'Aruba ClearPass C2000 Front': c2000,
  'Aruba ClearPass C2000 Rear': c2000Rear,
  'Aruba ClearPass C3000 Front': c3000,
  'Aruba ClearPass C3000 Rear': c3000Rear,
  'Direct QSFP': '11x5.7; R0 0 11 5.7; #3c4650! R1.5 1.2 8 3.3; @ 0 2.85 11 2.85',
};

/**
 * Up to eight ports stay in one row, which ends at 56.4; more are split into two. Twelve become
 * six columns, and 24 become twelve that end at 74, well before the fast ports at 100.
 */
const gateway = (portCount: number, fastPorts: number): string =>
  face(1, [lights(9, 3), ports(22, portCount, portCount > 8 ? 2 : 1), ports(100, fastPorts, 1, 4.4)], ARUBA);
/**
 * A zero for either count leaves that group empty, while the other group keeps its place.
 */
const gateways: Symbols = {
  'Aruba 7005': gateway(4, 0),
  'Aruba 7008': gateway(8, 0),
  'Aruba 7010': gateway(16, 2),
  'Aruba 7024': gateway(24, 2),
  'Aruba 7030': gateway(8, 0),
  'Aruba 7205': gateway(4, 2),
  'Aruba 7210': gateway(2, 4),
  'Aruba 7220': gateway(2, 4),
  'Aruba 7240XM': gateway(2, 4),
  'Aruba 7280': gateway(0, 8),
  'Aruba 9004': gateway(4, 0),
  'Aruba 9012': gateway(12, 0),
};

/**
 * Ports are smaller here than in `networkSwitch`, because the face is narrower: 24 columns of size
 * 3 end at 108.4, before the fast ports at 114, while those of size 3.6 would end at 122.8. More
 * than four fast ports take two rows, since six in one row would reach 142, the very edge of the
 * face.
 */
const arubaSwitch = (portCount: number, fastPorts = 4, units = 1): string =>
  face(units, [lights(9, 3), ports(18, portCount, 2, 3), ports(114, fastPorts, fastPorts > 4 ? 2 : 1, 4)], ARUBA);
/**
 * Cards are 126 wide instead of 144, so that they end at 134 and keep a margin of 8 on a face 142
 * wide. The last entry has one row of ten upright cards, the other chassis have rows of lying
 * ones.
 */
const switches: Symbols = {
  'Aruba 2530 24G': arubaSwitch(24),
  'Aruba 2530 48G': arubaSwitch(48),
  'Aruba 2540 24G': arubaSwitch(24),
  'Aruba 2540 48G': arubaSwitch(48),
  'Aruba 2930F 24G': arubaSwitch(24),
  'Aruba 2930F 48G': arubaSwitch(48),
  'Aruba 2930M 24G': arubaSwitch(24),
  'Aruba 2930M 48G': arubaSwitch(48),
  'Aruba 3810M 24G': arubaSwitch(24),
  'Aruba 3810M 48G': arubaSwitch(48),
  'Aruba 5406R': face(4, [cards(8, 126, 4, 2)], ARUBA),
  'Aruba 5412R': face(7, [cards(8, 126, 7, 2)], ARUBA),
  'Aruba 6300F 48G': arubaSwitch(48),
  'Aruba 6405': face(7, [cards(8, 126, 6)], ARUBA),
  'Aruba 8320': arubaSwitch(48, 6),
  'Aruba 8325': arubaSwitch(48, 8),
  'Aruba 8400': face(8, [cards(8, 126, 1, 10)], ARUBA),
};

/**
 * Sets by their path. One maker's devices are spread over three sets with a common prefix. Within
 * a set the device names are object keys, so a repeated name would replace the earlier drawing;
 * different sets may share a name.
 */
export const rack: Record<string, Symbols> = {
  'rack/apc': apc,
  'rack/cisco': cisco,
  'rack/dell': dell,
  'rack/f5': f5,
  'rack/general': general,
  'rack/hp': hp,
  'rack/ibm': ibm,
  'rack/oracle': oracle,
  'rack/hpe_aruba/gateways_controllers': gateways,
  'rack/hpe_aruba/security': arubaSecurity,
  'rack/hpe_aruba/switches': switches,
};
