import './selecting';
import './gesture';
import './moveStart';
import './preview';
import './guideStates';
import './release';

export { qzGraphHandler } from './qzGraphHandler';
