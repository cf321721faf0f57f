export { type GraphMouseListener, qzGraph } from './qzGraph';
