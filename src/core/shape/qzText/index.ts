export { qzText } from './qzText';
