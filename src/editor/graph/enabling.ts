/*
 * Adds an `enabledChanged` event to setting whether the graph is enabled, fired only when the
 * value differs.
 */
import { extend, feature } from '../../core/compose';
import { qzEventObject } from '../../core/util/qzEventObject';
import { Graph } from './Graph';

const enabling = feature<Graph>()({
  /** Panels and buttons follow whether the diagram can be edited. */
  setEnabled(value: boolean): void {
    // Has to be compared before the super call, which may replace the old value.
    const isChange = value !== this.isEnabled();
    super.setEnabled(value);
    if (isChange) this.fireEvent(new qzEventObject('enabledChanged', 'enabled', value));
  },
});

type Enabling = typeof enabling;
declare module './Graph' {
  interface Graph extends Enabling {}
}
extend(Graph, enabling);
