import '../../settings';
import './lifecycle';
import './windowLayout';
import './splitBar';
import './statusBar';
import './dialogs';
import './diagnostics';
import './environment';
import './currentFile';

export { EditorUi } from './EditorUi';
