/** Plain figures whose proportions users can change. */
import './polygons';
import './rectangles';
import './frames';
import './rings';
import './polygon';
import './patternFill';
