import './parts';
import './options';
import './permissions';
import './styles';
import './labels';
import './overlays';
import './editing';
import './selection';
import './selectionUpkeep';
import './mouse';
import './clicks';
import './changes';
import './size';
import './viewport';

export { type GraphMouseListener, qzGraph } from './qzGraph';
