import '../../settings';
import './lifecycle';
import './windowLayout';
import './splitBar';
import './statusBar';
import './dialogs';
import './diagnostics';
import './environment';
import './currentFile';
import './canvas';
import './scrolling';
import './chromelessView';
import './keyboard';
import './selectionState';
import './popupMenus';
import './actionStates';
import './linkDialog';

export { EditorUi } from './EditorUi';
