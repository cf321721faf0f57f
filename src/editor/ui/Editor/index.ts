import './status';
import './documents';
import './history';
import './newWindow';
import './statics';
import './extractModel';
import './appearance';
import './autosave';
import './platform';
import './fileTypes';

export { NotADiagramError } from './documents';
export { Editor } from './Editor';
