import type { Symbols } from '../symbols.ts';
import { cards, display, face, label, lights, type Part, ports, vent } from './faces.ts';

/** Fronts with a display on the left, ports in the middle and the name of the model on the right. */
const front = (units: number, name: string, portCount: number, fastPorts: number): string => {
  const parts: Part[] = [display(9, 22, 8), lights(35, 3), ports(46, portCount, portCount > 4 ? 2 : 1)];
  return face(units, [...parts, ports(76, fastPorts, fastPorts > 4 ? 2 : 1, 4.4), vent(104, 16), label(name, 137, 5)]);
};

export const f5: Symbols = {
  'BIG-IP 1600': front(1, '1600', 4, 2),
  'BIG-IP 2x00': front(1, '2000', 8, 2),
  'BIG-IP 3600': front(1, '3600', 8, 2),
  'BIG-IP 3900': front(1, '3900', 8, 4),
  'BIG-IP 4x00': front(1, '4000', 8, 2),
  'BIG-IP 5x00': front(1, '5000', 4, 8),
  'BIG-IP 6900': front(2, '6900', 16, 8),
  'BIG-IP 7x00': front(2, '7000', 4, 8),
  'BIG-IP 89x0': front(2, '8900', 16, 8),
  'BIG-IP 10x00': front(2, '10000', 0, 10),
  'BIG-IP 110x0': front(3, '11000', 0, 10),
  'EM 4000': front(1, 'EM 4000', 4, 2),
  'BIG-IP i2000': front(1, 'i2000', 4, 2),
  'BIG-IP i4000': front(1, 'i4000', 8, 4),
  'BIG-IP i5000': front(1, 'i5000', 8, 4),
  'BIG-IP i7000': front(1, 'i7000', 8, 4),
  'BIG-IP i10000': front(1, 'i10000', 8, 6),
  'VIPRION 2400': face(4, [cards(8, 144, 3, 2)]),
  'VIPRION 4400': face(7, [cards(8, 144, 5)]),
  'VIPRION 4800': face(16, [cards(8, 144, 1, 8)]),
};
