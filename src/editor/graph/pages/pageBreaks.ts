import { qzPolyline } from '../../../core/shape/qzPolyline';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzGraph } from '../../../core/view/qzGraph';

/** Gives a list exactly the lines wanted, each from its first point to its second. Existing ones only move. */
const updateLines = (graph: qzGraph, lines: qzPolyline[] | null, wanted: qzPoint[][]): qzPolyline[] | null => {
  if (!lines && wanted.length === 0) return null;
  const kept = lines ?? [];
  for (const line of kept.splice(wanted.length)) line.destroy();
  wanted.forEach((points, i) => {
    if (kept[i]) {
      if (qzUtils.equalPoints(kept[i].points, points)) return;
      kept[i].points = points;
      kept[i].redraw();
      return;
    }
    const line = new qzPolyline(points, graph.pageBreakColor);
    line.dialect = graph.dialect;
    line.pointerEvents = false;
    line.isDashed = graph.pageBreakDashed;
    line.init(graph.view.getBackgroundPane());
    line.redraw();
    kept.push(line);
  });
  return kept;
};

/** A cell that lies immensely far away must not make more lines than can be painted. */
const MOST_LINES = 2000;

const upTo = (count: number): number[] =>
  count > 0 && count <= MOST_LINES ? Array.from({ length: count }, (_, i) => i + 1) : [];

/** Shows where the printer will go on to the next page. */
qzGraph.prototype.updatePageBreaks = function (visible) {
  const { scale } = this.view;
  const area = this.view.getBackgroundPageBounds();
  const width = this.pageFormat.width * this.pageScale * scale;
  const height = this.pageFormat.height * this.pageScale * scale;
  const shown = visible && Math.min(width, height) > this.minPageBreakDist;
  const right = Math.round(area.x + area.width);
  const bottom = Math.round(area.y + area.height);

  // The area holds whole pages, whose number must not depend on how their size is rounded.
  const rows = upTo(shown ? Math.round(area.height / height) - 1 : 0).map(i => Math.round(area.y + i * height));
  const columns = upTo(shown ? Math.round(area.width / width) - 1 : 0).map(i => Math.round(area.x + i * width));
  this.horizontalPageBreaks = updateLines(
    this,
    this.horizontalPageBreaks,
    rows.map(y => [new qzPoint(Math.round(area.x), y), new qzPoint(right, y)]),
  );
  this.verticalPageBreaks = updateLines(
    this,
    this.verticalPageBreaks,
    columns.map(x => [new qzPoint(x, Math.round(area.y)), new qzPoint(x, bottom)]),
  );
};
