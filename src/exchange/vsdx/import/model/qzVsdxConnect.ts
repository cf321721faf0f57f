import type { XmlElement } from '../xml/types';
/** Where an end of a connector is glued to. */
export class qzVsdxConnect {
  constructor(private readonly connect: XmlElement) {}

  private getNumber(name: string): number {
    return Number.parseInt(this.connect.getAttribute(name) ?? '', 10);
  }

  /** The connector. */
  getFromSheet(): number {
    return this.getNumber('FromSheet');
  }

  /** The shape that it is glued to. */
  getToSheet(): number {
    return this.getNumber('ToSheet');
  }

  /** The connector's begin. */
  isSource(): boolean {
    return this.connect.getAttribute('FromCell') === 'BeginX';
  }

  isTarget(): boolean {
    return this.connect.getAttribute('FromCell') === 'EndX';
  }

  /** The row of the connection point, or null for a connector that may touch the shape anywhere. */
  getConnectionPoint(): number | null {
    const row = /^Connections\.X(\d+)/.exec(this.connect.getAttribute('ToCell') ?? '');
    return row && Number(row[1]) - 1;
  }
}
