export { qzCellRenderer, type ShapeClass } from './qzCellRenderer';
