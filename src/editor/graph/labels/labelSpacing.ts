import { defaults, wrap } from '../../../core/compose';
import { qzText } from '../../../core/shape/qzText';

/** Texts keep away from the side of their shape at which they stand: rows, tabs and titles are as high as this needs. */
defaults(qzText, { baseSpacingTop: 5, baseSpacingBottom: 1 });

/** Texts of imported drawings have neither a shape nor any spacing: they stand exactly where their cells are. */
const standsExactly = ({ spacing, state }: qzText): boolean =>
  spacing === 0 && !!state?.cell.style?.startsWith('text;');

wrap(
  qzText.prototype,
  'getSpacing',
  previous =>
    function (noBase, margin) {
      return previous.call(this, noBase || standsExactly(this), margin);
    },
);
