import './queries';
import './cloning';
import './edgeParents';
import './lostEnds';

export { qzGraphModel } from './qzGraphModel';
