export { type Pane, qzGraphView } from './qzGraphView';

import './display';
import './background';
import './states';
import './scaling';
import './currentRoot';
import './validation';
import './cellGeometry';
import './edgeEnds';
import './edgeRoute';
import './edgePositions';
