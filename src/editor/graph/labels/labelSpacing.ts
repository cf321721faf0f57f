import { defaults, wrap } from '../../../core/compose';
import { qzText } from '../../../core/shape/qzText';

/** Texts keep away from the side of their shape at which they stand: rows, tabs and titles are as high as this needs. */
defaults(qzText, { baseSpacingTop: 5, baseSpacingBottom: 1 });

/** Texts without any spacing, such as those of imported drawings, stand exactly where their cells are. */
wrap(
  qzText.prototype,
  'getSpacing',
  previous =>
    function (noBase, margin) {
      return previous.call(this, noBase || this.spacing === 0, margin);
    },
);
