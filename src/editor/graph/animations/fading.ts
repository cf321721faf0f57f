import { Graph } from '../Graph';

type Styled = ElementCSSInlineStyle;

/** Opacities and transitions of elements of the page, one style for all of them. */
const fading = {
  setOpacityForNodes(nodes: ArrayLike<Styled>, opacity: number | string): void {
    for (const node of Array.from(nodes)) node.style.opacity = String(opacity);
  },

  /** An empty transition ends the present one. */
  setTransitionForNodes(nodes: ArrayLike<Styled>, transition: string | null): void {
    for (const node of Array.from(nodes)) node.style.transition = transition ?? '';
  },

  /** Fades elements from one opacity to another; `done` hears of the end. */
  fadeNodes(
    nodes: ArrayLike<Styled>,
    start: number,
    end: number,
    done?: (() => void) | null,
    delay?: number | null,
  ): void {
    const duration = delay ?? 1000;
    Graph.setTransitionForNodes(nodes, null);
    Graph.setOpacityForNodes(nodes, start);
    // The page must have seen the first opacity before a transition starts from it.
    setTimeout(() => {
      Graph.setTransitionForNodes(nodes, `all ${duration}ms ease-in-out`);
      Graph.setOpacityForNodes(nodes, end);
      setTimeout(() => {
        Graph.setTransitionForNodes(nodes, null);
        done?.();
      }, duration);
    }, 0);
  },
};

type Fading = typeof fading;
declare module '../Graph' {
  namespace Graph {
    let setOpacityForNodes: Fading['setOpacityForNodes'];
    let setTransitionForNodes: Fading['setTransitionForNodes'];
    let fadeNodes: Fading['fadeNodes'];
  }
}
Object.assign(Graph, fading);
