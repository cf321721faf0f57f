import './containers';
import './growing';
import './navigation';
import './restructuring';
import './moveHandle';
import './addTrees';

export { Trees } from './Trees';
