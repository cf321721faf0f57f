import '../../core/view/qzGraph';

export { type ExternalFont, Graph } from './Graph';
