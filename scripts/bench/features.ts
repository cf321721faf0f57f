/** What one edit costs on pages whose cells depend on others, beside a page where none does. */

import { qzUtils } from '../../src/core/util/qzUtils';
import { openWindow } from '../../src/editor/ui/openWindow.testing';
import { type Benchmark, createPage, type PageOptions, pause, type Result, time } from './measuring';

/**
 * Loads one page per entry into the same editor, then moves 15 cells and renames the same 15. The
 * entry without options comes first and serves as the baseline for the others. The data attributes
 * go to the vertices alone, as createPage writes edges without them.
 */
const pages: Record<string, Omit<PageOptions, 'count'>> = {
  none: {},
  // Long straight edges that cross many others
  'line jumps': { edgeStyle: 'jumpStyle=arc;', endsOf: index => [index, index + 203] },
  placeholders: { data: 'placeholders="1" owner="%page%"' },
  tags: { data: 'tags="all some"' },
};

export const run: Benchmark = async (cells = 10_000) => {
  const { ui, graph } = openWindow();
  const rows: Result['rows'] = {};
  for (const [name, options] of Object.entries(pages)) {
    const xml = createPage({ ...options, count: cells / 2 });
    ui.editor.setGraphXml(qzUtils.parseXml(xml).documentElement);
    if (name === 'tags') graph.setTagVisible('some', false);
    await pause(4000);
    // Runs 0 to 14 use v205 to v219, a different cell each time, so the page needs at least 220
    // vertices.
    const move = await time(15, run => {
      const cell = graph.model.getCell(`v${205 + run}`)!;
      // Works on a clone, so the cell's present geometry stays unchanged until setGeometry puts
      // the new one in place.
      const geometry = cell.geometry!.clone();
      geometry.x += 20;
      graph.model.setGeometry(cell, geometry);
    });
    const label = await time(15, run => graph.labelChanged(graph.model.getCell(`v${205 + run}`)!, `Renamed ${run}`));
    rows[name] = { 'move a cell': move.working, 'change a label': label.working };
  }
  return [{ title: `One edit of a page with ${cells} cells that use: ms of work`, rows }];
};
