export { qzCellRenderer, type ShapeClass } from './qzCellRenderer';

import './colors';
import './labels';
import './icons';
