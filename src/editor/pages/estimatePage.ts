import type { qzCell } from '../../core/model/qzCell';
import { estimateCells, PACKED } from '../ui/busyWork';
import type { DiagramPage } from './DiagramPage';

/** With more cells, it takes up to a second or longer until a page is there. */
export const MANY_CELLS = 10_000;

const countCells = (cell: qzCell): number =>
  (cell.children ?? []).reduce((count, child) => count + countCells(child), 1);

/** About how many cells a page holds, which may not have been read yet. */
export const estimatePage = ({ root, storedText, shell }: DiagramPage): number =>
  root ? countCells(root) : estimateCells(storedText ?? { length: PACKED * (shell.textContent?.length ?? 0) });
