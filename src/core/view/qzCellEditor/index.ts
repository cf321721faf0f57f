export { qzCellEditor } from './qzCellEditor';

import './placement';
