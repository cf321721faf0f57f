import './targets';
import './gesture';
import './preview';
import './connecting';
import './icons';

export { qzConnectionHandler } from './qzConnectionHandler';
