import type { qzCell } from '../model/qzCell';
import type { Size } from './labelSizes';
import type { qzGraphLayout } from './qzGraphLayout';

/** Between labels that stand side by side. */
export const LABEL_GAP = 6;
/** Slanted lines with a bend have their labels not quite opposite each other. */
const SLANT_GAP = 12;
/** Labels end at least so far from the ends of their line, as part of its length. */
const END = 0.1;

/**
 * How far apart parallel lines in this direction must run for their labels to stand side by side, and how far their
 * labels must be shifted along the lines to stand one behind the other instead.
 */
export function getLabelSteps(labels: Size[], dx: number, dy: number): { across: number; along: number } {
  const shown = labels.filter(({ width }) => width > 0);
  if (shown.length < 2) return { across: 0, along: 0 };
  const width = Math.max(...shown.map(label => label.width)) + LABEL_GAP;
  const height = Math.max(...shown.map(label => label.height));
  const [x, y] = [Math.abs(dx), Math.abs(dy)].map(part => part / Math.hypot(dx, dy));
  return {
    across: Math.min(width / y, (height + (y > 0.1 ? SLANT_GAP : 0)) / x),
    along: Math.min(width / x, height / y),
  };
}

/** Shifts the label of an edge from its middle towards its target. */
export function placeLabel({ graph }: qzGraphLayout, edge: qzCell, shift: number, length: number): void {
  const model = graph.getModel();
  const geometry = model.getGeometry(edge)!.clone();
  geometry.x = Math.max(2 * END - 1, Math.min(1 - 2 * END, (2 * shift) / length));
  if (graph.isCellMovable(edge) && !geometry.equals(model.getGeometry(edge))) model.setGeometry(edge, geometry);
}
