import './queries';
import './cloning';
import './edgeParents';

export { qzGraphModel } from './qzGraphModel';
