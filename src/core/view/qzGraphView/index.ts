export { type Pane, qzGraphView } from './qzGraphView';

import './display';
import './background';
import './states';
import './toggling';
import './scaling';
import './currentRoot';
import './validation';
import './bareStates';
import './cellGeometry';
import './edgeEnds';
import './edgeRoute';
import './lateRoutes';
import './lines';
import './edgePositions';
