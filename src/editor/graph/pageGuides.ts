import { wrap } from '../../core/compose';
import { qzGraphHandler } from '../../core/handler/qzGraphHandler';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from './Graph';

/** The pages of the first row and of the first column: the others have the same sides and middles. */
const getPages = (graph: Graph): qzRectangle[] => {
  const { scale, translate } = graph.view;
  const layout = graph.getPageLayout();
  const width = graph.pageFormat.width * graph.pageScale;
  const height = graph.pageFormat.height * graph.pageScale;
  const page = (column: number, row: number): qzRectangle =>
    new qzRectangle(
      ((layout.x + column) * width + translate.x) * scale,
      ((layout.y + row) * height + translate.y) * scale,
      width * scale,
      height * scale,
    );
  return [
    ...Array.from({ length: layout.width }, (_, column) => page(column, 0)),
    ...Array.from({ length: Math.max(0, layout.height - 1) }, (_, row) => page(0, row + 1)),
  ];
};

/** Moved cells are also aligned with the pages, and not with parts of shapes. */
wrap(
  qzGraphHandler.prototype,
  'getGuideStates',
  previous =>
    function () {
      const graph = this.graph as Graph;
      const states = previous.call(this).filter(state => !graph.isPart(state.cell));
      return graph.pageVisible ? [...getPages(graph), ...states] : states;
    },
);
