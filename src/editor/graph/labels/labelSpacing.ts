import { defaults } from '../../../core/compose';
import { qzText } from '../../../core/shape/qzText';

/** Texts keep away from the side of their shape at which they stand: rows, tabs and titles are as high as this needs. */
defaults(qzText, { baseSpacingTop: 5, baseSpacingBottom: 1 });
