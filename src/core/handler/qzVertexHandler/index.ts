import './frame';
import './handles';
import './placing';
import './gesture';
import './resizing';
import './rotating';
import './customHandles';

export { qzVertexHandler } from './qzVertexHandler';
