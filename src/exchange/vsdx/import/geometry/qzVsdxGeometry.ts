import type { qzPoint } from '../../../../core/util/qzPoint';
import { qzVsdxUtils } from '../qzVsdxUtils';
import type { Shape } from '../sheet/Shape';
import type { XmlElement } from '../xml/types';
import type { Row } from './rows/Row';
import { RowFactory } from './rows/RowFactory';

const flags = {
  NoFill: 'noFill',
  NoLine: 'noLine',
  NoShow: 'noShow',
  NoSnap: 'noSnap',
  NoQuickDrag: 'noQuickDrag',
} as const;

/** Figures never change: shapes whose outlines are written alike, and so the same element, share one. */
const known = new WeakMap<XmlElement, { geometry: qzVsdxGeometry; inherited: qzVsdxGeometry | undefined }>();

let count = 0;

/** One figure of a shape's outline, with the rows that trace it. */
export class qzVsdxGeometry {
  /** Tells it from all others. */
  readonly id = count++;
  /** The descriptions of outlines that begin with this figure, by what they depend on: most shapes look like others. */
  readonly outlines = new Map<string, string>();
  readonly index: number;
  noFill = false;
  noLine = false;
  noShow = false;
  noSnap = false;
  noQuickDrag = false;
  /** In the order of their numbers. Rows of kinds that aren't known are null. */
  rows: (Row | null)[] = [];

  /** What the element leaves out comes from the figure of the same number in the list. */
  static read(element: XmlElement, parentGeomList: readonly qzVsdxGeometry[] | null): qzVsdxGeometry {
    const inherited = parentGeomList?.[qzVsdxUtils.getIntAttr(element, 'IX')];
    const last = known.get(element);
    if (last && last.inherited === inherited) return last.geometry;
    const geometry = new qzVsdxGeometry(element, inherited);
    known.set(element, { geometry, inherited });
    return geometry;
  }

  private constructor(element: XmlElement, inherited: qzVsdxGeometry | undefined) {
    this.index = qzVsdxUtils.getIntAttr(element, 'IX');
    if (inherited) this.inheritGeo(inherited);
    this.processGeoElem(element);
    if (element.getAttribute('Del') === '1') this.noShow = true;
  }

  inheritGeo(parent: qzVsdxGeometry): void {
    for (const flag of Object.values(flags)) this[flag] = parent[flag];
    this.rows = [...parent.rows];
  }

  processGeoElem(element: XmlElement): void {
    for (const cell of qzVsdxUtils.getDirectChildNamedElements(element, 'Cell')) {
      const name = cell.getAttribute('N') ?? '';
      if (Object.hasOwn(flags, name)) this[flags[name as keyof typeof flags]] = cell.getAttribute('V') === '1';
    }
    for (const child of qzVsdxUtils.getDirectChildNamedElements(element, 'Row')) {
      const index = RowFactory.getIndex(child);
      const position = this.rows.findIndex(row => row?.getIndex() === index);
      const row = RowFactory.buildRow(child, this.rows[position]);
      if (position < 0) this.rows.push(row);
      else this.rows[position] = row;
    }
    this.rows.sort((a, b) => (a?.getIndex() ?? 0) - (b?.getIndex() ?? 0));
  }

  getIndex(): number {
    return this.index;
  }

  isNoFill(): boolean {
    return this.noFill;
  }

  isNoLine(): boolean {
    return this.noLine;
  }

  isNoShow(): boolean {
    return this.noShow;
  }

  isNoSnap(): boolean {
    return this.noSnap;
  }

  isNoQuickDrag(): boolean {
    return this.noQuickDrag;
  }

  getRows(): readonly (Row | null)[] {
    return this.rows;
  }

  /** How far its ends are from each other, in inches. */
  getSpan(): number {
    const [first, last] = [this.rows[0], this.rows.at(-1)];
    return Math.hypot((last?.x ?? 0) - (first?.x ?? 0), (last?.y ?? 0) - (first?.y ?? 0));
  }

  getPathXML(point: qzPoint, shape: Shape): string {
    return this.noShow ? '' : this.rows.map(row => row?.handle(point, shape) ?? '').join('');
  }
}
