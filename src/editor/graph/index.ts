import '../../core/view/qzGraph';
import './compression';
import './sanitizing';

export { type ExternalFont, Graph } from './Graph';
