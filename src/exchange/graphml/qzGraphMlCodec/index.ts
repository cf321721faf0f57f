export { qzGraphMlCodec } from './qzGraphMlCodec';

import './records';
import './mapping';
import './nodes';
import './nodeStyles';
import './templates';
import './tables';
import './labels';
import './edges';
import './pages';
