import './clipboardActions';
import './editingActions';
import './arrangingActions';
import './edgeActions';
import './connectingByKeys';
import './selectingByKeys';
import './handlesByKeys';
import './lineActions';
import './textActions';
import './linkActions';
import './imageActions';
import './dataActions';
import './viewActions';
import './optionActions';
import './windowActions';
import './documentActions';

export { Actions } from './Actions';
