import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';

/** The edge's route or the vertex's turned frame, as a path. */
const outlineOf = (state: qzCellState): string => {
  if (state.absolutePoints) {
    const points = state.absolutePoints.filter(point => point != null);
    return points.length > 1 ? 'M' + points.map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`).join('L') : '';
  }
  const { x, y, width, height } = state;
  const degrees = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
  if (degrees === 0) {
    return `M${Math.round(x)} ${Math.round(y)}h${Math.round(width)}v${Math.round(height)}h${-Math.round(width)}z`;
  }
  const angle = qzUtils.toRadians(degrees);
  const centre = { x: state.getCenterX(), y: state.getCenterY() };
  const corners = [
    { x, y },
    { x: x + width, y },
    { x: x + width, y: y + height },
    { x, y: y + height },
  ].map(corner => qzUtils.getRotatedPoint(corner, Math.cos(angle), Math.sin(angle), centre));
  return 'M' + corners.map(corner => `${Math.round(corner.x)} ${Math.round(corner.y)}`).join('L') + 'z';
};

/** One drawing for any number of selected cells: thousands of frames of their own would make the editor slow. */
export class SelectionOutline {
  private node: SVGPathElement | null = null;

  constructor(private graph: qzGraph) {}

  show(states: qzCellState[]): void {
    const pane = this.graph.view.getOverlayPane();
    if (states.length === 0 || this.graph.dialect !== qzConstants.DIALECT_SVG || !pane) {
      this.destroy();
      return;
    }
    this.node ??= this.createNode();
    this.node.setAttribute('d', states.map(outlineOf).join(''));
    if (this.node.parentNode !== pane) pane.prepend(this.node);
  }

  destroy(): void {
    this.node?.remove();
    this.node = null;
  }

  private createNode(): SVGPathElement {
    const node = document.createElementNS(qzConstants.NS_SVG, 'path') as SVGPathElement;
    const attributes = {
      fill: 'none',
      stroke: qzConstants.VERTEX_SELECTION_COLOR,
      'stroke-width': qzConstants.VERTEX_SELECTION_STROKEWIDTH,
      'pointer-events': 'none',
      transform: 'translate(0.5,0.5)',
    };
    for (const [name, value] of Object.entries(attributes)) node.setAttribute(name, String(value));
    return node;
  }
}
