import { extend, feature, wrap } from '../../../core/compose';
import { qzShape } from '../../../core/shape/qzShape';
import type { StyleMap } from '../../../core/types';
import { guid } from '../../../core/util/guid';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** Dashes travel this many units in the duration that the style gives. */
const UNITS = 16;

const round = (value: number): number => Math.round(value * 100) / 100;

/** Edges whose dashes run along them. */
const flowAnimation = feature<Graph>()({
  /** Lets the dashes of a path run by the keyframes with this name; `scale` is that at which the path is drawn. */
  addFlowAnimationToNode(node: SVGElement | null, style: StyleMap, scale: number, id: string | null): void {
    if (!node || !id) return;
    let dashes = node.getAttribute('stroke-dasharray');
    if (!dashes) {
      const pattern = qzUtils.getValue(style, 'dashPattern', null);
      const isFixed = pattern == null || Number(qzUtils.getValue(style, 'fixDash', 0)) === 1;
      const unit = scale * (isFixed ? 1 : Number(qzUtils.getValue(style, 'strokeWidth', 1)));
      dashes = String(pattern ?? 8)
        .split(' ')
        .map(length => round(Number(length) * unit))
        .join(' ');
      node.setAttribute('stroke-dasharray', dashes);
    }
    const lengths = dashes.split(/[\s,]+/);
    const sum = lengths.map(Number).reduce((total, length) => total + (length || 0), 0);
    // A list with an odd number of lengths repeats with dashes and gaps exchanged.
    const period = round(lengths.length % 2 === 0 ? sum : 2 * sum);
    const duration = Number.parseInt(qzUtils.getValue(style, 'flowAnimationDuration', 500), 10) || 500;
    const timing = qzUtils.htmlEntities(qzUtils.getValue(style, 'flowAnimationTimingFunction', 'linear'));
    const direction = qzUtils.htmlEntities(qzUtils.getValue(style, 'flowAnimationDirection', 'normal'));
    const milliseconds = Math.round((period / scale / UNITS) * duration);
    node.style.animation = `${id} ${milliseconds}ms ${timing} infinite ${direction}`;
    node.style.strokeDashoffset = String(period);
  },

  /** The keyframes for the screen, which the graph adds to the page when it first needs them. */
  addFlowAnimationStyle(): string | null {
    if (!this.flowAnimationId && document.head) {
      this.flowAnimationId = `ge-flow-animation-${guid()}`;
      const style = document.createElement('style');
      style.textContent = Graph.createFlowAnimationCss(this.flowAnimationId);
      document.head.append(style);
    }
    return this.flowAnimationId;
  },
});

const statics = {
  /** Keyframes that take a path from the dash offset that it has to none. Without them, the dashes stand still. */
  createFlowAnimationCss(id: string): string {
    const keyframes = `@keyframes ${id} {\n  to {\n    stroke-dashoffset: 0;\n  }\n}`;
    return `@media not (prefers-reduced-motion: reduce) {\n${keyframes}\n}`;
  },
};

const flowingShapes = feature<qzShape>()({
  /** The path that draws an edge's line; those around it that only take the pointer are hidden. */
  getFlowAnimationPath(): SVGPathElement | null {
    const old = this.lastOldChild;
    const isLine = (path: Element): boolean =>
      path.getAttribute('visibility') !== 'hidden' &&
      (!old || old.compareDocumentPosition(path) === Node.DOCUMENT_POSITION_FOLLOWING);
    const paths = Array.from((this.node as Element | null)?.getElementsByTagName('path') ?? []);
    return (paths.find(isLine) as SVGPathElement | undefined) ?? null;
  },
});

type FlowAnimation = typeof flowAnimation;
type FlowingShapes = typeof flowingShapes;
type Statics = typeof statics;
declare module '../Graph' {
  interface Graph extends FlowAnimation {}
  namespace Graph {
    let createFlowAnimationCss: Statics['createFlowAnimationCss'];
  }
}
declare module '../../../core/shape/qzShape/qzShape' {
  interface qzShape extends FlowingShapes {}
}
extend(Graph, flowAnimation);
extend(qzShape, flowingShapes);
Object.assign(Graph, statics);

wrap(
  qzShape.prototype,
  'isFlowAnimationEnabled',
  previous =>
    function () {
      const { state, style } = this;
      const isFlowing = style != null && Number(style['flowAnimation']) === 1 && state?.view?.graph instanceof Graph;
      return isFlowing ? state!.view.graph.model.isEdge(state!.cell) : previous.call(this);
    },
);

qzShape.prototype.addFlowAnimationToShape = function () {
  const graph = this.state!.view.graph as Graph;
  graph.addFlowAnimationToNode(this.getFlowAnimationPath(), this.style!, this.scale, graph.addFlowAnimationStyle());
};
