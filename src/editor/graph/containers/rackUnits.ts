/*
 * Reacts to a changed style of a rack by scaling its height and the places and heights of its
 * devices by the ratio of the new unit to the former one. Racks that are turned, or whose geometry
 * has changed in the same edit, are left as they are.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { axes, isAttached } from '../arranging/lanes';
import { getStackLayout } from '../arranging/layouts';
import { addRule } from '../rules';

/** Racks and their devices have as many units as before when these get another height. */
addRule((graph, former) => {
  const { model } = graph;
  for (const rack of former.styles.keys()) {
    const isRack = rack.vertex && rack.geometry && /childLayout=rack/.test(rack.style ?? '');
    if (!isRack || former.geometries.has(rack) || graph.getCellRotation(rack) !== 0) continue;
    const layout = getStackLayout(graph, rack);
    // The former unit size is worked out by the same layout code under the former state, so
    // defaults apply to both alike.
    const before = former.recall(rack, () => getStackLayout(graph, rack)?.gridSize ?? 0);
    if (!layout || !(before > 0) || !(layout.gridSize > 0) || layout.gridSize === before) continue;

    const { place, size } = axes.find(axis => (axis.place === 'x') === layout.horizontal)!;
    const start = layout.horizontal ? layout.marginLeft : layout.marginTop;
    const frame = start + (layout.horizontal ? layout.marginRight : layout.marginBottom);
    const scale = (length: number): number => (length * layout.gridSize) / before;
    const change = (cell: qzCell, bounds: Partial<Record<'x' | 'y' | 'width' | 'height', number>>): void => {
      model.setGeometry(cell, Object.assign(cell.geometry!.clone(), bounds));
    };
    // Margins don't scale: with 20 at either end and units going from 10 to 20, only 100 of a
    // height of 140 doubles.
    change(rack, { [size]: frame + scale(rack.geometry![size] - frame) });
    for (const device of model.getChildCells(rack, true)) {
      const { geometry } = device;
      if (!geometry || isAttached(device)) continue;
      change(device, { [place]: start + scale(geometry[place] - start), [size]: scale(geometry[size]) });
    }
  }
});
