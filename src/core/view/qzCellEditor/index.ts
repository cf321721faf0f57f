export { qzCellEditor } from './qzCellEditor';
