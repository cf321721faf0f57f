import { getRotation, turnShift } from '../../../core/layout/turnedContent';
import { addRule } from '../rules';
import { shareLength } from './bars';
import { axes } from './lanes';
import { getChange, hasLaneBorders } from './poolResizing';

/**
 * Lists and tables are as long as their layout makes them, counted from the upper left corner. So where that isn't the
 * length that somebody has given them by their upper or left border, the opposite one still stays in its place.
 */
addRule((graph, former) => {
  const { layoutManager, model } = graph;
  for (const [cell, before] of former.geometries) {
    // What is new or has just been folded has been given no length by anybody
    if (!before || !former.isResized(cell) || former.parents.has(cell) || former.collapsed.has(cell)) continue;
    if (!layoutManager?.hasLayout(cell) || hasLaneBorders(graph, cell)) continue;
    shareLength(graph, cell);
    const wanted = cell.geometry!;
    const rotation = getRotation(graph, cell);
    const { borders } = getChange(before, wanted, rotation);
    const shares = axes.map(({ start, end }) => borders.get(start)! / (borders.get(start)! + borders.get(end)!) || 0);
    if (shares.every(share => share === 0)) continue;
    layoutManager.executeLayout(cell);
    const [dx, dy] = axes.map(({ size }, i) => shares[i] * (wanted[size] - cell.geometry![size]));
    if (dx === 0 && dy === 0) continue;
    const shift = turnShift(dx, dy, rotation);
    const fitted = cell.geometry!.clone();
    fitted.translate(shift.x, shift.y);
    model.setGeometry(cell, fitted);
  }
});
