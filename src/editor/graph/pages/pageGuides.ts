import { qzGraphHandler } from '../../../core/handler/qzGraphHandler';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '../Graph';
import { wrapInGraph } from '../wrapInGraph';

/** No drag goes farther than this many pages away from the part of the diagram that is shown. */
const REACH = 100;

/** The pages of the first row and of the first column: the others have the same sides and middles. */
const getPages = (graph: Graph): qzRectangle[] => {
  const { container, view, pageFormat, pageScale } = graph;
  const { scale, translate } = view;
  const layout = graph.getPageLayout();
  const width = pageFormat.width * pageScale;
  const height = pageFormat.height * pageScale;
  /** The numbers of the pages near the shown one: there are immensely many when a cell lies far away. */
  const near = (first: number, count: number, shown: number): number[] => {
    const from = Math.max(0, Math.floor(shown) - first - REACH);
    const to = Math.min(count, Math.floor(shown) - first + REACH);
    return Array.from({ length: Math.max(0, to - from) }, (_, i) => from + i);
  };
  const columns = near(layout.x, layout.width, (container!.scrollLeft / scale - translate.x) / width);
  const rows = near(layout.y, layout.height, (container!.scrollTop / scale - translate.y) / height);
  const page = (column: number, row: number): qzRectangle =>
    new qzRectangle(
      ((layout.x + column) * width + translate.x) * scale,
      ((layout.y + row) * height + translate.y) * scale,
      width * scale,
      height * scale,
    );
  return [...columns.map(column => page(column, 0)), ...rows.filter(row => row > 0).map(row => page(0, row))];
};

/** Moved cells are also aligned with the pages, and not with parts of shapes. */
wrapInGraph(
  qzGraphHandler.prototype,
  'getGuideStates',
  previous =>
    function () {
      const { graph } = this;
      const states = previous.call(this).filter(state => !graph.isPart(state.cell));
      return graph.pageVisible ? [...getPages(graph), ...states] : states;
    },
);
