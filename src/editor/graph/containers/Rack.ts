import { type qzStackLayout, TOLERANCE } from '../../../core/layout/qzStackLayout';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { type Axis, axes, isAttached } from '../arranging/lanes';
import { getStackLayout } from '../arranging/layouts';
import { Arranged } from './Arranged';

const NUMBERED_RACK = 'qzgraph.rack.general.container';

/** Devices of a rack stand in the units where they were put. */
export class Rack extends Arranged {
  override get keepsPlaces(): boolean {
    return true;
  }

  override get holdsRows(): boolean {
    return true;
  }

  /** Racks stand beside each other, also where one is dropped on another. */
  override accepts(cells: qzCell[]): boolean {
    return !cells.some(cell => this.graph.asContainer(cell) instanceof Rack);
  }

  /** Devices keep the numbers of their units: where these begin at the bottom, a higher rack gets its new ones above. */
  override resized(before: qzGeometry, former: FormerCells): void {
    const { graph, cell: rack } = this;
    const { shape, numDisp = 'ascend' } = graph.getCellStyle(rack);
    const layout = getStackLayout(graph, rack);
    if (shape !== NUMBERED_RACK || numDisp !== 'ascend' || !layout || graph.getCellRotation(rack) !== 0) return;
    const { gridSize: unit, marginTop, marginBottom } = layout;
    const countUnits = ({ height }: qzGeometry): number =>
      Math.floor((height - marginTop - marginBottom) / unit + TOLERANCE);
    const growth = (countUnits(rack.geometry!) - countUnits(before)) * unit;
    if (!growth) return;
    for (const device of graph.model.getChildCells(rack, true)) {
      if (!device.geometry || isAttached(device) || former.isResized(device) || former.parents.has(device)) continue;
      const y = former.getGeometry(device)!.y + growth;
      graph.model.setGeometry(device, Object.assign(device.geometry.clone(), { y }));
    }
  }

  /** Copies take the next free units, instead of pushing other devices out of theirs. */
  override settleCopies(copies: readonly qzCell[]): void {
    const { graph, cell: rack } = this;
    const layout = getStackLayout(graph, rack);
    if (!layout?.allowGaps || !(layout.gridSize > 0) || graph.getCellRotation(rack) !== 0) return;
    const axis = axes.find(({ place }) => (place === 'x') === layout.horizontal)!;
    const settled = graph.model.getChildCells(rack, true).filter(cell => !isAttached(cell) && !copies.includes(cell));
    for (const copy of copies) {
      if (!copy.vertex || !copy.geometry || isAttached(copy)) continue;
      const place = this.findFreePlace(layout, axis, copy.geometry, settled);
      settled.push(copy);
      if (place === null) continue;
      graph.model.setGeometry(copy, Object.assign(copy.geometry.clone(), { [axis.place]: place }));
    }
  }

  /** The next free place in the direction of the units, or else the last one before. Null when the rack is full. */
  private findFreePlace(
    layout: qzStackLayout,
    { place, size }: Axis,
    device: qzGeometry,
    others: qzCell[],
  ): number | null {
    const { gridSize: unit, horizontal, marginLeft, marginTop, marginRight, marginBottom } = layout;
    const [start, margin] = horizontal ? [marginLeft, marginRight] : [marginTop, marginBottom];
    const length = layout.snap(device[size]);
    const end = this.cell.geometry![size] - margin - length + TOLERANCE;
    const isFree = (from: number): boolean =>
      others.every(({ geometry }) => {
        const other = geometry!;
        return other[place] > from + length - TOLERANCE || other[place] + other[size] < from + TOLERANCE;
      });
    let last: number | null = null;
    for (let i = 0; start + i * unit <= end; i++) {
      const from = start + i * unit;
      if (!isFree(from)) continue;
      last = from;
      if (from > device[place] - unit / 2) break;
    }
    return last;
  }
}
