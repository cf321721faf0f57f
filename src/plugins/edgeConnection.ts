import { qzConnectionHandler } from '../core/handler/qzConnectionHandler';

const SIZE = 6;
const style = 'ellipse;fillColor=#000000;fixedPoints=0';

/** Lines that end in empty space get a dot there, in place of a copy of the shape that they come from. */
Kestle.loadPlugin(() => {
  qzConnectionHandler.prototype.isCreateTarget = () => true;
  qzConnectionHandler.prototype.createTargetVertex = function (event, source) {
    const { graph, first } = this;
    const { model, panDx, panDy } = graph;
    const { scale, translate } = graph.view;
    // Labels and ports stand for the shape that they belong to.
    let owner = source;
    while (owner && graph.getCellGeometry(owner)?.relative) owner = model.getParent(owner);

    const point = graph.getPointForEvent(event);
    let x = graph.snap(point.x - SIZE / 2) - panDx / scale;
    let y = graph.snap(point.y - SIZE / 2) - panDy / scale;
    const state = graph.view.getState(owner);
    if (first && state) {
      // Lines that are nearly straight become so: the dot takes the place where the drag began.
      const start = { x: first.x / scale - translate.x, y: first.y / scale - translate.y };
      const tolerance = this.getAlignmentTolerance(event);
      if (Math.abs(graph.snap(start.x) - graph.snap(point.x)) <= tolerance) x = start.x - SIZE / 2;
      else if (Math.abs(graph.snap(start.y) - graph.snap(point.y)) <= tolerance) y = start.y - SIZE / 2;
    }
    return graph.createVertex(owner, null, null, x, y, SIZE, SIZE, style);
  };
});
