import { wrap } from '../../../core/compose';
import { qzTooltipHandler } from '../../../core/handler/qzTooltipHandler';

/** Links in tooltips don't take the place of the editor. */
wrap(
  qzTooltipHandler.prototype,
  'show',
  previous =>
    function (tip, x, y) {
      previous.call(this, tip, x, y);
      for (const link of this.div?.querySelectorAll('a[href]:not([target])') ?? []) {
        link.setAttribute('target', '_blank');
      }
    },
);
