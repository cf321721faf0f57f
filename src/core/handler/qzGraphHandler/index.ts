import './selecting';
import './gesture';
import './moveStart';
import './preview';
import './makingRoom';
import './guideStates';
import './release';

export { qzGraphHandler } from './qzGraphHandler';
