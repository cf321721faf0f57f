import type { Change } from '../util/qzUndoableEdit';
import {
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from './changes';

const cellChanges = [
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
];

/** Other changes, as of the page on view or by plug-ins, may concern more than the cells and their view. */
export const areOfCells = (changes: Change[]): boolean =>
  changes.length > 0 && changes.every(change => cellChanges.some(type => change instanceof type));

/** Executes changes one after the other. */
export function executeAll(changes: Change[], execute = (change: Change): void => change.execute()): void {
  for (const change of changes) execute(change);
}
