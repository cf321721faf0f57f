import '../../core/view/qzGraph';
import './compression';

export { type ExternalFont, Graph } from './Graph';
