import './line';
import './handles';
import './placing';
import './gesture';
import './ends';
import './editing';

export { qzEdgeHandler } from './qzEdgeHandler';
