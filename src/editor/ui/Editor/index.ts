import './status';
import './documents';
import './history';
import './newWindow';
import './statics';
import './appearance';

export { NotADiagramError } from './documents';
export { Editor } from './Editor';
