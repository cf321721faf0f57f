/*
 * Turns plain text into class boxes inside one transaction on the model. Blank lines separate the
 * blocks. The first line of a block becomes the title of a box and the others its child rows,
 * stacked from below the title. Boxes fill a row from left to right until it is wide enough, then
 * a new row starts below the tallest box so far.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { classShape } from '../../../editor/listShapes';
import { getWidthForTitle } from './listTitles';

const [TITLE_HEIGHT, ROW_HEIGHT, RULE_HEIGHT] = [26, 26, 8];
const MIN_WIDTH = 160;
const GAP = 40;
/** Classes stand in rows of about this width. */
const MAX_ROW_WIDTH = 800;

const isRule = (line: string): boolean => /^-{2,}$/.test(line);

/** Draws a class for each block of lines: its name, and a row for each attribute and operation. */
export function drawClasses(graph: Graph, text: string): void {
  const blocks = text
    .split(/\n\s*\n/)
    .map(block =>
      block
        .split('\n')
        .map(line => line.trim())
        .filter(Boolean),
    )
    .filter(lines => lines.length);
  let [x, y, bottom] = [0, 0, 0];
  transaction(graph.model, () => {
    for (const lines of blocks) {
      const { width, height } = drawClass(graph, lines, x, y).geometry!;
      bottom = Math.max(bottom, y + height);
      x += width + GAP;
      // The check comes after a class is drawn, so a row can run past the limit. With classes 160
      // wide, x goes 200, 400, 600, 800; a fifth class still starts at 800 and ends at 960 before
      // the row breaks.
      if (x > MAX_ROW_WIDTH) [x, y] = [0, bottom + GAP];
    }
  });
}

function drawClass(graph: Graph, [name, ...lines]: string[], x: number, y: number): qzCell {
  const widths = lines.map(line => {
    const row = graph.createVertex(null, null, qzUtils.htmlEntities(line), 0, 0, 1, 1, classShape.row);
    return graph.getPreferredSizeForCell(row)?.width ?? 0;
  });
  const width = Math.ceil(Math.max(MIN_WIDTH, getWidthForTitle(graph, name), ...widths) / 10) * 10;
  const heights = lines.map(line => (isRule(line) ? RULE_HEIGHT : ROW_HEIGHT));
  // The sum starts with the title, so a class without further lines is 26 high. Two attributes, a
  // rule and one operation make 26 + 26 + 26 + 8 + 26 = 112.
  const height = heights.reduce((sum, own) => sum + own, TITLE_HEIGHT);
  const cell = graph.insertVertex(null, null, qzUtils.htmlEntities(name), x, y, width, height, classShape.box);
  let top = TITLE_HEIGHT;
  lines.forEach((line, i) => {
    const [value, style] = isRule(line) ? ['', classShape.divider] : [qzUtils.htmlEntities(line), classShape.row];
    graph.insertVertex(cell, null, value, 0, top, width, heights[i], style);
    top += heights[i];
  });
  return cell;
}
