export { type Pane, qzGraphView } from './qzGraphView';

import './display';
import './background';
import './states';
import './scaling';
import './currentRoot';
import './validation';
import '../painting';
import './cellGeometry';
import './edgeEnds';
import './edgeRoute';
import './lines';
import './edgePositions';
