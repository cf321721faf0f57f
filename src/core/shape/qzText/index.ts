export { qzText } from './qzText';

import './html';
import './boundingBox';
