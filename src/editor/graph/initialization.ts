import { extend, feature, wrap } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzPoint } from '../../core/util/qzPoint';
import { findPainted } from '../../core/view/qzCellRenderer/pointerEvents';
import type { qzCellState } from '../../core/view/qzCellState';
import { Graph } from './Graph';
import { getLoadedClass } from './pageGlobals';

interface PressedLabel {
  x: number;
  y: number;
}

/** The label around a node, and the innermost link between them. */
const findLabel = (graph: Graph, source: Element): { state: qzCellState; link: Element | null } | null => {
  const painted = findPainted(graph, source);
  if (!painted || painted.element !== painted.state.paintedText?.node) return null;
  const link = source.closest('a');
  return { state: painted.state, link: link && painted.element.contains(link) ? link : null };
};

/** What happens once a graph has a container. */
const initialization = feature<Graph>()({
  init(container: HTMLElement): void {
    super.init(container);
    this.initLabelLinks(container);
    this.initTooltipLinks();
    this.initRules();
    this.initLayoutManager();

    this.hiddenTags = [];
    const Freehand = getLoadedClass('qzFreehand');
    if (Freehand) this.freehand = new Freehand(this);
    this.initMouseInsertPoint(container);
    this.updateGlobalUrlVariables();
    this.initTouch?.();
  },

  /**
   * Reports clicks on links in labels. The page never follows such a link by itself, and a drag that begins on one is
   * no click. The listeners come after those of the graph, which has to see the end of each gesture.
   */
  initLabelLinks(container: HTMLElement): void {
    let pressed: PressedLabel | null = null;
    qzEvent.addGestureListeners(
      container,
      event => {
        pressed = { x: qzEvent.getClientX(event), y: qzEvent.getClientY(event) };
      },
      event => {
        if (!pressed) return;
        const distance = Math.max(
          Math.abs(qzEvent.getClientX(event) - pressed.x),
          Math.abs(qzEvent.getClientY(event) - pressed.y),
        );
        if (distance >= this.tolerance) pressed = null;
      },
      event => {
        const label = pressed && findLabel(this, qzEvent.getSource(event));
        pressed = null;
        if (label?.link) this.labelLinkClicked(label.state, label.link, event);
      },
    );
    // The second one is for the middle button
    for (const name of ['click', 'auxclick']) {
      qzEvent.addListener(container, name, event => {
        if (findLabel(this, qzEvent.getSource(event))) qzEvent.consume(event);
      });
    }
  },

  /** Links inside the editor work in tooltips too. */
  initTooltipLinks(): void {
    if (!this.tooltipHandler) return;
    const followLink = (event: any): void => {
      const link = (qzEvent.getSource(event) as Element).closest('a')?.getAttribute('href');
      if (link == null || !this.isCustomLink(link)) return;
      const isClick = qzEvent.isTouchEvent(event) || !qzEvent.isPopupTrigger(event);
      if (isClick && this.customLinkClicked(link)) qzEvent.consume(event);
    };
    wrap(
      this.tooltipHandler,
      'init',
      previous =>
        function () {
          previous.call(this);
          if (this.div) qzEvent.addListener(this.div, 'click', followLink);
        },
    );
  },

  /** New cells go where the pointer is while it is over the diagram. */
  initMouseInsertPoint(container: HTMLElement): void {
    for (const name of ['mouseenter', 'mousemove']) {
      qzEvent.addListener(container, name, event => {
        this.pointerEvent = event;
      });
    }
    qzEvent.addListener(container, 'mouseleave', () => {
      this.pointerEvent = null;
    });
    wrap(
      this,
      'getInsertPoint',
      previous =>
        function (): qzPoint {
          return this.pointerEvent ? this.getPointForEvent(this.pointerEvent) : previous.call(this);
        },
    );
  },

  isMouseInsertPoint(): boolean {
    return this.pointerEvent !== null;
  },
});

type Initialization = typeof initialization;
declare module './Graph' {
  interface Graph extends Initialization {}
}
extend(Graph, initialization);
