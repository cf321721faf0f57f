import './containers';
import './growing';
import './separating';
import './navigation';
import './restructuring';
import './moveHandle';
import './addTrees';

export { Trees } from './Trees';
