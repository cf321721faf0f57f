import type { qzCell } from '../../../core/model/qzCell';
import { getStackLayout } from '../arranging/layouts';
import type { Graph } from '../Graph';
import { ownSize } from '../tables/tableGrid';
import { measure, measureLines, type TextLines } from './textLines';

/** Fields and methods begin with a sign that tells who sees them. It would stand alone in its line. */
const SIGN = /(?:^|>)[+\-#~]\s/;

/** So many lines would be as high as the longest word is wide. Longer ones are addresses and the like, which are cut off. */
const LONGEST_WORD = 25;

/** What a word has made of the width of a column, a list or a class in one piece. */
interface Widening {
  before: number;
  after: number;
  /** The cell with that word. */
  cause: qzCell;
}

/**
 * By the first cell of the column, by the list or by the class, as long as the window is open. What is wide in a document,
 * or has got another width since, was meant to be so.
 */
const widenings = new WeakMap<qzCell, Widening>();

const getWordLength = (graph: Graph, cell: qzCell, { word, lineHeight }: TextLines): number =>
  SIGN.test(graph.convertValueToString(cell)) ? word + lineHeight : word;

/** Makes a column, or what is as wide as the text, wider or narrower. */
function resize(graph: Graph, whole: qzCell, growth: number): void {
  if (graph.isTableCell(whole) || (growth > 0 && getStackLayout(graph, whole))) {
    graph.asContainer(whole).grow('right', growth);
  } else {
    const bounds = whole.geometry!.clone();
    bounds.width += growth;
    graph.model.setGeometry(whole, bounds);
  }
  // How many lines the text has in the room that it has now is asked next
  getStackLayout(graph, whole)?.execute(whole);
}

/** How much wider a cell has to be for its longest word; less than 0 where it has room to spare. */
const getMissing = (graph: Graph, cell: qzCell): number =>
  getWordLength(graph, cell, measureLines(graph, cell, 0, graph.isWrapping(cell))) - measure(graph, cell).room;

/** What is as wide as a text: its column, which its first cell stands for, the list of a row, or a class in one piece. */
interface Whole {
  cell: qzCell;
  getTexts: () => qzCell[];
}

function findWhole(graph: Graph, cell: qzCell): Whole {
  const { model } = graph;
  if (graph.isTableCell(cell)) {
    const table = cell.parent!.parent!;
    const column = cell.parent!.getIndex(cell);
    return {
      cell: table.getChildAt(0)!.getChildAt(column) ?? cell,
      getTexts: () => model.getChildCells(table, true).flatMap(row => row.getChildAt(column) ?? []),
    };
  }
  if (!getStackLayout(graph, cell.parent)) return { cell, getTexts: () => [cell] };
  return { cell: cell.parent!, getTexts: () => model.getChildCells(cell.parent!, true) };
}

/**
 * Makes a column, a list or a class as wide as a word that has become too long for it, and takes that back once no word
 * needs the room any more. False where it stays.
 */
export function fitToWord(graph: Graph, cell: qzCell, before: TextLines): boolean {
  const { model, gridSize } = graph;
  const isTableCell = graph.isTableCell(cell);
  const whole = findWhole(graph, cell);
  const getWidth = (): number => (isTableCell ? ownSize(cell) : cell.geometry!).width;
  const width = getWidth();
  const widening = widenings.get(whole.cell);
  const known = widening?.after === width && widening.before < width ? widening : null;
  const roundUp = (distance: number): number => Math.ceil(distance / gridSize) * gridSize;

  const lines = measure(graph, cell);
  const missing = getWordLength(graph, cell, lines) - lines.room;
  const isTooLong = missing > 0 && lines.word > before.word && lines.word <= LONGEST_WORD * lines.lineHeight;
  let growth = isTooLong ? roundUp(missing) : 0;
  let cause = cell;
  const isNeeded = (other: qzCell): boolean => model.contains(other) && roundUp(getMissing(graph, other)) >= 0;
  if (growth === 0 && known && !isNeeded(known.cause)) {
    const texts = whole.getTexts();
    const distances = texts.map(other => getMissing(graph, other));
    const most = Math.max(...distances);
    cause = texts[distances.indexOf(most)];
    known.cause = cause;
    growth = Math.min(0, Math.max(known.before - width, roundUp(most)));
  }
  if (growth === 0) return false;
  resize(graph, isTableCell ? cell : whole.cell, growth);
  widenings.set(whole.cell, { before: known?.before ?? width, after: getWidth(), cause });
  return true;
}
