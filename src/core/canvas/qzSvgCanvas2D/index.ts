export { qzSvgCanvas2D } from './qzSvgCanvas2D';

import './definitions';
import './images';
import './plainLabels';
import './htmlLabels';
