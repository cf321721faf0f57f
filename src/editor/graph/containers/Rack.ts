import { type qzStackLayout, TOLERANCE } from '../../../core/layout/qzStackLayout';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { type Axis, axes, isAttached } from '../arranging/lanes';
import { getStackLayout } from '../arranging/layouts';
import { Arranged } from './Arranged';
import type { Step } from './Container';

/** Always drawn with whole units, whatever its height. */
const WHOLE_FRAME = 'qzgraph.rack.general.rackCabinet3';
/** What frames have in their style when their units are numbered from the bottom, with the default first. */
const upwards = new Map([
  ['qzgraph.rack.general.container', ['ascend']],
  [WHOLE_FRAME, ['on', 'descend']],
]);

const getAxis = ({ horizontal }: qzStackLayout): Axis => axes.find(({ place }) => (place === 'x') === horizontal)!;

/** The room before and after the devices in a direction. */
const getMargins = (layout: qzStackLayout, { place }: Axis): [number, number] =>
  place === 'x' ? [layout.marginLeft, layout.marginRight] : [layout.marginTop, layout.marginBottom];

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

  /** Devices of the rack's width go into the next free units, from the selected device on. */
  override takePasted(cells: qzCell[], selected: qzCell): qzCell[] | null {
    const { graph, cell: rack } = this;
    const layout = getStackLayout(graph, rack);
    if (!layout || graph.isCellLocked(rack) || graph.isCellCollapsed(rack) || !this.accepts(cells)) return null;
    const [across, along] = layout.horizontal ? axes.toReversed() : axes;
    const [start, end] = getMargins(layout, across);
    const room = rack.geometry![across.size] - start - end;
    if (!cells.every(({ geometry }) => geometry && Math.abs(geometry[across.size] - room) < 1)) return null;
    transaction(graph.model, () => {
      graph.moveCells(cells, 0, 0, false, rack);
      if (selected !== rack) {
        const place = selected.geometry![along.place];
        for (const cell of cells) {
          graph.model.setGeometry(cell, Object.assign(cell.geometry!.clone(), { [along.place]: place }));
        }
      }
      this.settleCopies(cells);
    });
    return cells;
  }

  /** Devices go on by one unit, or to the other side of the one that stands there. */
  override shiftPieces(pieces: ReadonlySet<qzCell>, step: Step): boolean {
    const { graph, cell: rack } = this;
    const layout = getStackLayout(graph, rack);
    if (!layout?.allowGaps || !(layout.gridSize > 0) || [...pieces].some(isAttached)) return false;
    const { place, size } = getAxis(layout);
    const distance = step[place] * layout.gridSize;
    if (distance === 0 || graph.getCellRotation(rack) !== 0) return false;

    /** The border of a device that is in front, or behind. */
    const getBorder = ({ geometry }: qzCell, isFront: boolean): number =>
      geometry![place] + (isFront === distance > 0 ? geometry![size] : 0);
    const borders = Array.from(pieces, device => getBorder(device, true));
    const front = distance > 0 ? Math.max(...borders) : Math.min(...borders);
    const next = graph.model
      .getChildCells(rack, true)
      .find(cell => !isAttached(cell) && Math.abs(getBorder(cell, false) - front) < layout.gridSize / 2);
    const way = next ? getBorder(next, true) - front : distance;
    graph.moveCells([...pieces], place === 'x' ? way : 0, place === 'y' ? way : 0);
    for (const device of pieces) layout.moveCell(device, Number.NaN, Number.NaN);
    return true;
  }

  /** Devices keep the numbers of their units: where these begin at the bottom, a higher rack gets its new ones above. */
  override resized(before: qzGeometry, former: FormerCells): void {
    const { graph, cell: rack } = this;
    const { shape, numDisp } = graph.getCellStyle(rack);
    const layout = getStackLayout(graph, rack);
    if (!layout || !(layout.gridSize > 0) || graph.getCellRotation(rack) !== 0) return;
    const { gridSize: unit, marginTop, marginBottom } = layout;
    const bars = marginTop + marginBottom;
    if (shape === WHOLE_FRAME) {
      const height = Math.round((rack.geometry!.height - bars) / unit) * unit + bars;
      graph.model.setGeometry(rack, Object.assign(rack.geometry!.clone(), { height }));
    }
    const values = upwards.get(shape);
    if (!values?.includes(numDisp ?? values[0])) return;
    const countUnits = ({ height }: qzGeometry): number => Math.floor((height - bars) / unit + TOLERANCE);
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
    const axis = getAxis(layout);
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
  private findFreePlace(layout: qzStackLayout, axis: Axis, device: qzGeometry, others: qzCell[]): number | null {
    const { place, size } = axis;
    const unit = layout.gridSize;
    const [start, margin] = getMargins(layout, axis);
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
