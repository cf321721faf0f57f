import { wrap } from '../../../core/compose';
import { qzShape } from '../../../core/shape/qzShape';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { isIcon } from '../styles/replacedBounds';

/**
 * Icons and actors are taken anywhere in their box: where one sees the frame behind a telephone through its screen, too.
 * Other shapes whose name stands below them, such as rooms, have things in them.
 */
wrap(
  qzShape.prototype,
  'redrawShape',
  previous =>
    function () {
      previous.call(this);
      const isFigure = this.stencil || this.style?.['shape'] === 'umlActor';
      if (!isFigure || !this.pointerEvents || !(this.node instanceof SVGElement)) return;
      const takesEvents = qzUtils.getNumber(this.style, qzConstants.STYLE_POINTER_EVENTS, 1) !== 0;
      if (takesEvents && isIcon(this.style ?? {})) this.node.setAttribute('pointer-events', 'bounding-box');
      else this.node.removeAttribute('pointer-events');
    },
);
