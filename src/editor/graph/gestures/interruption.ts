import { extend, feature } from '../../../core/compose';
import { Graph } from '../Graph';

const interruption = feature<Graph>()({
  /** Ends what the user has begun with the mouse, before something else is shown. */
  reset(): void {
    this.escape();
  },
});

type Interruption = typeof interruption;
declare module '../Graph' {
  interface Graph extends Interruption {}
}
extend(Graph, interruption);
