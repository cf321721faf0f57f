import { qzPoint } from '../../../../core/util/qzPoint';
import { qzVsdxUtils } from '../qzVsdxUtils';
import type { Shape } from '../sheet/Shape';
import { Utils } from '../Utils';
import type { XmlElement } from '../xml/types';
import { toHundredths } from './commands';
import { cutHoles } from './holes';
import { qzVsdxGeometry } from './qzVsdxGeometry';
import { LineTo } from './rows/LineTo';
import { MoveTo } from './rows/MoveTo';

/** How paths are painted: not at all, with area and line, only the area, only the line. */
const paints = ['', '<fillstroke/>', '<fill/>', '<stroke/>'];
const filledAndDrawn = 1;
const filled = 2;

/** Shapes that know how their corners are rounded. */
type RoundedShape = Shape & { getRounding(): number };

interface OpenPath {
  /** The finished paths and the start of the open one. */
  xml: string;
  /** What the open path draws. */
  commands: string;
  /** The kind of the last figure; -1 while no path is open. */
  lastGeoStyle: number;
}

/** The figures of a shape: its own ones and those of its master. */
export class qzVsdxGeometryList {
  readonly geomList: qzVsdxGeometry[];
  readonly parentGeomList: readonly qzVsdxGeometry[] | null;
  private sortNeeded = false;

  constructor(parent: qzVsdxGeometryList | null) {
    this.parentGeomList = parent?.geomList ?? null;
    this.geomList = [...(this.parentGeomList ?? [])];
  }

  addGeometry(element: XmlElement): void {
    const geometry = qzVsdxGeometry.read(element, this.parentGeomList);
    const index = geometry.getIndex();
    if (index >= 0 && index < this.geomList.length) this.geomList[index] = geometry;
    else {
      this.geomList.push(geometry);
      this.sortNeeded = true;
    }
  }

  sort(): void {
    if (this.sortNeeded) this.geomList.sort((a, b) => a.getIndex() - b.getIndex());
    this.sortNeeded = false;
  }

  isNoShow(): boolean {
    return this.geomList.every(geometry => geometry.isNoShow());
  }

  isNoFill(): boolean {
    return this.geomList.every(geometry => geometry.isNoShow() || geometry.isNoFill());
  }

  isNoLine(): boolean {
    return this.geomList.every(geometry => geometry.isNoShow() || geometry.isNoLine());
  }

  getGeoCount(): number {
    return this.geomList.filter(geometry => !geometry.isNoShow()).length;
  }

  /** Describes the outline for a stencil; empty when there is nothing to draw. */
  getShapeXML(shape: RoundedShape): string {
    const [first] = this.geomList;
    // Groups can take their size from their members.
    if (!first || shape.getChildShapes()) return this.describe(shape);
    const figures = this.geomList.map(({ id }) => id).join();
    const key = `${figures} ${shape.getWidth()} ${shape.getHeight()} ${shape.getRounding()}`;
    const known = first.outlines.get(key);
    if (known !== undefined) return known;
    const xml = this.describe(shape);
    first.outlines.set(key, xml);
    return xml;
  }

  private describe(shape: RoundedShape): string {
    const rounding = shape.getRounding();
    const arcSize = rounding * qzVsdxUtils.conversionFactor;
    const start = rounding > 0 ? `<path rounded="1" arcSize="${arcSize}" >` : '<path>';
    const point = new qzPoint(0, 0);
    const path: OpenPath = { xml: '', commands: '', lastGeoStyle: -1 };
    // Areas would cover lines that come before them.
    this.processGeo(shape, point, path, start, false);
    this.processGeo(shape, point, path, start, true);
    if (!path.xml) return '';
    this.closePath(path);
    return `<shape strokewidth="inherit"><foreground>${path.xml}</foreground></shape>`;
  }

  private processGeo(shape: Shape, point: qzPoint, path: OpenPath, start: string, noFill: boolean): void {
    for (const geometry of this.geomList.filter(candidate => candidate.isNoFill() === noFill)) {
      const xml = geometry.getPathXML(point, shape);
      if (!xml) continue;
      const style = this.getGeoStyle(geometry);
      if (style !== path.lastGeoStyle) {
        this.closePath(path);
        path.xml += start;
      }
      path.commands += xml;
      path.lastGeoStyle = style;
    }
  }

  private getGeoStyle(geometry: qzVsdxGeometry): number {
    if (geometry.isNoLine()) return geometry.isNoFill() ? 0 : 2;
    return geometry.isNoFill() ? 3 : 1;
  }

  private closePath(path: OpenPath): void {
    const { commands, lastGeoStyle } = path;
    if (lastGeoStyle < 0) return;
    path.xml += `${lastGeoStyle === filledAndDrawn || lastGeoStyle === filled ? cutHoles(commands) : commands}</path>`;
    path.xml += paints[lastGeoStyle];
    path.commands = '';
  }

  /** The figure that is the line of a connector. Others are arrowheads, which some connectors draw themselves. */
  getLine(): qzVsdxGeometry | null {
    this.sort();
    const visible = this.geomList.filter(geometry => !geometry.isNoShow());
    return visible.reduce<qzVsdxGeometry | null>(
      (line, geometry) => (line && line.getSpan() >= geometry.getSpan() ? line : geometry),
      null,
    );
  }

  /** The corners of a connector in its parent, from its start to its end. */
  getRoutingPoints(_parentHeight: number, startPoint: qzPoint, rotation: number): qzPoint[] {
    const rows = this.getLine()?.getRows() ?? [];
    const [startX, startY] = rows[0] instanceof MoveTo ? [rows[0].x ?? 0, rows[0].y ?? 0] : [0, 0];
    const angle = (rotation * Math.PI) / 180;
    const corners = rows.flatMap(row => {
      if (!(row instanceof LineTo)) return [];
      const step = new qzPoint((row.x ?? 0) - startX, startY - (row.y ?? 0));
      const { x, y } = Utils.getRotatedPoint(step, Math.cos(angle), Math.sin(angle), new qzPoint());
      const factor = qzVsdxUtils.conversionFactor;
      return new qzPoint(toHundredths(startPoint.x + x * factor), toHundredths(startPoint.y + y * factor));
    });
    return [startPoint.clone(), ...corners];
  }
}
