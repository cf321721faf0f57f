/** Trees, mind maps and organisation charts, which grow and fold by keys and arrows. */

import './containers';
import './growing';
import './separating';
import './arranging';
import './navigation';
import './restructuring';
import './moveHandle';
import './addTrees';

export { Trees } from './Trees';
