import { extend, feature } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { Graph } from '../Graph';
import { type BeforeClick, LinkFollower } from './LinkFollower';

const clickHandler = feature<Graph>()({
  /**
   * Makes the graph one that only follows links: clicks select nothing any more. `highlight` is the colour in which
   * cells with links light up; `onClick` hears of clicks beside links.
   */
  addClickHandler(
    highlight?: string | null,
    beforeClick?: BeforeClick | null,
    onClick?: ((event: any) => void) | null,
  ): void {
    const container = this.container!;
    const updateLabelLinks = (): void => {
      for (const element of container.getElementsByTagName('a')) {
        const link = this.getAbsoluteUrl(element.getAttribute('href'));
        if (!link) continue;
        element.setAttribute('rel', this.linkRelation);
        element.setAttribute('href', link);
        if (beforeClick) element.addEventListener('pointerup', beforeClick);
      }
    };
    this.model.addListener(qzEvent.CHANGE, updateLabelLinks);
    updateLabelLinks();

    this.click = () => {};
    const follower = new LinkFollower(this, highlight, beforeClick, onClick);
    this.addMouseListener(follower);
    qzEvent.addListener(container, 'mouseleave', ({ relatedTarget }: MouseEvent) => {
      if (!this.tooltipHandler?.div?.contains(relatedTarget as Node | null)) follower.clear();
    });
  },
});

type ClickHandler = typeof clickHandler;
declare module '../Graph' {
  interface Graph extends ClickHandler {}
}
extend(Graph, clickHandler);
