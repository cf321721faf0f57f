export { LucidConverter } from './LucidConverter';

import './texts';
import './markup';
import './styles';
import './customData';
import './lineLabels';
import './stencils';
import './cards';
import './compositeShapes';
import './orgCharts';
import './cells';
import './groups';
import './documents';
