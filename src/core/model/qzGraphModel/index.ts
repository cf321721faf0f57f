import './queries';
import './cloning';
import './edgeParents';
import './replaying';

export { qzGraphModel } from './qzGraphModel';
